// Getting into the game: accounts, passwords and the choice of a server.

#include "Classes/UI/Dialog/Message/message_layer.h"
#include "Classes/UI/Dialog/Message/tip_info_layer.h"
#include "Classes/UI/Dialog/SceneLogin/login_layer.h"
#include "Classes/UI/Dialog/SceneLogin/login_scene.h"
#include "Classes/UI/Dialog/SceneServerConnection/server_connection_scene.h"
#include "Classes/application/activity.h"
#include "Classes/application/auth_query.h"
#include "Classes/application/game_application.h"
#include "Classes/application/later.h"
#include "Classes/netpkt/common_records.h"
#include "engine/device.h"
#include "engine/loop.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

enum : uint16_t {
    kAuthQuery = 5,
    kServerListRequest = 17,
    kLogin = 34,
    kBindAccount = 35,
    kChangePassword = 36,
    kCreateAccount = 37,
};
constexpr float kPasswordChangeDelay = 5; // the login before it has to be through

bool isEmpty(const char* text) {
    return !text || !*text;
}

void sendAccount(uint16_t id, const XString& first, const XString& second) {
    const NetPacket_4String packet(
        {first, second, GameApplication::kChannel, DeviceUtil::getDeviceDescript()});
    GameApplication::shared()->netSend(id, packet);
}

void wait(const char* text, bool block) {
    TipInfoLayer::create(text, TipInfoLayer::kUntilClosed, block);
}

/** For requests that keep the player waiting, so only while an answer can come. */
void changeAccount(uint16_t id, const char* first, const char* second, const char* waitText) {
    if (isEmpty(first) || isEmpty(second)) return;
    if (!GameApplication::shared()->get_Connected()) {
        TipInfoLayer::create(TR("与游戏服务器的连接已断开"), 3, false);
        return;
    }
    wait(waitText, true);
    sendAccount(id, first, second);
}

} // namespace

void GameApplication::runOnGameConnection(const PYX::Delegate<void()>& step) {
    if (get_Connected())
        step();
    else
        connectToServer(step);
}

bool GameApplication::quickLoginGameServer(bool withoutAccount) {
    if (lastServer_.name.IsEmpty() || lastServer_.address.IsEmpty() || lastServer_.port == 0) {
        SwitchTo_ServerSelectScene(false);
        return false;
    }
    wait(TR("正在加载登录界面..."), false);
    if (withoutAccount)
        Activity::shared().AskForQuickStart();
    else
        Activity::shared().ShowLoginDialog(0, 0, 2);
    return true;
}

void GameApplication::LoginThirdAuth(int code, const char* message, const char* token,
                                     const char* label) {
    // With a positive code the message is the password: neither it nor the token is logged.
    if (!isEmpty(token)) PYX::Log("Login %s:%d", label, code);
    if (!isEmpty(message) && code <= 0) PYX::Log("Login %s:Url=%s", label, message);

    if (code > 0) {
        if (!loginGameServer(token, message)) TipInfoLayer::closeTip();
        return;
    }
    TipInfoLayer::closeTip();
    if (isEmpty(message)) return;
    if (code == 0)
        MessageLayer::create(message, kMessageButton1, TR("登 录"));
    else
        TipInfoLayer::create(message, 3, false);
}

bool GameApplication::loginGameServer(const char* account, const char* password) {
    if (isEmpty(account)) return false;
    accountName_ = account;
    password_ = password;
    return loginGameServer();
}

bool GameApplication::loginGameServer() {
    if (accountName_.IsEmpty()) return false;
    runOnGameConnection([this] {
        sendAccount(kLogin, accountName_, password_);
        wait(TR("正在登录..."), false);
    });
    return true;
}

void GameApplication::createNewAccount(const char* account, const char* password) {
    if (isEmpty(account) || isEmpty(password)) return;
    accountName_ = account;
    password_ = password;
    createNewAccount();
}

void GameApplication::createNewAccount() {
    if (accountName_.IsEmpty()) return;
    runOnGameConnection([this] {
        sendAccount(kCreateAccount, accountName_, password_);
        wait(TR("正在创建账号..."), false);
    });
}

