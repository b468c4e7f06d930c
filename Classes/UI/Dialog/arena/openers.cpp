#include "Classes/UI/Dialog/arena/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnScdAthleticsCallback(pane::Object*) {
    with(getAthleticsLayer(), [&](auto& arena) { show(arena, Fullscreen, kNoCorner, Guided); });
}

} // namespace Hollowmere
