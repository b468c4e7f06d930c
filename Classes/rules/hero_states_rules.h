#pragma once

#include <algorithm>
#include <cstdint>

namespace Hollowmere {

/** What a fight in a dungeon costs whom something helps to save so many points of stamina. Below 0:
 *  it saves all of them while it lasts. */
constexpr int32_t StaminaPrice(int32_t usual, int32_t saved) {
    return saved < 0 ? 0 : std::max(usual - saved, 0);
}

} // namespace Hollowmere
