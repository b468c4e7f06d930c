#pragma once

#include "Classes/netpkt/common_records.h"

// Records of the home: farm, kitchen, souls and the training of companions.

namespace Hollowmere {

struct NetPacket_EatFoods : NetRecord<NetPacket_EatFoods> {
    uint8_t unit = 0;
    uint8_t kind = 0; // a FoodsClassify
    uint8_t index = 0;
    uint8_t count = 0;
    WIRE_ORDER(unit, kind, index, count)
};

struct NetPacket_HomeFarmland : NetRecord<NetPacket_HomeFarmland> {
    explicit NetPacket_HomeFarmland(int what = 0, unsigned where = 0, uint32_t how = 0)
        : operation(uint8_t(what)), field(uint8_t(where)), value(how) {}
    uint8_t operation; // a HomeFuncEvent
    uint8_t field;
    uint32_t value;
    WIRE_ORDER(operation, field, varint(value))
};

struct NetPacket_FriendKitchenInfo : NetRecord<NetPacket_FriendKitchenInfo> {
    uint8_t flag = 0;
    int32_t first = 0, second = 0;
    std::array<uint32_t, 5> values{};
    WIRE_ORDER(flag, first, second, varint(values))
};

/** A player whose kitchen can be raided. */
struct KitchenRobUnitInfo {
    XString name;
    int32_t level = 0;
    int32_t portrait = 0; // the profession in the low four bits, the sex above
    int32_t materialKind = 0;
    uint8_t materialAmount = 0;
    uint8_t markA = 0, markB = 0;
    WIRE_ORDER(name, zigzag(level, portrait, materialKind), materialAmount, markA, markB)
};

struct NetPacket_KitchenRobUnitList : NetRecord<NetPacket_KitchenRobUnitList> {
    std::vector<KitchenRobUnitInfo> targets;
    WIRE_ORDER(list<Varint>(targets))
};

struct NetPacket_LifeSoulLevExp : NetRecord<NetPacket_LifeSoulLevExp> {
    int32_t unit = 0;
    uint8_t soul = 0; // one of the seven kinds of life souls
    uint32_t level = 0;
    uint32_t experience = 0;
    WIRE_ORDER(unit, soul, varint(level, experience))
};

/** The results of several pulls. */
struct NetPacket_LifeSoulPushTimes : NetRecord<NetPacket_LifeSoulPushTimes> {
    int32_t paidPulls = 0; // paid pulls today
    std::vector<uint8_t> results;
    WIRE_ORDER(paidPulls, list<Byte>(results, 100))
};

struct NetPacket_BuddyTrain : NetRecord<NetPacket_BuddyTrain> {
    explicit NetPacket_BuddyTrain(unsigned cost = 0, unsigned time = 0, const _GUID& who = {})
        : costRow(uint8_t(cost)), timeRow(uint8_t(time)), buddy(who) {}
    uint8_t costRow;
    uint8_t timeRow;
    _GUID buddy;
    WIRE_ORDER(costRow, timeRow, buddy)
};

} // namespace Hollowmere
