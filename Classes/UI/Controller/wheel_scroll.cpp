/*
 * Turns a row of units under the finger and brings it to rest with one unit in the middle. A drag
 * moves the row directly. On release, AnimateBySpeed() works out a distance that ends on a unit,
 * glide() runs it as a motion, and settle() sets the exact final place. Every change of position
 * goes through moveTo(), which wraps it and lays out units and copies. The choice and the
 * listener's call belong to the start of a glide, not its end.
 */
#include "Classes/UI/Controller/wheel_scroll.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "engine/clock.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

using pane::Node;

namespace {

constexpr int kUnitZ = 1000;
constexpr int kSlidesBeforeMoving = 2; // ignores a trembling finger
constexpr int kRestMilliseconds = 21;  // after such a rest, a release is no fling
constexpr float kSlowSpeed = 20;       // below this speed, the wheel only moves to the next unit
constexpr float kSettleSeconds = 0.3f; // duration for half a unit

/** The duration of a fling with that speed (points a second, 0 or more). */
float flingSeconds(float speed) {
    constexpr float kSlowest = 150, kFastest = 3000;
    // Up to 150 the result is 0; above, it rises from 0.3 to 1.8 seconds at 3000. For 1575 it is
    // 1425 * 1.5 / 2850 + 0.3 = 1.05.
    return speed > kSlowest ? (speed - kSlowest) * 1.5f / (kFastest - kSlowest) + 0.3f : 0;
}

/** A result from 0 up to `divisor`, also for negative values. */
float modulo(float value, float divisor) {
    // Rounds down, unlike fmod(): -30 with a divisor of 100 gives -30 + 100 = 70.
    return value - std::floor(value / divisor) * divisor;
}

} // namespace

WheelScroll::WheelScroll() {
    setTouchFlags(kTakesClicks | kTakesSlides);
}

bool WheelScroll::initAfterCreate() {
    sortChildren();
    return true;
}

void WheelScroll::visit() {
    visitThrough(contentSize());
}

// The row

bool WheelScroll::AddUnit(Node* unit, Node* copy) {
    if (!unit || !copy) return false;
    for (Node* node : {unit, copy}) {
        node->setZ(kUnitZ);
        adoptUnit(*this, *node, node->tag(), nullptr);
    }
    units_.push_back({unit, copy});
    // One more unit lengthens the turn, so all copies have to move too.
    moveTo(rowX_);
    return true;
}

Node* WheelScroll::GetUnit(int index) const {
    return index >= 0 && size_t(index) < units_.size() ? units_[size_t(index)].node : nullptr;
}

bool WheelScroll::canTurn() const {
    // Also guards the divisions by unitWidth_, since a turn above 0 needs a unit and a positive
    // width.
    return turn() > 0 && contentSize().width > 0;
}

float WheelScroll::wrapped(float rowX) const {
    // Keeps the row from -turn() to 0. With a turn of 500, 30 becomes -470 and -520 becomes -20.
    return turn() > 0 && (rowX > 0 || rowX < -turn()) ? modulo(rowX, turn()) - turn() : rowX;
}

void WheelScroll::moveTo(float rowX) {
    rowX_ = wrapped(rowX);
    float x = rowX_;
    for (const Unit& unit : units_) {
        unit.node->setPosition({x, 0});
        unit.copy->setPosition({x + turn(), 0});
        x += float(unitWidth_);
    }
}

void WheelScroll::ResetPos() {
    moveTo(0);
    SetChoose();
}

void WheelScroll::SetChoose(int index) {
    // Covers the initial choice of -1 as well.
    if (!GetUnit(index)) return;
    chosen_ = index;
    moveTo(middle() - float(index * unitWidth_));
}

void WheelScroll::SetChoose() {
    if (canTurn()) {
        chooseAt(rowX_);
        SetChoose(chosen_);
    }
    listener_(this);
}

void WheelScroll::chooseAt(float rowX) {
    // Counts places through the units and on through their copies. With a wheel of 300, five units
    // of 100 and the row at -470, (100 + 470) / 100 rounds to 6, the copy of unit 1.
    const int place = int(std::lround((middle() - wrapped(rowX)) / float(unitWidth_)));
    const int count = int(units_.size());
    const bool shows = place >= 0 && place < 2 * count; // a row may be shorter than the wheel
    if (shows) chosen_ = place % count;
}

// Touches

