/*
 * Opens the rankings and returns a dialog that was already there to its first ranking, type 0.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/rankings/new_top_list_layer.h"

namespace Hollowmere {

void DialogCatalogue::btnPaiHangBang(pane::Object*) {
    const bool wasThere = getNewTopListLayer(true);
    openTopListDialog();
    if (auto* list = getNewTopListLayer(true); list && wasThere) list->selectTopType(0);
}

} // namespace Hollowmere
