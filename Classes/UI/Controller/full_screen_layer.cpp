/*
 * Gives full-screen windows their shared buttons: close, help and handing in a quest. Layouts ask
 * for callbacks by name, and the window's own ones come before the shared ones. offerHandIn
 * remembers a mission, which enter checks again and the button then follows.
 */
#include "Classes/UI/Controller/full_screen_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/missions_subject.h"

namespace Hollowmere {

static constexpr int kHandInButton = 222223;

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
    // The left window's list isn't asked, because its only callback, btnQuestion, is among the
    // shared ones.
    return kHandIn.callback(name);
}

void CommonFullScreenFuncLayer::btnCloseCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

void CommonFullScreenFuncLayer::btnQuestionCallback(pane::Object*) {
    // Without a main screen the button does nothing.
    if (CMainGameLayer* display = mainScreen()) display->openNewbieGuidLayer(this, false, 0, 1);
}

void CommonFullScreenFuncLayer::offerHandIn(unsigned mission) {
    // Remembered for enter() and handInCallback. A mission of 0 hides the button.
    fulfilled_ = mission;
    SetShown(childByTag(kHandInButton), mission != 0);
}

/** A kept dialog may come back after the quest was handed in. */
void CommonFullScreenFuncLayer::enter() {
    CommonLayer::enter();
    const auto missions = heroSubject<QVMissionSubject>();
    const auto accepted = missions ? missions->LookforMission(fulfilled_) : nullptr;
    // This can only hide the button. It also does so when there is no mission subject, and
    // offerHandIn has to show it again.
    if (!accepted) SetShown(childByTag(kHandInButton), false);
}

void CommonFullScreenFuncLayer::handInCallback(pane::Object*) {
    FollowMission(fulfilled_);
}

} // namespace Hollowmere
