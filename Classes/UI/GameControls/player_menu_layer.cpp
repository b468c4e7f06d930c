#include "Classes/UI/GameControls/player_menu_layer.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "engine/loop.h"

#include <algorithm>

namespace Hollowmere {

using pyx_singlebyte::XString;

const LayoutNeeds PlayerMenuLayer::kPlayerMenu =
    NeedsOf<PlayerMenuLayer>("")
        .callback("btnInfo", &PlayerMenuLayer::btnInfo)
        .callback("btnChat", &PlayerMenuLayer::btnChat)
        .callback("btnAddFriend", &PlayerMenuLayer::btnAddFriend);

void PlayerMenuLayer::choosePlayer(const XString& name, const pane::Node& card) {
    CancelSelect();
    chosen_ = name;
    placeActions(card, name, menuButtons());
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->hookEvents(this, kTouchPress);
}

void PlayerMenuLayer::CancelSelect() {
    chosen_.Empty();
    for (pane::Node* button : menuButtons()) {
        if (!button) continue;
        button->stopAllMotions(); // its appearing animation may still be running
        button->setVisible(false);
    }
    if (auto* dispatcher = pane::Loop::shared().getNativeTouchDispatcher())
        dispatcher->unhookEvents(this);
}

/** Presses on the buttons must not end the selection. */
bool PlayerMenuLayer::hearEvent(pane::Vec2 point, unsigned event) {
    const auto buttons = menuButtons();
    const bool onButton = std::ranges::any_of(buttons, [&](const pane::Node* button) {
        return button && button->visible() && Covers(button, toWorld(point));
    });
    if (event & kTouchPress && !onButton) CancelSelect();
    return false;
}

void PlayerMenuLayer::exit() {
    CancelSelect();
    CommonFullScreenFuncLayer::exit();
}

void PlayerMenuLayer::btnInfo(pane::Object*) {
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
