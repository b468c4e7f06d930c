/*
 * Ties a panel to the dialog beside it: standBeside notes the partner and the purpose, and showing
 * the panel writes that purpose back to the shared kitbagMode.
 */
#include "Classes/UI/Dialog/equipment/side_panel.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

namespace Hollowmere {

void SidePanel::standBeside(CommonLayer& partner, KitbagMode mode) {
    partner_ = &partner;
    mode_ = mode;
}

void SidePanel::closeWithPartner() {
    // Without a partner the panel closes just itself.
    if (auto* display = dynamic_cast<CMainGameLayer*>(parent()))
        display->popTopmostUI(partner_ ? partner_.get() : this);
}

void SidePanel::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (visible && partner_) GameDialogs::shared()->kitbagMode = mode_;
}

} // namespace Hollowmere
