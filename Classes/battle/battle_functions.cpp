// What happens when the hero reaches a monster, or a chest that monsters guard.

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/populace_functions.h"
#include "Classes/battle/fight_request.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

/** The mission's script for that moment, or zero. */
_GUID findScript(const MissionAttribute& mission, MissionAnimateType time) {
    if (mission.AnimateType == time && mission.guidAnimate) return mission.guidAnimate;
    return mission.AnimateType2 == time ? mission.guidAnimate2 : _GUID{};
}

/** Of the hero's missions against that monster, the last one with a script is used. */
_GUID findScript(const QVHeroUnit& hero, const _GUID& monster, MissionAnimateType time) {
    _GUID found;
    if (!hero.get_Mission()) return found;
    for (const auto& mission : hero.get_Mission()->get_Missions()) {
        const MissionAttribute& record = *mission->Attribute;
        if (record.PurposeType != MissionPurpose_Kill || !record.Purpose->IsTarget(monster))
            continue;
        if (const _GUID script = findScript(record, time)) found = script;
    }
    return found;
}

/** Plays the story before the fight, if there is one. */
void fightAfterStory(CMainGameLayer& display, const QVHeroUnit& hero, const OfferingUnit& monster) {
    const _GUID& record = monster->get_Attribute()->Guid;
    const _GUID before = findScript(hero, record, MissionAnimate_BeforeBattle);
    const _GUID after = findScript(hero, record, MissionAnimate_AfterBattle);
    MissionAnimateLayer* stage = before ? display.getMissionAnimateLayer() : nullptr;
    if (!stage) return FightRequest::Fight(*monster, after);
    FightRequest::Begin();
    stage->m_finishedCallback = [monster, after] {
        if (monster->get_Scene())
            FightRequest::Fight(*monster, after);
        else
            FightRequest::End(); // the hero has left the map
    };
    display.PlayMissionAnimate(before);
}

} // namespace

bool PopulaceFunction_Battle_Effector::OnInteraction(const OfferedHero& hero,
                                                     const OfferingUnit& unit) const {
    if (CheckInteraction(hero) != 0 || !unit || !unit->get_Scene()) return false;
    const auto* figure = dynamic_cast<PopulaceShape*>(unit->GetActionShape());
    if (!figure) return false;
    if (figure->get_Gray()) return refuse(TR("请先击败前面的怪"));
    CMainGameLayer* display = mainScreen();
    if (!display) return false;
    if (figure->Open) return display->openDungeonAttackDialog(unit, Clone());
    if (FightRequest::CanPay(*hero, *unit) && !FightRequest::Waits())
        fightAfterStory(*display, *hero, unit);
    return true;
}

bool PopulaceFunction_FinishBattleCopy_Effector::OnInteraction(const OfferedHero& hero,
                                                               const OfferingUnit& unit) const {
    if (CheckInteraction(hero) != 0) return false;
    if (CheckBattleCopyFinished(hero, unit.get()) != Chest_Ready)
        return refuse(TR("请击败所有守护宝箱的怪物"));
    if (FightRequest::CanPay(*hero, *unit))
        FightRequest::Send(unit->get_UnitId(), FightRequest::SceneOf(*unit));
    return true;
}

PopulaceFunction_FinishBattleCopy_Effector::ChestState
PopulaceFunction_FinishBattleCopy_Effector::CheckBattleCopyFinished(
    const OfferedHero& hero, const QVPopulaceUnit* unit) const {
    if (!hero || !unit || !unit->get_Scene()) return Chest_Guarded;
    const auto schedule = heroSubject<QVBattleSchedule>();
    const auto* won =
        schedule ? schedule->QueryScheduleScene(FightRequest::SceneOf(*unit)) : nullptr;
    if (!won) return Chest_Guarded;
    const auto isWon = [won](const QVPopulaceUnit& other) {
        return FindBattle(*won, other.BID & 0xFFFF) != nullptr;
    };
    if (isWon(*unit)) return Chest_Taken;
    for (const auto& [id, other] : unit->get_Scene()->get_Populace())
        if (dynamic_cast<PopulaceFunction_Battle_Effector*>(other->PlacedFunction.get()) &&
            !isWon(*other))
            return Chest_Guarded;
    return Chest_Ready;
}

void PopulaceFunction_FinishBattleCopy_Effector::FlushPopulace(QVPopulaceUnit* unit) const {
    auto* figure = dynamic_cast<PopulaceShape*>(unit->GetActionShape());
    const auto hero = leadHero();
    if (!figure || !hero) return;
    const ChestState state = CheckBattleCopyFinished(hero, unit);
    figure->set_ActName(state == Chest_Taken     ? "已领取"
                        : state == Chest_Guarded ? "不可领"
                                                 : "未领取",
                        true, true);
}

} // namespace Hollowmere
