/*
 * Combines its own layout and button with the needs of a long text page; the button merely hides
 * the page for reuse.
 */
#include "Classes/UI/Dialog/settings/support_layer.h"

#include "Classes/UI/Controller/layout_needs.h"
namespace Hollowmere {

const LayoutNeeds SupportLayer::kNeeds =
    NeedsOf<SupportLayer>("ui/config/ui_config_set_up_ios_support.xml")
        .callback("btnSupport", &SupportLayer::btnSupport)
        .with(kLongText);

void SupportLayer::btnSupport(pane::Object*) {
    setVisible(false); // the platform has no support dialog
}

} // namespace Hollowmere
