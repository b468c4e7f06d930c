#pragma once

#include "Classes/att/Forward.h"
#include "Classes/att/csv_rows.h"
#include "Classes/rules/features.h"
#include "Classes/rules/home_functions.h"

namespace Hollowmere {

/** Whether a function of the main screen is open: one of the rule's conditions is sufficient.
 *  `hero` is the client's hero, or the server's view of it. */
template <class Progress>
bool IsOpenedBy(const MainBtnOpenRuleAtt& rule, const Progress& hero) {
    const auto completed = uint32_t(rule.CompletedMission);
    const auto accepted = uint32_t(rule.AcceptedMission);
    return (rule.Level && hero.get_Level() >= rule.Level) ||
           (completed && hero.IsMissionCompleted(completed)) ||
           (accepted && (hero.IsMissionCompleted(accepted) || hero.HoldsMission(accepted))) ||
           (rule.HomeFunc && hero.HasHomeFunction(rule.HomeFunc));
}

/** The level at which a feature opens, also if that takes a quest; 0 if no level is sufficient. */
int OpeningLevel(Feature feature);
/** The quest that opens a feature; empty for other features. */
pyx_singlebyte::XString OpeningMission(Feature feature);
/** The level at which the ghost market has its first goods. */
int GhostMarketLevel();
/** The first quest that raises the hall of the home until it offers the function, or null. */
const MissionAttribute* QuestThatOpens(HomeFuncClassify function);

} // namespace Hollowmere
