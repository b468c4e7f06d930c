/*
 * Shows the banquet dialog full screen once `whenLoaded` runs the callback, and does nothing when
 * there is no dialog.
 */
#include "Classes/UI/Dialog/banquet/dungeon_banquet.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnScdDungeonBanquetCallback(pane::Object*) {
    whenLoaded(23, [this] {
        if (auto* meal = getDungeonBanquet()) show(*meal, Fullscreen, kTools, Guided);
    });
}

} // namespace Hollowmere
