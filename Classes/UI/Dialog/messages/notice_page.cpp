/*
 * Notes which page a notice began on and later tells whether the player has left it.
 */
#include "Classes/UI/Dialog/messages/notice_page.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

#include <utility>

namespace Hollowmere {

void NoticePage::find(const CMainGameLayer& display) {
    if (std::exchange(isFound_, true)) return;
    dialog_ = display.page();
    // The weak pointer also becomes null when its dialog is destroyed; this flag tells that from
    // the map.
    isDialog_ = dialog_.get();
}

bool NoticePage::isLeft(const CMainGameLayer& display) const {
    const pane::Node* now = display.page();
    return isFound_ && (isDialog_ ? !dialog_ || now != dialog_ : now != nullptr);
}

} // namespace Hollowmere
