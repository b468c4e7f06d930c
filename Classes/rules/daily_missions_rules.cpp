/*
 * Compares the conditions of daily missions with today's counters, and looks up the award of a
 * group by the hero's level and the group's kind of award.
 */
#include "Classes/rules/daily_missions_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attributes.h"

#include <algorithm>

namespace Hollowmere {

bool IsDone(const MissionDaily_SingleAttribute& mission, DailyCounters today) {
    // Kind 0 means no condition. A kind beyond the counters is never done.
    const auto kind = size_t(mission.ActionType);
    return kind == 0 || (kind < today.size() && today[kind] >= mission.Num);
}

bool IsDone(const MissionDailyAttribute& group, DailyCounters today) {
    return std::ranges::all_of(group.Conditions,
                               [&](const auto& mission) { return IsDone(mission, today); });
}

int32_t DailyAward(const MissionDailyAttribute& group, int32_t level) {
    constexpr int32_t kLevels = 10;
    const auto step = uint32_t(level / kLevels);
    const auto& awards = theAtt.List<MissionDailyAwardAttribute>().Records();
    const MissionDailyAwardAttribute* award = theAtt.Find<MissionDailyAwardAttribute>(step);
    // Level 35 gives step 3. With five rows, step 6 falls back to the last row, while a step
    // missing inside the table gives no award.
    if (!award && !awards.empty() && awards.size() < step) award = awards.back().get();
    const auto kind = size_t(group.Award);
    return award && kind < award->Award.size() ? award->Award[kind] : 0;
}

} // namespace Hollowmere
