/*
 * Hosts the login layer and handles the network events that arrive during login. A connection for
 * the server list leads to a request for that list. For other kinds, success runs the stored
 * continuation, while a failure drops it and tells the player or offers another server.
 */
#include "Classes/UI/Dialog/login/login_scene.h"

#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/login/login_layer.h"
#include "Classes/application/connections.h"
#include "Classes/application/messages.h"
#include "Classes/application/scenes.h"
#include "Classes/application/world.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr unsigned kTipSeconds = 20;
constexpr float kQuestionSeconds = 30;

void askForAnotherServer() {
    ask(Asker::always(),
        TR("连接游戏服务器失败。\n确保您的网络连接有效，或者是您上次进入的服务器已关闭\n"
           "需要重新选择服务器吗？"),
        [] { GameScenes::shared()->SwitchTo_ServerSelectScene(false); },
        {.yes = TR("选择服务器(%s)"),
         .no = TR("取 消"),
         .title = TR("没连上"),
         .seconds = kQuestionSeconds});
}

} // namespace

bool LoginScene::init() {
    if (!CommonScene::init()) return false;
    layer_ = CLoginLayer::create(this);
    return layer_ != nullptr;
}

void LoginScene::onNetEvent(int kind, int code) {
    GameConnections& connections = *GameConnections::shared();
    if (kind == NetEvent_ServerList) {
        // Failures of the server list's connection end here, without a message from this scene.
        if (code != Net_Connected) return;
        inform(TR("正在获取服务器列表"), kTipSeconds);
        connections.requestServerList();
        return;
    }
    if (code == Net_Connected) {
        connections.runConnectContinuation();
        return;
    }
    // Dropped before the early return below, so that a later connection can't resume the step that
    // was waiting for this one.
    connections.dropConnectContinuation();
    if (LoadingLayer::isShown()) return; // he is loaded: the map comes next, and tells the loss
    GameWorld::shared()->set_LeadPlayer(nullptr); // who was being loaded
    // A closed connection is just reported. Other codes count as a failure to connect, where
    // choosing another server may help.
    if (code == Net_Closed)
        inform(TR("与游戏服务器的连接已断开"), kTipSeconds);
    else
        askForAnotherServer();
}

} // namespace Hollowmere
