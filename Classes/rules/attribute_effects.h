#pragma once

#include "Classes/att/battle_data.h"

namespace Hollowmere {

/** What strength, agility and spirit add to that statistic. The attributes themselves do not
 *  include it. */
int32_t AddedByAttributes(const BattleData& data, BattleDataClassify kind);
/** The statistic with its bonus and the effect of the attributes, as it is shown to the player. */
int32_t FullStatistic(const BattleData& data, BattleDataClassify kind);

} // namespace Hollowmere
