/*
 * Lets one player card be selected in a full-screen dialog and shows the action buttons of the
 * derived class beside it. `choosePlayer` keeps the name and the card, frames the card, places the
 * buttons and lays a shield over the dialog. `CancelSelect` undoes all of this; the button
 * callbacks, the back key, `exit` and a click on the shield lead to it.
 */
#include "Classes/UI/GameControls/player_menu_layer.h"

#include "Classes/UI/Controller/choose_frame.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/GameControls/actions_plate.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "engine/touch.h"
#include "framework/delegate.h"

#include <functional>

namespace Hollowmere {

using pyx_singlebyte::XString;

const LayoutNeeds PlayerMenuLayer::kPlayerMenu =
    NeedsOf<PlayerMenuLayer>("")
        .callback("btnInfo", &PlayerMenuLayer::btnInfo)
        .callback("btnChat", &PlayerMenuLayer::btnChat)
        .callback("btnAddFriend", &PlayerMenuLayer::btnAddFriend);

namespace {

constexpr int kMark = 0x9147f; // tag of the frame around the card

/** Takes all touches beside the open buttons, except those on other cards. Only a click closes
 *  them: the dispatcher ignores the second one of a double tap. */
class Shield : public pane::Node {
public:
    static Shield* create() { return pane::pooled<Shield>(); }

    unsigned qkOnNativeTouchEvent(pane::Vec2, unsigned event, pane::Touch* touch) override {
        // Only the press is declined, which leaves it to the card below.
        if (event == kTouchPress && touch && letsPass(touch->location())) return 0;
        if (event & kTouchClick && closes) closes();
        return event;
    }

    PYX::Delegate<void()> closes;
    std::function<bool(pane::Vec2 world)> letsPass;
};

} // namespace

void PlayerMenuLayer::choosePlayer(const XString& name, pane::Node& card) {
    constexpr int kOverTheCards = 19; // the buttons are above
    // Ends an earlier selection, whose frame and shield would otherwise remain.
    CancelSelect();
    chosen_ = name;
    card_ = &card;
    setChooseFrame(card, true, kMark, kOverTheCards, 4);
    const auto buttons = menuButtons();
    plate_ = placeActions(card, name, {buttons.begin(), buttons.end()});
    auto* shield = Shield::create();
    shield->setContentSize(contentSize());
    shield->setTouchFlags(kTouchReachable | kTouchPress | kTouchClick | kTouchSlide | kTouchDrag);
    shield->closes = {this, &PlayerMenuLayer::CancelSelect};
    shield->letsPass = [this](pane::Vec2 world) {
        // The buttons may lie over other cards, so a touch on their plate doesn't pass even if
        // there is a card underneath.
        return !plate_.contains(world) && isOnOtherCard(world);
    };
    addChild(shield, kOverTheCards);
    shield_ = shield;
}

bool PlayerMenuLayer::isOnOtherCard(pane::Vec2 world) const {
    for (const CommonGrid* grid : cardGrids()) {
        if (!grid || !grid->visible()) continue;
        // The bounding boxes of the cards are compared in the coordinates of their grid, while the
        // touch comes in those of the screen. The chosen card is left out below, so a tap on it
        // closes the buttons.
        const pane::Vec2 point = grid->toLocal(world);
        for (const pane::Node* card : grid->units())
            if (card != card_.get() && card->visible() && card->boundingBox().contains(point))
                return true;
    }
    return false;
}

void PlayerMenuLayer::CancelSelect() {
    chosen_.Empty();
    if (card_) setChooseFrame(*card_, false, kMark);
    card_ = nullptr;
    if (shield_) {
        // The click that ends the selection comes from the shield's own handler, which still has
        // to return after the shield is removed.
        shield_->keepForThisFrame();
        shield_->removeFromParent();
    }
    for (pane::Node* button : menuButtons()) {
        if (!button) continue;
        button->stopAllMotions(); // its appearing animation may still be running
        button->setVisible(false);
    }
}

void PlayerMenuLayer::keyBack() {
    if (card_)
        CancelSelect();
    else
        CommonFullScreenFuncLayer::keyBack();
}

void PlayerMenuLayer::exit() {
    CancelSelect();
    CommonFullScreenFuncLayer::exit();
}

void PlayerMenuLayer::btnInfo(pane::Object*) {
    // The name has to be used first, because `CancelSelect` empties it. The same order holds in
    // the two callbacks below.
    lookAtPlayer(chosen_);
    CancelSelect();
}

void PlayerMenuLayer::btnChat(pane::Object*) {
    talkToPlayer(chosen_);
    CancelSelect();
}

void PlayerMenuLayer::btnAddFriend(pane::Object*) {
    befriendPlayer(chosen_);
    CancelSelect();
}

} // namespace Hollowmere
