/*
 * Sets up the scene by attaching one CDownloadLayer to it; without that layer, init fails.
 */
#include "Classes/UI/Dialog/server_connection/download_scene.h"

#include "Classes/UI/Dialog/server_connection/download_layer.h"

namespace Hollowmere {

bool CDownloadScene::init() {
    return CommonScene::init() && CDownloadLayer::create(this);
}

} // namespace Hollowmere
