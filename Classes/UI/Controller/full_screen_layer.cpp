#include "Classes/UI/Controller/full_screen_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/application/dialogs.h"

namespace Hollowmere {

const LayoutNeeds CommonFullScreenFuncLayer::kShared =
    NeedsOf<CommonFullScreenFuncLayer>("place")
        .callback("btnClose", &CommonFullScreenFuncLayer::btnCloseCallback)
        .callback("btnQuestion", &CommonFullScreenFuncLayer::btnQuestionCallback);

const LayoutNeeds CommonFullScreenFuncLayer::kHandIn =
    NeedsOf<CommonFullScreenFuncLayer>("hand_in").callback(
        "handIn", &CommonFullScreenFuncLayer::handInCallback);

/** The close and the help button of a window on the left side. */
const LayoutNeeds CommonFullScreenFuncLayer::kLeftWindow =
    NeedsOf<CommonFullScreenFuncLayer>("left_window")
        .callback("btnQuestion", &CommonFullScreenFuncLayer::btnQuestionCallback);

MenuCallback CommonFullScreenFuncLayer::getMenuSelectorFunc(const char* name) {
    if (MenuCallback own = CommonLayer::getMenuSelectorFunc(name)) return own;
    if (MenuCallback shared = kShared.callback(name)) return shared;
    return kHandIn.callback(name);
}

void CommonFullScreenFuncLayer::btnCloseCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

void CommonFullScreenFuncLayer::btnQuestionCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openNewbieGuidLayer(this, false, 0, 1);
}

void CommonFullScreenFuncLayer::offerHandIn(unsigned mission) {
    constexpr int kButton = 222223;
    fulfilled_ = mission;
    SetShown(childByTag(kButton), true);
}

void CommonFullScreenFuncLayer::handInCallback(pane::Object*) {
    FollowMission(fulfilled_);
}

} // namespace Hollowmere
