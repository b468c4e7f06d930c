#pragma once

#include "Classes/att/feature_attributes.h"

#include <cstdint>

namespace Hollowmere {

constexpr uint32_t kArenaChallenges = 10;    // free challenges a day
constexpr int32_t kArenaChallengePrice = 10; // ingots for one more challenge
constexpr size_t kArenaOpponents = 6;        // opponents shown to a hero
constexpr uint32_t kArenaMinutesAfterLoss = 10;

/** The price in ingots to fight again at once after a defeat: one for each minute begun. 0 or less
 *  when there is no waiting time. */
constexpr int64_t ArenaCooldownPrice(uint64_t end, int64_t now) {
    return (int64_t(end) - now + 59) / 60;
}

/** The award for that rank; null when there is none. */
const AthleticsAwardAttribute* FindArenaAward(int64_t rank);

} // namespace Hollowmere
