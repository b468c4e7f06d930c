#pragma once

#include "Classes/netpkt/common_records.h"

#include <unordered_set>

// Records of daily features and tournaments.

namespace Hollowmere {

struct NetPacket_FlushDinner : NetRecord<NetPacket_FlushDinner> {
    std::array<uint32_t, 4> values{}; // the subject's MD, CT, CD and FC
    WIRE_ORDER(varint(values))
};

struct NetPacket_FlushHellroad : NetRecord<NetPacket_FlushHellroad> {
    uint32_t hell = 0;  // the subject's CH
    uint32_t level = 0; // the subject's CL
    WIRE_ORDER(varint(hell, level))
};

struct NetPacket_SkylampCard : NetRecord<NetPacket_SkylampCard> {
    uint32_t blows = 0;
    uint32_t secondCounter = 0;
    uint32_t turns = 0;
    std::array<int32_t, 3> cards{};
    uint8_t doubled = 0;
    WIRE_ORDER(varint(blows, secondCounter, turns), zigzag(cards), doubled)
};

struct NetPacket_FriendBattle_FlushFriends : NetRecord<NetPacket_FriendBattle_FlushFriends> {
    struct Friend {
        XString name;
        uint8_t level = 0;
        uint8_t look = 0; // bits 0 to 2 the profession, bits 4 to 7 the sex
        WIRE_ORDER(name, level, look)
    };
    std::array<Friend, 3> friends;
    WIRE_ORDER(friends)
};

struct NetPacket_FriendBattle_SynchPassed : NetRecord<NetPacket_FriendBattle_SynchPassed> {
    std::vector<XString> passed; // "unit@scene"
    WIRE_ORDER(list<Varint>(passed))
};

/** Starts a battle with up to four allies. */
struct NetPacket_FriendBattle_StartBattle : NetRecord<NetPacket_FriendBattle_StartBattle> {
    XString scene; // path of the map, relative to the folder of scenes
    uint32_t unit = 0;
    uint32_t formation = 0; // index in the hero's list of formations
    uint8_t doubled = 0;
    std::array<uint8_t, 4> slots{}; // slot of each ally; 0: none
    WIRE_ORDER(scene, varint(unit, formation), doubled, slots)
};

struct NetPacket_MissionDaily_FlushAll : NetRecord<NetPacket_MissionDaily_FlushAll> {
    std::vector<int32_t> counters;
    WIRE_ORDER(list<Varint, Zigzag>(counters))
};

struct NetPacket_MissionDaily_Award : NetRecord<NetPacket_MissionDaily_Award> {
    std::unordered_set<int32_t> taken;
    WIRE_ORDER(list<Varint, Zigzag>(taken))
};

/** Raises the level of a ghost soul; other souls from the bag are consumed. */
struct NetPacket_GhostSoulLevelUp : NetRecord<NetPacket_GhostSoulLevelUp> {
    static constexpr uint32_t kInBag = UINT32_MAX;
    static constexpr size_t kMostEaten = 300;

