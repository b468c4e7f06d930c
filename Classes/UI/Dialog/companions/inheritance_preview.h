#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/unit/Forward.h"

#include <utility>

namespace Hollowmere {

/** The values of a buddy that the dialog of inheritance shows. */
struct Growth {
    int level = 0;
    BattleData foods; // gains by elixirs
    BattleData stats; // statistics in a fight
};

/** The present values. */
Growth GrowthOf(const QVBuddyUnit& buddy);
/** The values of heir and giver after a normal inheritance. */
std::pair<Growth, Growth> GrowthAfterInheritance(const QVBuddyUnit& heir, const QVBuddyUnit& giver);

} // namespace Hollowmere
