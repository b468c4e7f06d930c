/*
 * Opens and closes the dungeon dialogs for the catalogue. The map, the selection and the dungeon
 * itself take the full screen, while the attack and sweep dialogs are filled first and then shown
 * centred. The way into the elite dungeons also chooses the scene, by comparing the power of the
 * team with what the maps recommend.
 */
#include "Classes/UI/Dialog/dungeons/big_map.h"
#include "Classes/UI/Dialog/dungeons/dungeon_attack_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_select_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_zones.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

namespace Hollowmere {

bool DialogCatalogue::openOrCloseBigMap(bool open) {
    auto* map = getBigMap(!open);
    if (!map) return false;
    if (open)
        display().replaceFullscreenUI(map, kNoCorner);
    else
        display().popTopmostUI(map);
    return true;
}

bool DialogCatalogue::openOrCloseDungeonSelect(bool open) {
    auto* zones = getDungeonSelectLayer(!open);
    if (!zones) return false;
    if (open)
        display().replaceFullscreenUI(zones, kNoCorner);
    else
        display().popTopmostUI(zones);
    return true;
}

void DialogCatalogue::openOrCloseDungeon(bool open, const XString& scene) {
    auto* dungeon = getDungeonLayer(!open);
    if (dungeon && open) {
        // The scene is set before the layer goes onto the screen, so that it is already there when
        // the layer is shown.
        dungeon->SceneFile = scene;
        display().replaceFullscreenUI(dungeon, kChatAndTools | kSideToolBar | kMissionTracker);
    } else if (!open) {
        if (dungeon) display().popTopmostUI(dungeon);
        // The name of the scene is cleared on closing even when there was no layer to take away.
        display().showSceneName("");
    }
}

/** The last elite dungeon whose leader the team can beat, or else the first open one; empty before
 *  any has opened. */
static XString findEliteDungeon() {
    const auto hero = leadHero();
    const auto fights = heroSubject<QVBattleSchedule>();
    XString found;
    if (!hero || !fights) return found;
    const auto zones = DungeonZones(hero->get_Level(), /* elite */ true);
    // The walk goes from the last dungeon to the first, and found is overwritten by every open one
    // until the team is strong enough. With open dungeons of 1000, 3000 and 5000, a team of 3500
    // gets the one of 3000. A team of 500 never breaks off and ends with the one of 1000.
    for (auto zone = zones.rbegin(); zone != zones.rend(); ++zone) {
        if (!fights->BattleCopyOpened((*zone)->Scene)) continue;
        found = (*zone)->Scene;
        // The hardest battle of the map decides, not the easiest. A map without recommended powers
        // counts as 0 and is accepted.
        if (RecommendedPowersOf(found).most <= hero->GetFormationFightPower()) break;
    }
    return found;
}

void DialogCatalogue::openEliteDungeonDialog() {
    const XString scene = findEliteDungeon();
    if (scene.IsEmpty()) {
        refuse(TR("通关后才可进入精英本，精英本中掉落鬼器"));
        return;
    }
    openOrCloseDungeon(false, {}); // an open one would keep its map
    openOrCloseDungeon(true, scene);
}

void DialogCatalogue::showEliteOpen() {
    // Without a layer there is nothing to tell, and the call does nothing.
    if (auto* dungeon = getDungeonLayer()) dungeon->EliteOpen();
}

bool DialogCatalogue::openDungeonAttackDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                              const REF<PopulaceFunctionEffector>& battle) {
    auto* attack = getDungeonAttackLayer();
    if (!attack) return false;
    // The contents are filled in before the dialog is shown. False means that the layer could not
    // be had and nothing was opened.
    attack->OnShow(monster, battle);
    show(*attack, Centred, kDefaultCorners, Guided);
    return true;
}

bool DialogCatalogue::openDungeonSweepDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                             const REF<PopulaceFunctionEffector>& battle) {
    auto* sweep = getDungeonSweepLayer();
    if (!sweep) return false;
    sweep->OnShow(monster, battle);
    show(*sweep, Centred, kDefaultCorners, Guided);
    return true;
}

} // namespace Hollowmere
