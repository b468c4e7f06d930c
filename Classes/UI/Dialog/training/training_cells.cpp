/*
 * Fills the cells in which a player picks the quality and the duration of a training. Both kinds
 * of cell share the mark of the chosen option through their base class, whose part list is joined
 * to their own. The setters write straight into the parts of the layout and keep no copy of the
 * values.
 */
#include "Classes/UI/Dialog/training/training_cells.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <cstdlib>

namespace Hollowmere {

// Has to stay above the two tables below: both use it while they are built, and the statics of one
// file are initialised from top to bottom.
const LayoutNeeds TrainingCell::kParts = NeedsOf<TrainingCell>("").part(3, &TrainingCell::mark_);
const LayoutNeeds BuddyTrainExpRateCtl::kNeeds = NeedsOf<BuddyTrainExpRateCtl>("buddy_train_exp")
                                                     .part(1, &BuddyTrainExpRateCtl::icon_)
                                                     .part(2, &BuddyTrainExpRateCtl::rate_)
                                                     .with(kParts);
const LayoutNeeds BuddyTrainTimeCtl::kNeeds = NeedsOf<BuddyTrainTimeCtl>("buddy_train_time")
                                                  .part(1, &BuddyTrainTimeCtl::hours_)
                                                  .part(2, &BuddyTrainTimeCtl::price_)
                                                  .with(kParts);

void TrainingCell::setChosen(bool chosen) {
    SetShown(mark_.get(), chosen);
}

void BuddyTrainExpRateCtl::setData(unsigned percent, unsigned row) {
    SetText(rate_, (std::to_string(percent) + "%").c_str());
    // The picture follows the row, not the percentage; with an empty path no new one is requested.
    const auto path = numberedPicture(Picture_TrainingRate, int(row));
    if (!path.IsEmpty())
        picture_.loadInto(icon_, path, "BuddyTrainExpRateCtl::setData cannot find the picture");
}

void BuddyTrainTimeCtl::setTime(unsigned seconds) {
    // Whole hours only, rounded down: 7200 seconds give 2, and 5400 give 1.
    SetText(hours_, PYX::FormatTranslated("%d小时", int(seconds / 3600)));
}

void BuddyTrainTimeCtl::setPrice(int64_t price) {
    if (!price_) return;
    // The sign only selects the currency, so -20 becomes 20 ingots, while 0 counts as paper money.
    price_->initData(price < 0 ? ValueIcon_GoldIngots : ValueIcon_PaperMoney, 0);
    price_->setString(MoneyConvert(std::abs(price)));
}

} // namespace Hollowmere
