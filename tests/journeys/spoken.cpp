/*
 * Turns a line of text into a packet's record, or a word into a packet's id. readRecord looks the
 * first word up in kRecords and calls the function found there, which makes the record and passes
 * a Words object to its fields method. The record thus names its own fields in their order, and
 * Words fills each from the shared stream. Errors travel in the stream's state, which readRecord
 * checks once at the end.
 */
#include "tests/journeys/spoken.h"

#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/society_records.h"
#include "Classes/netpkt/store_records.h"

#include <iomanip>
#include <string>

using namespace Hollowmere;

namespace {

/** Reads words into the fields of a record, as a Wire reads bytes. */
class Words {
public:
    static constexpr bool kReads = true;

    explicit Words(std::istream& words) : words_(words) {}

    // The comma fold reads from left to right, so the words must stand in the order in which the
    // record lists its fields.
    template <class... Fields>
    void operator()(Fields&&... fields) {
        (read(fields), ...);
    }
    template <class = void, class Container>
    void Items(Container& items, int64_t count) {
        items.clear();
        // The end of the text also ends the list, whatever the count promised: a count of 3,
        // followed by the numbers 5 and 6 and then directly the end, gives two items. A negative
        // count gives none.
        for (int64_t i = 0; i < count && !words_.fail() && !words_.eof(); ++i) {
            typename Container::value_type item{};
            read(item);
            items.insert(items.end(), std::move(item));
        }
    }

private:
    /** Without a further word the value is not changed. */
    template <class Value>
    void word(Value& value) {
        // Blanks are skipped first, because only then does the end of the text show. A word of the
        // wrong kind makes the stream fail, and readRecord then rejects the whole record.
        if (!(words_ >> std::ws).eof()) words_ >> value;
    }

    template <class Field>
    void read(Field& field) {
        // A field that has fields of its own is read by the same object, so nested records need no
        // brackets in the text.
        if constexpr (requires { field.fields(*this); }) {
            field.fields(*this);
        } else if constexpr (std::is_floating_point_v<Field>) {
            // Read directly, because an integer would stop at the point: 0.5 would give 0 and
            // leave .5 for the next field.
            word(field);
        } else {
            // The detour through a wide integer lets enumerations be given as numbers, and makes a
            // field of a character type take 65 as its value instead of the character 6.
            auto number = int64_t(field);
            word(number);
            field = Field(number);
        }
    }
    void read(XString& text) {
        std::string value;
        // Takes a quoted text with its blanks, or a single word without quotes. If no word is
        // left, the field becomes empty.
        auto quoted = std::quoted(value);
        word(quoted);
        text = XString(value);
    }
    void read(_GUID& guid) {
        XString text;
        read(text);
        guid = _String2Guid(text);
    }
    template <class Element, size_t N>
    void read(std::array<Element, N>& elements) {
        for (Element& element : elements) read(element);
    }
    template <class Kind, class... Values>
    void read(Numbers<Kind, Values...>& numbers) {
        // The number of values is fixed by the type, so the text has no count here, unlike for a
        // List.
        std::apply([this](Values&... values) { (read(values), ...); }, numbers.values);
    }
    template <class Count, class Item, class Container>
    void read(List<Count, Item, Container>& list) {
        int64_t count = 0;
        word(count);
        Items(list.items, count);
    }

