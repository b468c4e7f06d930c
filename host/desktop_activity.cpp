#include "host/desktop_activity.h"

#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/application/game_application.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "engine/notices.h"
#include "framework/translation.h"
#include "host/account_dialog.h"
#include "host/known_accounts.h"

namespace host {

using namespace Hollowmere;

namespace {

using Purpose = AccountDialog::Purpose;

const XString& playingAccount() {
    return GameLogin::shared()->get_AccountName();
}

bool isMonthlyCard(std::string_view product) {
    return product.find("month") != product.npos;
}

/** Who plays without an account would look for his hero in vain in another one. */
XString hasNoAccount(const KnownAccounts& known) {
    const XString hero = known.quickHero();
    return hero.IsEmpty() ? XString(TR("这个角色还没有账号，进了游戏在「账号」里设一个"))
                          : PYX::FormatTranslated("「%s」还没有账号，进了游戏在「账号」里设一个",
                                                  hero.c_str());
}

} // namespace

// The ways into the game. Each of them offers the hero first who has played on this device.

void DesktopActivity::ShowLoginDialog(int, int, int) {
    const KnownAccounts known;
    const XString& tried = AccountDialog::triedAccount();
    if (!tried.IsEmpty())
        AccountDialog::open(Purpose::Login, tried);
    else if (known.entersAtOnce())
        AccountDialog::startAtOnce();
    else
        AccountDialog::open(Purpose::Login, known.ownName());
}

void DesktopActivity::AskForQuickStart() {
    AccountDialog::open(Purpose::QuickStart, KnownAccounts().ownName());
}

void DesktopActivity::AskForNewAccount() {
    const KnownAccounts known;
    const auto open = [] { AccountDialog::open(Purpose::Register); };
    if (!known.hasQuickHero() || !known.boundName().IsEmpty()) return open();
    ask(Asker::always(), hasNoAccount(known), AccountDialog::startAtOnce,
        {.yes = TR("进入游戏"), .no = TR("用别的账号"), .title = TR("注册账号"), .onNo = open});
}

void DesktopActivity::ShowChangePasswordDialog(int, int, int, const char* account) {
    const KnownAccounts known;
    const XString bound = known.isQuickAccount(account) ? known.boundName() : XString();
    // The account of the last login may have been created by mistake.
    const XString own = bound.IsEmpty() ? known.ownName() : bound;
    if (own.IsEmpty())
        tell(hasNoAccount(known), TR("修改密码"));
    else
        AccountDialog::open(Purpose::ChangePassword, own);
}

void DesktopActivity::ShowUserCenter() {
    GameApplication::shared()->customAnimationInterval(); // the game remains visible
    const XString own = KnownAccounts().ownNameOf(playingAccount());
    AccountDialog::open(own.IsEmpty() ? Purpose::Bind : Purpose::ChangeOwnPassword, own);
}

// What the device learns about its accounts

void DesktopActivity::LoginRefused() {
    AccountDialog::refused();
}

/** After each login. The return after a lost connection is none: the account may have got its name
 *  since then, but the device still enters without asking for it. */
void DesktopActivity::rememberPlayer(const char* hero) {
    AccountDialog::accepted();
    if (!playingAccount().IsEmpty() && !MainGameScene::ComesBack())
        KnownAccounts().remember(playingAccount(), hero);
}

void DesktopActivity::AccountBound(const char* account) {
    KnownAccounts().bindQuickAccount(account);
    AccountDialog::bound();
}

/** The account to which a login has led. The answer to a binding may have been lost. */
void DesktopActivity::UpdateToken(const char* account, const char*) {
    KnownAccounts known;
    if (known.isQuickAccount(playingAccount()))
        known.bindQuickAccount(known.isQuickAccount(account) ? "" : account);
}

XString DesktopActivity::KnownAccount() {
    KnownAccounts known;
    const bool isQuick = known.ownName().IsEmpty() && known.hasQuickHero();
    return isQuick ? known.quickAccount().name : known.ownName();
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
