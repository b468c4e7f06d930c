/*
 * Shows the hero's present rank and daily salary, and pages through the table of ranks three at a
 * time. When the layer appears, or the rank or its experience changes while it is shown,
 * refreshData() reads the hero anew and asks showRanks() for the page with the next rank.
 * Scrolling and changes of the buddies go to showRanks() directly. That method builds new cells
 * and sets first_, from which the neighbouring pages and both arrows are worked out.
 */
#include "Classes/UI/Dialog/companions/buddy_rank_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/companions/buddy_rank_unit_layer.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attributes.h"
#include "Classes/subject/buddy_rank_subject.h"
#include "Classes/unit/hiring_wish.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kShown = 3;

// Signed, so that `rankCount() - kShown` becomes negative for a short table instead of wrapping.
int rankCount() {
    return int(theAtt.BuddyRanks.size());
}

} // namespace

const LayoutNeeds BuddyRankLayer::kNeeds =
    NeedsOf<BuddyRankLayer>("ui/config/ui_config_buddy_rank.xml")
        .part(3, &BuddyRankLayer::ranks_)
        .part(4, &BuddyRankLayer::left_)
        .part(5, &BuddyRankLayer::right_)
        .part(21, &BuddyRankLayer::prestige_)
        .part(22, &BuddyRankLayer::name_)
        .part(23, &BuddyRankLayer::salaryPrestige_)
        .part(24, &BuddyRankLayer::salaryMoney_)
        .part(25, &BuddyRankLayer::salary_)
        .part(26, &BuddyRankLayer::waits_)
        .callback("GetGhostToServeCallback", &BuddyRankLayer::btnGetGhostToServeCallback)
        .callback("LeftScroll", &BuddyRankLayer::btnLeftScrollCallback)
        .callback("RightScroll", &BuddyRankLayer::btnRightScrollCallback);

bool BuddyRankLayer::initAfterCreate() {
    const auto hero = leadHero();
    // The layer is created even without a hero, but then has no subscriptions. They are kept while
    // it is hidden, hence the tests of visible() in the handlers.
    if (!hero) return true;
    ofHero_ = hero->SingleValueChanged.subscribe({this, &BuddyRankLayer::onBuddyRankChanged});
    ofBuddies_ = hero->BuddyChanged.subscribe({this, &BuddyRankLayer::onBuddyChanged});
    return true;
}

void BuddyRankLayer::setVisible(bool shown) {
    // Read before the base class changes visible(). A repeated setVisible(true) thus keeps the
    // page that the player has scrolled to.
    const bool appears = shown && !visible();
    CommonFullScreenFuncLayer::setVisible(shown);
    if (appears) refreshData();
}

/** Starts at the page of the next rank. */
void BuddyRankLayer::refreshData() {
    const auto hero = leadHero();
    if (!hero) return;
    const int rank = hero->get_SingleValue(SingleValue_BuddyRank);
    SetText(prestige_, hero->get_SingleValue(SingleValue_BuddyRankExp));
    if (const auto* row = RowOrLast(theAtt.BuddyRanks, rank)) {
        SetText(name_, row->Name);
        if (salaryMoney_) salaryMoney_->setString(std::to_string(row->SalaryMoney).c_str());
        if (salaryPrestige_)
            salaryPrestige_->setString(std::to_string(row->SalaryPrestige).c_str());
    }
    const auto ranks = heroSubject<QVBuddyRankSubject>();
    // Without the subject, the salary button, the effect and the cells stay as they were.
    if (!ranks) return;
    if (salary_) {
        salary_->setEnabled(!ranks->SalaryTaken);
        salary_->setString(ranks->SalaryTaken ? TR("明日再领") : TR("领取俸禄"));
    }
    VisibleBtnGetAnima(!ranks->SalaryTaken);
    // Rank 4 gives (4 + 1) / 3 * 3 + 3 = 6, the page 3 to 5. Rank 5 already gives 9, since the
    // next rank, 6, begins a page. With 10 ranks, rank 8 would give 12, which is cut to 10, the
    // page 7 to 9.
    showRanks(std::min(rankCount(), (rank + 1) / kShown * kShown + kShown));
}

