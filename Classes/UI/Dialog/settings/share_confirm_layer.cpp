/*
 * Fills the share dialog and closes it. The awards come from the values received on entering the
 * game and are set once, after creation; the text is set by the opener before each showing.
 */
#include "Classes/UI/Dialog/settings/share_confirm_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/world.h"

namespace Hollowmere {

const LayoutNeeds ShareConfirmLayer::kNeeds =
    NeedsOf<ShareConfirmLayer>("ui/config/ui_config_share.xml")
        .part(17000, &ShareConfirmLayer::awards_)
        .part(19000, &ShareConfirmLayer::text_)
        .callback("btnCallback", &ShareConfirmLayer::btnCallback)
        .callback("btnClose", &ShareConfirmLayer::btnCloseCallback);

bool ShareConfirmLayer::initAfterCreate() {
    const auto& values = GameWorld::shared()->get_EnterGameValues();
    // Entry 0 of the values is skipped: award 0 shows values[1] and award 1 shows values[2], so at
    // least three entries are needed.
    for (size_t award = 0; award < awards_.size(); ++award)
        if (awards_[award]) awards_[award]->setValue(values[award + 1]);
    return true;
}

void ShareConfirmLayer::SetShareContent(const char* text) {
    SetText(text_, text);
}

void ShareConfirmLayer::btnCallback(pane::Object* button) {
    enum { kCross = 11000, kDone = 21000 };
    const auto* pressed = dynamic_cast<pane::Node*>(button);
    // Closes for these two tags only; a press from another button, or from a sender that is not a
    // node, does nothing.
    if (pressed && (pressed->tag() == kCross || pressed->tag() == kDone))
        GameDialogs::shared()->popTopmostUI(this);
}

} // namespace Hollowmere
