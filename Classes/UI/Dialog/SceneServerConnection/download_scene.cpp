/*
 * Prepares the base scene first, then its layer; if either fails, init fails.
 */
#include "Classes/UI/Dialog/SceneServerConnection/download_scene.h"

#include "Classes/UI/Dialog/SceneServerConnection/download_layer.h"

namespace Hollowmere {

bool CDownloadScene::init() {
    return CommonScene::init() && CDownloadLayer::create(this);
}

} // namespace Hollowmere
