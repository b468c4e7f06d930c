/*
 * Finds the node that takes a touch or key event by walking down from a given node, topmost child
 * first, the reverse of the drawing order. Each step down turns the point into the child's space.
 * `qkGetChildNodeFromPoint` only compares flags, while `qkDisptchTouchEvent` also calls the nodes'
 * handlers.
 */
#include "engine/loop.h"
#include "engine/node.h"

namespace pane {

namespace {

constexpr unsigned kFlagsOnly = 0x70000000; // bits that never match an event
constexpr unsigned kKeys = kKeyBack | kKeyMenu;

bool takes(const Node& node, unsigned mask) {
    return node.visible() && (node.touchFlags() & kTouchReachable) && (node.touchFlags() & mask);
}

/** Asks the children from top to bottom until one takes the event. They may change meanwhile. */
template <class Ask>
Node* fromTop(Node& parent, Ask ask) {
    if (!(parent.touchFlags() & kTouchChildren) || parent.children().empty()) return nullptr;
    parent.sortChildren();
    for (size_t i = parent.children().size(); i-- > 0;) {
        // The child asked before may have removed others: if five shrink to two, indices 3 and 2
        // are skipped.
        if (i >= parent.children().size()) continue;
        const Own<Node> child = parent.children()[i];
        if (Node* answer = ask(*child.get())) return answer;
    }
    return nullptr;
}

Vec2 inside(const Node& child, Vec2 point) {
    return child.toParent().inverse().apply(point);
}

} // namespace

Vec2 Touch::location() const {
    return Loop::shared().flip(current);
}

Vec2 Touch::previousLocation() const {
    return Loop::shared().flip(previous);
}

// The margin is added before the transform and so scales with the node: 10 around 100 by 40 gives
// 120 by 60 from (-10, -10).
Rect Node::touchBox() const {
    const Size size = contentSize();
    const Rect box{-touchMargin_, -touchMargin_, size.width + 2 * touchMargin_,
                   size.height + 2 * touchMargin_};
    return touchMargin_ > 0 ? toParent().apply(box) : boundingBox();
}

unsigned Node::qkOnNativeTouchEvent(Vec2, unsigned event, Touch*) {
    return event & touchFlags_;
}

Node* Node::qkGetChildNodeFromPoint(Vec2 point, unsigned mask) {
    Node* found = fromTop(*this, [&](Node& child) -> Node* {
        if (!takes(child, mask) || !child.touchBox().contains(point)) return nullptr;
        return child.qkGetChildNodeFromPoint(inside(child, point), mask);
    });
    if (found) return found;
    return touchFlags_ & ~kFlagsOnly & mask ? this : nullptr;
}

Node* Node::qkDisptchTouchEvent(Vec2 point, unsigned event, Touch* touch,
                                qkDisptchTouchMethod method) {
    if (method != kChildrenFirst && method != kSelfFirst) return nullptr;
    const auto askSelf = [&] {
        return touchFlags_ & event && qkOnNativeTouchEvent(point, event, touch) != 0;
    };
    if (method == kSelfFirst && askSelf()) return this;

    const bool anywhere = method == kChildrenFirst && event & kKeys;
    Node* taker = fromTop(*this, [&](Node& child) -> Node* {
        // The extra bit lets in containers that don't want the event themselves but may hold a
        // node that does.
        if (!takes(child, event | kTouchChildren)) return nullptr;
        if (!anywhere && !child.touchBox().contains(point)) return nullptr;
        return child.qkDisptchTouchEvent(inside(child, point), event, touch, method);
    });
    // With `kSelfFirst` this node has already been asked; asking again could deliver the event
    // twice.
    if (taker || method == kSelfFirst) return taker;
    return askSelf() ? this : nullptr;
}

} // namespace pane
