/*
 * Fills one row for a gem hole: the icon takes the gem, and the label tells a free hole, a gem
 * without a statistic, or the gem's statistic.
 */
#include "Classes/UI/GameControls/inlayed_gem_info_ctl.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/att/item_attribute.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds InlayedGemInfoCtl::kNeeds = NeedsOf<InlayedGemInfoCtl>("gem_info_ctl")
                                                  .part(101, &InlayedGemInfoCtl::icon_)
                                                  .part(102, &InlayedGemInfoCtl::label_);

void InlayedGemInfoCtl::setData(ItemAttribute* gem) {
    if (icon_) icon_->setItemAtt(gem, 0);
    if (!label_) return;
    // Both a null gem and a gem without a statistic give 0, so the label tests for null first.
    const int kind = gem ? gem->getValidValueIndex() : 0;
    label_->setText(!gem    ? TR("未镶嵌")
                    : !kind ? TR("无属性")
                            : StatisticText(kind, gem->getValueByIndex(kind)).c_str());
}

} // namespace Hollowmere
