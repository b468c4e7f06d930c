/*
 * Runs the login screen, with its title, the chosen server, the versions and the buttons.
 * initAfterCreate checks the required parts once, and the later methods use these plain pointers
 * without asking again. On each entry, enter refreshes the server's name, starts the music and
 * shows the title and the controls. Logging in and registering first pass mayLogIn, which depends
 * on the static termsAgreed_. The work itself is handed to GameLogin, and changes of scene to
 * GameScenes.
 */
#include "Classes/UI/Dialog/login/login_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/login/terms_of_services_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/config.h"
#include "Classes/application/later.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "Classes/application/scenes.h"
#include "Classes/application/sound.h"
#include "engine/loop.h"
#include "engine/menu.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr float kEnterPause = 2; // seconds in which further presses are ignored
enum Tag {
    kItems = 1004,
    kExit = 1011,
    kResourceVersion = 1012,
    kClientVersion = 1013,
    kCreateRole = 1300,
};

/** Only the first login screen plays the title's animation; later ones show its last picture. */
bool titleHasPlayed = false;

} // namespace

const LayoutNeeds CLoginLayer::kNeeds =
    NeedsOf<CLoginLayer>("ui/config/ui_config_login.xml")
        .part(1113, &CLoginLayer::serverLabel_)
        .part(1114, &CLoginLayer::extraLabel_)
        .part(kItems, &CLoginLayer::items_)
        .part(9999, &CLoginLayer::controls_)
        .part(1018, &CLoginLayer::agreementMark_)
        .callback("btnCallback", &CLoginLayer::btnCallback)
        .callback("btnServerList", &CLoginLayer::btnServerListCallback)
        .callback("btnRegister", &CLoginLayer::btnRegisterCallback)
        .callback("btnEnter", &CLoginLayer::btnEnterCallback)
        .callback("btnChgAcc", &CLoginLayer::btnChgAccCallback)
        .callback("btnAutoRegister", &CLoginLayer::btnAutoRegisterCallback)
        .callback("btnChangesPwd", &CLoginLayer::btnChangesPwdCallback)
        .callback("btnChangesTOS", &CLoginLayer::btnChangesTOSCallback)
        .callback("btnClickTOS", &CLoginLayer::btnClickTOSCallback);

CLoginLayer* CLoginLayer::create(pane::Node* scene) {
    return makeFromLayout<CLoginLayer>(scene);
}

bool CLoginLayer::initAfterCreate() {
    bool complete = serverLabel_ && extraLabel_ && controls_ && agreementMark_;
    // One missing item is enough to fail, because members of items_ are used below without a
    // check.
    for (const pane::MenuItem* item : items_) complete &= item != nullptr;
    if (!complete) return false;

    title_.build(*this);
    items_[1]->setVisible(false);
    items_[2]->setVisible(false);
    extraLabel_->setVisible(false);
    // The choice is static, so a new login screen has to show what the player chose on an earlier
    // one.
    agreementMark_->setVisible(termsAgreed_);
    const auto show = [this](int tag, const XString& text) {
        // A layout without this label is accepted; the text is then left out.
        if (auto* label = NodeUtil::getDeepChildByTag<CTTFLabel>(this, tag)) label->setText(text);
    };
    constexpr int kProtocol = GameConfig::kProtocolVersion;
    // The protocol number holds three parts of up to two digits after the first. 10203 is shown as
    // 1.2.3: 10203 / 10000 = 1, 10203 / 100 % 100 = 2 and 10203 % 100 = 3.
    show(kResourceVersion, PYX::FormatTranslated("RVersion: %d.%d.%d", kProtocol / 10000,
                                                 kProtocol / 100 % 100, kProtocol % 100));
    show(kClientVersion, GameConfig::get_VersionText());
    return true;
}

void CLoginLayer::enter() {
    CommonLayer::enter();
    updateData();
    GameSound::shared()->PlayMusic(GameConfig::shared()->get_ConfigText("LoginScene/Music"));
    // exchange returns the old value and sets the flag in one step, so first is true just once
    // while the program runs. It also decides whether the controls wait for the animation.
    const bool first = !std::exchange(titleHasPlayed, true);
    if (first)
        title_.play();
    else
        title_.showFinal();
    showControls(first);
}

