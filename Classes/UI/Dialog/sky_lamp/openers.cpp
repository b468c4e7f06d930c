#include "Classes/UI/Dialog/sky_lamp/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnskyLampCallback(pane::Object*) {
    display().closeScdBtns(false);
    with(getSkyLampLayer(), [&](auto& lamps) {
        lamps.synchCard();
        lamps.refreshData();
        show(lamps, Centred, kNoCorner, Guided);
    });
}

} // namespace Hollowmere
