/*
 * Decides from touches and frame times when a held button acts.
 */
#include "Classes/UI/Controller/held_press.h"

#include "Classes/UI/Controller/touch_dispatcher.h"
#include "Classes/netpkt/purchase.h"
#include "engine/loop.h"

namespace Hollowmere {

bool HeldPress::isOn(const pane::Node* node) {
    const auto* dispatcher =
        dynamic_cast<HollowmereTouchDispatcher*>(pane::Loop::shared().getNativeTouchDispatcher());
    return node && dispatcher && dispatcher->holds(*node);
}

bool HeldPress::isDue(bool isHeld, float seconds) {
    // After stop, the sum stays at minus infinity until a release resets it to 0.
    heldFor_ = isHeld ? heldFor_ + seconds : 0;
    // A release clears this, so the click has to ask endsWithClick before the next call.
    hasActed_ &= isHeld;
    return heldFor_ >= kLongPress && !Purchase::IsWaiting();
}

} // namespace Hollowmere
