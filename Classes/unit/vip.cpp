/*
 * Finds the lowest VIP level whose table row passes the caller's test; the level is the row's
 * index, and 0 also stands for no match or hidden levels.
 */
#include "Classes/unit/vip.h"

#include "Classes/application/world.h"

#include <algorithm>

namespace Hollowmere {

int VipLevelWith(const std::function<bool(const VipCapability&)>& allowance) {
    const auto& levels = theAtt.VipCapabilities;
    const auto needed = std::ranges::find_if(levels, allowance);
    const bool isKnown = needed != levels.end() && !GameWorld::shared()->get_HidesVip();
    return isKnown ? int(needed - levels.begin()) : 0;
}

} // namespace Hollowmere
