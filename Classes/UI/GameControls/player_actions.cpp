/*
 * Carries out actions with another player, given by name, and runs the small bar that offers them.
 * openBeside puts the bar into the dialog around the owner, marks the owner with a frame and lays
 * out the buttons. From then on a touch event, a move of the owner, closeOpen or one of the
 * buttons leads to takeOff, which removes the frame and the bar. The bar outlives this and can be
 * opened again, so owner_ and player_ keep their last values while it is closed.
 */
#include "Classes/UI/GameControls/player_actions.h"

#include "Classes/UI/Controller/choose_frame.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/actions_plate.h"
#include "Classes/UI/GameControls/chat_line.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/friends_subject.h"
#include "engine/loop.h"
#include "engine/menu.h"
#include "framework/translation.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

using pane::Node;
using pane::Vec2;
using pyx_singlebyte::XString;

void lookAtPlayer(const XString& name) {
    if (CMainGameLayer* display = mainScreen()) display->WaitsForPlayer = WaitingPlayer(display);
    if (!name.IsEmpty()) Request::Player(name);
}

void talkToPlayer(const XString& name) {
    CMainGameLayer* display = mainScreen();
    if (isHeroesName(name))
        refuse(TR("这是我自己"));
    else if (display && !name.IsEmpty())
        display->openPrivateChatDialog(name);
}

/** The entry of a friend, or of somebody on the black list; else null. */
static const SocietyAttribute* findKnown(const XString& name) {
    const auto society = heroSubject<QVSocietySubject>();
    return society ? society->FindSociety(name) : nullptr;
}

bool isFriend(const XString& name) {
    const SocietyAttribute* known = findKnown(name);
    // People on the black list are found as well, so the entry alone doesn't make a friend; the
    // flag decides.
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
    // Friends come first, because findKnown finds them too and would report them as already on the
    // black list.
    if (isFriend(name))
        ask(mainScreen(), PYX::FormatTranslated("要把%s拉黑吗？好友关系也会断。", name.c_str()),
            [name] { Request::AddToBlackList(name); },
            {.title = TR("拉黑好友"), .discards = true, .isBadNews = true});
    else if (findKnown(name))
        refuse(TR("目标已经在黑名单中"));
    else if (!name.IsEmpty())
        Request::AddToBlackList(name);
}

/** The frame around the player's card or message, and the layers for it. */
static constexpr int kMark = 0x9147f, kOverTheCard = 19, kBehindText = -1;
static constexpr float kMarkMargin = 4;

// Climbs to the outermost node below the screen or the main layer. From a row in a list in a
// dialog on the screen it returns the dialog, so the bar isn't inside the list.
static Node& dialogAround(Node& inner) {
    Node* node = &inner;
    while (node->parent() && !dynamic_cast<pane::Screen*>(node->parent()) &&
           !dynamic_cast<CMainGameLayer*>(node->parent()))
        node = node->parent();
    return *node;
}

/** The middle of the owner, which also stays in place while a pressed button grows. */
static Vec2 placeIn(const Node& dialog, const Node& owner) {
    const pane::Size size = owner.contentSize();
    return dialog.toLocal(owner.toWorld({size.width / 2, size.height / 2}));
}

bool PlayerActions::open(Node& owner, const XString& name) {
    constexpr int kOverTheDialog = 999;
    // Has to be read before takeOff, which ends the parent. The parent is part of the test because
    // owner_ still names the last owner after closing; without it, a tap on the same card could
    // not open the bar again.
    const bool wasHere = parent() && owner_ == &owner;
    // Keeps the bar alive between leaving the old dialog and joining the new one.
    const pane::Own<PlayerActions> held = this;
    takeOff();
    if (wasHere) return false;
    SecondTap::rest();
    owner_ = &owner;
    open_ = this;
    player_ = name;
    Node& dialog = dialogAround(owner);
    // Kept in the dialog's coordinates, so update notices a row that moves within the dialog, but
    // a move of the whole dialog changes nothing.
    place_ = placeIn(dialog, owner);
    dialog.addChild(this, kOverTheDialog, tag());
    scheduleUpdate();
    setAnchor({0, 0});
    setVisible(true);
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->hookEvents(this, kTouchPress | kTouchSlide | kKeyBack);
    return true;
}

void PlayerActions::openBeside(Node& owner, const XString& name, const Node* lastLine) {
    if (!open(owner, name)) return;
    // This must follow open, which schedules the update.
    if (lastLine) unscheduleUpdate(); // each new message moves the others
    setChooseFrame(owner, true, kMark, lastLine ? kBehindText : kOverTheCard, kMarkMargin);
    if (Node* frame = lastLine ? owner.childByTag(kMark) : nullptr) {
        // A list cuts off what is wider than its lines.
        const float last = lastLine->position().y - owner.position().y - kMarkMargin;
        // The frame reaches from below the last line to just above the owner. If the last line
        // lies 30 lower and the margin is 4, last is -34; with an owner 20 high the height is 20 +
        // 4 + 34 = 58, so the frame ends at 24.
        frame->setContentSize(
            {owner.contentSize().width, owner.contentSize().height + kMarkMargin - last});
        frame->setPosition({0, last});
    }
    std::vector<Node*> buttons;
    for (Node* child : children())
        if (child->visible() && dynamic_cast<pane::MenuItem*>(child)) buttons.push_back(child);
    // The layer takes the place of the plate, so that no press goes through it to another card.
    setPosition({});
    // The layer is at the dialog's origin while the buttons are placed, so their positions also
    // hold in the dialog. Then the layer moves by way and each button moves back by it: with way
    // at 100, a button at 150 gets 50 and stays where it was.
    const pane::Rect plate = placeActions(lastLine ? *lastLine : owner, name, buttons);
    const Vec2 way = parent()->toLocal(plate.origin);
    setContentSize(plate.size);
    setPosition(way);
    for (Node* button : buttons) button->setPosition(button->position() - way);
}

/** Closes the bar when a list has moved its player away: another one may stand there now. */
void PlayerActions::update(float) {
    constexpr float kStill = 8;
    const pane::Own<PlayerActions> held = this;
    // A vanished owner counts as a move of exactly kStill, which is enough to close the bar.
    // Smaller moves on both axes are tolerated.
    const Vec2 way = owner_ ? placeIn(*parent(), *owner_) - place_ : Vec2{kStill, 0};
    if (std::max(std::abs(way.x), std::abs(way.y)) >= kStill) takeOff();
}

void PlayerActions::closeOpen() {
    if (open_) open_->takeOff();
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
    // The children are tested as well as the bar, since a button may reach beyond the bar's own
    // size.
    const bool stays =
        within(this) || within(owner_.get()) || std::ranges::any_of(children(), within);
    // Only a press can leave the bar open; a slide or the back key closes it even when the point
    // is inside.
    if (event != kTouchPress || !stays) takeOff();
    return event == kKeyBack;
}

void PlayerActions::exit() {
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->unhookEvents(this);
    for (Node* button : children()) endPopIn(*button);
    CommonLayer::exit();
}

void PlayerActions::btnLook(pane::Object*) {
    // The bar goes before the action, which may open a dialog. player_ is read afterwards, which
    // relies on the dialog retaining the bar; the other two buttons do the same.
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
