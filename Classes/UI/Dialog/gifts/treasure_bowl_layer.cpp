/*
 * Runs the dialog in which the hero pays ingots and the bowl returns more. A tap sends the request
 * and disables the button. The answer comes from outside through ChangeNumbers() and
 * PlayAnimation(), or else callbackNoAnswer() gives the button back. The animation passes from
 * throwCoins() to callbackAnimEnd() by way of run(), and meanwhile plays_ holds back the balance
 * and the records, which would tell the prize too early. Independently of this, a timer moves the
 * records of winners through two lines of text.
 */
#include "Classes/UI/Dialog/gifts/treasure_bowl_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/await_answer.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "engine/clock.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>

namespace Hollowmere {

namespace {

// Tags of parts in the layout. Parts of one sort are counted up from the first tag, so the nine
// from kSmallBowls on are 4001 to 4003 for the small bowls, 4004 to 4006 for the coins and 4007 to
// 4009 for the drops.
enum : int {
    kSmallBowls = 4001, // three for each step
    kCoins = 4004,
    kDrops = 4007,
    kBowl = 5002,
    kShakingBowl = 5003,
    kOverflow = 6001,
    kFirstHarvest = 6002,
    kSecondHarvest = 6003,
    kShine = 6004,
    kLeftArea = 8001,
    kRightArea = 8002,
    kFlyingCoins = 9001, // five of them
};
constexpr int kCoinsThrown = 3, kCoinsFlying = 5;
constexpr float kGrowth = 0.15f; // scale added with each step

// One wording for both the lines of records and the message in afterClose().
XString recordOf(const char* name, int ingots) {
    return PYX::FormatTranslated("%s 洪福齐天，在聚宝活动中获得 %d 元宝", name, ingots);
}

pane::Vec2 anywhereIn(const pane::Node& area) {
    // Gives a whole number from 0 to length - 1, for example 0 to 119 for 120.7. The lower limit
    // of 1 avoids a division by zero when the area has no extent.
    const auto share = [](float length) { return float(lrand48() % std::max(long(length), 1l)); };
    const pane::Size size = area.contentSize();
    return {area.position().x + share(size.width), area.position().y + share(size.height)};
}

} // namespace

const LayoutNeeds NewbieActivityTreasureBowlLayer::kNeeds =
    NeedsOf<NewbieActivityTreasureBowlLayer>(
        "ui/config/newbie/ui_config_newbie_activity_treasurebowl_layer.xml")
        .part(1001, &NewbieActivityTreasureBowlLayer::time_)
        .part(1002, &NewbieActivityTreasureBowlLayer::start_)
        .part(1004, &NewbieActivityTreasureBowlLayer::ingots_)
        .part(1005, &NewbieActivityTreasureBowlLayer::cost_)
        .part(1006, &NewbieActivityTreasureBowlLayer::stepsLeft_)
        .part(1007, &NewbieActivityTreasureBowlLayer::won_)
        .part(3001, &NewbieActivityTreasureBowlLayer::upper_)
        .part(3002, &NewbieActivityTreasureBowlLayer::lower_)
        .callback("btnStartTreasure", &NewbieActivityTreasureBowlLayer::btnStartTreasureCallback);

bool NewbieActivityTreasureBowlLayer::initAfterCreate() {
    constexpr float kRecordSeconds = 2;
    const auto hero = leadHero();
    if (!hero) {
        PYX::Log("NewbieActivityTreasureBowlLayer::initAfterCreate() failed: LeadPlayer is null");
        return false;
    }
    // The positions must be stored before the first ResetGoldAnim(), because reset() moves parts
    // to places_[tag], and for an unknown tag that would be a newly inserted default.
    for (const auto& [first, count] : {std::pair<int, int>{kSmallBowls, 9},
                                       {kBowl, 2},
                                       {kOverflow, 4},
                                       {kFlyingCoins, kCoinsFlying}})
        for (int tag = first; tag < first + count; ++tag)
            if (pane::Node* found = part(tag)) places_[tag] = found->position();
    ofMoney_ = hero->CurrencyChanged.subscribe(
        {this, &NewbieActivityTreasureBowlLayer::onCurrencyChanged});
    showLastWin();
    ResetGoldAnim();
    hero->NewbieActivity_QueryReward();
    schedule(&NewbieActivityTreasureBowlLayer::setRecord, kRecordSeconds);
    return true;
}

void NewbieActivityTreasureBowlLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    // A running animation is left alone; callbackAnimEnd() will do the same three things when it
    // is over.
    if (!plays_) { // the answer may have been lost with the connection
        if (start_) start_->setEnabled(true);
        showLastWin();
        ResetGoldAnim();
    }
    // Has to follow the enabling above, because RefreshData() disables the button again when no
    // step or no time is left.
    RefreshTime();
}

