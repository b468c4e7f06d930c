/*
 * Plays the configured story step by step, then replaces it with the dialog for creating a hero.
 * Setp() links the steps through the callbacks of the story layer, and showChoice() ends the
 * chain. Network events and a renewed login are passed on from here.
 */
#include "Classes/UI/Dialog/role_creation/role_creation_scene.h"

#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/role_creation/role_creation_layer.h"
#include "Classes/application/config.h"
#include "Classes/application/connections.h"
#include "Classes/application/messages.h"
#include "engine/loop.h"
#include "framework/log.h"
#include "framework/translation.h"

namespace Hollowmere {

bool RoleCreationScene::init() {
    if (!CommonScene::init()) return false;
    Setp(0);
    // Setp() reports no result, so success is judged by whether one of the two children exists.
    return layer_ || story_;
}

void RoleCreationScene::Setp(int step) {
    const XmlNode* story = GameConfig::shared()->get_Config().FindFirstNode("StartAnimate");
    const auto steps = story ? story->Elements() : std::vector<XmlNode*>{};
    const int count = int(steps.size());
    if (step < count && !story_) story_ = MissionAnimateLayer::create(this);
    // With two steps the calls are Setp(0), Setp(1) and Setp(2), and the last one ends here. A
    // missing configuration gives a count of 0 and comes here at once, as does a story layer that
    // can't be created.
    if (step >= count || !story_) return showChoice();
    // Set anew for each step, because the function holds the number of the step it belongs to.
    story_->m_finishedCallback = [this, step] { Setp(step + 1); };
    story_->m_skipCallback = [this, count] { Setp(count); };
    story_->SetId(_String2Guid(steps[size_t(step)]->FindAttribValue("Guid")));
}

void RoleCreationScene::showChoice() {
    if (story_) story_->removeFromParent();
    story_ = nullptr;
    pane::Loop::shared().purgeCachedData();
    if (layer_) return;
    layer_ = RoleCreationLayer::create(this);
    if (layer_ && layer_->initialize()) return;
    PYX::Log("RoleCreationScene::init() failed: failed to create RoleCreationLayer");
    if (layer_) layer_->removeFromParent();
    // A null pointer lets init() fail and keeps onLoggedInAgain() from reaching a removed layer.
    layer_ = nullptr;
}

void RoleCreationScene::onNetEvent(int kind, int code) {
    if (kind != NetEvent_GameServer) return;
    GameConnections& connections = *GameConnections::shared();
    if (code == Net_Connected) {
        connections.runConnectContinuation();
        return;
    }
    // The player's choices are kept; the next press on the button connects again, and goes on.
    constexpr unsigned kSeconds = 20;
    // Otherwise a later connection would still run what was meant for this one.
    connections.dropConnectContinuation();
    inform(code == Net_Closed ? TR("与游戏服务器的连接已断开")
                              : TR("连接游戏服务器失败。\n确保您的网络连接有效。"),
           kSeconds);
}

void RoleCreationScene::onLoggedInAgain() {
    if (layer_) layer_->onLoggedInAgain();
}

} // namespace Hollowmere
