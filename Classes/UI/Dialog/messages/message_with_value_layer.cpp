/*
 * Builds the payment question: a message box that also shows a price and how much of that currency
 * the hero owns. Creation runs the base class's init, then sets the button texts, and finally
 * looks up the layout's controls by their tags to fill in the amounts. A control that the layout
 * lacks is skipped.
 */
#include "Classes/UI/Dialog/messages/message_with_value_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/ready_look.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"
#include "engine/loop.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {
enum Tag { kPay = 9003, kCost = 9006, kSwitch = 9007, kOwned = 9008 };
} // namespace

const LayoutNeeds MessageWithValueLayer::kNeeds =
    NeedsOf<MessageWithValueLayer>("ui/config/ui_config_message_with_gold.xml")
        .callback("checkboxCallback", &MessageWithValueLayer::checkboxCallback);

MessageWithValueLayer* MessageWithValueLayer::create(const pyx_singlebyte::XString& text,
                                                     ValueIconShow icon, unsigned amount,
                                                     const char* title) {
    // Checked before the layout is built, so a bad icon yields null and no half-made box.
    if (icon > ValueIcon_Last) {
        PYX::Log("MessageWithValueLayer::create invalid valueIcon[%d]", int(icon));
        return nullptr;
    }
    auto* box = makeFromLayout<MessageWithValueLayer>(pane::Loop::shared().runningScreen());
    if (!box) return nullptr;
    box->init(text, Message_Button1 | Message_Button2, title);
    box->setBtnText(Message_Button1, TR("确定"));
    box->setBtnText(Message_Button2, TR("取消"));
    box->setBtnText(Message_DontAskAgain, TR("同价不再提醒"));
    box->setValueCtlData(icon, amount);
    return box;
}

void MessageWithValueLayer::setValueCtlData(ValueIconShow icon, unsigned amount) {
    auto* cost = NodeUtil::getDeepChildByTag<IconValueCtl>(this, kCost);
    if (cost) cost->initData(icon, amount, 0);
    const auto hero = leadHero();
    // Only icons below Money_Count stand for a currency; for others the box shows the cost alone.
    // The cast below needs both enums to number the currencies alike.
    if (!hero || icon >= int(Money_Count)) return;
    const int owned = hero->get_Currency(MoneyClassify(icon));
    setLblText(kOwned, PYX::FormatTranslated("现有 %s", MoneyConvert(owned).c_str()));
    // Compared in 64 bits, because a plain int against unsigned would turn a debt of -1 into
    // 4294967295 and call it payable. With 50 owned and a cost of 80, this is false.
    const bool payable = owned >= int64_t(amount);
    if (cost && !payable) cost->setStringColor(text_colors::kBadOnPaper);
    showReady(NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, kPay), payable);
}

void MessageWithValueLayer::setSwitchCheckState(bool on) {
    if (auto* checkBox = NodeUtil::getDeepChildByTag<CheckBoxButton>(this, kSwitch))
        checkBox->setChecked(on);
}

void MessageWithValueLayer::hideSwitch() {
    if (auto* checkBox = NodeUtil::getDeepChildByTag<CheckBoxButton>(this, kSwitch))
        checkBox->setVisible(false);
}

// A tap on the switch is only logged here. The choice counts when the box closes, as
// Message_DontAskAgain in its result.
void MessageWithValueLayer::checkboxCallback(pane::Object* sender) {
    if (const auto* checkBox = dynamic_cast<CheckBoxButton*>(sender))
        PYX::Log("check state=[%d]", checkBox->getChecked());
}

} // namespace Hollowmere
