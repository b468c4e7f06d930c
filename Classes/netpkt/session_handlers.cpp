// Messages about the connection itself: versions, results, keep-alive, files, servers.

#include "Classes/UI/Dialog/login/login_scene.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/activity.h"
#include "Classes/application/config.h"
#include "Classes/application/connections.h"
#include "Classes/application/content.h"
#include "Classes/application/data_gather.h"
#include "Classes/application/down_file_manager.h"
#include "Classes/application/later.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/scenes.h"
#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/session_records.h"
#include "engine/loop.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

/** The low 31 bits of a result; the highest bit means failure. */
enum ResultKind {
    kLoggedIn = 2,
    kAccountCreated = 3,
    kPasswordChanged = 5,
    kAccountBound = 6,
    kNotOnline = 14,
    kCantTalk = 15,
    kBackToLogin = 16,
    // With this kind the text is the name of the account and not a message to the player.
    kAccountName = 19,
};
// Tested first and then masked out: 0x80000002 is a failed login, 2 a successful one.
constexpr uint32_t kFailed = 0x80000000;
constexpr int kAllSent = -2;

// The last two parts have two decimal digits each: 10203 becomes 1.2.3 and 20315 becomes 2.3.15.
XString _to_version(int version) {
    XString text;
    text.Format("%d.%d.%d", version / 10000, version % 10000 / 100, version % 100);
    return text;
}

/** The player can correct what he has typed. */
void askAgain(int kind) {
    // A refused password change is reported on any screen, but a refused login only while the
    // login scene runs. Other kinds leave nothing to correct.
    if (kind == kPasswordChanged)
        Activity::shared().AccountChangeRefused();
    else if (kind == kLoggedIn || kind == kAccountCreated)
        if (dynamic_cast<LoginScene*>(pane::Loop::shared().runningScreen()))
            Activity::shared().LoginRefused();
}

/** Shows why a request has failed: in one of the next frames, because the failure may cause a scene
 *  change. */
void showLater(int kind, const XString& text) {
    // Both values are captured by copy, because the caller's string is gone by the time the lambda
    // runs.
    callLater(0.01f, [kind, text] {
        tell(Asker::always(), text, [kind] { askAgain(kind); },
             {.title = kind == kBackToLogin ? TR("回到登录") : TR("没办成"), .isBadNews = true});
    });
}

// Acts on logins, new accounts, bindings and password changes; other kinds pass through without
// effect.
void applySuccess(int kind) {
    const bool changes = kind == kPasswordChanged || kind == kAccountBound;
    const bool logsIn = kind == kLoggedIn || kind == kAccountCreated;
    // The argument is false for a login or a new account and true for a binding. A password change
    // skips this call.
    if (logsIn || kind == kAccountBound) GameLogin::shared()->loginSucceeded(!logsIn);
    if (changes) GameLogin::shared()->accountChanged();
    if (changes || logsIn) GameConfig::shared()->saveProfile();
    // After these the waiting tip must be closed here; after the others the next scene closes it.
    if (changes) TipInfoLayer::closeTip();
    if (!logsIn) return;
    DataGather::AccountSetIDEx(GameLogin::shared()->get_AccountId(), GameConfig::kChannel,
                               GameLogin::shared()->get_LastServer().name);
    DataGather::AccountSetType(0);
}

// Runs before the dialog appears. For kBackToLogin the scene is switched here, and showLater
// brings the text afterwards. A refused password change leaves the account info as it is.
void applyFailure(int kind) {
    if (kind == kLoggedIn || kind == kAccountCreated || kind == kAccountBound)
        GameLogin::shared()->clearAccountInfo();
    else if (kind == kBackToLogin)
        GameScenes::shared()->SwitchTo_LoginScene(false);
}

} // namespace

// Only the protocol version decides; the client versions merely fill the message. On a mismatch
// the connection is closed before the player is told.
void ProcessPacket_VerifyVersion(TcpClient* client, NetPacket_IntInt& packet) {
    if (packet.second == GameConfig::kProtocolVersion) return;
    client->Close();
    const XString text = PYX::FormatTranslated(
        "当前 客户端版本 %s\n网络协议版本 %s\n需求 客户端版本: %s\n网络协议版本 %s",
        _to_version(GameConfig::kClientVersion).c_str(),
        _to_version(GameConfig::kProtocolVersion).c_str(), _to_version(packet.first).c_str(),
        _to_version(packet.second).c_str());
    tell(text, TR("版本错误"));
}

void ProcessPacket_Ping(TcpClient*, NetPacket_Ping& packet) {
    NotePingAnswer(packet.value);
}

