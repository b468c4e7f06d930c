/*
 * Searches the tree of the running screen for nodes and judges how far a player could see or tap
 * them. findOnScreen walks the tree through findBelow and keeps a match only if reachOf grants it
 * enough; reachOf combines the clipped area from visiblePartOf with a search for covering nodes by
 * liesBelow. The remaining functions turn a found node into a place to tap, in pixels counted from
 * the top, or into a point within a figure. Nothing is cached, so each answer holds only for the
 * current state of the tree.
 */
#include "tests/journeys/visible_nodes.h"

#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/wheel_scroll.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "engine/label.h"
#include "engine/loop.h"
#include "engine/menu.h"
#include "engine/motion_runner.h"
#include "engine/scroll.h"
#include "engine/texture.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

/** The size to which a node clips its children, if it does. */
std::optional<pane::Size> windowOf(const pane::Node& node) {
    if (const auto* list = dynamic_cast<const pane::ScrollView*>(&node)) return list->viewSize();
    if (dynamic_cast<const Hollowmere::CommonClipLayer*>(&node) ||
        dynamic_cast<const Hollowmere::WheelScroll*>(&node))
        return node.contentSize();
    return {};
}

/** The part of a node that the screen's edges and the lists around it leave visible, in the world.
 *  None if it is too small to read. */
std::optional<pane::Rect> visiblePartOf(const pane::Node& node) {
    constexpr float kLegible = 24; // points
    // A node that clips its children counts with its window, not with the whole content behind it.
    const pane::Rect whole =
        node.worldTransform().apply(pane::Rect({}, windowOf(node).value_or(node.contentSize())));
    const pane::Loop& loop = pane::Loop::shared();
    pane::Rect window(loop.visibleOrigin(), loop.visibleSize());
    // Lists can lie within lists, so the window shrinks with each clipping ancestor.
    for (const pane::Node* outer = node.parent(); outer; outer = outer->parent())
        if (const auto size = windowOf(*outer))
            window = window.intersection(outer->worldTransform().apply(pane::Rect({}, *size)));
    // A node without an area can't overlap anything, so its origin decides.
    if (whole.size.width == 0 || whole.size.height == 0)
        return window.contains(whole.origin) ? std::optional(whole) : std::nullopt;
    const pane::Rect part = whole.intersection(window);
    // Small nodes need half their size, larger ones 24 points: of a node 100 wide and 10 high, 24
    // by 5 must remain.
    if (part.size.width < std::min(whole.size.width / 2, kLegible) ||
        part.size.height < std::min(whole.size.height / 2, kLegible))
        return {};
    return part;
}

using Covers = bool (*)(const pane::Node& above);

/** Whether a node that is drawn later covers this one. */
bool liesBelow(const pane::Node* node, Covers covers) {
    // Later children are drawn above earlier ones. On each level up to the root, only the siblings
    // after the node or its ancestor are searched, so a node's own children and ancestors never
    // count as its cover.
    for (; node->parent(); node = node->parent()) {
        const auto& siblings = node->parent()->children();
        for (auto above = siblings.rbegin(); *above != node; ++above)
            if ((*above)->visible() && findBelow(**above, covers)) return true;
    }
    return false;
}

/** Whether the node takes all taps on the screen, as the shade behind a dialog does. */
bool isShade(const pane::Node& node) {
    const pane::Size screen = pane::Loop::shared().visibleSize(), size = node.contentSize();
    return node.touchFlags() & kTouchClick && size.width >= screen.width &&
           size.height >= screen.height;
}

// The first obstacle found decides, so the order of these tests matters: a disabled button behind
// a shade is reported as Shaded. findOnScreen compares the results with >=, and therefore relies
// on the order of the values in Reach.
Reach reachOf(const pane::Node* node) {
    if (!visiblePartOf(*node)) return Reach::OutOfSight;
    if (liesBelow(node, Hollowmere::coversScreen)) return Reach::Covered;
    if (liesBelow(node, isShade)) return Reach::Shaded;
    // Ancestors count too, since a label within a disabled button can't be used either.
    for (; node; node = node->parent()) {
        if (dynamic_cast<const Hollowmere::TipInfoLayer*>(node)) return Reach::Notice;
        if (const auto* button = dynamic_cast<const pane::MenuItem*>(node);
            button && !button->enabled())
            return Reach::Disabled;
    }
    return Reach::Free;
}

