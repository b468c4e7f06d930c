/*
 * Applies dungeon packets to the hero's battle schedule and then has the main scene refresh from
 * it. Schedule changes all go through one helper, while the elite notice goes straight to the main
 * screen.
 */
#include "Classes/UI/Dialog/fights/fight_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/scenes.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/subject/dungeons_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Without a schedule neither the action nor the refresh runs. The action comes first, so that the
// scene is flushed with the new data; without a main scene the data is still stored.
template <class Action>
void withSchedule(const Action& action) {
    const auto schedule = heroSubject<QVBattleSchedule>();
    if (!schedule) return;
    action(*schedule);
    if (MainGameScene* scene = GameScenes::shared()->get_MainGameScene())
        scene->FlushBattleVisible();
}

} // namespace

static void setScene(const NetPacket_SynchBattleSchedule& packet) {
    withSchedule([&](QVBattleSchedule& schedule) {
        schedule.SetScheduleScene(packet.scene, packet.battles);
    });
}

void ProcessPacket_SynchBattleSchedule(TcpClient*, NetPacket_SynchBattleSchedule& packet) {
    // Only 1 clears this static flag; 0 and all other values set it, even when there is no
    // schedule.
    FightLayer::s_bTimeBtn = packet.flag != 1;
    setScene(packet);
}

void ProcessPacket_SynchAllBattleSchedule(TcpClient*, NetPacket_SynchAllBattleSchedule& packet) {
    withSchedule([&](QVBattleSchedule& schedule) {
        // The packet replaces the whole schedule, so scenes that it does not list must not remain.
        schedule.Clear();
        for (const auto& scene : packet.scenes) schedule.AddScene(scene.name, scene.battles);
    });
}

void ProcessPacket_BuyChallenge(TcpClient*, NetPacket_SynchBattleSchedule& packet) {
    setScene(packet);
    inform(TR("次数买到了，可以接着打"));
}

void ProcessPacket_DungeonOpenElite(TcpClient*, NetPacket_Null&) {
    if (CMainGameLayer* display = mainScreen()) display->showEliteOpen();
}

} // namespace Hollowmere
