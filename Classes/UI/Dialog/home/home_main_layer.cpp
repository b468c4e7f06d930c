/*
 * Shows the home as a yard of buildings and keeps them in step with the home subject, whose change
 * events lead to updateFuncCtl for one building or to updateFuncCtls for the whole yard. A tap on
 * a building fills the one shared pop-up, whose two buttons call back into this layer to enter a
 * building's dialog or to raise its level. Two scheduled methods run beside the events: one moves
 * the quest arrow, the other repeats upgrades while the button is held. The layout positions must
 * be stored before a building is moved, since the fall of a new building and the arrow both rely
 * on them.
 */
#include "Classes/UI/Dialog/home/home_main_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_scene.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Dialog/home/home_func_popup_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/mine/mine_field_layer.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/label_sprite_ctl.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/map/action_shape.h"
#include "Classes/rules/timers_rules.h"
#include "Classes/subject/home_openings.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/subject/team_order.h"
#include "Classes/unit/dressed_figure.h"
#include "Classes/unit/vip.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

// Tags count up from here in the order of the building numbers, so onFuncCtlClicked can subtract
// this from a tag: 14003 is building 2.
constexpr int kFirstBuilding = 14001; // tag of the hall
// The hall has no sign, so this first sign belongs to building 1, and signs are indexed by
// building minus one.
constexpr int kFirstClosed = 14022;   // tag of the farm's sign

/** Fades in each part on its own, because opacity is not inherited. */
void fadeInWhole(pane::Node& node, float seconds) {
    if (dynamic_cast<pane::Tinted*>(&node)) node.run(pane::fadeIn(seconds));
    for (pane::Node* part : node.children()) fadeInWhole(*part, seconds);
}

} // namespace

// Arrays take consecutive tags: the three comforts use 14031 to 14033, which is why the arrow
// comes at 14034.
const LayoutNeeds CHomeMainLayer::kNeeds =
    NeedsOf<CHomeMainLayer>("ui/config/home/ui_config_home.xml")
        .part(kFirstBuilding, &CHomeMainLayer::buildings_)
        .part(kFirstClosed, &CHomeMainLayer::closed_)
        .part(14030, &CHomeMainLayer::ground_)
        .part(14031, &CHomeMainLayer::comforts_)
        .part(14034, &CHomeMainLayer::arrow_);
const LayoutNeeds CHomeMainLayer::kOfPopup =
    NeedsOf<CHomeMainLayer>("ui/config/home/ui_config_home_popup.xml")
        .callback("Levup", &CHomeMainLayer::btnFuncLevupCallback)
        .callback("Enter", &CHomeMainLayer::btnFuncEnterCallback);

// Names known to the yard win; only what it does not know is looked up among the pop-up's buttons.
MenuCallback CHomeMainLayer::getMenuSelectorFunc(const char* name) {
    if (MenuCallback own = YardLayer::getMenuSelectorFunc(name)) return own;
    return kOfPopup.callback(name);
}

bool CHomeMainLayer::initAfterCreate() {
    for (size_t i = 0; i < kBuildings; ++i) {
        if (!buildings_[i]) continue;
        // Stored before a motion can shift the control; reveal moves it away from here and back
        // again.
        places_[i] = buildings_[i]->position();
        buildings_[i]->setListener({this, &CHomeMainLayer::onFuncCtlClicked});
    }
    for (const auto& sign : closed_)
        if (sign) sign->setListener({this, &CHomeMainLayer::onClosedClicked});
    popup_ = YardPopup::create<HomeFuncPopupLayer>(this);
    constexpr float kOften = 0.2f; // seconds
    schedule(&CHomeMainLayer::pointAtWanted, kOften);
    // No interval is given here; the method gets the elapsed seconds and leaves the timing to
    // press_.
    schedule(&CHomeMainLayer::raiseWhileHeld);
    updateFuncCtls();
    if (const auto home = heroSubject<QVHomeSubject>())
        ofHome_ = home->HomeFuncChanged.subscribe({this, &CHomeMainLayer::onHomeFuncChanged});
    showYard("scene/home-main.scene");
    return true;
}

void CHomeMainLayer::setVisible(bool shown) {
    // A repeated call with the same value ends here, so the household is not rebuilt and textures
    // are not dropped without need.
    if (shown == visible()) return;
    YardLayer::setVisible(shown);
    if (shown) {
        updateFuncCtls();
        showHousehold();
    } else {
        DelayRemoveUnusedTextures();
    }
}

