#pragma once

#include "Classes/att/attribute_content.h"
#include "Classes/unit/hero_unit.h"

#include <functional>

namespace Hollowmere {

/** The allowances of the hero's VIP level; null without a hero or a table. */
inline const VipCapability* VipOf(const QVHeroUnit* hero) {
    return hero ? RowOrLast(theAtt.VipCapabilities, hero->get_SingleValue(SingleValue_VipLevel))
                : nullptr;
}

/** The lowest VIP level with an allowance; 0 where players see no such levels. */
int VipLevelWith(const std::function<bool(const VipCapability&)>& allowance);

} // namespace Hollowmere