// One message carries the results of many requests. For example, 0x80000005 is a refused password
// change, whose text goes to a dialog; a plain 5 updates the account and shows the text only if
// there is one.
void ProcessPacket_Error(TcpClient*, NetPacket_IntString& packet) {
    const bool failed = uint32_t(packet.value) & kFailed;
    const int kind = int(uint32_t(packet.value) & ~kFailed);
    XString text = packet.text;

    // Stands before the split into failure and success, because both outcomes answer the login.
    if (kind == kLoggedIn || kind == kAccountCreated) GameLogin::shared()->loginAnswered();
    // This kind and the next show a fixed text whether or not the failure bit is set. A text in
    // the packet still takes its usual way below.
    if (kind == kNotOnline) inform(TR("对方不在线"));
    if (kind == kCantTalk) inform(TR("无法与该玩家对话"));
    if (kind == kAccountName) {
        DataGather::AccountSetName(text);
        // Emptied so that the name is not shown as a message further down.
        text.Empty();
    }
    if (failed) {
        applyFailure(kind);
        const bool isRefusal = kind != kBackToLogin; // the server may also end the game by itself
        // When explainRefusal returns false, no dialog follows and the waiting tip is not closed
        // here. The effects of applyFailure have already taken place.
        if (isRefusal && !GamePayment::shared()->explainRefusal(text)) return;
        TipInfoLayer::closeTip();
        showLater(kind, text);
        return;
    }
    applySuccess(kind);
    if (text.IsEmpty()) return;
    inform(text, 5);
    PYX::Log("message : %s", text.c_str());
}

void ProcessPacket_QueryAuthInfo(TcpClient*, NetPacket_StringString& packet) {
    GameConnections::shared()->PostAuthResult(packet.first, packet.second);
}

void ProcessPacket_NewHero(TcpClient*, NetPacket_Null&) {
    Activity::shared().AccountIsEmpty();
    GameScenes::shared()->SwitchTo_RoleCreationScene();
}

// Each part is written at its own offset. The file ends with the part that reaches totalSize, or
// with a message whose negative size tells success or failure and whose data is ignored.
void ProcessPacket_DownloadFile(TcpClient*, NetPacket_DownloadFile& packet) {
    NotePartOfAnswer();
    DownFileManager& files = *GameContent::shared()->get_DownFileManager();
    if (packet.totalSize < 0) {
        files.DownFileFinished(packet.requestId, packet.totalSize == kAllSent);
        return;
    }
    files.WriteFile(packet.requestId, packet.offset, packet.data.c_str(), packet.data.GetLength());
    // With a totalSize of 1000, a part of 400 bytes at offset 600 is the last one. The sum is made
    // in 64 bits, as it could wrap around in 32 bits and miss the end.
    if (uint64_t(packet.offset) + packet.data.GetLength() >= uint64_t(packet.totalSize))
        files.DownFileFinished(packet.requestId, true);
}

// An empty packet keeps the list known so far, so the player is only told when there is none. A
// packet without any offered server replaces the list with an empty one and leads to the same
// message.
void ProcessPacket_ListServer(TcpClient*, NetPacket_ListGameServer& packet) {
    GameLogin& login = *GameLogin::shared();
    TipInfoLayer::closeTip();
    // Its end would close other tips. The next request for the list connects again.
    GameConnections::shared()->closeSvrlistConnection();
    if (!packet.servers.empty()) {
        std::vector<ServerInfo> offered;
        unsigned chosen = 0; // the packet counts all servers, the list has only those offered
        for (size_t i = 0; i < packet.servers.size(); ++i) {
            const auto& server = packet.servers[i];
            if (!(server.flags & server.kOffered)) continue;
            // With the flags 4, 0, 4 and a defaultServer of 2, the third server lands at index 1,
            // so chosen becomes 1. If the default is not offered, chosen stays 0, the first in the
            // list.
            if (i == packet.defaultServer) chosen = unsigned(offered.size());
            offered.push_back({server.name, server.address, uint32_t(server.port), server.state});
        }
        // Must come before updateServerList, because chosen is an index into the new list.
        login.set_ServerList(std::move(offered));
        login.updateServerList(chosen);
    }
    if (!login.get_ServerList().empty()) return;
    tell(Asker::always(), TR("未获得有效的服务器列表"),
         [] {
             // Checked when the lambda runs, as the scene may have changed since the packet came.
             // A login scene that is already running is not started again.
             if (!dynamic_cast<LoginScene*>(pane::Loop::shared().runningScreen()))
                 GameScenes::shared()->SwitchTo_LoginScene(false);
         },
         {.yes = TR("返回登录"), .title = TR("没有列表"), .isBadNews = true});
}

} // namespace Hollowmere
