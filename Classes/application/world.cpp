/*
 * Holds the player's hero and passes packets and requests on to the map, scene or main screen.
 * These are looked up anew in each call, so no pointer to them outlives a scene change here, and a
 * call that finds none has no effect. A hero arrives through CreateLeadRole, which either reloads
 * the present object or replaces it through set_LeadPlayer. The two check functions test whether a
 * function is open to the hero and can show a tip with the reason if not.
 */
#include "Classes/application/world.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/activity.h"
#include "Classes/application/config.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/login.h"
#include "Classes/application/scenes.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/battle/fight_request.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/gems_rules.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/interaction.h"
#include "Classes/unit/populace_unit.h"
#include "framework/path.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

constexpr int kTipSeconds = 6;
constexpr int kSoulHouse = 23; // number of the home function

void tip(const XString& text) {
    TipInfoLayer::create(text, kTipSeconds, false);
}

} // namespace

/** Another player on the same device has not agreed to pay without a question. */
static void keepChoicesOf(const XString& hero) {
    XmlParse& profile = GameConfig::shared()->get_Profile();
    // The profile stores the choices under "Affirm" together with one hero name. Unless that name
    // equals this hero's, the whole node goes, so one player's choices never apply to the next.
    if (!(profile.FindAttribValueEx("Affirm/hero") == hero)) profile.DelNode("Affirm", true);
}

bool GameWorld::CreateLeadRole(const NetPacket_LoadHero& packet) {
    keepChoicesOf(packet.name);
    GameLogin::shared()->set_PlatformAccountKey(packet.applicationTexts[0]);
    // The present object is loaded again only if the scene comes back and the GUID is the same;
    // whoever holds a pointer to it then keeps the current hero. The null test must stand before
    // the GUID is read. In all other cases a fresh object takes its place before loading.
    const bool comesBack =
        MainGameScene::ComesBack() && leadPlayer_ && leadPlayer_->get_HeroGuid() == packet.guid;
    if (!comesBack) set_LeadPlayer(QVHeroUnit::make());
    // On failure the hero stays set, but its award token is not passed on.
    if (!leadPlayer_->Load(packet)) return false;
    Activity::shared().SetAwardNotifyToken(leadPlayer_->get_Name(),
                                           _Guid2StringA(leadPlayer_->get_AwardToken()));
    return true;
}

void GameWorld::set_LeadPlayer(std::shared_ptr<QVHeroUnit> hero) {
    // The new hero is in place before anything is ended or destroyed, so code called from here
    // that asks for the lead player gets the new one. The local pointer keeps the former hero
    // alive until its last update. Don't pass the current hero again: it would be destroyed while
    // still in use.
    const auto before = std::exchange(leadPlayer_, std::move(hero));
    // Runs even if there was no former hero.
    FightRequest::End();
    if (!before) return;
    before->Destroy();
    before->update(0);
}

SceneWithRole* GameWorld::get_Map() const {
    const MainGameScene* scene = GameScenes::shared()->get_MainGameScene();
    return scene ? scene->get_Map() : nullptr;
}

void GameWorld::CreatePopulace(const NetPacket_LoadPopulace& packet) {
    if (SceneWithRole* map = get_Map()) map->CreatePopulace(packet);
}

void GameWorld::SyncPopulaceBlood(const NetPacket_SyncPopulaceBlood& packet) {
    if (SceneWithRole* map = get_Map()) map->SyncPopulaceBlood(packet);
}

void GameWorld::DeletePlayer(uint32_t unitId) {
    if (SceneWithRole* map = get_Map()) map->DeleteUnit(unitId);
}

void GameWorld::CreatePlayer(const NetPacket_LoadPlayer& packet) {
    if (MainGameScene* scene = GameScenes::shared()->get_MainGameScene())
        scene->CreatePlayer(packet);
}

