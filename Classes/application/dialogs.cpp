/*
 * Forwards requests to open, replace and close dialogs to the display of the main game scene. The
 * display is looked up anew for each request, and without one nothing is opened.
 */
#include "Classes/application/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/application/scenes.h"

namespace Hollowmere {

// Null if there is no main game scene or if the scene has no display, so callers must check the
// result.
CMainGameLayer* GameDialogs::get_MainGameLayer() const {
    MainGameScene* scene = GameScenes::shared()->get_MainGameScene();
    return scene ? scene->get_MainGameLayer() : nullptr;
}

// Without a display the dialog is taken off its parent, so it does not stay on a screen that
// cannot manage it.
void GameDialogs::pushCenterUI(pane::Node* dialog) {
    if (CMainGameLayer* display = get_MainGameLayer())
        display->pushCenterUI(dialog, CMainGameLayer::kDefaultCorners);
    else if (dialog)
        dialog->removeFromParent();
}

void GameDialogs::pushCenterUI(pane::Node* dialog, unsigned cornerMask) {
    // Unlike the form without corners, this leaves the dialog untouched when there is no display.
    if (CMainGameLayer* display = get_MainGameLayer()) display->pushCenterUI(dialog, cornerMask);
}

void GameDialogs::replaceCenterUI(pane::Node* dialog) {
    replaceCenterUI(dialog, CMainGameLayer::kDefaultCorners);
}

void GameDialogs::replaceCenterUI(pane::Node* dialog, unsigned cornerMask) {
    if (CMainGameLayer* display = get_MainGameLayer()) display->replaceCenterUI(dialog, cornerMask);
}

void GameDialogs::pushFullscreenUI(pane::Node* dialog, unsigned cornerMask) {
    if (CMainGameLayer* display = get_MainGameLayer())
        display->pushFullscreenUI(dialog, cornerMask);
}

void GameDialogs::replaceFullscreenUI(pane::Node* dialog, unsigned cornerMask) {
    if (CMainGameLayer* display = get_MainGameLayer())
        display->replaceFullscreenUI(dialog, cornerMask);
}

void GameDialogs::popTopmostUI(pane::Node* dialog) {
    if (CMainGameLayer* display = get_MainGameLayer()) display->popTopmostUI(dialog);
}

void GameDialogs::closeTopmostUI() {
    if (CMainGameLayer* display = get_MainGameLayer()) display->closeTopmostUI();
}

} // namespace Hollowmere
