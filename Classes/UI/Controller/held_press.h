#pragma once

#include <cmath>
#include <utility>

namespace Hollowmere {

/** Repeats an action as long as the player holds its button. */
class HeldPress {
public:
    /** Call it in each frame. Whenever it returns true, do the action, then call `acted`. */
    bool isDue(bool isHeld, float seconds) {
        heldFor_ = isHeld ? heldFor_ + seconds : 0;
        hasActed_ &= isHeld;
        return heldFor_ >= kLongPress;
    }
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
