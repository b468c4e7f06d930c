/*
 * Drives the server list by the events of its connection. Once connected, it requests the list;
 * when the connection fails or ends, the player gets a message and stays if servers are already on
 * display, or is sent back to the login if not.
 */
#include "Classes/UI/Dialog/server_connection/server_connection_scene.h"

#include "Classes/UI/Dialog/server_connection/server_connection_layer.h"
#include "Classes/application/connections.h"
#include "Classes/application/messages.h"
#include "Classes/application/scenes.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr float kBackSeconds = 5;

void tellAndGoBack(const char* text) {
    tell(Asker::always(), text, [] { GameScenes::shared()->SwitchTo_LoginScene(false); },
         {.yes = TR("返回登录(%s)"), .title = TR("没连上"), .seconds = kBackSeconds});
}

} // namespace

bool ServerConnectionScene::init() {
    if (!CommonScene::init()) return false;
    layer_ = ServerConnectionLayer::create(this);
    if (!layer_)
        PYX::Log("ServerConnectionScene::init() failed: failed to create ServerConnectionLayer");
    // Failing without the layer lets updateServerList and onNetEvent use layer_ without a check.
    return layer_ != nullptr;
}

void ServerConnectionScene::updateServerList() {
    layer_->updateServerList();
}

void ServerConnectionScene::onNetEvent(int kind, int code) {
    if (kind != NetEvent_ServerList) return;
    if (code == Net_Connected) {
        GameConnections::shared()->getServerList();
        return;
    }
    // Every code other than Net_Connected and Net_Failed is reported as a lost connection.
    const char* text = code == Net_Failed ? TR("连接游戏服务器失败。\n确保您的网络连接有效。")
                                          : TR("与游戏服务器的连接已断开");
    // The known list can still be used, but the player has asked for a new one.
    if (layer_->hasServers())
        inform(text);
    else
        tellAndGoBack(text);
}

} // namespace Hollowmere
