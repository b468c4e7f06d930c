#include "Classes/UI/GameControls/player_actions.h"

#include "Classes/UI/Controller/choose_frame.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/message_place.h"
#include "Classes/UI/GameControls/button_plate.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/friends_subject.h"
#include "engine/loop.h"
#include "engine/menu.h"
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

void lookAtPlayer(const XString& name) {
    if (CMainGameLayer* display = mainScreen()) display->WaitsForPlayer = WaitingPlayer(display);
    if (!name.IsEmpty()) Request::Player(name);
}

void talkToPlayer(const XString& name) {
    CMainGameLayer* display = mainScreen();
    if (display && !name.IsEmpty()) display->openPrivateChatDialog(name);
}

bool isFriend(const XString& name) {
    const auto society = heroSubject<QVSocietySubject>();
    const SocietyAttribute* known = society ? society->FindSociety(name) : nullptr;
    return known && known->flags & SocietyAttribute::kFriend;
}

void befriendPlayer(const XString& name) {
    const auto society = heroSubject<QVSocietySubject>();
    if (isFriend(name))
        refuse(TR("目标已经在好友列表中"));
    else if (society && society->GetFriendsCount() >= QVSocietySubject::kMostFriends)
        refuse(TR("好友数已达到上限"));
    else if (!name.IsEmpty())
        Request::AddFriend(name);
}

void blockPlayer(const XString& name) {
    if (!name.IsEmpty()) Request::AddToBlackList(name);
}

static constexpr float kPlateEdge = 18; // around the buttons
static constexpr float kRowEdge = 9;    // the same below a row, so that it covers whole rows

/** Shows the player's name at the top of the plate. */
static void nameOn(Node& plate, const XString& name) {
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
    label->setPosition({size.width / 2, size.height - kPlateEdge / 2});
}

/** Lets the nearest edge of the plate point at a place outside of it; a place within needs no
 *  pointer. */
