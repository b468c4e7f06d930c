/*
 * Fills one cell of the page of ranks and decides what its button does. refreshData() compares the
 * hero's rank and experience with the row and leaves the result in hires_ and rank_;
 * btnAdvancementCallback() later acts on these without comparing again. A cell is filled once, as
 * BuddyRankLayer makes new ones for each page.
 */
#include "Classes/UI/Dialog/companions/buddy_rank_unit_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/GameControls/gift_grid.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/obstacle.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/buddy_rank_subject.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds BuddyRankUnitLayer::kNeeds =
    NeedsOf<BuddyRankUnitLayer>("ui/config/ui_config_buddy_rank_grid_unit.xml")
        .part(1, &BuddyRankUnitLayer::name_)
        .part(2, &BuddyRankUnitLayer::button_)
        .part(3, &BuddyRankUnitLayer::reached_)
        .part(4, &BuddyRankUnitLayer::lantern_)
        .part(11, &BuddyRankUnitLayer::values_)
        .part(100, &BuddyRankUnitLayer::caption_)
        .part(101, &BuddyRankUnitLayer::gifts_)
        .callback("advancementCallback", &BuddyRankUnitLayer::btnAdvancementCallback);

void BuddyRankUnitLayer::refreshData(const BuddyRankAttribute& row, const BuddyRankGiftAtt* gift,
                                     int rank, pane::Node* owner) {
    const auto hero = leadHero();
    if (!hero) return;
    rank_ = rank;
    initGiftData(gift, owner);
    SetText(name_, row.Name);
    showNumberedPicture(lantern_.get(), Picture_BuddyRank, rank);
    const int32_t values[] = {row.Exp, row.Number, row.MaxLife};
    for (size_t i = 0; i < values_.size(); ++i) SetText(values_[i], values[i]);
    const int reached = hero->get_SingleValue(SingleValue_BuddyRank);
    // Signed, so that a surplus is negative: 500 needed and 380 owned gives 120, the number in the
    // text below; 620 owned gives -120, which is enough.
    const int missing = row.Exp - int(hero->get_SingleValue(SingleValue_BuddyRankExp));
    const bool enough = missing <= 0;
    if (values_[0] && !enough) values_[0]->setColor(text_colors::kBad);

    hires_ = rank <= reached && gift && gift->Buddy && !hero->IsBuddyEmployed(gift->Buddy);
    // Hides the button of a reached rank, so it has to come before the branch that shows it again
    // for hiring.
    setReached(rank <= reached);
    if (!button_) return;
    if (hires_) {
        button_->setVisible(true);
        button_->setString(TR("雇佣"));
        constexpr pane::Vec2 kBesideLantern{88, 286}; // above the button
        // The offset is added to the present position, so another call for the same cell would
        // move the mark further.
        if (reached_) reached_->setPosition(reached_->position() + kBesideLantern);
    }
    // An empty text enables the button. For a hero of rank 4 with enough prestige, rank 5 is open
    // and rank 6 asks for the rank before it; if prestige is missing, the text says how much.
    enableUnless(button_, hires_ || (rank == reached + 1 && enough) ? XString()
                          : enough ? XString(TR("先晋升前一品。"))
                                   : PYX::FormatTranslated("还差%d声望。", missing));
}

void BuddyRankUnitLayer::setReached(bool reached) {
    SetShown(reached_.get(), reached);
    SetShown(button_.get(), !reached);
}

void BuddyRankUnitLayer::initGiftData(const BuddyRankGiftAtt* gift, pane::Node* owner) {
    GiftGrid icons(gifts_.get(), owner, "buddy_rank_gift_icon_ctl");
    const bool items = gift && !gift->Items.empty();
    // Items take precedence: a buddy in the same row then gets no icon.
    BuddyAttribute* buddy = gift && !items ? theAtt.Find<BuddyAttribute>(gift->Buddy) : nullptr;
    if (caption_) {
        caption_->setVisible(items || (gift && gift->Buddy));
        caption_->setText(items ? TR("获得物品") : TR("可雇鬼仆"));
    }
    if (buddy) icons.add(buddy);
    // The empty list is used when there are no items, so that a null gift is not read.
    for (const auto& [guid, count] : items ? gift->Items : ItemCounts())
        if (ItemAttribute* item = theAtt.Find<ItemAttribute>(guid)) icons.add(item, count);
}

void BuddyRankUnitLayer::btnAdvancementCallback(pane::Object*) {
    const auto ranks = heroSubject<QVBuddyRankSubject>();
    if (!ranks) return;
    // DoRankUp() takes no rank; for promotion the button is enabled on the next rank alone.
    if (hires_)
        ranks->DoRankEmployBuddy(rank_);
    else
        ranks->DoRankUp();
}

} // namespace Hollowmere
