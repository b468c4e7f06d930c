/*
 * Lists other players' kitchens that can be raided and shows the state of the player's own
 * kitchen. Requests go out through the home subject, and a list of targets comes in through
 * FillTargetUnitList, which hands one entry to each cell. Timer events decide whether the button
 * to close the kitchen or a running clock is shown. Since events report only changes, update feeds
 * the current values through the same display methods when the page is created or opened.
 */
#include "Classes/UI/Dialog/home/kitchen_rob_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/layout_format.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/subject/home_subject.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

// Entry

const LayoutNeeds CHomeKitchenRobUnitLayer::kNeeds =
    NeedsOf<CHomeKitchenRobUnitLayer>("kitchen_rob_target")
        .part(2, &CHomeKitchenRobUnitLayer::face_)
        .part(3, &CHomeKitchenRobUnitLayer::name_)
        .part(4, &CHomeKitchenRobUnitLayer::level_)
        .part(5, &CHomeKitchenRobUnitLayer::loot_)
        .part(11, &CHomeKitchenRobUnitLayer::closed_)
        .part(12, &CHomeKitchenRobUnitLayer::raided_)
        .part(403, &CHomeKitchenRobUnitLayer::rob_)
        .callback("btnIco", &CHomeKitchenRobUnitLayer::btnIco)
        .callback("btnRob", &CHomeKitchenRobUnitLayer::btnRob);

// Sets each part for both outcomes, so nothing of an earlier target remains when a cell is filled
// again.
void CHomeKitchenRobUnitLayer::SetTargetUnitInfo(const KitchenRobUnitInfo& target) {
    // Stored first, because the face below and a later tap on it both use this name.
    player_ = target.name;
    showFace(face_.get(), Face::of(target.portrait, player_));
    SetText(name_, player_);
    SetText(level_, ("Lv" + std::to_string(target.level)).c_str());
    // A kind outside this range means that there is nothing to take: the loot is hidden and the
    // button disabled.
    const bool any = target.materialKind >= 0 && target.materialKind < Food_Count;
    if (loot_) {
        loot_->setVisible(any);
        // The icons must follow the order of the materials, starting with water: kind 2 takes the
        // second icon after water's.
        if (any)
            loot_->initData(ValueIconShow(ValueIcon_Water + target.materialKind),
                            target.materialAmount);
    }
    SetShown(closed_.get(), target.markA);
    // With both marks set only closed_ is shown, or the two would overlap.
    SetShown(raided_.get(), target.markB && !target.markA); // both have the same place
    if (rob_) rob_->setEnabled(any && !target.markA && !target.markB);
}

void CHomeKitchenRobUnitLayer::btnIco(pane::Object*) {
    lookAtPlayer(player_);
}

void CHomeKitchenRobUnitLayer::btnRob(pane::Object*) {
    // The row, not the name, tells which target is meant, so the cells must keep the order of the
    // list they were filled from.
    if (const auto home = heroSubject<QVHomeSubject>()) home->Kitchen_RobPlayer(unsigned(row()));
}

// List

const LayoutNeeds CHomeKitchenRobLayer::kNeeds =
    NeedsOf<CHomeKitchenRobLayer>("ui/config/home/ui_config_home_kitchen_rob.xml")
        .part(19001, &CHomeKitchenRobLayer::food_)
        .part(19010, &CHomeKitchenRobLayer::targets_)
        .part(19011, &CHomeKitchenRobLayer::raidsLeft_)
        .part(19012, &CHomeKitchenRobLayer::prices_)
        .part(19014, &CHomeKitchenRobLayer::close_)
        .part(19015, &CHomeKitchenRobLayer::closed_)
        .part(19016, &CHomeKitchenRobLayer::peace_)
        .callback("btnAvoidWar", &CHomeKitchenRobLayer::btnAvoidWarCallback)
        .callback("btnRefresh", &CHomeKitchenRobLayer::btnRefreshTarget);