/** A number must match completely: "9" is not found in "19" or "0.9". */
bool holds(const std::string& whole, const std::string& text) {
    const auto isDigit = [&](size_t place) {
        return place < whole.size() && isdigit(whole[place]);
    };
    const auto goesOn = [&](size_t place, size_t further) {
        return isDigit(place) || (place < whole.size() && whole[place] == '.' && isDigit(further));
    };
    for (size_t at = 0; (at = whole.find(text, at)) != std::string::npos; ++at) {
        const size_t end = at + text.size();
        // At the start of the text, at - 1 wraps around to a huge number, which isDigit and goesOn
        // refuse by their range check. "9" is found in "Level 9.", because no digit follows the
        // point.
        if (!(isDigit(at) && goesOn(at - 1, at - 2)) && !(isDigit(end - 1) && goesOn(end, end + 1)))
            return true;
    }
    return false;
}

} // namespace

pane::Node* findBelow(pane::Node& node, const Matches& matches) {
    // Searches from the topmost node, because it covers the others.
    const auto& children = node.children();
    // Children are tried before their parent, so the innermost match wins. Hidden children are
    // skipped with all that is below them; whether the first node itself is visible isn't checked.
    for (size_t i = children.size(); i-- > 0;)
        if (children[i]->visible())
            if (pane::Node* found = findBelow(*children[i], matches)) return found;
    return matches(node) ? &node : nullptr;
}

pane::Node* findOnScreen(const Matches& matches, Reach least) {
    pane::Screen* screen = pane::Loop::shared().runningScreen();
    if (!screen) return nullptr;
    // The reach is part of the condition, so that the search goes on past a match that is out of
    // reach to another one that isn't.
    return findBelow(*screen,
                     [&](pane::Node& node) { return matches(node) && reachOf(&node) >= least; });
}

bool says(const pane::Node& node, const std::string& text, bool nothingElse) {
    const auto* label = dynamic_cast<const pane::Label*>(&node);
    // A label faded out completely says nothing.
    return label && label->opacity() > 0 &&
           (nothingElse ? label->text() == text : holds(label->text(), text));
}

// A motion of an ancestor moves the node as well, so the whole chain is checked.
bool isAnimated(const pane::Node* node) {
    for (; node; node = node->parent())
        if (pane::Loop::shared().motions().count(node) > 0) return true;
    return false;
}

pane::Vec2 inPixels(pane::Vec2 world) {
    const pane::View& view = pane::Loop::shared().view();
    const pane::Rect pixel = view.toPixels({world, {}});
    // Turns the vertical axis around: in a frame 720 high, a bottom of 100 becomes 620.
    return {pixel.left(), view.frameSize().height - pixel.bottom()};
}

// The place is given in shares of the visible part, from its left and top: {0.5, 0.25} of a part
// 200 by 80 lies 100 to the right and 20 down. The node must have a visible part, or value()
// throws.
pane::Vec2 pointOf(const pane::Node& node, pane::Vec2 place) {
    const pane::Rect part = visiblePartOf(node).value();
    return inPixels(
        {part.left() + part.size.width * place.x, part.top() - part.size.height * place.y});
}

pane::Vec2 middleOf(const pane::Node& node) {
    return pointOf(node, {0.5f, 0.5f});
}

pane::Node* figureAbove(pane::Node* name) {
    while (name && !dynamic_cast<pane::Sprite*>(name)) name = name->parent();
    return name;
}

// The middle of a figure can be transparent, so a grid of 4 units is searched for the point
// nearest to it that the texture's hitTest accepts. The result is in the figure's own coordinates.
pane::Vec2 solidPointOf(const pane::Sprite& figure) {
    constexpr float kStep = 4;
    const auto [width, height] = figure.contentSize();
    const pane::Vec2 middle{width / 2, height / 2};
    const pane::Rect& part = figure.textureRect(); // y is downward
    if (!figure.texture()) return middle;
    pane::Vec2 nearest;
    for (float x = 0; x < width; x += kStep)
        for (float y = 0; y < height; y += kStep)
            if (std::hypot(x - middle.x, y - middle.y) <
                    std::hypot(nearest.x - middle.x, nearest.y - middle.y) &&
                figure.texture()->hitTest(int(part.left() + x), int(part.top() - y)))
                nearest = {x, y};
    return nearest;
}
