// Quests, formations, progress in the dungeons and what comes with fights.

#include "Classes/UI/Dialog/fights/fight_layer.h"
#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/scenes.h"
#include "Classes/att/attribute_content.h"
#include "Classes/battle/fight_request.h"
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/to_subject.h"
#include "Classes/subject/battle_schedule.h"
#include "Classes/subject/formation_subject.h"
#include "Classes/subject/mission_subject.h"
#include "Classes/subject/skill_subject.h"
#include "Classes/subject/time_pool_subject.h"
#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

namespace {

/** What the next stored battle is about. */
XString battleDescription;

// Runs an action on the battle schedule of the lead hero, then lets the main game scene refresh
// once, after all changes of the action. Without a schedule neither happens. Without a main game
// scene the schedule still changes and only the refresh is left out.
template <class Action>
void withSchedule(const Action& action) {
    const auto hero = leadHero();
    const auto schedule = QVBattleSchedule::Of(hero.get());
    if (!schedule) return;
    action(*schedule);
    if (MainGameScene* scene = GameScenes::shared()->get_MainGameScene())
        scene->FlushBattleVisible();
}

} // namespace

// Quests

void ProcessPacket_MissionAccept(TcpClient*, NetPacket_IntInt& packet) {
    const auto missions = ShortcutOf(&HeroSubjects::get_Mission);
    if (!missions) return;
    auto mission = missions->LookforMission(uint32_t(packet.first));
    // A quest is only accepted when it isn't in the list yet, so a repeated packet just changes
    // its number. With (12, 3) for a quest 12 that is already there, only ChangeRecode with 3
    // runs.
    if (!mission) mission = missions->AcceptMission(uint32_t(packet.first));
    if (mission) missions->ChangeRecode(*mission, packet.second);
}

void ProcessPacket_MissionDelete(TcpClient*, NetPacket_Int& packet) {
    if (const auto missions = ShortcutOf(&HeroSubjects::get_Mission))
        missions->DeleteMission(uint32_t(packet.value), false);
}

void ProcessPacket_MissionComplete(TcpClient*, NetPacket_Int& packet) {
    if (const auto missions = ShortcutOf(&HeroSubjects::get_Mission))
        missions->CompleteMission(uint32_t(packet.value), true);
}

// Formations

void ProcessPacket_ChooseFormation(TcpClient*, NetPacket_Int& packet) {
    if (const auto formations = ShortcutOf(&HeroSubjects::get_Formation))
        formations->SetBattleUnit(uint32_t(packet.value));
}

/** The low half of the second number is the slot, the high one the unit. */
void ProcessPacket_JoinFormation(TcpClient*, NetPacket_IntInt& packet) {
    const auto formations = ShortcutOf(&HeroSubjects::get_Formation);
    if (!formations) return;
    // Unsigned before the shift, so that the high half comes out without sign extension.
    // 0x00030002 means slot 2 and unit 3.
    const auto place = uint32_t(packet.second);
    formations->JoinSlot(formations->QueryUnit(uint32_t(packet.first)), place & 0xFFFF,
                         place >> 16);
}

// Here the whole second number is the slot, unlike in JoinFormation, where the slot shares it with
// the unit.
void ProcessPacket_LeaveFormation(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto formations = ShortcutOf(&HeroSubjects::get_Formation))
        formations->LeaveSlot(formations->QueryUnit(uint32_t(packet.first)),
                              uint32_t(packet.second));
}

void ProcessPacket_AddFormation(TcpClient*, NetPacket_Int& packet) {
    const auto formations = ShortcutOf(&HeroSubjects::get_Formation);
    if (!formations) return;
    // The packet carries the key of an attribute record, and the unit is added by the Guid in that
    // record. A key that is not in the table is ignored.
    const auto* record = theAtt.Find<FormationIntensifyAttribute>(uint32_t(packet.value));
    if (record) formations->AddUnit(record->Guid);
}

// Timers and skills

void ProcessPacket_TimerSecsChg(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto timers = ShortcutOf(&HeroSubjects::get_TimePool))
        timers->OnServerSynch(TimePoolClassify(packet.first), packet.second);
}

// The second number is narrowed to eight bits, so only 0 to 255 get through unchanged.
void ProcessPacket_SkillUpLev(TcpClient*, NetPacket_IntInt& packet) {
    if (const auto skills = ShortcutOf(&HeroSubjects::get_Skill))
        skills->ChangeSkill(packet.first, uint8_t(packet.second));
}

// Progress in the dungeons

static void setScene(const NetPacket_SynchBattleSchedule& packet) {
    withSchedule([&](QVBattleSchedule& schedule) {
        schedule.SetScheduleScene(packet.scene, packet.battles);
    });
}

void ProcessPacket_SynchBattleSchedule(TcpClient*, NetPacket_SynchBattleSchedule& packet) {
    // Set before the schedule is looked up, so the flag takes effect even without one. Only the
    // value 1 turns it off.
    FightLayer::s_bTimeBtn = packet.flag != 1;
    setScene(packet);
}

void ProcessPacket_SynchAllBattleSchedule(TcpClient*, NetPacket_SynchAllBattleSchedule& packet) {
    withSchedule([&](QVBattleSchedule& schedule) {
        // A scene that the packet doesn't contain must be gone afterwards, so the old ones go
        // first. The refresh comes after the loop and doesn't see the half-filled schedule.
        schedule.Clear();
        for (const auto& scene : packet.scenes) schedule.AddScene(scene.name, scene.battles);
    });
}

// Uses the same record as SynchBattleSchedule, but leaves its flag alone.
void ProcessPacket_BuyChallenge(TcpClient*, NetPacket_SynchBattleSchedule& packet) {
    setScene(packet);
}

void ProcessPacket_DungeonOpenElite(TcpClient*, NetPacket_Null&) {
    if (CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer())
        display->showEliteOpen();
}

// Fights

void ProcessPacket_BattleSimulate(TcpClient*, NetReadStream& stream) {
    // Reported before the scene changes. StopLoadingLayer is the counterpart, which calls End()
    // when no fight follows.
    FightRequest::Came();
    GameScenes::shared()->SwitchTo_GameFightScene(stream);
}

// Has to arrive before its PlayBattleRecord, which passes on whatever text is kept at that moment.
void ProcessPacket_PlayBattleDescript(TcpClient*, NetPacket_String& packet) {
    battleDescription = packet.text;
}

void ProcessPacket_PlayBattleRecord(TcpClient*, NetReadStream& stream) {
    GameScenes::shared()->PlayBattleRecord(stream, battleDescription);
}

/** The first is asked for now, and each of the others when the one before it has ended. */
void ProcessPacket_PlayWarRecord(TcpClient*, NetPacket_PlayWarRecord& packet) {
    MainGameScene* scene = GameScenes::shared()->get_MainGameScene();
    if (!scene) return;
    scene->Records.Title = packet.text;
    battleDescription = {}; // of an earlier one
    if (packet.records.empty()) return;
    // Only the first battle is requested here, so the loop starts at 1: of three records one is
    // requested and two are queued.
    Request::OldBattle(packet.records[0]);
    for (size_t i = 1; i < packet.records.size(); ++i)
        scene->Records.PushBattleRecordFight(packet.records[i]);
}

/** There will be no fight: the plain screen goes as soon as nothing is loaded any more. */
void ProcessPacket_StopLoadingLayer(TcpClient*, NetPacket_Null&) {
    FightRequest::End();
    LoadingLayer::create("");
}

} // namespace Hollowmere
