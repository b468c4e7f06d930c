#pragma once

#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/att/battle_data.h"

#include <span>

namespace Hollowmere {

/** Lists what souls give to all units, in a column. Statistics that have not risen are hidden. The
 *  spirit sits below a short list. */
void showSoulGains(std::span<const pane::Weak<BDValueCtl>> column, const BattleData& gains,
                   pane::Node* spirit, bool flash);

} // namespace Hollowmere
