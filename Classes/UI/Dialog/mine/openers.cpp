#include "Classes/UI/Dialog/mine/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::openMineFieldDialog(MineralClassify mineral) {
    with(getMineFieldLayer(), [&](auto& mines) {
        show(mines, Fullscreen, kChatAndTools, Unguided);
        mines.setPage(mineral);
        display().openNewbieGuidLayer(&mines, true, 0, 0);
    });
}

} // namespace Hollowmere
