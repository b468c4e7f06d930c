/*
 * Lets the player send a buddy into a training ceremony, follow it and end it. The player picks a
 * buddy, a rate and a duration; rate_ and time_ hold the last two as rows of the training table,
 * and prices and gains are computed from them. Starting and stopping only send a request through
 * the home: the display changes when the home reports it, which leads to updateShow. While a
 * ceremony runs, its buddy, rate and duration replace the player's choice and clicks on others are
 * refused. The level and life noted in before_ are compared at the end to celebrate the progress.
 */
#include "Classes/UI/Dialog/training/buddy_train_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Controller/time_text.h"
#include "Classes/UI/Dialog/main_screen/growth_card.h"
#include "Classes/UI/Dialog/training/training_cells.h"
#include "Classes/UI/GameControls/follow_tip.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/rules/training_rules.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/vip.h"
#include "engine/canvas.h"
#include "engine/sprite.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace Hollowmere {

const LayoutNeeds CHomeBuddyTrainLayer::kNeeds =
    NeedsOf<CHomeBuddyTrainLayer>("ui/config/home/ui_config_home_buddy_train.xml")
        .part(23001, &CHomeBuddyTrainLayer::pupil_)
        .part(23002, &CHomeBuddyTrainLayer::progress_)
        .part(23003, &CHomeBuddyTrainLayer::progressText_)
        .part(23005, &CHomeBuddyTrainLayer::level_)
        .part(23007, &CHomeBuddyTrainLayer::smoke_)
        .part(23010, &CHomeBuddyTrainLayer::rates_)
        .part(23011, &CHomeBuddyTrainLayer::times_)
        .part(23012, &CHomeBuddyTrainLayer::start_)
        .part(23013, &CHomeBuddyTrainLayer::complete_)
        .part(23014, &CHomeBuddyTrainLayer::buddies_)
        .part(23020, &CHomeBuddyTrainLayer::choice_)
        .part(23021, &CHomeBuddyTrainLayer::gain_)
        .part(23022, &CHomeBuddyTrainLayer::price_)
        .part(23023, &CHomeBuddyTrainLayer::duration_)
        .part(23030, &CHomeBuddyTrainLayer::ceremony_)
        .part(23031, &CHomeBuddyTrainLayer::runningGain_)
        .part(23032, &CHomeBuddyTrainLayer::timeLeft_)
        .part(23033, &CHomeBuddyTrainLayer::candidate_)
        .part(23034, &CHomeBuddyTrainLayer::colors_)
        .callback("btnStart", &CHomeBuddyTrainLayer::btnStartCallback)
        .callback("btnComplete", &CHomeBuddyTrainLayer::btnCompleteCallback);

namespace {

/** The buddy in the running ceremony; empty when there is none. */
std::shared_ptr<QVEquipableUnit> trained() {
    const auto home = heroSubject<QVHomeSubject>();
    return home && home->get_TrainedBuddy()
               ? leadHero()->get_EquipableUnit(home->get_TrainedBuddy())
               : nullptr;
}

// The statistics can lag behind the level, because a unit computes them in its own update. Without
// statistics the life counts as 0.
int lifeOf(const QVEquipableUnit& unit) {
    const BattleData* stats = unit.get_Stats();
    return stats ? stats->Get(BattleData_MaxLife).total() : 0;
}

/** Creates a cell for each row, up to the first row without an offer. */
template <class Cell, class Fill>
void fillRows(CommonGrid* grid, CommonClickedNode::Listener listener, Fill fill) {
    if (!grid) return;
    // The row number becomes both the position and the tag of the cell, and clicks and prices use
    // it as an index into the table. That is why the loop stops at a gap instead of skipping it:
    // rates of 10, 20, 0, 40 give two cells, and the last one is not offered.
    for (unsigned row = 0; row < theAtt.Buddy_Train_Data.size(); ++row) {
        auto* cell = makeFromLayout<Cell>(grid);
        if (!cell || !fill(*cell, theAtt.Buddy_Train_Data[row], row)) break;
        cell->setListener(listener);
        grid->addUnit(cell, row, int(row), false);
    }
    grid->placeUnits(false);
}

} // namespace

