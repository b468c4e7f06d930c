#pragma once

#include "engine/node.h"

#include <cmath>
#include <utility>

namespace Hollowmere {

/** Repeats an action as long as the player holds its button. */
class HeldPress {
public:
    /** Whether a finger that has pressed the node still lies there, even if the node was disabled
     *  meanwhile. */
    static bool isOn(const pane::Node* node);
    /** Call it in each frame. Whenever it returns true, do the action, then call `acted`. While a
     *  paid request waits for its answer, nothing is due. */
    bool isDue(bool isHeld, float seconds);
    void acted() {
        hasActed_ = true;
        heldFor_ = kLongPress - kPause;
    }
    /** Nothing is due until the next press. */
    void stop() { heldFor_ = -INFINITY; }
    bool hasActed() const { return hasActed_; }
    /** For the click at the end of a press: whether the press has acted already. */
    bool endsWithClick() { return std::exchange(hasActed_, false); }

private:
    static constexpr float kLongPress = 0.5f, kPause = 0.2f; // seconds

    float heldFor_ = 0; // since the press, or so that the next action is due after the pause
    bool hasActed_ = false;
};

} // namespace Hollowmere
