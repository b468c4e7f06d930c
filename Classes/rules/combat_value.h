#pragma once

namespace Hollowmere {

struct BattleData;

/** Combines the statistics into one number for comparisons. `magic`: the unit fights with magic. */
int CombatValue_SelfValue(bool magic, const BattleData& data);

} // namespace Hollowmere
