/*
 * Turns a delayed call into a motion of two steps, the wait and then the call, run free of any
 * screen.
 */
#include "Classes/application/later.h"

#include "Classes/UI/Controller/game_actions.h"
#include "engine/loop.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/motion_runner.h"

namespace Hollowmere {

void callLater(float seconds, PYX::Delegate<void()> call) {
    pane::Loop::shared().motions().runFree(
        pane::Sequence::create({pane::delay(seconds), InvokeAction::create(std::move(call))}));
}

} // namespace Hollowmere
