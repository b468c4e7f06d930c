/*
 * Draws one gift row and passes its button clicks on to the hero. A page calls initData once to
 * bind the row to its table entry and find its parts, then setBtnState whenever the gift's state
 * may have changed. Clicks do not alter the row themselves; it changes when the page marks it
 * again.
 */
#include "Classes/UI/Dialog/gifts/gift_units.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "framework/translation.h"

namespace Hollowmere {

void GiftMark::setBtnState(GiftState state, bool animate) {
    constexpr float kAside = 116; // offset in points that makes room for the button
    const auto text = [state] {
        switch (state) {
        case GiftState::Ready:
            return TR("可领取");
        case GiftState::BuddyGone:
            return TR("招募");
        default:
            // Taken ends here too, but its button is hidden below.
            return TR("未开启");
        }
    };
    if (button) {
        button->setEnabled(state == GiftState::Ready || state == GiftState::BuddyGone);
        button->setString(text());
        button->setVisible(state != GiftState::Taken);
    }
    if (stamp) {
        // The flag limits the shift to once for each row. Without it, every refresh would push the
        // stamp further left, from 300 to 184 and then 68.
        if (state == GiftState::BuddyGone && !std::exchange(moved_, true))
            stamp->setPosition({stamp->position().x - kAside, stamp->position().y});
        stamp->setVisible(state == GiftState::Taken || state == GiftState::BuddyGone);
        // Compares with the previous state, so state_ may only be updated afterwards. A refresh
        // that finds the gift still Taken does not replay the animation.
        if (animate && state == GiftState::Taken && state_ != state) playStamp(stamp.get());
    }
    state_ = state;
}

// The label's own text serves as the format, with builtIn used if it is empty: "%d级" and 30 give
// "30级". The result replaces that format, so a second call on the same label would find no
// placeholder.
static void showNumber(CTTFLabel* label, const char* builtIn, int number) {
    if (!label) return;
    const XString format = label->text().c_str();
    label->setText(PYX::FormatGiven(format.IsEmpty() ? builtIn : format.c_str(), "%d", number));
}

// Levels

const LayoutNeeds LevelGiftUnit::kNeeds =
    NeedsOf<LevelGiftUnit>("level_gift_ctl")
        .part(400, &LevelGiftUnit::level_)
        .callback("btnAward", &LevelGiftUnit::btnAwardCallBack);

void LevelGiftUnit::initData(unsigned row, pane::Node* page) {
    row_ = row;
    mark.button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, 401);
    mark.stamp = NodeUtil::getDeepChildByTag<CommonSprite>(this, 402);
    AwardItemsUnit::initData(theAtt.LevelGifts[row], page);
    showNumber(level_.get(), TR("%d级"), theAtt.LevelGifts[row].Level);
}

void LevelGiftUnit::btnAwardCallBack(pane::Object*) {
    if (const auto hero = leadHero()) hero->AwardLevelGift(row_);
}

// Days

const LayoutNeeds TotalLoginAwardUnit::kNeeds =
    NeedsOf<TotalLoginAwardUnit>("total_login_award_ctl")
        .part(400, &TotalLoginAwardUnit::days_)
        .callback("btnAward", &TotalLoginAwardUnit::btnAwardCallBack);

void TotalLoginAwardUnit::initData(unsigned row, pane::Node* page) {
    row_ = row;
    mark.button = NodeUtil::getDeepChildByTag<CMenuTTFLabel>(this, 401);
    mark.stamp = NodeUtil::getDeepChildByTag<CommonSprite>(this, 402);
    const TotalLoginGiftAtt& gift = theAtt.TotalLoginGifts[row];
    buddy_ = gift.Buddy;
    LoginAwardItemsUnit::initData(gift, page);
    showNumber(days_.get(), TR("%d天"), gift.Days);
}

// One button serves two purposes, and the state last given to the mark selects between claiming
// the gift and employing its buddy.
void TotalLoginAwardUnit::btnAwardCallBack(pane::Object*) {
    const auto hero = leadHero();
    if (!hero) return;
    if (mark.state() == GiftState::Ready) hero->AwardTotalLoginGift(row_);
    if (mark.state() == GiftState::BuddyGone) hero->DoEmployBuddy(buddy_);
}

} // namespace Hollowmere