void GameApplication::BindAccount(const char* account, const char* password) {
    changeAccount(kBindAccount, account, password, TR("正在绑定账号..."));
}

void GameApplication::ChangePassword(const char* oldPassword, const char* newPassword) {
    changeAccount(kChangePassword, oldPassword, newPassword, TR("正在修改密码..."));
}

void GameApplication::changePasswordOutGame() {
    if (accountName_.IsEmpty() || password_.IsEmpty())
        MessageLayer::create(TR("您未曾留下任何登录记录，无法修改帐号密码"), kMessageButton1,
                             nullptr);
    else
        Activity::shared().ShowChangePasswordDialog(2, 0, 1, accountName_);
}

void GameApplication::changePasswordOutGame(const char* newPassword) {
    if (isEmpty(newPassword)) return;
    const XString wanted = newPassword;
    runOnGameConnection([this, wanted] {
        sendAccount(kLogin, accountName_, password_);
        wait(TR("正在登录..."), false);
        callLater(kPasswordChangeDelay, [this, wanted, account = accountName_] {
            // A login that failed has forgotten the account, and another may have followed.
            if (get_Connected() && !password_.IsEmpty() && accountName_ == account)
                sendAccount(kChangePassword, password_, wanted);
        });
    });
}

void GameApplication::changePasswordOutGame(const char* account, const char* password,
                                            const char* newPassword) {
    if (isEmpty(account) || isEmpty(password)) return;
    accountName_ = account;
    password_ = password;
    changePasswordOutGame(newPassword);
}

bool GameApplication::clearAccountInfo() {
    accountName_.Empty();
    password_.Empty();
    profile_.DelNode("account", false);
    return true;
}

bool GameApplication::getServerList() {
    if (svrlistClient_.get_State() != TcpClient::Connected) return connectToSvrlist();
    wait(TR("正在获取服务器列表..."), false);
    requestServerList();
    return true;
}

void GameApplication::requestServerList() {
    struct {
        uint16_t id = kServerListRequest;
        uint16_t length = 12;
        int32_t kind = 0x00020002;
        int32_t version = kClientVersion;
    } const request;
    static_assert(sizeof request == 12);
    svrlistClient_.SendBuffer(&request, sizeof request);
}

void GameApplication::updateServerList(unsigned index) {
    if (!lastServer_.name.IsEmpty()) {
        lastServer_.flags = 0;
        for (const ServerInfo& server : servers_) {
            if (server.name == lastServer_.name) {
                lastServer_.flags = server.flags;
                break;
            }
        }
    } else if (!servers_.empty()) {
        lastServer_ = servers_[index < servers_.size() ? index : 0];
    }
    if (auto* selection =
            dynamic_cast<ServerConnectionScene*>(pane::Loop::shared().runningScreen()))
        selection->updateServerList();
    updateLoginLayerState();
}

void GameApplication::updateLoginLayerState() {
    if (auto* login = dynamic_cast<LoginScene*>(pane::Loop::shared().runningScreen()))
        login->loginLayer()->updateData();
}

void GameApplication::chooseServer(const char* name) {
    if (isEmpty(name)) return;
    // Without a list the server of last time is still known.
    const auto offered = servers_.empty() ? std::vector{lastServer_} : servers_;
    for (const ServerInfo& server : offered) {
        if (!(server.name == name)) continue;
        lastServer_ = server;
        saveProfile();
        connectToServer(nullptr);
        // The login screen starts without a connection; logging in makes it again.
        SwitchTo_LoginScene(false);
    }
}

bool GameApplication::QueryAuthResult(XString& answer, const char* first, const char* key,
                                      bool ask) {
    return first && key && ask && auth_->ask(first, key, answer);
}

void GameApplication::sendAuthQueries() {
    for (const auto& [first, key] : auth_->takeRequests())
        netSend(kAuthQuery, NetPacket_StringString(first, key));
}

void GameApplication::PostAuthResult(const char* answer, const char* key) {
    auth_->post(key, answer);
}

} // namespace Hollowmere
