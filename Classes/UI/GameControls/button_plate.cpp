/*
 * Looks the plate up by its tag and creates it only if the parent has none yet, so that later
 * calls move and resize the same plate instead of stacking new ones.
 */
#include "Classes/UI/GameControls/button_plate.h"

namespace Hollowmere {

pane::NinePatch* layPlate(pane::Node& parent, const pane::Rect& area) {
    constexpr int kPlate = 0x9147e; // tag
    auto* plate = dynamic_cast<pane::NinePatch*>(parent.childByTag(kPlate));
    if (!plate) {
        plate = pane::NinePatch::create("ui/image/common/panel/tip.png", {}, {{30, 28}, {36, 16}});
        if (!plate) return nullptr;
        plate->setAnchor({0, 0});
        // The order of -1 puts it behind the parent's buttons.
        parent.addChild(plate, -1, kPlate);
    }
    plate->setPosition(area.origin);
    plate->setContentSize(area.size);
    return plate;
}

} // namespace Hollowmere
