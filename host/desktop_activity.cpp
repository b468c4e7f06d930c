#include "host/desktop_activity.h"

#include "Classes/UI/Dialog/Message/message_layer.h"
#include "Classes/application/game_application.h"
#include "engine/notices.h"
#include "framework/translation.h"
#include "host/account_dialog.h"

namespace host {

using namespace Hollowmere;

void DesktopActivity::ShowLoginDialog(int, int, int) {
    AccountDialog::open(AccountDialog::Purpose::Login);
}

void DesktopActivity::AskForNewAccount() {
    AccountDialog::open(AccountDialog::Purpose::Register);
}

void DesktopActivity::AskForQuickStart() {
    AccountDialog::open(AccountDialog::Purpose::QuickStart);
}

void DesktopActivity::ShowChangePasswordDialog(int, int, int, const char*) {
    AccountDialog::open(AccountDialog::Purpose::ChangePassword);
}

void DesktopActivity::UpdateAppInMarket(const char* address) {
    pane::showMessageBox(PYX::FormatTranslated("新版本在这个网页上：\n%s", address), TR("更  新"));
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
