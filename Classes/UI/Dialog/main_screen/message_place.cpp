/*
 * Finds the spot where a message or an area covers the least of what the player reads or taps.
 * Both public functions first walk the visible nodes of the display and collect weighted
 * rectangles in world coordinates. placeForMessage then makes its own candidates around the usual
 * place and compares their costs, while freestOf compares the areas it is given. Nothing is kept
 * between calls, so each answer holds only for the present state of the screen.
 */
#include "Classes/UI/Dialog/main_screen/message_place.h"

#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "engine/label.h"
#include "engine/menu.h"
#include "engine/scroll.h"
#include "engine/text_layout.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace Hollowmere {

using pane::Rect;
using pane::Vec2;

namespace {

/** A button, an item or a text, in the world. */
struct Occupied {
    Rect place;
    float weight; // covering a button is worse than covering a text
};

/** The letters only: a label's box is often much larger. */
Rect lettersOf(const pane::Label& label) {
    const pane::Size box = label.contentSize();
    const pane::Size text =
        pane::measureText(label.text(), label.font(), label.fontSize(), label.dimensions().width);
    // An alignment of 0, 1 or 2 becomes a share of 0, 0.5 or 1 of the spare room. Letters of 80 x
    // 20 in a box of 200 x 40, with both alignments 1, start at (60, 10).
    const float right = float(label.hAlign()) / 2, down = float(label.vAlign()) / 2;
    return {(box.width - text.width) * right, (box.height - text.height) * (1 - down), text.width,
            text.height};
}

/** A page or a dialog that takes all touches lies over everything before it. */
bool coversAll(const pane::Node& node, const Rect& screen) {
    constexpr float kInexact = 2;
    if (!(node.touchFlags() & kTouchClick)) return false;
    const pane::Size seen =
        node.worldTransform().apply(Rect({}, node.contentSize())).intersection(screen).size;
    return seen.width > screen.size.width - kInexact && seen.height > screen.size.height - kInexact;
}

// Parents come before their children and siblings in their order, so a node that covers all can
// drop what was found before it. The window is a copy: a list narrows it for its own descendants,
// not for its siblings.
void collect(const pane::Node& node, const Rect& screen, Rect window,
             std::vector<Occupied>& found) {
    constexpr float kButton = 4, kAmount = 8, kItem = 2, kText = 1;
    if (!node.visible()) return;
    if (coversAll(node, screen)) found.clear();
    const auto add = [&](const Rect& part, float weight) {
        const Rect seen = node.worldTransform().apply(part).intersection(window);
        if (!seen.empty()) found.push_back({seen, weight});
    };
    if (dynamic_cast<const pane::MenuItem*>(&node)) {
        // A button of 100 x 60 counts as 84 x 44. Returning here leaves out its children, so its
        // caption is not counted a second time.
        constexpr float kRim = 8; // a message may touch the shadow around a button
        const pane::Size whole = node.contentSize();
        return add({kRim, kRim, whole.width - 2 * kRim, whole.height - 2 * kRim}, kButton);
    }
    if (dynamic_cast<const ItemIconCtl*>(&node)) return add({{}, node.contentSize()}, kItem);
    const auto* label = dynamic_cast<const pane::Label*>(&node);
    // Half an amount reads like another one.
    const bool isAmount = dynamic_cast<const IconValueCtl*>(node.parent());
    if (label && !label->text().empty()) add(lettersOf(*label), isAmount ? kAmount : kText);
    // What is scrolled or clipped out of view can't be covered; nested lists narrow the window
    // further.
    const auto clip = [&](pane::Size size) {
        window = window.intersection(node.worldTransform().apply(Rect({}, size)));
    };
    if (const auto* list = dynamic_cast<const pane::ScrollView*>(&node)) clip(list->viewSize());
    if (dynamic_cast<const CommonClipLayer*>(&node)) clip(node.contentSize());
    for (const pane::Node* child : node.children()) collect(*child, screen, window, found);
}

float costOf(const Rect& message, const std::vector<Occupied>& occupied) {
    float cost = 0;
    for (const Occupied& one : occupied) {
        const Rect covered = message.intersection(one.place);
        // Covering 50 x 20 of a button costs 1000 * 4 = 4000, the same area of a text only 1000.
        if (!covered.empty()) cost += covered.size.width * covered.size.height * one.weight;
    }
    return cost;
}

/** The best places first. */
std::vector<MessagePlace> placesFor(Vec2 usual, pane::Size screen, float width, bool wraps) {
    // The points are in the display's own coordinates. Their order matters, because the first of
    // equal costs wins.
    constexpr float kStep = 12, kHighest = 0.6f;
    constexpr Vec2 kBesideTitle[] = {{326, -38}, {-326, -38}}; // from the middle of the upper edge
    constexpr Vec2 kAtEdge{0, -6}; // on long screens, buttons end closer to it
    std::vector<MessagePlace> places{{usual, width}, {usual + kAtEdge, width}};
    // Beside the title there is room for 320 only, so a wider message goes there only if it may
    // wrap.
    if (width <= kRoomBesideTitle || wraps)
        for (const Vec2 beside : kBesideTitle)
            places.push_back({beside + Vec2{screen.width / 2, screen.height},
                              std::min(width, kRoomBesideTitle), true});
    for (float y = usual.y + kStep; y < screen.height * kHighest; y += kStep)
        places.push_back({{usual.x, y}, width});
    return places;
}

std::vector<Occupied> occupiedOf(CMainGameLayer& display) {
    const Rect whole = display.worldTransform().apply(Rect({}, display.contentSize()));
    std::vector<Occupied> found;
    collect(display, whole, whole, found);
    return found;
}

} // namespace

