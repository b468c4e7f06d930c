/*
 * Runs the farm screen: clicks on places in the yard become windows or requests, and changes of
 * the home become pictures and countdowns. initAfterCreate makes the windows and subscribes to the
 * home, the kitchen and the timers of the hero. After that, three handlers sort the events and
 * hand them to small show methods. These read the present state from the home subject or take the
 * seconds left, so repeating them does no more than draw again. setVisible brings the screen up to
 * date when it appears.
 */
#include "Classes/UI/Dialog/home/farm_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/friends/society_layer.h"
#include "Classes/UI/Dialog/home/farm_land_layer.h"
#include "Classes/UI/Dialog/home/farm_popups.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/label_sprite_ctl.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/sound.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/friends_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/vip.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds CHomeFarmLayer::kNeeds =
    NeedsOf<CHomeFarmLayer>("ui/config/home/ui_config_home_farm.xml")
        .part(14201, &CHomeFarmLayer::spots_)
        .part(14211, &CHomeFarmLayer::crops_)
        .part(14220, &CHomeFarmLayer::feedings_)
        .part(14221, &CHomeFarmLayer::hatching_)
        .part(14222, &CHomeFarmLayer::egg_)
        .part(14223, &CHomeFarmLayer::resting_)
        .part(14224, &CHomeFarmLayer::hungry_)
        .part(14241, &CHomeFarmLayer::trap_)
        .part(14242, &CHomeFarmLayer::clearTrap_)
        .part(14251, &CHomeFarmLayer::food_)
        .part(14260, &CHomeFarmLayer::cooking_)
        .callback("btnGoToKitchen", &CHomeFarmLayer::btnOpenGoToKitchenCallback)
        .callback("btnFriend", &CHomeFarmLayer::btnOpenFriendCallback)
        .callback("btnFriendInfo", &CHomeFarmLayer::btnOpenFeedInfoCallback)
        .callback("btnHuntDecTime", &CHomeFarmLayer::btnHuntDecTimeCallback);

bool CHomeFarmLayer::initAfterCreate() {
    // One handler serves all places; it finds out which was clicked by comparing the control with
    // spots_.
    for (auto& spot : spots_)
        if (spot) spot->setListener({this, &CHomeFarmLayer::onFuncCtlClicked});
    // The windows are made before the first updateFuncCtls and before events can arrive, because
    // both lead to methods that work on these windows.
    fields_ = YardPopup::create<CHomeFarmLandLayer>(this);
    fishing_ = YardPopup::create<CHomeFishPopup>(this);
    hunting_ = YardPopup::create<CHomeHuntPopup>(this);
    feeders_ = YardPopup::create<CFeedChickenInfoPopup>(this);
    const auto home = heroSubject<QVHomeSubject>();
    if (home) {
        subscriptions_ = {
            home->HomeFuncChanged.subscribe({this, &CHomeFarmLayer::onHomeFuncChanged}),
            home->KitchenChanged.subscribe({this, &CHomeFarmLayer::onKitchenChanged})};
        // The timers are a separate source that may be absent. The third slot then stays as it is
        // and no countdown event reaches the layer.
        if (const auto timers = leadHero()->get_TimePool())
            subscriptions_[2] =
                timers->TimerChanged.subscribe({this, &CHomeFarmLayer::OnTimerCallback});
    }
    updateFuncCtls();
    showFood(food_);
    showYard("scene/home-farm.scene");
    // Without a home subject the smoke stays hidden.
    SetFarmAnimateVisible(home && home->testCanCook());
    return true;
}

void CHomeFarmLayer::setVisible(bool shown) {
    // A repeated call must stop here: going on would close a window that the player has open on a
    // farm that is already shown.
    if (shown == visible()) return;
    YardLayer::setVisible(shown);
    // Runs on showing as well as on hiding, so the farm appears with the fields, fishing and
    // hunting windows closed.
    hidePopups();
    if (!shown) return;
    updateFuncCtls();
    showFood(food_);
    showFields();
}

void CHomeFarmLayer::hidePopups() {
    SetShown(fields_.get(), false);
    SetShown(fishing_.get(), false);
    SetShown(hunting_.get(), false);
}

void CHomeFarmLayer::openFarmlandDialog() {
    if (!fields_) return;
    // The window is shown first, and only then handed to the main screen for the guide.
    fields_->setVisible(true);
    if (CMainGameLayer* display = mainScreen())
        display->openNewbieGuidLayer(fields_.get(), true, 0, 0);
}

void CHomeFarmLayer::openHuntDialog() {
    SetShown(hunting_.get(), true);
}

void CHomeFarmLayer::OpenFishDialog() {
    SetShown(fishing_.get(), true);
}

