#pragma once

#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/unit/hero_unit.h"

// How messages reach the hero's features. One for a feature that the hero does not have is dropped.

namespace Hollowmere {

/** The hero's shortcut: empty until the hero is loaded. */
template <class Subject>
std::shared_ptr<Subject> ShortcutOf(const std::shared_ptr<Subject>& (HeroSubjects::*get)() const) {
    const auto hero = leadHero();
    return hero ? ((*hero).*get)() : nullptr;
}

} // namespace Hollowmere