// `end` is the rank after the last one shown and must not exceed rankCount(), because the loop
// indexes the table up to it. An end below three leaves the grid empty.
void BuddyRankLayer::showRanks(int end) {
    first_ = std::max(end - kShown, 0);
    if (ranks_) ranks_->clear();
    for (int place = 0; ranks_ && end >= kShown && place < kShown; ++place) {
        const int rank = first_ + place;
        auto* cell = makeFromLayout<BuddyRankUnitLayer>(ranks_.get());
        if (!cell) break;
        ranks_->addUnit(cell, unsigned(place), rank, false);
        cell->refreshData(theAtt.BuddyRanks[size_t(rank)], RowOrLast(theAtt.BuddyRankGifts, rank),
                          rank, this);
    }
    if (ranks_) ranks_->placeUnits(false);
    CheckBorder();
}

/** Pages begin with each third rank; only the last one may begin earlier, so that it is full. */
void BuddyRankLayer::OnScrollLayer(bool left) {
    // With 10 ranks the pages begin at 0, 3, 6 and 7. Left from 7 gives page 6 / 3 = 2, which
    // begins at 6; right from 6 gives page 3, cut to begin at 7. Left from 0 stays there, as -1 /
    // 3 is 0.
    const int page = left ? (first_ - 1) / kShown : first_ / kShown + 1;
    showRanks(std::min((page + 1) * kShown, rankCount()));
}

void BuddyRankLayer::CheckBorder() {
    SetShown(left_.get(), first_ != 0);
    SetShown(right_.get(), first_ < rankCount() - kShown);
}

/** Shows a rotating effect around the salary while it can be taken. */
void BuddyRankLayer::VisibleBtnGetAnima(bool shown) {
    SetShown(waits_.get(), shown);
}

/** The card covers the new rank, not the next one. */
static void celebrateRank(int rank) {
    const auto* now = RowOrLast(theAtt.BuddyRanks, size_t(rank));
    const auto* before = RowOrLast(theAtt.BuddyRanks, size_t(rank - 1));
    if (!now || !before) return;
    celebrate({.title = now->Name,
               .values = {{TR("全队生命"), before->MaxLife, now->MaxLife},
                          {TR("每日纸钱"), before->SalaryMoney, now->SalaryMoney},
                          {TR("每日声望"), before->SalaryPrestige, now->SalaryPrestige}},
               .picture = numberedPicture(Picture_BuddyRank, rank)});
}

/** Says who can be hired from that rank on. */
static void tellRecruits(const QVHeroUnit& hero, int rank) {
    constexpr unsigned kSeconds = 5;
    XString names;
    for (const auto& buddy : theAtt.List<BuddyAttribute>().Records()) {
        if (int(buddy->Quality) != rank || buddy->ShowType != 0 ||
            !OpenWish(*buddy, hero).IsFulfilled())
            continue;
        if (!names.IsEmpty()) names += "、";
        names += buddy->Name;
    }
    if (!names.IsEmpty())
        inform(PYX::FormatTranslated("引魂婆那儿能招募%s了", names.c_str()), kSeconds);
}

void BuddyRankLayer::onBuddyRankChanged(SingleValueClassify kind, int value, int change,
                                        ValueChangedEvent) {
    if (visible() && kind == SingleValue_BuddyRank && change > 0) {
        celebrateRank(value);
        if (const auto hero = leadHero()) tellRecruits(*hero, value);
    }
    if (visible() && (kind == SingleValue_BuddyRank || kind == SingleValue_BuddyRankExp))
        refreshData();
}

/** The buddy that a rank offers may have been hired. */
void BuddyRankLayer::onBuddyChanged(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent, int) {
    // Keeps the present page: first_ = 7 of 10 ranks gives the end 10 and so 7 again.
    // refreshData() would jump to the next rank instead.
    if (visible()) showRanks(std::min(first_ + kShown, rankCount()));
}

// Hides the effect at once. The next refreshData() shows it again if SalaryTaken is still false,
// and updates the button itself.
void BuddyRankLayer::btnGetGhostToServeCallback(pane::Object*) {
    if (const auto ranks = heroSubject<QVBuddyRankSubject>()) ranks->DoAward();
    VisibleBtnGetAnima(false);
}

} // namespace Hollowmere
