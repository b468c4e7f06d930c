#pragma once

#include "Classes/rules/hiring_rules.h"
#include "Classes/unit/Forward.h"

namespace Hollowmere {

/** What the buddy still wants from the hero; nothing when it was hired before. */
HiringWish OpenWish(const BuddyAttribute& buddy, const QVHeroUnit& hero);

} // namespace Hollowmere
