/*
 * Prepares and starts the fights whose outcome the server sends, and plays stored ones. An award
 * with a battle of its own creates a fight scene that holds a copy of it and waits at the main
 * game scene until ProcessPacket_BattleSimulate passes the record on. Awards without a battle go
 * straight to the result layer. For stored battles, the description is kept in a variable of this
 * file until the record arrives.
 */
#include "Classes/UI/Dialog/Fight/fight_result_layer.h"
#include "Classes/UI/Dialog/SceneMainGame/main_game_layer.h"
#include "Classes/UI/Dialog/SceneMainGame/main_game_scene.h"
#include "Classes/application/connections.h"
#include "Classes/application/scenes.h"
#include "Classes/battle/battle_scene.h"
#include "Classes/battle/fight_kinds.h"
#include "Classes/netpkt/handlers.h"

// Battles that the server has fought. What was won comes first, and then the record.

namespace Hollowmere {

namespace {

// The numbers must stay equal to those in NetPacket_BattleAward::Kind, since they are compared
// with its kind.
enum AwardKind : uint8_t {
    kDungeon = 0,
    kBanquet = 2,
    kHellRoad = 3,
    kSamsara = 4,
    kFriend = 7,
    kChest = 0x81,
    kUnseen = 0xFF,
};
enum : uint16_t { kStoredBattle = 243 };

XString s_strDescript; // of the next stored battle

/** The fight that the next record belongs to. */
template <class Fight, class Award>
void awaitRecord(const Award& award) {
    MainGameScene* world = GameScenes::shared()->get_MainGameScene();
    // Nothing is created without a world to hold it, and the fight has its award before the world
    // receives it.
    Fight* fight = world ? FightScene::create<Fight>() : nullptr;
    if (!fight) return;
    fight->m_Award = award;
    world->set_FightScene(fight);
}

void showAward(CMainGameLayer* display, const NetPacket_BattleAward& award) {
    FightResultLayer* result = display ? display->getFightResultLayer() : nullptr;
    if (!result) return;
    // The result is set before the layer is shown.
    result->setResult(award, award.kind == kChest);
    display->pushCenterUI(result);
}

} // namespace

void ProcessPacket_BattleSimulate(TcpClient*, NetReadStream& record) {
    GameScenes::shared()->SwitchTo_GameFightScene(record);
}

void ProcessPacket_BattleAward(TcpClient*, NetPacket_BattleAward& award) {
    const MainGameScene* world = GameScenes::shared()->get_MainGameScene();
    if (!world) return;
    // Reset before the kind is looked at, so it doesn't depend on it.
    QVBattleScene::s_bSendFight = false;
    switch (award.kind) {
    case kDungeon:
    case kBanquet:
    case kHellRoad:
    case kSamsara:
    case kFriend:
        return awaitRecord<DungeonFightScene>(award);
    case kChest:
    case kUnseen:
        return showAward(world->get_MainGameLayer(), award);
    }
}

void ProcessPacket_AthleticsAward(TcpClient*, NetPacket_AthleticsAward& award) {
    awaitRecord<AthleticsFightScene>(award);
}

void ProcessPacket_RobKitchenAward(TcpClient*, NetPacket_RobKitchenAward& award) {
    awaitRecord<RobKitchenFightScene>(award);
}

void ProcessPacket_RobSoulFight(TcpClient*, NetPacket_RobSoulAward& award) {
    awaitRecord<RobSoulFightScene>(award);
}

// Stored battles

void ProcessPacket_PlayBattleDescript(TcpClient*, NetPacket_String& text) {
    s_strDescript = text.text;
}

void ProcessPacket_PlayBattleRecord(TcpClient*, NetReadStream& record) {
    GameScenes::shared()->PlayBattleRecord(record, s_strDescript);
}

void ProcessPacket_PlayWarRecord(TcpClient*, NetPacket_PlayWarRecord& list) {
    MainGameScene* world = GameScenes::shared()->get_MainGameScene();
    if (!world) return;
    world->Records.Title = list.text;
    if (list.records.empty()) return;
    // The loop below starts at 1 because this request covers the first record.
    GameConnections::shared()->netSend(kStoredBattle, NetPacket_Guid(list.records[0]));
    for (size_t i = 1; i < list.records.size(); ++i)
        world->Records.PushBattleRecordFight(list.records[i]);
}

} // namespace Hollowmere
