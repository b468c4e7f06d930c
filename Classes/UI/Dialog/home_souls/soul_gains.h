#pragma once

#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/att/battle_data.h"

#include <span>

namespace Hollowmere {

/** Shows what souls give to all units, in a column. Gains stand at the top and are larger than the
 *  statistics that have not risen yet. */
void showSoulGains(std::span<const pane::Weak<BDValueCtl>> column, const BattleData& gains,
                   bool flash);

} // namespace Hollowmere
