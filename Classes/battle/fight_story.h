#pragma once

#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/guid.h"

#include <memory>

namespace Hollowmere {

/** Fights a monster on a map. An accepted mission against this monster can have a story before the
 *  fight, and another one after a victory. */
void FightAfterStory(const std::shared_ptr<QVPopulaceUnit>& monster);
/** Plays a script, then calls `then`. False if there is none, or no main screen. */
bool PlayStory(const _GUID& script, const PYX::Delegate<void()>& then);
/** Whether such a story waits for a fight. */
bool HasStory(const QVPopulaceUnit& monster);

} // namespace Hollowmere
