/*
 * Turns raw finger and key input into events such as press, click, slide, drag and long press, and
 * sends them to nodes. Each finger has a slot with its state, its last point and the node that
 * captured it. The `handle...` methods move the slot from state to state, and `update` adds what
 * depends on time: long presses and delayed clicks. Every event passes through `invokeTouchEvent`,
 * which tells the observers first and then the nodes. `update` runs from the first touch until all
 * touches are cancelled.
 */
#include "Classes/UI/Controller/touch_dispatcher.h"

#include "Classes/UI/Controller/cover.h"
#include "engine/clock.h"
#include "engine/loop.h"
#include "engine/sheet.h"

#include <algorithm>

using pane::Clock;
using pane::Loop;
using pane::Node;
using pane::Own;
using pane::Touch;
using pane::Vec2;

// In the units of the touch points. This is the minimum; `init` raises it on larger screens.
float c_fSlidingDistance = 16;

namespace {

constexpr int kDoubleClickWait = 300;   // milliseconds
constexpr int kLongPress = 1000;        // milliseconds
constexpr float kSlidingShare = 0.025f; // fraction of the screen's diagonal

// False for null, and also when no screen is running, because the climb then ends at null.
bool isOnStage(const Node* node) {
    while (node && node != Loop::shared().runningScreen()) node = node->parent();
    return node;
}

/** Dialogs that are kept for later are only hidden when they close. */
bool isShown(const Node& node) {
    const Node* screen = Loop::shared().runningScreen();
    return screen && Hollowmere::isShownIn(*screen, &node);
}

} // namespace

HollowmereTouchDispatcher* HollowmereTouchDispatcher::create() {
    return pane::pooled<HollowmereTouchDispatcher>();
}

bool HollowmereTouchDispatcher::init() {
    const pane::View& view = Loop::shared().view();
    const pane::Size size = view.frameSize() * (1 / view.scale());
    // A view of 1280 x 720 has a diagonal of about 1469, which gives 36.7. For 480 x 320 the share
    // is 14.4, so 16 remains.
    c_fSlidingDistance =
        std::max(c_fSlidingDistance, kSlidingShare * Vec2{size.width, size.height}.length());
    // The slot for keys comes after those for fingers, hence `<=`.
    for (int i = 0; i <= kKeySlot; ++i) {
        slots_[i].index = i;
        slots_[i].touch = Own<Touch>::adopt(new Touch);
    }
    return true;
}

// An id keeps the slot it got first. Further ids get null once all finger slots are assigned, and
// `eachTouch` skips them.
HollowmereTouchDispatcher::TouchInfo* HollowmereTouchDispatcher::slotOf(int id) {
    const auto known = slotOfId_.find(id);
    if (known != slotOfId_.end()) return &slots_[known->second];
    const int next = static_cast<int>(slotOfId_.size());
    if (next >= kFingers) return nullptr;
    slotOfId_[id] = next;
    slots_[next].id = id;
    return &slots_[next];
}

template <class Handle>
void HollowmereTouchDispatcher::eachTouch(int count, const int ids[], Handle handle) {
    // `handle` also gets the index into the caller's arrays, which is not the slot's number.
    for (int i = 0; i < count; ++i)
        if (TouchInfo* slot = slotOf(ids[i])) handle(*slot, i);
}

void HollowmereTouchDispatcher::handleTouchesBegin(int count, int ids[], float xs[], float ys[]) {
    if (!std::exchange(scheduled_, true)) Loop::shared().timers().scheduleUpdate(this, false);
    eachTouch(count, ids, [&](TouchInfo& slot, int i) { begin(slot, {xs[i], ys[i]}); });
}

void HollowmereTouchDispatcher::handleTouchesMove(int count, int ids[], float xs[], float ys[]) {
    eachTouch(count, ids, [&](TouchInfo& slot, int i) { move(slot, {xs[i], ys[i]}); });
}

void HollowmereTouchDispatcher::handleTouchesEnd(int count, int ids[], float xs[], float ys[]) {
    eachTouch(count, ids, [&](TouchInfo& slot, int i) { end(slot, {xs[i], ys[i]}); });
}

