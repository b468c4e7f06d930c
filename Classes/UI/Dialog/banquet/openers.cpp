#include "Classes/UI/Dialog/banquet/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnScdDungeonBanquetCallback(pane::Object*) {
    whenLoaded(23, [this] {
        with(getDungeonBanquet(), [&](auto& meal) { show(meal, Fullscreen, kTools, Guided); });
    });
}

} // namespace Hollowmere
