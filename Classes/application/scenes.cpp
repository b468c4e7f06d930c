#include "Classes/application/scenes.h"

#include "Classes/UI/Dialog/guide/newbie_guide.h"
#include "Classes/UI/Dialog/guide/newbie_layer.h"
#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/login/login_scene.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/UI/Dialog/role_creation/role_creation_scene.h"
#include "Classes/UI/Dialog/server_connection/server_connection_scene.h"
#include "Classes/application/activity.h"
#include "Classes/application/config.h"
#include "Classes/application/connections.h"
#include "Classes/application/later.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/application/world.h"
#include "Classes/battle/battle_scene.h"
#include "Classes/battle/fight_kinds.h"
#include "Classes/battle/fight_request.h"
#include "Classes/map/scene.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/unit/hero_unit.h"
#include "engine/loop.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr float kUntilOnStage = 0.1f; // seconds

/** Waits for the scene change, so that the new screen and not the old one shows the waiting tip. */
void askForServerList() {
    if (pane::Loop::shared().changesScreen())
        callLater(0, [] { askForServerList(); });
    else
        GameConnections::shared()->connectToSvrlist();
}

} // namespace

/** Removes the map, any fight above it and all steps that were waiting to enter the world. */
void GameScenes::leaveWorldFor(pane::Screen* screen) {
    GameWorld::shared()->set_LeadPlayer(nullptr);
    afterLoading_.clear();
    mainGameScene_ = nullptr;
    pane::Loop::shared().replaceAll(screen);
}

void GameScenes::SwitchTo_LoginScene(bool askList) {
    GameConnections::shared()->closeGameConnection();
    GamePayment::shared()->set_AuthPurchase(nullptr); // another server may sell other goods
    leaveWorldFor(LoginScene::create());
    if (askList && GameLogin::shared()->get_LastServer().name.IsEmpty()) askForServerList();
}

void GameScenes::SwitchTo_ServerSelectScene(bool first) {
    // A login that is under way would open the game on the old server.
    GameConnections::shared()->closeGameConnection();
    GameWorld::shared()->set_LeadPlayer(nullptr);
    afterLoading_.clear();
    GameConnections::shared()->closeSvrlistConnection();
    ServerConnectionScene* scene = ServerConnectionScene::create();
    if (!scene) return;
    if (first)
        pane::Loop::shared().run(scene);
    else
        pane::Loop::shared().replace(scene);
}

void GameScenes::SwitchTo_RoleCreationScene() {
    TipInfoLayer::closeTip();
    // After a lost connection in this scene, the player has logged in again and continues here.
    if (auto* scene = dynamic_cast<RoleCreationScene*>(pane::Loop::shared().runningScreen()))
        return scene->onLoggedInAgain();
    if (RoleCreationScene* scene = RoleCreationScene::create()) leaveWorldFor(scene);
}

void GameScenes::SwitchTo_CreateAccountScene() {
    Activity::shared().AskForNewAccount();
}

void GameScenes::stageWhenLoaded(const PYX::Delegate<void()>& step) {
    afterLoading_.push_back(step);
    if (!LoadingLayer::create(nullptr)) callLater(0, [this] { onLoadingEnded(); });
}

void GameScenes::onLoadingEnded() {
    if (LoadingLayer::isShown()) return;
    if (afterLoading_.empty()) {
        if (mainGameScene_) mainGameScene_->readAnewIfOutdated();
        return;
    }
    if (pane::Loop::shared().changesScreen()) {
        callLater(0, [this] { onLoadingEnded(); });
        return;
    }
    // A step may start another loading screen. Steps added meanwhile wait for that one.
    for (const auto& step : std::exchange(afterLoading_, {})) step();
}

