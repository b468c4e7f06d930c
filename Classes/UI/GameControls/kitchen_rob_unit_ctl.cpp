/*
 * Binds the layout's tags 1 to 4 to two labels and two marks, and setData fills them for one
 * player, where a missing mark is simply skipped.
 */
#include "Classes/UI/GameControls/kitchen_rob_unit_ctl.h"

#include "Classes/UI/Controller/common_label.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds KitchenRobUnitCtl::kNeeds = NeedsOf<KitchenRobUnitCtl>("kitchen_rob_unit")
                                                  .part(1, &KitchenRobUnitCtl::name_)
                                                  .part(2, &KitchenRobUnitCtl::level_)
                                                  .part(3, &KitchenRobUnitCtl::firstMark_)
                                                  .part(4, &KitchenRobUnitCtl::secondMark_);

void KitchenRobUnitCtl::setData(const char* player, unsigned level, bool firstMark,
                                bool secondMark) {
    // Kept apart from the label, so that player() returns the bare name to whoever handles the
    // click on this row.
    player_ = player;
    SetText(name_, player);
    SetText(level_, PYX::FormatTranslated("%d级", int(level)));
    if (firstMark_) firstMark_->setVisible(firstMark);
    if (secondMark_) secondMark_->setVisible(secondMark);
}

} // namespace Hollowmere
