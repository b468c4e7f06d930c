#pragma once

#include <cstdint>

namespace Hollowmere {

struct ItemAttribute;

constexpr unsigned kForgeStepsAtOnce = 5;

/** What the next step of forging needs before its price. */
enum class ForgeStep { Possible, IsLast, IsAboveUnit, HasNoNextItem };
ForgeStep TestForgeStep(const ItemAttribute& item, uint32_t forged, int unitLevel);

/** How many steps may be taken, and what they cost in paper money and stones. */
unsigned PlanForgeSteps(const ItemAttribute& item, uint32_t forged, int unitLevel, unsigned most,
                        int64_t& money, int64_t& stones);
/** The same for somebody who has that many stones. The first item of a chain needs none, so without
 *  enough of them only that one is finished. */
unsigned PlanForging(const ItemAttribute& item, uint32_t forged, int unitLevel, unsigned most,
                     int64_t owned, int64_t& money, int64_t& stones);

} // namespace Hollowmere
