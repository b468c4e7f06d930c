#include "Classes/UI/Dialog/formations/formation_desc_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/layout_needs.h"

namespace Hollowmere {

const LayoutNeeds CFormationDescLayer::kNeeds =
    NeedsOf<CFormationDescLayer>("ui/config/ui_config_formation_desc_layer.xml")
        .part(1001, &CFormationDescLayer::text_)
        .part(1002, &CFormationDescLayer::scroll_)
        .callback("btnClose", &CFormationDescLayer::btnClose);

bool CFormationDescLayer::initAfterCreate() {
    if (!scroll_ || !text_) return false;
    scroll_->fitText(*text_);
    return true;
}

} // namespace Hollowmere
