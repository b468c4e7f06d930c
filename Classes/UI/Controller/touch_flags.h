#pragma once

#include "engine/touch.h"

namespace Hollowmere {

// Touch flags of nodes that take such gestures themselves. With them come the start, the moves and
// the end of each press.
constexpr unsigned kTakesPresses = kTouchReachable | kTouchPress | kTouchPressMove | kTouchLeave,
                   kTakesClicks = kTakesPresses | kTouchClick,
                   kTakesDoubleClicks = kTakesPresses | kTouchDoubleClick,
                   kTakesSlides = kTakesPresses | kTouchSlide | kTouchSlideEnd;

} // namespace Hollowmere
