#pragma once

#include "Classes/rules/features.h"
#include "server/hero.h"

namespace peers {

class World;

/** Whether the hero's level, quests or home have opened that function of the main screen. */
bool isOpenTo(World& world, const Hero& hero, Hollowmere::Feature feature);
/** The same, and tells the player if the function is closed. */
bool testOpen(World& world, const Hero& hero, Hollowmere::Feature feature);

} // namespace peers
