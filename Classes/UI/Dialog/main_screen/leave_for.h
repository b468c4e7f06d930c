#pragma once

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"

namespace Hollowmere {

/** Closes the dialog and calls `open` with the main screen, to open another dialog instead. */
template <class Open>
void leaveFor(pane::Node* dialog, const Open& open) {
    CMainGameLayer* display = mainScreen();
    if (!display) return;
    display->popTopmostUI(dialog);
    open(*display);
}

} // namespace Hollowmere
