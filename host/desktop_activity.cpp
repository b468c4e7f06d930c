#include "host/desktop_activity.h"

#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/application/game_application.h"
#include "Classes/application/messages.h"
#include "Classes/rules/recharge_rules.h"
#include "engine/notices.h"
#include "framework/translation.h"

namespace host {

using namespace Hollowmere;

bool DesktopActivity::AskForNewPassword() {
    login_.changePassword();
    return true;
}

void DesktopActivity::ShowUserCenter() {
    GameApplication::shared()->customAnimationInterval(); // the game remains visible
    login_.manageAccount();
}

void DesktopActivity::UpdateAppInMarket(const char* address) {
    pane::showMessageBox(PYX::FormatTranslated("新版本在这个网页上：\n%s", address), TR("更  新"));
}

/** Called by the page of the monthly card, which the game server sells like other goods. */
void DesktopActivity::StartPurchase() {
    GameApplication& application = *GameApplication::shared();
    const PurchaseInterface* goods = application.get_AuthPurchase();
    IAPSaleAttribute line;
    for (unsigned i = 0; goods && goods->getGoods(i, line); ++i)
        if (IsMonthlyCard(line.productId.view())) {
            goods->buyGoods(i);
            return;
        }
    application.onRechargeCallback(nullptr);
}

void DesktopActivity::PaymentAuth(const PaymentOrder& order) {
    PaymentAuthEx(order, "");
}

void DesktopActivity::PaymentAuthEx(const PaymentOrder& order, const char* product) {
    GameApplication* application = GameApplication::shared();
    const std::string number = order.first ? order.first : "";
    const int hundredths = order.yuan * 100;
    // Without a number there is no order yet. The game server creates it and calls this again.
    if (number.empty()) {
        if (application->beginOrder(hundredths, product)) ordered_ = product;
        return;
    }
    // A second tap has created a second order, which the player does not want to pay.
    if (!paying_.expired()) return;
    const auto paying = std::make_shared<int>(hundredths);
    paying_ = paying;
    const XString text =
        PYX::FormatTranslated("支付 %d 元？\n（这里没有支付服务，不会真的扣款）", order.yuan);
    const bool isCard = IsMonthlyCard(ordered_);
    ask(Asker::always(), text,
        [application, number, paying] { application->PaymentSucceeded(number.c_str(), *paying); },
        {.title = isCard ? TR("月卡") : TR("充值"),
         .picture =
             isCard ? "ui/image/function/iap/month.png" : "ui/image/icon/item/gold_ingot.png"});
}

} // namespace host
