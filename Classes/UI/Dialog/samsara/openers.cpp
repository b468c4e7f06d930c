/*
 * Opens the samsara tower as a guided fullscreen dialog once whenLoaded runs the callback,
 * provided the dialog exists.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/samsara/dungeon_samsara.h"

namespace Hollowmere {

void DialogCatalogue::btnScdDungeonSamsaraCallback(pane::Object*) {
    whenLoaded(45, [this] {
        if (auto* tower = getDungeonSamsara()) show(*tower, Fullscreen, kNoCorner, Guided);
    });
}

} // namespace Hollowmere
