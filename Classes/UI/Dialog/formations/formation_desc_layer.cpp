#include "Classes/UI/Dialog/formations/formation_desc_layer.h"

namespace Hollowmere {

const LayoutNeeds CFormationDescLayer::kNeeds =
    NeedsOf<CFormationDescLayer>("ui/config/ui_config_formation_desc_layer.xml").with(kLongText);

} // namespace Hollowmere
