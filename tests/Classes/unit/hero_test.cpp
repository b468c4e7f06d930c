/*
 * Tests what the hero keeps on the client: money and values, the stored document, buddies, tips,
 * chat and opened functions, and at the end the combat value. Changes enter either through
 * receive(), which dispatches a packet as if the server had sent it, or through direct calls on
 * the hero. Results are read from three places: the event log of the fixture, the texts of tips
 * and questions, and the names of the requests that asked() collects from the listening server.
 * Reading the event log or asked() also empties it, so the order of the expectations matters.
 */
#include "Classes/netpkt/session_records.h"
#include "Classes/rules/combat_value.h"
#include "Classes/unit/player_unit.h"
#include "framework/translation.h"
#include "framework/whole_file.h"
#include "framework/xml_document.h"
#include "tests/Classes/subject/missions.h"
#include "tests/Classes/unit/hero_stage.h"

using namespace Hollowmere;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Subscribers write their events into one string as "name number number; ", so that a single
// comparison checks which events came, their order and their values.
class HeroTest : public HeroStage {
protected:
    // Takes the log and leaves it empty, so each expectation sees only the events since the
    // previous one.
    std::string heard() { return std::exchange(heard_, {}); }
    template <class... Numbers>
    void hear(const char* event, Numbers... numbers) {
        // The cast lets enums and numbers of different widths go through the same log; enums
        // therefore appear as plain numbers.
        heard_ += event;
        ((heard_ += " " + std::to_string(int64_t(numbers))), ...);
        heard_ += "; ";
    }
    // Adds a buddy directly, without conditions, price or request. The place is an index into the
    // buddy records, not the rank among the hired ones.
    std::shared_ptr<QVBuddyUnit> hire(uint32_t place) {
        const auto buddy = QVBuddyUnit::make();
        EXPECT_TRUE(buddy->Initialize(hero, buddyRecord(place)));
        EXPECT_TRUE(hero->Buddy_Add__(buddy, false));
        return buddy;
    }

private:
    std::string heard_;
};

// The server sends new totals, and the listeners get the total together with the difference that
// the hero works out from the old one.
TEST_F(HeroTest, ReportsTheDifferenceToTheOldAmount) {
    const auto money =
        hero->CurrencyChanged.subscribe([&](auto kind, int amount, int change, auto event) {
            hear("money", kind, amount, change, event);
        });
    const auto values =
        hero->SingleValueChanged.subscribe([&](auto kind, int value, int change, auto event) {
            hear("value", kind, value, change, event);
        });
    const auto longs = hero->Uint64ValueChanged.subscribe(
        [&](auto kind, int64_t value, int64_t change) { hear("long", kind, value, change); });

    // The cases build on each other: 800 is reported as a change of 800 from nothing, then 500 as
    // -300. A new level comes with a change of 0, although the hero rises from 10 to 30. Kinds
    // outside the known ones must report nothing.
    const struct {
        std::array<int32_t, 3> packet;
        const char* heard;
    } cases[] = {
        {{0, 800, 0}, "money 0 800 800 0; "},
        {{0, 500, 1}, "money 0 500 -300 1; "},
        {{20, 70, 2}, "value 20 70 70 0; "},
        {{22, 3, 0}, "value 22 3 3 0; "},
        {{19, 30, 0}, "value 19 30 0 0; "},
        {{-1, 9, 0}, ""},
        {{7, 9, 0}, ""},
        {{18, 9, 0}, ""},
        {{40, 9, 0}, ""},
    };
    for (const auto& [packet, expected] : cases) {
        receive(PacketId::SynchSingleData, NetPacket_4Int({packet[0], packet[1], packet[2]}));
        EXPECT_EQ(heard(), expected) << packet[0];
    }
    EXPECT_EQ(hero->get_Level(), 30);
    // Only 39 is a kind of long value here; 0 and 40 lie outside and leave no trace in the log.
    for (const int kind : {0, 39, 40})
        receive(PacketId::SynchSingleUint64Data, NetPacket_IntInt64(kind, 5));
    EXPECT_EQ(heard(), "long 39 5 5; ");
    // Experience that stays at 0 is no news, so only the second packet reaches the listeners, as
    // value 23.
    receive(PacketId::SynchBuddyExp, NetPacket_IntInt(0, 0));
    receive(PacketId::SynchBuddyExp, NetPacket_IntInt(0, 120));
    EXPECT_EQ(heard(), "value 23 120 0 0; ");
}

