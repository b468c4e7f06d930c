/*
 * Rates a unit's statistics, with an optional bonus added, as a single number. A place in the
 * formation is worth the difference between its occupant's rating with and without the bonus of
 * that place.
 */
#include "Classes/unit/fight_power.h"

#include "Classes/att/role_attributes.h"
#include "Classes/rules/combat_value.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/unit/equipable_unit.h"

namespace Hollowmere {

static int powerOf(const QVEquipableUnit& unit, const BattleData& bonus) {
    const BattleAttribute* record = unit.get_BattleAttribute();
    const BattleData* stats = unit.get_Stats();
    // Without a record or statistics the rating is 0 both times, so the unit's place adds nothing.
    if (!record || !stats) return 0;
    BattleData all = *stats;
    all += bonus;
    return CombatValue_SelfValue(record->Profession == Profession_GhostFlame, all);
}

int FightPowerOf(const QVEquipableUnit& unit) {
    return powerOf(unit, {});
}

int PowerOfPlaces(const QVFormationUnit& formation) {
    int power = 0;
    for (size_t slot = 0; formation.Attribute && slot < QVFormationUnit::kSlots; ++slot)
        if (const auto unit = formation.UnitIn(slot))
            power += powerOf(*unit, formation.Attribute->Intensify[slot]) - powerOf(*unit, {});
    return power;
}

} // namespace Hollowmere