/** The team is at home, too: the hero stands in front of the hall. */
void CHomeMainLayer::showHousehold() {
    constexpr float kScale = 0.9f;
    static constexpr pane::Vec2 kPlaces[] = {
        {640, 260}, {758, 244}, {524, 248}, {818, 322}, {366, 318}};
    static_assert(std::size(kPlaces) == std::tuple_size_v<decltype(household_)>);
    // The old figures leave first, so a team that has shrunk leaves nobody behind, and without a
    // hero or ground the yard stays empty.
    for (StandingFigure& figure : household_) figure.leave();
    const auto hero = leadHero();
    if (!hero || !ground_) return;
    size_t place = 0;
    for (const TeamMember& member : TeamInOrder(hero, hero->get_Buddies())) {
        // Members beyond the fifth are not shown.
        if (place == household_.size()) break;
        // A skipped member uses up no place: if the second one has no battle attribute, the third
        // stands at {758, 244}.
        if (!member.unit->get_BattleAttribute()) continue;
        household_[place].show(*ground_, DressedFigure(*member.unit), ActionShape::kIdle,
                               kPlaces[place], kScale);
        ++place;
    }
}

void CHomeMainLayer::updateFuncCtls() {
    if (const auto home = heroSubject<QVHomeSubject>())
        for (size_t i = 0; i < kBuildings; ++i) updateFuncCtl(*home, int(i));
}

/** The building that an accepted quest wants to be raised, or null. */
static const MissionPurpose_Building* findWanted() {
    // With several such quests underway the first one counts. The result is null without a mission
    // subject or without such a quest.
    const auto missions = heroSubject<QVMissionSubject>();
    if (!missions) return nullptr;
    const auto wanted = missions->Underway<MissionPurpose_Building>();
    return wanted.empty() ? nullptr : wanted.front().second;
}

/** The guide has an arrow of its own. */
void CHomeMainLayer::pointAtWanted(float) {
    // Polled, so the arrow follows the quest, the building's visibility and the guide without
    // events from them. The slot is checked against the number of buildings before it is used as
    // an index.
    const CMainGameLayer* display = mainScreen();
    const MissionPurpose_Building* raise = findWanted();
    const CLabelSpriteCtl* building =
        raise && raise->Slot < kBuildings ? buildings_[raise->Slot].get() : nullptr;
    const bool isInView = building && building->visible() && display && !display->isGuideOpen();
    SetShown(arrow_.get(), isInView);
    constexpr float kAboveName = 92;
    if (isInView && arrow_)
        arrow_->setPosition(places_[raise->Slot] +
                            pane::Vec2{building->contentSize().width / 2, kAboveName});
}

// A building shows either its control, from level 1 on, or its sign. The hall is handled apart,
// because it has no sign and its index would wrap around below zero.
void CHomeMainLayer::updateFuncCtl(const QVHomeSubject& home, int building) {
    CLabelSpriteCtl* control = buildings_[size_t(building)].get();
    if (!control) return;
    const int level = home.GetHomeMainFuncLev(building);
    control->setVisible(level > 0);
    if (building == Home_Hall) {
        showComforts(level);
    } else {
        const auto& sign = closed_[size_t(building) - 1];
        SetShown(sign.get(), level < 1);
        // A temporary unit supplies the name of a building that may still be closed; the home's
        // own unit is asked only after the level check below.
        const QVHomeMainFuncUnit waiting{HomeMainFuncClassify(building)};
        if (sign)
            sign->setString(PYX::FormatTranslated("%s\n奈何厅%d级开放", waiting.GetName().c_str(),
                                                  HallLevelThatOpens(home, building)));
    }
    // The lines below dereference the home's unit, so they rely on a building of level 1 or more
    // having one.
    if (level < 1) return;
    control->setString(PYX::FormatTranslated(
        "%s %d级", home.QueryMainFuncUnit(building)->GetName().c_str(), level));
    // This also ends the disabled state set by reveal, so an update must come before reveal and
    // not after it.
    control->setEnable(true);
    // An open pop-up on this building would otherwise keep showing the values of the old level.
    if (popup_ && popup_->visible() && popup_->building() == building)
        popup_->setFuncData(HomeMainFuncClassify(building));
}

/** The yard shows that the hall was raised. */
void CHomeMainLayer::showComforts(int level) {
    // Each part has its own hall level: at level 5 the first two are shown and the third is
    // hidden.
    static constexpr int kLevels[] = {2, 4, 8};
    static_assert(std::size(kLevels) == std::tuple_size_v<decltype(comforts_)>);
    for (size_t i = 0; i < comforts_.size(); ++i) SetShown(comforts_[i].get(), level >= kLevels[i]);
}

