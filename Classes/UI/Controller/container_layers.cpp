/*
 * Arranges children in rows or columns, clips them, or scrolls them from the top. Changes to a
 * linear layout only mark it as dirty, and sortChildren then does the arranging once for all of
 * them. Relayout shrinks or grows the layer to its contents, while the size that was set from
 * outside stays the limit for wrapping.
 */
#include "Classes/UI/Controller/container_layers.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "engine/text_layout.h"

#include <algorithm>

namespace Hollowmere {

using pane::Node;
using pane::ScrollDirection;
using pane::Size;
using pane::Vec2;

void LinearLayoutLayer::setDirection(ScrollDirection direction) {
    dirty_ |= direction_ != direction;
    direction_ = direction;
}

void LinearLayoutLayer::setSpacing(Size spacing) {
    dirty_ |= !(spacing_ == spacing);
    spacing_ = spacing;
}

void LinearLayoutLayer::setContentSize(Size size) {
    dirty_ |= !(contentSize() == size);
    // Kept apart from the content size, which Relayout replaces with the size that the children
    // need.
    limit_ = size;
    Sheet::setContentSize(size);
}

void LinearLayoutLayer::addChild(Node* child, int z, int tag) {
    dirty_ = true;
    Sheet::addChild(child, z, tag);
}

void LinearLayoutLayer::removeChild(Node* child, bool cleanup) {
    dirty_ = true;
    Sheet::removeChild(child, cleanup);
}

void LinearLayoutLayer::removeAllChildren(bool cleanup) {
    dirty_ = true;
    Sheet::removeAllChildren(cleanup);
}

void LinearLayoutLayer::sortChildren() {
    // Read before the sort, so that a change of order is still seen. The arranging comes after it
    // and follows the sorted order.
    const bool arrange = dirty_ || childOrderDirty();
    Sheet::sortChildren();
    if (arrange) Relayout();
}

void LinearLayoutLayer::Relayout() {
    // Lines run along one axis and follow each other along the other one. All positions are
    // measured from the upper left corner, y downward, and converted at the end.
    const bool column =
        direction_ == ScrollDirection::Vertical || direction_ == ScrollDirection::Both;
    // A limit of zero turns wrapping off. Plain rows and columns don't wrap at all.
    const bool wraps = (direction_ == ScrollDirection::Both && limit_.height > 0) ||
                       (direction_ == ScrollDirection::None && limit_.width > 0);
    const float room = column ? limit_.height : limit_.width;
    const float gap = column ? spacing_.height : spacing_.width;
    const float lineGap = column ? spacing_.width : spacing_.height;

    float along = 0, across = 0, lineDepth = 0;
    Size extent;
    for (Node* child : children()) {
        if (child->tag() == NodeUtil::kBackgroundTag) continue;
        const Size size = child->contentSize();
        const float length = column ? size.height : size.width;
        // The first child of a line stays there even if it is too long. With a room of 100, a gap
        // of 10 and children 40 wide, two fit at 0 and 50; the third would reach from 100 to 140
        // and starts a new line.
        if (wraps && along > 0 && along + length > room) {
            across += lineDepth + lineGap;
            along = lineDepth = 0;
        }
        const Vec2 corner = column ? Vec2{across, along} : Vec2{along, across};
        child->setAnchor({0, 0});
        child->setPosition(corner);
        extent.width = std::max(extent.width, corner.x + size.width);
        extent.height = std::max(extent.height, corner.y + size.height);
        lineDepth = std::max(lineDepth, column ? size.width : size.height);
        along += length + gap;
    }
    const Size previous = contentSize();
    // The base method is called because the override would store this size as the new limit and
    // mark the layer dirty again.
    Sheet::setContentSize(extent);
    NodeUtil::updateBgImageSize(this, previous);
    // A second pass is needed since the total height is known only now. In a height of 100, a
    // child 30 high and 20 below the top gets y = 50.
    for (Node* child : children()) {
        if (child->tag() == NodeUtil::kBackgroundTag) continue;
        const Vec2 corner = child->position();
        child->setPosition({corner.x, extent.height - corner.y - child->contentSize().height});
    }
    dirty_ = false;
}

CommonClipLayer::CommonClipLayer() {
    setTouchFlags(kTouchReachable | kTouchChildren);
}

void CommonClipLayer::visit() {
    visitThrough(contentSize());
}

void CommonScrollLayer::fitText(CommonLabel& text) {
    const Size before = text.contentSize();
    const float height =
        pane::measureText(text.text(), text.font(), text.fontSize(), before.width).height;
    const Size whole{before.width, height};
    // Returning early also keeps the scroll position, which setContentSize would reset to the top.
    if (whole == before && whole == contentSize()) return;
    text.setDimensions(whole);
    text.setPosition({whole.width / 2, whole.height / 2});
    NodeUtil::updateBgImageSize(&text, before);
    setContentSize(whole);
}

void CommonScrollLayer::setContentSize(Size size) {
    ScrollView::setContentSize(size);
    // The size may be set before there is a container to move.
    if (container()) updateDefaultOffset();
}

void CommonScrollLayer::updateDefaultOffset() {
    distance_ = {}; // of a fling over the old contents
    // The offset counts from the bottom: a view 200 high over contents of 500 gets -300, which
    // shows their top.
    setContentOffset(Vec2{0, viewSize().height - contentSize().height});
}

} // namespace Hollowmere
