/*
 * Builds the display order of a hero's team and judges whether a buddy lags behind in level. The
 * order comes from two passes, first over the slots of the battle formation and then over all
 * buddies, where those already placed are left out.
 */
#include "Classes/subject/team_order.h"

#include "Classes/subject/formations_subject.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>

namespace Hollowmere {

// The hero must not be null. If buddies A, B and C are given and only C stands in the formation,
// the result is hero, C, A, B. Without a battle formation, the buddies simply follow in their own
// order.
std::vector<TeamMember> TeamInOrder(const std::shared_ptr<QVHeroUnit>& hero,
                                    const HeroBuddies::Buddies& buddies) {
    std::vector<TeamMember> team{{hero, true}};
    const auto& formations = hero->get_Formation();
    if (const auto battle = formations ? formations->get_BattleFormation() : nullptr)
        for (size_t slot = 0; slot < battle->kSlots; ++slot)
            if (const auto unit = battle->UnitIn(slot); unit && unit->RankId > 0)
                team.push_back({unit, true});
    for (const auto& buddy : buddies)
        if (std::ranges::find(team, std::shared_ptr<QVEquipableUnit>(buddy), &TeamMember::unit) ==
            team.end())
            team.push_back({buddy, false});
    return team;
}

bool FallsBehind(const QVEquipableUnit& buddy) {
    constexpr int kFar = 8; // levels
    const auto hero = buddy.get_Master();
    // The limit itself counts: with a hero of level 30, a buddy of level 22 falls behind and one
    // of level 23 does not. A buddy without a master never does.
    return hero && int(buddy.get_Level()) + kFar <= int(hero->get_Level());
}

} // namespace Hollowmere
