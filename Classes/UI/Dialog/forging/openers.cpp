#include "Classes/UI/Dialog/forging/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

bool DialogCatalogue::openEquipForgeDialg(int rankId) {
    return with(getEquipForgeLayer(), [&](auto& forge) {
        show(forge, Fullscreen, kNoCorner, Unguided);
        if (rankId >= 0) forge.OnBuddyClicked(rankId, 1);
        display().openNewbieGuidLayer(&forge, true, 0, 0);
    });
}

} // namespace Hollowmere
