#include "Classes/UI/GameControls/player_actions.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/friends_subject.h"
#include "engine/loop.h"
#include "engine/menu.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/nine_patch.h"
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

static constexpr float kPlateEdge = 10; // around the buttons of a row

/** Puts one plate behind all buttons. The first one is its parent, so that both appear together. */
static void layPlate(Node& first, Size size) {
    constexpr int kPlate = 0x9147e;
    auto* plate = dynamic_cast<pane::NinePatch*>(first.childByTag(kPlate));
    if (!plate) {
        plate = pane::NinePatch::create("ui/image/common/panel/tip.png", {}, {{30, 28}, {36, 16}});
        if (!plate) return;
        plate->setAnchor({0, 0});
        first.addChild(plate, -1, kPlate);
    }
    const Size one = first.contentSize();
    plate->setContentSize(size);
    plate->setPosition({-kPlateEdge, (one.height - size.height) / 2});
}

void putInRow(const Node& picture, const std::array<Node*, 4>& buttons) {
    constexpr float kGap = 4, kFromEdge = 20;
    std::vector<Node*> shown;
    float width = -kGap, height = 0;
    for (Node* button : buttons) {
        if (!button || !button->parent()) continue;
        shown.push_back(button);
        width += button->contentSize().width + kGap;
        height = std::max(height, button->contentSize().height);
    }
    if (shown.empty()) return;
    const Size whole = picture.contentSize();
    const float edge = pane::Loop::shared().visibleOrigin().x + kFromEdge;
    const float screen = pane::Loop::shared().windowSize().width;
    const Vec2 middle = picture.toWorld({whole.width / 2, whole.height / 2});
    // It stands in front of a figure, but beside a flat row, whose text stays readable.
    const float aside = whole.height < height ? (whole.width + width) / 2 + kPlateEdge : 0;
    const float centre = middle.x + (middle.x < screen / 2 ? aside : -aside);
    float x = std::clamp(centre - width / 2, edge, std::max(screen - edge - width, edge));
    for (Node* button : shown) {
        const float own = button->contentSize().width;
        button->setAnchor({0.5f, 0.5f});
        button->setPosition(button->parent()->toLocal({x + own / 2, middle.y}));
        x += own + kGap;
    }
    layPlate(*shown.front(), {width + 2 * kPlateEdge, height + kPlateEdge});
    popIn(shown);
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
    const Vec2 beside = parent()->toLocal(row.toWorld({x, row.contentSize().height / 2}));
    const float room = parent()->contentSize().height - contentSize().height;
    setPosition(
        {beside.x, std::clamp(beside.y - contentSize().height / 2, 0.f, std::max(room, 0.f))});
    std::vector<Node*> buttons;
    for (Node* child : children())
        if (child->visible() && dynamic_cast<pane::MenuItem*>(child)) buttons.push_back(child);
    popIn(buttons);
}

void PlayerActions::openOver(Node& head, const XString& name, const std::array<Node*, 4>& buttons) {
    if (!open(head, name)) return;
    const Size face = head.contentSize(), size = contentSize();
    const Vec2 middle = parent()->toLocal(head.toWorld({face.width / 2, face.height / 2}));
    setPosition(middle - Vec2{size.width / 2, size.height / 2});
    putInRow(head, buttons);
}

void PlayerActions::takeOff() {
    removeFromParent();
}

/** A press on the owner may be the tap that closes the bar, so it is ignored here. */
bool PlayerActions::hearEvent(Vec2 point, unsigned event) {
    const auto within = [&](const Node& node) {
        return pane::Rect({}, node.contentSize()).contains(node.toLocal(toWorld(point)));
    };
    if (event == kKeyBack || !(within(*this) || (owner_ && within(*owner_)))) takeOff();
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