void HollowmereTouchDispatcher::handleTouchesCancel(int count, int ids[], float[], float[]) {
    // A count of zero resets all fingers. Nodes hear no `kTouchLeave` in that case, and the timer
    // stops until the next touch.
    if (count > 0) {
        eachTouch(count, ids, [&](TouchInfo& slot, int) { cancel(slot); });
        return;
    }
    for (int i = 0; i < kFingers; ++i) {
        letGo(slots_[i]);
        slots_[i].state = 0;
        slots_[i].isDown = false;
    }
    if (std::exchange(scheduled_, false)) Loop::shared().timers().unscheduleUpdate(this);
}

void HollowmereTouchDispatcher::begin(TouchInfo& slot, Vec2 point) {
    // The slot still holds the point of its last event, here that of the waiting click.
    const bool elsewhere = (point - Vec2{slot.x, slot.y}).length() > c_fSlidingDistance;
    if (slot.state == kTouchClick && elsewhere) { // two quick clicks on different nodes
        const Own<Node> meant = nodeAt(point);
        // Sent at the old point, since the slot's point has not changed yet. The state is then
        // cleared so that the new press is not taken for the second half of a double click.
        invokeTouchEvent(Start::Captured, slot, kTouchClick);
        slot.state = 0;
        if (nodeAt(point) != meant) { // the first click has opened something below the finger
            slot.x = point.x;
            slot.y = point.y;
            slot.touch->current = point;
            slot.isDown = true;
            // The press is swallowed: with state 0, lifting the finger does not click what has
            // just appeared.
            return;
        }
    }
    const TouchInfo& other = slots_[1 - slot.index];
    // A double click needs this finger's click to be waiting while the other finger is neither
    // down nor waiting with a click. `1 - slot.index` relies on the finger slots being 0 and 1.
    const bool again = slot.state == kTouchClick && !other.isDown && other.state != kTouchClick;
    slot.isDown = true;
    invokeTouchEvent(Start::Screen, slot, again ? kTouchDoubleClick : kTouchPress, point);
}

void HollowmereTouchDispatcher::move(TouchInfo& slot, Vec2 point) {
    // Measured from the last event, not the last movement. Small movements send nothing, so they
    // add up until the distance is exceeded.
    const bool far = (point - Vec2{slot.x, slot.y}).length() > c_fSlidingDistance;
    switch (slot.state) {
    case kTouchHeld:
        if (!far) return;
        // The held node learns first that the finger moved. It may lose the capture by that, so
        // only afterwards is it decided whether this is a drag or a slide.
        invokeTouchEvent(Start::Captured, slot, kTouchMovedAfterLongPress);
        invokeTouchEvent(Start::Screen, slot, slot.captured ? kTouchDrag : kTouchSlide, point);
        return;
    case kTouchDrag:
        // Starts at the screen each time, so the receiver can change as the finger passes over
        // other nodes. A slide stays with its node instead.
        invokeTouchEvent(Start::Screen, slot, kTouchDrag, point);
        return;
    case kTouchSlide:
        invokeTouchEvent(Start::Captured, slot, kTouchSlide, point);
        return;
    default:
        if (!far) return;
        // The slide goes to the node at the point where the finger went down.
        invokeTouchEvent(Start::Screen, slot, kTouchSlide);
        invokeTouchEvent(Start::Captured, slot, kTouchSlide, point);
    }
}

void HollowmereTouchDispatcher::end(TouchInfo& slot, Vec2 point) {
    slot.isDown = false;
    switch (slot.state) {
    case kTouchPress:
        // An unmeant tap only releases the node, without a click.
        if (secondTap_.isUnmeant(point, slot.captured)) {
            leave(slot);
        } else if (const Node* node = nodeAt(point);
                   node && node->touchFlags() & kTouchDoubleClick) {
            // If there is no second click, `update` sends the first one.
            slot.x = point.x;
            slot.y = point.y;
            slot.state = kTouchClick;
            slot.time = Clock::milliseconds();
            return;
        } else {
            invokeTouchEvent(Start::Captured, slot, kTouchClick, point);
        }
        // `invokeTouchEvent` has left `kTouchClick` here, which would make `update` send the click
        // a second time.
        slot.state = 0;
        return;
    case kTouchHeld:
        // Lifting the finger after a long press is reported as `kTouchHeld`; no click follows.
        invokeTouchEvent(Start::Captured, slot, kTouchHeld, point);
        return;
    case kTouchDrag:
        invokeTouchEvent(Start::Screen, slot, kTouchDragEnd, point);
        return;
    case kTouchSlide:
        // Without a captured node, the event would go to the screen instead.
        if (slot.captured) invokeTouchEvent(Start::Captured, slot, kTouchSlideEnd, point);
        return;
    default:
        return;
    }
}