bool CHomeBuddyTrainLayer::initAfterCreate() {
    fillChoices();
    // This subscription stays for the life of the layer, unlike those in setVisible, since the
    // choice comes from the layer's own list.
    if (buddies_)
        ofBuddies_ = buddies_->UnitChosen.subscribe({this, &CHomeBuddyTrainLayer::OnBuddyClicked});
    return true;
}

// Both lists come from the same table but from different columns, so one may end earlier than the
// other.
void CHomeBuddyTrainLayer::fillChoices() {
    fillRows<BuddyTrainExpRateCtl>(
        rates_.get(), {this, &CHomeBuddyTrainLayer::onExpRateCtlClicked},
        [](BuddyTrainExpRateCtl& cell, const BuddyTrainAttribute& row, unsigned index) {
            if (row.ExpRate) cell.setData(row.ExpRate, index);
            return row.ExpRate != 0;
        });
    fillRows<BuddyTrainTimeCtl>(
        times_.get(), {this, &CHomeBuddyTrainLayer::onTimeChooseCtlClicked},
        [](BuddyTrainTimeCtl& cell, const BuddyTrainAttribute& row, unsigned) {
            if (row.Seconds > 0) cell.setTime(unsigned(row.Seconds));
            return row.Seconds > 0;
        });
}

void CHomeBuddyTrainLayer::setVisible(bool shown) {
    // The old state has to be read before the base class changes it. Only a real change counts, so
    // a second setVisible(true) neither subscribes again nor fills the window again.
    const bool appears = shown && !visible(), goes = !shown && visible();
    CommonFullScreenFuncLayer::setVisible(shown);
    if (goes) {
        // A hidden window listens to nothing.
        subscriptions_ = {};
        followTip("BuddyTrain");
    }
    const auto hero = leadHero();
    if (!appears || !hero) return;
    subscriptions_[0] =
        hero->SingleValueChanged.subscribe({this, &CHomeBuddyTrainLayer::onSingleValueChanged});
    if (const auto home = heroSubject<QVHomeSubject>())
        subscriptions_[1] =
            home->HomeFuncChanged.subscribe({this, &CHomeBuddyTrainLayer::onHomeFuncChanged});
    if (const auto timers = hero->get_TimePool())
        subscriptions_[2] =
            timers->TimerChanged.subscribe([this](TimePoolClassify timer, int, int) {
                if (timer == TimePool_BuddyTrain) updateTrainTimer();
            });
    // Changes that came while the window was hidden were not heard, so everything is read anew.
    updateShow();
}

void CHomeBuddyTrainLayer::ChooseUnit(int unit) {
    if (buddies_) buddies_->choose(unit);
}

// What changes

void CHomeBuddyTrainLayer::onSingleValueChanged(SingleValueClassify kind, int, int rankId,
                                                ValueChangedEvent) {
    // The experience from a ceremony depends on the level of the hero, who has rank 0 here, so the
    // shown gain has to follow it.
    if (kind == SingleValue_HeroLevel && rankId == 0) showChoosedData();
    // Of the others, only the selected unit is on display. Gained experience moves the bar, while
    // a new level sets it at once, as the share then refers to another row.
    if (!buddies_ || rankId != buddies_->chosen()) return;
    if (kind == SingleValue_HeroLevel || kind == SingleValue_Experience) {
        showBuddy();
        updateExpProgress(kind == SingleValue_Experience);
    }
}

void CHomeBuddyTrainLayer::onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int, int,
                                             const XString&, ValueChangedEvent) {
    if (event == Home_TrainingBegan || event == Home_TrainingEnded) updateShow();
    if (event == Home_TrainingMinutes) updateTrainTimer();
}