void CHomeMainLayer::onFuncCtlClicked(pane::Node* control) {
    const auto building = HomeMainFuncClassify(control->tag() - kFirstBuilding);
    // The pop-up opens only if it accepts the data of this building.
    if (popup_ && popup_->setFuncData(building)) popup_->setVisible(true);
}

void CHomeMainLayer::onClosedClicked(pane::Node* sign) {
    // The inverse of the index used in updateFuncCtl: tag 14024 is sign 2 and so building 3.
    const int building = sign->tag() - kFirstClosed + 1;
    if (const auto home = heroSubject<QVHomeSubject>())
        refuse(PYX::FormatTranslated("还没开放，先把奈何厅升到%d级",
                                     HallLevelThatOpens(*home, building)));
}

void CHomeMainLayer::btnFuncEnterCallback(pane::Object*) {
    if (!popup_) return;
    popup_->setVisible(false);
    enterFunc(popup_->building());
}

// Each opener reports whether its dialog opened, and a false leads to the message at the end.
// Home_Whole has no dialog and leaves the flag true, so it passes silently.
void CHomeMainLayer::enterFunc(HomeMainFuncClassify building) {
    CMainGameLayer* display = mainScreen();
    if (!display) return;
    bool opened = true;
    switch (building) {
    case Home_Hall:
        opened = display->openBuddyTrainDialog();
        break;
    case Home_Farm:
        opened = display->openFarmDialog(HomeFunc_None);
        break;
    case Home_Kitchen:
        opened = display->openKitchenDialog(0);
        break;
    case Home_SoulHouse:
        opened = display->openSkySoulDialog();
        break;
    case Home_Workshop:
        opened = display->openMineFieldDialog(Mineral_ForgeStones);
        break;
    case Home_Cemetery:
        opened = display->openCemeteryDialog();
        break;
    case Home_Whole:
        break;
    }
    if (!opened) refuse(TR("功能尚未开放"));
}

// Raising a building

void CHomeMainLayer::btnFuncLevupCallback(pane::Object*) {
    const auto home = heroSubject<QVHomeSubject>();
    // The window may have closed below the finger.
    if (press_.endsWithClick() || !home || !popup_ || !popup_->visible()) return;
    if (home->UpgradeBuilding(popup_->building()))
        SecondTap::rest(); // the next level costs more
    else
        offerToFreeQueue(*home);
}

/** The level that a quest wants the building to have, or that of its next gain. */
static int goalFor(const QVHomeMainFuncUnit& building) {
    // The quest's level counts only if the quest is about this very building.
    const MissionPurpose_Building* wanted = findWanted();
    const bool isWanted = wanted && int(wanted->Slot) == int(building.get_Kind());
    return isWanted ? wanted->Count : building.GetNextFuncLevel();
}

/** A held button raises the building as far as that, and leaves half of the money. */
void CHomeMainLayer::raiseWhileHeld(float seconds) {
    // Runs on every tick. A press goes through three stages: wait until it is due, fix its limits
    // at the first upgrade, then request one level after another until the goal, the money or a
    // refusal ends it.
    const auto home = heroSubject<QVHomeSubject>();
    const CMenuTTFLabel* button = popup_ && popup_->visible() ? popup_->raiseButton() : nullptr;
    const auto* building = home && button ? home->QueryMainFuncUnit(popup_->building()) : nullptr;
    // A hidden pop-up, a missing unit or a released button all reach press_ as false.
    if (!press_.isDue(building && HeldPress::isOn(button), seconds)) return;
    // Waits for the last request to take effect. After a request at level 4, awaited_ is 5, and
    // nothing more is sent until the level reads 5.
    if (press_.hasActed() && int(building->Level) < awaited_) return;
    // Both limits are fixed once for the whole press. Worked out again after each level, the goal
    // would move on and half of the remaining money would shrink each time.
    if (!press_.hasActed()) {
        goal_ = goalFor(*building);
        moneyToKeep_ = leadHero()->get_Currency(Money_Paper) / 2;
    }
    const bool isDone = int(building->Level) >= goal_;
    // With 1000 at the start, 500 is kept. At a steady cost of 200, the upgrades at 1000 and 800
    // pass, and at 600 the needed 700 stops the press.
    if (!button->enabled() || isDone ||
        !canPay(Money_Paper, moneyToKeep_ + building->GetUpLevCoinCost())) {
        press_.stop();
        // Read after stop(), so stop() must leave this flag as it was. A press that raised nothing
        // ends without a message.
        if (press_.hasActed() && button->enabled()) // a disabled button shows the reason
            inform(isDone ? TR("修到了，工匠歇口气。还修，就再按一回。")
                          : TR("钱花掉一半了。还修，就再按一回。"));
        return;
    }
    press_.acted();
    // Set before the request, because the call may already change the level.
    awaited_ = int(building->Level) + 1;
    // A refused request must end the press, or it would wait for a level that does not come.
    if (!home->UpgradeBuilding(popup_->building())) press_.stop();
}

