#include "host/account_dialog.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/game_application.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/purchase.h"
#include "engine/loop.h"
#include "engine/notices.h"
#include "engine/sprite.h"
#include "engine/texture.h"
#include "framework/translation.h"
#include "host/keys.h"
#include "host/known_accounts.h"

#include <algorithm>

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

void raise(pane::Node* part, float way) {
    part->setPosition(part->position() + pane::Vec2{0, way});
}

} // namespace

const LayoutNeeds AccountDialog::kNeeds = NeedsOf<AccountDialog>(kLayout)
                                              .part(1, &AccountDialog::title_)
                                              .part(2, &AccountDialog::account_)
                                              .part(3, &AccountDialog::password_)
                                              .part(4, &AccountDialog::newPassword_)
                                              .part(5, &AccountDialog::passwordName_)
                                              .part(6, &AccountDialog::note_)
                                              .part(10, &AccountDialog::form_)
                                              .part(11, &AccountDialog::newPasswordRow_)
                                              .part(12, &AccountDialog::promise_)
                                              .part(13, &AccountDialog::sheet_)
                                              .part(14, &AccountDialog::speaker_)
                                              .part(20, &AccountDialog::go_)
                                              .part(21, &AccountDialog::register_)
                                              .part(22, &AccountDialog::main_)
                                              .part(23, &AccountDialog::goInstead_)
                                              .callback("btnLogIn", &AccountDialog::btnLogIn)
                                              .callback("btnRegister", &AccountDialog::btnRegister)
                                              .callback("btnMain", &AccountDialog::btnMain)
                                              .callback("btnClose", &AccountDialog::btnClose);

bool AccountDialog::continueWithoutAccount() {
    const KnownAccounts known;
    if (!known.lastWasQuick() || !triedName_.IsEmpty()) return false;
    startAtOnce();
    return true;
}

void AccountDialog::open(Purpose purpose) {
    TipInfoLayer::closeTip(); // the player was waiting for this dialog
    auto* dialog = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<AccountDialog>(
        kLayout, pane::Loop::shared().runningScreen());
    if (dialog) dialog->prepare(purpose);
}

bool AccountDialog::initAfterCreate() {
    const pane::Node* const parts[] = {speaker_,  title_,          note_,        passwordName_,
                                       account_,  password_,       newPassword_, promise_,
                                       form_,     newPasswordRow_, sheet_,       go_,
                                       register_, main_,           goInstead_};
    if (std::find(std::begin(parts), std::end(parts), nullptr) != std::end(parts)) return false;
    for (CTextField* field : {account_, password_, newPassword_}) field->setMaxLength(kLongestText);
    for (CTextField* field : {password_, newPassword_}) field->inner()->setSecret(true);
    pane::observe(kEnterPressed, {this, &AccountDialog::enterPressed});
    pane::observe(kTabPressed, {this, &AccountDialog::nextField});
    return true;
}

void AccountDialog::prepare(Purpose purpose) {
    const struct {
        const char *speaker, *title, *note, *main;
    } texts[] = {
        {"scribe", TR("账号登录"), TR("还没有账号？填好上面两栏，再按注册。"),
         TR("不注册，直接开始")},
        {"scribe", TR("注册账号"), TR("为自己设一个账号和密码，以后就用它们登录。"), TR("注册")},
        {"keeper1f_hat_laughs", TR("快速开始"), "", TR("开始")},
        {"gatekeeper", TR("修改密码"), "", TR("修改")},
        {"lantern_girl", TR("绑定账号"), TR("给这个角色设个账号和密码，换了设备也能找回来。"),
         TR("绑定")},
        {"gatekeeper", TR("修改密码"), "", TR("修改")},
    };
    const auto& text = texts[size_t(purpose)];
    purpose_ = purpose;
    showSpeaker(text.speaker);
    title_->setText(text.title);
    note_->setText(text.note);
    const bool returns = purpose == Purpose::Login && KnownAccounts().hasQuickAccount();
    main_->setString(returns ? TR("用这台设备记住的角色") : text.main);
    go_->setVisible(purpose == Purpose::Login);
    register_->setVisible(purpose == Purpose::Login);
    goInstead_->setVisible(purpose == Purpose::Register);
    constexpr float kLower = 28; // without buttons between the sheet and the main one
    if (!go_->visible() && !goInstead_->visible()) raise(sheet_, -kLower);
    const bool quick = purpose == Purpose::QuickStart;
    form_->setVisible(!quick);
    promise_->setVisible(quick);
    constexpr float kInPicture = 24; // the main button stands within the view of the harbour
    if (quick)
        raise(main_->parent(), kInPicture);
    else
        prepareForm(returns);
}

void AccountDialog::showSpeaker(const char* name) {
    const std::string path = std::string("ui/image/portrait/") + name + ".png";
    const float height = speaker_->contentSize().height * speaker_->scaleY();
    pane::Texture* picture = pane::TextureStore::shared().load(path.c_str());
    if (!picture) return;
    speaker_->setTexture(picture);
    speaker_->setScale(height / speaker_->contentSize().height);
}

