#pragma once

#include "framework/bits.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>

// Who may use items, and what improving them costs and leads to, where no table tells it. The
// client and the server go by the same rules.

namespace Hollowmere {

constexpr uint32_t kMostBoughtSlots = 40; // of a backpack

/** Things that the whole team shares are for whom the hero may use them, not for their user. */
constexpr bool IsForTheHero(int32_t classify) {
    return classify == 0 || (classify >= 5 && classify <= 8);
}

/** The mask has bit n for profession n. */
constexpr bool AllowsProfession(int32_t mask, int32_t profession) {
    return PYX::HasBit(mask, profession);
}

constexpr uint32_t kForgeLevelsOfItem = 10; // then it becomes the next item of its chain
constexpr uint32_t kStarsOfRank = 6;        // counted 0 to 5; the sixth step is the next rank
constexpr uint32_t kStarsForRankStep = 3;
constexpr uint32_t kHighestSoulSlotLevel = 2;

/** In ingots. */
constexpr int64_t BackpackPrice(uint32_t slots) {
    return int64_t(10) * slots;
}

/** Of one more hole in equipment that has some, in ingots. */
constexpr int32_t DigHolePrice(size_t holes) {
    return 20 << std::clamp<size_t>(holes, 1, 20) >> 1;
}

/** The level of magic equipment after the next rank step. More stars carry over. */
constexpr uint32_t LevelAfterRankStep(uint32_t level) {
    const uint32_t stars = level % kStarsOfRank;
    return level + (stars < kStarsForRankStep ? kStarsOfRank - stars : kStarsForRankStep);
}

} // namespace Hollowmere