void CHomeBuddyTrainLayer::celebrateLessons(float) {
    // Taking the values out empties before_, so one ceremony is celebrated once and the next can
    // be noted. Nothing is shown when the buddy has not gained a level.
    const auto [unit, level, life] = std::exchange(before_, {});
    if (!unit || unit->get_Level() <= level) return;
    celebrate({.title = unit->get_Name(),
               .values = {{TR("等级"), level, unit->get_Level()},
                          {StatisticName(BattleData_MaxLife), life, lifeOf(*unit)}},
               .unit = unit});
}

/** While a ceremony is running, its buddy is selected. Its end may be noticed late, when the
 *  connection returns. */
void CHomeBuddyTrainLayer::updateShow() {
    constexpr float kUntilStronger = 0.1f; // a unit computes its statistics in its next update
    const auto home = heroSubject<QVHomeSubject>();
    const Unit running = trained();
    // The values are noted when a buddy is first seen in training, and later calls keep them. A
    // buddy noted at level 10 that is at level 12 in the next call still counts from 10.
    if (running && running != before_.unit)
        before_ = {running, running->get_Level(), lifeOf(*running)};
    // The ceremony that was noted has ended. before_ is kept until the delayed call, which needs
    // the old values to compare with the new statistics.
    if (!running && before_.unit)
        scheduleOnce(&CHomeBuddyTrainLayer::celebrateLessons, kUntilStronger);
    if (buddies_) {
        // The list is filled anew first, because the selection has to be made among its new
        // entries.
        buddies_->refill();
        buddies_->choose(running ? int(running->RankId) : buddies_->chosen());
    }
    SetShown(start_.get(), !running);
    SetShown(complete_.get(), running != nullptr);
    SetShown(smoke_.get(), running != nullptr);
    SetShown(choice_.get(), !running);
    SetShown(ceremony_.get(), running != nullptr);
    showPupil(running);
    showBuddy();
    // A running ceremony overwrites rate_ and time_. This has to come before
    // updateChoosedTrainRule, which marks the chosen cells and computes the prices from both.
    if (running && home)
        showTrainData(*home);
    else
        showChoosedData();
    updateChoosedTrainRule();
}

/** The buddy in training is shown in the smoke, in grey, and its colours come and go. */
void CHomeBuddyTrainLayer::showPupil(const Unit& running) {
    // The three add up to 255, a full colour channel, so together they weigh one and white keeps
    // its brightness.
    constexpr pane::Rgb kWeights{76, 150, 29}; // weights of the colours for grey
    // Both pictures are hidden first, so each early return below leaves none of a former buddy on
    // the screen.
    SetShown(pupil_.get(), false);
    SetShown(colors_.get(), false);
    const BattleAttribute* record = running ? running->get_BattleAttribute() : nullptr;
    if (!pupil_ || !record || record->MainHeadIcon.IsEmpty()) return picture_.drop();
    const pane::Program* grey = pane::programByName("ShaderPositionTextureDot3Color");
    // Without the program the picture would appear in colour, so it stays hidden and the player
    // gets a message.
    if (!grey) {
        refuse(TR("未找到PositionTextureDot3Color"));
        return;
    }
    pupil_->setProgram(grey);
    pupil_->setColor(kWeights);
    picture_.loadInto(pupil_, record->MainHeadIcon,
                      "CHomeBuddyTrainLayer::showPupil cannot find the picture");
    pupil_->setVisible(true);
    if (!colors_) return;
    // The same picture is loaded a second time without the grey program, as the coloured layer.
    colorsPicture_.loadInto(colors_, record->MainHeadIcon,
                            "CHomeBuddyTrainLayer::showPupil cannot find the picture");
    colors_->setVisible(true);
}

void CHomeBuddyTrainLayer::showBuddy() {
    const Unit buddy = buddies_ ? buddies_->unit() : nullptr;
    // The picture of a candidate is for the time before a ceremony; during one, showPupil shows
    // the buddy. The level is written in both cases.
    const BattleAttribute* waits = buddy && !trained() ? buddy->get_BattleAttribute() : nullptr;
    SetShown(candidate_.get(), waits);
    if (waits)
        candidatePicture_.loadInto(candidate_, waits->MainHeadIcon,
                                   "CHomeBuddyTrainLayer::showBuddy cannot find the picture");
    SetText(level_, buddy ? PYX::FormatTranslated("%d级", buddy->get_Level()) : "");
}

