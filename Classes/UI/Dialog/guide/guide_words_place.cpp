/*
 * Finds a place for the words of a guide where they hide little of the dialog. A walk through the
 * tree of nodes collects the areas of visible texts and small pictures, each with a weight.
 * PlaceWords() then tries a grid of positions and keeps the one where hidden weight and distance
 * cost the least. The collected areas are in the space of the page, so the screen size given to
 * PlaceWords() must be in that space too.
 */
#include "Classes/UI/Dialog/guide/guide_words_place.h"

#include "Classes/UI/Controller/container_layers.h"
#include "engine/label.h"
#include "engine/scroll.h"
#include "engine/sprite.h"
#include "engine/text_layout.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

namespace {

float areaOf(const pane::Size& area) {
    return area.width * area.height;
}

/** The size to which a list clips its rows. */
pane::Size windowOf(const pane::Node& node) {
    if (const auto* list = dynamic_cast<const pane::ScrollView*>(&node)) return list->viewSize();
    if (dynamic_cast<const CommonClipLayer*>(&node)) return node.contentSize();
    return {};
}

/** What hiding the node itself costs: the letters of a text, or a picture that is no background.
 *  `area` is its place on the page. */
float weightOf(const pane::Node& node, const pane::Rect& area) {
    constexpr float kText = 3, kPicture = 0.5f, kLargest = 480;
    if (const auto* label = dynamic_cast<const pane::Label*>(&node)) {
        const auto letters = pane::measureText(label->text(), label->font(), label->fontSize());
        const float box = areaOf(label->contentSize());
        // Spreads the cost of the letters over the box: if they fill a quarter of it, the weight
        // is 3 * 0.25 = 0.75. An invisible text or an empty box costs nothing.
        return label->opacity() && box > 0 ? kText * std::min(areaOf(letters) / box, 1.0f) : 0;
    }
    const bool isSmall = std::max(area.size.width, area.size.height) < kLargest;
    return isSmall && dynamic_cast<const pane::Sprite*>(&node) ? kPicture : 0;
}

void spareContents(const pane::Node& node, const pane::Affine& toPage, pane::Rect window,
                   std::vector<SparedArea>& spared) {
    // Leaves out the whole branch, since children of a hidden node aren't drawn either.
    if (!node.visible()) return;
    const auto onPage = [&](pane::Size size) {
        return (toPage * node.worldTransform()).apply({{}, size}).intersection(window);
    };
    // The window is passed by value, so it narrows for this node and its descendants but not for
    // its siblings. It is cut with the previous one, so a list within a list can only make it
    // smaller.
    if (const pane::Size list = windowOf(node); areaOf(list) > 0) window = onPage(list);
    const pane::Rect area = onPage(node.contentSize());
    if (const float weight = weightOf(node, area)) spared.push_back({area, weight});
    for (const pane::Node* child : node.children()) spareContents(*child, toPage, window, spared);
}

} // namespace

void SpareContents(const pane::Node& dialog, const pane::Node& page,
                   std::vector<SparedArea>& spared) {
    spareContents(dialog, page.worldTransform().inverse(), {{}, page.contentSize()}, spared);
}

pane::Rect PlaceWords(pane::Size words, pane::Size screen, const std::vector<SparedArea>& spared) {
    constexpr float kMargin = 10, kStep = 20;
    constexpr float kHead = 66;     // the speaker's head is above the panel
    constexpr float kDistance = 20; // what a point of distance costs, as an area
    const pane::Vec2 usual{(screen.width - words.width) / 2, kMargin};
    // With a screen width of 960 and words 400 wide, the usual x is 280 and 270 / 20 gives 13
    // columns, the outermost at x = 20, still within the margin.
    const int columns = int((usual.x - kMargin) / kStep); // on each side
    const int rows = int((screen.height - words.height - kHead - kMargin) / kStep);
    pane::Rect best;
    float least = INFINITY;
    for (int row = 0; row <= rows; ++row)
        for (int column = -columns; column <= columns; ++column) {
            const pane::Vec2 away{kStep * float(column), kStep * float(row)};
            // The returned height includes the 66 for the head, so the panel itself is lower than
            // this rectangle.
            const pane::Rect place{usual + away, {words.width, words.height + kHead}};
            // Being 40 away costs 800, as much as hiding about 267 units of area with the full
            // text weight of 3.
            float cost = kDistance * away.length();
            for (const SparedArea& each : spared)
                cost += each.weight * areaOf(place.intersection(each.area).size);
            // Among equal costs the first one tried stays, which is the lower row and, within a
            // row, the column further left.
            if (cost >= least) continue;
            least = cost;
            best = place;
        }
    return best;
}

} // namespace Hollowmere
