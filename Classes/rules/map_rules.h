#pragma once

#include "Classes/att/feature_attributes.h"

#include <functional>

// Where a hero may go and whom he meets there.

namespace Hollowmere {

/** Whether the hero has accepted that mission, now or before. */
using KnowsMission = std::function<bool(uint32_t mission)>;

/** The list of dungeons has a band for every ten levels, and the elite twins tenfold numbers. */
bool IsZoneReached(const ZoneAttribute& zone, int level);
/** An ordinary dungeon; an elite one opens when its twin is done. */
bool IsZoneOpen(const ZoneAttribute& zone, const KnowsMission& knows);

/** What the mission of somebody on a map does to him: the map's HideClassify. */
enum MissionHiding {
    Hidden_UnlessKnown = 0,
    Hidden_OnceKnown = 1,
    Hidden_OnceCompleted = 2,
};
bool IsHiddenByMission(int hiding, bool known, bool completed);

} // namespace Hollowmere
