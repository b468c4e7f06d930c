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

AccountDialog* AccountDialog::open(Purpose purpose, const char* account, const char* password) {
    TipInfoLayer::closeTip(); // the player was waiting for this dialog
    auto* dialog = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<AccountDialog>(
        kLayout, pane::Loop::shared().runningScreen());
    if (!dialog) return nullptr;
    dialog->account_->setString(account);
    dialog->password_->setString(password);
    dialog->prepare(purpose);
    return dialog;
}

bool AccountDialog::initAfterCreate() {
    const pane::Node* const parts[] = {speaker_,  title_,          note_,        passwordName_,
                                       account_,  password_,       newPassword_, promise_,
                                       form_,     newPasswordRow_, sheet_,       go_,
                                       register_, main_,           goInstead_};
    if (std::find(std::begin(parts), std::end(parts), nullptr) != std::end(parts)) return false;
    for (CTextField* field : {account_, password_, newPassword_}) field->setMaxLength(kLongestText);
    pane::observe(kEnterPressed, {this, &AccountDialog::enterPressed});
    pane::observe(kTabPressed, {this, &AccountDialog::nextField});
    return true;
}

void AccountDialog::prepare(Purpose purpose) {
    const struct {
        const char *speaker, *title, *note, *main;
    } texts[] = {
        {"scribe", TR("账号登录"), TR("还没有账号？按注册。"), TR("不注册，直接开始")},
        {"scribe", TR("注册账号"), TR("为自己设一个账号和密码，以后就用它们登录。"), TR("注册")},
        {"keeper1f_hat_laughs", TR("快速开始"), "", TR("开始")},
        {"gatekeeper", TR("修改密码"), "", TR("修改")},
        {"lantern_girl", TR("绑定账号"), TR("给这个角色设个账号和密码，换了设备也能找回来。"),
         TR("绑定")},
        {"gatekeeper", TR("修改密码"), "", TR("修改")},
    };
    // Somebody who has an account may have tapped the wrong button, so he sees the account first.
    const bool wantsNewHero = purpose == Purpose::QuickStart;
    purpose_ = wantsNewHero && account_->hasContentExceptHold() ? Purpose::Login : purpose;
    const auto& text = texts[size_t(purpose_)];
    showSpeaker(text.speaker);
    title_->setText(text.title);
    note_->setText(text.note);
    main_->setString(text.main);
    go_->setVisible(purpose_ == Purpose::Login);
    register_->setVisible(purpose_ == Purpose::Login);
    goInstead_->setVisible(purpose_ == Purpose::Register);
    constexpr float kLower = 28; // without buttons between the sheet and the main one
    if (!go_->visible() && !goInstead_->visible()) raise(sheet_, -kLower);
    const bool quick = purpose_ == Purpose::QuickStart;
    form_->setVisible(!quick);
    promise_->setVisible(quick);
    constexpr float kInPicture = 24; // the main button stands within the view of the harbour
    if (quick) raise(main_->parent(), kInPicture);
    if (quick || purpose_ == Purpose::Login) {
        const KnownAccounts known;
        offerQuickHero(known);
        if (!quick) arrangeLogin(known, wantsNewHero);
    }
    if (!quick) prepareFields();
}

void AccountDialog::showSpeaker(const char* name) {
    const std::string path = std::string("ui/image/portrait/") + name + ".png";
    const float height = speaker_->contentSize().height * speaker_->scaleY();
    pane::Texture* picture = pane::TextureStore::shared().load(path.c_str());
    if (!picture) return;
    speaker_->setTexture(picture);
    speaker_->setScale(height / speaker_->contentSize().height);
}

/** The main button then leads to the hero who plays on this device without an account. */
void AccountDialog::offerQuickHero(const KnownAccounts& known) {
    if (!known.hasQuickHero()) return;
    const XString hero = known.quickHero();
    main_->setString(hero.IsEmpty() ? XString(TR("用这台设备记住的角色"))
                                    : PYX::FormatTranslated("继续玩「%s」", hero.c_str()));
}

/** Who has an account only needs the password. He is offered a new hero only if he wants one. */
void AccountDialog::arrangeLogin(const KnownAccounts& known, bool wantsNewHero) {
    const bool hasAccount = !known.ownName().IsEmpty();
    if (hasAccount)
        note_->setText(account_->typedText() == known.ownName()
                           ? TR("欢迎回来。填好密码，再按登录。")
                           : TR("看看账号和密码，再按登录。"));
    if (known.hasQuickHero()) return;
    if (!hasAccount)
        putMainButtonFirst();
    else if (wantsNewHero)
        main_->setString(TR("不登录，新建角色"));
    else
        hideMainButton();
}

void AccountDialog::putMainButtonFirst() {
    constexpr float kHigher = 296, kLower = 84;
    raise(main_->parent(), kHigher);
    raise(sheet_, -kLower);
    raise(go_->parent(), -kLower);
}

