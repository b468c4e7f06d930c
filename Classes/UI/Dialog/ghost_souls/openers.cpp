#include "Classes/UI/Dialog/ghost_souls/ghost_soul_layer.h"
#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/content.h"

namespace Hollowmere {

/** First downloads the file with the activity's times, because the server may have changed it. */
void DialogCatalogue::openGhostSouls(bool draws, int rankId) {
    const pane::Weak<LoadingLayer> wait = LoadingLayer::createAlways(nullptr);
    const WaitingPlayer player(&display());
    const bool leavesFight = !display().running();
    const pane::Weak<CMainGameLayer> screen(&display());
    GameContent::shared()->DownFile("db/plateform_config.xml", [=, this](bool, const XString&) {
        if (wait) wait->removeFromParent(); // null if it was removed together with a fight
        if (!screen) return;
        // The file may arrive while the fight still covers the dialog from which it was started.
        const bool comesFromFight =
            leavesFight && (!screen->running() || !screen->hasOpenDialogs());
        if (!player.waits() && !comesFromFight) return;
        if (auto* souls = getGhostSoulLayer()) {
            display().pushFullscreenUI(souls, kNoCorner);
            souls->OnBuddyClicked(rankId, 1);
            if (draws)
                souls->btnTabRand(nullptr);
            else
                display().openNewbieGuidLayer(souls, true, 0, 0);
        }
    });
}

void DialogCatalogue::btnGhostSoul(pane::Object*) {
    openGhostSouls(false);
}

void DialogCatalogue::openJuHunDialog() {
    openGhostSouls(true);
}

} // namespace Hollowmere
