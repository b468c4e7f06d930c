#pragma once

#include <cstdint>

namespace Hollowmere {

struct ItemAttribute;

constexpr unsigned kForgeStepsAtOnce = 5;

/** Whether the next forging step is possible, apart from its price. */
enum class ForgeStep { Possible, IsLast, IsAboveUnit, HasNoNextItem };
ForgeStep TestForgeStep(const ItemAttribute& item, uint32_t forged, int unitLevel);

/** Returns the number of possible steps, and their price in paper money and stones. The first item
 *  of a chain needs no stones, so with too few `owned` only the steps of that item are possible. */
unsigned PlanForging(const ItemAttribute& item, uint32_t forged, int unitLevel, unsigned most,
                     int64_t owned, int64_t& money, int64_t& stones);

} // namespace Hollowmere