// The list must not be empty, because the result of the search is dereferenced without a test.
Rect freestOf(CMainGameLayer& display, const std::vector<Rect>& areas) {
    constexpr float kHidden = 0.1f; // what is cut disturbs more than what is wholly hidden
    constexpr float kInexact = 1;
    const std::vector<Occupied> occupied = occupiedOf(display);
    const auto cost = [&](const Rect& area) {
        float sum = 0;
        for (const Occupied& one : occupied) {
            const pane::Size whole = one.place.size, covered = area.intersection(one.place).size;
            if (covered.width <= 0 || covered.height <= 0) continue;
            const bool isHidden =
                covered.width > whole.width - kInexact && covered.height > whole.height - kInexact;
            // The whole size counts even if only a corner is touched: a text of 100 x 20 costs
            // 2000 when it is cut, but 200 when it is hidden completely.
            sum += whole.width * whole.height * one.weight * (isHidden ? kHidden : 1);
        }
        return sum;
    };
    return *std::ranges::min_element(areas, {}, cost);
}

MessagePlace placeForMessage(CMainGameLayer& display, float width, bool wraps) {
    constexpr float kHeight = 34;
    if (!display.hasOpenDialogs()) return {display.messagePlace(), width};
    const pane::Affine world = display.worldTransform(); // larger on tablets, unlike messages
    const Vec2 usual = display.toLocal(display.messagePlace());
    const pane::Size screen = display.contentSize();
    // From here on the width is in the display's units, like the candidates; the return value is
    // converted back to the world.
    width /= world.a;
    const std::vector<Occupied> occupied = occupiedOf(display);
    constexpr float kHigher = 15; // of each point: in the middle of a panel it disturbs more
    MessagePlace best;
    float least = -1;
    for (const MessagePlace& place : placesFor(usual, screen, width, wraps)) {
        // A width of 500 in a place of 320 takes two lines. As the place marks the middle of the
        // first line, the box then reaches from 17 above that point to 51 below it.
        const float lines = std::ceil(width / place.width);
        const Vec2 corner = place.middle - Vec2{place.width / 2, kHeight * (lines - 0.5f)};
        // Moving up by 60 costs 900, as much as covering 900 square units of text. Places beside
        // the title pay nothing for their distance.
        const float cost =
            costOf(world.apply(Rect(corner, {place.width, kHeight * lines})), occupied) +
            (place.isAtTop ? 0 : std::abs(place.middle.y - usual.y) * kHigher);
        // A negative value means that nothing has been chosen yet, so the first candidate is
        // always taken.
        if (least >= 0 && cost >= least) continue;
        best = place;
        least = cost;
        if (cost == 0) break;
    }
    return {world.apply(best.middle), best.width * world.a, best.isAtTop};
}

} // namespace Hollowmere
