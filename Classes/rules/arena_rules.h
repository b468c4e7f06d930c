#pragma once

#include "Classes/att/feature_attributes.h"

#include <cstdint>

namespace Hollowmere {

constexpr uint32_t kArenaChallenges = 10;    // a day, without what is bought
constexpr int32_t kArenaChallengePrice = 10; // ingots, for one more
constexpr size_t kArenaOpponents = 6;        // that are shown to a hero
constexpr uint32_t kArenaMinutesAfterLoss = 10;

/** What it costs to fight at once after a defeat: an ingot for each minute that was begun. Not more
 *  than 0 when there is nothing to wait for. */
constexpr int64_t ArenaCooldownPrice(uint64_t end, int64_t now) {
    return (int64_t(end) - now + 59) / 60;
}

/** The rewards of that rank; null when it earns nothing. */
const AthleticsAwardAttribute* FindArenaAward(int64_t rank);

/** Rewards are given at a time of day. The server names it as the clocks on the wall show it, as if
 *  they were those of 1970's zero meridian. */
uint64_t ArenaWallTime(int64_t time);
int64_t ArenaRewardTime(uint64_t wallTime);

} // namespace Hollowmere
