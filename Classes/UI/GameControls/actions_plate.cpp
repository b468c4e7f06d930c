#include "Classes/UI/GameControls/actions_plate.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/message_place.h"
#include "Classes/UI/GameControls/button_plate.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/application/dialogs.h"
#include "engine/loop.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

using pane::Node;
using pane::Size;
using pane::Vec2;
using pyx_singlebyte::XString;

namespace {

constexpr float kPlateEdge = 13;        // around the buttons
constexpr float kRowEdge = 7;           // the same below a row, so that it covers whole rows
constexpr int kPopsIn = 1;              // tag of the motion that shows a button after a delay
constexpr int kOffersFriendship = 4354; // tag of a button's name

/** The places of the buttons on their plate. */
class Grid {
public:
    Grid(const std::vector<Node*>& buttons, bool isRow)
        : count_(buttons.size()), columns_(isRow ? count_ : std::min<size_t>(count_, 2)),
          edge_(isRow ? kRowEdge : kPlateEdge) {
        constexpr float kNameHeight = 30, kSide = 16;
        for (const Node* button : buttons)
            cell_ = {std::max(cell_.width, button->contentSize().width),
                     std::max(cell_.height, button->contentSize().height)};
        lines_ = (count_ + columns_ - 1) / columns_;
        plate_ = {widthOf(columns_) + 2 * kSide,
                  float(lines_) * cell_.height + 2 * edge_ + kNameHeight};
    }

    Size plate() const { return plate_; }
    /** The middle of a button, from the corner of the plate. A short last line is centred. */
    Vec2 placeOf(size_t button) const {
        const size_t line = button / columns_;
        const float width = widthOf(std::min(columns_, count_ - line * columns_));
        return {(plate_.width - width + cell_.width) / 2 +
                    float(button % columns_) * (cell_.width + kGap),
                edge_ + (float(lines_ - line) - 0.5f) * cell_.height};
    }

private:
    static constexpr float kGap = 4;

    float widthOf(size_t buttons) const { return float(buttons) * (cell_.width + kGap) - kGap; }

    size_t count_, columns_, lines_ = 0;
    float edge_;
    Size cell_, plate_;
};

/** Shows the player's name at the top of the plate. */
void nameOn(Node& plate, const XString& name) {
    constexpr int kName = 1;
    auto* label = dynamic_cast<CTTFLabel*>(plate.childByTag(kName));
    if (!label) {
        label = dynamic_cast<CTTFLabel*>(
            UIXMLMgr::sharedUIXMLMgr()->createCommonCtrlByName("actions_name", nullptr));
        if (!label) return;
        label->setAnchor({0.5f, 1});
        plate.addChild(label, 1, kName);
    }
    label->setText(name);
    const Size size = plate.contentSize();
    label->setPosition({size.width / 2, size.height - kPlateEdge / 2 - 4});
}

/** Lets the nearest edge of the plate point at a place outside of it; a place within needs no
 *  pointer. */
void pointFrom(Node& plate, Vec2 to) {
    constexpr int kPointer = 2;
    constexpr float kOutside = 2, kFromCorner = 40;
    Node* pointer = plate.childByTag(kPointer);
    if (!pointer) {
        pointer = pane::Sprite::create("ui/image/common/panel/tip_pointer.png");
        if (!pointer) return;
        plate.addChild(pointer, 1, kPointer);
    }
    const Size size = plate.contentSize();
    pointer->setVisible(!pane::Rect({}, size).contains(to));
    const auto along = [&](float at, float length) {
        return std::clamp(at, kFromCorner, std::max(length - kFromCorner, kFromCorner));
    };
    if (to.x < 0 || to.x > size.width) {
        pointer->setPosition({to.x < 0 ? -kOutside : size.width + kOutside, //
                              along(to.y, size.height)});
        pointer->setRotation(to.x < 0 ? 90 : -90);
    } else {
        pointer->setPosition({along(to.x, size.width), //
                              to.y < 0 ? -kOutside : size.height + kOutside});
        pointer->setRotation(to.y < 0 ? 0 : 180);
    }
}

/** The place for a plate on the lower part of a large card, at a side of a small one, or above or
 *  below the end of a row: where it covers the least that is read or tapped. */
pane::Rect placeBeside(const pane::Rect& owner, Size plate, bool isRow) {
    constexpr float kGap = 4, kBelowRow = 3, kFromEdge = 4, kTitle = 96, kBelowCard = 30;
    const pane::Loop& loop = pane::Loop::shared();
    const Vec2 first = loop.visibleOrigin() + Vec2{kFromEdge, kFromEdge};
    // Above the first row of a list there is room beside the title.
    const Vec2 last =
        loop.visibleOrigin() + Vec2{loop.visibleSize().width - kFromEdge,
                                    loop.visibleSize().height - (isRow ? kFromEdge : kTitle)};
    const Vec2 end = owner.origin + Vec2{owner.size.width, owner.size.height};
    const float level = (owner.origin.y + end.y - plate.height) / 2;
    const float middle = (owner.origin.x + end.x - plate.width) / 2;
    const bool isLarge = plate.width < owner.size.width && plate.height < owner.size.height * 0.7f;
    if (isLarge) // no face is covered
        return {{middle, std::max(owner.origin.y - kBelowCard, first.y)}, plate};
    std::vector<Vec2> corners{{end.x + kGap, level},
                              {owner.origin.x - kGap - plate.width, level},
                              {middle, owner.origin.y - kGap - plate.height},
                              {middle, end.y + kGap}};
    if (isRow) {
        constexpr float kAside = 60, kFarthest = 180;
        const float below = owner.origin.y - kBelowRow - plate.height, above = end.y + kBelowRow;
        corners.clear();
        for (float aside = 0; aside <= kFarthest; aside += kAside)
            for (const float y : {below, above})
                corners.push_back({end.x - plate.width - aside, y});
    }
    const auto within = [](float from, float size, float least, float most) {
        return std::clamp(from, least, std::max(most - size, least));
    };
    std::vector<pane::Rect> places;
    for (const Vec2 corner : corners) {
        const pane::Rect place{{within(corner.x, plate.width, first.x, last.x),
                                within(corner.y, plate.height, first.y, last.y)},
                               plate};
        if (place.intersection(owner).empty()) places.push_back(place);
    }
    if (places.empty()) return {first, plate};
    CMainGameLayer* display = mainScreen();
    return display ? freestOf(*display, places) : places.front();
}

/** The plate is a child of the first button, so that both appear together. That button's own
 *  animation may still scale it, so its corner is computed. */
void showPlate(Node& first, Vec2 corner, Size size, const XString& name, Vec2 owner) {
    const float scale = first.parent()->worldTransform().a;
    const Vec2 way = (corner - first.parent()->toWorld(first.position())) * (1 / scale);
    const Size own = first.contentSize();
    Node* plate = layPlate(first, {way + Vec2{own.width / 2, own.height / 2}, size});
    if (!plate) return;
    nameOn(*plate, name);
    Vec2 to = (owner - corner) * (1 / scale);
    if (to.y < 0 || to.y > size.height) to.x = std::clamp(to.x, 0.f, size.width);
    pointFrom(*plate, to);
}

} // namespace

