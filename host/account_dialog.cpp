#include "host/account_dialog.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/Message/tip_info_layer.h"
#include "Classes/application/game_application.h"
#include "engine/clock.h"
#include "engine/loop.h"
#include "framework/translation.h"

#include <cstdlib>
#include <string>

namespace host {

using namespace Hollowmere;

namespace {

constexpr const char* kLayout = "ui/config/desktop_account.xml";
constexpr const char* kService = "desktop";
constexpr unsigned kLongestText = 24;
constexpr int kLoginAnswered = 1, kLoginGivenUp = -1;

GameApplication& application() {
    return *GameApplication::shared();
}

} // namespace

const LayoutNeeds AccountDialog::kNeeds = NeedsOf<AccountDialog>(kLayout)
                                              .part(1, &AccountDialog::title_)
                                              .part(2, &AccountDialog::account_)
                                              .part(3, &AccountDialog::password_)
                                              .part(4, &AccountDialog::register_)
                                              .part(5, &AccountDialog::quick_)
                                              .callback("btnLogin", &AccountDialog::btnLogin)
                                              .callback("btnRegister", &AccountDialog::btnRegister)
                                              .callback("btnQuick", &AccountDialog::btnQuick)
                                              .callback("btnClose", &AccountDialog::btnClose);

AccountDialog* AccountDialog::open() {
    TipInfoLayer::closeTip(); // the dialog is what was waited for
    return UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<AccountDialog>(
        kLayout, pane::Loop::shared().runningScreen());
}

void AccountDialog::askForLogin() {
    open();
}

void AccountDialog::askForNewPassword(const char* account) {
    AccountDialog* dialog = open();
    if (!dialog) return;
    dialog->changesPassword_ = true;
    dialog->title_->setText(TR("修改密码"));
    dialog->account_->setString(account);
    dialog->register_->setVisible(false);
    dialog->quick_->setVisible(false);
}

bool AccountDialog::initAfterCreate() {
    if (!title_ || !account_ || !password_ || !register_ || !quick_) return false;
    password_->inner()->setSecret(true);
    account_->setMaxLength(kLongestText);
    password_->setMaxLength(kLongestText);
    return true;
}

bool AccountDialog::read(const char*& account, const char*& password) {
    if (!account_->hasContentExceptHold() || !password_->hasContentExceptHold()) {
        TipInfoLayer::create(TR("请输入账号和密码"), 3, false);
        return false;
    }
    account = account_->getString();
    password = password_->getString();
    return true;
}

void AccountDialog::btnLogin(pane::Object*) {
    const char *account, *password;
    if (!read(account, password)) return;
    removeFromParent(); // stays whole until the frame ends
    if (changesPassword_)
        application().changePasswordOutGame(password);
    else
        application().LoginThirdAuth(kLoginAnswered, password, account, kService);
}

void AccountDialog::btnRegister(pane::Object*) {
    const char *account, *password;
    if (!read(account, password)) return;
    removeFromParent();
    application().createNewAccount(account, password);
}

void AccountDialog::btnQuick(pane::Object*) {
    removeFromParent();
    // The game server makes such an account with its first login.
    const std::string account =
        "quick-" + std::to_string(pane::Clock::seconds()) + std::to_string(lrand48() % 1000);
    const std::string password = std::to_string(lrand48());
    application().LoginThirdAuth(kLoginAnswered, password.c_str(), account.c_str(), kService);
}

void AccountDialog::btnClose(pane::Object*) {
    removeFromParent();
    if (!changesPassword_) application().LoginThirdAuth(kLoginGivenUp, "", "", kService);
}

} // namespace host