void CLoginLayer::showControls(bool animated) {
    for (pane::Node* control : controls_->children()) {
        const int tag = control->tag();
        // These two are left as they are, neither shown nor faded in.
        if (tag == 1005 || tag == 1006) continue;
        const bool unused = (tag >= 1007 && tag <= 1010) || (tag >= 1016 && tag <= 1020);
        // With the animation, the controls start hidden, appear after 2.8 seconds and fade in for
        // 0.3, so they are complete after 3.1 seconds. Without it they are visible at once. Unused
        // ones are hidden in both cases.
        control->setVisible(!unused && !animated);
        if (!unused && animated)
            control->run(
                pane::Sequence::create({pane::delay(2.8f), pane::show(), pane::fadeIn(0.3f)}));
    }
}

void CLoginLayer::updateServerBtn() {
    const XString& name = GameLogin::shared()->get_LastServer().name;
    // An empty name means that no server is known yet, so the button says that the list is being
    // refreshed.
    serverLabel_->setText(name.IsEmpty() ? TR("刷新列表中") : name.c_str());
}

void CLoginLayer::keyBack() {
    ask(this, TR("退出游戏吗?"), [] { pane::Loop::shared().end(); }, {.title = TR("退出游戏")});
}

void CLoginLayer::btnCallback(pane::Object* sender) {
    const auto* item = dynamic_cast<pane::Node*>(sender);
    if (!item) return;
    PYX::Log("btn of tag[%d] pressed", item->tag());
    // The exit button asks the same question as the back key. Tags other than these two are just
    // logged.
    if (item->tag() == kExit) keyBack();
    if (item->tag() == kCreateRole) GameScenes::shared()->SwitchTo_RoleCreationScene();
}

void CLoginLayer::btnServerListCallback(pane::Object*) {
    GameScenes::shared()->SwitchTo_ServerSelectScene(false);
}

bool CLoginLayer::mayLogIn() const {
    if (!termsAgreed_) tell(TR("請先同意會員條款再進入遊戲。"), TR("用户条款"));
    return termsAgreed_;
}

void CLoginLayer::btnRegisterCallback(pane::Object*) {
    // mayLogIn comes first, so the reminder about the terms appears even when choosesServer then
    // stops the registration.
    if (mayLogIn() && !GameLogin::shared()->choosesServer())
        GameScenes::shared()->SwitchTo_CreateAccountScene();
}

void CLoginLayer::btnEnterCallback(pane::Object* sender) {
    if (!mayLogIn()) return;
    if (auto* item = dynamic_cast<pane::MenuItem*>(sender)) {
        item->setEnabled(false);
        // The button is held weakly, because a change of scene may destroy it within the two
        // seconds. The layer isn't captured, so the callback doesn't depend on it.
        callLater(kEnterPause, [button = pane::Weak<pane::MenuItem>(item)] {
            if (button) button->setEnabled(true);
        });
    }
    // A press during a login shows a notice and doesn't start a second login.
    if (GameLogin::shared()->isUnderWay())
        TipInfoLayer::create(TR("正在登录..."), TipInfoLayer::kUntilClosed, false);
    else
        GameLogin::shared()->quickLoginGameServer();
}

void CLoginLayer::btnAutoRegisterCallback(pane::Object*) {
    if (!mayLogIn()) return;
    // A login that is under way may still lead into the game.
    if (!GameLogin::shared()->isUnderWay()) GameLogin::shared()->clearAccountInfo();
    // Unlike btnEnterCallback, this call is also made while a login is under way; just the
    // clearing above is skipped then.
    GameLogin::shared()->quickLoginGameServer(true);
}

void CLoginLayer::btnChangesPwdCallback(pane::Object*) {
    if (!GameLogin::shared()->choosesServer()) GameLogin::shared()->changePasswordOutGame();
}

void CLoginLayer::btnChangesTOSCallback(pane::Object*) {
    // The mark must change together with the flag, as mayLogIn reads the flag and the player sees
    // the mark.
    termsAgreed_ = !termsAgreed_;
    agreementMark_->setVisible(termsAgreed_);
}

void CLoginLayer::btnClickTOSCallback(pane::Object*) {
    // The terms are created at the first press and shown again at later ones. The plain pointer
    // stays valid as long as that layer hides itself and doesn't leave its parent.
    if (!terms_) terms_ = TermsOfServicesLayer::create(this);
    if (terms_) terms_->setVisible(true);
}

} // namespace Hollowmere
