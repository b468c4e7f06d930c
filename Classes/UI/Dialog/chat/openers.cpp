/*
 * Opens the private chat with a named player. The layer gets its partner before it is shown; an
 * empty name opens nothing.
 */
#include "Classes/UI/Dialog/chat/chat_private_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::openPrivateChatDialog(const XString& name) {
    if (name.IsEmpty()) return;
    if (auto* chat = getChatPrivateLayer()) {
        chat->setTargetName(name);
        show(*chat, Centred, kChatAndTools | kPanels, Unguided);
    }
}

} // namespace Hollowmere
