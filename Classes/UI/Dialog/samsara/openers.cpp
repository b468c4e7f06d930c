#include "Classes/UI/Dialog/samsara/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnScdDungeonSamsaraCallback(pane::Object*) {
    whenLoaded(45, [this] {
        with(getDungeonSamsara(), [&](auto& tower) { show(tower, Fullscreen, kNoCorner, Guided); });
    });
}

} // namespace Hollowmere
