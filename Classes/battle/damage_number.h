#pragma once

#include "Classes/battle/fight_actions.h"

namespace Hollowmere {

/** In front of all effects, because the numbers are to be read. */
constexpr int kNumberZ = 0x7000000;

/** Shows the damage or the healing of a blow beside the figure that it hits. `fromRight`: the
 *  attacker stands there. */
void ShowNumber(const DamageAction::Blow& blow, const ActionShape& figure, bool fromRight);

} // namespace Hollowmere