// A change is allowed as long as the balance stays between 0 and 1,000,000,000, both included. The
// case with 1 << 33 needs 64-bit arithmetic: cut to 32 bits the change would be 0 and would pass.
TEST_F(HeroTest, ChecksPrices) {
    const struct {
        MoneyClassify kind;
        int amount;
        int64_t change;
        bool allowed;
    } cases[] = {
        {Money_Paper, 0, 0, true},
        {Money_GhostCrystals, 1'000'000'000, 1, false},
        {Money_GhostCrystals, 999'999'999, 1, true},
        {Money_GhostCrystals, 5, INT64_C(1) << 33, false},
        {Money_Paper, 9, -9, true},
        {Money_Paper, 9, -10, false},
        {Money_Ingots, 9, -10, false},
    };
    for (const auto& [kind, amount, change, allowed] : cases) {
        // This sets the balance and doesn't add to it. Paper money is set to 9 twice, and
        // afterwards 10 still can't be paid.
        hero->ChgCurrency(kind, amount, ValueChanged_Silent);
        // With false as the last argument the check stays quiet, so no question may open even when
        // the change is refused.
        EXPECT_EQ(hero->TestChgCurrency(kind, change, false), allowed) << kind << " " << change;
        EXPECT_EQ(question(), nullptr);
    }
    // The last case left 9 ingots, one too few. With true the hero offers to recharge.
    EXPECT_FALSE(hero->TestChgCurrency(Money_Ingots, -10, true));
    EXPECT_EQ(answer(2), "元宝数量不足，是否充值？");
}

TEST_F(HeroTest, ReadsItsDocument) {
    pyx_singlebyte::XmlParse document;
    // The document mixes decimal and hexadecimal numbers, a value above 32 bits and list sizes
    // that are far larger than the lists. Reading must follow the entries that exist, not the two
    // billion that are announced.
    ASSERT_TRUE(document.Parse(
        "<hero c2='7' Stamina='0x10' Days='7' TotalGold='99' backpackAdd='55' LingYuanLv='2'"
        " TotalLoginAward='8589934592' CRMAPSIZE='2000000000' CR_0_Name='shop' CR_0_Size='2'"
        " CR_shop_0_Value='60' CR_shop_1_Value='60' CR_1_Name='other' CR_1_Size='2000000000'/>"));
    hero->SerializeXml(document);
    EXPECT_EQ(hero->get_Currency(Money_GhostCrystals), 7);
    EXPECT_EQ(hero->get_SingleValue(SingleValue_Stamina), 16);
    EXPECT_EQ(hero->get_SingleValue(SingleValue_DailyLogin), 7);
    EXPECT_EQ(hero->get_SingleValueUint64(Uint64Value_TotalLoginGifts), UINT64_C(1) << 33);
    EXPECT_EQ(hero->get_Wallet(Wallet_Backpack)->get_SlotCount(), 100);
    EXPECT_EQ(hero->SoulSlotLv[2], 2u);
    // The value 60 stands twice under "shop" but is kept once, and "other" gets an entry without
    // values.
    EXPECT_THAT(hero->ChargeRecords, ElementsAre(testing::Pair("other", ElementsAre()),
                                                 testing::Pair("shop", ElementsAre(60))));

    // The table is global, so it is saved here and put back at the end; the checks between don't
    // leave the test early.
    const auto levels = std::exchange(theAtt.VipCapabilities, {});
    // The document has 99 gold. That reaches the steps 0 and 10 but not 100, so the level is 1.
    for (const int gold : {0, 10, 100, 500}) theAtt.VipCapabilities.emplace_back().TotalGold = gold;
    hero->FinishLoad();
    EXPECT_EQ(hero->get_SingleValue(SingleValue_VipLevel), 1);
    // The search ends at the first step that isn't reached: with 200 in front, the later 10 no
    // longer helps and the level is 0.
    theAtt.VipCapabilities[0].TotalGold = 200;
    hero->FinishLoad();
    EXPECT_EQ(hero->get_SingleValue(SingleValue_VipLevel), 0);
    theAtt.VipCapabilities = levels;
}

TEST_F(HeroTest, HiresAndDismissesBuddies) {
    const auto listening = hero->BuddyChanged.subscribe(
        [&](const auto&, BuddyEvent event, int value) { hear("buddy", event, value); });
    // The buddies are hired out of record order on purpose, which keeps their rank apart from the
    // place of their record: first has place 2, second 0 and third 1.
    const auto first = hire(2), second = hire(0), third = hire(1);
    EXPECT_EQ(heard(), "buddy 0 0; buddy 0 1; buddy 0 2; ");
    // Rank 0 is the hero and the buddies follow from 1, while the events above count the buddies
    // from 0. An empty identifier also means the hero.
    EXPECT_EQ(hero->get_EquipableUnit(0), hero);
    EXPECT_EQ(hero->get_EquipableUnit(3), third);
    EXPECT_EQ(hero->get_EquipableUnit(4), nullptr);
    EXPECT_EQ(hero->get_EquipableUnit(second->GetBuddyIdentify()), second);
    EXPECT_EQ(hero->get_EquipableUnit(_GUID{}), hero);
    EXPECT_EQ(hero->Buddy_GetRankIdByBuddyId(1), 3u) << "the third when sorted by record ID";
    EXPECT_EQ(hero->Buddy_GetRankIdByBuddyId(0), 0u);
    // Buddies share the hero's bag but wear their own equipment.
    EXPECT_EQ(first->get_Wallet(Wallet_Backpack), hero->get_Wallet(Wallet_Backpack));
    EXPECT_NE(first->get_Wallet(Wallet_Worn), hero->get_Wallet(Wallet_Worn));

    // The packet names the rank. Rank 2 is the second buddy, at index 1 of the event, and the
    // third one moves up to rank 2.
    receive(PacketId::FireBuddy, NetPacket_Int(2));
    EXPECT_EQ(heard(), "buddy 1 1; ");
    EXPECT_EQ(third->RankId, 2);
    // A dismissed buddy is kept aside, so hiring its record again returns the same object, now at
    // the end of the list.
    EXPECT_TRUE(hero->Buddy_Hire(buddyRecord(0)));
    EXPECT_EQ(hero->get_Buddies().back(), second) << "it comes back as it was";
    EXPECT_TRUE(hero->get_FiredBuddies().empty());

    // Three buddies are there already; five more make eight, which is the limit.
    for (uint32_t place = 3; place < 8; ++place) hire(place);
    // Drops the requests so far, so that the checks below see only those of DoEmployBuddy().
    asked();
    EXPECT_FALSE(hero->DoEmployBuddy(buddyRecord(8)->Guid));
    EXPECT_EQ(tip(), "鬼仆数量达到上限");
    // The record of place 7 is hired already. The call succeeds without sending a request, even
    // though the limit is reached.
    EXPECT_TRUE(hero->DoEmployBuddy(buddyRecord(7)->Guid)) << "a gift has brought the eighth";
    EXPECT_EQ(asked(), "");
    EXPECT_THAT(tip(), HasSubstr("招募鬼仆"));
    // Makes room again, so that the next attempt gets as far as the price.
    hero->Buddy_Fire(8);
    const BuddyAttribute& next = *buddyRecord(8);
    // Exactly the price is enough. The request goes out only after the question about the cost has
    // been answered.
    hero->ChgCurrency(Money_Paper, int(next.Cost), ValueChanged_Silent);
    EXPECT_TRUE(hero->DoEmployBuddy(next.Guid));
    EXPECT_EQ(asked(), "") << "first the price";
    EXPECT_THAT(answer(), HasSubstr(std::to_string(next.Cost)));
    EXPECT_EQ(asked(), "HireBuddy ");
}

TEST_F(HeroTest, ChecksTheConditionsForHiring) {
    const auto missions = std::make_shared<Missions>();
    // A copy, because the conditions are changed below and the record itself belongs to the global
    // table.
    const REF<BuddyAttribute> record(new BuddyAttribute(*buddyRecord(0)));
    record->CompleteMission.clear();
    EXPECT_FALSE(hero->Buddy_TestHire(record.get())) << "quests are not loaded";
    hero->AddSubject(missions);
    hero->FinishLoad();
    EXPECT_TRUE(hero->Buddy_TestHire(record.get()));
    // From here each condition is first missed and then met or removed, so every refusal has just
    // one cause and its own tip.
    record->CompleteMission = {5};
    EXPECT_FALSE(hero->Buddy_TestHire(record.get()));
    EXPECT_EQ(tip(), "需求任务未完成，无法招募");
    missions->completed = 5;
    record->NeedItem = theAtt.List<ItemAttribute>().Records()[0]->Guid;
    EXPECT_FALSE(hero->Buddy_TestHire(record.get()));
    EXPECT_EQ(tip(), "需求物品不存在，无法招募");
    record->NeedItem = {};
    record->Quality = 1;
    EXPECT_FALSE(hero->Buddy_TestHire(record.get()));
    // A record of quality 1 needs a buddy rank of at least 1.
    hero->ModifySingleValue(SingleValue_BuddyRank, 1, ValueChanged_Silent);
    EXPECT_TRUE(hero->Buddy_TestHire(record.get()));
    // Hires from the original record, and the copy still counts as hired: the two are matched by
    // what they contain, not by address.
    hire(0);
    EXPECT_FALSE(hero->Buddy_TestHire(record.get()));
    EXPECT_EQ(tip(), "已经招募了");
}

TEST_F(HeroTest, ABuddyInheritsTheProgressOfAnother) {
    const auto receiver = hire(0), giver = hire(1);
    // The price depends on the direction: 800 when the buddy of level 81 gives, 500 the other way
    // round.
    giver->set_Level(81);
    EXPECT_EQ(QVHeroUnit::get_InheritPrice(*receiver, *giver), 800);
    EXPECT_EQ(QVHeroUnit::get_InheritPrice(*giver, *receiver), 500);
    // The last argument asks for the paid way, which fails for want of ingots. The free way
    // passes, but not with the hero as heir.
    EXPECT_FALSE(hero->Buddy_Inherit(receiver, giver, true));
    EXPECT_EQ(tip(), "你的元宝不足");
    EXPECT_FALSE(hero->Buddy_Inherit(hero, giver, false));
    EXPECT_TRUE(hero->Buddy_Inherit(receiver, giver, false));
    EXPECT_EQ(asked(), "InheritBuddy ");

    constexpr uint32_t kBell = 2001, kBetterBell = 2002;
    // Both buddies wear goods in the same three slots, so what the heir wears has to go into the
    // bags.
    for (const auto& [buddy, item] : {std::pair(receiver, kBell), {giver, kBetterBell}})
        for (const size_t slot : {3, 8, 15})
            buddy->get_Wallet(Wallet_Worn)->SwapItem(slot, QVGoods::make(item), WalletSynch_Single);
    // A magic equipment bag without slots can't take the replaced piece. The tip lists the room
    // needed: one place in the backpack, one for magic equipment and none for souls.
    hero->get_Wallet(Wallet_MagicEquipment)->ResizeSlot(0);
    EXPECT_FALSE(hero->Buddy_Inherit(receiver, giver, false));
    EXPECT_THAT(tip(), HasSubstr("背包空间1格，鬼器背包空间1格，魂魄背包空间0格"));

    // The server reports that the inheritance is done.
    NetPacket_BuddyInherit done;
    done.source = done.target = receiver->GetBuddyIdentify();
    receive(PacketId::InheritBuddy, done);
    EXPECT_NE(tip(), "鬼仆传承成功") << "a buddy can't be its own heir";
    done.target = giver->GetBuddyIdentify();
    receive(PacketId::InheritBuddy, done);
    EXPECT_EQ(tip(), "鬼仆传承成功");
}

TEST_F(HeroTest, RunsTheActionsOfTips) {
    // Hides the tip() of the fixture in this test; here it makes an entry that still has to be
    // added.
    const auto tip = [](int64_t id, const char* kind) {
        const auto entry = std::make_shared<QVTipinfoEntry>();
        entry->id = id;
        entry->kind = kind;
        entry->text = "text";
        return entry;
    };
    QVTipinfo& tips = hero->get_Tipinfo();
    const auto listening = tips.TipinfoChanged.subscribe(
        [&](TipInfoEvent event, int64_t id) { hear("tip", event, id); });
    // Entries are kept by ID. The second tip 8 takes the place of the first, which leaves three
    // entries, yet both additions are reported. Of the two hunts the one with the lower ID is
    // found.
    tips.AddTipinfo(tip(9, "Hunt"), true);
    tips.AddTipinfo(tip(7, "Hunt"), false);
    tips.AddTipinfo(tip(8, "LevelGift"), true);
    tips.AddTipinfo(tip(8, "LevelGift"), false);
    EXPECT_EQ(tips.get_Tips().size(), 3u);
    EXPECT_EQ(tips.FindTipinfo("Hunt"), 7);
    EXPECT_EQ(heard(), "tip 0 9; tip 0 7; tip 0 8; tip 0 8; ");
    EXPECT_EQ(asked(), "");

    // Copies the shared pointer, because the action removes the entry from the list while it is
    // still running.
    const auto gift = tips.get_Tips().at(8);
    gift->executor(*hero, *gift);
    EXPECT_EQ(heard(), "tip 1 8; ");
    EXPECT_EQ(answer(), "text");
    tips.DelTipinfo(7);
    EXPECT_EQ(asked(), "FollowTip ");
    tips.AddTipinfo(tip(10, "Hunt"), true);
    EXPECT_EQ(asked(), "") << "there is always one";
    EXPECT_FALSE(tips.ExecuteTipinfo(11));
    EXPECT_FALSE(tip(1, "?")->executor);
}

TEST_F(HeroTest, AppliesMessagesOfTheServer) {
    NetPacket_Tipinfo tip;
    tip.kind = "Hunt";
    tip.texts = {"title", "text", "param"};
    const auto& tips = hero->get_Tipinfo().get_Tips();
    // The IDs count up from 1. The third tip has flags set and pushes out the first, so 2 and 3
    // remain.
    for (const uint8_t flags : {0, 0, 3}) {
        ++tip.tipId;
        tip.flags = flags;
        receive(PacketId::MoreTips, tip);
    }
    ASSERT_EQ(tips.size(), 2u) << "the last tip replaced the first";
    EXPECT_FALSE(tips.at(2)->flag);
    EXPECT_TRUE(tips.at(3)->flag);
    EXPECT_STREQ(tips.at(3)->title, "title");
    EXPECT_STREQ(tips.at(3)->param, "param");
    // The same message that the client sends to follow a tip removes it when it comes from the
    // server.
    receive(PacketId::FollowTip, NetPacket_Int64(3));
    EXPECT_EQ(tips.size(), 1u);

    NetPacket_Msg line;
    line.text = "你好";
    line.sender = "阿灯";
    line.vipLevel = 4;
    // The low byte is the channel and the higher bits are flags: 0x0100 is the world channel with
    // a mark. 0xFF and 4 match no channel and must not be stored.
    for (const uint32_t type : {0x0100u, 0xFFu, 4u}) { // the last two are no channels
        line.chatType = type;
        receive(PacketId::Talk, line);
    }
    const auto& said = hero->get_Chat(Chat_World).get_History();
    ASSERT_EQ(said.size(), 1u);
    EXPECT_STREQ(said[0].text, "阿灯：你好");
    EXPECT_EQ(said[0].flags, 0x100u);
    EXPECT_EQ(said[0].vip, 4u);
}

TEST_F(HeroTest, StoresChatMessages) {
    std::string lines;
    std::vector<PYX::Subscription> listening;
    for (const ChatType type : {Chat_World, Chat_Private, Chat_Guild, Chat_System})
        listening.push_back(hero->get_Chat(type).ChatChanged.subscribe(
            [&](ChatEvent event, ChatType channel, int flags, const XString& line, const XString&,
                const XString&, unsigned) {
                // Writes the channel, + or - for added or removed, the line and a star when flags
                // are set, as in "0+冠军：承让*; ".
                lines += std::to_string(channel) + (event == Chat_Added ? "+" : "-") +
                         line.c_str() + (flags ? "*; " : "; ");
            }));
    const auto said = [&] { return std::exchange(lines, {}); };

    hero->Chat_sayMsg(Chat_World, "你好", "");
    // A line for the world shows up at once. The private one is only sent and appears when the
    // server returns it; the other three are neither shown nor sent.
    EXPECT_EQ(said(), "0+无名：你好; ");
    hero->Chat_sayMsg(Chat_Private, "在吗", "阿灯");
    hero->Chat_sayMsg(Chat_Guild, "there is none", "");
    hero->Chat_sayMsg(Chat_System, "nobody may", "");
    hero->Chat_sayMsg(ChatType(4), "nowhere", "");
    EXPECT_EQ(said(), "");
    EXPECT_EQ(asked(), "Talk Talk ");

    hero->Chat_receivedNewMsg({Chat_Private, "在吗", "无名", "阿灯"});
    hero->Chat_receivedNewMsg({Chat_Private, "在", "阿灯", "无名", 0, 3});
    hero->Chat_receivedNewMsg({Chat_System, "开市", "", ""});
    EXPECT_EQ(said(), "1+我对阿灯：在吗; 1+阿灯对我：在; 3+【系统】：开市; ");
    // Nothing was said in the guild, yet its history has two lines. Channels also keep lines of
    // other channels, but the event comes only from the channel of origin.
    EXPECT_EQ(hero->get_Chat(Chat_World).get_History().size(), 3u);
    EXPECT_EQ(hero->get_Chat(Chat_Guild).get_History().size(), 2u);

    hero->Chat_receivedNewMsg({Chat_World, "承让", "冠军", "", 0x100});
    EXPECT_EQ(said(), "0+冠军：承让*; ") << "a marked line is highlighted as it arrives";

    // Two private lines are there already. Nine more make eleven, one above the limit of ten, so
    // the oldest is removed before the last is added.
    for (int i = 0; i < 9; ++i) hero->Chat_receivedNewMsg({Chat_Private, "在", "a/<'b ", "无名"});
    EXPECT_EQ(hero->get_Chat(Chat_Private).get_History().size(), 10u);
    EXPECT_THAT(said(), HasSubstr("1-; 1+"));
    application.saveProfile();
    pyx_singlebyte::XmlParse saved;
    ASSERT_TRUE(saved.Parse(PYX::WholeFile(folder / "qk_profile.xml").c_str()));
    // The name of the partner becomes part of a path and of the file. A slash, a quote or a
    // bracket in it would break both, so it goes through ProfileKey().
    const XString talks = "Chat/" + PYX::ProfileKey("无名") + "/";
    const XmlNode* talk = saved.FindFirstNodeEx(talks + PYX::ProfileKey("阿灯"));
    ASSERT_TRUE(talk) << "names can't break the file";
    EXPECT_STREQ(talk->FindAttribValue("vLv"), "3");
    ASSERT_EQ(talk->Elements().size(), 2u);
    EXPECT_STREQ(talk->Elements()[0]->FindAttribValue("s"), "i");
    EXPECT_STREQ(talk->Elements()[1]->FindAttribValue("m"), "在");
    talk = saved.FindFirstNodeEx(talks + PYX::ProfileKey("a/<'b "));
    ASSERT_TRUE(talk);
    // Nine lines came from this partner and eight are stored. The limit holds for each partner,
    // since the two lines of the other one are still there.
    EXPECT_EQ(talk->Elements().size(), 8u);
}

TEST_F(HeroTest, ReplacesTheFirstOfEachForbiddenWord) {
    // Blanks before and inside a word don't hide it and vanish with it, while the blank behind it
    // stays. Each word is replaced once, so the second of two equal words remains.
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {"用外挂吗", "用※※※吗"},
        {"用  外 挂 吗", "用※※※ 吗"},
        {"外挂外挂", "※※※外挂"},
        {"私服和外挂", "※※※和※※※"},
        {"外", "外"},
    };
    for (const auto& [said, shown] : cases) {
        XString text = said;
        // Has to come before the replacement, which changes the text in place. A word must be
        // found exactly when the replacement would change something.
        EXPECT_EQ(QVBaseChat::findKeywords(text), strcmp(said, shown) != 0);
        QVBaseChat::replaceKeywords(text);
        EXPECT_STREQ(text, shown);
    }
}

