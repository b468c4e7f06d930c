/*
 * Closes a dialog on the back key and draws its entrance. `come` replaces the entrance and
 * schedules `goOnComing`, which advances it until it is over, while `visit` draws the layer
 * through it at the parent's size.
 */
#include "Classes/UI/Controller/common_layer.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"

namespace Hollowmere {

CommonLayer::CommonLayer() {
    setTouchFlags(kTouchReachable | kTouchChildren);
}

void CommonLayer::keyBack() {
    // Keeps the layer alive through the call, because closing may drop the last other reference to
    // it.
    const pane::Own<CommonLayer> held = this;
    const MenuCallback close = getMenuSelectorFunc("btnClose");
    const GameDialogs* application = GameDialogs::shared();
    CMainGameLayer* stack = application ? application->get_MainGameLayer() : nullptr;
    if (close)
        (this->*close)(this);
    else if (stack && parent() == stack)
        stack->popTopmostUI(this);
    else
        removeFromParent();
}

unsigned CommonLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) {
    if (event == kKeyBack) keyBack();
    if (event == kKeyMenu) keyMenu();
    return ColorSheet::qkOnNativeTouchEvent(point, event, touch);
}

void CommonLayer::come(const Entrance& entrance) {
    entrance_ = entrance;
    schedule(&CommonLayer::goOnComing);
}

void CommonLayer::goOnComing(float seconds) {
    entrance_.goOn(seconds);
    if (entrance_.isOver()) unschedule(&CommonLayer::goOnComing);
}

void CommonLayer::visit() {
    // Without a parent there is no size for the entrance to work with.
    if (entrance_.isOver() || !parent()) return ColorSheet::visit();
    entrance_.draw(parent()->contentSize(), [this] { ColorSheet::visit(); });
}

} // namespace Hollowmere
