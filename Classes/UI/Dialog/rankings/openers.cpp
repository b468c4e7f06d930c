#include "Classes/UI/Dialog/rankings/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnPaiHangBang(pane::Object*) {
    const bool wasThere = getNewTopListLayer(true);
    openTopListDialog();
    if (wasThere) with(getNewTopListLayer(true), [](auto& list) { list.selectTopType(0); });
}

} // namespace Hollowmere
