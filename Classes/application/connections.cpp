// The two connections, and what the running scene is told of them.

#include "Classes/UI/Controller/common_scene.h"
#include "Classes/UI/Dialog/Message/tip_info_layer.h"
#include "Classes/application/game_application.h"
#include "Classes/files/down_file_manager.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/dispatch.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/send_packet.h"
#include "engine/loop.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <cstdlib>

namespace Hollowmere {

namespace {

constexpr uint16_t kHandshake = 6;

void tellScene(NetEventKind connection, NetEventCode event) {
    if (auto* scene = dynamic_cast<CommonScene*>(pane::Loop::shared().runningScreen()))
        scene->onNetEvent(connection, event);
}

} // namespace

bool GameApplication::connectToServer(const PYX::Delegate<void()>& continuation) {
    initializeGlobalAtt();
    if (lastServer_.address.IsEmpty()) {
        TipInfoLayer::create(TR("无法获得服务器信息"), 3, false);
        return false;
    }
    PYX::Log("connect server at %s : %d", lastServer_.address.c_str(), int(lastServer_.port));
    closeGameConnection();
    gameClient_.Connect(lastServer_.address, uint16_t(lastServer_.port));
    TipInfoLayer::create(TR("正在连接游戏服务器..."), TipInfoLayer::kUntilClosed, false);
    connectContinuation_ = continuation;
    return true;
}

void GameApplication::closeGameConnection() {
    gameClient_.OnClosed = nullptr;
    gameClient_.Close();
    gameClient_.OnClosed = {this, &GameApplication::onCloseClientConnect};
    UninstallPingServerScheduler();
    downFiles_->endAll();
}

bool GameApplication::connectToSvrlist() {
    closeSvrlistConnection();
    svrlistClient_.Connect(get_ConfigText("svrlist_net/address"),
                           uint16_t(atoi(get_ConfigText("svrlist_net/port"))));
    TipInfoLayer::create(TR("正在获取服务器列表..."), TipInfoLayer::kUntilClosed, false);
    return true;
}

void GameApplication::closeSvrlistConnection() {
    svrlistClient_.OnClosed = nullptr;
    svrlistClient_.Close();
    svrlistClient_.OnClosed = {this, &GameApplication::onCloseSvrlistConnect};
}

void GameApplication::runConnectContinuation() {
    if (const auto step = std::exchange(connectContinuation_, nullptr)) step();
}

bool GameApplication::get_Connected() const {
    return gameClient_.get_State() == TcpClient::Connected;
}

void GameApplication::netSend(uint16_t id, const NetPacket& packet) {
    SendPacket(gameClient_, id, packet);
}

void GameApplication::onNewClientConnect(TcpClient*, void*, int connected) {
    if (connected) {
        PYX::Log("connect server succeeded!");
        InstallPingServerScheduler();
        netSend(kHandshake, NetPacket_IntIntString(kClientVersion, kProtocolVersion,
                                                   get_ConfigText("language")));
    }
    TipInfoLayer::closeTip();
    const uint32_t generation = gameClient_.generation();
    tellScene(kGameServerEvent, connected ? kNetConnected : kNetFailed);
    // The scene had its chance; a connection that it began anew keeps what waits for it.
    if (gameClient_.generation() == generation) connectContinuation_ = nullptr;
}

void GameApplication::onCloseClientConnect(TcpClient*, void*, int wasConnected) {
    PYX::Log("connect server closed!");
    UninstallPingServerScheduler();
    downFiles_->endAll();
    TipInfoLayer::closeTip();
    if (wasConnected) tellScene(kGameServerEvent, kNetClosed);
}

void GameApplication::onReceiveClientData(TcpClient* client, void* packet, int length) {
    DispatchPacket(client, packet, length);
}

void GameApplication::onNewSvrlistConnect(TcpClient*, void*, int connected) {
    TipInfoLayer::closeTip();
    tellScene(kServerListEvent, connected ? kNetConnected : kNetFailed);
}

void GameApplication::onCloseSvrlistConnect(TcpClient*, void*, int wasConnected) {
    TipInfoLayer::closeTip();
    if (wasConnected) tellScene(kServerListEvent, kNetClosed);
}

void GameApplication::onReceiveSvrlistData(TcpClient* client, void* packet, int length) {
    DispatchServerListPacket(client, packet, length);
}

} // namespace Hollowmere
