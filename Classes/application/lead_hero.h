#pragma once

#include "Classes/application/world.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

/** The player's hero; null while none is in the game. Another one after each login: who keeps it
 *  longer than a call keeps it weakly. */
inline std::shared_ptr<QVHeroUnit> leadHero() {
    return GameWorld::shared()->get_LeadPlayer();
}

/** The hero's feature of that class, or null while the hero doesn't have it:
 *
 *      if (const auto arena = heroSubject<QVAthleticsSubject>()) arena->QueryForward(); */
template <class Subject>
std::shared_ptr<Subject> heroSubject() {
    if (const auto hero = leadHero())
        for (const auto& subject : hero->get_Subjects())
            if (auto found = std::dynamic_pointer_cast<Subject>(subject)) return found;
    return nullptr;
}

} // namespace Hollowmere
