#include "Classes/UI/Dialog/dungeons/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/messages.h"
#include "framework/translation.h"

namespace Hollowmere {

bool DialogCatalogue::openOrCloseBigMap(bool open) {
    return with(getBigMap(!open), [&](auto& map) {
        if (open)
            display().replaceFullscreenUI(&map, kNoCorner);
        else
            display().popTopmostUI(&map);
    });
}

bool DialogCatalogue::openOrCloseDungeonSelect(bool open) {
    return with(getDungeonSelectLayer(!open), [&](auto& zones) {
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
    if (scene.IsEmpty()) {
        refuse(TR("第二处副本开放以后才有精英副本"));
        return;
    }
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

bool DialogCatalogue::openDungeonSweepDialog(const std::shared_ptr<QVPopulaceUnit>& monster,
                                             const REF<PopulaceFunctionEffector>& battle) {
    return with(getDungeonSweepLayer(), [&](auto& sweep) {
        sweep.OnShow(monster, battle);
        show(sweep, Centred, kDefaultCorners, Guided);
    });
}

} // namespace Hollowmere