void GameScenes::SwitchTo_GameMainScene(const NetPacket_EnterScene& packet, bool viaLoading) {
    if (!viaLoading) return enterWorld(packet);
    if (PYX::StaysUnderFolder(packet.sceneFile.view()))
        Scene::PrepareLoadScene(XString("scene/") + packet.sceneFile);
    stageWhenLoaded([this, packet] {
        const bool comesBack = MainGameScene::ComesBack(); // the player sees the map already
        // The main screen may open pages with loading screens of their own.
        const pane::Own<LoadingLayer> loading = LoadingLayer::current();
        enterWorld(packet);
        if (mainGameScene_ && mainGameScene_->get_Map() && !comesBack)
            mainGameScene_->appear(loading);
    });
    if (LoadingLayer::isShown()) LoadingLayer::current()->showPlace(packet.sceneFile);
}

void GameScenes::enterWorld(const NetPacket_EnterScene& packet) {
    bool entered = false;
    if (mainGameScene_) {
        entered = mainGameScene_->SwithScene(packet);
    } else if ((mainGameScene_ = MainGameScene::create(packet))) {
        entered = true;
        pane::Loop::shared().replace(mainGameScene_);
    }
    if (!entered) {
        tell(Asker::always(), TR("严重错误!!!\n无法加载玩家所在的场景!"),
             [this] { SwitchTo_LoginScene(false); }, {.title = TR("严重错误"), .isBadNews = true});
        return;
    }
    mainGameScene_->PlayMusic();
    mainGameScene_->CenterCamera(packet);
    Request::UnitsOfMap(0);
    if (CMainGameLayer* display = mainGameScene_->get_MainGameLayer())
        display->openOrCloseBigMap(false);
    tellLostConnection();
}

void GameScenes::tellLostConnection() {
    if (GameConnections::shared()->get_Connected() || tellsLostConnection_) return;
    tellsLostConnection_ = true;
    callLater(kUntilOnStage, [this] {
        tellsLostConnection_ = false;
        if (mainGameScene_) mainGameScene_->onNetEvent(NetEvent_GameServer, Net_Closed);
    });
}

// Fights

bool GameScenes::stageFight(FightScene& fight, NetReadStream& record) {
    if (!fight.Init(record)) {
        fight.cleanup();
        inform(TR("战斗场景加载失败"));
        return false;
    }
    Scene::PrepareLoadScene(fight.get_BattleScene()->get_FilePath());
    FightScene::PrepareLoadEffect();
    stageWhenLoaded([scene = pane::Own<FightScene>(&fight)] {
        pane::Loop& loop = pane::Loop::shared();
        // Successive replays replace each other; the world stays on the stack below.
        if (dynamic_cast<FightScene*>(loop.runningScreen())) {
            loop.replace(scene);
        } else {
            TipInfoLayer::closeTip(); // else the world would show its old notice after the fight
            loop.push(scene);
        }
    });
    return true;
}

void GameScenes::SwitchTo_GameFightScene(NetReadStream& record) {
    const pane::Own<FightScene> fight = mainGameScene_ ? mainGameScene_->TakeFightScene() : nullptr;
    if (!fight || !leadHero()) return;
    constexpr float kEntrance = 1; // seconds until the fighters stand
    if (!stageFight(*fight, record)) {
        // It would go on waiting for the answer, and then name another reason.
        LoadingLayer::s_SetLoading(nullptr);
        return FightRequest::End();
    }
    const auto& guides = CNewbieLayer::kFightGuides;
    const auto next = std::ranges::find_if_not(guides, &NewbieGuide::hasSeenGuide);
    if (next != guides.end()) fight->ShowGuide(*next, kEntrance);
}

void GameScenes::PlayBattleRecord(NetReadStream& record, const char* title) {
    if (!mainGameScene_) return;
    MultiFightRecord& records = mainGameScene_->Records;
    const pane::Own<MultiBattleRecordFightScene> fight =
        FightScene::create<MultiBattleRecordFightScene>();
    fight->BattleRecordEvent = {&records, &MultiFightRecord::BattleRecordEvent};
    fight->Descript = title && *title ? XString(title) : records.Title;
    if (stageFight(*fight, record)) return;
    records.clear();
    MultiBattleRecordFightScene::GiveUpOnStage();
}

} // namespace Hollowmere
