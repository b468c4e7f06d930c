/*
 * Shows where the player's ghost fire trains, what it has gained, and the fire of a guest in his
 * own cemetery. The buttons send requests to `QVHomeSubject`, whose events come back through
 * `onCemeteryChanged` and redraw the part concerned. Showing the page feeds current values into
 * the same handler, so the first drawing and later changes share one path. `shownLevel_` is the
 * level on display and can lag behind the real one while `growFire` plays a rise; `grows_` marks
 * that time.
 */
#include "Classes/UI/Dialog/cemetery/cemetery_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Dialog/friends/society_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/follow_tip.h"
#include "Classes/UI/GameControls/play_effect.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/rules/cemetery_rules.h"
#include "Classes/rules/names.h"
#include "Classes/subject/friends_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/skills_subject.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

const LayoutNeeds CHomeCemeteryLayer::kNeeds =
    NeedsOf<CHomeCemeteryLayer>("ui/config/home/ui_config_home_cemetery.xml")
        .part(14503, &CHomeCemeteryLayer::hostExp_)
        .part(14505, &CHomeCemeteryLayer::saved_)
        .part(14507, &CHomeCemeteryLayer::timeLeft_)
        .part(14508, &CHomeCemeteryLayer::invitation_)
        .part(14509, &CHomeCemeteryLayer::fire_)
        .part(14510, &CHomeCemeteryLayer::level_)
        .part(14511, &CHomeCemeteryLayer::progress_)
        .part(14512, &CHomeCemeteryLayer::recall_)
        .part(14514, &CHomeCemeteryLayer::hostLevel_)
        .part(14515, &CHomeCemeteryLayer::speedUp_)
        .part(14517, &CHomeCemeteryLayer::training_)
        .part(14518, &CHomeCemeteryLayer::gain_)
        .part(14519, &CHomeCemeteryLayer::toSecrets_)
        .part(14523, &CHomeCemeteryLayer::ownExp_)
        .part(14525, &CHomeCemeteryLayer::guestSaved_)
        .part(14526, &CHomeCemeteryLayer::guestTraining_)
        .part(14527, &CHomeCemeteryLayer::guestTimeLeft_)
        .part(14528, &CHomeCemeteryLayer::owner_)
        .part(14529, &CHomeCemeteryLayer::guestFire_)
        .part(14530, &CHomeCemeteryLayer::guest_)
        .part(14531, &CHomeCemeteryLayer::ownLevel_)
        .part(14532, &CHomeCemeteryLayer::emptyRoom_)
        .part(14540, &CHomeCemeteryLayer::onlyTraining_)
        .part(14542, &CHomeCemeteryLayer::phosphor_)
        .part(14543, &CHomeCemeteryLayer::goldSpeedUp_)
        .part(14544, &CHomeCemeteryLayer::expel_)
        .callback("btnMyGrave", &CHomeCemeteryLayer::btnMyGraveCallback)
        .callback("btnGoldSpeedup", &CHomeCemeteryLayer::btnGoldSpeedupCallback)
        .callback("btnFreeSpeedup", &CHomeCemeteryLayer::btnFreeSpeedupCallback)
        .callback("btnAwardExp", &CHomeCemeteryLayer::btnAwardExpCallback)
        .callback("btnExpel", &CHomeCemeteryLayer::btnExpelCallback)
        .callback("btnSkill", &CHomeCemeteryLayer::btnSkillCallback)
        .callback("btnFriend", &CHomeCemeteryLayer::btnFriendCallback);