void HollowmereTouchDispatcher::cancel(TouchInfo& slot) {
    invokeTouchEvent(Start::Captured, slot, kTouchLeave);
    // Not `leave`, which would send `kTouchLeave` a second time.
    letGo(slot);
    slot.state = 0;
    slot.isDown = false;
}

void HollowmereTouchDispatcher::handleKeypad(int key) {
    // 1 is the back key and 2 the menu key; others are ignored.
    if (key != 1 && key != 2) return;
    slots_[kKeySlot].id = key;
    invokeTouchEvent(Start::Screen, slots_[kKeySlot], key == 1 ? kKeyBack : kKeyMenu);
}

void HollowmereTouchDispatcher::hookEvents(Node* node, unsigned mask) {
    if (!node || !mask) return;
    for (Observer& observer : observers_) {
        if (observer.node != node) continue;
        // A second call replaces the mask instead of extending it. It also revives an observer
        // that was unhooked but not yet removed.
        observer.mask = mask;
        return;
    }
    observers_.push_back({node, mask});
}

// Only clears the mask, because `tellObservers` may be in the middle of the list and erasing would
// shift the entries under its index.
void HollowmereTouchDispatcher::unhookEvents(Node* node) {
    for (Observer& observer : observers_)
        if (observer.node == node) observer.mask = 0; // `update` removes it
}

// True only between the press and whatever follows it; a slide, a drag or a long press ends it.
bool HollowmereTouchDispatcher::holds(const Node& node) const {
    return std::ranges::any_of(slots_, [&node](const TouchInfo& slot) {
        return slot.isDown && slot.state == kTouchPress && slot.captured == &node && isShown(node);
    });
}

void HollowmereTouchDispatcher::update(float) {
    for (const Observer& observer : observers_)
        if (observer.mask == 0) observer.node->keepForThisFrame();
    std::erase_if(observers_, [](const Observer& observer) { return observer.mask == 0; });
    const int64_t now = Clock::milliseconds();
    for (int i = 0; i < kFingers; ++i) {
        TouchInfo& slot = slots_[i];
        // The second click did not come in time. A click released at 1000 is still waiting at 1300
        // and goes out in the first update after that.
        if (slot.state == kTouchClick && now - slot.time > kDoubleClickWait) {
            invokeTouchEvent(Start::Captured, slot, kTouchClick);
            slot.state = 0;
        }
        // Nodes without one of these flags stay in the press state, so even a long touch on them
        // ends in a click.
        if (slot.state == kTouchPress && now - slot.time > kLongPress && slot.captured &&
            slot.captured->touchFlags() & (kTouchHeld | kTouchLongPress)) {
            invokeTouchEvent(Start::Captured, slot, kTouchLongPress);
            // Keeps the long press from being sent again in the next frame, and tells `move` and
            // `end` how to go on.
            slot.state = kTouchHeld;
        }
    }
}

void HollowmereTouchDispatcher::invokeTouchEvent(Start start, TouchInfo& slot, unsigned event,
                                                 Vec2 point) {
    slot.x = point.x;
    slot.y = point.y;
    invokeTouchEvent(start, slot, event);
}

// Sends the event at the slot's stored point; the overload with a point stores that first. State
// and time change before anyone is told.
void HollowmereTouchDispatcher::invokeTouchEvent(Start from, TouchInfo& slot, unsigned event) {
    slot.state = event;
    slot.time = Clock::milliseconds();

    Touch* touch = slot.touch;
    touch->id = slot.id;
    const Vec2 place{slot.x, slot.y};
    // The end of a slide repeats the last point; nodes can then still read the last step.
    if (event != kTouchSlideEnd || place != touch->current) touch->previous = touch->current;
    touch->current = place;
    const Vec2 world = touch->location();
    const bool taken = tellObservers(world, event);
    // Observers can keep only key events from the nodes; touches go on even if taken.
    if (taken && event & (kKeyBack | kKeyMenu)) return;

    // Holds a reference, as the handlers may remove the node while it is being served.
    Own<Node> start = static_cast<Node*>(Loop::shared().runningScreen());
    if (from == Start::Captured && slot.captured) {
        // The dialog may have been closed since the press; nodes below it must not get the click.
        if (!isOnStage(slot.captured)) {
            letGo(slot);
            return;
        }
        // A hidden node must not be clicked, but it is still released.
        if (event & (kTouchClick | kTouchLongPress) && !isShown(*slot.captured)) {
            leave(slot);
            return;
        }
        start = slot.captured;
    }
    if (start) deliver(*start, slot, event);
}

