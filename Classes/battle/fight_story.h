#pragma once

#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

/** Fights somebody on a map. What the hero's missions tell before the fight is played first, and
 * what they tell after it when he has won; a mission that is fulfilled has told its story. */
void FightAfterStory(const std::shared_ptr<QVPopulaceUnit>& monster);

} // namespace Hollowmere