bool GameWorld::StillMeets(const QVPopulaceUnit& unit) const {
    CMainGameLayer* display = mainScreen();
    // An open dialog matters only for a unit on the current map. Without a main screen, or for a
    // unit of another scene, the answer is yes.
    return !display || unit.get_Scene() != get_Map() || !display->HasOtherUI();
}

bool GameWorld::showNpcInteraction(const std::shared_ptr<QVPopulaceUnit>& npc, bool missionsOnly) {
    CMainGameLayer* display = mainScreen();
    // False also when there is no main screen to show anything on.
    return display && display->showNpcInteraction(npc, missionsOnly);
}

void GameWorld::showMissionInteraction(const std::shared_ptr<QVPopulaceUnit>& npc,
                                       PopulaceFunction_Mission_Effector* mission) {
    if (CMainGameLayer* display = mainScreen()) display->showMissionInteraction(npc, mission);
}

// Works only within the current map: false tells the caller that the hero is somewhere else. The
// scene name must equal the map's file path relative to "scene/".
bool GameWorld::NavigateTo(const char* scene, int x, int y, pane::Finite* onArrival) {
    const SceneWithRole* map = get_Map();
    if (!map || _pyxFileGetRelativePathA("scene/", map->get_FilePath()) != scene) return false;
    // The hero heads for the point that PlaceBefore derives from the target and the hero, not for
    // x, y itself. Without a hero the result is still true, but onArrival is not passed on.
    if (leadPlayer_)
        leadPlayer_->MoveAndSend(PlaceBefore({float(x), float(y)}, *leadPlayer_), onArrival);
    return true;
}

bool GameWorld::checkSpecFuncOpen(int id, bool showsTip) {
    // 0 is the only id known here; any other counts as closed and shows no tip.
    if (id != 0 || !leadPlayer_) return false;
    if (leadPlayer_->get_Level() >= kFirstGemLevel) return true;
    if (showsTip) tip(PYX::FormatTranslated("该功能需要等级升至%d级", kFirstGemLevel));
    return false;
}

// IsFuncOpened alone decides; the rule in the table serves only to word the tip. The index must
// therefore mean the same function in both.
bool GameWorld::checkMainBtnFuncOpen(int index, bool showsTip) {
    // The sign is tested first, because the index is later converted to unsigned and used on the
    // vector.
    if (!leadPlayer_ || index < 0 || index >= int(theAtt.MainBtnOpenRules.size())) return false;
    if (leadPlayer_->IsFuncOpened(unsigned(index))) return true;
    if (!showsTip) return false;
    // The tip names the first condition that the rule contains.
    const MainBtnOpenRuleAtt& rule = theAtt.MainBtnOpenRules[index];
    // Missions come before the level, and the level before the home function. A rule with
    // CompletedMission 0, AcceptedMission 120 and Level 30 gives id 120 and the "accept" text;
    // level 30 is not mentioned.
    if (rule.CompletedMission || rule.AcceptedMission) {
        const bool toComplete = rule.CompletedMission != 0;
        const uint32_t id = uint32_t(toComplete ? rule.CompletedMission : rule.AcceptedMission);
        const MissionAttribute* mission = theAtt.Find<MissionAttribute>(id);
        // An unknown mission shows no tip at all, since the branches below are skipped once a
        // mission id is set.
        if (mission)
            tip(toComplete
                    ? PYX::FormatTranslated("该功能需要完成%d级主线任务<%s>",
                                            int(mission->RequireMinLevel), mission->Name.c_str())
                    : PYX::FormatTranslated("该功能需要接取%d级主线任务<%s>",
                                            int(mission->RequireMinLevel), mission->Name.c_str()));
    } else if (rule.Level) {
        tip(PYX::FormatTranslated("该功能需要等级升至%d级", int(rule.Level)));
    } else if (rule.HomeFunc == kSoulHouse) {
        tip(TR("该功能需要自宅中炼魂馆升至30级"));
    }
    return false;
}

} // namespace Hollowmere