/** The line of gains has left it to the animation to tell the prize. */
void NewbieActivityTreasureBowlLayer::afterClose() {
    const auto hero = leadHero();
    // returned_ already holds the new prize here, since it is set before the animation starts.
    if (plays_ && hero) inform(recordOf(hero->get_Name(), returned_), 5);
}

void NewbieActivityTreasureBowlLayer::showLastWin() {
    const auto hero = leadHero();
    if (!hero) return;
    const auto& steps = theAtt.NewbieReturnCharge;
    // NewbieCharge counts the steps taken, so the last win is in the row before it: after 3 steps
    // it is steps[2]. The limit keeps the index inside the table, and with 0 steps the displayed
    // prize stays as it is.
    const size_t taken = std::min<size_t>(hero->NewbieCharge, steps.size());
    if (taken) showAmount(won_.get(), steps[taken - 1].Returned);
    showAmount(ingots_.get(), hero->get_Currency(Money_Ingots));
}

void NewbieActivityTreasureBowlLayer::showAmount(IconValueCtl* icon, int amount) {
    if (icon) icon->setValue(amount);
}

void NewbieActivityTreasureBowlLayer::onCurrencyChanged(MoneyClassify kind, int amount, int change,
                                                        ValueChangedEvent) {
    // While the animation plays, a new balance would give the prize away. Nothing is lost by
    // returning, because callbackAnimEnd() reads the current balance itself.
    if (kind != Money_Ingots || !ingots_ || plays_) return;
    showAmount(ingots_.get(), amount);
    // Only spending makes the number blink, not a gain.
    if (change < 0) ingots_->blink();
}

void NewbieActivityTreasureBowlLayer::RefreshData() {
    const auto hero = leadHero();
    if (!hero) return;
    const auto& steps = theAtt.NewbieReturnCharge;
    const size_t step = hero->NewbieCharge;
    // Limited before the subtraction, since the sizes are unsigned: with 7 steps in the table and
    // a count of 9 this gives 0 instead of wrapping around. A value above 0 also proves that
    // steps[step] exists.
    const int left = int(steps.size() - std::min(step, steps.size()));
    SetText(cost_,
            PYX::FormatTranslated("此次聚宝需要花费 %d 元宝", left ? int(steps[step].Gold) : 0));
    SetText(stepsLeft_, PYX::FormatTranslated("聚宝剩余: %d次", left));
    // An end time of 0 means that the activity is over, which replaces both texts set above.
    if (!hero->NewbieEndTime) {
        SetText(cost_, TR("聚宝盆收摊了"));
        SetText(stepsLeft_, " ");
    }
    // This method only disables the button. Callers that want it enabled must do so before they
    // call, so that this check has the last word.
    if ((!left || !hero->NewbieEndTime) && start_) start_->setEnabled(false);
}

