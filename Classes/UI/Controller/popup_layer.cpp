/*
 * Opens a pop-up beside its owner, keeps it within the visible part of the parent and closes it
 * again. The content must have its final size before showBeside, which computes the place from the
 * current bounding box. Opening hooks the pop-up into the touch dispatcher and closing unhooks it.
 * The pop-up opened last is remembered in one static pointer for all classes, so that a scrolling
 * list can close it through closeFor.
 */
#include "Classes/UI/Controller/popup_layer.h"

#include "engine/loop.h"

#include <algorithm>

namespace Hollowmere {

using pane::Rect;

namespace {

constexpr float kGap = 10;
constexpr unsigned kCloses = kTouchPress | kKeyBack;

/** The visible part of the parent, in its own space. */
Rect shownPart(const pane::Node& parent) {
    const pane::Loop& loop = pane::Loop::shared();
    return parent.worldTransform()
        .inverse()
        .apply(Rect(loop.visibleOrigin(), loop.visibleSize()))
        .intersection({{}, parent.contentSize()});
}

} // namespace

bool PopupLayer::showBeside(pane::Node* owner) {
    if (!owner || !parent()) return false;
    owner_ = owner;
    last_ = this;
    place(spared(*owner));
    setVisible(true);
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->hookEvents(this, kCloses);
    return true;
}

void PopupLayer::place(const pane::Node& owner) {
    const Rect room = shownPart(*parent());
    // The owner may lie several levels below the parent, so its box goes through world space into
    // the parent's space, where the pop-up is positioned.
    const Rect beside = (parent()->worldTransform().inverse() * owner.worldTransform())
                            .apply(Rect({}, owner.contentSize()));
    const pane::Size size = boundingBox().size;
    // A pop-up 200 wide beside an owner from 150 to 250 would start at -60. If the room begins at
    // 0, it goes to the right instead, at 260.
    float x = beside.left() - kGap - size.width;
    if (x < room.left() + leastRoom()) x = beside.right() + kGap;
    if (opensAbove()) x = beside.left() - kGap;
    // This must be tested before x is limited: the limit can push the pop-up back over its owner,
    // and the test would then pass.
    const bool fitsBeside = !opensAbove() && x + size.width <= room.right();
    // At the edge, there is room for the frame around the pop-up.
    x = std::max(std::min(x, room.right() - kGap - size.width), room.left());
    // What is above the owner, such as a title or the shopkeeper's face, stays in view.
    float y = beside.top() - beside.size.height / 2 - size.height;
    // Above is tried first, then below. If neither has room, the pop-up keeps the height at which
    // its top meets the middle of the owner.
    if (!fitsBeside) { // it would cover its owner
        const float above = beside.top() + kGap, below = beside.bottom() - kGap - size.height;
        if (above + size.height <= room.top())
            y = above;
        else if (below >= room.bottom())
            y = below;
    }
    if (y + size.height > room.top()) y = room.top() - size.height - kGap;
    // The lower edge has the last word: a pop-up taller than the room sticks out at the top.
    y = std::max(y, room.bottom() + kGap);
    // Moving by the distance between the corners works for any anchor and scale.
    setPosition(position() + pane::Vec2{x, y} - boundingBox().origin);
}

void PopupLayer::stackLines(const std::vector<Line>& lines, float foot, float margin) {
    // The first pass adds the heights up to find the top, the second goes down from there. With a
    // foot of 10 and rows of 20 and 30, the top is 60, and the rows hang from 60 and 40.
    float top = foot;
    for (const Line& line : lines)
        if (line.node && line.node->visible()) top += line.height;
    const pane::Size before = contentSize();
    setContentSize({before.width, top + margin});
    NodeUtil::updateBgImageSize(this, before);
    for (const Line& line : lines) {
        if (!line.node || !line.node->visible()) continue;
        const pane::Vec2 place = line.node->position();
        line.node->setPosition({place.x, place.y + top - line.node->boundingBox().top()});
        top -= line.height;
    }
}

void PopupLayer::close() {
    setVisible(false);
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->unhookEvents(this);
}

void PopupLayer::closeFor(const pane::Node& list) {
    if (!last_ || !last_->visible()) return;
    // The walk ends at the list or, beyond the topmost parent, at null; then the owner lies
    // elsewhere and the pop-up stays open.
    const pane::Node* node = last_->owner();
    while (node && node != &list) node = node->parent();
    if (node) last_->close();
}

bool PopupLayer::hearEvent(pane::Vec2 point, unsigned event) {
    // The point must be in the pop-up's own space, since the rectangle starts at its origin.
    const bool outside = !visible() || !Rect({}, contentSize()).contains(point);
    if (event == kKeyBack || outside) close();
    return event == kKeyBack;
}

void PopupLayer::exit() {
    // Without this, the dispatcher would keep its hook to a pop-up that has left the screen.
    close();
    CommonLayer::exit();
}

} // namespace Hollowmere
