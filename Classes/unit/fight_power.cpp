#include "Classes/unit/fight_power.h"

#include "Classes/att/role_attributes.h"
#include "Classes/rules/combat_value.h"
#include "Classes/unit/equipable_unit.h"

namespace Hollowmere {

int FightPowerOf(const QVEquipableUnit& unit) {
    const BattleAttribute* record = unit.get_BattleAttribute();
    const BattleData* stats = unit.get_Stats();
    return record && stats
               ? CombatValue_SelfValue(record->Profession == Profession_GhostFlame, *stats)
               : 0;
}

} // namespace Hollowmere