TEST_F(HeroTest, OpensFunctionsByAnyOfTheirConditions) {
    const auto missions = std::make_shared<Missions>();
    // Mission 5 is completed and 7 only accepted. A completed mission also counts as accepted, but
    // not the other way round.
    missions->completed = 5;
    missions->accept(7);
    hero->AddSubject(missions);
    hero->FinishLoad();
    // One fulfilled condition is enough, and a zero sets none: an empty rule stays closed, and
    // mission 5 opens a function even though level 11 is missed by one.
    const struct {
        MainBtnOpenRuleAtt rule;
        bool open;
    } cases[] = {
        {{}, false},
        {{.Level = 10}, true},
        {{.Level = 11}, false},
        {{.CompletedMission = 5, .Level = 11}, true},
        {{.CompletedMission = 7}, false},
        {{.AcceptedMission = 7}, true},
        {{.AcceptedMission = 5}, true},
        {{.AcceptedMission = 8, .HomeFunc = 1}, false},
    };
    for (const auto& [rule, open] : cases) {
        theAtt.MainBtnOpenRules = {rule};
        EXPECT_EQ(hero->IsFuncOpened(0), open);
    }
    // The list has a single rule, so index 1 is past its end and counts as closed.
    EXPECT_FALSE(hero->IsFuncOpened(1));
}

