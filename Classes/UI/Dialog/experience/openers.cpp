#include "Classes/UI/Dialog/experience/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnExpCallback(pane::Object*) {
    with(getExpAccumulatorLayer(),
         [&](auto& experience) { show(experience, Centred, kDefaultCorners, Unguided); });
}

} // namespace Hollowmere
