#include "Classes/UI/Dialog/settings/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

bool DialogCatalogue::openShareDiag(const XString& text) {
    return with(getShareConfirmLayer(), [&](auto& share) {
        share.SetShareContent(text);
        show(share, Centred, kNoCorner, Unguided);
    });
}

} // namespace Hollowmere
