#pragma once

#include "Classes/att/item_attribute.h"
#include "Classes/att/item_rules.h"

// A buddy (the heir) takes over the progress of another (the giver): the level, the elixirs, the
// life soul, the open slots for ghost souls, and the worn goods. The giver restarts at level 1; for
// ingots it keeps its level.

namespace Hollowmere {

/** With so many buddies each new one leads to the inheritance, at any level of the hero. */
constexpr bool SuggestsInheritance(size_t buddies) {
    return buddies >= 5;
}

/** The price in ingots for which the giver keeps its level. */
constexpr int32_t InheritancePrice(int32_t giverLevel, int32_t heirLevel) {
    return 10 * std::max(giverLevel - heirLevel, 50);
}

/** Goods that the heir's profession can't wear stay with the giver. */
inline bool GoesToHeir(const ItemAttribute* worn, ProfessionClassify heir) {
    return worn && AllowsProfession(worn->RequireProf, heir);
}

} // namespace Hollowmere