void AccountDialog::hideMainButton() {
    constexpr float kLower = 50;
    if (!main_->parent()->visible()) return;
    main_->parent()->setVisible(false); // with its touch area
    raise(go_->parent(), -kLower);
}

/** Only passwords that exist already are secret: a slip in a new one would lock the player out. */
void AccountDialog::prepareFields() {
    const bool changesOwn = purpose_ == Purpose::ChangeOwnPassword;
    const bool changes = purpose_ == Purpose::ChangePassword || changesOwn;
    newPasswordRow_->setVisible(changes);
    password_->inner()->setSecret(changes || purpose_ == Purpose::Login);
    fields_ = {account_, password_};
    if (changes) {
        passwordName_->setText(TR("原密码"));
        fields_.push_back(newPassword_);
    }
    if (changesOwn) { // only of the account that plays
        account_->setTouchFlags(0);
        fields_.erase(fields_.begin());
    }
    // Most players without an account don't want one. No blinking field distracts them.
    if (purpose_ != Purpose::Login || account_->hasContentExceptHold()) goToEmptyField();
}

bool AccountDialog::goToEmptyField() {
    for (CTextField* field : fields_) {
        if (!field->typedText().IsEmpty()) continue;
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
    if (purpose_ == Purpose::Login || account_->hasContentExceptHold()) return logIn();
    removeFromParent();
    open(Purpose::Login, KnownAccounts().ownName());
}

/** The form for a new account shows the password that the player has typed here as dots. */
void AccountDialog::btnRegister(pane::Object*) {
    removeFromParent();
    const XString account = account_->typedText();
    if (account == KnownAccounts().ownName())
        open(Purpose::Register);
    else
        open(Purpose::Register, account, password_->typedText());
}

bool AccountDialog::isFilled() {
    return !goToEmptyField() || refuse(TR("每一栏都要填"));
}

bool AccountDialog::finish(Purpose purpose) {
    if (!isFilled()) return false;
    tried_ = {purpose, account_->typedText()};
    removeFromParent(); // the dialog exists until the frame ends
    return true;
}

void AccountDialog::logIn() {
    if (finish(Purpose::Login))
        application().LoginThirdAuth(kLoginAnswered, password_->getString(), tried_.account,
                                     kService);
}

void AccountDialog::createAccount() {
    if (finish(Purpose::Register))
        application().createNewAccount(tried_.account, password_->getString());
}

void AccountDialog::changePassword() {
    if (!finish(Purpose::ChangePassword)) return;
    KnownAccounts::doubtQuickAccount();
    application().changePasswordOutGame(tried_.account, password_->getString(),
                                        newPassword_->getString());
}

/** Without the right password, the player may have another way: the account to which the refused
 *  quick one is bound. */
void AccountDialog::refused() {
    const bool wasQuick = tried_.account.IsEmpty();
    if (wasQuick) {
        KnownAccounts::doubtQuickAccount();
        tried_ = {Purpose::Login, KnownAccounts().boundName()};
    }
    AccountDialog* dialog = open(tried_.purpose, tried_.account);
    if (!dialog) return;
    if (wasQuick) {
        if (!tried_.account.IsEmpty()) dialog->hideMainButton();
        return;
    }
    if (tried_.purpose == Purpose::Login)
        dialog->note_->setText(TR("看看账号和密码，或者过会儿再登录。"));
    if (tried_.purpose == Purpose::Register) {
        dialog->note_->setText(TR("换个账号再注册。这个账号是你的，就按登录。"));
        tried_ = {}; // somebody else may have it
    }
}

/** The device still continues with its quick account, which leads to the same hero. The dialog is
 *  still needed if the name is taken. */
void AccountDialog::bind() {
    if (!isFilled() || !Purchase::MayBegin()) return;
    binding_ = this;
    tried_ = {Purpose::Login, account_->typedText()}; // it may have his older hero
    application().BindAccount(account_->typedText(), password_->getString());
}

void AccountDialog::bound() {
    tried_ = {};
    if (binding_) binding_->removeFromParent();
}

void AccountDialog::changeOwnPassword() {
    if (!isFilled() || !Purchase::MayBegin()) return;
    removeFromParent();
    application().ChangePassword(password_->getString(), newPassword_->getString());
}

void AccountDialog::startAtOnce() {
    tried_ = {};
    const KnownAccounts::Account account = KnownAccounts().quickAccount();
    application().LoginThirdAuth(kLoginAnswered, account.password, account.name, kService);
}

void AccountDialog::btnClose(pane::Object*) {
    removeFromParent();
    if (purpose_ < Purpose::Bind) application().LoginThirdAuth(kLoginGivenUp, "", "", kService);
}

} // namespace host
