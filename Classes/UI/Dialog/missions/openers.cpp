#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"

namespace Hollowmere {

void DialogCatalogue::PlayMissionAnimate(const _GUID& animation) {
    if (auto* stage = getMissionAnimateLayer()) {
        show(*stage, Fullscreen, kNoCorner, Unguided);
        stage->SetId(animation);
    }
}

} // namespace Hollowmere
