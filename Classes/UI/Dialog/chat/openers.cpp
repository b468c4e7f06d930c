#include "Classes/UI/Dialog/chat/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::openPrivateChatDialog(const XString& name) {
    if (name.IsEmpty()) return;
    with(getChatPrivateLayer(), [&](auto& chat) {
        chat.setTargetName(name);
        show(chat, Centred, kChatAndTools | kPanels, Unguided);
    });
}

} // namespace Hollowmere