unsigned WheelScroll::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    const unsigned answer = event & touchFlags();
    if (!canTurn()) return answer;
    switch (event) {
    case kTouchPress:
        onPress();
        break;
    case kTouchSlide:
        onSlide(toLocal(touch->location()).x);
        break;
    case kTouchSlideEnd:
        onSlideEnd();
        break;
    // After a regular slide end both conditions are false. A press that only stopped the wheel may
    // leave it between two units, so it moves to the nearest one; at this low speed the sign
    // doesn't affect the way.
    case kTouchLeave:
        if (slides_ > 0) // the drag was cancelled
            onSlideEnd();
        else if (interrupted_)
            AnimateBySpeed(glideSpeed_ > 0 ? kSlowSpeed : -kSlowSpeed);
        break;
    case kTouchClick:
        // A press that stopped a turning wheel doesn't select a unit as well.
        if (!interrupted_) onClick(point.x);
        break;
    }
    return answer;
}

void WheelScroll::onPress() {
    slides_ = 0;
    speed_ = 0;
    if (!glide_) return;
    // A finished glide stays in glide_ until the next press, so only one still running counts as
    // interrupted.
    interrupted_ = !glide_->done();
    stopMotion(glide_);
    glide_ = nullptr;
    // Until now the choice was the planned stop; now it is the unit where the wheel really stands.
    chooseAt(rowX_);
}

void WheelScroll::onSlide(float x) {
    const int64_t now = pane::Clock::milliseconds(), before = std::exchange(lastSlide_, now);
    // The first distance of a drag is measured from the previous drag and means nothing. It is
    // among the two that are ignored, but lastX_ is still updated, so the third slide moves the
    // row without a jump.
    const float distance = x - std::exchange(lastX_, x);
    if (slides_++ < kSlidesBeforeMoving) return;
    Move(distance);
    chooseAt(rowX_);
    // Two slides within one millisecond keep the old speed, which avoids a division by zero. 12
    // points in 16 milliseconds give 750.
    if (before < now) speed_ = distance / float(now - before) * 1000;
}

void WheelScroll::onSlideEnd() {
    interrupted_ = false;
    slides_ = 0;
    const bool rested = pane::Clock::milliseconds() - lastSlide_ >= kRestMilliseconds;
    if (rested) speed_ = speed_ > 0 ? kSlowSpeed : -kSlowSpeed;
    AnimateBySpeed(speed_);
}

void WheelScroll::onClick(float x) {
    const float toMiddle = contentSize().width / 2 - x;
    const float beyond = std::fabs(toMiddle) - float(unitWidth_) / 2;
    if (beyond <= 0) return;
    // Whole units only. In a wheel of 300 with units of 100, a click at 270 is 120 from the middle
    // and 70 beyond the middle unit, so the row moves 100 to the left.
    const float distance = std::ceil(beyond / float(unitWidth_)) * float(unitWidth_);
    glide(std::copysign(distance, toMiddle), distance / contentSize().width, toMiddle);
}

void WheelScroll::AnimateBySpeed(float speed) {
    const float width = float(unitWidth_);
    const float calm = std::min(std::fabs(speed / 3), 3000.f);
    const float seconds = flingSeconds(calm);
    const float free = std::copysign(seconds * calm / 2, speed);
    // The distance from where the row would stop to the next position with a unit in the middle.
    const float missing = modulo(middle() - rowX_ - free, width);
    // Above a speed of 450, the row rolls on in its direction to the next fitting position. At
    // 1500, `free` is about 121; with the row at -200 and the middle at 100, 79 are missing, so it
    // moves 200. Slower releases go to the nearest unit, either way: 25 missing of 100 take 0.15
    // seconds.
    if (std::fabs(free) >= 1)
        glide(free + (speed >= 0 ? missing : missing - width), seconds, speed);
    else if (missing <= width / 2)
        glide(missing, 2 * missing / width * kSettleSeconds, speed);
    else
        glide(missing - width, 2 * (width - missing) / width * kSettleSeconds, speed);
}

void WheelScroll::glide(float distance, float seconds, float speed) {
    glideSpeed_ = speed;
    // Chosen before the motion starts, because the listener below and settle() both use it.
    chooseAt(rowX_ + distance);
    auto* turning = pane::Ease::create(MoveWheelScrollAction::create(seconds, this, distance),
                                       pane::ease::rateOut, 2);
    glide_ = run(pane::Sequence::create({turning, pane::call({this, &WheelScroll::settle})}));
    listener_(this);
}

MoveWheelScrollAction* MoveWheelScrollAction::create(float seconds, WheelScroll* wheel,
                                                     float distance) {
    return pane::pooled<MoveWheelScrollAction>(seconds, wheel, distance);
}

bool MoveWheelScrollAction::init(float seconds, WheelScroll* wheel, float distance) {
    wheel_ = wheel;
    from_ = wheel->rowX();
    distance_ = distance;
    return Span::init(seconds);
}

void MoveWheelScrollAction::update(float progress) {
    // Computed from the start each time, so rounding errors don't add up and wrapping during the
    // glide does no harm.
    wheel_->moveTo(from_ + distance_ * progress);
}

} // namespace Hollowmere