TEST_F(HeroTest, ReadsBuddiesAndPlayersFromStoredBattles) {
    const auto copy = [](QVBattleUnit& from, QVBattleUnit& to) {
        NetWriteStream written;
        // Fills the place of the packet header, which the reader skips before its first value.
        written.Write("head", sizeof(Iocp::NetHeader));
        EXPECT_TRUE(from.WriteBattleUnitDefine(written));
        NetReadStream stream(written.bytes().data(), uint32_t(written.bytes().size()));
        stream.ReadRaw<uint8_t>(); // which kind of unit follows
        EXPECT_TRUE(to.ReadBattleUnitDefine(stream));
        // Nothing may be left over: a field that only one of the two sides handles would shift
        // whatever follows in a stored battle.
        EXPECT_EQ(stream.left(), 0u);
        EXPECT_EQ(to.get_Level(), from.get_Level());
        EXPECT_STREQ(to.get_Name(), from.get_Name());
        EXPECT_FALSE(to.ReadBattleUnitDefine(stream)) << "no record has the ID 0";
    };
    QVBuddyUnit buddy, sameBuddy;
    buddy.Initialize(buddyRecord(1), 12);
    copy(buddy, sameBuddy);
    QVPlayerUnit player, samePlayer;
    EXPECT_FALSE(player.Initialize(1, "客", ProfessionClassify(9), Sexuality_Male, 7));
    EXPECT_TRUE(player.Initialize(1, "客", Profession_DarkGun, Sexuality_Male, 7));
    copy(player, samePlayer);
}

