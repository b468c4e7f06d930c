#include "Classes/UI/Dialog/gems/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

bool DialogCatalogue::openEquipGemDialg(int rankId) {
    return with(getEquipGemLayer(), [&](auto& gems) {
        show(gems, Fullscreen, kNoCorner, Unguided);
        if (rankId >= 0) gems.OnBuddyClicked(rankId, 1);
        display().openNewbieGuidLayer(&gems, true, 0, 0);
    });
}

void DialogCatalogue::showDigHole(int rankId, int wornSlot) {
    with(getEquipGemLayer(true), [&](auto& gems) { gems.showDigHoleAnimation(rankId, wornSlot); });
}

} // namespace Hollowmere
