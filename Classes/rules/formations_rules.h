#pragma once

#include <array>

namespace Hollowmere {

/** How one side of a battle stands, and how fast it acts. */
struct FormationRules {
    static constexpr int kSlots = 10;
    static constexpr int kGrid = 256; // a step on the battlefield, in the units of its places

    struct Place {
        int column, row; // counted from the enemy, and from the front of the stage
    };
    /** Three stand in a column, and the last one behind them all. */
    static constexpr Place PlaceOf(int slot) { return {slot / 3, slot == 9 ? 1 : slot % 3}; }

    /** What a step gives, in twentieths of the speed, by the number of the living. The fewer of a
     *  player's side are left, the slower they act; monsters never tire. */
    static constexpr std::array<int, 2 * kSlots> sm_nPlayerAddtionLives = {14, 14, 17, 20, 22, 22,
                                                                           22, 22, 22, 22, 22, 22};
    static constexpr std::array<int, 2 * kSlots> sm_nNpcAddtionLives = {20, 20, 20, 20, 20, 20,
                                                                        20, 20, 20, 20, 20, 20};
};

} // namespace Hollowmere
