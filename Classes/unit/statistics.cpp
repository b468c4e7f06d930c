/*
 * Sums up a unit's statistics in place; record.BD must not be the unit's own statistics, or
 * repeated calls would add the bonuses again.
 */
#include "Classes/unit/statistics.h"

#include "Classes/unit/equipable_unit.h"

namespace Hollowmere {

void FlushStatistics(QVEquipableUnit& unit, const BattleAttribute& record,
                     const BattleData& ofFeatures) {
    BattleData* const stats = unit.get_Stats();
    if (!stats) return;
    *stats = record.BD;
    *stats += unit.EquipBD;
    *stats += unit.FoodsBD;
    *stats += unit.LifeSoulBD;
    *stats += ofFeatures;
    // Level 1 adds nothing; an increment of 50 at level 10 adds 450.
    const int64_t life = int64_t(record.LifeIncrementOfLevel) * (int64_t(unit.get_Level()) - 1);
    int32_t& maxLife = stats->pairs[BattleData_MaxLife - 1].value;
    maxLife = int32_t(maxLife + life);
}

} // namespace Hollowmere
