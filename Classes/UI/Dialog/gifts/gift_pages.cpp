/*
 * Works out from the hero's values and the gift tables whether a level gift or a gift for days of
 * play can be taken, and shows both kinds as scrolling columns. The availability checks and the
 * pages use the same two state helpers, so they agree on what is ready. A page subscribes to the
 * hero when it is created; a change leads to updateShow, which adds missing rows, marks them all
 * and scrolls only if rows were added.
 */
#include "Classes/UI/Dialog/gifts/gift_pages.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/gifts/activity_list_layer.h"
#include "Classes/UI/Dialog/gifts/gift_units.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/monthly_card_subject.h"
#include "framework/bits.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr size_t kMostLevelGifts = 32; // one bit for each
constexpr size_t kMostLoginGifts = 64;

// Table entries after the 32nd are neither tested nor shown, since the hero's value has no bit
// left to record them as taken.
size_t levelGifts() {
    return std::min(theAtt.LevelGifts.size(), kMostLevelGifts);
}

size_t loginGifts() {
    return std::min(theAtt.TotalLoginGifts.size(), kMostLoginGifts);
}

// The bit is tested before the days. Once it is set, the gift is Taken, or BuddyGone if it has a
// buddy that the hero does not employ. With the bit clear, a 7-day gift is Ready from 7 days on
// and Closed at 6. The row indexes both the table and the bits, so it must be below loginGifts().
GiftState loginGiftState(const QVHeroUnit& hero, unsigned row) {
    const TotalLoginGiftAtt& gift = theAtt.TotalLoginGifts[row];
    if (PYX::HasBit(hero.get_SingleValueUint64(Uint64Value_TotalLoginGifts), row))
        return gift.Buddy && !hero.IsBuddyEmployed(gift.Buddy) ? GiftState::BuddyGone
                                                               : GiftState::Taken;
    return hero.get_SingleValue(SingleValue_TotalLoginDays) >= gift.Days ? GiftState::Ready
                                                                         : GiftState::Closed;
}

GiftState levelGiftState(const QVHeroUnit& hero, unsigned row) {
    if (PYX::HasBit(hero.get_SingleValue(SingleValue_LevelGifts), row)) return GiftState::Taken;
    return int(hero.get_Level()) >= theAtt.LevelGifts[row].Level ? GiftState::Ready
                                                                 : GiftState::Closed;
}

} // namespace

bool HasTotalLoginGift() {
    const auto hero = leadHero();
    for (unsigned row = 0; hero && row < loginGifts(); ++row)
        if (loginGiftState(*hero, row) == GiftState::Ready) return true;
    return false;
}

bool HasLevelGift() {
    const auto hero = leadHero();
    for (unsigned row = 0; hero && row < levelGifts(); ++row)
        if (levelGiftState(*hero, row) == GiftState::Ready) return true;
    return false;
}

// A value of 6 is day 3 with its award still waiting and gives true; 7 gives false, as do 0 and 1,
// which hold no day.
bool HasLoginAward() {
    const auto hero = leadHero();
    const int login = hero ? hero->get_SingleValue(SingleValue_DailyLogin) : 0;
    return login > 1 && !(login & 1); // days * 2, plus 1 when today's was taken
}

bool HasCardGold() {
    const auto card = heroSubject<QVMonthlyCardSubject>();
    return card && card->TestGetDayGold(false) && !GameWorld::shared()->get_HidesVip();
}

// The order is the priority. A waiting daily award ends the search with 0, the same result as when
// nothing can be taken.
int ActivityWithGift() {
    if (HasLoginAward()) return 0;
    return HasLevelGift()        ? Activity_LevelGifts
           : HasTotalLoginGift() ? Activity_TotalLogin
           : HasCardGold()       ? Activity_MonthlyCard
                                 : 0;
}

// Parts that both pages share

const LayoutNeeds GiftPage::kColumn =
    NeedsOf<GiftPage>("").part(100, &GiftPage::scroll_).part(102, &GiftPage::rows_);

// Rows are created once and reused, so later calls only update their marks. initData must run
// before setBtnState because it finds the button and stamp that the mark changes. If a layout
// cannot be made, the loop stops and the rows after it stay missing until the next call tries
// again.
template <class Row, class State>
unsigned GiftPage::fillRows(size_t count, const State& state, bool animate) {
    unsigned made = 0;
    for (unsigned row = 0; row < count; ++row) {
        auto* unit = dynamic_cast<Row*>(rows_->getUnit(row));
        if (!unit) {
            unit = makeFromLayout<Row>(this);
            if (!unit) break;
            unit->initData(row, this);
            rows_->addUnit(unit, row, int(row), false);
            ++made;
        }
        unit->mark.setBtnState(state(row), animate);
    }
    return made;
}

