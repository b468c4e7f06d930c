#include "Classes/UI/Dialog/gems/equipment_gem_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/world.h"

namespace Hollowmere {

bool DialogCatalogue::openEquipGemDialg(int rankId) {
    if (!GameWorld::shared()->checkSpecFuncOpen(0, true)) return false;
    auto* gems = getEquipGemLayer();
    if (!gems) return false;
    show(*gems, Fullscreen, kNoCorner, Unguided);
    if (rankId >= 0) gems->OnBuddyClicked(rankId, 1);
    display().openNewbieGuidLayer(gems, true, 0, 0);
    return true;
}

void DialogCatalogue::showDigHole(int rankId, int wornSlot) {
    if (auto* gems = getEquipGemLayer(true)) gems->showDigHoleAnimation(rankId, wornSlot);
}

} // namespace Hollowmere
