/*
 * Answers questions about the map from table values and the hero's progress alone.
 */
#include "Classes/rules/map_rules.h"

namespace Hollowmere {

bool IsZoneReached(const ZoneAttribute& zone, int level) {
    constexpr int kBand = 10;
    const int place = zone.Elite ? zone.Sort / 10 : zone.Sort;
    // Rounds down to the band: Sort 27 needs level 20, and so does an elite Sort of 270.
    return place / kBand * kBand <= level;
}

bool IsZoneOpen(const ZoneAttribute& zone, const KnowsMission& knows) {
    return !zone.Mission || knows(zone.Mission);
}

bool IsHiddenByMission(int hiding, bool known, bool completed) {
    if (hiding == Hidden_UnlessKnown) return !known;
    return hiding == Hidden_OnceKnown ? known : completed;
}

} // namespace Hollowmere
