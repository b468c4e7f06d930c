/*
 * Runs two TCP clients, one for the game server and one for the server list, and turns their
 * callbacks into scene events, tip windows and dispatched packets. The frame update drives both
 * clients and then sends the queued auth queries. A connection attempt reports its outcome through
 * a connect handler, which closes the tip and tells the running scene. A deliberate close detaches
 * the close handler first, so the scene hears only of closings it did not ask for. Whichever way
 * the game connection ends, requests still waiting for an answer are given up.
 */
#include "Classes/application/connections.h"

#include "Classes/UI/Controller/common_scene.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/auth_query.h"
#include "Classes/application/config.h"
#include "Classes/application/content.h"
#include "Classes/application/down_file_manager.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "Classes/battle/fight_request.h"
#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/dispatch.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/purchase.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/send_packet.h"
#include "engine/loop.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <cstdlib>

namespace Hollowmere {

namespace {

// The event reaches only the screen that is running at this moment. If that is not a CommonScene,
// the event is dropped and not kept for a later scene.
void tellScene(NetEventKind connection, NetEventCode event) {
    if (auto* scene = dynamic_cast<CommonScene*>(pane::Loop::shared().runningScreen()))
        scene->onNetEvent(connection, event);
}

/** The server may have done what it was asked for all the same. */
void giveUpAnswers() {
    UninstallPingServerScheduler();
    FightRequest::Miss();
    Purchase::Answered();
    GameContent::shared()->get_DownFileManager()->endAll();
}

} // namespace

GameConnections::GameConnections()
    : gameClient_(std::make_unique<TcpClient>()), svrlistClient_(std::make_unique<TcpClient>()),
      auth_(std::make_unique<AuthQuery>()) {
    gameClient_->OnConnected = {this, &GameConnections::onNewClientConnect};
    gameClient_->OnClosed = {this, &GameConnections::onCloseClientConnect};
    gameClient_->OnPacket = {this, &GameConnections::onReceiveClientData};
    svrlistClient_->OnConnected = {this, &GameConnections::onNewSvrlistConnect};
    svrlistClient_->OnClosed = {this, &GameConnections::onCloseSvrlistConnect};
    svrlistClient_->OnPacket = {this, &GameConnections::onReceiveSvrlistData};
    // Packets that arrive during a scene change wait until the new scene is on stage.
    for (const auto& client : {gameClient_.get(), svrlistClient_.get()})
        client->HoldsPackets = [] { return pane::Loop::shared().changesScreen(); };
}

GameConnections::~GameConnections() = default;

void GameConnections::updateConnections() {
    const pane::Loop& loop = pane::Loop::shared();
    // The check is made before each client because packets handled in the first Update can start a
    // scene change. The second client then waits for a later frame.
    if (!loop.changesScreen()) gameClient_->Update();
    if (!loop.changesScreen()) svrlistClient_->Update();
    // This also runs during a scene change, so a thread blocked in QueryAuthResult does not have
    // to wait for the new scene.
    sendAuthQueries();
}

// True means only that an attempt has begun; its outcome arrives in onNewClientConnect. False
// means that no server address is known, and then the old connection and the old continuation are
// left as they were.
bool GameConnections::connectToServer(const PYX::Delegate<void()>& continuation) {
    GameContent::shared()->initializeGlobalAtt();
    const ServerInfo& server = GameLogin::shared()->get_LastServer();
    if (server.address.IsEmpty()) {
        inform(TR("无法获得服务器信息"));
        return false;
    }
    PYX::Log("connect server at %s : %d", server.address.c_str(), int(server.port));
    closeGameConnection();
    gameClient_->Connect(server.address, uint16_t(server.port));
    TipInfoLayer::create(TR("正在连接游戏服务器..."), TipInfoLayer::kUntilClosed, false);
    connectContinuation_ = continuation;
    return true;
}

void GameConnections::closeGameConnection() {
    // With the handler detached, Close cannot lead to a Net_Closed event. The handler's other
    // work, giving up the open requests, is therefore done by hand below.
    gameClient_->OnClosed = nullptr;
    gameClient_->Close();
    gameClient_->OnClosed = {this, &GameConnections::onCloseClientConnect};
    giveUpAnswers();
}

// The close handler stays attached here, so onCloseClientConnect gives up the open requests and
// tells the scene.
void GameConnections::loseGameConnection() {
    gameClient_->Close();
}

bool GameConnections::connectToSvrlist() {
    closeSvrlistConnection();
    svrlistClient_->Connect(
        GameConfig::shared()->get_ConfigText("svrlist_net/address"),
        uint16_t(atoi(GameConfig::shared()->get_ConfigText("svrlist_net/port"))));
    TipInfoLayer::create(TR("正在获取服务器列表..."), TipInfoLayer::kUntilClosed, false);
    return true;
}

void GameConnections::closeSvrlistConnection() {
    svrlistClient_->OnClosed = nullptr;
    svrlistClient_->Close();
    svrlistClient_->OnClosed = {this, &GameConnections::onCloseSvrlistConnect};
}

void GameConnections::runConnectContinuation() {
    // The member is emptied before the step runs. A step that calls connectToServer can thus store
    // a new continuation without losing it, and a second call finds nothing to run.
    if (const auto step = std::exchange(connectContinuation_, nullptr)) step();
}

bool GameConnections::get_Connected() const {
    return gameClient_->get_State() == TcpClient::Connected;
}

void GameConnections::netSend(PacketId id, const NetPacket& packet) {
    SendPacket(*gameClient_, id, packet);
}

void GameConnections::onNewClientConnect(TcpClient*, void*, int connected) {
    if (connected) {
        PYX::Log("connect server succeeded!");
        // The ping and the version check are started before the scene is told, so they come ahead
        // of anything the scene sends in response to the event.
        InstallPingServerScheduler();
        Request::VerifyVersion(GameConfig::kClientVersion, GameConfig::kProtocolVersion,
                               GameConfig::shared()->get_ConfigText("language"));
    }
    TipInfoLayer::closeTip();
    // Remembered because the scene may call connectToServer from within onNetEvent, which would
    // replace both the connection and the continuation.
    const uint32_t generation = gameClient_->generation();
    // The scene has to run the continuation during this call if it wants it. Afterwards it is
    // cleared, after a success as well as after a failure.
    tellScene(NetEvent_GameServer, connected ? Net_Connected : Net_Failed);
    // If the scene has started a new connection meanwhile, the continuation belongs to that one.
    if (gameClient_->generation() == generation) connectContinuation_ = nullptr;
}

void GameConnections::onCloseClientConnect(TcpClient*, void*, int wasConnected) {
    PYX::Log("connect server closed!");
    // Done even if the connection was never established; only the tip and the scene event depend
    // on wasConnected.
    giveUpAnswers();
    // Otherwise the scene has just shown that the connection has failed.
    if (wasConnected) TipInfoLayer::closeTip();
    if (wasConnected) tellScene(NetEvent_GameServer, Net_Closed);
}

void GameConnections::onReceiveClientData(TcpClient* client, void* packet, int length) {
    DispatchPacket(client, packet, length);
}

// Nothing is requested here. After a successful connection, requestServerList has to be called
// separately.
void GameConnections::onNewSvrlistConnect(TcpClient*, void*, int connected) {
    TipInfoLayer::closeTip();
    tellScene(NetEvent_ServerList, connected ? Net_Connected : Net_Failed);
}

void GameConnections::onCloseSvrlistConnect(TcpClient*, void*, int wasConnected) {
    // Zero means that the attempt itself failed, which onNewSvrlistConnect reports as Net_Failed.
    if (!wasConnected) return;
    TipInfoLayer::closeTip();
    tellScene(NetEvent_ServerList, Net_Closed);
}

void GameConnections::onReceiveSvrlistData(TcpClient* client, void* packet, int length) {
    DispatchServerListPacket(client, packet, length);
}

// Without a connection this only starts one, and the request for the list has to follow once it
// stands. True therefore means that the work is under way, not that a list has come.
bool GameConnections::getServerList() {
    if (svrlistClient_->get_State() != TcpClient::Connected) return connectToSvrlist();
    TipInfoLayer::create(TR("正在获取服务器列表..."), TipInfoLayer::kUntilClosed, false);
    requestServerList();
    return true;
}

void GameConnections::requestServerList() {
    struct {
        PacketId id = PacketId::ServerList;
        // Must equal the size of the whole struct, since the struct is sent as it lies in memory.
        // The assertion below stops the build if a changed field or padding makes it differ from
        // 12.
        uint16_t length = 12;
        int32_t kind = 0x00020002;
        int32_t version = GameConfig::kClientVersion;
    } const request;
    static_assert(sizeof request == 12);
    svrlistClient_->SendBuffer(&request, sizeof request);
}

bool GameConnections::QueryAuthResult(XString& answer, const char* first, const char* key,
                                      bool ask) {
    // A null text or a false ask returns false at once, without blocking. Otherwise the query is
    // sent by sendAuthQueries in the frame update, so a wait on the engine's thread would hold up
    // the very step it depends on.
    return first && key && ask && auth_->ask(first, key, answer);
}

void GameConnections::sendAuthQueries() {
    // Comes before the requests are taken, because netSend would drop them without a connection
    // and their askers would get no answer.
    if (!get_Connected()) auth_->giveUp();
    for (const auto& [first, key] : auth_->takeRequests())
        netSend(PacketId::QueryAuthInfo, NetPacket_StringString(first, key));
}

void GameConnections::PostAuthResult(const char* answer, const char* key) {
    // The two arguments change places: callers pass the answer first, while the query object takes
    // the key first.
    auth_->post(key, answer);
}

} // namespace Hollowmere