namespace {

// The progress bar can carry both at once, as it moves with the fire while it fills. Its own tag
// for each lets one be stopped without the other.
enum { kMove = 1, kGrow = 2 }; // tags of motions

bool isHero(const XString& name) {
    return leadHero() && IsSameName(name, leadHero()->get_Name());
}

void showCemetery(CTTFLabel* experience, CTTFLabel* grade, int gives, int level) {
    SetText(experience, gives);
    SetText(grade, PYX::FormatTranslated("%d级墓地", level));
}

/** Whether the fire may live there. Unlike the request, this shows no message. */
bool isWelcomeAt(const XString& host) {
    // Both flags are needed: a friend whose cemetery is taken fails, and so does a stranger with a
    // free one. The player's own name passes without an entry.
    constexpr auto kNeeded = SocietyAttribute::kFriend | SocietyAttribute::kCemeteryFree;
    const auto society = leadHero()->get_Society();
    const SocietyAttribute* entry = society ? society->FindSociety(host) : nullptr;
    return isHero(host) || (entry && (entry->flags & kNeeded) == kNeeded);
}

/** The request that has ended the training is still open, and would block this one. */
void returnToLastHost() {
    WhenAllIsAnswered([] {
        // Runs later than the call, so the home is looked up again. A host that is set by then
        // means that the fire already lives somewhere, and it is left there.
        const auto home = heroSubject<QVHomeSubject>();
        if (!home || !home->Cemetery.Host.IsEmpty()) return;
        const XString& host = home->Cemetery.LastHost;
        if (!host.IsEmpty() && isWelcomeAt(host)) home->Cemetery_LiveInCemetery(host);
    });
}

void countDown(TimeCountCtl* clock, int minutes, int passed = 0) {
    // Calculated in 64 bits and kept from 0 to INT32_MAX before the cast to unsigned. 15 minutes
    // with 100 seconds passed give 800; with 1000 seconds passed they give 0 and not a huge
    // number.
    const int64_t seconds = std::clamp<int64_t>(int64_t(minutes) * 60 - passed, 0, INT32_MAX);
    if (clock) clock->setSecs(unsigned(seconds), TimeCountCtl::kCountDown, TimeFormat_Clock);
}

} // namespace

bool CHomeCemeteryLayer::initAfterCreate() {
    const auto hero = leadHero();
    // The places from the layout are stored before anything moves. `moveFire` and `showSaving`
    // shift these nodes and need the places to bring them back.
    if (fire_) firePlace_ = fire_->position();
    if (speedUp_) speedUpPlace_ = speedUp_->position();
    if (const auto home = heroSubject<QVHomeSubject>()) {
        // The subscriptions are made once and stay when the page is hidden, so the handlers can
        // also run while nobody sees it.
        subscriptions_[0] =
            home->HomeFuncChanged.subscribe({this, &CHomeCemeteryLayer::onHomeFuncChanged});
        subscriptions_[1] =
            home->CemeteryChanged.subscribe({this, &CHomeCemeteryLayer::onCemeteryChanged});
    }
    if (const auto society = hero ? hero->get_Society() : nullptr)
        subscriptions_[2] =
            society->SocietyChanged.subscribe({this, &CHomeCemeteryLayer::onSocietyChanged});
    if (const auto timers = hero ? hero->get_TimePool() : nullptr)
        subscriptions_[3] =
            timers->TimerChanged.subscribe({this, &CHomeCemeteryLayer::OnTimerCallback});
    return true;
}

void CHomeCemeteryLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    updateOwnerGrave();
    updateGuestGrave();
}

void CHomeCemeteryLayer::updateOwnerGrave() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) {
        SetText(level_, TR("未知"));
        return;
    }
    // Puts the fire into the middle at once; if it trains, `showFire` then lets it glide to its
    // grave.
    moveFire(false, 0);
    // Must come before the experience is handled. `growFire` then finds no difference between the
    // levels and doesn't replay old rises whenever the page is shown.
    shownLevel_ = home->Cemetery_GetData(Home_FireLevel);
    onCemeteryChanged(Home_FireLives, 0, home->Cemetery.Host);
    // The events with numbers don't read the name, so an empty one will do.
    onCemeteryChanged(Home_FireExp, home->Cemetery_GetData(Home_FireExp), {});
    onCemeteryChanged(Home_FireMinutes, home->Cemetery_GetData(Home_FireMinutes), {});
    showPhosphor();
    showOwnCemetery();
}

