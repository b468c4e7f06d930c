#pragma once

#include "Classes/att/item_attribute.h"
#include "Classes/att/item_rules.h"

// One buddy, the heir, takes over what another has become: the level, the elixirs, the life soul,
// the open slots for ghost souls, and what the giver wears. The giver begins anew at level 1; for
// ingots it keeps its level.

namespace Hollowmere {

/** In ingots, for the giver to keep its level. */
constexpr int32_t InheritancePrice(int32_t giverLevel, int32_t heirLevel) {
    return 10 * std::max(giverLevel - heirLevel, 50);
}

/** Goods that the heir's profession can't wear stay with the giver. */
inline bool GoesToHeir(const ItemAttribute* worn, ProfessionClassify heir) {
    return worn && AllowsProfession(worn->RequireProf, heir);
}

} // namespace Hollowmere
