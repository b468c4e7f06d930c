/*
 * Shows the hero's building queues and the forging timer as rows on the main screen, and lets the
 * player act on them with a click. Changes of timers, home and VIP level reach CTimePoolLayer
 * through subscriptions and end in updateListShow, which makes missing rows and has fill write
 * their state. A row keeps only its timer and whether its queue accepts work; a click reads the
 * rest afresh from the lead hero. Position and visibility of the list are set again in every
 * update.
 */
#include "Classes/UI/Dialog/timers/time_pool_layer.h"

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/voices.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/rules/timers_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/vip.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Shares the list with the building queues, but has its own name and picture, and a click on its
// row while it is free opens nothing.
constexpr auto kForging = TimePoolClassify(3);

} // namespace

const LayoutNeeds TimePoolRankUnitCtl::kNeeds = NeedsOf<TimePoolRankUnitCtl>("timepool_rank_unit")
                                                    .part(1, &TimePoolRankUnitCtl::name_)
                                                    .part(2, &TimePoolRankUnitCtl::time_)
                                                    .part(3, &TimePoolRankUnitCtl::canHurry_)
                                                    .part(4, &TimePoolRankUnitCtl::text_);

TimePoolRankUnitCtl::TimePoolRankUnitCtl() {
    addTouchFlags(kTakesClicks);
}

void TimePoolRankUnitCtl::setName(const char* name) {
    SetText(name_, name);
    SetShown(name_.get(), true);
}

// Undoes what setString has hidden, so a row that offered the second queue can turn into a normal
// one. The mark for hurrying needs both time left and a VIP level that allows it.
void TimePoolRankUnitCtl::setSecs(unsigned seconds) {
    setVisible(seconds != 0);
    if (time_) time_->setSecs(seconds, TimeCountCtl::kCountDown, TimeFormat_Clock);
    SetShown(time_.get(), true);
    const VipCapability* vip = VipOf(leadHero().get());
    SetShown(canHurry_.get(), seconds && vip && vip->QueueSpeedUp);
    SetShown(text_.get(), false);
}

// The row has to be made visible again, because an earlier setSecs(0) may have hidden it. The
// visible text is also how press recognises an offer.
void TimePoolRankUnitCtl::setString(const char* text) {
    setVisible(true);
    SetShown(name_.get(), false);
    SetShown(time_.get(), false);
    SetShown(canHurry_.get(), false);
    SetText(text_, text);
    SetShown(text_.get(), true);
}

// The colour from the layout is put back when the queue is free again; without that the time would
// stay red.
void TimePoolRankUnitCtl::setEnable(bool enabled) {
    enabled_ = enabled;
    if (time_) time_->setColor(enabled ? time_->layoutColor() : text_colors::kBad);
}

unsigned TimePoolRankUnitCtl::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                   pane::Touch* touch) {
    // A click is handled here alone, and its result is limited to the events this row takes. Other
    // events keep the behaviour of the list cell.
    if (event != kTouchClick) return ListCell::qkOnNativeTouchEvent(point, event, touch);
    press();
    return event & touchFlags();
}

/** The hero asks, because this row is made anew after a lost connection. */
void TimePoolRankUnitCtl::press() {
    const auto home = heroSubject<QVHomeSubject>();
    const auto timers = home ? leadHero()->get_TimePool() : nullptr;
    if (!timers) return;
    // A row that shows the text has no running timer to open or shorten, so the click ends here
    // whatever else is true.
    if (text_ && text_->visible()) {
        if (timer_ == TimePool_Building2)
            askToPay(leadHero(), TR("开启新的建筑队列需要花费"), kSecondQueuePrice, {},
                     [home] { home->OpenBuildRank(); },
                     {.title = TR("建筑队列"), .picture = "ui/image/icon/matter/house.png"});
        return;
    }
    // A queue that still accepts work leads to the home, where the work is given. Paying to
    // shorten the time is offered below, for busy queues.
    if (enabled_) {
        CMainGameLayer* display = mainScreen();
        if (display && timer_ != kForging) display->openHomeDialog();
        return;
    }
    const VipCapability* vip = VipOf(leadHero().get());
    // The time is read at the click, not taken from the label, because the price depends on it. If
    // it has run out meanwhile, nothing is asked.
    const int left = timers->GetTimerLastSecs(timer_);
    if (left > 0 && vip && vip->QueueSpeedUp)
        askToPay(leadHero(), TR("消除冷却时间需花费"), unsigned(QueueSpeedUpPrice(left)), {},
                 [timers, timer = timer_] { timers->SpeedUp(timer); },
                 {.title = timer_ == kForging ? TR("加速强化") : TR("加速修建"),
                  .picture = timer_ == kForging ? "ui/image/icon/matter/anvil.png"
                                                : "ui/image/icon/matter/house.png"});
}

// The list

const LayoutNeeds CTimePoolLayer::kNeeds =
    NeedsOf<CTimePoolLayer>("ui/config/ui_config_timepool.xml").part(15501, &CTimePoolLayer::rows_);

