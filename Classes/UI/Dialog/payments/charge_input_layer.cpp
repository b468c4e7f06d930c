/*
 * Turns a typed or wheel-chosen amount of yuan into a preview of ingots and, once confirmed, into
 * a payment request. A choice on the wheel is written into the field, and the preview is then
 * computed from the field alone, so both ways of input meet there. The charge button reads the
 * same amount, asks for confirmation and passes it to Activity.
 */
#include "Classes/UI/Dialog/payments/charge_input_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/wheel_scroll.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/application/activity.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/recharge_rules.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>
#include <charconv>
#include <cstring>

namespace Hollowmere {

namespace {

/** The number at the start of a text: 0 for none, for a sign, and for too large an amount. */
int amountOf(const char* text) {
    // The check of the first character also turns away an empty text and a minus sign, which
    // from_chars would accept for an int. Text after the digits is ignored: "30元" gives 30, while
    // "10000001" is above kMostYuan and gives 0, as does a number too long for an int.
    int amount = 0;
    if (*text < '0' || *text > '9') return 0;
    const auto [end, error] = std::from_chars(text, text + strlen(text), amount);
    return error == std::errc() && amount <= ChargeInputLayer::kMostYuan ? amount : 0;
}

} // namespace

const LayoutNeeds ChargeInputLayer::kNeeds =
    NeedsOf<ChargeInputLayer>("ui/config/ui_config_charge_input.xml")
        .part(25001, &ChargeInputLayer::field_)
        .part(25002, &ChargeInputLayer::wheel_)
        .part(25003, &ChargeInputLayer::ingots_)
        .part(25004, &ChargeInputLayer::returned_)
        .part(25005, &ChargeInputLayer::firstExtra_)
        .part(25006, &ChargeInputLayer::returns_)
        .part(25007, &ChargeInputLayer::firstMark_)
        .callback("Charge", &ChargeInputLayer::btnChargeCallback)
        .callback("btnClose", &ChargeInputLayer::btnCloseCallback);

bool ChargeInputLayer::initAfterCreate() {
    // Each part of the layout may be absent, so every use is guarded and the dialog still opens
    // without it.
    if (wheel_) {
        wheel_->SetChoose(0);
        wheel_->setListener({this, &ChargeInputLayer::onWheelBtnChoosedCallback});
    }
    if (field_) field_->setDelegate(this);
    if (!theAtt.ChargeReturns.empty())
        returnsFormat_.fill(returns_.get(), theAtt.ChargeReturns.front().Returned);
    if (const auto hero = leadHero())
        ofValues_ =
            hero->SingleValueChanged.subscribe({this, &ChargeInputLayer::onSingleValueChanged});
    // Called by hand so that the field and the preview start with the wheel's first choice. With
    // no wheel it returns at once.
    onWheelBtnChoosedCallback(wheel_.get());
    // Only one tag is logged: if both parts are absent, it is that of the field.
    if (!wheel_ || !field_)
        PYX::Log("ChargeInputLayer::initAfterCreate faild : cannot find node by tag[%d]",
                 field_ ? 25002 : 25001);
    return true;
}

void ChargeInputLayer::onTextTooLong() {
    refuse(TR("你输入的金额太大啦！"));
}

// The total decides whether the next charge counts as the first, so the preview has to follow it.
void ChargeInputLayer::onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent) {
    if (kind == SingleValue_TotalGold) updateAwardGold();
}

int ChargeInputLayer::typedAmount() const {
    return field_ ? amountOf(field_->typedText()) : 0;
}

// Only a unit that is a text label has an amount; anything else gives 0, which callers take as no
// choice.
int ChargeInputLayer::chosenAmount() const {
    const auto* label =
        wheel_ ? dynamic_cast<CTTFLabel*>(wheel_->GetUnit(wheel_->getChoose())) : nullptr;
    return label ? amountOf(label->text().c_str()) : 0;
}

void ChargeInputLayer::onWheelBtnChoosedCallback(pane::Node* wheel) {
    if (!wheel) return;
    SecondTap::rest(); // soon another amount is below the finger
    const int chosen = chosenAmount();
    // A wheel unit without an amount leaves the typed one in place, but rewritten as a bare
    // number: "50元" becomes "50", and unreadable text becomes "0".
    if (field_) field_->setString(std::to_string(chosen ? chosen : typedAmount()).c_str());
    updateAwardGold();
}

void ChargeInputLayer::updateAwardGold() {
    const int ingots = typedAmount() * kIngotsForYuan;
    const auto hero = leadHero();
    // Without a hero the charge is not treated as a first one, so the extra and its mark stay
    // hidden.
    const bool isFirst = hero && hero->get_SingleValue(SingleValue_TotalGold) == 0;
    const auto show = [](IconValueCtl* icon, int amount) {
        if (icon) icon->setValue(amount);
    };
    show(ingots_.get(), ingots);
    // For an amount of 0 the table of returns is not asked at all.
    show(returned_.get(), ingots ? _ChargeReturnGold(unsigned(ingots)).Returned : 0);
    // The first charge brings as many extra ingots as it buys. Otherwise the icon is hidden below,
    // so its old number does not matter.
    if (isFirst) show(firstExtra_.get(), ingots);
    if (firstExtra_) firstExtra_->setVisible(isFirst);
    if (firstMark_) firstMark_->setVisible(isFirst);
}

void ChargeInputLayer::btnChargeCallback(pane::Object*) {
    // The wheel decides only in a layout without a field; otherwise it has already written its
    // choice there.
    const int yuan = field_ ? typedAmount() : chosenAmount();
    if (yuan == 0) {
        refuse(TR("请输入或在下方选择充值金额"));
        return;
    }
    // The amount is captured by value, so the sum paid is the one named in the question, whatever
    // the field holds by then.
    ask(this, PYX::FormatTranslated("确定要充值%d元人民币吗？", yuan),
        [this, yuan] { onComfirmCallBack(yuan); },
        {.yes = TR("确  定"),
         .title = TR("确认充值"),
         .picture = "ui/image/icon/item/gold_ingot.png"});
}

// Runs only after the player agrees, so the hero is looked up again. Without one, nothing is paid
// and the dialog stays open.
void ChargeInputLayer::onComfirmCallBack(int yuan) {
    const auto hero = leadHero();
    if (!hero) return;
    Activity::shared().PaymentAuth({.hero = hero->get_Name(),
                                    .account = GameLogin::shared()->get_PlatformAccountKey(),
                                    .yuan = yuan,
                                    .first = "",
                                    .second = "",
                                    .third = ""});
    GameDialogs::shared()->popTopmostUI(this);
}

} // namespace Hollowmere
