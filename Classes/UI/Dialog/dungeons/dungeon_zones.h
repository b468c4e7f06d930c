#pragma once

#include "Classes/att/feature_attributes.h"
#include "Classes/unit/Forward.h"

#include <vector>

namespace Hollowmere {

/** The dungeons up to a level, in their order: three for every ten levels. The elite twins are a
 *  row of their own. */
std::vector<const ZoneAttribute*> DungeonZones(int level, bool elite);

/** Whether the mission that opens it was accepted once. */
bool IsZoneOpen(const ZoneAttribute& zone, const QVHeroUnit& hero);

} // namespace Hollowmere
