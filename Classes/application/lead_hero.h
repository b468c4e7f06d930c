#pragma once

#include "Classes/application/world.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

/** The player's hero; null while there is none. Each login creates a new one, so code that keeps
 *  the pointer longer than a call keeps it weakly. */
inline std::shared_ptr<QVHeroUnit> leadHero() {
    const GameWorld* world = GameWorld::shared();
    return world ? world->get_LeadPlayer() : nullptr;
}

/** The hero's subject of that class, or null while the hero has none:
 *
 *       if (const auto arena = heroSubject<QVAthleticsSubject>()) arena->QueryForward(); */
template <class Subject>
std::shared_ptr<Subject> heroSubject() {
    if (const auto hero = leadHero())
        for (const auto& subject : hero->get_Subjects())
            if (auto found = std::dynamic_pointer_cast<Subject>(subject)) return found;
    return nullptr;
}

} // namespace Hollowmere