void CHomeBuddyTrainLayer::updateExpProgress(bool animated) {
    const Unit buddy = buddies_ ? buddies_->unit() : nullptr;
    const HeroLevelTable* level =
        buddy ? RowOrLast(theAtt.HeroLevels, buddy->get_Level()) : nullptr;
    // Experience above the need of the level is left out and the bar keeps its state: 1200 of 1000
    // would give 120 percent. Level and experience are reported as separate changes, so the two
    // may not fit for a moment. A need of 0 would divide by zero.
    if (!level || level->Exp <= 0 || buddy->get_Exp() > unsigned(level->Exp)) return;
    // With 250 of 1000 the share is 25, and the text reads 25.00%.
    const float share = 100.f * float(buddy->get_Exp()) / float(level->Exp);
    XString text;
    text.Format("%.2f%%", double(share));
    SetText(progressText_, text);
    if (!progress_) return;
    // A motion still under way would go on changing the bar after the new value is set.
    progress_->stopAllMotions();
    if (animated)
        progress_->growTo(share);
    else
        progress_->setPercentage(share);
}

void CHomeBuddyTrainLayer::showChoosedData() {
    const auto hero = leadHero();
    const BuddyTrainAttribute* time = RowOrLast(theAtt.Buddy_Train_Data, int(time_));
    if (!hero || !time) return;
    // The sign of the price carries the currency: below zero it is in gold ingots, otherwise in
    // paper money. A price of -30 is shown as 30 beside the ingot.
    const int64_t price = TrainingPrice(rate_, time_);
    SetText(gain_, TrainingExperience(rate_, hero->get_Level()));
    SetText(duration_, TimeText(time->Seconds, TimeFormat_Clock));
    if (!price_) return;
    price_->initData(price < 0 ? ValueIcon_GoldIngots : ValueIcon_PaperMoney, 0);
    price_->setString(MoneyConvert(std::abs(price)));
}

void CHomeBuddyTrainLayer::showTrainData(const QVHomeSubject& home) {
    // The rows of the running ceremony become the current choice, so the lists mark them and they
    // stay selected after its end.
    rate_ = home.Training.CostRow;
    time_ = home.Training.TimeRow;
    SetText(runningGain_,
            std::to_string(TrainingExperience(rate_, leadHero()->get_Level())).c_str());
    updateTrainTimer();
}

// Computes the time left from the planned minutes and the seconds already passed: 90 minutes are
// 5400 seconds, and after 600 seconds 4800 are left. Both the event with new minutes and the timer
// lead here.
void CHomeBuddyTrainLayer::updateTrainTimer() {
    const auto home = heroSubject<QVHomeSubject>();
    const auto timers = home ? leadHero()->get_TimePool() : nullptr;
    if (!timeLeft_) return;
    int64_t seconds = home ? int64_t(home->Training.Minutes) * 60 : 0;
    // A negative number of passed seconds counts as 0, or it would lengthen the ceremony.
    if (timers) seconds -= std::max(timers->GetTimerPassedSecs(TimePool_BuddyTrain), 0);
    // The limits are applied before the cast: a ceremony past its end would otherwise become a
    // huge unsigned number instead of 0.
    timeLeft_->setSecs(unsigned(std::clamp<int64_t>(seconds, 0, INT32_MAX)),
                       TimeCountCtl::kCountDown, TimeFormat_Clock);
}

