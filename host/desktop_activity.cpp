#include "host/desktop_activity.h"

#include "Classes/UI/Dialog/Message/message_layer.h"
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
    MessageLayer* box = MessageLayer::create(text, kMessageButton1 | kMessageButton2, TR("充值"));
    if (!box) return;
    const XString first = order.first;
    box->m_closeDelegate = [first, hundredths = order.yuan * 100](unsigned result) {
        if (result & kMessageButton1)
            GameApplication::shared()->PaymentSucceeded(first, hundredths);
    };
}

void DesktopActivity::PaymentAuthEx(const PaymentOrder& order, const char*) {
    PaymentAuth(order);
}

} // namespace host
