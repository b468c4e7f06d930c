/*
 * Opens the gem dialog, or plays the digging animation in it. The layer is shown before anything
 * is selected in it, a negative `rankId` skips the selection, and the newbie guide starts last.
 */
#include "Classes/UI/Dialog/gems/equipment_gem_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/world.h"

namespace Hollowmere {

void DialogCatalogue::openEquipGemDialg(int rankId) {
    if (!GameWorld::shared()->checkSpecFuncOpen(0, true)) return;
    auto* gems = getEquipGemLayer();
    if (!gems) return;
    show(*gems, Fullscreen, kNoCorner, Unguided);
    if (rankId >= 0) gems->OnBuddyClicked(rankId, 1);
    gems->showFillable();
    display().openNewbieGuidLayer(gems, true, 0, 0);
}

void DialogCatalogue::showDigHole(int rankId, int wornSlot) {
    if (auto* gems = getEquipGemLayer(true)) gems->showDigHoleAnimation(rankId, wornSlot);
}

} // namespace Hollowmere
