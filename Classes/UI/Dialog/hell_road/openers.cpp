#include "Classes/UI/Dialog/hell_road/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnScdDungeonHellRoadCallback(pane::Object*) {
    whenLoaded(28, [this] {
        with(getDungeonHellRoad(), [&](auto& road) { show(road, Fullscreen, kNoCorner, Guided); });
    });
}

} // namespace Hollowmere
