#pragma once

#include <cstdint>

namespace Hollowmere {

struct ItemAttribute;

constexpr unsigned kForgeStepsAtOnce = 5;

/** Whether the next forging step is possible, apart from its price. */
enum class ForgeStep { Possible, IsLast, IsAboveUnit, HasNoNextItem };
ForgeStep TestForgeStep(const ItemAttribute& item, uint32_t forged, int unitLevel);

/** During forging, equipment changes into the next item of its chain. Returns the item of the same
 *  chain that has this level; null when the chain ends before it. */
const ItemAttribute* ItemForgedTo(const ItemAttribute& item, uint32_t forged);

/** Whether a piece that is put on takes over the level, the holes and the gems of the worn one,
 *  which gets those of the new piece. So a better piece is better at once, nothing is created or
 *  lost, and changing back restores both. */
bool TakesOverForging(const ItemAttribute& piece, uint32_t forged, const ItemAttribute& worn,
                      uint32_t wornForged);

/** Returns the number of possible steps, and their price in paper money and stones. The first item
 *  of a chain needs no stones, so with too few `owned` only the steps of that item are possible. */
unsigned PlanForging(const ItemAttribute& item, uint32_t forged, int unitLevel, unsigned most,
                     int64_t owned, int64_t& money, int64_t& stones);

} // namespace Hollowmere
