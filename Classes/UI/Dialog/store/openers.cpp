#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/store/store_layer.h"
#include "Classes/application/dialogs.h"

#include <optional>
#include <utility>

namespace Hollowmere {

/** The player who has pressed the button and waits for the catalogue. The server may also open the
 *  store without that. */
static std::optional<WaitingPlayer> waiting;

void DialogCatalogue::openStoreDialog() {
    if (const auto asked = std::exchange(waiting, {}); asked && !asked->waits()) return;
    GameDialogs::shared()->kitbagMode = Kitbag_Store;
    if (auto* store = getStoreLayer()) show(*store, Fullscreen, kNoCorner, Unguided);
}

void DialogCatalogue::openStore() {
    waiting.emplace(&display());
    StoreLayer::OnOpenStore();
}

} // namespace Hollowmere
