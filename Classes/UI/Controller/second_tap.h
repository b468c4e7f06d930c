#pragma once

#include "engine/node.h"

#include <cstdint>
#include <optional>

namespace Hollowmere {

/** Impatient players tap everything twice, and the second tap hits what the first one has brought.
 *
 *  So a place that was just tapped belongs to the control that took the tap, and anything else that
 *  appears there waits 0.9 s. Players also correct a tap that has missed: what already lay beside
 *  the control works at once, unless a dialog has called `rest()`. The same control works again
 *
 *  - at once,
 *  - after 0.35 s if it has sent a request, which would otherwise be sent twice,
 *  - or after 0.9 s if its dialog has called `rest()`, because the control now does something else.
 *
 *  Players also tap quickly through stories: half a second after the last page, all taps are
 *  ignored. `docs/dialogs.md` says when a dialog calls `rest()`. Requests that cost something are
 *  also refused while another one waits for its answer: see Purchase. */
class SecondTap {
public:
    /** An earlier application's taps are forgotten. */
    SecondTap() {
        place_ = {};
        time_.reset();
        isDone_ = false;
        storyEnd_.reset();
        rest_.reset();
        targetRest_.reset();
        listRest_.reset();
    }
    /** Whether a press there may be the beginning of a second tap: it ends no typing. */
    static bool follows(pane::Vec2 place);
    /** Called for each tap, before `target` gets it. */
    bool isUnmeant(pane::Vec2 place, pane::Node* target);
    /** Only for `SendRequest`. */
    static void ignoreNext() { isDone_ = true; }
    /** Called when the last page of a story has closed. */
    static void endStory();
    /** The place of the last tap rests from now on, whatever lies there. */
    static void rest();
    /** Only what took the tap rests: the controls beside it are still the same. */
    static void restTarget();
    /** Everything in the list rests, wherever the last tap was: its rows have moved by themselves,
     *  and the player still aims at what he saw. */
    static void restList(pane::Node* list);
    /** What has just appeared continues what was tapped, like the next page of a text: it only
     *  waits 0.35 s. */
    static void goOn();
    /** Moves a window up if its buttons would lie where the player has just tapped: a second tap
     *  must not answer what he hasn't read. Returns how far. */
    static float makeRoom(pane::Node& window, const pane::Node& buttons);

private:
    using Time = std::optional<int64_t>; // in milliseconds
    static bool isRecent(Time time, int milliseconds);
    static bool isNear(pane::Vec2 place);

    static inline pane::Vec2 place_; // view point of the first tap
    static inline Time time_;        // of that tap
    pane::Weak<pane::Node> target_;
    static inline bool isDone_ = false;
    static inline pane::Weak<pane::Node> list_;
    static inline Time storyEnd_, rest_, targetRest_, listRest_;
};

} // namespace Hollowmere