/** Slides are offered to the outer nodes first, other events to the inner ones. */
void HollowmereTouchDispatcher::deliver(Node& start, TouchInfo& slot, unsigned event) {
    Touch* touch = slot.touch;
    const Vec2 point = start.toLocal(touch->location());
    const auto dispatch = [&](qkDisptchTouchMethod method) {
        return start.qkDisptchTouchEvent(point, event, touch, method);
    };
    switch (event) {
    case kTouchClick:
    case kTouchDoubleClick:
        dispatch(kChildrenFirst);
        // A click ends the touch, so the node hears `kTouchLeave` right after it.
        leave(slot);
        break;
    case kTouchSlide:
        capture(slot, dispatch(kSelfFirst));
        // The node that takes the slide becomes the receiver of all that follows.
        break;
    case kTouchSlideEnd:
        // Straight to the start node, without asking its children, as for the events below.
        start.qkOnNativeTouchEvent(point, event, touch);
        leave(slot);
        break;
    case kTouchHeld:
    case kTouchLongPress:
    case kTouchMovedAfterLongPress:
    case kTouchLeave:
        start.qkOnNativeTouchEvent(point, event, touch);
        break;
    case kTouchPress:
    case kTouchDrag:
    case kTouchDragEnd:
        // If no node takes the event, the result is null and the former node is left.
        capture(slot, dispatch(kChildrenFirst));
        break;
    default: // key events
        dispatch(kChildrenFirst);
    }
}

bool HollowmereTouchDispatcher::tellObservers(Vec2 world, unsigned event) {
    bool taken = false;
    // Observers may be added and removed meanwhile; a new one gets the next event.
    for (size_t i = 0, count = observers_.size(); i < count; ++i) {
        // Checked anew at each step, so an observer unhooked by an earlier one is skipped. Access
        // by index stays valid when a handler adds to the list.
        if (!(observers_[i].mask & event)) continue;
        const Own<Node> node = observers_[i].node;
        // `|=` does not stop at the first taker, so the remaining observers hear the event too.
        taken |= node->hearEvent(node->toLocal(world), event);
    }
    return taken;
}

// The same node again changes nothing and hears no `kTouchLeave`. Null just releases the current
// one.
void HollowmereTouchDispatcher::capture(TouchInfo& slot, Node* taker) {
    if (taker == slot.captured) return;
    // Holds the new node before `leave` runs the old one's handler, which might remove it.
    const Own<Node> next = taker;
    leave(slot);
    slot.captured = next;
}

Own<Node> HollowmereTouchDispatcher::letGo(TouchInfo& slot) {
    // The slot's reference may be the last one while a handler of the node is still running.
    if (slot.captured) slot.captured->keepForThisFrame();
    return std::exchange(slot.captured, {});
}

void HollowmereTouchDispatcher::leave(TouchInfo& slot) {
    // The slot is emptied before the handler runs, so a nested call finds nothing to leave. Hidden
    // nodes are released silently.
    const Own<Node> left = letGo(slot);
    if (!left || !left->visible()) return;
    Touch* touch = slot.touch;
    left->qkOnNativeTouchEvent(left->toLocal(touch->location()), kTouchLeave, touch);
}

// Takes a raw touch point, which is flipped before it is converted to the screen's coordinates.
// Null when no screen is running.
Node* HollowmereTouchDispatcher::nodeAt(Vec2 point, unsigned event) {
    Node* screen = Loop::shared().runningScreen();
    if (!screen) return nullptr;
    const Vec2 local = screen->toLocal(Loop::shared().flip(point));
    return screen->qkGetChildNodeFromPoint(local, kTouchChildren | event);
}