void CHomeFarmLayer::SetFarmAnimateVisible(bool shown) {
    SetShown(cooking_.get(), shown);
}

void CHomeFarmLayer::onFuncCtlClicked(pane::Node* control) {
    // A place that the layout lacks is a null entry and matches no real control. The well has no
    // window and only answers with a message.
    if (control == spots_[Fields].get()) openFarmlandDialog();
    if (control == spots_[Chicken].get()) feedOwnChicken();
    if (control == spots_[River].get()) OpenFishDialog();
    if (control == spots_[Hills].get()) openHuntDialog();
    if (control == spots_[Well].get()) refuse(TR("清水正在收集中。。。"));
}

void CHomeFarmLayer::btnOpenGoToKitchenCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen())
        if (!display->openKitchenDialog(0)) refuse(TR("功能尚未开放"));
}

void CHomeFarmLayer::btnOpenFriendCallback(pane::Object*) {
    CMainGameLayer* display = mainScreen();
    if (display && !display->openSocietyDialog(0, {}, Society_FeedChicken))
        refuse(TR("功能尚未开放"));
}

void CHomeFarmLayer::btnOpenFeedInfoCallback(pane::Object*) {
    SetShown(feeders_.get(), true);
}

// Buildings and notices

void CHomeFarmLayer::updateFuncCtls() {
    // Pairs a place with the function that gives its name and decides whether it is shown. The
    // chicken and the well are not in the table, so this method never names or hides them.
    static constexpr struct {
        Spot spot;
        HomeFuncClassify function;
    } kNamed[] = {{Fields, HomeFunc_Fields}, {Hills, HomeFunc_Hunting}, {River, HomeFunc_Fishing}};
    const auto home = heroSubject<QVHomeSubject>();
    const auto timers = home ? leadHero()->get_TimePool() : nullptr;
    // The home and the timers are both needed; if either is missing, the method changes nothing at
    // all.
    if (!timers) return;
    updateChickenShow(*home);
    showHatching(timers->GetTimerLastSecs(TimePool_GoldenEgg));
    showTrap(timers->GetTimerLastSecs(TimePool_HuntingTraps));
    const auto& names = theAtt.Home_Func_Name;
    for (const auto& [place, function] : kNamed) {
        CLabelSpriteCtl* spot = spots_[place].get();
        if (!spot) continue;
        // The name table is indexed by the function's number, so a table that is too short yields
        // the fallback text instead of a read past its end.
        spot->setString(size_t(function) < names.size() ? names[function].c_str() : TR("未知功能"));
        // A value of 0 means that the function is not open yet, and its place disappears from the
        // yard.
        spot->setVisible(home->GetHomeFuncData(function) != 0);
    }
}

void CHomeFarmLayer::onKitchenChanged(HomeKitchenEvent, FoodMaterialClassify, int,
                                      ValueChangedEvent) {
    // Redraws all counters whatever material changed. The fishing window compares the stock
    // itself, so the details of the event are not needed here.
    showFood(food_);
    if (fishing_) fishing_->countFish();
}

void CHomeFarmLayer::onHomeFuncChanged(HomeMainFuncClassify, HomeFuncEvent event, int value, int,
                                       const XString&, ValueChangedEvent) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home) return;
    switch (event) {
    case Home_BuildingRose:
        // An improved building may change the storage space, which the counters show behind the
        // slash. The rest is the same refresh as on a new day, hence the fall through.
        showFood(food_);
        [[fallthrough]];
    case Home_NewDay:
        updateFuncCtls();
        if (fishing_) fishing_->update();
        break;
    case Home_ChickenFed:
    case Home_ChickenState:
        updateChickenShow(*home);
        break;
    case Home_Fish:
        if (fishing_) fishing_->showCatch();
        break;
    case Home_Plant:
    case Home_Ripe:
    case Home_Harvest:
        // For these three events the value is the index of the field that changed.
        showField(size_t(value));
        break;
    case Home_NewField:
        // A new field redraws the whole row, not just one picture.
        showFields();
        break;
    default:
        break;
    }
}

void CHomeFarmLayer::OnTimerCallback(TimePoolClassify timer, int seconds, int) {
    if (timer == TimePool_GoldenEgg) showHatching(seconds);
    if (timer == TimePool_HuntingTraps) showTrap(seconds);
    // The field timers are consecutive and end before TimePool_GhostFire, so the distance from the
    // first one is the field index: TimePool_Field1 + 2 redraws field 2.
    if (timer >= TimePool_Field1 && timer < TimePool_GhostFire)
        showField(size_t(timer - TimePool_Field1));
}

// The fields

void CHomeFarmLayer::showFields() {
    for (size_t field = 0; field < crops_.size(); ++field) showField(field);
}

