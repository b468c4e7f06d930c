/*
 * Shows or hides event marks, which are found by their tag anywhere below the main screen.
 */
#include "Classes/subject/event_mark.h"

#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/dialogs.h"

namespace Hollowmere {

bool ShowEventMark(EventMark mark, bool shown) {
    CMainGameLayer* screen = mainScreen();
    pane::Node* node = screen ? NodeUtil::getDeepChildByTag(screen, mark) : nullptr;
    if (node) node->setVisible(shown);
    return node != nullptr;
}

void ShowEventState(EventMark mark, bool running) {
    CMainGameLayer* screen = mainScreen();
    if (!screen) return;
    // The result is ignored on purpose of the button: it is set even if the layout lacks the mark.
    ShowEventMark(mark, running);
    // All events share this button, so the latest call decides whether it runs its action.
    if (MainFuncBtn* button = screen->findButton(ToolBars::kAthleticsButton))
        button->setRunAction(running);
}

} // namespace Hollowmere
