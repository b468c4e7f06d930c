#pragma once

#include "Classes/rules/goods_rules.h"

#include <algorithm>

// A buddy (the heir) takes over the progress of another (the giver): the level, the elixirs, the
// life soul, the open slots for ghost souls, and the better ones of the worn goods. The giver
// restarts at level 1; for ingots it keeps its level.

namespace Hollowmere {

struct BuddyAttribute;

/** With so many buddies each new one leads to the inheritance, at any level of the hero. */
constexpr bool SuggestsInheritance(size_t buddies) {
    return buddies >= 5;
}

/** The price in ingots for which the giver keeps its level. */
constexpr int32_t InheritancePrice(int32_t giverLevel, int32_t heirLevel) {
    return 10 * std::max(giverLevel - heirLevel, 50);
}

/** The slots whose goods the heir takes over: those that it can wear, and that help it more than
 *  its own. Ghost souls only fill empty slots. */
std::vector<size_t> InheritedSlots(const BuddyAttribute& heir, const SlotStates& own,
                                   const SlotStates& givers);

} // namespace Hollowmere