/** The higher choices need a VIP level. */
void CHomeBuddyTrainLayer::updateChoosedTrainRule() {
    const VipCapability* vip = VipOf(leadHero().get());
    const auto show = [vip](TrainingCell& cell, unsigned row, unsigned chosen) {
        cell.setChosen(row == chosen);
        cell.setVisible(row != kFirstHigherTraining || (vip && vip->HigherTraining));
    };
    // The casts here and below rely on fillChoices, which puts just one type of cell into each
    // list. A missing list is skipped by the loop condition.
    for (unsigned row = 0; rates_ && row < rates_->units().size(); ++row)
        show(static_cast<TrainingCell&>(*rates_->getUnit(row)), row, rate_);
    for (unsigned row = 0; times_ && row < times_->units().size(); ++row) {
        auto& cell = static_cast<BuddyTrainTimeCtl&>(*times_->getUnit(row));
        show(cell, row, time_);
        // The price of a duration also depends on the rate, so a click on a rate has to renew the
        // prices in all duration cells.
        cell.setPrice(TrainingPrice(rate_, row));
    }
}

// What the player does

bool CHomeBuddyTrainLayer::refuseWhileRunning(const char* why) const {
    // True tells the caller to drop the click. The message appears only during a ceremony, because
    // refuse is not reached otherwise.
    return trained() && !refuse(why);
}

void CHomeBuddyTrainLayer::onExpRateCtlClicked(pane::Node* cell) {
    if (refuseWhileRunning(TR("请先结束当前的供奉仪式"))) return;
    // The tag is the table row given in fillRows. It has to be stored before the two calls below,
    // which read it.
    rate_ = unsigned(cell->tag());
    updateChoosedTrainRule();
    showChoosedData();
}

void CHomeBuddyTrainLayer::onTimeChooseCtlClicked(pane::Node* cell) {
    if (refuseWhileRunning(TR("请先结束当前的供奉仪式"))) return;
    time_ = unsigned(cell->tag());
    updateChoosedTrainRule();
    showChoosedData();
}

void CHomeBuddyTrainLayer::OnBuddyClicked(const Unit& buddy) {
    const Unit running = trained();
    if (running && buddy != running) {
        refuse(TR("无法选择鬼仆，供奉仪式正在进行中"));
        // The list has already moved to the other buddy, so it is sent back. Should this report a
        // choice again, it names the running buddy and passes the test above.
        return buddies_->choose(int(running->RankId));
    }
    showBuddy();
    updateExpProgress(false);
}

void CHomeBuddyTrainLayer::btnStartCallback(pane::Object*) {
    const auto home = heroSubject<QVHomeSubject>();
    const Unit buddy = buddies_ ? buddies_->unit() : nullptr;
    if (!home || !buddy || !buddy->get_BattleAttribute()) return;
    // The home tests the choice before any question about money, so the player is not asked to pay
    // for something that cannot start.
    if (!home->BuddyTrain_TestStartTrain(buddy->get_BattleAttribute()->Guid, rate_, time_, false))
        return;
    const int64_t price = TrainingPrice(rate_, time_);
    // Only a price in gold ingots needs the player's consent. A price of -30 asks for 30; one of
    // 500 in paper money starts at once.
    if (price >= 0) return start(buddy);
    // If he leaves during the question, the list chooses somebody else.
    askToPay(this, TR("此次供奉仪式需花费"), unsigned(-price),
             {"HomeBuddyTrain/Value", TR("鬼仆供奉")}, [this, buddy] { start(buddy); },
             {.yes = TR("开 始"), .picture = "ui/image/icon/item/lotus_lamp.png"});
}

// Looks up the home again, because the answer to the question can come much later than the click.
// The window is not changed here; it waits for the event from the home.
void CHomeBuddyTrainLayer::start(const Unit& buddy) {
    if (const auto home = heroSubject<QVHomeSubject>())
        home->BuddyTrain_StartTrain(buddy->get_BattleAttribute()->Guid, rate_, time_);
}

// Nothing is stopped before the player agrees. The home is looked up at that moment, and without
// one the answer has no effect.
void CHomeBuddyTrainLayer::btnCompleteCallback(pane::Object*) {
    ask(this, TR("确定要停止供奉仪式么？"),
        [] {
            if (const auto home = heroSubject<QVHomeSubject>()) home->BuddyTrain_StopTrain();
        },
        {.title = TR("停止供奉"), .picture = "ui/image/icon/item/lotus_lamp.png"});
}

} // namespace Hollowmere
