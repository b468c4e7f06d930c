#pragma once

#include "Classes/unit/Forward.h"

namespace Hollowmere {

/** What the unit adds to the hero's fight power while it stands in the formation. */
int FightPowerOf(const QVEquipableUnit& unit);

} // namespace Hollowmere
