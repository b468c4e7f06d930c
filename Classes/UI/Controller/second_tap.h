#pragma once

#include "engine/node.h"

#include <cstdint>
#include <optional>

namespace Hollowmere {

/** Impatient players tap everything twice. A quick second tap is ignored if it can't be meant:
 *
 *  - The first one has sent a request or opened a menu. The second one would pay again, at a price
 *    that was not shown, or undo what the first one did. After a payment in ingots or crystals, the
 *    place rests longer.
 *  - Something else lies under the finger by now, as after a dialog has opened or closed.
 *  - The player still taps through a story that has just ended.
 *
 *  The dispatcher of touches asks this for all controls, and all requests report themselves, so
 *  dialogs need no protection of their own. Requests that cost something are also refused while
 *  another one waits for its answer: see Purchase. */
class SecondTap {
public:
    /** An earlier application's taps are forgotten. */
    SecondTap() {
        place_ = {};
        time_.reset();
        isDone_ = false;
        storyEnd_.reset();
        pageTurn_.reset();
        rest_.reset();
    }
    /** Called for each tap, before `target` gets it. */
    bool isUnmeant(pane::Vec2 place, pane::Node* target);
    /** Called when something was done that a second tap must not repeat or undo. */
    static void ignoreNext() { isDone_ = true; }
    /** Called when the last page of a story has closed. */
    static void endStory();
    /** Called when a full-screen dialog has opened or closed: its cross lies where the town has a
     *  button. */
    static void turnPage();
    /** Called when a tap has cost something that isn't easily earned, or when the same button now
     *  does the opposite: its place rests for a second, whatever lies there by then. */
    static void rest();
    /** Moves a window up if its buttons would lie where the player has just tapped: a second tap
     *  must not answer what he hasn't read. Returns how far. */
    static float makeRoom(pane::Node& window, const pane::Node& buttons);

private:
    using Time = std::optional<int64_t>; // in milliseconds
    static bool isRecent(Time time, int milliseconds);

    static inline pane::Vec2 place_; // view point of the first tap
    static inline Time time_;        // of that tap
    pane::Weak<pane::Node> target_;
    static inline bool isDone_ = false;
    static inline Time storyEnd_, pageTurn_, rest_;
};

} // namespace Hollowmere
