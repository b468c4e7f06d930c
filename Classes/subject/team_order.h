#pragma once

#include "Classes/unit/hero_buddies.h"

#include <memory>
#include <vector>

namespace Hollowmere {

struct TeamMember {
    std::shared_ptr<QVEquipableUnit> unit;
    bool fights; // in the battle formation
};

/** The team in the order in which lists show it: the hero, the buddies in the battle formation by
 *  slot, then the other buddies. */
std::vector<TeamMember> TeamInOrder(const std::shared_ptr<QVHeroUnit>& hero,
                                    const HeroBuddies::Buddies& buddies);

/** Whether the level of a buddy is far below the hero's. */
bool FallsBehind(const QVEquipableUnit& buddy);

} // namespace Hollowmere
