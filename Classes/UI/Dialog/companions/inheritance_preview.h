#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

/** A buddy as the dialog of inheritance tells it. */
struct Growth {
    int level = 0;
    BattleData foods; // what elixirs gave
    BattleData stats; // in a fight
};

/** As it is. */
Growth GrowthOf(const QVBuddyUnit& buddy);
/** What the heir and the giver will be after a normal inheritance. */
std::pair<Growth, Growth> GrowthAfterInheritance(const QVBuddyUnit& heir, const QVBuddyUnit& giver);

} // namespace Hollowmere