    uint32_t unit = 0; // the unit that wears it, or kInBag
    uint32_t slot = 0;
    std::vector<uint32_t> eatenSlots;
    WIRE_ORDER(varint(unit, slot), list<Varint, Varint>(eatenSlots, kMostEaten))
    bool OnWrite(NetWriteStream& stream) const override {
        return eatenSlots.size() <= kMostEaten && NetRecord::OnWrite(stream);
    }
};

struct NetPacket_GhostSoulLevelUpRt : NetRecord<NetPacket_GhostSoulLevelUpRt> {
    uint8_t first = 0;
    uint8_t wallet = 0; // a WalletClassify in the low seven bits
    uint8_t third = 0;
    std::vector<uint32_t> eatenSlots;
    WIRE_ORDER(first, wallet, third, list<Varint, Varint>(eatenSlots, 300))
};

struct NetPacket_GhostSoul_RandSoulResult : NetRecord<NetPacket_GhostSoul_RandSoulResult> {
    std::vector<uint32_t> first, second;
    int32_t value = 0;
    WIRE_ORDER(list<Zigzag, Varint>(first, 20), list<Zigzag, Varint>(second, 20), zigzag(value))
};

struct NetPacket_GhostSoul_RefreshAll : NetRecord<NetPacket_GhostSoul_RefreshAll> {
    int32_t luck = 0;
    int32_t activity = 0;
    uint64_t coolDown = 0;
    int32_t drawsUsed = 0;
    WIRE_ORDER(zigzag(luck, activity), varint(coolDown), zigzag(drawsUsed))
};

struct Match1V1UnitNetDefine {
    XString name;
    uint8_t value = 0;
    uint8_t professionAndSex = 0; // the profession in the high four bits
    int16_t number = 0;           // shown beside the name
    uint64_t extra = 0;
    WIRE_ORDER(name, value, professionAndSex, number, varint(extra))
};

struct GuildWarUnitNetDefine {
    XString guild;
    XString server;
    uint8_t flag = 0;
    uint32_t level = 0;
    uint32_t memberCount = 0;
    WIRE_ORDER(guild, server, flag, varint(level, memberCount))
};

/** The sixteen entrants of a tournament, known from its third step on. */
template <class Record, class Unit>
struct TournamentTeams : NetRecord<Record> {
    uint32_t step = 0;
    int32_t stepFlag = 0;
    std::array<uint32_t, 4> stageResults{};
    std::array<Unit, 16> units;
    template <class Wire>
    void fields(Wire& wire) {
        wire(varint(step), zigzag(stepFlag));
        if (step > 2) wire(varint(stageResults), units);
    }
};

struct NetPacket_Match1V1Team : TournamentTeams<NetPacket_Match1V1Team, Match1V1UnitNetDefine> {};
struct NetPacket_GuildWar_TeamList
    : TournamentTeams<NetPacket_GuildWar_TeamList, GuildWarUnitNetDefine> {};

/** A match of a tournament with its fights; a negative match number means none. */
template <class Record, class Unit>
struct TournamentMatch : NetRecord<Record> {
    int32_t match = 0;
    int32_t flag = 0;
    std::array<Unit, 2> sides;
    std::vector<FightRecordEntry> fights;
    template <class Wire>
    void fields(Wire& wire) {
        wire(zigzag(match, flag));
        if (match >= 0) wire(sides, list<Varint>(fights));
    }
};

struct NetPacket_Match1V1Record : TournamentMatch<NetPacket_Match1V1Record, Match1V1UnitNetDefine> {
};
struct NetPacket_GuildWar_KnockoutRecord
    : TournamentMatch<NetPacket_GuildWar_KnockoutRecord, GuildWarUnitNetDefine> {};

/** Requests all teams, the members of one team, or one match. */
struct NetPacket_GuildWar_QueryTeam : NetRecord<NetPacket_GuildWar_QueryTeam> {
    explicit NetPacket_GuildWar_QueryTeam(uint32_t teamOrStage = 0, uint32_t pairing = 0,
                                          const std::array<int32_t, 4>& backed = {})
        : first(teamOrStage), second(pairing), backings(backed) {}
    uint32_t first, second;
    std::array<int32_t, 4> backings; // the hero's backings, one for each knockout step
    WIRE_ORDER(varint(first, second, backings))
};

struct NetPacket_GuildWar_TeamDetail : NetRecord<NetPacket_GuildWar_TeamDetail> {
    struct HeroNetDefine {
        XString name;
        uint16_t level = 0;
        uint8_t profession = 0;
        uint8_t sex = 0;
        WIRE_ORDER(name, level, profession, sex)
    };
    XString guild;
    XString server;
    uint8_t supported = 0;
    uint32_t level = 0;
    uint32_t memberCount = 0;
    std::vector<HeroNetDefine> members;
    WIRE_ORDER(guild, server, supported, varint(level, memberCount), list<Varint>(members))
};

} // namespace Hollowmere
