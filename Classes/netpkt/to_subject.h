#pragma once

#include "Classes/application/world.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/unit/hero_unit.h"

// How messages reach the hero's features. One for a feature that the hero does not have is dropped.

namespace Hollowmere {

/** The lead hero's subject of that name, or empty. */
template <class Subject>
std::shared_ptr<Subject> SubjectOf(const char* name) {
    const auto hero = GameWorld::shared()->get_LeadPlayer();
    return hero ? hero->QuerySubject<Subject>(name) : nullptr;
}

/** The hero's shortcut: empty until the hero is loaded. */
template <class Subject>
std::shared_ptr<Subject> ShortcutOf(const std::shared_ptr<Subject>& (HeroSubjects::*get)() const) {
    const auto hero = GameWorld::shared()->get_LeadPlayer();
    return hero ? ((*hero).*get)() : nullptr;
}

} // namespace Hollowmere
