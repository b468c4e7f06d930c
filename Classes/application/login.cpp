/*
 * Turns the player's account wishes into requests and keeps the chosen server. Logins and new
 * accounts go through requestLogin, which reuses an idle connection or makes a new one and sets
 * awaitsAnswer_ until loginAnswered clears it. Bindings and password changes inside the game go
 * through changeAccount. Their values lie in change_ until accountChanged copies them into the
 * account, so a refused request leaves the account as it was. A password change from the title
 * page travels in newPassword_ through a login first.
 */
#include "Classes/application/login.h"

#include "Classes/UI/Dialog/login/login_layer.h"
#include "Classes/UI/Dialog/login/login_scene.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/Dialog/server_connection/server_connection_scene.h"
#include "Classes/application/activity.h"
#include "Classes/application/config.h"
#include "Classes/application/connections.h"
#include "Classes/application/content.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/scenes.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "engine/clock.h"
#include "engine/device.h"
#include "engine/loop.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

bool isEmpty(const char* text) {
    return !text || !*text;
}

// What the first two fields mean depends on the request: account and password for a login or a
// binding, old and new password for a change.
NetPacket_4String accountRecord(const XString& first, const XString& second) {
    return NetPacket_4String(
        {first, second, GameConfig::kChannel, DeviceUtil::getDeviceDescript()});
}

void wait(const char* text, bool block) {
    TipInfoLayer::create(text, TipInfoLayer::kUntilClosed, block);
}

/** For requests that block the player until the answer: they need a connection. Returns whether the
 *  request was sent. The back key ends the block, so the next one waits like a purchase: the answer
 *  to the first would be taken for its own. */
bool changeAccount(const PaidRequestOf<NetPacket_4String>& request, const char* first,
                   const char* second, const char* waitText) {
    if (isEmpty(first) || isEmpty(second)) return false;
    if (!GameConnections::shared()->get_Connected()) {
        inform(TR("与游戏服务器的连接已断开"));
        return false;
    }
    // If nothing was sent, no block is shown, because no answer would end it.
    if (!request(accountRecord(first, second))) return false;
    TellIfMissed([] {
        inform(TR("刚才断线了，没办成就去「账号」再办一次"), 5);
        return true;
    });
    wait(waitText, true);
    return true;
}

} // namespace

void GameLogin::requestLogin(const RequestOf<NetPacket_4String>& request, const char* waitText,
                             const XString& newPassword) {
    // send may run only after a connection is made, so it keeps its own copies of the texts.
    const auto send = [this, request, text = XString(waitText), newPassword] {
        request(accountRecord(accountName_, password_));
        // This wait does not block, so the player can still turn to something else, which giveUp
        // handles.
        wait(text, false);
        // Overwritten by each login, so an ordinary one drops a wish left by an earlier one.
        newPassword_ = newPassword;
        awaitsAnswer_ = true;
        // Taken when the request goes out, so that connecting does not use up the patience in
        // isUnderWay.
        requestTime_ = pane::Clock::milliseconds();
    };
    // If the last login was never answered, the connection may be dead, so a new one is made. That
    // also ends the loading of a hero, whose last part would otherwise open the game too early.
    GameConnections& connections = *GameConnections::shared();
    if (connections.get_Connected() && !awaitsAnswer_ && !leadHero())
        send();
    else
        connections.connectToServer(send);
}

bool GameLogin::isUnderWay() const {
    constexpr int64_t kPatience = 10'000, kWhileHeroLoads = 60'000; // ms
    // A request sent at 5000 ms counts as under way until 14,999, or until 64,999 once a hero
    // exists; both limits run from the same start.
    return (awaitsAnswer_ || leadHero()) && GameConnections::shared()->get_Connected() &&
           pane::Clock::milliseconds() - requestTime_ < (leadHero() ? kWhileHeroLoads : kPatience);
}

