#pragma once

#include "Classes/unit/Forward.h"

namespace Hollowmere {

struct BattleAttribute;
struct BattleData;

/** Works out what a unit fights with: the statistics of its record, what its goods, elixirs and
 *  life souls add, what the hero's features add, and the life that comes with its level. */
void FlushStatistics(QVEquipableUnit& unit, const BattleAttribute& record,
                     const BattleData& ofFeatures);

} // namespace Hollowmere
