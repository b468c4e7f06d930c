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

/** The power that the easiest battle of that map is recommended for; 0 without any. The path begins
 *  with "scene/". */
int RecommendedPower(const pyx_singlebyte::XString& scene);

} // namespace Hollowmere
