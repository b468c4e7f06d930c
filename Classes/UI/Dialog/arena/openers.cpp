/*
 * Opens the arena dialog in fullscreen; if there is no dialog to be had, nothing happens.
 */
#include "Classes/UI/Dialog/arena/athletics_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnScdAthleticsCallback(pane::Object*) {
    if (auto* arena = getAthleticsLayer()) show(*arena, Fullscreen, kNoCorner, Guided);
}

} // namespace Hollowmere