void NewbieActivityTreasureBowlLayer::RefreshTime() {
    const auto hero = leadHero();
    // Signed, so that an end in the past gives a negative number, which is then raised to 0: an
    // end 90 seconds ago shows 0 and not a huge time.
    const int64_t left = hero ? int64_t(hero->NewbieEndTime) - pane::Clock::seconds() : 0;
    if (time_)
        time_->setSecs(unsigned(std::max<int64_t>(left, 0)), TimeCountCtl::kCountDown,
                       left > 0 ? TimeFormat_LongWords : TimeFormat_Clock); // words have no zero
    RefreshData();
}

void NewbieActivityTreasureBowlLayer::btnStartTreasureCallback(pane::Object*) {
    constexpr float kPatience = 8; // seconds until an answer counts as lost
    const auto hero = leadHero();
    if (!hero || !start_) return;
    // If the request isn't made, the button stays enabled and no answer is awaited.
    const bool asked = hero->NewbieActivity_ReturnCharge(hero->NewbieCharge);
    start_->setEnabled(!asked);
    if (asked)
        awaitAnswerOrRefusal(*this, {this, &NewbieActivityTreasureBowlLayer::callbackNoAnswer},
                             kPatience);
}

void NewbieActivityTreasureBowlLayer::callbackNoAnswer() {
    // Enabled first, so that RefreshData() can take it back if the activity has ended in the
    // meantime.
    if (start_) start_->setEnabled(true);
    RefreshData();
}

// Animation of the coins

void NewbieActivityTreasureBowlLayer::reset(int tag, bool visible) {
    pane::Node* found = part(tag);
    if (!found) return;
    // Stopped before the part is placed, else a motion still under way would carry it off again.
    found->stopAllMotions();
    found->setPosition(places_[tag]);
    found->setRotation(0);
    found->setVisible(visible);
}

void NewbieActivityTreasureBowlLayer::run(pane::Node* part, const std::vector<pane::Finite*>& steps,
                                          void (NewbieActivityTreasureBowlLayer::*next)()) {
    // The duration is taken from the whole sequence, so the next step starts when the part has
    // finished, without the part having to report it.
    pane::Sequence* play = pane::Sequence::create(steps);
    const float seconds = play->duration();
    if (part) part->run(play);
    // Runs on the dialog, so that it also works when the layout lacks the part.
    if (next) Node::run(pane::Sequence::create({pane::delay(seconds), pane::call({this, next})}));
}

void NewbieActivityTreasureBowlLayer::ResetGoldAnim() {
    const auto hero = leadHero();
    if (!hero) return;
    // Small bowls are an offer for the next step, so they stay hidden once all steps are taken.
    const bool open = hero->NewbieCharge < theAtt.NewbieReturnCharge.size();
    for (int coin = 0; coin < kCoinsThrown; ++coin) {
        reset(kCoins + coin, false);
        reset(kDrops + coin, false);
        reset(kSmallBowls + coin, open);
        // The small bowls grow with the steps taken: after 2 of them the scale is 1 + 0.15 * 2 =
        // 1.3.
        if (pane::Node* bowl = part(kSmallBowls + coin))
            bowl->setScale(1 + kGrowth * float(hero->NewbieCharge));
    }
    for (const int tag : {kShakingBowl, kOverflow, kFirstHarvest, kSecondHarvest, kShine})
        reset(tag, false);
    for (int coin = 0; coin < kCoinsFlying; ++coin) reset(kFlyingCoins + coin, false);
    reset(kBowl, true);
}

void NewbieActivityTreasureBowlLayer::PlayAnimation() {
    // The chain waits on the dialog itself, so this also ends an earlier chain. Otherwise the
    // steps of both would interleave and reset each other's parts.
    stopAllMotions();
    plays_ = true;
    // After a late answer the button is enabled again, and the old price is still shown.
    if (start_) start_->setEnabled(false);
    ResetGoldAnim();
    throwCoins();
}

