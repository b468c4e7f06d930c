/*
 * Pins down how records turn into bytes and back. Body and Read add or remove the header around a
 * record, and Copy chains them into a round trip. The tests go from single numbers to packet
 * limits, optional fields and lists, then compare whole records with literal bytes. In those bytes
 * a varint below 128 appears doubled, a signed one is first mapped to 0, -1, 1, -2 and so on, and
 * a text follows its length.
 */
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/scramble_tables.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/society_records.h"
#include "Classes/netpkt/store_records.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using testing::ElementsAre;
using Bytes = std::vector<uint8_t>;

namespace {

// The record must fit into one packet: PackRecord returns nothing for a longer one, and there
// would be no header to skip.
Bytes Body(const NetPacket& record) {
    const Bytes packet = PackRecord({}, record);
    return {packet.begin() + sizeof(Iocp::NetHeader), packet.end()};
}

// The stream expects a header in front, so an empty one is put there. Its length field stays 0,
// and the size given to the stream sets the end.
bool Read(NetPacket& record, Bytes body) {
    body.insert(body.begin(), sizeof(Iocp::NetHeader), 0);
    NetReadStream stream(body.data(), uint32_t(body.size()));
    return record.ReadStream(stream);
}

template <class Record>
Record Copy(const Record& record) {
    Record copy;
    EXPECT_TRUE(Read(copy, Body(record)));
    return copy;
}

TEST(NetStream, Varints) {
    // The ones at the low end of the first byte count the bytes that follow; a zero ends them and
    // the value comes after it, lowest bits first. For 300 the bytes B1 04 form 0x04B1 = 1201,
    // whose lowest bits 01 mean one more byte, and 1201 >> 2 = 300. From 1 << 56 on, the first
    // byte is all ones and eight plain bytes follow.
    const std::pair<uint64_t, Bytes> cases[] = {
        {0, {0x00}},
        {127, {0xFE}},
        {128, {0x01, 0x02}},
        {300, {0xB1, 0x04}},
        {16383, {0xFD, 0xFF}},
        {16384, {0x03, 0x00, 0x02}},
        {(uint64_t(1) << 56) - 1, {0x7F, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF}},
        {uint64_t(1) << 56, {0xFF, 0, 0, 0, 0, 0, 0, 0, 1}},
    };
    for (const auto& [value, bytes] : cases) {
        NetWriteStream out;
        out.WriteUInt64(value);
        EXPECT_EQ(out.bytes(), bytes) << value;

        Bytes packet(sizeof(Iocp::NetHeader));
        packet.insert(packet.end(), bytes.begin(), bytes.end());
        NetReadStream in(packet.data(), uint32_t(packet.size()));
        EXPECT_EQ(in.ReadUInt64(), value);
        EXPECT_FALSE(in.failed());
        // Without its last byte a number must read as 0 and mark the stream as failed, not yield a
        // part of the value.
        NetReadStream cut(packet.data(), uint32_t(packet.size() - 1));
        EXPECT_EQ(cut.ReadUInt64(), 0u);
        EXPECT_TRUE(cut.failed());
    }
}

TEST(NetStream, SignedNumbers) {
    // The sign moves to the lowest bit, so small negative numbers stay short: -1 becomes 1 and 1
    // becomes 2, which the varint then doubles to 0x02 and 0x04.
    const std::pair<int32_t, uint8_t> cases[] = {{0, 0x00}, {-1, 0x02}, {1, 0x04}, {-2, 0x06}};
    for (const auto& [value, byte] : cases) {
        EXPECT_THAT(Body(NetPacket_4Int({value})), ElementsAre(byte, 0, 0, 0));
        EXPECT_THAT(Body(NetPacket_Int64(value)), ElementsAre(byte));
    }
    for (const int64_t value : {INT64_MIN, INT64_MAX, int64_t(INT32_MIN)})
        EXPECT_EQ(Copy(NetPacket_Int64(value)).value, value);
    EXPECT_EQ(Copy(NetPacket_4Int({INT32_MIN, INT32_MAX})).values[0], INT32_MIN);
}

TEST(NetPacket, HeaderAndLimits) {
    // ID and length are 16-bit fields with the low byte first, and the length of 8 includes the
    // header.
    EXPECT_THAT(PackRecord(PacketId(0x012B), NetPacket_Int(0x01020304)),
                ElementsAre(0x2B, 1, 8, 0, 4, 3, 2, 1));
    const auto textOf = [](int length) {
        return NetPacket_String(XString(std::string(length, 'x')));
    };
    // The 3 is the length in front of the text, a varint of three bytes from 16384 on. One more
    // character makes PackRecord return an empty packet.
    constexpr int kMost = Iocp::kMaxPacketLength - int(sizeof(Iocp::NetHeader)) - 3;
    EXPECT_EQ(PackRecord(PacketId::MergedPacket, textOf(kMost)).size(),
              size_t(Iocp::kMaxPacketLength));
    EXPECT_TRUE(PackRecord(PacketId::MergedPacket, textOf(kMost + 1)).empty());
}

TEST(NetPacket, ShortBodies) {
    NetPacket_Int number;
    EXPECT_FALSE(Read(number, {}));
    EXPECT_FALSE(Read(number, {1, 2, 3}));
    EXPECT_TRUE(Read(number, {1, 2, 3, 4, 5})) << "bytes after the last field are ignored";
    NetPacket_Null nothing;
    EXPECT_TRUE(Read(nothing, {}));
    NetPacket_String text;
    EXPECT_TRUE(Read(text, {10 << 1, 'a', 'b', 'c', 'd'})) << "a text ends with its packet";
    EXPECT_STREQ(text.text, "abcd");
    // A text may be cut short, but its length has to be there.
    EXPECT_FALSE(Read(text, {}));
}

TEST(NetPacket, Scrambling) {
    for (size_t i = 0; i < 256; ++i)
        for (const ScrambleTable& table : {kPacketScramble, kPackScramble}) {
            EXPECT_NE(table[i], 0);
            // The remainder makes the last entry compare with the first as well.
            EXPECT_NE(table[i], table[(i + 1) % 256]);
        }
    // Zero bytes come out as the table entry that was applied to them, here entry 7 at all eleven
    // positions.
    Bytes body(11, 0);
    NetPacket::MixEncrypt(body.data(), body.size(), 7);
    EXPECT_EQ(body, Bytes(11, kPacketScramble[7]));
}

// Optional fields, whose presence depends on an earlier field.
TEST(NetPacket, OptionalFields) {
    NetPacket_SynchBuddy buddy;
    // A buddy ID of 0 ends the record, so one byte is enough. The 2 below is ID 1, after which the
    // other fields are missing.
    EXPECT_THAT(Body(buddy), ElementsAre(0));
    EXPECT_TRUE(Read(buddy, {0}));
    EXPECT_FALSE(Read(buddy, {2}));

    NetPacket_WalletSlotChanged slot;
    EXPECT_TRUE(Read(slot, {0, 1, 0, 0, 6}));
    EXPECT_EQ(slot.slot, 3u);
    // The high bit of the wallet byte announces goods after the slot. The bytes 2, 4, 6, 0 are
    // then item 1, slot 2, stack 3 and an empty text.
    EXPECT_FALSE(Read(slot, {0, 0x81, 0, 0, 6}));
    EXPECT_TRUE(Read(slot, {0, 0x81, 0, 0, 6, 2, 4, 6, 0}));
    EXPECT_EQ(slot.goods.stack, 3u);

    NetPacket_PaymentOrderId order;
    // Amounts that are not positive leave nothing in the body but the amount, -5 being the single
    // byte 18.
    for (const int32_t amount : {0, -5}) {
        order.amount = amount;
        EXPECT_EQ(Body(order).size(), 1u);
    }

    NetPacket_GuildWar_TeamList teams;
    teams.step = 2;
    EXPECT_EQ(Body(teams).size(), 2u);
    // Step 3 needs the units that step 2 leaves out. The failed read still sets the step to 3,
    // which the last check relies on: with step 2 the guild name would not be written at all.
    EXPECT_FALSE(Read(teams, {3 << 1, 0}));
    teams.units[15].guild = "last";
    EXPECT_STREQ(Copy(teams).units[15].guild, "last");
}

TEST(NetPacket, Lists) {
    NetPacket_AthleticsHistory history;
    history.fights.resize(6);
    history.fights[5].text = "sixth";
    EXPECT_STREQ(Copy(history).fights[5].text, "sixth");
    // Seven fights can be written, but the reader accepts at most six.
    history.fights.resize(7);
    EXPECT_FALSE(Read(history, Body(history)));

    NetPacket_GhostSoul_RandSoulResult draws;
    // The byte 2 is -1 as a signed number.
    EXPECT_TRUE(Read(draws, {2, 2, 0})) << "a negative count means zero";
    EXPECT_TRUE(draws.first.empty());

    // Counts that exceed the size of the packet.
    NetPacket_GlobalBoss_Hero ranking;
    // The count is the largest nine-byte varint, yet there is data for one entry only. The reader
    // must stop at the end of the packet and keeps the entry it completed.
    EXPECT_FALSE(Read(ranking, {0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 2, 'a', 2}));
    EXPECT_EQ(ranking.ranking.size(), 1u);
    NetPacket_ListGameServer servers;
    // This count has four plain bytes: 0x7FFFFFFF entries cannot be there, while 0xFFFFFFFF is -1
    // and reads without failure.
    EXPECT_FALSE(Read(servers, {0, 0, 0xFF, 0xFF, 0xFF, 0x7F}));
    EXPECT_TRUE(Read(servers, {0, 0, 0xFF, 0xFF, 0xFF, 0xFF}));

    NetPacket_MissionDaily_Award award;
    // Three entries, 1, 1 and 2, as signed numbers; the set keeps the repeated 1 once.
    EXPECT_TRUE(Read(award, {6, 4, 4, 8}));
    EXPECT_THAT(award.taken, testing::UnorderedElementsAre(1, 2));
}

/** Servers and clients of other versions rely on these bytes. */
TEST(NetPacket, BytesThatBringAHeroIntoTheWorld) {
    const auto expect = [](const NetPacket& record, const Bytes& bytes) {
        EXPECT_EQ(Body(record), bytes) << typeid(record).name();
    };
    const _GUID guid{0x01020304, 0x0506, 0x0708, {9, 10, 11, 12, 13, 14, 15, 16}};
    GoodsNetDefine cake;
    std::tie(cake.itemId, cake.slot, cake.stack, cake.xml) = std::tuple(6, 7, 8, "x");

    // The login
    expect(NetPacket_IntIntString(1, 2, "a"), {1, 0, 0, 0, 2, 0, 0, 0, 2, 'a'});
    expect(NetPacket_IntInt(1, -2), {1, 0, 0, 0, 0xFE, 0xFF, 0xFF, 0xFF});
    expect(NetPacket_4String({"a", "bc", "", "d"}), {2, 'a', 4, 'b', 'c', 0, 2, 'd'});
    // The high bit of the number marks a refusal, as Player::Result in the session tests reads it.
    expect(NetPacket_IntString(2 | INT32_MIN, "no"), {2, 0, 0, 0x80, 4, 'n', 'o'});
    expect(NetPacket_StringString("a", "b"), {2, 'a', 2, 'b'});

    // The hero and its companions
    NetPacket_NewHero wish;
    std::tie(wish.name, wish.profession, wish.sex) = std::tuple("李", 1, 2);
    expect(wish, {6, 0xE6, 0x9D, 0x8E, 1, 2});
    NetPacket_LoadHero hero;
    std::tie(hero.name, hero.profession, hero.sex, hero.paperMoney, hero.goldIngots, hero.level,
             hero.document, hero.guid, hero.applicationTexts[0], hero.applicationTexts[1]) =
        std::tuple("a", 1, 0x82, 3, 4, 5, "x", guid, "b", "c");
    // The first three parts of the GUID have their low byte first, the last eight bytes keep their
    // order.
    expect(hero, {2, 'a', 1, 0x82, 3, 0, 0, 0, 4,  0,  0,  0,  5,  0,  0,  0, 2,   'x', 4,
                  3, 2,   1, 6,    5, 8, 7, 9, 10, 11, 12, 13, 14, 15, 16, 2, 'b', 2,   'c'});
    NetPacket_SynchBuddy buddy;
    std::tie(buddy.buddyId, buddy.index, buddy.unused, buddy.flags, buddy.level, buddy.experience,
             buddy.soulSlotLevels, buddy.extra) =
        std::tuple(1, 2, 3, 0x84, 5, 6, std::array<uint32_t, 3>{7, 8, 9}, 300);
    // Index, unused and flags are plain bytes and stand as they are. The others are varints, so
    // level 5 is 10 and 300 is B1 04.
    expect(buddy, {2, 2, 3, 0x84, 10, 12, 14, 16, 18, 0xB1, 4});

    // The wallets
    NetPacket_WalletSynchClient page;
    std::tie(page.unit, page.wallet, page.goods) = std::tuple(1, 0x82, std::vector{cake});
    expect(page, {1, 0x82, 2, 12, 14, 16, 2, 'x'});
    NetPacket_WalletQuerySlot size;
    std::tie(size.unit, size.wallet, size.slotCount) = std::tuple(1, 2, -3);
    expect(size, {1, 2, 10});
    NetPacket_WalletSlotChanged slot;
    std::tie(slot.unit, slot.wallet, slot.change, slot.event, slot.slot, slot.goods) =
        std::tuple(1, 0x82, 3, 4, 5, cake);
    expect(slot, {1, 0x82, 3, 4, 10, 12, 14, 16, 2, 'x'});
    NetPacket_WalletSlotNumber stack;
    std::tie(stack.unit, stack.wallet, stack.change, stack.event, stack.slot, stack.stack) =
        std::tuple(1, 2, 3, 4, 5, 6);
    // The slot is a signed number here and an unsigned one in the record above, so the same 5 is
    // 20 here and 10 there.
    expect(stack, {1, 2, 3, 4, 20, 12});

    // The subjects
    NetPacket_SynchSubject subject;
    std::tie(subject.pageCount, subject.pageIndex, subject.name, subject.document) =
        std::tuple(1, -2, "a", "x");
    expect(subject, {1, 0, 0xFE, 0xFF, 2, 'a', 2, 'x'});
    NetPacket_EnableSubject part;
    std::tie(part.minorIndex, part.name, part.document) = std::tuple(1, "a", "x");
    expect(part, {1, 0, 2, 'a', 2, 'x'});
    NetPacket_Tipinfo tip;
    std::tie(tip.tipId, tip.flags, tip.kind, tip.texts) =
        std::tuple(1, 2, "a", std::array<XString, 3>{"b", "c", "d"});
    expect(tip, {1, 0, 0, 0, 0, 0, 0, 0, 2, 2, 'a', 2, 'b', 2, 'c', 2, 'd'});
    NetPacket_SynchAllBattleSchedule won;
    won.scenes.resize(1);
    std::tie(won.scenes[0].name, won.scenes[0].battles) = std::tuple("a", std::vector{2u, 3u});
    expect(won, {2, 2, 'a', 4, 4, 6});

    // The map
    NetPacket_EnterScene scene;
    std::tie(scene.sceneFile, scene.packName, scene.command, scene.x, scene.y, scene.heroUnitId) =
        std::tuple("a", "b", "c", 1, -2, 3);
    expect(scene, {2, 'a', 2, 'b', 2, 'c', 1, 0, 0, 0, 0xFE, 0xFF, 0xFF, 0xFF, 3, 0, 0, 0});
    NetPacket_LoadPlayer player;
    std::tie(player.unitId, player.level, player.unused, player.vipLevel, player.x, player.y,
             player.name, player.guildName, player.professionAndSex) =
        std::tuple(1, 2, 3, 4, 5, -6, "a", "b", 0x12);
    // The position is signed, unlike the numbers before it: 5 becomes 10 and is written as 20, -6
    // becomes 11 and is written as 22.
    expect(player, {2, 4, 6, 8, 20, 22, 2, 'a', 2, 'b', 0x12});
    NetPacket_LoadPopulace person;
    std::tie(person.unitId, person.populaceId, person.x, person.y, person.scale, person.flags) =
        std::tuple(1, 2, 3, -4, 1.f, 5);
    // The scale is a plain float, 1.0 being 0x3F800000 with the low byte first.
    expect(person, {2, 4, 12, 14, 0, 0, 0x80, 0x3F, 5});
    NetPacket_Server_MoveTo walk;
    std::tie(walk.unitId, walk.x, walk.y) = std::tuple(1, 2, -3);
    expect(walk, {2, 8, 10});
    NetPacket_Client_MoveTo target;
    std::tie(target.x, target.y) = std::tuple(2, -3);
    expect(target, {8, 10});
}

TEST(NetPacket, BlockOfGuids) {
    // A block of 40 bytes holds two GUIDs of 16 bytes, and the remaining 8 are dropped. The zero
    // behind the block belongs to the next field.
    Bytes body{40 << 1};
    body.resize(41, 7);
    body.push_back(0);
    NetPacket_PlayWarRecord records;
    ASSERT_TRUE(Read(records, body));
    ASSERT_EQ(records.records.size(), 2u);
    EXPECT_EQ(records.records[1].Data1, 0x07070707u);
    EXPECT_EQ(Copy(records).records, records.records);
}

TEST(NetPacket, StatisticsIncludeTheirBonus) {
    NetPacket_SynchPlayer player;
    // The receiver gets 1000 + 100 as one value with no bonus, so the two parts cannot be told
    // apart after the transfer.
    player.statistics.pairs[0] = {1000, 100};
    player.statistics.pairs[22] = {7, 0};
    const BattleData received = Copy(player).statistics;
    EXPECT_EQ(received.pairs[0].value, 1100);
    EXPECT_EQ(received.pairs[0].bonus, 0);
    EXPECT_EQ(received.pairs[22].value, 7);
}

TEST(NetPacket, StoreCatalogue) {
    NetPacket_StoreAll store;
    EXPECT_THAT(Body(store), ElementsAre(0, 0, 0, 0, 0, 0, 0, 0, 0, 0));
    store.pages.resize(2);
    store.pages[1].title = "gems";
    store.goods.resize(1);
    store.goods[0].isHot = true;
    store.goods[0].serverTime = -3;
    const NetPacket_StoreAll copy = Copy(store);
    EXPECT_STREQ(copy.pages[1].title, "gems");
    EXPECT_TRUE(copy.goods[0].isHot);
    EXPECT_EQ(copy.goods[0].serverTime, -3);
}

} // namespace
