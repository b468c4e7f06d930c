/*
 * Shows the mine layer at a given page with its newbie guide.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/mine/mine_field_layer.h"

namespace Hollowmere {

bool DialogCatalogue::openMineFieldDialog(MineralClassify mineral) {
    auto* mines = getMineFieldLayer();
    if (!mines) return false;
    // Unguided here, since the guide is opened below, once the page is set.
    show(*mines, Fullscreen, kChatAndTools, Unguided);
    mines->setPage(mineral);
    display().openNewbieGuidLayer(mines, true, 0, 0);
    return true;
}

} // namespace Hollowmere