void GameLogin::giveUp() {
    GameConnections& connections = *GameConnections::shared();
    // Without a connection this is not idle, so a login that is still connecting is ended as well.
    const bool isIdle = connections.get_Connected() && !awaitsAnswer_ && !leadHero();
    if (isIdle || !dynamic_cast<LoginScene*>(pane::Loop::shared().runningScreen())) return;
    awaitsAnswer_ = false;
    // Dropped before closing, so that the waiting login is not sent later.
    connections.dropConnectContinuation();
    connections.closeGameConnection();
    GameWorld::shared()->set_LeadPlayer(nullptr);
}

bool GameLogin::choosesServer() const {
    if (!lastServer_.name.IsEmpty() && !lastServer_.address.IsEmpty() && lastServer_.port)
        return false;
    GameScenes::shared()->SwitchTo_ServerSelectScene(false);
    return true;
}

bool GameLogin::quickLoginGameServer(bool withoutAccount) {
    if (choosesServer()) return false;
    wait(TR("正在加载登录界面..."), false);
    if (withoutAccount)
        Activity::shared().AskForQuickStart();
    else
        Activity::shared().ShowLoginDialog(0, 0, 2);
    return true;
}

void GameLogin::LoginThirdAuth(int code, const char* message, const char* token,
                               const char* label) {
    // With a positive code the message is the password. Neither it nor the token is logged.
    if (!isEmpty(token)) PYX::Log("Login %s:%d", label, code);
    if (!isEmpty(message) && code <= 0) PYX::Log("Login %s:Url=%s", label, message);

    // A positive code brings the account in token and logs in; 0 shows the message with a title,
    // and a negative code shows it through inform.
    if (code > 0) {
        // An empty token sends no login, so the text that quickLoginGameServer shows has to be
        // closed here.
        if (!loginGameServer(token, message)) TipInfoLayer::closeTip();
        return;
    }
    TipInfoLayer::closeTip();
    if (isEmpty(message)) return;
    if (code == 0)
        tell(message, TR("登 录"));
    else
        inform(message);
}

bool GameLogin::loginGameServer(const char* account, const char* password) {
    if (isEmpty(account)) return false;
    accountName_ = account;
    password_ = password;
    return loginGameServer();
}

bool GameLogin::loginGameServer() {
    if (accountName_.IsEmpty()) return false;
    requestLogin(Request::Login, TR("正在登录..."));
    return true;
}

void GameLogin::createNewAccount(const char* account, const char* password) {
    if (isEmpty(account) || isEmpty(password)) return;
    accountName_ = account;
    password_ = password;
    createNewAccount();
}

void GameLogin::createNewAccount() {
    if (accountName_.IsEmpty()) return;
    requestLogin(Request::CreateAccount, TR("正在创建账号..."));
}

void GameLogin::BindAccount(const char* account, const char* password) {
    // change_ is filled only once the request is sent; its account field later tells
    // accountChanged that this was a binding.
    if (changeAccount(Request::BindAccount, account, password, TR("正在绑定账号...")))
        change_ = {account, {}, password};
}

void GameLogin::ChangePassword(const char* oldPassword, const char* newPassword) {
    if (changeAccount(Request::ChangePassword, oldPassword, newPassword, TR("正在修改密码...")))
        change_ = {{}, oldPassword, newPassword};
}

void GameLogin::changePasswordOutGame() {
    if (Activity::shared().AskForNewPassword()) return;
    if (accountName_.IsEmpty() || password_.IsEmpty())
        tell(TR("您未曾留下任何登录记录，无法修改帐号密码"), TR("修改密码"));
    else
        Activity::shared().ShowChangePasswordDialog(2, 0, 1, accountName_);
}

void GameLogin::changePasswordOutGame(const char* newPassword) {
    // Logs in with the old password first; loginSucceeded then asks for the change.
    if (!isEmpty(newPassword)) requestLogin(Request::Login, TR("正在登录..."), newPassword);
}

void GameLogin::loginSucceeded(bool bound) {
    if (bound) return;
    GamePayment::shared()->tellKeptPayments();
    // Taken out and emptied at once, so that one wish leads to one request.
    const XString wanted = std::exchange(newPassword_, {});
    if (wanted.IsEmpty()) return;
    Request::ChangePasswordAtLogin(accountRecord(password_, wanted));
    change_ = {{}, password_, wanted};
}

