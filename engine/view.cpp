/*
 * Works out how the design lies in the frame and uses that to convert rectangles to pixels and
 * touches to points. setDesign() fixes the visible area from the current frame, so the frame size
 * should be set before it; arrange() then derives scale and viewport, and runs again for each
 * later frame size. Touches and keys go to the dispatcher, if there is one.
 */
#include "engine/view.h"

#include <algorithm>

namespace pane {

/** How far backgrounds reach, compared with the design: enough for 4:3 and for 21:9. */
constexpr float kPainted = 4 / 3.f;

void View::setFrameSize(Size pixels) {
    if (Rect({}, pixels).empty()) return; // a minimised window has no size, so the last one is kept
    frame_ = pixels;
    arrange();
}

void View::setDesign(Size points, Resolution policy) {
    design_ = points;
    policy_ = policy;
    // The larger ratio makes the whole design fit. A design of 1280x720 in a frame of 2400x1080
    // gives max(0.533, 0.667), so 1600x720 points are visible.
    visible_ = frame_ * std::max(points.width / frame_.width, points.height / frame_.height);
    if (policy == Resolution::Fit)
        visible_ = {std::min(visible_.width, points.width * kPainted),
                    std::min(visible_.height, points.height * kPainted)};
    arrange();
}

void View::arrange() {
    // The smaller ratio keeps the whole visible area in the frame, even if its shape has changed
    // since. For 1600x720 points in 2400x1080 pixels the scale is 1.5 and the viewport starts at x
    // = 240.
    scale_ = std::min(frame_.width / visible_.width, frame_.height / visible_.height);
    const Size size = design_ * scale_;
    viewport_ = {(frame_.width - size.width) / 2, (frame_.height - size.height) / 2, size.width,
                 size.height};
}

Vec2 View::visibleOrigin() const {
    // Negative where more than the design is visible: (1280 - 1600) / 2 = -160.
    return {(design_.width - visible_.width) / 2, (design_.height - visible_.height) / 2};
}

Rect View::toPixels(const Rect& points) const {
    return {viewport_.origin + points.origin * scale_, points.size * scale_};
}

void View::touchesBegin(int count, const int ids[], const float xs[], const float ys[]) {
    passOn(&qkNativeTouchDispatcher::handleTouchesBegin, count, ids, xs, ys);
}

void View::touchesMove(int count, const int ids[], const float xs[], const float ys[]) {
    passOn(&qkNativeTouchDispatcher::handleTouchesMove, count, ids, xs, ys);
}

void View::touchesEnd(int count, const int ids[], const float xs[], const float ys[]) {
    passOn(&qkNativeTouchDispatcher::handleTouchesEnd, count, ids, xs, ys);
}

void View::touchesCancel(int count, const int ids[], const float xs[], const float ys[]) {
    passOn(&qkNativeTouchDispatcher::handleTouchesCancel, count, ids, xs, ys);
}

void View::passOn(Entry entry, int count, const int ids[], const float xs[], const float ys[]) {
    if (!dispatcher_) return;
    // Touches beyond the eighth are dropped, as the arrays below hold no more. A count of 0 is
    // still passed on, since it has a meaning for cancel.
    count = std::clamp(count, 0, kMostTouches);
    int viewIds[kMostTouches];
    float viewXs[kMostTouches], viewYs[kMostTouches];
    for (int i = 0; i < count; ++i) {
        viewIds[i] = ids[i];
        viewXs[i] = (xs[i] - viewport_.left()) / scale_;
        // Touches count y downward, yet the lower margin serves here, because the viewport is
        // centred and both margins are equal.
        viewYs[i] = (ys[i] - viewport_.bottom()) / scale_;
    }
    const Own<qkNativeTouchDispatcher> held = dispatcher_; // a touch may replace the dispatcher
    (held.get()->*entry)(count, viewIds, viewXs, viewYs);
}

bool View::keyDown(int code) {
    const int key = code == 4 ? 1 : code == 82 ? 2 : 0;
    if (!key) return false;
    const Own<qkNativeTouchDispatcher> held = dispatcher_;
    if (held) held->handleKeypad(key);
    return true;
}

} // namespace pane
