#include "host/desktop_activity.h"

#include "Classes/UI/Dialog/Message/ask.h"
#include "Classes/application/game_application.h"
#include "framework/translation.h"
#include "host/account_dialog.h"

namespace host {

using namespace Hollowmere;

void DesktopActivity::ShowLoginDialog(int, int, int) {
    AccountDialog::askForLogin();
}

void DesktopActivity::ShowChangePasswordDialog(int, int, int, const char* account) {
    AccountDialog::askForNewPassword(account);
}

void DesktopActivity::PaymentAuth(const PaymentOrder& order) {
    const XString text =
        PYX::FormatTranslated("支付 %d 元？\n（这里没有支付服务，不会真的扣款）", order.yuan);
    GameApplication* application = GameApplication::shared();
    ask(application, text,
        [application, first = XString(order.first), hundredths = order.yuan * 100] {
            application->PaymentSucceeded(first, hundredths);
        },
        {.title = TR("充值")});
}

void DesktopActivity::PaymentAuthEx(const PaymentOrder& order, const char*) {
    PaymentAuth(order);
}

} // namespace host
