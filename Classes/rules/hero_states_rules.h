#pragma once

#include <algorithm>
#include <cstdint>

namespace Hollowmere {

/** The stamina that a fight in a dungeon costs; a state of the hero may save a number of points. A
 *  negative number saves all of them while the state lasts. */
constexpr int32_t StaminaPrice(int32_t usual, int32_t saved) {
    return saved < 0 ? 0 : std::max(usual - saved, 0);
}

/** For how many such fights the stamina is enough. */
constexpr int32_t FightsForStamina(int32_t stamina, int32_t usual, int32_t saved) {
    if (saved < 0 || usual <= 0) return INT32_MAX;
    return int32_t((int64_t(stamina) + saved) / usual);
}

} // namespace Hollowmere
