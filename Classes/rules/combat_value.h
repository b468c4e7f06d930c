#pragma once

namespace Hollowmere {

struct BattleData;

/** The statistics in one number, to show and to compare. `magic` is for those who fight with it. */
int CombatValue_SelfValue(bool magic, const BattleData& data);

} // namespace Hollowmere
