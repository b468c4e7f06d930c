#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/hero_records.h"

// Units and movements on the map, and the profile of another player. Positions are map points.

namespace Hollowmere {

struct NetPacket_EnterScene : NetRecord<NetPacket_EnterScene> {
    XString sceneFile;
    XString packName; // the resource pack that the scene needs
    XString command;
    int32_t x = 0, y = 0;
    uint32_t heroUnitId = 0;
    WIRE_ORDER(sceneFile, packName, command, x, y, heroUnitId)
};

struct NetPacket_LoadPlayer : NetRecord<NetPacket_LoadPlayer> {
    uint32_t unitId = 0;
    uint32_t level = 0;
    uint32_t unused = 0;
    uint32_t vipLevel = 0;
    int32_t x = 0, y = 0;
    XString name;
    XString guildName;
    uint8_t professionAndSex = 0; // the profession in the high nibble
    WIRE_ORDER(varint(unitId, level, unused, vipLevel), zigzag(x, y), name, guildName,
               professionAndSex)
};

struct NetPacket_LoadPopulace : NetRecord<NetPacket_LoadPopulace> {
    uint32_t unitId = 0;
    uint32_t populaceId = 0;
    int32_t x = 0, y = 0;
    float scale = 1;
    uint8_t flags = 0;
    WIRE_ORDER(varint(unitId, populaceId), zigzag(x, y), scale, flags)
};

struct NetPacket_LoadBuddy : NetRecord<NetPacket_LoadBuddy> {
    std::array<int32_t, 4> values{};
    WIRE_ORDER(values)
};

struct NetPacket_SyncPopulaceBlood : NetRecord<NetPacket_SyncPopulaceBlood> {
    uint32_t unitId = 0;
    float lifeRatio = 0;
    WIRE_ORDER(varint(unitId), lifeRatio)
};

template <class Record>
struct UnitPlace : NetRecord<Record> {
    uint32_t unitId = 0;
    int32_t x = 0, y = 0;
    WIRE_ORDER(varint(unitId), zigzag(x, y))
};
/** The player's hero walks to this point. */
struct NetPacket_Client_MoveTo : NetRecord<NetPacket_Client_MoveTo> {
    int32_t x = 0, y = 0;
    WIRE_ORDER(zigzag(x, y))
};
/** A unit walks to this point. */
struct NetPacket_Server_MoveTo : UnitPlace<NetPacket_Server_MoveTo> {};
/** A unit is moved to this point at once. */
struct NetPacket_Server_TransmitTo : UnitPlace<NetPacket_Server_TransmitTo> {};

/** The player whose profile is opened; companions and goods follow on request. */
struct NetPacket_SynchPlayer : NetRecord<NetPacket_SynchPlayer> {
    XString name;
    uint8_t profession = 0;
    uint8_t sex = 0;
    XString guildName;
    uint32_t unitId = 0;
    uint32_t level = 0;
    BattleData statistics{};
    WIRE_ORDER(name, profession, sex, guildName, varint(unitId, level), statistics)
};

struct NetPacket_SynchBuddyOfPlayer : NetRecord<NetPacket_SynchBuddyOfPlayer> {
    uint32_t buddyId = 0; // 0: end of the companions; the other fields are missing
    uint8_t index = 0;
    uint8_t unused = 0;
    uint32_t level = 0;
    std::array<uint32_t, 2> extra{};
    BattleData statistics{};
    template <class Wire>
    void fields(Wire& wire) {
        wire(varint(buddyId));
        if (buddyId) wire(index, unused, varint(level, extra), statistics);
    }
};

struct NetPacket_SynchPlayersItems : NetRecord<NetPacket_SynchPlayersItems> {
    int32_t unitIndex = 0; // 0: the player; n: the n-th companion; negative: all goods were sent
    std::vector<GoodsNetDefine> goods;
    WIRE_ORDER(zigzag(unitIndex), list<Varint>(goods, 20))
};

} // namespace Hollowmere
