#pragma once

#include "framework/bits.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>

// Rules about using and improving items that are not in a table. Client and server use the same
// functions.

namespace Hollowmere {

constexpr uint32_t kMostBoughtSlots = 40; // slots of a backpack that can be bought

/** Kinds of items that serve the whole team: the hero must meet the requirements, not the user. */
constexpr bool IsForTheHero(int32_t classify) {
    return classify == 0 || (classify >= 5 && classify <= 8);
}

/** The mask has bit n for profession n. */
constexpr bool AllowsProfession(int32_t mask, int32_t profession) {
    return PYX::HasBit(mask, profession);
}

constexpr uint32_t kForgeLevelsOfItem = 10; // then: next item of its chain
constexpr uint32_t kStarsOfRank = 6;        // 0 to 5; the sixth star is the next rank
constexpr uint32_t kStarsForRankStep = 3;
constexpr uint32_t kHighestSoulSlotLevel = 2;

/** The price in ingots. */
constexpr int64_t BackpackPrice(uint32_t slots) {
    return int64_t(10) * slots;
}

/** The price in ingots of a further hole; the item has at least one. */
constexpr int32_t DigHolePrice(size_t holes) {
    return 20 << std::clamp<size_t>(holes, 1, 20) >> 1;
}

/** The level of magic equipment after the next rank step. Surplus stars are kept. */
constexpr uint32_t LevelAfterRankStep(uint32_t level) {
    const uint32_t stars = level % kStarsOfRank;
    return level + (stars < kStarsForRankStep ? kStarsOfRank - stars : kStarsForRankStep);
}

} // namespace Hollowmere
