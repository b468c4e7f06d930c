/*
 * Turns the relative sizes and places of layouts into scales, content sizes and positions of
 * nodes. RelativeSize::of does the arithmetic for scaling, resizing and measuring alike, and
 * placeOf turns a keypad number into a point on the reference or on the node itself. A position is
 * computed from the node's present content size and scale, so these must be set before it.
 */
#include "Classes/UI/Controller/node_util.h"

#include "engine/tinted.h"

namespace Hollowmere {

using pane::Node;
using pane::Size;
using pane::Vec2;

static Vec2 placeOf(int align, Size size) {
    if (align < 1 || align > 9) align = 1;
    // Column and row run from 0 to 2 and are halved to a fraction: 6 gives column 2 and row 1,
    // which is the full width and half the height.
    return {float((align - 1) % 3) / 2 * size.width, float((align - 1) / 3) / 2 * size.height};
}

Size RelativeSize::of(Size reference) const {
    constexpr float kNone = 0.001f;
    Size result{fixed.width + share.width * reference.width,
                fixed.height + share.height * reference.height};
    // The computed side replaces what fixed and share gave for it. A ratio of 0.5 with a width of
    // 200 makes the height 100; -0.5 with a height of 100 makes the width 50.
    if (ratio > kNone) result.height = result.width * ratio;
    if (ratio < -kNone) result.width = result.height * -ratio;
    return result;
}

Node* NodeUtil::getDeepChildByTag(Node* node, int tag) {
    if (!node) return nullptr;
    // Direct children are tried before any subtree. After that, one subtree is searched completely
    // before the next, so a deep match in the first hides a shallower one in the second.
    if (Node* child = node->childByTag(tag)) return child;
    for (Node* child : node->children()) {
        // Only what lies below such a child is left out; the child itself can still be found by
        // its tag above.
        if (child->tag() < 0) continue;
        if (Node* found = getDeepChildByTag(child, tag)) return found;
    }
    return nullptr;
}

bool NodeUtil::setPosWithRefNode(Node* node, Node* reference, Node* sizeReference,
                                 const RelativePlace& place) {
    const Size share = sizeReference->contentSize();
    const Vec2 offset{place.fixed.x + place.share.x * share.width,
                      place.fixed.y + place.share.y * share.height};
    const Vec2 target = placeOf(place.referenceAlign, reference->contentSize()) + offset;

    const Size content = node->contentSize();
    const Size scaled{content.width * node->scaleX(), content.height * node->scaleY()};
    // In the parent's space, where the node has this size however large the parent is drawn.
    const Vec2 point =
        (node->parent() ? node->parent() : reference)->toLocal(reference->toWorld(target));
    // This is where the node's lower left corner belongs. With own anchor 5 and a scaled width of
    // 50, it lies 25 to the left of the point; the steps below turn the corner into a position.
    Vec2 position = point - placeOf(place.ownAlign, scaled);
    const Vec2 anchor = node->anchor();
    // Such a node is positioned by the corner that it would have unscaled, while scaling still
    // happens around its anchor. A width of 100 at scale 0.5 with anchor 0.5 moves the corner by
    // 25, which is taken off again.
    if (node->ignoresAnchorForPosition())
        position = position - Vec2{anchor.x * (content.width - scaled.width),
                                   anchor.y * (content.height - scaled.height)};
    else
        position = position + Vec2{anchor.x * scaled.width, anchor.y * scaled.height};
    node->setPosition(position);
    return true;
}

bool NodeUtil::setScaleWithRefNode(Node* node, Node* reference, int mode,
                                   const RelativeSize& size) {
    if (!node || !reference || mode < 1 || mode > 3) return false;
    const Size target = size.of(reference->contentSize());
    const Size content = node->contentSize();
    // While its picture is not loaded, a node has no size, and its scale stays 1.
    const float x = content.width ? target.width / content.width : 1;
    const float y = content.height ? target.height / content.height : 1;
    node->setScaleX(mode == 3 ? y : x);
    node->setScaleY(mode == 2 ? x : y);
    return true;
}

bool NodeUtil::setSizeWithRefNode(Node* node, Node* reference, Size base,
                                  const RelativeSize& size) {
    if (!node || (!reference && base == Size())) return false;
    if (reference) base = reference->contentSize();
    // An area of the screen, which has no parent, is smaller in the units of a magnified node.
    if (const Node* parent = node->parent();
        parent && reference && reference != parent && !reference->parent()) {
        // Below a parent drawn at scale 2, inward.a is 0.5, so an area 960 wide counts as 480.
        const pane::Affine inward = parent->worldTransform().inverse();
        base = {base.width * inward.a, base.height * inward.d};
    }
    node->setContentSize(size.of(base));
    return true;
}

Size NodeUtil::getSizeWithRefNode(Node* reference, Size base, const RelativeSize& size) {
    if (reference)
        base = reference->contentSize();
    else if (base == Size())
        return {};
    return size.of(base);
}

void NodeUtil::setChildrenOpacity(Node& node, uint8_t opacity) {
    // Only direct children are reached, and those that can't be tinted keep their look.
    for (Node* child : node.children())
        if (auto* tinted = dynamic_cast<pane::Tinted*>(child)) tinted->setOpacity(opacity);
}

} // namespace Hollowmere
