#pragma once

#include "Classes/att/feature_attributes.h"
#include "Classes/unit/Forward.h"

#include <vector>

namespace Hollowmere {

/** The dungeons up to a level, in order: three for every ten levels. The elite twins are a separate
 *  list. */
std::vector<const ZoneAttribute*> DungeonZones(int level, bool elite);

/** Whether the mission that opens the zone was ever accepted. */
bool IsZoneOpen(const ZoneAttribute& zone, const QVHeroUnit& hero);
/** The level for the mission that opens the zone; 0 without a mission. */
int OpeningLevel(const ZoneAttribute& zone);
/** The name of the mission that opens the zone; empty without one. */
pyx_singlebyte::XString OpeningMission(const ZoneAttribute& zone);
/** Tells the player of a closed zone which level or mission opens it. */
pyx_singlebyte::XString WhatOpens(const ZoneAttribute& zone, const QVHeroUnit& hero);

/** The recommended fight power of the easiest and the hardest battle on a map; 0 without
 *  battles. */
struct RecommendedPowers {
    int least = 0, most = 0;
};
/** The path begins with "scene/". */
RecommendedPowers RecommendedPowersOf(const pyx_singlebyte::XString& scene);

} // namespace Hollowmere
