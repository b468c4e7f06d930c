#include "Classes/UI/Dialog/missions/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::PlayMissionAnimate(const _GUID& animation) {
    with(getMissionAnimateLayer(), [&](auto& stage) {
        show(stage, Fullscreen, kNoCorner, Unguided);
        stage.SetId(animation);
    });
}

} // namespace Hollowmere
