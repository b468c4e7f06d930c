#include "Classes/UI/GameControls/player_actions.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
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

void befriendPlayer(const XString& name) {
    const auto society = heroSubject<QVSocietySubject>();
    const SocietyAttribute* known = society ? society->FindSociety(name) : nullptr;
    if (known && known->flags & SocietyAttribute::kFriend)
        refuse(TR("目标已经在好友列表中"));
    else if (society && society->GetFriendsCount() >= QVSocietySubject::kMostFriends)
        refuse(TR("好友数已达到上限"));
    else if (!name.IsEmpty())
        Request::AddFriend(name);
}

void blockPlayer(const XString& name) {
    if (!name.IsEmpty()) Request::AddToBlackList(name);
}

static constexpr float kPlateEdge = 10; // around the buttons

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

pane::Rect placeActions(const Node& card, const XString& name,
                        const std::array<Node*, 4>& buttons) {
    constexpr float kGap = 4, kFromEdge = 20, kNameHeight = 30, kBelowTheCard = 16;
    std::vector<Node*> shown;
    Size one;
    for (Node* button : buttons) {
        if (!button || !button->parent()) continue;
        shown.push_back(button);
        one.width = std::max(one.width, button->contentSize().width);
        one.height = std::max(one.height, button->contentSize().height);
    }
    if (shown.empty()) return {};
    const Size whole = card.contentSize();
    const bool row = whole.height < 2 * one.height;
    const size_t columns = row ? shown.size() : std::min<size_t>(shown.size(), 2);
    const size_t lines = (shown.size() + columns - 1) / columns;
    const float width = float(columns) * (one.width + kGap) - kGap;
    const float height = float(lines) * one.height;
    const Size plate{width + 2 * kPlateEdge, height + kPlateEdge + (row ? 0 : kNameHeight)};

    const pane::Loop& loop = pane::Loop::shared();
    const Vec2 origin = loop.visibleOrigin(),
               middle = card.toWorld({whole.width / 2, whole.height / 2});
    const Vec2 end = origin + Vec2{loop.visibleSize().width, loop.visibleSize().height};
    // The plate lies on the lower part of its own card, so that it can't be taken for a
    // neighbour's. A low card would be hidden by it: there it stands beside, towards the middle of
    // the screen.
    const float aside = (whole.width + plate.width) / 2;
    const Vec2 at{row ? middle.x + (middle.x < (origin.x + end.x) / 2 ? aside : -aside) : middle.x,
                  row ? middle.y : card.toWorld({0, -kBelowTheCard}).y + plate.height / 2};
    const auto within = [](float from, float size, float first, float last) {
        return std::clamp(from, first, std::max(last - size, first));
    };
    const float x =
        within(at.x - plate.width / 2, plate.width, origin.x + kFromEdge, end.x - kFromEdge);
    const float y = within(at.y - plate.height / 2, plate.height, origin.y, end.y);
    for (size_t i = 0; i < shown.size(); ++i) {
        const size_t line = i / columns, inLine = std::min(columns, shown.size() - line * columns);
        const float lineWidth = float(inLine) * (one.width + kGap) - kGap;
        const Vec2 spot{x + (plate.width - lineWidth + one.width) / 2 +
                            float(i % columns) * (one.width + kGap),
                        y + kPlateEdge / 2 + (float(lines - line) - 0.5f) * one.height};
        shown[i]->setAnchor({0.5f, 0.5f});
        shown[i]->setPosition(shown[i]->parent()->toLocal(spot));
    }
    // The plate is a child of the first button, so that both appear together. That button's own
    // animation may still scale it, so its corner is computed.
    const Vec2 first = shown.front()->parent()->toWorld(shown.front()->position());
    const Size own = shown.front()->contentSize();
    if (Node* behind = layPlate(*shown.front(),
                                {Vec2{x, y} - first + Vec2{own.width / 2, own.height / 2}, plate}))
        nameOn(*behind, row ? XString() : name);
    popIn(shown);
    return {Vec2{x, y}, plate};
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
    SetText(name_, name);
    dialogAround(owner).addChild(this, kOverTheDialog, tag());
    setAnchor({0, 0});
    setVisible(true);
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->hookEvents(this, kTouchPress | kKeyBack);
    return true;
}

void PlayerActions::toggleOn(Node& row, const XString& name, float x) {
    if (!open(row, name)) return;
    constexpr float kGap = 10;
    const Vec2 foot = parent()->toLocal(row.toWorld({x, 0}));
    const float below = foot.y - kGap - contentSize().height;
    const float above = parent()->toLocal(row.toWorld({x, row.contentSize().height})).y + kGap;
    setPosition({foot.x, below < 0 ? above : below});
    std::vector<Node*> buttons;
    for (Node* child : children())
        if (child->visible() && dynamic_cast<pane::MenuItem*>(child)) buttons.push_back(child);
    popIn(buttons);
}

void PlayerActions::openOver(Node& head, const XString& name, const std::array<Node*, 4>& buttons) {
    if (!open(head, name)) return;
    // The layer takes the place of the plate, so that no press goes through it to another card.
    setPosition({});
    const pane::Rect plate = placeActions(head, name, buttons);
    const Vec2 way = parent()->toLocal(plate.origin);
    setContentSize(plate.size);
    setPosition(way);
    for (Node* button : buttons)
        if (button) button->setPosition(button->position() - way);
}

void PlayerActions::takeOff() {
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