void AccountDialog::prepareForm(bool returns) {
    const bool changesOwn = purpose_ == Purpose::ChangeOwnPassword;
    const bool changes = purpose_ == Purpose::ChangePassword || changesOwn;
    newPasswordRow_->setVisible(changes);
    fields_ = {account_, password_};
    if (changes) {
        passwordName_->setText(TR("原密码"));
        fields_.push_back(newPassword_);
    }
    if (purpose_ != Purpose::Register) account_->setString(KnownAccounts().ownName());
    if (changesOwn) { // only of the account that plays
        account_->setTouchFlags(0);
        fields_.erase(fields_.begin());
    }
    if (purpose_ == Purpose::Login && !returns)
        account_->hasContentExceptHold() ? welcomeBack() : greetNewcomer();
    if (purpose_ == Purpose::Login && !triedName_.IsEmpty()) account_->setString(triedName_);
    // Most players without an account don't want one. No blinking field distracts them.
    if (purpose_ != Purpose::Login || account_->hasContentExceptHold()) goToEmptyField();
}

/** Who is new can start at once, so that button comes first. */
void AccountDialog::greetNewcomer() {
    constexpr float kHigher = 296, kLower = 84;
    raise(main_->parent(), kHigher);
    raise(sheet_, -kLower);
    raise(go_->parent(), -kLower);
}

/** Who has an account only needs the password. The main button would start with another hero. */
void AccountDialog::welcomeBack() {
    constexpr float kLower = 50;
    note_->setText(TR("欢迎回来。填好密码，再按登录。"));
    main_->parent()->setVisible(false); // with its touch area
    raise(go_->parent(), -kLower);
}

bool AccountDialog::goToEmptyField() {
    for (CTextField* field : fields_) {
        if (field->hasContentExceptHold()) continue;
        field->beginEditing();
        return true;
    }
    return false;
}

void AccountDialog::nextField(pane::Object*) {
    if (fields_.empty()) return;
    const auto typedInto = std::find_if(fields_.begin(), fields_.end(), [](CTextField* field) {
        return pane::Keyboard::client() == field->inner();
    });
    const bool isLast = fields_.end() - typedInto <= 1; // or there is none yet
    (isLast ? fields_.front() : typedInto[1])->beginEditing();
}

void AccountDialog::enterPressed(pane::Object*) {
    if (goToEmptyField()) return;
    if (purpose_ == Purpose::Login)
        logIn();
    else
        btnMain(nullptr);
}

void AccountDialog::btnMain(pane::Object*) {
    switch (purpose_) {
    case Purpose::Login:
    case Purpose::QuickStart:
        removeFromParent();
        return startAtOnce();
    case Purpose::Register:
        return createAccount();
    case Purpose::ChangePassword:
        return changePassword();
    case Purpose::Bind:
        return bind();
    case Purpose::ChangeOwnPassword:
        return changeOwnPassword();
    }
}

void AccountDialog::btnLogIn(pane::Object*) {
    logIn();
}

void AccountDialog::btnRegister(pane::Object*) {
    createAccount();
}

bool AccountDialog::isFilled() {
    return !goToEmptyField() || refuse(TR("每一栏都要填"));
}

bool AccountDialog::finish() {
    if (!isFilled()) return false;
    triedName_ = account_->getString();
    removeFromParent(); // the dialog exists until the frame ends
    return true;
}

void AccountDialog::logIn() {
    if (finish())
        application().LoginThirdAuth(kLoginAnswered, password_->getString(), account_->getString(),
                                     kService);
}

void AccountDialog::createAccount() {
    if (finish()) application().createNewAccount(account_->getString(), password_->getString());
}

void AccountDialog::changePassword() {
    if (finish())
        application().changePasswordOutGame(account_->getString(), password_->getString(),
                                            newPassword_->getString());
}

/** The device still continues with its quick account, which leads to the same hero. The dialog is
 *  still needed if the name is taken. */
void AccountDialog::bind() {
    if (!isFilled() || !Purchase::MayBegin()) return;
    binding_ = this;
    application().BindAccount(account_->getString(), password_->getString());
}

void AccountDialog::bound() {
    if (binding_) binding_->removeFromParent();
}

void AccountDialog::changeOwnPassword() {
    if (!isFilled() || !Purchase::MayBegin()) return;
    removeFromParent();
    application().ChangePassword(password_->getString(), newPassword_->getString());
}

void AccountDialog::startAtOnce() {
    triedName_.Empty();
    const KnownAccounts::Account account = KnownAccounts().quickAccount();
    application().LoginThirdAuth(kLoginAnswered, account.password, account.name, kService);
}

void AccountDialog::btnClose(pane::Object*) {
    removeFromParent();
    if (purpose_ < Purpose::Bind) application().LoginThirdAuth(kLoginGivenUp, "", "", kService);
}

} // namespace host