void NewbieActivityTreasureBowlLayer::throwCoins() {
    constexpr float kFall = 200, kSeconds = 0.3f, kApart = 0.05f;
    const auto hero = leadHero();
    if (!hero) return;
    for (int coin = 0; coin < kCoinsThrown; ++coin) {
        reset(kSmallBowls + coin, false);
        reset(kDrops + coin, true);
        pane::Node* thrown = part(kCoins + coin);
        if (!thrown) continue;
        thrown->setVisible(true);
        // The coins have the size that belongs to one step less than the count, which is that of
        // the small bowls before this step: a count of 3 gives 1 + 0.15 * 2 = 1.3.
        thrown->setScale(1 + kGrowth * (float(hero->NewbieCharge) - 1));
        thrown->run(pane::Sequence::create({pane::delay(kApart * float(coin + 1)),
                                            pane::moveBy(kSeconds, {0, -kFall}), pane::hide()}));
    }
    // Lasts as long as the last coin needs: 0.15 s of waiting and 0.3 s of falling, together 0.45
    // s. No single part plays all this time, so only a delay is run.
    run(nullptr, {pane::delay(kSeconds + kApart * kCoinsThrown)},
        &NewbieActivityTreasureBowlLayer::squashBowl);
}

void NewbieActivityTreasureBowlLayer::squashBowl() {
    constexpr float kJump = 50;
    for (int coin = 0; coin < kCoinsThrown; ++coin) reset(kDrops + coin, false);
    // The bowl is pressed flat, put 50 higher and stretched there. It isn't brought down here,
    // because shakeBowl() resets it to its place in the layout.
    const pane::Vec2 place = places_[kBowl];
    run(part(kBowl),
        {pane::scaleTo(0.2f, 1, 0.6f), pane::place({place.x, place.y + kJump}),
         pane::scaleTo(0.2f, 1, 1)},
        &NewbieActivityTreasureBowlLayer::shakeBowl);
}

void NewbieActivityTreasureBowlLayer::shakeBowl() {
    reset(kBowl, false);
    reset(kShakingBowl, true);
    std::vector<pane::Finite*> steps;
    // The turns are relative and add up to 0, so the bowl passes through -20, 0, 20, 0, -10, 0, 10
    // and 0 degrees and ends upright. If you change one, keep the sum.
    for (const float degrees : {-20, 20, 20, -20, -10, 10, 10, -10})
        steps.push_back(pane::rotateBy(0.05f, degrees));
    run(part(kShakingBowl), steps, &NewbieActivityTreasureBowlLayer::settleBowl);
}

void NewbieActivityTreasureBowlLayer::settleBowl() {
    reset(kShakingBowl, false);
    reset(kBowl, true);
    run(part(kBowl), {pane::scaleTo(0.2f, 1, 0.8f), pane::scaleTo(0.2f, 1, 1)},
        &NewbieActivityTreasureBowlLayer::burst);
}

void NewbieActivityTreasureBowlLayer::burst() {
    constexpr float kStarts[kCoinsFlying] = {0, 0.1f, 0, 0.1f, 0.2f};
    constexpr int kToTheLeft = 2;
    for (const int tag : {kOverflow, kShine}) reset(tag, true);
    for (int coin = 0; coin < kCoinsFlying; ++coin) {
        // The first two coins fly to the left area, the other three to the right one.
        const bool left = coin < kToTheLeft;
        pane::Node* flying = part(kFlyingCoins + coin);
        pane::Node* area = part(left ? kLeftArea : kRightArea);
        if (!flying || !area) continue;
        const pane::Vec2 goal = anywhereIn(*area);
        // The curve passes over a point 250 above the goal and 50 further out: a goal of (100, 40)
        // on the left gives (50, 290).
        const pane::Vec2 over{goal.x + (left ? -50.f : 50.f), goal.y + 250};
        flying->run(pane::Sequence::create(
            {pane::delay(kStarts[coin]), pane::show(),
             pane::Together::create({pane::bezierTo(0.3f, places_[kFlyingCoins + coin], over, goal),
                                     pane::rotateBy(0.3f, 180)}),
             pane::rotateBy(0.1f, 180), pane::scaleTo(0.1f, 1, 0.6f), pane::scaleTo(0.1f, 1, 1)}));
    }
    // The last coin starts after 0.2 s and moves for 0.6 s, so all have landed after 0.8 s and lie
    // there for another 0.4 s. Slower coins need a longer delay, because harvest() hides them.
    run(nullptr, {pane::delay(1.2f)}, &NewbieActivityTreasureBowlLayer::harvest);
}

