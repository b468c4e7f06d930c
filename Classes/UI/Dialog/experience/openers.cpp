/*
 * Opens the layer of accumulated experience in the centre of the screen, if it can be made.
 */
#include "Classes/UI/Dialog/experience/exp_accumulator_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnExpCallback(pane::Object*) {
    if (auto* experience = getExpAccumulatorLayer())
        show(*experience, Centred, kDefaultCorners, Unguided);
}

} // namespace Hollowmere
