/*
 * Passes a click to the listener first, then hands every event, clicks included, on to the base
 * class.
 */
#include "Classes/UI/Controller/common_node.h"

namespace Hollowmere {

unsigned CommonClickedNode::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                 pane::Touch* touch) {
    if (event == kTouchClick) listener_(this);
    return CommonNode::qkOnNativeTouchEvent(point, event, touch);
}

} // namespace Hollowmere
