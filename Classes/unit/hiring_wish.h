#pragma once

#include "Classes/rules/hiring_rules.h"
#include "Classes/unit/Forward.h"

namespace Hollowmere {

struct BuddyRankAttribute;

/** What the buddy still wants from the hero; nothing when it was hired before. */
HiringWish OpenWish(const BuddyAttribute& buddy, const QVHeroUnit& hero);
/** The buddy rank that the hero still needs for this one; null when it is high enough. */
const BuddyRankAttribute* MissingRank(const BuddyAttribute& buddy, const QVHeroUnit& hero);

} // namespace Hollowmere
