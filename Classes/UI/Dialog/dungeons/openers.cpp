#include "Classes/UI/Dialog/dungeons/big_map.h"
#include "Classes/UI/Dialog/dungeons/dungeon_attack_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_select_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/messages.h"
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
        dungeon->SceneFile = scene;
        display().replaceFullscreenUI(dungeon, kChatAndTools | kSideToolBar | kMissionTracker);
    } else if (!open) {
        if (dungeon) display().popTopmostUI(dungeon);
        display().showSceneName("");
    }
}

void DialogCatalogue::openEliteDungeonDialog() {
    constexpr unsigned kSecondZone = 1;
    openOrCloseDungeonSelect(true);
    XString scene;
    if (auto* zones = getDungeonSelectLayer(true)) scene = zones->getSceneFile(kSecondZone);
    if (scene.IsEmpty()) {
        refuse(TR("第二处副本开放以后才有精英副本"));
        return;
    }
    openOrCloseDungeonSelect(false);
    openOrCloseDungeon(true, scene);
    if (auto* dungeon = getDungeonLayer(true)) dungeon->SwitchChannelCallback(nullptr);
}

void DialogCatalogue::showEliteOpen() {
    if (auto* dungeon = getDungeonLayer()) dungeon->EliteOpen();
}

bool DialogCatalogue::openDungeonAttackDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                              const REF<PopulaceFunctionEffector>& battle) {
    auto* attack = getDungeonAttackLayer();
    if (!attack) return false;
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
