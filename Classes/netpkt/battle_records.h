/*
 * Holds the records for dungeon progress, fights, rewards and rankings as the server sends them.
 * Each record lists its members in the order of the wire, which has to match the sender in order
 * and encoding: one value left out or wrapped differently makes those after it wrong. Smaller
 * structs without NetRecord are parts of the records and appear inside them. A handler gets a
 * filled record and passes it to a subject, a layer or a fight scene.
 */
#pragma once

#include "Classes/netpkt/common_records.h"

// Progress in the dungeons, results of fights, and rankings.

namespace Hollowmere {

/** Copied as a whole by the fight scene that will show it. */
struct NetPacket_BattleAward : NetRecord<NetPacket_BattleAward> {
    /** The place of the battle. Chests and repeated fights only show their award. */
    enum Kind : uint8_t {
        kDungeon = 0,
        kBanquet = 2,
        kHellRoad = 3,
        kSamsara = 4,
        kFriend = 7,
        kSweep = 0x80,
        kChest = 0x81,
        kUnseen = 0xFF,
    };

    int32_t money = 0; // -1: the battle was lost
    // Still takes its place in WIRE_ORDER; without it every later value would be read from the
    // wrong bytes.
    int32_t unused = 0;
    int32_t secondReward = 0;
    int32_t experience = 0;
    // Holds a Kind but is a plain byte, so a number that the enum doesn't name can be kept too.
    uint8_t kind = 0;
    uint8_t flag = 0;
    uint32_t recommendedPower = 0;
    uint32_t monsterLevel = 0;
    std::vector<XString> texts;
    std::vector<ItemCountEntry> items;
    WIRE_ORDER(money, unused, secondReward, experience, kind, flag, recommendedPower, monsterLevel,
               list<Raw32>(texts), list<Raw32>(items))
};

// Also the record of BuyChallenge, where the flag isn't used. In SynchBattleSchedule the flag 1
// switches FightLayer::s_bTimeBtn off.
struct NetPacket_SynchBattleSchedule : NetRecord<NetPacket_SynchBattleSchedule> {
    XString scene;
    uint8_t flag = 0;
    std::vector<uint32_t> battles;
    WIRE_ORDER(scene, flag, list<Varint, Varint>(battles))
};

// Replaces the whole schedule, whereas NetPacket_SynchBattleSchedule sets a single scene.
struct NetPacket_SynchAllBattleSchedule : NetRecord<NetPacket_SynchAllBattleSchedule> {
    struct Scene {
        XString name;
        std::vector<uint32_t> battles;
        WIRE_ORDER(name, list<Varint, Varint>(battles))
    };
    std::vector<Scene> scenes;
    WIRE_ORDER(list<Varint>(scenes))
};

/** Battles to be replayed one after another. */
struct NetPacket_PlayWarRecord : NetRecord<NetPacket_PlayWarRecord> {
    std::vector<_GUID> records;
    XString text;
    template <class Wire>
    void fields(Wire& wire) {
        // The records are one block of bytes; an incomplete GUID at its end is ignored.
        XString block(reinterpret_cast<const char*>(records.data()),
                      int(records.size() * sizeof(_GUID)));
        // The same call writes and reads: when writing, the block made above goes out; when
        // reading, it is overwritten with the received bytes.
        wire(block, text);
        if constexpr (Wire::kReads) {
            // With GUIDs of 16 bytes, a block of 40 bytes gives 40 / 16 = 2 records, and the last
            // 8 bytes are left over.
            records.resize(size_t(block.GetLength()) / sizeof(_GUID));
            // Copied bytewise, because the text buffer need not be aligned for a GUID.
            for (size_t i = 0; i < records.size(); ++i)
                memcpy(&records[i], block.c_str() + i * sizeof(_GUID), sizeof(_GUID));
        }
    }
};

struct NetPacket_TopList : NetRecord<NetPacket_TopList> {
    struct UnitInfo {
        int32_t level = 0;
        int32_t value = 0;
        XString name;
        // 0x13 is profession 3, with 1 in the bits above.
        uint32_t professionAndSex = 0; // the profession in the low four bits
        // Zigzag encoding turns -1 into 1 and 1 into 2, so small negative numbers stay short.
        WIRE_ORDER(zigzag(level, value), name, professionAndSex)
    };
    int32_t type = 0;
    std::vector<UnitInfo> rows;
    WIRE_ORDER(zigzag(type), list<Varint>(rows))
};

struct NetPacket_AthleticsRecord : NetRecord<NetPacket_AthleticsRecord> {
    uint32_t rank = 0;
    uint32_t challengesUsed = 0, challengesBought = 0;
    uint64_t coolDownEnd = 0, secondTime = 0;
    WIRE_ORDER(varint(rank, challengesUsed, challengesBought, coolDownEnd, secondTime))
};

/** The opponents ranked above the player, who sees the first six. */
struct NetPacket_AthleticsForward : NetRecord<NetPacket_AthleticsForward> {
    struct AthleticsUnit {
        uint32_t value = 0;
        uint16_t rank = 0;
        uint16_t level = 0;
        uint32_t shownValue = 0;
        XString name;
        uint8_t look = 0;
        WIRE_ORDER(varint(value, rank, level, shownValue), name, look)
    };
    std::vector<AthleticsUnit> opponents;
    WIRE_ORDER(list<Varint>(opponents))
};

struct NetPacket_AthleticsHistory : NetRecord<NetPacket_AthleticsHistory> {
    std::vector<FightRecordEntry> fights;
    WIRE_ORDER(list<Varint>(fights, 6))
};

struct NetPacket_AthleticsAward : NetRecord<NetPacket_AthleticsAward> {
    uint8_t won = 0;
    uint32_t paperMoney = 0, prestige = 0;
    uint32_t unused = 0;
    WIRE_ORDER(won, varint(paperMoney, prestige, unused))
};

struct NetPacket_RobKitchenAward : NetRecord<NetPacket_RobKitchenAward> {
    uint8_t won = 0;
    uint8_t goodsKind = 0;
    uint8_t goodsCount = 0;
    WIRE_ORDER(won, goodsKind, goodsCount)
};

// Shared by the list and the challenge of robbing; a new member changes the layout of both
// messages.
struct RobSoulFlushListUnitInfo {
    XString name;
    int32_t level = 0;
    int32_t face = 0; // the profession in the low four bits, the sex above
    int32_t streak = 0;
    int32_t progress = 0; // per cent
    WIRE_ORDER(name, zigzag(level, face, streak, progress))
};

struct NetPacket_RobSoulFlushList : NetRecord<NetPacket_RobSoulFlushList> {
    int32_t secondsLeft = 0;
    int32_t round = 0;
    std::vector<RobSoulFlushListUnitInfo> targets;
    WIRE_ORDER(zigzag(secondsLeft, round), list<Varint>(targets))
};

struct NetPacket_RobSoulFlushChallenge : NetRecord<NetPacket_RobSoulFlushChallenge> {
    int32_t index = 0;
    RobSoulFlushListUnitInfo target;
    WIRE_ORDER(zigzag(index), target)
};

struct NetPacket_RobSoulFlushInfo : NetRecord<NetPacket_RobSoulFlushInfo> {
    int32_t soul = 0;
    int32_t inspires = 0;
    int32_t unused = 0;
    int32_t time = 0;
    int32_t chancesBought = 0;
    int32_t unusedToo = 0;
    int32_t progress = 0; // per cent
    WIRE_ORDER(zigzag(soul, inspires, unused, time, chancesBought, unusedToo, progress))
};

// Reaches ProcessPacket_RobSoulFight, which gives it to the fight scene before the battle's record
// arrives.
struct NetPacket_RobSoulAward : NetRecord<NetPacket_RobSoulAward> {
    int32_t streak = 0; // below 1: the player lost
    int32_t value = 0;
    XString opponent;
    WIRE_ORDER(zigzag(streak, value), opponent)
};

struct NetPacket_RobSoulCircleAward : NetRecord<NetPacket_RobSoulCircleAward> {
    int32_t paperMoney = 0;
    int32_t secondReward = 0;
    int32_t lifeSouls = 0;
    int32_t streak = 0;
    uint8_t endedAnother = 0; // the reward is for ending another player's streak
    WIRE_ORDER(zigzag(paperMoney, secondReward, lifeSouls, streak), endedAnother)
};

struct NetPacket_GlobalBoss_Info : NetRecord<NetPacket_GlobalBoss_Info> {
    int32_t attackBonus = 0;
    int32_t secondsLeft = 0;
    int32_t reviveSeconds = 0;
    int32_t wave = 0;
    int32_t inspires = 0;
    WIRE_ORDER(zigzag(attackBonus, secondsLeft, reviveSeconds, wave, inspires))
};

struct NetPacket_GlobalBoss_Award : NetRecord<NetPacket_GlobalBoss_Award> {
    int32_t damage = 0;
    int32_t money = 0;
    int32_t secondReward = 0;
    int32_t reviveSeconds = 0;
    int32_t kill = 0; // negative: the boss was not killed
    std::vector<ItemCountEntry> items;
    WIRE_ORDER(zigzag(damage, money, secondReward, reviveSeconds, kill), list<Raw32>(items))
};

struct GlobalBossRankEntry {
    XString name;
    uint64_t damage = 0;
    WIRE_ORDER(name, varint(damage))
};

// The layout that the rankings of guilds and heroes share. Record is the final type, which
// NetRecord needs as its parameter, so it is passed through.
template <class Record>
struct GlobalBossRanking : NetRecord<Record> {
    std::vector<GlobalBossRankEntry> ranking;
    WIRE_ORDER(list<Varint>(ranking))
};
// Separate types, although their layout is the same, so that a handler can't be given the other
// ranking by mistake.
struct NetPacket_GlobalBoss_Guild : GlobalBossRanking<NetPacket_GlobalBoss_Guild> {};
struct NetPacket_GlobalBoss_Hero : GlobalBossRanking<NetPacket_GlobalBoss_Hero> {};

// Unlike the damage, the rank is not wrapped in varint(), and the server has to write it the same
// way.
template <class Record>
struct GlobalBossOwnRank : NetRecord<Record> {
    int32_t rank = 0;
    uint64_t damage = 0;
    WIRE_ORDER(rank, varint(damage))
};
struct NetPacket_GlobalBoss_SelfGuild : GlobalBossOwnRank<NetPacket_GlobalBoss_SelfGuild> {};
struct NetPacket_GlobalBoss_SelfHero : GlobalBossOwnRank<NetPacket_GlobalBoss_SelfHero> {};

} // namespace Hollowmere