static void pointFrom(Node& plate, Vec2 to) {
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
static pane::Rect placeBeside(const pane::Rect& owner, Size plate, bool isRow) {
    constexpr float kGap = 8, kBelowRow = 3, kFromEdge = 4, kTitle = 96, kBelowCard = 30;
    const pane::Loop& loop = pane::Loop::shared();
    const Vec2 first = loop.visibleOrigin() + Vec2{kFromEdge, kFromEdge};
    const Vec2 last = loop.visibleOrigin() + Vec2{loop.visibleSize().width - kFromEdge,
                                                  loop.visibleSize().height - kTitle};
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
        constexpr float kAside = 60;
        const float below = owner.origin.y - kBelowRow - plate.height, above = end.y + kBelowRow;
        const float left = end.x - plate.width;
        corners = {{left, below}, {left, above}, {left - kAside, below}, {left - kAside, above}};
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

pane::Rect placeActions(const Node& owner, const XString& name, const std::vector<Node*>& buttons) {
    constexpr float kGap = 4, kNameHeight = 26;
    std::vector<Node*> shown;
    Size one;
    for (Node* button : buttons) {
        if (!button || !button->parent()) continue;
        shown.push_back(button);
        one.width = std::max(one.width, button->contentSize().width);
        one.height = std::max(one.height, button->contentSize().height);
    }
    if (shown.empty()) return {};
    const Size whole = owner.contentSize();
    const bool isRow = whole.width > 2 * whole.height;
    const size_t columns = isRow ? shown.size() : std::min<size_t>(shown.size(), 2);
    const size_t lines = (shown.size() + columns - 1) / columns;
    const float edge = isRow ? kRowEdge : kPlateEdge;
    const Size plate{float(columns) * (one.width + kGap) - kGap + 2 * edge,
                     float(lines) * one.height + 2 * edge + (isRow ? 0 : kNameHeight)};
    const float scale = shown.front()->parent()->worldTransform().a; // larger on tablets
    for (Node* button : shown) button->setVisible(false);            // it is in nobody's way yet
    const pane::Rect place =
        placeBeside(owner.worldTransform().apply(pane::Rect({}, whole)), plate * scale, isRow);
    const Vec2 at = place.origin;
    for (size_t i = 0; i < shown.size(); ++i) {
        const size_t line = i / columns, inLine = std::min(columns, shown.size() - line * columns);
        const float lineWidth = float(inLine) * (one.width + kGap) - kGap;
        const Vec2 spot{(plate.width - lineWidth + one.width) / 2 +
                            float(i % columns) * (one.width + kGap),
                        edge + (float(lines - line) - 0.5f) * one.height};
        shown[i]->setAnchor({0.5f, 0.5f});
        shown[i]->setPosition(shown[i]->parent()->toLocal(at + spot * scale));
    }
    // The plate is a child of the first button, so that both appear together. That button's own
    // animation may still scale it, so its corner is computed.
    const Vec2 first = shown.front()->parent()->toWorld(shown.front()->position());
    const Size own = shown.front()->contentSize();
    if (Node* behind =
            layPlate(*shown.front(),
                     {(at - first) * (1 / scale) + Vec2{own.width / 2, own.height / 2}, plate})) {
        nameOn(*behind, isRow ? XString() : name);
        Vec2 to = (owner.toWorld({whole.width / 2, whole.height / 2}) - at) * (1 / scale);
        if (to.y < 0 || to.y > plate.height) to.x = std::clamp(to.x, 0.f, plate.width);
        pointFrom(*behind, to);
    }
    popIn(shown);
    return place;
}

static constexpr int kPopsIn = 1; // tag of the motion that shows a button after a delay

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

static constexpr int kMark = 0x9147f, kOverTheCard = 19; // the frame around the player's card
static constexpr float kMarkMargin = 4;

static Node& dialogAround(Node& inner) {
    Node* node = &inner;
    while (node->parent() && !dynamic_cast<pane::Screen*>(node->parent()) &&
           !dynamic_cast<CMainGameLayer*>(node->parent()))
        node = node->parent();
    return *node;
}

bool PlayerActions::open(Node& owner, const XString& name) {
    constexpr int kOverTheDialog = 999;
    const bool wasHere = parent() && owner_ == &owner;
    const pane::Own<PlayerActions> held = this;
    takeOff();
    if (wasHere) return false;
    SecondTap::ignoreNext();
    owner_ = &owner;
    player_ = name;
    dialogAround(owner).addChild(this, kOverTheDialog, tag());
    setAnchor({0, 0});
    setVisible(true);
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->hookEvents(this, kTouchPress | kKeyBack);
    return true;
}

void PlayerActions::openBeside(Node& owner, const XString& name, const Node* lastLine) {
    if (!open(owner, name)) return;
    if (!lastLine) setChooseFrame(owner, true, kMark, kOverTheCard, kMarkMargin);
    std::vector<Node*> buttons;
    for (Node* child : children())
        if (child->visible() && dynamic_cast<pane::MenuItem*>(child)) buttons.push_back(child);
    // The layer takes the place of the plate, so that no press goes through it to another card.
    setPosition({});
    const pane::Rect plate = placeActions(lastLine ? *lastLine : owner, name, buttons);
    const Vec2 way = parent()->toLocal(plate.origin);
    setContentSize(plate.size);
    setPosition(way);
    for (Node* button : buttons) button->setPosition(button->position() - way);
}

void PlayerActions::takeOff() {
    if (owner_) setChooseFrame(*owner_, false, kMark);
    removeFromParent();
}

/** A press on the owner may be the tap that closes the bar, so it is ignored here. */
bool PlayerActions::hearEvent(Vec2 point, unsigned event) {
    const auto within = [&](const Node* node) {
        return node && node->visible() &&
               pane::Rect({}, node->contentSize()).contains(node->toLocal(toWorld(point)));
    };
    const bool stays =
        within(this) || within(owner_.get()) || std::ranges::any_of(children(), within);
    if (event == kKeyBack || !stays) takeOff();
    return event == kKeyBack;
}

void PlayerActions::exit() {
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->unhookEvents(this);
    for (Node* button : children())
        if (button->motionByTag(kPopsIn)) button->setVisible(true); // its animation was interrupted
    CommonLayer::exit();
}

void PlayerActions::btnLook(pane::Object*) {
    takeOff();
    lookAtPlayer(player_);
}

void PlayerActions::btnTalk(pane::Object*) {
    takeOff();
    talkToPlayer(player_);
}

void PlayerActions::btnBefriend(pane::Object*) {
    takeOff();
    befriendPlayer(player_);
}

} // namespace Hollowmere
