/*
 * Decides whether a tap is an unintended second one, from the place and time of the last accepted
 * tap and from the rests that stories, lists and dialogs have started. An accepted tap is recorded
 * and clears the marks of the one before, so rest, restTarget and ignoreNext have an effect only
 * when called after isUnmeant, while the tap is being handled. All state except the target is
 * static and thus shared by all instances.
 */
#include "Classes/UI/Controller/second_tap.h"

#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/touch_dispatcher.h"
#include "engine/clock.h"
#include "engine/loop.h"

#include <algorithm>

namespace Hollowmere {

static constexpr int kRest = 900, kAsked = 350; // ms

bool SecondTap::isRecent(Time time, int milliseconds) {
    const int64_t now = pane::Clock::milliseconds();
    // An unset time is not recent, nor is one that lies after the present.
    return time && now >= *time && now - *time < milliseconds;
}

bool SecondTap::isNear(pane::Vec2 place) {
    return (place - place_).length() <= c_fSlidingDistance;
}

bool SecondTap::follows(pane::Vec2 place) {
    return isRecent(time_, kRest) && isNear(place);
}

bool SecondTap::isUnmeant(pane::Vec2 place, pane::Node* target) {
    constexpr int kAfterStory = 500; // ms
    // The first two tests ignore the place of the last tap: a story blocks taps on any target, a
    // list those on what is shown in it.
    if (isRecent(storyEnd_, kAfterStory)) return true;
    if (isRecent(listRest_, kRest) && list_ && isShownIn(*list_, target)) return true;
    const bool isOther = target != target_;
    // A frame takes only presses. A list may leave them to what shows through between its rows.
    const auto stillTakes = [this](unsigned event) {
        return HollowmereTouchDispatcher::nodeAt(place_, event) == target_;
    };
    // Then nothing has moved below the finger: he has missed the control, and corrects himself.
    const bool corrects =
        isOther && target_ && (stillTakes(kTouchPress) || stillTakes(kTouchClick));
    // Another control has to wait after each accepted tap, the same one only after restTarget. A
    // correction lifts this wait, but not the one that rest has started.
    const bool targetRests = isRecent(targetRest_, kRest) || (isOther && isRecent(time_, kRest));
    const bool waits = isRecent(rest_, kRest) || (targetRests && !corrects) ||
                       (isDone_ && isRecent(time_, kAsked));
    // A refused tap isn't recorded, so tapping on doesn't prolong the wait: after a tap at 0 ms
    // and a refused one at 400, a new control works from 900 on.
    if (waits && isNear(place)) return true;
    place_ = place;
    target_ = target;
    time_ = pane::Clock::milliseconds();
    isDone_ = false;
    rest_.reset();
    targetRest_.reset();
    return false;
}

void SecondTap::endStory() {
    storyEnd_ = pane::Clock::milliseconds();
}

void SecondTap::rest() {
    rest_ = pane::Clock::milliseconds();
}

void SecondTap::restTarget() {
    targetRest_ = pane::Clock::milliseconds();
}

void SecondTap::restList(pane::Node* list) {
    list_ = list;
    listRest_ = pane::Clock::milliseconds();
}

void SecondTap::goOn() {
    // The tap is dated back by 550 ms, which leaves 350 of the 900 ms that another control has to
    // wait.
    time_ = pane::Clock::milliseconds() - (kRest - kAsked);
    rest_.reset();
}

float SecondTap::makeRoom(pane::Node& window, const pane::Node& buttons) {
    constexpr int kStillTapping = 2000;      // ms
    constexpr float kFar = 100, kTitle = 40; // the title sticks out of the window
    const pane::Loop& loop = pane::Loop::shared();
    const auto boxOf = [](const pane::Node& node) {
        return node.worldTransform().apply(pane::Rect({}, node.contentSize()));
    };
    // The tap was stored as a view point and is flipped into the space of the boxes.
    if (!isRecent(time_, kStillTapping) || !boxOf(buttons).contains(loop.flip(place_))) return 0;
    const float top = loop.visibleOrigin().y + loop.visibleSize().height - kTitle;
    // With 60 points left below the title's margin, the window rises by 60; with 300, by 100; with
    // none, it stays.
    const float way = std::clamp(top - boxOf(window).top(), 0.f, kFar);
    window.setPosition(window.position() + pane::Vec2{0, way});
    return way;
}

} // namespace Hollowmere
