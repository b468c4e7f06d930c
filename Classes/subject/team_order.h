#pragma once

#include "Classes/unit/hero_buddies.h"

#include <memory>
#include <vector>

namespace Hollowmere {

struct TeamMember {
    std::shared_ptr<QVEquipableUnit> unit;
    bool fights; // stands in the battle formation
};

/** How lists show the player's people: the hero, those who stand in the battle formation, in the
 *  order of its slots, and the rest of the buddies. */
std::vector<TeamMember> TeamInOrder(const std::shared_ptr<QVHeroUnit>& hero,
                                    const HeroBuddies::Buddies& buddies);

} // namespace Hollowmere
