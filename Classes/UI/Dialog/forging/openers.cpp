/*
 * Shows the forge dialog, selects a buddy in it unless rankId is negative, and then opens the
 * newbie guide on the visible dialog.
 */
#include "Classes/UI/Dialog/forging/equipment_forge_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

bool DialogCatalogue::openEquipForgeDialg(int rankId) {
    auto* forge = getEquipForgeLayer();
    if (!forge) return false;
    show(*forge, Fullscreen, kNoCorner, Unguided);
    if (rankId >= 0) forge->OnBuddyClicked(rankId, 1);
    display().openNewbieGuidLayer(forge, true, 0, 0);
    return true;
}

} // namespace Hollowmere
