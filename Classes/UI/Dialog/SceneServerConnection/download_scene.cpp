#include "Classes/UI/Dialog/SceneServerConnection/download_scene.h"

#include "Classes/game_application.h"
#include "Classes/later.h"

namespace Hollowmere {

bool CDownloadScene::init() {
    return CommonScene::init();
}

void CDownloadScene::enter() {
    CommonScene::enter();
    callLater(0.5f, [] { GameApplication::shared()->SwitchTo_LoginScene(true); });
}

} // namespace Hollowmere
