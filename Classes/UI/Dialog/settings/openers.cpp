#include "Classes/UI/Dialog/settings/dialogs.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void DialogCatalogue::openShareDiag(const XString& text) {
    with(getShareConfirmLayer(), [&](auto& share) {
        share.SetShareContent(text);
        show(share, Centred, kNoCorner, Unguided);
    });
}

} // namespace Hollowmere