void CHomeCemeteryLayer::updateGuestGrave() {
    if (const auto home = heroSubject<QVHomeSubject>())
        onCemeteryChanged(Home_GuestCame, 0, home->Cemetery.Guest);
}

// The cemeteries

void CHomeCemeteryLayer::showOwnCemetery() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    showCemetery(ownExp_.get(), ownLevel_.get(), home->GetHomeFuncData(HomeFunc_FireExp),
                 home->GetHomeMainFuncLev(Home_Cemetery));
    showHost();
}

/** The cemetery of the friend where the fire trains, or the player's own. */
void CHomeCemeteryLayer::showHost() {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    const XString& host = home->Cemetery.Host;
    if (host.IsEmpty() || isHero(host))
        return showCemetery(hostExp_.get(), hostLevel_.get(),
                            home->GetHomeFuncData(HomeFunc_FireExp),
                            home->GetHomeMainFuncLev(Home_Cemetery));
    const auto society = leadHero()->get_Society();
    const SocietyAttribute* entry = society ? society->FindSociety(host) : nullptr;
    // Zero while the friend's entry is unknown, which also shows 0 experience. `onSocietyChanged`
    // draws this again when the entry is updated.
    const unsigned level = entry ? entry->homeLevel : 0;
    const int gives =
        level ? home->QueryMainFuncUnit(Home_Cemetery)->GetChildFuncData(HomeFunc_FireExp, level)
              : 0;
    showCemetery(hostExp_.get(), hostLevel_.get(), gives, int(level));
}

void CHomeCemeteryLayer::onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event, int,
                                           int, const XString&, ValueChangedEvent) {
    // The labels of the host are redrawn along with the own ones, because the fire may train at
    // home, where the values have just changed.
    if (building == Home_Cemetery && event == Home_BuildingRose) showOwnCemetery();
    if (event == Home_NewDay) showPhosphor();
}

void CHomeCemeteryLayer::onSocietyChanged(QVSocietySubject*, SocietyEvent event,
                                          const XString& name) {
    const auto home = heroSubject<QVHomeSubject>();
    if (event == Society_Updated && home && IsSameName(name, home->Cemetery.Host)) showHost();
}

// The fires

/** An empty name: the fire lives nowhere. */
void CHomeCemeteryLayer::showFire(const QVHomeSubject& home, const XString& host) {
    const bool trains = !host.IsEmpty();
    showHost();
    SetShown(invitation_, !trains);
    SetShown(training_, trains);
    SetShown(gain_, trains);
    const auto skills = heroSubject<QVSkillSubject>();
    SetShown(toSecrets_, trains && skills && skills->CanLearnFirst());
    // Nothing can be called back when the fire is at home or lives nowhere.
    SetShown(recall_, trains && !isHero(host));
    // During a rise the label belongs to the animation. With 5 shown and 8 reached, writing here
    // would set `shownLevel_` to 8, and the next `actionLevelEnd` would show 9.
    if (!grows_) showFireLevel(home.Cemetery_GetData(Home_FireLevel));
    moveFire(trains, 1);
    // Goes through the handler, so that `waiting_` is set together with the label;
    // `btnAwardExpCallback` relies on it.
    onCemeteryChanged(Home_FireSaved, home.Cemetery_GetData(Home_FireSaved), {});
    for (const auto& button : {onlyTraining_[0], onlyTraining_[1], goldSpeedUp_})
        SetShown(button.get(), trains);
    SetShown(phosphor_.get(), trains);
}

/** The fire of another player; an empty name: there is none. */
void CHomeCemeteryLayer::showGuest(const QVHomeSubject& home, const XString& guest) {
    const bool isThere = !guest.IsEmpty();
    SetText(guest_, isThere ? PYX::FormatTranslated("%s的鬼火 %d级", guest.c_str(),
                                                    home.Cemetery_GetData(Home_GuestLevel))
                            : XString(TR("没有鬼火入住")));
    SetShown(guestFire_.get(), isThere);
    SetShown(guestTraining_, isThere);
    SetShown(emptyRoom_, !isThere);
    if (expel_) expel_->setEnabled(isThere);
    SetText(owner_, PYX::FormatTranslated("%s家的", leadHero()->get_Name().c_str()));
    // The value of the event that led here is not passed on, so the guest's numbers are read from
    // the home.
    onCemeteryChanged(Home_GuestSaved, home.Cemetery_GetData(Home_GuestSaved), {});
    onCemeteryChanged(Home_GuestMinutes, home.Cemetery_GetData(Home_GuestMinutes), {});
}

