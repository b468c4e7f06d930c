#include "Classes/UI/Dialog/store/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"

namespace Hollowmere {

void DialogCatalogue::openStoreDialog() {
    GameDialogs::shared()->kitbagMode = Kitbag_Store;
    with(getStoreLayer(), [&](auto& store) { show(store, Fullscreen, kNoCorner, Unguided); });
}

void DialogCatalogue::openStore() {
    ifExists<StoreLayer>([]<class Store>() { Store::OnOpenStore(); });
}

} // namespace Hollowmere
