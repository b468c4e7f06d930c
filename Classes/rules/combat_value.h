#pragma once

namespace Hollowmere {

struct BattleData;

/** Combines the statistics into one number for comparisons. `magic`: the unit fights with magic. */
int CombatValue_SelfValue(bool magic, const BattleData& data);
/** How much a fighter with the statistics `all` gains by `more`. Only for comparisons: the unit is
 *  smaller than that of the value, in which small things would be lost. */
int CombatValue_Gain(bool magic, const BattleData& all, const BattleData& more);

} // namespace Hollowmere
