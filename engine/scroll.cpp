/*
 * Scrolls by moving a container behind a view of fixed size; the container's position is the
 * scroll offset. Drags, wheel turns and the run-out after a release each work out a new offset,
 * limit it with `clamped` and hand it to `setContentOffset`, which also ends a running glide.
 * Calls about children and content size go to the container, while explicit `Sheet::` calls reach
 * the view itself. `distance_` links dragging to the run-out: it holds the last step of the drag,
 * which `runOut` then repeats ever more weakly.
 */
#include "engine/scroll.h"

#include "engine/clock.h"
#include "engine/motion_ready.h"

#include <algorithm>
#include <cmath>

namespace pane {

namespace {

// Marks the glide among the container's motions, so that it can be found and stopped without
// touching the others.
constexpr int kGlideTag = 0x474C4944;
constexpr float kGlideSeconds = 0.15f;
constexpr float kKeptPerFrame = 0.95f;  // the fraction of the speed that remains after 1/60 s
constexpr int kRestBeforeRelease = 100; // milliseconds at rest that prevent a fling

/** The least position of content of this length along one axis; the largest is 0. */
float least(float view, float content) {
    // A view of 300 and content of 500 give -200; content that fits gives 0 and can't move.
    return std::min(0.f, view - content);
}

} // namespace

ScrollView::ScrollView() = default;

ScrollView* ScrollView::create(Size viewSize, Node* container) {
    return pooled<ScrollView>(viewSize, container);
}

bool ScrollView::init(Size viewSize, Node* container) {
    if (!container) {
        container = Node::create();
        // Only a container made here gets these flags; one from the caller keeps its own.
        container->setTouchFlags(kTouchReachable | kTouchChildren);
    }
    setViewSize(viewSize);
    setContainer(container);
    return true;
}

void ScrollView::setViewSize(Size size) {
    viewSize_ = size;
    // This class's own `setContentSize` would resize the container instead.
    Sheet::setContentSize(size); // the anchor is a fraction of the view size
}

void ScrollView::setContainer(Node* container) {
    // Null is ignored, so a container can be replaced here but not taken away.
    if (!container || container == container_) return;
    if (container_) Sheet::removeChild(container_);
    container_ = container;
    // With its anchor in the corner and a position of 0, the container's position equals the
    // offset.
    container->setAnchor({0, 0});
    container->setIgnoresAnchorForPosition(false);
    container->setPosition({0, 0});
    // A search for tags skips the children of a node whose tag is negative.
    Sheet::addChild(container, container->z(), container->tag() == kNoTag ? 0 : container->tag());
}

Vec2 ScrollView::contentOffset() const {
    return container_ ? container_->position() : Vec2();
}

void ScrollView::setContentOffset(Vec2 offset, bool animated) {
    setContentOffset(offset, animated ? kGlideSeconds : 0.f);
}

void ScrollView::setContentOffset(Vec2 offset, float seconds) {
    if (!container_) return;
    glideTarget_ = offset;
    // A glide that went on would move the container away from the new offset again.
    container_->stopMotionByTag(kGlideTag);
    if (seconds > 0)
        container_->run(moveTo(seconds, offset))->setTag(kGlideTag);
    else
        container_->setPosition(offset);
}

void ScrollView::turnWheel(float notches) {
    constexpr float kNotch = 100; // points
    if (!container_ || direction_ == ScrollDirection::None) return;
    const float way = notches * kNotch;
    const bool glides = container_->motionByTag(kGlideTag);
    // Ends a run-out at its next call; otherwise that would stop the glide with an offset of its
    // own.
    distance_ = {};
    // During a glide the notches add up from its target, not from the place reached so far: from
    // -400, two quick notches of -1 lead to -300 and then -200. With both directions allowed, the
    // wheel scrolls vertically.
    setContentOffset(
        clamped((glides ? glideTarget_ : contentOffset()) +
                (direction_ == ScrollDirection::Horizontal ? Vec2{way, 0} : Vec2{0, -way})),
        kGlideSeconds);
}

Vec2 ScrollView::minOffset() const {
    const Size content = contentSize();
    // The height has no limit at 0: content of 200 in a view of 300 gives 100, the same as
    // `maxOffset`, which pins it to the top. Content of 500 may move between -200 and 0.
    return {least(viewSize_.width, content.width), viewSize_.height - content.height};
}

Vec2 ScrollView::maxOffset() const {
    // Content that is shorter than the view is aligned to the top.
    return {0, std::max(0.f, viewSize_.height - contentSize().height)};
}

Vec2 ScrollView::clamped(Vec2 offset) const {
    const Vec2 low = minOffset(), high = maxOffset();
    // `std::clamp` needs ordered limits, and `minOffset` never exceeds `maxOffset` on either axis.
    return {std::clamp(offset.x, low.x, high.x), std::clamp(offset.y, low.y, high.y)};
}

void ScrollView::addChild(Node* child, int z, int tag) {
    if (container_)
        container_->addChild(child, z, tag);
    else
        Sheet::addChild(child, z, tag);
}

void ScrollView::removeChild(Node* child, bool cleanup) {
    if (child && container_ && child->parent() == container_) {
        container_->removeChild(child, cleanup);
        return;
    }
    // The container is held by a plain pointer, which must be forgotten before the container goes.
    if (child == container_) container_ = nullptr;
    Sheet::removeChild(child, cleanup);
}

void ScrollView::removeAllChildren(bool cleanup) {
    // Empties the container but keeps it, so that children can be added again.
    if (container_) container_->removeAllChildren(cleanup);
}

Size ScrollView::contentSize() const {
    return container_ ? container_->contentSize() : Sheet::contentSize();
}

void ScrollView::setContentSize(Size size) {
    if (container_) container_->setContentSize(size);
}

Rect ScrollView::boundingBox() const {
    // The inherited size would be that of the content, which may be far larger than what is seen.
    return toParent().apply(Rect({}, viewSize_));
}

void ScrollView::visit() {
    visitThrough(viewSize_);
}

unsigned ScrollView::qkOnNativeTouchEvent(Vec2 point, unsigned event, Touch* touch) {
    if (event == kTouchSlide && touch) {
        dragging_ = moved_ = true;
        lastDrag_ = Clock::milliseconds();
        Vec2 step = stepOf(*touch);
        if (direction_ != ScrollDirection::Both) {
            // Each test clears the axis that isn't allowed; for `None` both apply, so nothing
            // moves.
            if (direction_ != ScrollDirection::Horizontal) step.x = 0;
            if (direction_ != ScrollDirection::Vertical) step.y = 0;
        }
        const Vec2 before = contentOffset();
        setContentOffset(clamped(before + step));
        // Measured after the limit, so that a drag against the end leaves no speed: from -10, a
        // step of 30 stops at 0 and counts as 10.
        distance_ = contentOffset() - before;
    }
    if (event == kTouchSlideEnd) {
        dragging_ = false;
        // A finger at rest sends no slides, so `distance_` would still hold the step from before
        // the pause.
        if (Clock::milliseconds() - lastDrag_ > kRestBeforeRelease) distance_ = {};
        // Scheduled even without speed, because `runOut` also resets `moved_`.
        schedule(&ScrollView::runOut);
    }
    return Sheet::qkOnNativeTouchEvent(point, event, touch);
}

void ScrollView::runOut(float seconds) {
    // The power makes the decay depend on time rather than on the number of frames: 1/30 s keeps
    // 0.95 twice, about 0.90. At 60 frames a second, a step of 20 falls below 1 after 59 calls.
    distance_ = distance_ * std::pow(kKeptPerFrame, seconds * 60);
    if (dragging_ || distance_.length() < 1) {
        // When a new drag is the reason for stopping, `moved_` has to stay set.
        moved_ = dragging_;
        unschedule(&ScrollView::runOut);
        return;
    }
    setContentOffset(clamped(contentOffset() + distance_));
}

} // namespace pane
