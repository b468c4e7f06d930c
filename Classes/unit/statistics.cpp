#include "Classes/unit/statistics.h"

#include "Classes/unit/equipable_unit.h"

namespace Hollowmere {

void FlushStatistics(QVEquipableUnit& unit, const BattleAttribute& record,
                     const BattleData& ofFeatures) {
    BattleData* const stats = unit.get_Stats();
    if (!stats) return;
    BattleData added = unit.EquipBD;
    added += unit.FoodsBD;
    added += unit.LifeSoulBD;
    added += ofFeatures;
    *stats = FighterStatistics(record, unit.get_Level(), added);
}

} // namespace Hollowmere
