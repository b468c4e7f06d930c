#include "Classes/UI/Controller/second_tap.h"

#include "Classes/UI/Controller/touch_dispatcher.h"
#include "engine/clock.h"

namespace Hollowmere {

bool SecondTap::isRecent(Time time, int milliseconds) {
    const int64_t now = pane::Clock::milliseconds();
    return time && now >= *time && now - *time < milliseconds;
}

bool SecondTap::isUnmeant(pane::Vec2 place, pane::Node* target) {
    constexpr int kQuick = 350, kAfterPage = 700, kAfterStory = 500; // milliseconds
    if (isRecent(storyEnd_, kAfterStory)) return true;
    const bool isQuick = isRecent(time_, kQuick) || isRecent(pageTurn_, kAfterPage);
    if (isQuick && (place - place_).length() <= c_fSlidingDistance &&
        (isDone_ || target != target_))
        return true;
    place_ = place;
    target_ = target;
    time_ = pane::Clock::milliseconds();
    isDone_ = false;
    return false;
}

void SecondTap::endStory() {
    storyEnd_ = pane::Clock::milliseconds();
}

void SecondTap::turnPage() {
    pageTurn_ = pane::Clock::milliseconds();
}

} // namespace Hollowmere
