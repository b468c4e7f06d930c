#pragma once

#include "Classes/att/feature_attributes.h"

#include <cstdint>
#include <functional>

// Which zones a hero can enter and which characters it sees there.

namespace Hollowmere {

constexpr int32_t kDungeonMap = 3; // the Classify of a map

/** Whether the hero has accepted that mission, now or in the past. */
using KnowsMission = std::function<bool(uint32_t mission)>;

/** The list of dungeons has a band for every ten levels; elite zones have ten times the number. */
bool IsZoneReached(const ZoneAttribute& zone, int level);
/** For an ordinary dungeon; an elite one opens when its ordinary twin is completed. */
bool IsZoneOpen(const ZoneAttribute& zone, const KnowsMission& knows);

/** How the mission of a character affects its visibility: the map's HideClassify. */
enum MissionHiding {
    Hidden_UnlessKnown = 0,
    Hidden_OnceKnown = 1,
    Hidden_OnceCompleted = 2,
};
bool IsHiddenByMission(int hiding, bool known, bool completed);

} // namespace Hollowmere
