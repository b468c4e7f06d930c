#pragma once

#include "Classes/UI/Forward.h"

namespace pane {
class Node;
}

namespace Hollowmere {

/** The dialog beside which the backpack, or the panel of statistics, is shown. */
enum KitbagMode : int {
    Kitbag_Equipment = 0,
    Kitbag_Store = 1,
    Kitbag_TreasureShop = 2,
    Kitbag_RoleAttributes = 3,
    Kitbag_OtherPlayer = 4,
    Kitbag_ArenaShop = 5,
};

/** Access to the heads-up display, which opens the dialogs and stacks them. There is none while the
 *  player is not in the world. */
class GameDialogs {
public:
    static GameDialogs* shared();

    KitbagMode kitbagMode = Kitbag_Equipment; // set before the backpack is opened

    CMainGameLayer* get_MainGameLayer() const;

    void pushCenterUI(pane::Node* dialog);
    void pushCenterUI(pane::Node* dialog, unsigned cornerMask);
    void replaceCenterUI(pane::Node* dialog);
    void replaceCenterUI(pane::Node* dialog, unsigned cornerMask);
    void pushFullscreenUI(pane::Node* dialog, unsigned cornerMask);
    void replaceFullscreenUI(pane::Node* dialog, unsigned cornerMask);
    void popTopmostUI(pane::Node* dialog);
    void closeTopmostUI();
};

/** The heads-up display, which opens the dialogs; null while the player is not in the world. */
inline CMainGameLayer* mainScreen() {
    return GameDialogs::shared()->get_MainGameLayer();
}

} // namespace Hollowmere
