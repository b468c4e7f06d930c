/*
 * Shows the hero's VIP level, the recharged total and the way to the next level. find collects the
 * parts from a dialog and must come first, because it also records the layout positions that
 * showWay moves parts from. show reads the hero's values and then either fills in the next level
 * or, at the top, swaps those parts for top_.
 */
#include "Classes/UI/Dialog/payments/vip_header.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"

namespace Hollowmere {

namespace {

/** The shorter the number, the further the following text moves to the left. */
float gapAfter(int64_t amount) {
    // The first limit above the amount decides: 85 gives 90, 100 already gives 75, and 100000 or
    // more falls through to 10.
    constexpr std::pair<int64_t, float> kGaps[] = {
        {100, 90}, {1000, 75}, {10000, 60}, {100000, 45}};
    for (const auto& [limit, gap] : kGaps)
        if (amount < limit) return gap;
    return 10;
}

/** Animates the bar from 0 to its new value. A bar that is fuller is emptied first. */
void fillTo(CProgressTimer& bar, float share) {
    constexpr float kAlmostEmpty = 1, kSeconds = 1;
    const auto eased = [](pane::Span* span) {
        return pane::Ease::create(span, pane::ease::sineIn);
    };
    // A bar at 80 that must go to 30 first runs back to 1 in half a second, then from 0 to 30 in
    // another half. Otherwise the fill takes the whole second.
    const bool empties = bar.percentage() > share;
    // An earlier fill may still be running and would set the percentage as well.
    bar.stopAllMotions();
    if (empties)
        bar.run(pane::Sequence::create({eased(pane::progressTo(kSeconds / 2, kAlmostEmpty)),
                                        eased(pane::progressFromTo(kSeconds / 2, 0, share))}));
    else
        bar.run(eased(pane::progressFromTo(kSeconds, 0, share)));
}

} // namespace

void VipHeader::find(pane::Node& dialog) {
    const auto take = [&dialog]<class Control>(int tag, pane::Weak<Control>& part) {
        part = NodeUtil::getDeepChildByTag<Control>(&dialog, tag);
    };
    take(2, level_);
    take(3, bar_);
    take(4, amounts_);
    take(5, missing_);
    take(14, current_);
    take(15, next_);
    take(16, top_);
    take(900, ground_);
    take(901, before_);
    take(902, after_);
    if (missing_) missing_->setStringColor(text_colors::kGood);
    // showWay subtracts its gap from these stored positions; starting from the current ones would
    // add up the gaps with each call. Run find before the parts have been moved.
    if (after_) afterX_ = after_->position().x;
    if (next_) nextX_ = next_->position().x;
}

void VipHeader::showLevel(pane::Sprite* sprite, PictureRequest& request, int level) {
    XString path;
    path.Format("ui/image/function/vip/rights/v%d.png", level);
    request.loadInto(sprite, path, "ActivityUnitBtn::asynchIconShow cannot find texture");
}

void VipHeader::show(bool fullAtTop) {
    const auto hero = leadHero();
    if (!hero) return;
    const auto& levels = theAtt.VipCapabilities;
    const int level = hero->get_SingleValue(SingleValue_VipLevel);
    const int total = hero->get_SingleValue(SingleValue_TotalGold);
    // With 13 entries the levels run from 0 to 12, so 12 is the top. A level beyond the table
    // counts as top too.
    const bool isTop = size_t(level) + 1 >= levels.size();
    const int goal = isTop ? 0 : levels[size_t(level) + 1].TotalGold;

    XString text;
    text.Format("VIP%d", level);
    SetText(level_, text);
    SetShown(current_.get(), level != 0);
    if (level != 0) showLevel(current_.get(), currentPicture_, level);

    const bool knowsLevel = size_t(level) < levels.size();
    text.Format("%d/%d", total,
                isTop && fullAtTop && knowsLevel ? levels[size_t(level)].TotalGold : goal);
    SetText(amounts_, text);
    // A goal of 0 means there is no next level and must not be divided by. Otherwise 250 of 1000
    // fills the bar to 25.
    if (bar_) fillTo(*bar_, goal ? 100.f * float(total) / float(goal) : fullAtTop ? 100.f : 0.f);

    for (pane::Node* part : {static_cast<pane::Node*>(missing_.get()), before_.get(), after_.get(),
                             static_cast<pane::Node*>(next_.get())})
        SetShown(part, goal != 0);
    SetShown(top_.get(), goal == 0);
    if (goal == 0) return;
    showWay(int64_t(goal) - total);
    showLevel(next_.get(), nextPicture_, level + 1);
}

void VipHeader::showWay(int64_t missing) {
    if (missing_) missing_->setValue(int(missing));
    const float gap = gapAfter(missing);
    if (after_) after_->setPosition({afterX_ - gap, after_->position().y});
    if (next_) next_->setPosition({nextX_ - gap, next_->position().y});
}

void VipHeader::hide() {
    // level_ is not among these parts, so the text of the level stays as it was.
    for (pane::Node* part :
         {static_cast<pane::Node*>(missing_.get()), before_.get(), after_.get(), top_.get(),
          ground_.get(), static_cast<pane::Node*>(next_.get()),
          static_cast<pane::Node*>(current_.get()), static_cast<pane::Node*>(bar_.get()),
          static_cast<pane::Node*>(amounts_.get())})
        SetShown(part, false);
}

} // namespace Hollowmere
