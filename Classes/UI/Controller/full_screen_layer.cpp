#include "Classes/UI/Controller/full_screen_layer.h"

#include "Classes/UI/Dialog/SceneMainGame/main_game_layer.h"
#include "Classes/application/dialogs.h"

#include <cstring>

namespace Hollowmere {

MenuCallback CommonFullScreenFuncLayer::getMenuSelectorFunc(const char* name) {
    if (MenuCallback own = CommonLayer::getMenuSelectorFunc(name)) return own;
    if (!strcmp(name, "btnClose"))
        return static_cast<MenuCallback>(&CommonFullScreenFuncLayer::btnCloseCallback);
    if (!strcmp(name, "btnQuestion"))
        return static_cast<MenuCallback>(&CommonFullScreenFuncLayer::btnQuestionCallback);
    return nullptr;
}

void CommonFullScreenFuncLayer::btnCloseCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

void CommonFullScreenFuncLayer::btnQuestionCallback(pane::Object*) {
    if (CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer())
        display->openNewbieGuidLayer(this, false, 0, 1);
}

} // namespace Hollowmere
