#pragma once

#include <cstdint>
#include <span>

namespace Hollowmere {

struct MissionDailyAttribute;
struct MissionDaily_SingleAttribute;

/** Today's counters of the hero, by kind. */
using DailyCounters = std::span<const int32_t>;

/** A mission without a condition counts as done. */
bool IsDone(const MissionDaily_SingleAttribute& mission, DailyCounters today);
bool IsDone(const MissionDailyAttribute& group, DailyCounters today);
/** The award at that level; above the last row of the table, the last one is used. */
int32_t DailyAward(const MissionDailyAttribute& group, int32_t level);

} // namespace Hollowmere
