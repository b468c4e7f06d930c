#pragma once

#include <array>

namespace Hollowmere {

/** The slots of one side of a battle, and its speed. */
struct FormationRules {
    static constexpr int kSlots = 10;
    static constexpr int kGrid = 256; // size of a grid cell on the battlefield

    struct Place {
        int column, row; // column: 0 is nearest to the enemy; row: 0 is at the front of the stage
    };
    /** Three slots form a column; the last slot is behind them. */
    static constexpr Place PlaceOf(int slot) { return {slot / 3, slot == 9 ? 1 : slot % 3}; }

    /** The progress on the action bar in one step, in twentieths of the speed, by the number of
     *  living units. A player's side slows down when it loses units; monsters never do. */
    static constexpr std::array<int, 2 * kSlots> sm_nPlayerAddtionLives = {14, 14, 17, 20, 22, 22,
                                                                           22, 22, 22, 22, 22, 22};
    static constexpr std::array<int, 2 * kSlots> sm_nNpcAddtionLives = {20, 20, 20, 20, 20, 20,
                                                                        20, 20, 20, 20, 20, 20};
};

} // namespace Hollowmere
