#pragma once

#include <algorithm>
#include <cstdint>

namespace Hollowmere {

/** The stars that a victory loses: one for each fallen fighter of the player's team,
 *  or one because the team has little life left, in per cent. A victory always keeps one star. */
constexpr int StarsLost(int fallen, int lifeLeft) {
    constexpr int kMostLost = 2, kNarrow = 30;
    return std::min(std::max(fallen, int(lifeLeft < kNarrow)), kMostLost);
}

/** A victory with all stars brings half more paper money. */
constexpr int32_t MoneyWithStars(int32_t money, int starsLost) {
    return starsLost ? money : money + money / 2;
}

} // namespace Hollowmere
