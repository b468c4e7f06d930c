#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"

#include <utility>

namespace Hollowmere {

/** The same story comes again before a fight that was lost. */
void DialogCatalogue::PlayMissionAnimate(const _GUID& animation) {
    if (auto* stage = getMissionAnimateLayer()) {
        show(*stage, Fullscreen, kNoCorner, Unguided);
        stage->SetId(animation, std::exchange(lastStory_, animation) == animation);
    }
}

} // namespace Hollowmere
