/*
 * Sends a typed or pasted gift code to the server and waits for the result. Confirm opens the gift
 * box and starts a check on each frame; closeWhenGiven closes the dialog as soon as the box is
 * filling, while endAnswer tells the box that the wait is over. The box belongs to the main layer,
 * which is fetched anew each time because it may be missing.
 */
#include "Classes/UI/Dialog/settings/redeem_code_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/application/later.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/unit/hero_unit.h"
#include "engine/device.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds RedeemCodeLayer::kNeeds =
    NeedsOf<RedeemCodeLayer>("ui/config/ui_config_redeemcode.xml")
        .part(27001, &RedeemCodeLayer::code_)
        .part(27002, &RedeemCodeLayer::confirm_)
        .callback("Confirm", &RedeemCodeLayer::Confirm)
        .callback("Paste", &RedeemCodeLayer::Paste)
        .callback("btnClose", &RedeemCodeLayer::btnCloseCallback);

void RedeemCodeLayer::btnCloseCallback(pane::Object* sender) {
    // The weak copy lives on the stack, so nothing after the base call reads a member, even if
    // closing destroys this layer.
    const pane::Weak<CTextField> code = code_;
    CommonFullScreenFuncLayer::btnCloseCallback(sender);
    if (code) code->setString("");
}

void RedeemCodeLayer::Confirm(pane::Object*) {
    constexpr float kPause = 2; // seconds in which a second press is ignored
    const auto hero = leadHero();
    if (!hero || !code_) return;
    const pyx_singlebyte::XString text = code_->typedText();
    if (text.IsEmpty()) {
        refuse(TR("请输入兑换码"));
        return;
    }
    // If the code could not be submitted, no box opens and the button stays enabled for another
    // try.
    if (!hero->SubmitRedeemCode(text) || !confirm_) return;
    if (CMainGameFuncLayer* layer = CMainGameFuncLayer::shared()) {
        layer->box().open({.title = TR("兑换成功"), .picture = "ui/image/icon/item/chest4.png"});
        // Polls until the box is filling; closeWhenGiven removes itself then.
        schedule(&RedeemCodeLayer::closeWhenGiven);
        awaitAnswerOrRefusal(*this, {this, &RedeemCodeLayer::endAnswer});
    }
    confirm_->setEnabled(false);
    // Captures the weak pointer instead of this, since the dialog may close within the two
    // seconds.
    callLater(kPause, [confirm = confirm_] {
        if (confirm) confirm->setEnabled(true);
    });
}

void RedeemCodeLayer::closeWhenGiven(float) {
    CMainGameFuncLayer* layer = CMainGameFuncLayer::shared();
    if (!layer || !layer->box().isFilling()) return;
    // Unscheduled before closing, so that the dialog is closed once and no member is needed
    // afterwards.
    unschedule(&RedeemCodeLayer::closeWhenGiven);
    btnCloseCallback(this);
}

void RedeemCodeLayer::endAnswer() {
    if (CMainGameFuncLayer* layer = CMainGameFuncLayer::shared()) layer->box().endAnswer();
}

void RedeemCodeLayer::Paste(pane::Object*) {
    const pyx_singlebyte::XString copied = DeviceUtil::getClipboardText();
    // An empty clipboard leaves the typed text as it is.
    if (code_ && !copied.IsEmpty()) code_->setString(copied);
}

} // namespace Hollowmere
