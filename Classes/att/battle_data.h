#pragma once

#include "Classes/att/Forward.h"
#include "Classes/netpkt/wire.h"

#include <array>
#include <cstdint>

namespace pyx_singlebyte {
class XmlNode;
}

namespace Hollowmere {

/** Kinds start at 1, also in data files; 0 means none. */
enum BattleDataClassify : int32_t {
    BattleData_None,
    BattleData_MaxLife,
    BattleData_OriginAnger,
    BattleData_AddAnger,
    BattleData_PhysicDamage,
    BattleData_PhysicDefence,
    BattleData_MagicDamage,
    BattleData_MagicDefence,
    BattleData_Speed,
    BattleData_Dodge,
    BattleData_Hit,
    BattleData_Critical,
    BattleData_Toughness,
    BattleData_Block,
    BattleData_Break,
    BattleData_Repel,
    BattleData_Volition,
    BattleData_Injury,
    BattleData_FireRange,
    BattleData_AtkFirst,
    BattleData_AtkFirstP,
    BattleData_Strenth,
    BattleData_Dexterity,
    BattleData_Intelligence,
    BattleData_End,
};

/** The battle statistics of a unit, an item, a formation slot... Several blocks can be added. */
struct BattleData {
    struct Pair {
        int32_t value = 0;
        int32_t bonus = 0; // per mille

        int32_t total() const { return int32_t(value * (1000 + int64_t(bonus)) / 1000); }
        explicit operator bool() const { return value || bonus; }
        bool operator==(const Pair&) const = default;
    };
    /** Index 0 is MaxLife. */
    std::array<Pair, BattleData_End - 1> pairs;

    static bool Exists(int32_t kind) { return kind > BattleData_None && kind < BattleData_End; }
    /** Returns zero for an invalid kind. */
    Pair Get(int32_t kind) const { return Exists(kind) ? pairs[kind - 1] : Pair{}; }
    /** Ignores invalid kinds, because they may come from data files. */
    void Add(int32_t kind, Pair more);
    BattleData& operator+=(const BattleData& other);
    bool operator==(const BattleData&) const = default;

    /** Kinds MaxLife to AtkFirstP as attributes of the element. */
    void SerializeRoleXml(pyx_singlebyte::XmlNode& node, int load);
    /** Kinds Strenth to Intelligence. */
    void SerializeHeroXml(pyx_singlebyte::XmlNode& node, int load);

    /** On the wire the bonuses of a unit are already included. */
    template <class Wire>
    void fields(Wire& wire) {
        for (Pair& pair : pairs) {
            int32_t total = pair.total();
            wire(varint(total));
            if (Wire::kReads) pair = {total, 0};
        }
    }
};

/** The built-in Chinese title, not translated. `unified`: one title for both kinds of damage. */
const char* BattleDataTitle(int32_t kind, bool unified = false);

} // namespace Hollowmere