TEST(CombatValue, CountsBonuses) {
    // Life counts a tenth: 1000 gives 100, and -15 gives -1 because the fraction is cut towards
    // zero. The 100 physical damage adds 20, but nothing when magic is set. Results too large for
    // 32 bits stop at INT32_MAX.
    const struct {
        std::initializer_list<std::pair<BattleDataClassify, BattleData::Pair>> data;
        bool magic;
        int value;
    } cases[] = {
        {{}, false, 0},
        {{{BattleData_MaxLife, {1000, 0}}, {BattleData_PhysicDamage, {100, 0}}}, false, 120},
        {{{BattleData_MaxLife, {1000, 0}}, {BattleData_PhysicDamage, {100, 0}}}, true, 100},
        {{{BattleData_MaxLife, {-15, 0}}}, false, -1},
        {{{BattleData_Dodge, {100, 500}}}, false, 45},
        {{{BattleData_PhysicDamage, {1000, 0}}, {BattleData_Dexterity, {300, 0}}}, false, 280},
        {{{BattleData_MaxLife, {INT32_MAX, INT32_MAX}}}, false, INT32_MAX},
    };
    for (const auto& [pairs, magic, value] : cases) {
        BattleData data;
        for (const auto& [kind, pair] : pairs) data.Add(kind, pair);
        EXPECT_EQ(CombatValue_SelfValue(magic, data), value);
    }
}

} // namespace
