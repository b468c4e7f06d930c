#include "host/desktop_activity.h"

#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/application/game_application.h"
#include "Classes/application/messages.h"
#include "engine/notices.h"
#include "framework/translation.h"
#include "host/account_dialog.h"
#include "host/known_accounts.h"

namespace host {

using namespace Hollowmere;

static bool isMonthlyCard(std::string_view product) {
    return product.find("month") != product.npos;
}

void DesktopActivity::ShowLoginDialog(int, int, int) {
    if (!AccountDialog::continueWithoutAccount())
        AccountDialog::open(AccountDialog::Purpose::Login);
}

void DesktopActivity::AccountAccepted(const char* account) {
    AccountDialog::accepted();
    KnownAccounts().rememberName(account);
}

void DesktopActivity::AccountBound(const char* account) {
    KnownAccounts().bindQuickAccount(account);
    AccountDialog::bound();
}

void DesktopActivity::AskForNewAccount() {
    AccountDialog::open(AccountDialog::Purpose::Register);
}

void DesktopActivity::AskForQuickStart() {
    AccountDialog::open(AccountDialog::Purpose::QuickStart);
}

void DesktopActivity::ShowChangePasswordDialog(int, int, int, const char* account) {
    const KnownAccounts known;
    if (known.isQuickAccount(account) && known.ownName().IsEmpty())
        tell(TR("这个角色还没有账号，进了游戏在「账号」里设一个"), TR("修改密码"));
    else
        AccountDialog::open(AccountDialog::Purpose::ChangePassword);
}

void DesktopActivity::ShowUserCenter() {
    GameApplication::shared()->customAnimationInterval(); // the game remains visible
    AccountDialog::open(KnownAccounts().ownName().IsEmpty()
                            ? AccountDialog::Purpose::Bind
                            : AccountDialog::Purpose::ChangeOwnPassword);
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
        if (isMonthlyCard(line.productId.view())) {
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
    const bool isCard = isMonthlyCard(ordered_);
    ask(Asker::always(), text,
        [application, number, paying] { application->PaymentSucceeded(number.c_str(), *paying); },
        {.title = isCard ? TR("月卡") : TR("充值"),
         .picture =
             isCard ? "ui/image/function/iap/month.png" : "ui/image/icon/item/gold_ingot.png"});
}

} // namespace host
