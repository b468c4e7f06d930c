#pragma once

#include "Classes/netpkt/wire.h"
#include <array>
#include <cstdint>

namespace Hollowmere {

/** The statistics of a unit: 23 values, each with a bonus in per mille. */
struct BattleData {
    struct Pair {
        int32_t value, bonus;
    };
    std::array<Pair, 23> pairs;

    /** A unit travels with its bonuses worked in. */
    template <class Wire>
    void fields(Wire& wire) {
        for (auto& [value, bonus] : pairs) {
            auto total = int32_t(int64_t(value) * (1000 + bonus) / 1000);
            wire(varint(total));
            if (Wire::kReads) value = total, bonus = 0;
        }
    }
};

} // namespace Hollowmere