// The offset runs from view minus content height, which shows the top, up to 0, which shows the
// bottom. With a view of 300, content of 1000 and a step of 100, row 2 gives -700 + 200 = -500,
// while row 8 would give 100 and is held at 0. Content shorter than the view also gets 0.
void GiftPage::scrollTo(unsigned row) {
    rows_->placeUnits(true);
    const pane::Size whole = rows_->contentSize();
    const float view = scroll_->viewSize().height;
    scroll_->setContentSize(whole);
    const float step = rows_->cells().unitSize.height + float(rows_->cells().rowGap);
    const float top = view - whole.height;
    scroll_->setContentOffset({0, std::clamp(top + step * float(row), std::min(top, 0.f), 0.f)});
}

// Levels

const LayoutNeeds CActivityLevelGiftLayer::kNeeds =
    NeedsOf<CActivityLevelGiftLayer>("ui/config/activity/ui_config_level_gift.xml").with(kColumn);

bool CActivityLevelGiftLayer::initAfterCreate() {
    if (const auto hero = leadHero())
        ofValues_ = hero->SingleValueChanged.subscribe(
            {this, &CActivityLevelGiftLayer::onSingleValueChanged});
    updateShow(false);
    return true;
}

// Taking a gift animates its stamp; a new level can only open gifts, so it needs no animation.
void CActivityLevelGiftLayer::onSingleValueChanged(SingleValueClassify kind, int, int,
                                                   ValueChangedEvent) {
    if (kind == SingleValue_LevelGifts) updateShow(true);
    if (kind == SingleValue_HeroLevel) updateShow(false);
}

void CActivityLevelGiftLayer::updateShow(bool animate) {
    const auto hero = leadHero();
    if (!scroll_ || !rows_ || !hero) return;
    unsigned first = 0; // index of the first gift that was not taken
    const size_t count = levelGifts();
    while (first < count && levelGiftState(*hero, first) == GiftState::Taken) ++first;
    const auto state = [&](unsigned row) { return levelGiftState(*hero, row); };
    // When every gift is taken, first equals count and the column starts at the top again.
    if (fillRows<LevelGiftUnit>(count, state, animate)) scrollTo(first < count ? first : 0);
}

// Days

const LayoutNeeds CTotalLoginAwardLayer::kNeeds =
    NeedsOf<CTotalLoginAwardLayer>("ui/config/ui_config_total_login_award.xml")
        .part(1000, &CTotalLoginAwardLayer::days_)
        .callback("btnClose", &CTotalLoginAwardLayer::btnClose)
        .with(kColumn);

bool CTotalLoginAwardLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) return true;
    ofValues_ = hero->Uint64ValueChanged.subscribe(
        {this, &CTotalLoginAwardLayer::onSingleValueInt64Changed});
    // Employing a buddy can turn BuddyGone into Taken without a change of the gift bits, so the
    // rows have to follow this event as well.
    ofBuddies_ = hero->BuddyChanged.subscribe(
        [this](const std::shared_ptr<QVBuddyUnit>&, BuddyEvent, int) { updateShow(true); });
    ofDays_ = hero->SingleValueChanged.subscribe(
        [this](SingleValueClassify kind, int, int, ValueChangedEvent) {
            if (kind == SingleValue_TotalLoginDays) updateShow(false);
        });
    updateShow(false);
    return true;
}

void CTotalLoginAwardLayer::setVisible(bool visible) {
    GiftPage::setVisible(visible);
    if (visible) updateShow(true);
}

void CTotalLoginAwardLayer::btnClose(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

void CTotalLoginAwardLayer::onSingleValueInt64Changed(SingleValueUint64Classify kind, int64_t,
                                                      int64_t) {
    if (kind == Uint64Value_TotalLoginGifts) updateShow(true);
}

void CTotalLoginAwardLayer::updateShow(bool animate) {
    const auto hero = leadHero();
    if (!scroll_ || !rows_ || !hero) return;
    const int days = hero->get_SingleValue(SingleValue_TotalLoginDays);
    SetText(days_, GameWorld::shared()->get_HidesVip()
                       ? PYX::FormatTranslated("您已累计登陆%d天", days)
                       : PYX::FormatTranslated("VIP5可获得双倍元宝奖励  您已累计登陆%d天", days));
    // Ends up one past the highest gift taken, even if earlier ones are open: bits 0, 1 and 3 give
    // 4. It may equal the row count, which scrollTo limits to the bottom.
    unsigned afterTaken = 0;
    for (unsigned row = 0; row < loginGifts(); ++row)
        if (PYX::HasBit(hero->get_SingleValueUint64(Uint64Value_TotalLoginGifts), row))
            afterTaken = row + 1;
    const auto state = [&](unsigned row) { return loginGiftState(*hero, row); };
    if (fillRows<TotalLoginAwardUnit>(loginGifts(), state, animate)) scrollTo(afterTaken);
    if (auto* display = mainScreen()) display->showGiftMarks();
}

} // namespace Hollowmere