// After a change from A to B, a password_ of A becomes B, while a password_ of C stays, because it
// is not the one that was changed. A binding replaces both account and password.
void GameLogin::accountChanged() {
    const auto accepted = std::exchange(change_, {});
    if (!accepted.account.IsEmpty()) {
        accountName_ = accepted.account;
        password_ = accepted.newPassword;
        Activity::shared().AccountBound(accountName_);
        return;
    }
    // A quick account has another password than its hero.
    if (password_ == accepted.oldPassword) password_ = accepted.newPassword;
    Activity::shared().PasswordChanged();
}

void GameLogin::changePasswordOutGame(const char* account, const char* password,
                                      const char* newPassword) {
    if (isEmpty(account) || isEmpty(password)) return;
    accountName_ = account;
    password_ = password;
    changePasswordOutGame(newPassword);
}

bool GameLogin::clearAccountInfo() {
    accountName_.Empty();
    password_.Empty();
    newPassword_.Empty();
    GameConfig::shared()->get_Profile().DelNode("account", false);
    return true;
}

void GameLogin::updateServerList(unsigned index) {
    // A known server keeps its address and port; only its flags are taken from the list by name,
    // or set to 0 if it is not listed.
    if (!lastServer_.name.IsEmpty()) {
        lastServer_.flags = 0;
        for (const ServerInfo& server : servers_) {
            if (server.name == lastServer_.name) {
                lastServer_.flags = server.flags;
                break;
            }
        }
    } else if (!servers_.empty()) {
        // An index past the end selects the first server: 5 in a list of three gives 0.
        lastServer_ = servers_[index < servers_.size() ? index : 0];
    }
    if (auto* selection =
            dynamic_cast<ServerConnectionScene*>(pane::Loop::shared().runningScreen()))
        selection->updateServerList();
    updateLoginLayerState();
}

void GameLogin::updateLoginLayerState() {
    if (auto* login = dynamic_cast<LoginScene*>(pane::Loop::shared().runningScreen()))
        login->loginLayer()->updateData();
}

void GameLogin::loadLastServer() {
    GameConfig& config = *GameConfig::shared();
    XmlParse& profile = config.get_Profile();
    // Cleared first, so that a profile without a name leaves no server and choosesServer opens the
    // selection.
    lastServer_ = {};
    lastServer_.name = profile.FindAttribValueEx("lastloginserver/name");
    if (lastServer_.name.IsEmpty()) return;
    lastServer_.address = profile.FindAttribValueEx("lastloginserver/host");
    lastServer_.port = uint32_t(config.get_ProfileNumber("lastloginserver/port"));
}

void GameLogin::keepLastServer() {
    GameConfig& config = *GameConfig::shared();
    // Without a name the stored entry is removed, so that loadLastServer does not bring back an
    // old server.
    if (lastServer_.name.IsEmpty()) {
        config.get_Profile().DelNode("lastloginserver", false);
        return;
    }
    XString port;
    port.Format("%u", lastServer_.port);
    config.set_ProfileText("lastloginserver/name", lastServer_.name);
    config.set_ProfileText("lastloginserver/host", lastServer_.address);
    config.set_ProfileText("lastloginserver/port", port);
}

void GameLogin::chooseServer(const char* name) {
    if (isEmpty(name)) return;
    // Without a list, the last used server can still be offered.
    const auto offered = servers_.empty() ? std::vector{lastServer_} : servers_;
    // offered is a copy, so neither the assignment to lastServer_ nor a new server list disturbs
    // the loop.
    for (const ServerInfo& server : offered) {
        if (!(server.name == name)) continue;
        lastServer_ = server;
        GameConfig::shared()->saveProfile();
        GameContent::shared()->initializeGlobalAtt();
        // The login screen starts without a connection; the next login creates one.
        GameScenes::shared()->SwitchTo_LoginScene(false);
    }
}

} // namespace Hollowmere
