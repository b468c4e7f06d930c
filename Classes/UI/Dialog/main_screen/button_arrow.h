#pragma once

#include "engine/node.h"

namespace Hollowmere {

class CMainGameLayer;

/** The part of the main screen that shows the player a button: it blinks, and an arrow points at
 *  it. */
class ButtonArrow {
public:
    /** Shows the player the button with that tag: opens its bar, lets it blink and points at it. */
    void DelayFunctionCallback(int tag);
    /** The same for a quest that needs the button. While the player does nothing, he is shown the
     *  button again, up to `times` times in all. */
    void showWay(int tag, int times = 6);
    /** Whether the player will be shown the button again. */
    bool isShowingWay();
    /** The same for this button, or the arrow points at it now. */
    bool isShowingWayTo(int tag);
    enum Side { Above, Below, Left };
    /** Points at the button with that tag soon, and so long. */
    void pointLater(int tag, Side side, float seconds);
    /** Points at a button until the player presses it, whenever the screen is free. */
    void keepPointingAt(pane::Node& button);
    void endPointing();

    // The next target, which the arrow waits for: a new button that still flies to its place
    void setArrowTarget(pane::Node& button) { arrowTarget_ = &button; }
    /** Called when the button has arrived. */
    void arrowToNode();
    /** Called when the target is no longer visible. */
    void forgetArrowTarget() { arrowTarget_ = nullptr; }
    /** Called when a dialog covers the arrow's target. */
    void dismissArrow();
    /** Called when the bar with the arrow's target, a reward, closes. */
    void leaveRewardTarget();

protected:
    ButtonArrow() = default;
    ~ButtonArrow() = default;

    pane::Weak<pane::Node> arrow_;

private:
    CMainGameLayer& display(); // the main screen that contains this part
    /** The arrow points so long at a button in the tool bar. */
    void showButton(int tag, float seconds);
    void pointAt(pane::Node& button, Side side, float seconds, int bounceTag);
    void keepPointing();
    void tellNews();

    pane::Weak<pane::Node> arrowTarget_, shown_; // the next target, and the last
    pane::Weak<pane::Node> awaited_;             // the button that the player has not pressed yet
    pane::Vec2 awaitedPlace_;                    // when the arrow last pointed at it
    int way_ = 0;                                // the tag of the button that a quest needed last
};

} // namespace Hollowmere
