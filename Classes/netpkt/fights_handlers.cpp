#include "Classes/UI/Dialog/banquet/dungeon_banquet.h"
#include "Classes/UI/Dialog/dungeons/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/soul_robbing/rob_soul_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/scenes.h"
#include "Classes/battle/fight_kinds.h"
#include "Classes/battle/fight_request.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/world_boss_subject.h"

// The awards of battles. An award arrives before the battle's record and is stored in the fight
// scene, which shows it at the end.

namespace Hollowmere {

namespace {

using enum NetPacket_BattleAward::Kind;

/** The description of the next stored battle. */
XString battleDescription;

/** Creates the fight scene that will show the next record. */
template <class Fight, class Award>
void awaitRecord(const Award& award) {
    MainGameScene* world = GameScenes::shared()->get_MainGameScene();
    Fight* fight = world ? FightScene::create<Fight>() : nullptr;
    if (!fight) return;
    fight->m_Award = award;
    world->set_FightScene(fight);
}

void showAward(CMainGameLayer* display, const NetPacket_BattleAward& award) {
    FightResultLayer* result = display ? display->getFightResultLayer() : nullptr;
    if (!result) return;
    result->setResult(award, award.kind == kChest);
    display->pushCenterUI(result, CMainGameLayer::kNoCorner);
}

} // namespace

void ProcessPacket_BattleAward(TcpClient*, NetPacket_BattleAward& award) {
    const MainGameScene* world = GameScenes::shared()->get_MainGameScene();
    if (!world) return;
    switch (award.kind) {
    case kBanquet:
        if (auto* display = mainScreen())
            if (auto* banquet = display->getDungeonBanquet(true)) banquet->AddAward(award);
        [[fallthrough]];
    case kDungeon:
    case kHellRoad:
    case kSamsara:
    case kFriend:
        return awaitRecord<DungeonFightScene>(award);
    case kSweep:
        if (auto* display = mainScreen())
            if (auto* sweep = display->getDungeonSweepLayer(true)) sweep->AddAward(award);
        return;
    case kChest:
    case kUnseen:
        FightRequest::Came();
        return showAward(mainScreen(), award);
    }
}

void ProcessPacket_AthleticsAward(TcpClient*, NetPacket_AthleticsAward& award) {
    awaitRecord<AthleticsFightScene>(award);
}

void ProcessPacket_RobKitchenAward(TcpClient*, NetPacket_RobKitchenAward& award) {
    awaitRecord<RobKitchenFightScene>(award);
}

void ProcessPacket_GlobalBossAward(TcpClient*, NetPacket_GlobalBoss_Award& award) {
    FightRequest::Came();
    awaitRecord<GlobalBossFightScene>(award);
    if (const auto boss = heroSubject<QVGlobalBossSubject>())
        boss->FlushRevive(award.reviveSeconds);
}

/** The dialog gets the result before the fight is shown. */
void ProcessPacket_RobSoulFight(TcpClient*, NetPacket_RobSoulAward& award) {
    awaitRecord<RobSoulFightScene>(award);
    CMainGameLayer* display = mainScreen();
    if (RobSoulLayer* souls = display ? display->getRobSoulLayer(true) : nullptr)
        souls->SetFight(award);
}

void ProcessPacket_BattleSimulate(TcpClient*, NetReadStream& stream) {
    FightRequest::Came();
    GameScenes::shared()->SwitchTo_GameFightScene(stream);
}

void ProcessPacket_PlayBattleDescript(TcpClient*, NetPacket_String& packet) {
    battleDescription = packet.text;
}

void ProcessPacket_PlayBattleRecord(TcpClient*, NetReadStream& stream) {
    GameScenes::shared()->PlayBattleRecord(stream, battleDescription);
}

/** Requests the first battle now, and each of the others when the previous one has ended. */
void ProcessPacket_PlayWarRecord(TcpClient*, NetPacket_PlayWarRecord& packet) {
    MainGameScene* scene = GameScenes::shared()->get_MainGameScene();
    if (!scene) return;
    scene->Records.clear(); // the player may have left an earlier series
    scene->Records.Title = packet.text;
    battleDescription = {}; // removes the description of an earlier one
    if (packet.records.empty()) return;
    Request::OldBattle(packet.records[0]);
    for (size_t i = 1; i < packet.records.size(); ++i)
        scene->Records.PushBattleRecordFight(packet.records[i]);
}

/** There will be no fight: the empty loading screen closes when all loading has ended. */
void ProcessPacket_StopLoadingLayer(TcpClient*, NetPacket_Null&) {
    FightRequest::End();
    if (MainGameScene* world = GameScenes::shared()->get_MainGameScene()) world->Records.clear();
    MultiBattleRecordFightScene::GiveUpOnStage();
    LoadingLayer::create("");
}

} // namespace Hollowmere
