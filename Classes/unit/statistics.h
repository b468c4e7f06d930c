#pragma once

#include "Classes/unit/Forward.h"

namespace Hollowmere {

struct BattleAttribute;
struct BattleData;

/** Computes the statistics of a unit: those of its record, its goods, elixirs and life souls, the
 *  hero's features, and the life for its level. */
void FlushStatistics(QVEquipableUnit& unit, const BattleAttribute& record,
                     const BattleData& ofFeatures);

} // namespace Hollowmere