pane::Rect placeActions(const Node& owner, const XString& name, const std::vector<Node*>& buttons) {
    std::vector<Node*> shown;
    for (Node* button : buttons)
        if (button && button->parent()) shown.push_back(button);
    if (shown.empty()) return {};
    for (Node* button : shown)
        SetText(NodeUtil::getDeepChildByTag<CTTFLabel>(button, kOffersFriendship),
                isFriend(name) ? TR("已是好友") : TR("加好友"));
    const Size whole = owner.contentSize();
    const bool isRow = whole.width > 2 * whole.height;
    const Grid grid(shown, isRow);
    const float scale = shown.front()->parent()->worldTransform().a; // larger on tablets
    for (Node* button : shown) button->setVisible(false);            // it is in nobody's way yet
    const pane::Rect place = placeBeside(owner.worldTransform().apply(pane::Rect({}, whole)),
                                         grid.plate() * scale, isRow);
    for (size_t i = 0; i < shown.size(); ++i) {
        shown[i]->setAnchor({0.5f, 0.5f});
        shown[i]->setPosition(shown[i]->parent()->toLocal(place.origin + grid.placeOf(i) * scale));
    }
    showPlate(*shown.front(), place.origin, grid.plate(), name,
              owner.toWorld({whole.width / 2, whole.height / 2}));
    popIn(shown);
    return place;
}

void popIn(const std::vector<Node*>& buttons) {
    constexpr float kOneAfterTheOther = 0.05f, kFrom = 1.5f, kSeconds = 0.2f;
    float wait = 0;
    for (Node* button : buttons) {
        button->stopAllMotions();
        button->setVisible(false);
        button->setScale(kFrom);
        pane::Motion* appears = pane::Sequence::create(
            {pane::delay(wait), pane::show(), pane::scaleTo(kSeconds, 1, 1)});
        appears->setTag(kPopsIn);
        button->run(appears);
        wait += kOneAfterTheOther;
    }
}

void endPopIn(Node& button) {
    if (button.motionByTag(kPopsIn)) button.setVisible(true);
}

} // namespace Hollowmere
