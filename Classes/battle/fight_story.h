#pragma once

#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

/** Fights a monster on a map. An accepted mission against this monster can have a story before the
 *  fight, and another one after a victory. */
void FightAfterStory(const std::shared_ptr<QVPopulaceUnit>& monster);
/** Whether such a story waits for a fight. */
bool HasStory(const QVPopulaceUnit& monster);

} // namespace Hollowmere
