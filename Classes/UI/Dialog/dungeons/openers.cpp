#include "Classes/UI/Dialog/dungeons/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::openOrCloseBigMap(bool open) {
    with(getBigMap(!open), [&](auto& map) {
        if (open)
            display().replaceFullscreenUI(&map, kNoCorner);
        else
            display().popTopmostUI(&map);
    });
}

void DialogCatalogue::openOrCloseDungeonSelect(bool open) {
    with(getDungeonSelectLayer(!open), [&](auto& zones) {
        if (open)
            display().replaceFullscreenUI(&zones, kNoCorner);
        else
            display().popTopmostUI(&zones);
    });
}

void DialogCatalogue::openOrCloseDungeon(bool open, const XString& scene) {
    with(getDungeonLayer(!open), [&](auto& dungeon) {
        if (!open) return display().popTopmostUI(&dungeon);
        dungeon.SceneFile = scene;
        display().replaceFullscreenUI(&dungeon, kChatAndTools | kSideToolBar | kMissionTracker);
    });
    if (!open) display().showSceneName("");
}

void DialogCatalogue::openEliteDungeonDialog() {
    constexpr unsigned kSecondZone = 1;
    openOrCloseDungeonSelect(true);
    XString scene;
    with(getDungeonSelectLayer(true),
         [&](auto& zones) { scene = zones.getSceneFile(kSecondZone); });
    if (scene.IsEmpty()) return;
    openOrCloseDungeonSelect(false);
    openOrCloseDungeon(true, scene);
    with(getDungeonLayer(true), [](auto& dungeon) { dungeon.SwitchChannelCallback(nullptr); });
}

void DialogCatalogue::showEliteOpen() {
    with(getDungeonLayer(), [](auto& dungeon) { dungeon.EliteOpen(); });
}

bool DialogCatalogue::openDungeonAttackDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                              const REF<PopulaceFunctionEffector>& battle) {
    bool shown = false;
    with(getDungeonAttackLayer(), [&](auto& attack) {
        attack.OnShow(monster, battle);
        show(attack, Centred, kDefaultCorners, Guided);
        shown = true;
    });
    return shown;
}

void DialogCatalogue::openDungeonSweepDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                             const REF<PopulaceFunctionEffector>& battle) {
    with(getDungeonSweepLayer(), [&](auto& sweep) {
        sweep.OnShow(monster, battle);
        show(sweep, Centred, kDefaultCorners, Guided);
    });
}

} // namespace Hollowmere
