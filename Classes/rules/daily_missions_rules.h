#pragma once

#include <cstdint>
#include <span>

namespace Hollowmere {

struct MissionDailyAttribute;
struct MissionDaily_SingleAttribute;

/** How often the hero has done what is counted today, by kind. */
using DailyCounters = std::span<const int32_t>;

/** Where nothing is asked for, nothing need be done. */
bool IsDone(const MissionDaily_SingleAttribute& mission, DailyCounters today);
/** All of its missions. */
bool IsDone(const MissionDailyAttribute& group, DailyCounters today);
/** The amount at that level; heroes beyond the table have its last record. */
int32_t DailyAward(const MissionDailyAttribute& group, int32_t level);

} // namespace Hollowmere