bool CTimePoolLayer::initAfterCreate() {
    // The list is filled before the hero is looked up, so it also gets its first state, an empty
    // one, when there is no hero.
    updateListShow(kWholeList);
    scheduleUpdate();
    const auto hero = leadHero();
    if (!hero) return true;
    if (const auto timers = hero->get_TimePool())
        subscriptions_[0] = timers->TimerChanged.subscribe({this, &CTimePoolLayer::OnTimerChanged});
    if (const auto home = hero->get_Home())
        subscriptions_[1] =
            home->HomeFuncChanged.subscribe({this, &CTimePoolLayer::onHomeFuncChanged});
    subscriptions_[2] =
        hero->SingleValueChanged.subscribe({this, &CTimePoolLayer::onSingleValueChanged});
    return true;
}

/** Below the button of the home; in the yard, beside its title. */
void CTimePoolLayer::update(float) {
    constexpr float kBelowTop = 104, kFromEdge = 6;
    CMainGameLayer* display = mainScreen();
    if (!display || !rows_) return;
    const pane::Size screen = display->contentSize(), own = contentSize();
    const bool isInYard = display->hasOpenDialogs();
    // On a screen of 960 by 640, a list of 200 by 100 stands at 754, 436 on the main screen and at
    // 6, 534 while dialogs are open.
    setPosition({isInYard ? kFromEdge : screen.width - own.width - kFromEdge,
                 screen.height - (isInYard ? kFromEdge : kBelowTop) - own.height});
    // An empty list does not ask for a turn, so it cannot keep others from showing theirs.
    rows_->setVisible(!rows_->units().empty() && takeTurn(Voice::Timers, display));
}

// Takes one timer or kWholeList; numbers outside that range are ignored. Only a rebuild removes
// rows: an update of one timer skips a row whose conditions no longer hold and leaves it standing.
// Without hero, home or timers the list is emptied.
void CTimePoolLayer::updateListShow(int which) {
    if (!rows_ || which < TimePool_Building1 || which > kWholeList) return;
    const auto hero = leadHero();
    const auto timers = hero && hero->get_Home() ? hero->get_TimePool() : nullptr;
    if (!timers || which == kWholeList) rows_->clear();
    if (!timers) return;
    const VipCapability* vip = VipOf(hero.get());
    bool added = false;
    for (const auto timer : {TimePool_Building1, TimePool_Building2, kForging}) {
        // The row after the first queue offers the second one.
        const bool follows = timer == TimePool_Building2 && which == TimePool_Building1 && added;
        if (which != kWholeList && which != timer && !follows) continue;
        const bool second = timer == TimePool_Building2;
        if (second && !(vip && vip->SecondQueue)) continue;
        // The second queue is listed together with the first, so both depend on the timer of the
        // first one.
        if (!timers->IsTimerShow(second ? TimePool_Building1 : timer)) continue;
        // The distance from the first queue, which has tag 0, finds the existing row again, so an
        // update does not add a second one.
        const int tag = timer - TimePool_Building1;
        auto* row = dynamic_cast<TimePoolRankUnitCtl*>(rows_->getUnitByTag(tag));
        if (!row) {
            row = makeFromLayout<TimePoolRankUnitCtl>(rows_.get());
            if (!row) return;
            row->setTimer(timer);
            rows_->addUnit(row, unsigned(rows_->units().size()), tag, false);
            added = true;
        }
        fill(*row, timer);
    }
    // Rows are added without being placed, then all are placed once. Updating existing rows needs
    // no new placing.
    if (added) rows_->placeUnits(false);
}

// Needs a hero with a home and timers; updateListShow has checked this before it calls.
void CTimePoolLayer::fill(TimePoolRankUnitCtl& row, TimePoolClassify timer) {
    const auto hero = leadHero();
    const HomeQueues& queues = hero->get_Home()->Queues;
    const auto timers = hero->get_TimePool();
    if (timer == TimePool_Building2 && !queues.SecondOpen) {
        row.setEnable(true);
        return row.setString(TR("开启新队列"));
    }
    row.setName(timer == kForging ? TR("强化") : TR("自宅"));
    // An overdue timer can be negative. As unsigned, -1 would show 4294967295 seconds; as 0 it
    // hides the row.
    row.setSecs(unsigned(std::max(timers->GetTimerLastSecs(timer), 0)));
    // Busy has one bit for each timer, counted from the first queue: with Busy at 1, the first
    // queue is red and the second is not.
    row.setEnable(!(queues.Busy >> (timer - TimePool_Building1) & 1));
}

void CTimePoolLayer::OnTimerChanged(TimePoolClassify timer, int, int) {
    // A timer with the same number as kWholeList would otherwise clear and rebuild all rows.
    if (int(timer) != kWholeList) updateListShow(timer);
}

void CTimePoolLayer::onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int value, int,
                                       const XString&, ValueChangedEvent) {
    // The value says which timer is meant and is passed on unchecked, since updateListShow drops
    // numbers outside its range.
    if (event == Home_Queues) updateListShow(value);
    if (event != Home_SecondQueue) return;
    updateListShow(TimePool_Building2);
    inform(TR("第二条建筑队列开好了，可以同时修两处"));
}

void CTimePoolLayer::onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent) {
    // The VIP level decides about the row of the second queue and the mark for hurrying, so the
    // rows are built anew.
    if (kind == SingleValue_VipLevel) updateListShow(kWholeList);
}

} // namespace Hollowmere
