#include "Classes/UI/Dialog/daily_missions/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnDailyMissionLayerCallback(pane::Object*) {
    with(getDailyMissionLayer(),
         [&](auto& missions) { show(missions, Fullscreen, kNoCorner, Unguided); });
}

} // namespace Hollowmere
