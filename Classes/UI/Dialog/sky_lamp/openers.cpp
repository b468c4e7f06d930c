/*
 * Opens the sky-lamp dialog after requesting its cards and drawing the known values, so it appears
 * with its contents filled in.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/sky_lamp/sky_lamp_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnskyLampCallback(pane::Object*) {
    display().closeScdBtns(false);
    if (auto* lamps = getSkyLampLayer()) {
        lamps->synchCard();
        lamps->refreshData();
        show(*lamps, Centred, kDefaultCorners, Guided);
    }
}

} // namespace Hollowmere
