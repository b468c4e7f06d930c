#pragma once

#include "Classes/subject/Forward.h"
#include "Classes/unit/Forward.h"

namespace Hollowmere {

/** What the unit adds to the hero's fight power while it stands in the formation. */
int FightPowerOf(const QVEquipableUnit& unit);
/** What the places of the formation are worth to those who stand in them. It counts in fights, but
 *  not in the hero's fight power. */
int PowerOfPlaces(const QVFormationUnit& formation);

} // namespace Hollowmere
