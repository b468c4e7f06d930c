#pragma once

#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/att/battle_data.h"
#include "Classes/rules/home_functions.h"
#include "Classes/subject/Forward.h"
#include "engine/menu.h"

#include <span>

namespace Hollowmere {

/** Lists what souls give to all units, in a column. A statistic that has not risen is faint if
 *  later souls raise it, else hidden. The spirit sits below a short list. */
void showSoulGains(std::span<const pane::Weak<BDValueCtl>> column, const BattleData& gains,
                   const BattleData& later, pane::Node* spirit, bool flash);

/** The button to another kind of souls. While that is closed, it tells which building opens it. */
void showWayTo(HomeFuncClassify souls, pane::MenuItem* button, const QVHomeSubject& home);

} // namespace Hollowmere
