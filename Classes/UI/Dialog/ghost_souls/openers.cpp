#include "Classes/UI/Dialog/ghost_souls/dialogs.h"

#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/content.h"

namespace Hollowmere {

void DialogCatalogue::btnGhostSoul(pane::Object*) {
    const pane::Weak<LoadingLayer> wait = LoadingLayer::createAlways(nullptr);
    const pane::Weak<CMainGameLayer> screen = &display();
    GameContent::shared()->DownFile("db/plateform_config.xml", [=](bool, const XString&) {
        // The player may have gone elsewhere meanwhile.
        if (!wait || !wait->running()) return;
        wait->removeFromParent();
        if (!screen) return;
        with(screen->getGhostSoulLayer(),
             [&](auto& souls) { screen->pushFullscreenUI(&souls, kNoCorner); });
    });
}

void DialogCatalogue::openJuHunDialog() {
    btnGhostSoul();
    with(getGhostSoulLayer(), [](auto& souls) { souls.btnTabRand(nullptr); });
}

} // namespace Hollowmere