    std::istream& words_;
};

template <class Record>
std::unique_ptr<NetPacket> read(std::istream& words) {
    // make_unique value-initialises the record before any word is read; a number without a word
    // keeps what it has from there.
    auto record = std::make_unique<Record>();
    Words fields(words);
    record->fields(fields);
    return record;
}

// SPOKEN(Msg) becomes { "Msg", read<NetPacket_Msg> }. The preprocessor joins the name, so one that
// begins with a digit, such as 4Int, works too.
#define SPOKEN(name)                                                                               \
    { #name, read < NetPacket_##name> }
// A record can be written in a text only if it is listed here. The names are compared exactly, and
// their order has no effect on the result.
constexpr std::pair<const char*, std::unique_ptr<NetPacket> (*)(std::istream&)> kRecords[] = {
    SPOKEN(4Int),
    SPOKEN(4String),
    SPOKEN(AthleticsAward),
    SPOKEN(AthleticsForward),
    SPOKEN(AthleticsHistory),
    SPOKEN(AthleticsRecord),
    SPOKEN(AuthGoodsInfo),
    SPOKEN(BattleAward),
    SPOKEN(BuddyInherit),
    SPOKEN(BuddyTrain),
    SPOKEN(DeleteSubject),
    SPOKEN(DownloadFile),
    SPOKEN(EatFoods),
    SPOKEN(EnableSubject),
    SPOKEN(EnterScene),
    SPOKEN(FlushDinner),
    SPOKEN(FlushHellroad),
    SPOKEN(FriendBattle_FlushFriends),
    SPOKEN(FriendBattle_SynchPassed),
    SPOKEN(FriendKitchenInfo),
    SPOKEN(GhostSoulLevelUpRt),
    SPOKEN(GhostSoul_RandSoulResult),
    SPOKEN(GhostSoul_RefreshAll),
    SPOKEN(GlobalBoss_Award),
    SPOKEN(GlobalBoss_Guild),
    SPOKEN(GlobalBoss_Hero),
    SPOKEN(GlobalBoss_Info),
    SPOKEN(GlobalBoss_SelfGuild),
    SPOKEN(GlobalBoss_SelfHero),
    SPOKEN(Guid),
    SPOKEN(GuildWar_KnockoutRecord),
    SPOKEN(GuildWar_TeamDetail),
    SPOKEN(GuildWar_TeamList),
    SPOKEN(HomeFarmland),
    SPOKEN(Int),
    SPOKEN(Int64),
    SPOKEN(IntInt),
    SPOKEN(IntInt64),
    SPOKEN(IntIntString),
    SPOKEN(IntString),
    SPOKEN(IntStringString),
    SPOKEN(KitchenRobUnitList),
    SPOKEN(LifeSoulLevExp),
    SPOKEN(LifeSoulPushTimes),
    SPOKEN(ListGameServer),
    SPOKEN(LoadBuddy),
    SPOKEN(LoadHero),
    SPOKEN(LoadPlayer),
    SPOKEN(LoadPopulace),
    SPOKEN(Match1V1Record),
    SPOKEN(Match1V1Team),
    SPOKEN(MissionDaily_Award),
    SPOKEN(MissionDaily_FlushAll),
    SPOKEN(Msg),
    SPOKEN(Null),
    SPOKEN(PaymentOrderId),
    SPOKEN(Ping),
    SPOKEN(QueryRecommendFriends),
    SPOKEN(RobKitchenAward),
    SPOKEN(RobSoulAward),
    SPOKEN(RobSoulCircleAward),
    SPOKEN(RobSoulFlushChallenge),
    SPOKEN(RobSoulFlushInfo),
    SPOKEN(RobSoulFlushList),
    SPOKEN(Server_MoveTo),
    SPOKEN(Server_TransmitTo),
    SPOKEN(SkylampCard),
    SPOKEN(StoreAll),
    SPOKEN(StoreBuy),
    SPOKEN(Store_Version),
    SPOKEN(String),
    SPOKEN(StringString),
    SPOKEN(SyncPopulaceBlood),
    SPOKEN(SynchAllBattleSchedule),
    SPOKEN(SynchApplicant),
    SPOKEN(SynchApplicantList),
    SPOKEN(SynchBattleSchedule),
    SPOKEN(SynchBuddy),
    SPOKEN(SynchBuddyOfPlayer),
    SPOKEN(SynchEquipExterior),
    SPOKEN(SynchGuildInfo),
    SPOKEN(SynchGuildList),
    SPOKEN(SynchGuildMemberList),
    SPOKEN(SynchMember),
    SPOKEN(SynchPlayer),
    SPOKEN(SynchPlayersItems),
    SPOKEN(SynchSubject),
    SPOKEN(Tipinfo),
    SPOKEN(TopList),
    SPOKEN(UpdateSociety),
    SPOKEN(WalletQuerySlot),
    SPOKEN(WalletReOrder),
    SPOKEN(WalletRemoveSlot),
    SPOKEN(WalletSlotChanged),
    SPOKEN(WalletSlotNumber),
    SPOKEN(WalletSynchClient)};
#undef SPOKEN

} // namespace

// An unknown name leaves the id as it was and makes the stream fail, so callers can test the
// stream as after any other extraction.
std::istream& Hollowmere::operator>>(std::istream& words, PacketId& id) {
    std::string name;
    words >> name;
    if (const auto known = PacketOfName(name))
        id = *known;
    else
        words.setstate(std::ios::failbit);
    return words;
}

std::unique_ptr<NetPacket> readRecord(std::istream& words) {
    std::string name;
    words >> name;
    for (const auto& [known, make] : kRecords) {
        if (name != known) continue;
        auto record = make(words);
        // Words left over are an error like invalid ones: with a record of one number, "5 6" is
        // rejected, since 6 remains after the blanks.
        const bool allRead = !words.fail() && (words >> std::ws).eof();
        // The move is needed because the conditional expression makes a new pointer, and a
        // unique_ptr can't be copied.
        return allRead ? std::move(record) : nullptr;
    }
    return nullptr;
}
