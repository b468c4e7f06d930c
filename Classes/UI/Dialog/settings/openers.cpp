/*
 * Opens the share dialog with its text already set; false means there was no layer and nothing is
 * shown.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/settings/share_confirm_layer.h"

namespace Hollowmere {

bool DialogCatalogue::openShareDiag(const XString& text) {
    auto* share = getShareConfirmLayer();
    if (!share) return false;
    share->SetShareContent(text);
    show(*share, Centred, kNoCorner, Unguided);
    return true;
}

} // namespace Hollowmere
