/*
 * Joins the scripts of the hero's missions to fights against monsters. The monster's record and a
 * time, before or after the battle, select a script among the missions underway. A script for
 * before is played first and the fight starts from its callback; the one for after is handed on
 * with the fight request.
 */
#include "Classes/battle/fight_story.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/battle/fight_request.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"

namespace Hollowmere {

namespace {

/** The script that the mission plays at that time, or zero. */
_GUID findScript(const MissionAttribute& mission, MissionAnimateType time) {
    // A matching first slot with a zero script falls through to the second; if both match, the
    // first wins.
    if (mission.AnimateType == time && mission.guidAnimate) return mission.guidAnimate;
    return mission.AnimateType2 == time ? mission.guidAnimate2 : _GUID{};
}

/** The script of the last mission against that monster that has one, or zero. */
_GUID findScript(const _GUID& monster, MissionAnimateType time) {
    _GUID found;
    const auto hero = leadHero();
    const auto missions = hero ? hero->get_Mission() : nullptr;
    if (!missions) return found;
    for (const auto& [mission, kill] : missions->Underway<MissionPurpose_KillMonster>())
        if (kill->IsTarget(monster))
            if (const _GUID script = findScript(*mission->Attribute, time)) found = script;
    return found;
}

} // namespace

bool HasStory(const QVPopulaceUnit& monster) {
    const _GUID& record = monster.get_Attribute()->Guid;
    return findScript(record, MissionAnimate_BeforeBattle) ||
           findScript(record, MissionAnimate_AfterBattle);
}

void FightAfterStory(const std::shared_ptr<QVPopulaceUnit>& monster) {
    const _GUID& record = monster->get_Attribute()->Guid;
    const _GUID before = findScript(record, MissionAnimate_BeforeBattle);
    const _GUID after = findScript(record, MissionAnimate_AfterBattle);
    // Begun before the story plays; each branch below then passes on to either Fight or End.
    FightRequest::Begin();
    // The captured pointer keeps the monster alive during the story, but it may have lost its
    // scene by then.
    const bool isTold = PlayStory(before, [monster, after] {
        if (monster->get_Scene())
            FightRequest::Fight(*monster, after);
        else
            FightRequest::End(); // the hero is elsewhere
    });
    if (!isTold) FightRequest::Fight(*monster, after);
}

// On false, `then` is neither stored nor called, so the caller must go on by itself.
bool PlayStory(const _GUID& script, const PYX::Delegate<void()>& then) {
    CMainGameLayer* display = mainScreen();
    MissionAnimateLayer* stage = script && display ? display->getMissionAnimateLayer() : nullptr;
    if (!stage) return false;
    stage->m_finishedCallback = then;
    display->PlayMissionAnimate(script);
    return true;
}

} // namespace Hollowmere
