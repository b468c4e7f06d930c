#pragma once

#include "Classes/unit/equipable_unit.h"

namespace Hollowmere {

/** The steps that a unit of that level can have taken at once, and their price. The first item of a
 *  chain needs no stones, so without enough of them only that one is finished. */
ForgePlan PlanForging(const QVGoods& goods, int unitLevel, unsigned most, int stones);

} // namespace Hollowmere