/** Shows the field here and in its window. */
void CHomeFarmLayer::showField(size_t index) {
    const char* const unripe[] = {CHomeFarmLandLayer::wildPicture(index), "ui/image/home/plot.png",
                                  "ui/image/home/sprouts.png"};
    const auto home = heroSubject<QVHomeSubject>();
    if (!home || index >= crops_.size()) return;
    if (fields_) fields_->updateFarmfield(unsigned(index));
    const FarmFieldUnit* field = home->GetFarmfieldData(unsigned(index));
    // A field that the home does not know counts as state 0 and gets the wild picture.
    const size_t state = field ? size_t(field->State) : 0;
    // States 0, 1 and 2 pick from the table: wild, plot, sprouts. From 3 on the picture is that of
    // the crop, numbered from 1, so Index 4 loads number 5. The field can't be null in that
    // branch, since null gave state 0.
    if (state < std::size(unripe))
        pictures_[index].loadInto(crops_[index].get(), unripe[state], "The farm has no such field");
    else
        pictures_[index].loadInto(crops_[index].get(),
                                  numberedPicture(Picture_Crop, field->Index + 1),
                                  "The farm has no such crop");
}

// The golden chicken

void CHomeFarmLayer::feedOwnChicken() {
    const auto home = heroSubject<QVHomeSubject>();
    if (home && home->FeedChicken(leadHero()->get_Name()) &&
        home->Farm.ChickenState == HomeFarm::kHungry)
        PlaySoundOf("Sound/Feed");
}

void CHomeFarmLayer::updateChickenShow(const QVHomeSubject& home) {
    constexpr float kRock = 0.3f;
    // Neither hungry nor ready is the time in between; the resting picture covers it and the ready
    // state alike.
    const bool hungry = home.Farm.ChickenState == HomeFarm::kHungry;
    const bool ready = home.Farm.ChickenState == HomeFarm::kEggReady;
    if (feedings_) {
        feedings_->setVisible(hungry);
        feedings_->setText(
            (std::to_string(home.GetFeedCount()) + "/" + std::to_string(HomeFarm::kFeedings))
                .c_str());
    }
    // Only hides the countdown. Showing it is left to showHatching, which knows the seconds.
    if (hungry) SetShown(hatching_.get(), false);
    SetShown(hungry_.get(), hungry);
    SetShown(resting_.get(), !hungry);
    if (!egg_) return;
    // This method runs on many events. Without the stop, each call would add another endless
    // motion, and without the reset an egg stopped halfway would stay tilted.
    egg_->stopAllMotions();
    egg_->setRotation(0);
    egg_->setVisible(ready);
    if (ready)
        egg_->run(pane::Forever::create(
            pane::Sequence::create({pane::rotateTo(kRock, 90), pane::rotateTo(kRock, 0)})));
}

void CHomeFarmLayer::showHatching(int seconds) {
    if (!hatching_) return;
    // Negative seconds are raised to 0 before the cast, because -1 as unsigned would become a
    // countdown of billions of seconds. At 0 the clock is hidden.
    hatching_->setSecs(unsigned(std::max(seconds, 0)), TimeCountCtl::kCountDown, TimeFormat_Clock);
    hatching_->setVisible(seconds > 0);
}

// The trap in the hills

void CHomeFarmLayer::showTrap(int seconds) {
    if (trap_) {
        trap_->setSecs(unsigned(std::max(seconds, 0)), TimeCountCtl::kCountDown, TimeFormat_Clock);
        trap_->setVisible(seconds > 0);
    }
    // The hero may have no VIP data. The button to clear the trap needs a running timer and a VIP
    // level with HuntCooldown.
    const VipCapability* vip = VipOf(leadHero().get());
    SetShown(clearTrap_.get(), seconds > 0 && vip && vip->HuntCooldown);
    // Each update of the trap closes the hunting window, so code that wants it open must open it
    // after updateFuncCtls, not before.
    SetShown(hunting_.get(), false);
}

void CHomeFarmLayer::btnHuntDecTimeCallback(pane::Object*) {
    const auto home = heroSubject<QVHomeSubject>();
    const auto timers = home ? leadHero()->get_TimePool() : nullptr;
    // The seconds are read at the click, so the price fits the time that is left then. When the
    // timer has run out there is nothing to shorten and no question appears.
    const int seconds = timers ? timers->GetTimerLastSecs(TimePool_HuntingTraps) : 0;
    if (seconds <= 0) return;
    askToPay(
        this, TR("消除尸骨留存时间需花费"), unsigned(HomeSpeedUpPrice(seconds)),
        {"HuntSpend/Value", TR("狩猎")}, [home] { home->HuntTimeSpeedup(); },
        {.yes = TR("消 除"), .title = TR("清理猎场"), .picture = "ui/image/icon/item/meat.png"});
}

} // namespace Hollowmere
