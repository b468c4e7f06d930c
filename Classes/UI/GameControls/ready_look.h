#pragma once

#include "Classes/UI/Controller/common_buttons.h"

namespace Hollowmere {

/** A button that can't do anything now looks like a disabled one, but still takes taps, because the
 *  answer tells what is missing. Null is ignored. */
inline void showReady(CMenuTTFLabel* button, bool ready) {
    constexpr pane::Rgb kReady{255, 255, 255}, kIdle{120, 120, 120};
    if (button) button->setBackgroundColor(ready ? kReady : kIdle);
}

} // namespace Hollowmere
