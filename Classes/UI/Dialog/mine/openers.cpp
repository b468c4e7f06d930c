#include "Classes/UI/Dialog/mine/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

bool DialogCatalogue::openMineFieldDialog(MineralClassify mineral) {
    return with(getMineFieldLayer(), [&](auto& mines) {
        show(mines, Fullscreen, kChatAndTools, Unguided);
        mines.setPage(mineral);
        display().openNewbieGuidLayer(&mines, true, 0, 0);
    });
}

} // namespace Hollowmere
