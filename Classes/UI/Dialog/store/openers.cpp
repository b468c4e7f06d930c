#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/store/store_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/netpkt/keep_alive.h"

#include <memory>
#include <optional>
#include <utility>

namespace Hollowmere {

/** The player who has pressed the button and waits for the catalogue. The server may also open the
 *  store without that. */
static std::optional<WaitingPlayer> waiting;

void DialogCatalogue::openStoreDialog() {
    if (const auto player = std::exchange(waiting, {}); player && !player->waits()) return;
    GameDialogs::shared()->kitbagMode = Kitbag_Store;
    if (auto* store = getStoreLayer()) show(*store, Fullscreen, kNoCorner, Unguided);
}

/** Expires with the answer to the request, or with the connection. */
static std::weak_ptr<char> asked;

/** Further taps send nothing while the first one waits: a second answer would open the store above
 *  what the player has opened there. */
void DialogCatalogue::openStore() {
    waiting.emplace(&display());
    if (!asked.expired()) return;
    const auto request = std::make_shared<char>();
    asked = request;
    StoreLayer::OnOpenStore();
    WhenAllIsAnswered([request] {});
}

} // namespace Hollowmere