void NewbieActivityTreasureBowlLayer::harvest() {
    constexpr float kSeconds = 0.4f;
    for (const int tag : {kOverflow, kShine}) reset(tag, false);
    for (int coin = 0; coin < kCoinsFlying; ++coin) reset(kFlyingCoins + coin, false);
    // Has no next step, because the second picture takes over when this one hides and ends later,
    // after 0.8 s.
    run(part(kFirstHarvest), {pane::show(), pane::delay(kSeconds), pane::hide()});
    run(part(kSecondHarvest),
        {pane::delay(kSeconds), pane::show(), pane::delay(kSeconds), pane::hide()},
        &NewbieActivityTreasureBowlLayer::countUp);
}

void NewbieActivityTreasureBowlLayer::countUp() {
    pane::Node* icon = won_ ? won_->childByTag(2) : nullptr;
    // Read from the icon, so that it returns to the size the layout gave it: 0.5 grows to 0.6 and
    // goes back to 0.5. Without an icon the same 0.25 s pass before the end.
    const float scale = icon ? icon->scaleX() : 1;
    run(icon, {pane::scaleTo(0.15f, scale * 1.2f, scale * 1.2f), pane::scaleTo(0.1f, scale, scale)},
        &NewbieActivityTreasureBowlLayer::callbackAnimEnd);
}

void NewbieActivityTreasureBowlLayer::callbackAnimEnd() {
    // From here on onCurrencyChanged() and setRecord() work again.
    plays_ = false;
    showAmount(won_.get(), returned_);
    if (const auto hero = leadHero()) showAmount(ingots_.get(), hero->get_Currency(Money_Ingots));
    // Before RefreshData(), which disables the button again if this was the last step.
    if (start_) start_->setEnabled(true);
    ResetGoldAnim();
    RefreshData();
}

// Prizes of other players

void NewbieActivityTreasureBowlLayer::RefreshRecord(const char* text) {
    std::vector<XString> records, fields;
    pyx_singlebyte::_SplitString(records, text, ';', true);
    for (const XString& record : records) {
        fields.clear();
        pyx_singlebyte::_SplitString(fields, record, ',', false);
        // An entry without both fields ends the reading; the records added before it are kept.
        if (fields.size() < 2) return;
        records_.push_back(recordOf(fields[0], atoi(fields[1])));
    }
}

void NewbieActivityTreasureBowlLayer::InsertNewRecord(const XString& name, int ingots) {
    constexpr size_t kMostRecords = 20;
    records_.push_back(recordOf(name, ingots));
    if (records_.size() > kMostRecords) records_.pop_front();
    const auto hero = leadHero();
    // The prize of another player is the next to be displayed, while the hero's own waits for its
    // turn, as the animation already shows it.
    if (hero && hero->get_Name() != name) nextRecord_ = records_.size() - 1;
}

/** The records stand still during the animation, because the newest one tells how it ends. */
void NewbieActivityTreasureBowlLayer::setRecord(float) {
    if (plays_ || !upper_ || !lower_ || records_.empty()) return;
    // Checked on each call, since nextRecord_ is left one past the end after the last record has
    // been shown.
    if (nextRecord_ >= records_.size()) nextRecord_ = 0;
    const XString& next = records_[nextRecord_++];
    if (lower_->text() == next.c_str()) return; // the only one
    // The old lower text must move up before it is overwritten.
    upper_->setText(lower_->text().c_str());
    lower_->setText(next);
}

} // namespace Hollowmere
