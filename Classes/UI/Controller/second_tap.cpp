#include "Classes/UI/Controller/second_tap.h"

#include "Classes/UI/Controller/touch_dispatcher.h"
#include "engine/clock.h"

namespace Hollowmere {

bool SecondTap::isUnmeant(pane::Vec2 place, pane::Node* target) {
    constexpr int kQuick = 350, kAfterPage = 700, kAfterStory = 500; // milliseconds
    const int64_t now = pane::Clock::milliseconds();
    if (storyEnd_ && now >= *storyEnd_ && now - *storyEnd_ < kAfterStory) return true;
    const int wait = isPageClosed_ ? kAfterPage : kQuick;
    if (now - time_ < wait && (place - place_).length() <= c_fSlidingDistance &&
        (isDone_ || target != target_))
        return true;
    place_ = place;
    target_ = target;
    time_ = now;
    isDone_ = isPageClosed_ = false;
    return false;
}

void SecondTap::endStory() {
    storyEnd_ = pane::Clock::milliseconds();
}

} // namespace Hollowmere