void CHomeCemeteryLayer::onCemeteryChanged(HomeFuncEvent event, int value, const XString& name) {
    constexpr int kUsual = 15, kUsualForIngots = 30; // minutes
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    // For phosphor and ingots only the low byte holds the minutes: 0x10F gives 15. The other
    // events use `value` as a whole.
    const int minutes = value & 0xFF;
    switch (event) {
    // The name alone decides what is drawn, so the event for an ended training has to bring an
    // empty one. The same holds for a guest who has left.
    case Home_FireLives:
    case Home_FireEnds:
        showFire(*home, name);
        break;
    case Home_GuestCame:
    case Home_GuestLeft:
    case Home_GuestLevel:
        showGuest(*home, name);
        break;
    case Home_FireExp:
        growFire();
        break;
    case Home_FireSaved:
        waiting_ = value;
        SetText(saved_.get(), value);
        break;
    case Home_FireMinutes:
        showTimeLeft();
        break;
    case Home_GuestSaved:
        SetText(guestSaved_.get(), value);
        break;
    case Home_GuestMinutes:
        countDown(guestTimeLeft_.get(), value);
        break;
    case Home_Phosphor:
        showPhosphor();
        // 15 minutes are the plain case and keep the text at its size. Any other amount is
        // announced as double and grows to twice the size, while 0 only refreshes the stock.
        if (minutes == kUsual)
            showSaving(PYX::FormatTranslated("-%d分钟", minutes), 1, 0.3f);
        else if (minutes)
            showSaving(PYX::FormatTranslated("双倍加速 -%d分钟", minutes), 2, 0.3f);
        break;
    case Home_FireIngots:
        // With ingots, 30 minutes already count as double; another amount is announced as fourfold
        // and grows to four times the size.
        if (minutes == kUsualForIngots)
            showSaving(PYX::FormatTranslated("双倍加速 -%d分钟", minutes), 2, 0.5f);
        else if (minutes)
            showSaving(PYX::FormatTranslated("四倍加速 -%d分钟", minutes), 4, 0.5f);
        break;
    default:
        break;
    }
}

/** Moves the fire to its grave, or to the middle; its level and progress stay below it. */
void CHomeCemeteryLayer::moveFire(bool trains, float seconds) {
    constexpr float kLevelBelow = 30, kProgressBelow = 60, kGlow = 36;
    if (!fire_) return;
    const pane::Vec2 middle{contentSize().width / 2, contentSize().height / 2};
    const pane::Vec2 goal = trains ? firePlace_ : middle;
    // The distance from the fire's position down to its visible foot, without the glow. A fire 200
    // high gives 64, so the level stands 94 and the bar 124 below that position.
    const float foot = fire_->contentSize().height / 2 - kGlow;
    const auto move = [seconds](pane::Node* node, pane::Vec2 place) {
        if (!node) return;
        // Needed even when the node is placed at once, since a move still under way would carry it
        // off again.
        node->stopMotionByTag(kMove);
        if (seconds <= 0) return node->setPosition(place);
        pane::Motion* way = pane::moveTo(seconds, place);
        way->setTag(kMove);
        node->run(way);
    };
    move(fire_, goal);
    move(level_, goal - pane::Vec2{0, foot + kLevelBelow});
    move(progress_, goal - pane::Vec2{0, foot + kProgressBelow});
}

// Sets number and label together, because `actionLevelEnd` counts on from the number.
void CHomeCemeteryLayer::showFireLevel(int level) {
    shownLevel_ = level;
    SetText(level_, PYX::FormatTranslated("鬼火 %d级", level));
}

