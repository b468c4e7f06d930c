#pragma once

#include "Classes/att/attribute_content.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

/** The allowances of the hero's VIP level; null without a hero or a table. */
inline const VipCapability* VipOf(const QVHeroUnit* hero) {
    return hero ? RowOrLast(theAtt.VipCapabilities, hero->get_SingleValue(SingleValue_VipLevel))
                : nullptr;
}

} // namespace Hollowmere
