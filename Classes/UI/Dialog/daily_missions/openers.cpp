/*
 * Opens the daily mission dialog full screen from a button, and does nothing when the layer is
 * null.
 */
#include "Classes/UI/Dialog/daily_missions/daily_mission_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnDailyMissionLayerCallback(pane::Object*) {
    if (auto* missions = getDailyMissionLayer()) show(*missions, Fullscreen, kNoCorner, Unguided);
}

} // namespace Hollowmere