/** Fills the bar once for each level, with a limit on the number of levels. */
void CHomeCemeteryLayer::growFire() {
    constexpr int kMostSteps = 10;
    const auto home = heroSubject<QVHomeSubject>();
    if (!home || !progress_) return;
    const int level = home->Cemetery_GetData(Home_FireLevel);
    const int needed = FireExperienceNeeded(unsigned(level));
    // The filled part of the current level in percent: 30 of 120 give 25. If no experience is
    // needed the bar stays empty, which also avoids a division by zero.
    const float share =
        needed > 0 ? 100.f * float(home->Cemetery_GetData(Home_FireExp)) / float(needed) : 0;
    std::vector<pane::Finite*> steps;
    // Compares with the level on display and not with the last event, so several levels gained at
    // once are all noticed.
    grows_ = level > shownLevel_;
    if (grows_) {
        // Skips ahead if more than ten levels are due: from 3 to 20 the play starts at 10 and
        // fills the bar ten times. From 5 to 7 nothing is skipped.
        shownLevel_ = std::max(shownLevel_, level - kMostSteps);
        for (int next = shownLevel_; next < level; ++next) {
            // The first fill goes on from where the bar stands; the later ones start empty.
            const float from = steps.empty() ? progress_->percentage() : 0;
            steps.push_back(
                pane::Ease::create(pane::progressFromTo(0.3f, from, 100), pane::ease::sineIn));
            // Runs after each full bar and raises the shown level by one, so there must be one
            // call for each level.
            steps.push_back(pane::call({this, &CHomeCemeteryLayer::actionLevelEnd}));
        }
        // The last step fills the bar from empty to the share reached in the new level.
        steps.push_back(pane::progressFromTo(0.4f, 0, share));
    } else {
        showFireLevel(level);
        steps.push_back(pane::progressTo(1, share));
    }
    // Ends a rise that is still playing, together with its remaining callbacks. Nothing is lost,
    // since the new steps start from `shownLevel_`: stopped at 6 with 8 as the new level, they
    // play 7 and 8.
    progress_->stopMotionByTag(kGrow);
    pane::Motion* growth = pane::Sequence::create(steps);
    growth->setTag(kGrow);
    progress_->run(growth);
}

void CHomeCemeteryLayer::actionLevelEnd() {
    const auto home = heroSubject<QVHomeSubject>();
    showFireLevel(shownLevel_ + 1);
    if (fire_) playEffect(this, kFlashEffect, fire_->position(), 2);
    // Asks for the real level again. Once the display has caught up, or the home is gone,
    // `showFire` may write the label again.
    grows_ = home && shownLevel_ < home->Cemetery_GetData(Home_FireLevel);
}

void CHomeCemeteryLayer::showTimeLeft() {
    const auto home = heroSubject<QVHomeSubject>();
    const auto timers = home ? leadHero()->get_TimePool() : nullptr;
    const int passed = timers ? timers->GetTimerPassedSecs(TimePool_GhostFire) : 0;
    // The home holds the full minutes, from which the passed seconds are taken: 15 minutes and 90
    // seconds passed show 13:30. A negative answer from the timer counts as 0, as it would
    // lengthen the time.
    if (home)
        countDown(timeLeft_.get(), home->Cemetery_GetData(Home_FireMinutes), std::max(passed, 0));
}

void CHomeCemeteryLayer::OnTimerCallback(TimePoolClassify timer, int seconds, int) {
    if (timer != TimePool_GhostFire) return;
    // The end sets the clock to zero directly, without relying on the minutes that the home still
    // holds.
    if (seconds < 1)
        countDown(timeLeft_.get(), 0);
    else
        showTimeLeft();
}

void CHomeCemeteryLayer::showPhosphor() {
    const auto home = heroSubject<QVHomeSubject>();
    if (home && phosphor_)
        phosphor_->setText(("x" + std::to_string(home->Cemetery_GetData(Home_Phosphor))).c_str());
}