bool CHomeKitchenRobLayer::initAfterCreate() {
    // The labels on the buttons come from the same constants as the rules, and they are filled
    // even if there is no home.
    LayoutFormat().fill(prices_[0].get(), IconMoneyConvert(HomeKitchen::kClosePrice));
    LayoutFormat().fill(prices_[1].get(), IconMoneyConvert(HomeKitchen::kRefreshPrice));
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return true;
    // Assigning the whole array also resets its third entry, so the timer subscription must be
    // stored after this.
    subscriptions_ = {
        home->KitchenChanged.subscribe({this, &CHomeKitchenRobLayer::onKitchenChanged}),
        home->HomeFuncChanged.subscribe({this, &CHomeKitchenRobLayer::onHomeFuncChanged})};
    if (const auto timers = leadHero()->get_TimePool())
        subscriptions_[2] =
            timers->TimerChanged.subscribe({this, &CHomeKitchenRobLayer::OnTimerCallback});
    update();
    return true;
}

/** The list stored by the server is free; a new one costs money. */
void CHomeKitchenRobLayer::setVisible(bool shown) {
    CommonFullScreenFuncLayer::setVisible(shown);
    if (!shown) return;
    update();
    // False asks for the stored list, so opening the page again and again costs nothing.
    if (const auto home = heroSubject<QVHomeSubject>()) home->Kitchen_RefreshTarget(false);
}

void CHomeKitchenRobLayer::update() {
    showFood(food_);
    showRaidsLeft();
    const auto timers = leadHero() ? leadHero()->get_TimePool() : nullptr;
    // Plays the current time of both timers through the handler, so the clocks are right at once
    // and do not wait for the next timer event. The last argument is not used there.
    for (const auto timer : {TimePool_Kitchen1, TimePool_Kitchen2})
        if (timers) OnTimerCallback(timer, timers->GetTimerLastSecs(timer), 0);
}

void CHomeKitchenRobLayer::FillTargetUnitList(const NetPacket_KitchenRobUnitList& list) {
    SecondTap::rest(); // other players have moved below the finger
    // Each entry of the packet fills the cell of the same row, which is what btnRob later relies
    // on.
    fillList<CHomeKitchenRobUnitLayer>(
        targets_.get(), list.targets,
        [](auto& cell, const KitchenRobUnitInfo& target) { cell.SetTargetUnitInfo(target); });
}

void CHomeKitchenRobLayer::btnAvoidWarCallback(pane::Object*) {
    if (const auto home = heroSubject<QVHomeSubject>()) home->Kitchen_AvoidRob();
}

void CHomeKitchenRobLayer::btnRefreshTarget(pane::Object*) {
    // True asks for new targets at the price shown on the button.
    if (const auto home = heroSubject<QVHomeSubject>()) home->Kitchen_RefreshTarget(true);
}

void CHomeKitchenRobLayer::onKitchenChanged(HomeKitchenEvent, FoodMaterialClassify, int,
                                            ValueChangedEvent) {
    // The counters are redrawn as a whole, whichever material has changed.
    showFood(food_);
}

void CHomeKitchenRobLayer::onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int, int,
                                             const pyx_singlebyte::XString&, ValueChangedEvent) {
    if (event == Home_RaidsLeft || event == Home_NewDay) showRaidsLeft();
    const auto home = heroSubject<QVHomeSubject>();
    // A new day brings a fresh request only while the page is open; a hidden page makes it in
    // setVisible.
    if (event == Home_NewDay && visible() && home) home->Kitchen_RefreshTarget(false);
}

void CHomeKitchenRobLayer::showRaidsLeft() {
    const auto home = heroSubject<QVHomeSubject>();
    if (home && raidsLeft_)
        raidsLeft_->setText(PYX::FormatTranslated("%d次", int(home->Kitchen.RaidsLeft)));
}

void CHomeKitchenRobLayer::OnTimerCallback(TimePoolClassify timer, int seconds, int) {
    // Cut off at 0 before the conversion, since -1 would turn into a count of more than four
    // billion seconds.
    const auto count = [left = unsigned(std::max(seconds, 0))](TimeCountCtl* clock) {
        if (clock) clock->setSecs(left, TimeCountCtl::kCountDown, TimeFormat_Clock);
    };
    // This timer drives only the peace clock, which disappears at 0.
    if (timer == TimePool_Kitchen1) {
        count(peace_.get());
        SetShown(peace_.get(), seconds > 0);
    }
    if (timer != TimePool_Kitchen2) return;
    count(closed_.get());
    // The clock and the button exclude each other: at 30 seconds the clock is shown and the button
    // hidden, at 0 it is the other way round.
    SetShown(closed_.get(), seconds > 0);
    SetShown(close_.get(), seconds < 1);
}

} // namespace Hollowmere