/** If a queue is free or the money is short, the upgrade was refused for another reason, and
 *  nothing is offered. */
void CHomeMainLayer::offerToFreeQueue(QVHomeSubject& home) {
    // One bit for each queue: 3 stands for both, 1 for the first alone. With Busy at 1 an offer is
    // possible only while the second queue is not open, for otherwise 1 differs from 3 and a queue
    // is free.
    const int32_t queues = home.Queues.SecondOpen ? 3 : 1;
    const auto hero = leadHero();
    const VipCapability* vip = VipOf(hero.get());
    if (!vip || !vip->QueueSpeedUp || (home.Queues.Busy & queues) != queues) return;
    const QVHomeMainFuncUnit* building = home.QueryMainFuncUnit(popup_->building());
    if (!building || !canPay(Money_Paper, building->GetUpLevCoinCost())) return;
    const auto timers = hero->get_TimePool();
    // Without a time pool this is 0 and the method returns, so the lambda below does not capture a
    // null pool.
    const int left = timers ? timers->GetTimerLastSecs(TimePool_Building1) : 0;
    if (left <= 0) return;
    askToPay(this, TR("消除冷却时间需花费"), unsigned(QueueSpeedUpPrice(left)),
             {"SpeedBuilding/Value", TR("加速修建")},
             [timers] { timers->SpeedUp(TimePool_Building1); },
             {.picture = "ui/image/icon/matter/house.png"});
}

void CHomeMainLayer::onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event,
                                       int /*value*/, int /*change*/, const XString&,
                                       ValueChangedEvent) {
    const auto home = heroSubject<QVHomeSubject>();
    const QVHomeMainFuncUnit* unit = home ? home->QueryMainFuncUnit(building) : nullptr;
    if (!unit) return;
    // Other buildings open with the hall's level, so its change refreshes the whole yard.
    if (building == Home_Hall)
        updateFuncCtls();
    else
        updateFuncCtl(*home, building);
    // The controls are up to date by now, so reveal can disable the new building without being
    // undone by the update above.
    if (event != Home_BuildingRose) return;
    const HomeFuncClassify opened = unit->GetOpenFuncByLevel(int(unit->Level));
    if (opened == HomeFunc_None) return;
    // Functions that are not buildings have numbers from kBuildings up and get no entrance in the
    // yard.
    if (size_t(opened) < kBuildings) {
        if (popup_) popup_->setVisible(false);
        reveal(opened);
    }
}

/** The new building falls into the yard; its final position is that of the layout. */
void CHomeMainLayer::reveal(int building) {
    constexpr float kDrop = 200;
    CLabelSpriteCtl* control = buildings_[size_t(building)].get();
    if (!control) return;
    const pane::Vec2 place = places_[size_t(building)];
    // Keeps the start inside the layer: with a height of 640, a control 100 high and a place at y
    // 400, the fall starts at 540 and not at 600.
    const float highest = contentSize().height - control->contentSize().height;
    // An earlier fall may still be running; its motions would fight with the new ones over
    // position and scale.
    control->stopAllMotions();
    control->setEnable(false);
    control->setPosition({place.x, std::min(place.y + kDrop, highest)});
    control->setScale(0.2f);
    fadeInWhole(*control, 1);
    // One second of growth, during which the parts fade in, half a second of fall, then a quarter
    // of a second of squashing and stretching. It ends at scale 1 on the layout position, and only
    // then can the building be tapped again.
    control->run(pane::Sequence::create(
        {pane::Ease::create(pane::scaleTo(1, 1, 1), pane::ease::backOut), pane::moveTo(0.5f, place),
         pane::scaleTo(0.1f, 1.3f, 0.5f), pane::scaleTo(0.05f, 1, 1),
         pane::scaleTo(0.05f, 1.2f, 0.7f), pane::scaleTo(0.05f, 1, 1),
         pane::callWithNode({this, &CHomeMainLayer::actionFuncShowEnd})}));
}

void CHomeMainLayer::actionFuncShowEnd(pane::Node* control) {
    // The cast holds because only reveal starts this callback, and it runs it on a building's
    // control.
    static_cast<CLabelSpriteCtl*>(control)->setEnable(true);
}

} // namespace Hollowmere