/** Shows the time or experience that a speed-up has gained beside the clock. */
void CHomeCemeteryLayer::showSaving(const char* text, float scale, float seconds) {
    if (!speedUp_) return;
    // A new text may come while the last one is still floating. The motion changes place, scale
    // and opacity, so all three are reset before it starts again.
    speedUp_->stopAllMotions();
    speedUp_->setText(text);
    speedUp_->setPosition(speedUpPlace_);
    speedUp_->setScale(1);
    speedUp_->setOpacity(255);
    // Begins with `show`, because the previous run ended with `hide`. The text grows first, then
    // drifts 100 to the right while it fades for a second.
    speedUp_->run(pane::Sequence::create(
        {pane::show(),
         pane::Ease::create(pane::scaleTo(seconds, scale, scale), pane::ease::backOut),
         pane::Together::create({pane::moveBy(1, {100, 0}), pane::fadeOut(1)}), pane::hide()}));
}

// Buttons

/** Works from every cemetery: without this, the fire could never leave that of a friend. */
void CHomeCemeteryLayer::btnMyGraveCallback(pane::Object*) {
    const auto home = heroSubject<QVHomeSubject>();
    // Does nothing if the fire is already at home. An empty host is not the hero's name, so a fire
    // that lives nowhere moves in as well.
    if (home && !isHero(home->Cemetery.Host)) home->Cemetery_LiveInCemetery(leadHero()->get_Name());
}

void CHomeCemeteryLayer::btnGoldSpeedupCallback(pane::Object*) {
    const auto home = heroSubject<QVHomeSubject>();
    // The question appears only if the test allows a speed-up; nothing is paid before the player
    // agrees and `speedUpForIngots` runs.
    if (home && home->Cemetery_TestSpeedUpExpAward(true, false))
        askToPay(this, TR("加速修行15分钟需花费"), unsigned(FireSpeedUpPrice(home->Cemetery)),
                 {"HomeCemeterySpeedup/Value", TR("墓地加速")},
                 {this, &CHomeCemeteryLayer::speedUpForIngots},
                 {.yes = TR("加 速"), .picture = "ui/image/icon/item/soul4.png"});
}

void CHomeCemeteryLayer::speedUpForIngots() {
    const auto home = heroSubject<QVHomeSubject>();
    // The price is worked out again, as the cemetery may have changed while the question was open.
    // The request is sent only if the currency test accepts the negative amount.
    if (home && leadHero()->TestChgCurrency(Money_Ingots, -FireSpeedUpPrice(home->Cemetery), true))
        home->Cemetery_SpeedUpExpAward(true);
}

void CHomeCemeteryLayer::btnFreeSpeedupCallback(pane::Object*) {
    if (const auto home = heroSubject<QVHomeSubject>()) home->Cemetery_SpeedUpExpAward(false);
}

void CHomeCemeteryLayer::btnAwardExpCallback(pane::Object*) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    // `waiting_` is the amount last reported. With nothing to collect, the player gets a message
    // and no request is made.
    if (waiting_ <= 0) {
        refuse(TR("当前尚无经验可以领取"));
        return;
    }
    // The fire is sent back only if this call succeeds. `returnToLastHost` then waits for the
    // answer, because the host must be empty before the fire can move in again.
    if (!home->Cemetery_EndExpAward(false)) return;
    followTip("GhostFireEnd");
    returnToLastHost();
}

void CHomeCemeteryLayer::btnExpelCallback(pane::Object*) {
    // The same call as for collecting the own experience; here `true` applies it to the guest.
    if (const auto home = heroSubject<QVHomeSubject>()) home->Cemetery_EndExpAward(true);
}

void CHomeCemeteryLayer::btnSkillCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openSkillDialog();
}

/** Opens the list of friends, to choose a cemetery for the fire. */
void CHomeCemeteryLayer::btnFriendCallback(pane::Object*) {
    constexpr int kFriends = 0;
    CMainGameLayer* display = mainScreen();
    if (display && !display->openSocietyDialog(kFriends, "", Society_LiveInCemetery))
        refuse(TR("功能尚未开放"));
}

} // namespace Hollowmere
