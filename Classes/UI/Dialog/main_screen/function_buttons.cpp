/*
 * Makes new function buttons fly to their places after quests, a higher hero level or new home
 * functions. An event is checked against the table of functions, and those that it opens are
 * queued in waiting_. flyNext takes them from the front when it gets its turn, and showMainBtn
 * picks the kind of flight by the row's way. A flight stays in flying_ until its landing step
 * removes it, runs the follow-up and arranges the bars. A function must be valid before places are
 * computed, because the bars count valid buttons. landAll cuts flights short and skips their
 * follow-ups.
 */
#include "Classes/UI/Dialog/main_screen/function_buttons.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/voices.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/daily_missions_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/hero_values.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr size_t kMostFlights = 3;
constexpr float kNoticed = 2;    // seconds for a button in a column before the next function opens
// callAfter keeps one call per tag, so a new wait replaces the pending one. The queue thus has a
// single timer, and a landing can push the next flight back.
constexpr int kNextFlight = -15; // tag of a motion of the screen

/** How the button of a function reaches its place. */
enum Way { InToolBar, InSideBar, ToHome, ToEquipment, InColumn, InRow, InGroup };
// A mainButton of 0 means that no bar has to be opened for the function, and without news no
// message is sent.
struct FunctionRow {
    Feature feature;
    Way way;
    int mainButton = 0;         // tag of the button that opens its bar
    const char* news = nullptr; // what somebody of the town says about it
};
// The order counts: functions that open at the same event are queued in the order of their rows,
// and those at the end are the first to lose their flight.
constexpr FunctionRow kFunctions[] = {
    {Feature::Bag, InToolBar},
    {Feature::Formation, InToolBar, 0, "引魂婆说，能排阵了。会站队的鬼，比会打架的鬼贵。"},
    {Feature::Forging, InToolBar, 0, "铁匠老锤说，炉子热了。家伙递过来，手别递。"},
    {Feature::Gems, InRow, ToolBars::kTreasuresButton,
     "玉匠聋三说，宝石能镶了。孔我打，石头你挑，别挑会眨眼的。"},
    {Feature::MagicEquipment, ToEquipment, 0, "玉匠聋三说，鬼器能养了。它要是说话，你替我听着。"},
    {Feature::SkySoul, InRow, ToolBars::kSoulsButton,
     "引魂婆说，天魂醒了。星星归你点，别点着屋顶。"},
    {Feature::EarthSoul, InRow, ToolBars::kSoulsButton, "引魂婆说，地魂醒了。它睡相不好，多担待。"},
    {Feature::LifeSoul, InRow, ToolBars::kSoulsButton,
     "引魂婆说，命魂醒了。转一转，转到什么算什么。"},
    {Feature::Guild, InRow, ToolBars::kPeopleButton,
     "镇长灯叔说，能入鬼盟了。一个人叫守夜，一群人叫热闹。"},
    {Feature::Friends, InRow, ToolBars::kPeopleButton,
     "迟到的信使说，能交朋友了。信我来送，三十年内到。"},
    {Feature::Rankings, InRow, ToolBars::kPeopleButton,
     "迟到的信使说，榜贴出来了。找自己的名字，从下往上快些。"},
    {Feature::TotalLoginAward, InColumn, ToolBars::kRewardButton,
     "镇长灯叔说，常来坐坐，有礼。不来坐，礼就归我。"},
    {Feature::DailyMissions, InColumn, ToolBars::kRewardButton,
     "镇长灯叔说，每天都有差事了。总得有人高兴。"},
    {Feature::Missions, InSideBar},
    {Feature::Settings, InSideBar},
    {Feature::Home, ToHome, 0, "镇长灯叔说，宅子的钥匙给你。锁是坏的，钥匙是新的。"},
    {Feature::SkyLamps, InColumn, ToolBars::kRewardButton,
     "阿灯说，天灯能放了。许愿小声点，风爱学舌。"},
    {Feature::Hometown, InColumn, ToolBars::kRewardButton,
     "引魂婆说，望乡台开了。上去看家，下来数钱。"},
    {Feature::BuddyRank, InColumn, ToolBars::kRewardButton,
     "引魂婆说，你有鬼品了。品级越高，鞠躬的鬼越多。"},
    {Feature::Experience, InColumn, ToolBars::kRewardButton,
     "阿灯说，发呆也长本事了。这叫鬼混，正经差事。"},
    {Feature::LoginAward, InColumn, ToolBars::kRewardButton},
    {Feature::Samsara, InColumn, ToolBars::kAthleticsButton,
     "守门人老苇说，轮回塔开了。上去容易，下来要重新投胎。说笑的。"},
    {Feature::FriendBattles, InColumn, ToolBars::kAthleticsButton,
     "阿灯说，好友能来助战了。打赢喝茶，打输也喝茶。"},
    {Feature::HellRoad, InColumn, ToolBars::kAthleticsButton,
     "守门人老苇说，黄泉路通了。路不长，就是没人回头。"},
    {Feature::Banquet, InColumn, ToolBars::kAthleticsButton,
     "阿灯说，百鬼宴有你的座。先问清楚，哪道菜是客人。"},
    {Feature::WorldBoss, InColumn, ToolBars::kAthleticsButton,
     "守门人老苇说，夜里有一百只鬼路过。一百零一只，刚才数漏了。"},
    {Feature::SoulRobbing, InColumn, ToolBars::kAthleticsButton,
     "引魂婆说，能去争魂能了。抢完记得说声打扰。"},
    {Feature::Match1v1, InColumn, ToolBars::kAthleticsButton,
     "镇长灯叔说，鬼道会请你去。打输了不丢人，打碎了要赔。"},
    {Feature::Arena, InColumn, ToolBars::kAthleticsButton,
     "铁匠老锤说，擂台开了。人随便打，台子是我钉的。"},
    {Feature::GhostSouls, ToEquipment, 0, "引魂婆说，鬼魂能附在兵器上了。先敲门。"},
    {Feature::GuildWar, InColumn, ToolBars::kAthleticsButton,
     "镇长灯叔说，盟战开了。人多的一边，茶也要多备。"},
    {Feature::Store, InGroup, 0, "鬼市掌柜说，灯市开张。光看不买，也算捧场。"},
};

// An unknown number gives the end of the table, not null, and the callers use the result
// unchecked. This holds because the numbers they pass were themselves taken from the table.
const FunctionRow* findRow(unsigned function) {
    return std::ranges::find(kFunctions, function,
                             [](const FunctionRow& row) { return functionOf(row.feature); });
}

/** Moves a button aside after a delay, slightly too far at first. A button that opened together
 *  with the new one appears then. */
void makeRoom(pane::Node& button, float delay, Vec2 place, Vec2 overshoot) {
    // A second new button may arrive while this one still moves aside. The older motion has to go,
    // or two motions would pull the button to different slots.
    button.stopMotionByTag(kMakeRoom);
    pane::Motion* motion = pane::Sequence::create(
        {pane::delay(delay), pane::show(),
         pane::Ease::create(pane::moveTo(0.2f, place + overshoot), pane::ease::elasticOut),
         pane::Ease::create(pane::moveTo(0.1f, place), pane::ease::backOut)});
    motion->setTag(kMakeRoom);
    button.run(motion);
}

/** A column that has opened for a new button leaves the map to the player soon. His own use of it
 *  stops the motion. */
void foldLater(CMainGameLayer& display, int mainTag) {
    // If another button is flying when the time is over, the column stays open. A landing in a
    // column calls this again, which starts a new wait.
    constexpr float kSeen = 4; // seconds
    const auto fold = [&display, mainTag] {
        if (!display.isFlying()) display.openColumn(mainTag, false);
    };
    display.secondBarOf(mainTag)->node()->run(
        pane::Sequence::create({pane::delay(kSeen), InvokeAction::create(fold)}));
}

} // namespace

// The cast holds because the constructor is protected and the main screen derives from this class;
// no other class may use it as a base.
CMainGameLayer& FunctionButtons::display() {
    return static_cast<CMainGameLayer&>(*this);
}

// Events that open functions

void FunctionButtons::onMissionChanged(MissionEvent event, uint32_t mission) {
    if (event == Mission_Accepted || event == Mission_Completed) showNewFunctions({event, mission});
}

// There is no quest here, so the mission stays 0. As the event is not Mission_Accepted, the
// function joins the end of the queue and needed_ keeps its value.
void FunctionButtons::onHomeFuncOpend(HomeFuncClassify function) {
    showNewFunctions({.event = Mission_Removed, .homeFunction = function});
}

void FunctionButtons::OnSingleValueChanged(SingleValueClassify kind, int value, int rankId) {
    const bool heroRose = kind == SingleValue_HeroLevel && rankId == 0;
    if (heroRose) showNewFunctions({.event = Mission_Removed, .level = value});
}

/** Starts the flights one after the other, while no dialog is open, because they close all bars. If
 *  many functions open at once, only the first ones fly. */
void FunctionButtons::showNewFunctions(const Opening& opening) {
    // A function that already waits is skipped, so two events cannot queue it twice. Functions of
    // an accepted quest go to the front one by one, which reverses them: if Forging and Home open
    // together, Home flies first and is the one kept in needed_.
    for (const FunctionRow& row : kFunctions) {
        const unsigned function = functionOf(row.feature);
        const MainFuncBtn* button = findFunction(function);
        if (!button && row.way == ToEquipment) button = findDecoy(function);
        const bool isNew = std::ranges::find(waiting_, function) == waiting_.end();
        if (!isNew || !opens(button, opening)) continue;
        // A quest that was just accepted needs its function now.
        const bool isNeeded = opening.event == Mission_Accepted;
        if (isNeeded) needed_ = function;
        waiting_.insert(isNeeded ? waiting_.begin() : waiting_.end(), function);
    }
    // Functions are taken from the back, so the most urgent ones keep their flights. With five
    // waiting, the fifth and then the fourth open quietly and three remain.
    for (; waiting_.size() > kMostFlights; waiting_.pop_back()) openQuietly(waiting_.back());
    if (waiting_.empty()) return;
    // The message about it is shown where the flight begins.
    constexpr float kNews = 1.8f;
    flyNextAfter(kNews);
}

// Works as a poll: while the way is being shown or the turn is refused, the function stays in the
// queue and the next look follows half a second later. The look after the last function finds the
// queue empty and ends the chain.
void FunctionButtons::flyNext() {
    if (waiting_.empty()) return;
    if (!display().isShowingWay() && takeTurn(Voice::Flight, &display())) {
        const unsigned function = waiting_.front();
        waiting_.pop_front();
        // A function outside the columns flies elsewhere, so an open reward column is folded
        // first. For a function in a column it may stay open.
        if (findRow(function)->way != InColumn &&
            display().secondBarOf(ToolBars::kRewardButton)->isOpen())
            display().openColumn(ToolBars::kRewardButton, false);
        showMainBtn(function);
    }
    constexpr float kLookAgain = 0.5f;
    flyNextAfter(kLookAgain);
}

void FunctionButtons::flyNextAfter(float seconds) {
    callAfter(display(), kNextFlight, seconds, [this] { flyNext(); });
}

// Leads to the same valid buttons as a flight would: the function, the button that opens its bar,
// and for equipment the buttons that openTreasures adds. The bars are arranged last, when the set
// of valid buttons is final.
void FunctionButtons::openQuietly(unsigned function) {
    const FunctionRow& row = *findRow(function);
    setFunctionValid(function);
    MainFuncBtn* main = row.mainButton ? display().findButton(row.mainButton) : nullptr;
    if (main) main->setValid(true);
    if (row.way == ToEquipment) openTreasures(*findDecoy(function));
    display().arrangeFunctions();
    display().showCorner(display().currentCorners() & ~CMainGameLayer::kBothToolBars, true);
}

void FunctionButtons::openWaiting(int tag) {
    const auto found = std::ranges::find_if(waiting_, [tag](unsigned function) {
        return int(buttonOf(findRow(function)->feature)) == tag;
    });
    if (found == waiting_.end()) return;
    // The number is copied first because erase makes the iterator invalid. The entry leaves the
    // queue before the function opens, so no flight follows for it.
    const unsigned function = *found;
    waiting_.erase(found);
    openQuietly(function);
}

// A function without a button or picture never opens here, which lets the callers pass null.
bool FunctionButtons::opens(const MainFuncBtn* button, const Opening& opening) {
    return button &&
           button->onEvent(opening.event, opening.mission, opening.level, opening.homeFunction);
}

MainFuncBtn* FunctionButtons::findFunction(unsigned function) {
    return display().findButton(buttonOf(findRow(function)->feature));
}

void FunctionButtons::setFunctionValid(unsigned function) {
    // The main buttons of bars share a number without a rule. They open with their bars.
    if (function >= theAtt.MainBtnOpenRules.size()) return;
    // Several buttons can carry the same number, so the search does not stop at the first one.
    for (MainFuncBtn* button : display().allFuncBtns())
        if (button->getFuncClassify() == function) button->open();
    // The event may be going on; until now the server has not told of it.
    if (function == functionOf(Feature::SoulRobbing)) Request::RobbingState();
    if (function == functionOf(Feature::WorldBoss)) Request::BossState();
    if (function == functionOf(Feature::DailyMissions))
        if (const auto missions = heroSubject<QVMissionDailySubject>()) missions->SetAni();
}

/** The picture that flies for a function without its own button. */
MainFuncBtn* FunctionButtons::findDecoy(unsigned function) {
    // Any function other than GhostSouls gets the picture of the equipment, so callers must check
    // for ToEquipment first.
    return function == functionOf(Feature::GhostSouls) ? soulDecoy_ : equipmentDecoy_;
}

void FunctionButtons::showMainBtn(unsigned function) {
    const FunctionRow* row = findRow(function);
    MainFuncBtn* button = row->way == ToEquipment ? findDecoy(function) : findFunction(function);
    // The function may have been opened by another path since it was queued. Then it has neither
    // message nor flight, and the queue goes on.
    if (!button || button->getValid()) return;
    const auto hero = leadHero();
    if (hero && row->news) hero->Chat_receivedNewMsg({.type = Chat_System, .text = TR(row->news)});
    switch (row->way) {
    case InToolBar:
        showMainToolFunBtn(display().toolBar(), *button, function);
        break;
    case InSideBar:
        showMainToolFunBtn(display().sideBar(), *button, function);
        break;
    case ToEquipment:
        showMainToolFunBtnGuiQiAndSoul(*button);
        break;
    case InColumn:
        showScdMainBtn(row->mainButton, *button);
        break;
    case ToHome:
        // The bars are arranged before the flight because the target is the button's own position.
        // It is read as an argument, before fly moves the button to the middle of the screen.
        setFunctionValid(function);
        display().arrangeFunctions();
        fly(*button, {802, 632}, {1070, 780}, button->position(), 0,
            [this, button] { actionMainBtnActionEnd(*button); });
        break;
    case InGroup:
        setFunctionValid(function);
        display().arrangeFunctions();
        fly(*button, {650, 632}, {800, 780}, button->position(), 0, [] {});
        break;
    case InRow:
        // Without a valid main button there is no row to fly into. For Gems, the treasures button
        // then flies to the tool bar in its place, and the button of Gems becomes valid without a
        // flight.
        MainFuncBtn* main = display().findButton(row->mainButton);
        if (main && main->getValid())
            showHorScdMainBtn(row->mainButton, *button);
        else if (main)
            showMainToolFunBtn(display().toolBar(), *main, function);
        break;
    }
}

// Flights

bool FunctionButtons::isFlying() {
    // This is more than a question: flights whose button is gone or no longer has the kFlyIn
    // motion are dropped here, and the button gets its normal look back. Without that, a stopped
    // flight would block the bars for good.
    std::erase_if(flying_, [this](const Flight& flight) {
        if (flight.button && flight.button->motionByTag(kFlyIn)) return false;
        if (flight.button) restore(*flight.button); // a fight, or another motion, has stopped it
        return true;
    });
    return !flying_.empty();
}

/** A flight may have ended while the button was squashed. */
void FunctionButtons::restore(MainFuncBtn& button) {
    button.setScale(1);
    button.setOpacity(255);
    button.setPressEffect(true);
    if (&button == equipmentDecoy_ || &button == soulDecoy_) button.setVisible(false);
}

void FunctionButtons::landAll() {
    if (!isFlying()) return;
    // isFlying has just dropped entries without a button, so each pointer is valid. The list is
    // emptied before the loop, so calls made from it find no flight.
    for (const auto& [button, place] : std::exchange(flying_, {})) {
        stopMoving(*button);
        button->setPosition(place);
        button->setVisible(true);
        // Must come after setVisible, because it hides the two pictures again.
        restore(*button);
        // A button that still waits for its row to open is not valid yet, so a shortened flight
        // has to do this too.
        setFunctionValid(button->getFuncClassify());
    }
    display().arrangeFunctions();
}

// Places are in the coordinates of the button's parent, which differ from bar to bar, so the
// middle of the screen is converted by way of world coordinates.
Vec2 FunctionButtons::centreFor(const pane::Node& button) {
    const pane::Size size = display().contentSize();
    return button.parent()->toLocal(display().toWorld({size.width / 2, size.height / 2}));
}

/** Columns hide the list of quests when they open. A new function must not take it from a player
 *  who is about to follow a quest. */
void FunctionButtons::keepQuests() {
    if (!display().hasOpenDialogs()) display().setMissionHideOrNot(false);
}

// The flight takes 1.86 seconds after the delay: one second to appear and grow in the middle, half
// a second along the curve, and 0.36 of bouncing. The control points and the place are in the
// coordinates of the button's parent.
void FunctionButtons::fly(MainFuncBtn& button, Vec2 control1, Vec2 control2, Vec2 place,
                          float delay, const Ended& ended) {
    stopMoving(button);
    button.setPressEffect(false); // it would keep the scale that a pressed button has just now
    button.setPosition(centreFor(button));
    button.setScale(0);
    const auto land = [this, ended, flown = pane::Weak<MainFuncBtn>(&button)] {
        // Removes every entry of this button, since one that waited for its row is listed twice.
        // It comes before the follow-up and the question below, which must not count this flight.
        std::erase_if(flying_, [&](const Flight& flight) { return flight.button == flown; });
        if (flown) flown->setPressEffect(true);
        ended();
        // If buttons were added or removed meanwhile, this position belongs to another button.
        if (!isFlying()) display().arrangeBars();
        display().showMissedCorner();
        keepQuests();
    };
    keepQuests();
    pane::Motion* motion = pane::Sequence::create(
        {pane::delay(delay), pane::show(),
         pane::Together::create({pane::scaleTo(0.2f, 1, 1), pane::fadeIn(0.2f)}),
         pane::Ease::create(pane::scaleTo(0.7f, 2, 2), pane::ease::backOut),
         pane::scaleTo(0.1f, 1, 1), pane::bezierTo(0.5f, control1, control2, place),
         pane::scaleTo(0.1f, 1.3f, 0.5f), pane::scaleTo(0.1f, 1, 1),
         pane::scaleTo(0.08f, 1.2f, 0.7f), pane::scaleTo(0.08f, 1, 1), InvokeAction::create(land)});
    // isFlying recognises a running flight by this tag; without it the entry would be dropped at
    // the next question.
    motion->setTag(kFlyIn);
    button.run(motion);
    flying_.push_back({&button, place});
    playBarSound("NewFunc");
}

/** The button belongs to the function, or opens the bar with the function's own button. */
void FunctionButtons::showMainToolFunBtn(ToolBar& bar, MainFuncBtn& button, unsigned function) {
    const bool inRow = &bar == &display().toolBar();
    display().setFuncBtnOpenOrClose(true);
    button.setValid(true);
    setFunctionValid(function);
    // The list follows the layout, whose last button is next to the corner, while slots count from
    // the corner. Hence the reversed index: with five buttons, slot 0 belongs to index 4. The
    // others move after 2 seconds, just when the new button arrives: 0.5 of delay, 1 in the middle
    // and 0.5 on the curve.
    const auto buttons = ValidButtonsOf(bar.node());
    Vec2 own;
    for (size_t i = 0; i < buttons.size(); ++i) {
        MainFuncBtn* each = buttons[buttons.size() - 1 - i];
        if (each == &button)
            own = bar.place(i);
        else
            makeRoom(*each, 2, bar.place(i), inRow ? Vec2{30, 0} : Vec2{0, -20});
    }
    fly(button, inRow ? Vec2{260, 230} : Vec2{-400, 0}, inRow ? Vec2{410, 0} : Vec2(), own, 0.5f,
        [this, &button] { actionMainBtnActionEnd(button); });
}

void FunctionButtons::openTreasures(MainFuncBtn& decoy) {
    decoy.setValid(true);
    setFunctionValid(decoy.getFuncClassify());
    if (MainFuncBtn* main = display().findButton(ToolBars::kTreasuresButton)) main->setValid(true);
    // Souls for weapons also need the button where souls are drawn, so it becomes valid along with
    // them.
    MainFuncBtn* souls = display().findButton(buttonOf(Feature::DrawSouls));
    if (souls && decoy.getFuncClassify() == functionOf(Feature::GhostSouls)) souls->setValid(true);
}

/** Functions that improve equipment have no button on the bar: a picture flies to the button of the
 *  equipment. */
void FunctionButtons::showMainToolFunBtnGuiQiAndSoul(MainFuncBtn& decoy) {
    openTreasures(decoy);
    display().setFuncBtnOpenOrClose(true);
    const ToolBar& bar = display().toolBar();
    const auto buttons = ValidButtonsOf(bar.node());
    const auto equipment =
        std::find(buttons.begin(), buttons.end(), display().findButton(buttonOf(Feature::Forging)));
    // Turns the index in the layout into a slot counted from the corner: with five buttons and the
    // equipment at index 1, the slot is 5 - 1 - 1 = 3. The place goes through world coordinates
    // because the picture has its own parent.
    const Vec2 place = bar.node()->toWorld(bar.place(size_t(buttons.end() - equipment) - 1));
    fly(decoy, {260, 230}, {410, 0}, decoy.parent()->toLocal(place), 0.5f,
        [this, &decoy] { actionMainBtnActionEnd(decoy); });
}

void FunctionButtons::showScdMainBtn(int mainTag, MainFuncBtn& button) {
    SecondBar* bar = display().secondBarOf(mainTag);
    MainFuncBtn* main = display().findButton(mainTag);
    if (!main) return;
    // Set before the two cases part, because both end with arrowToNode.
    if (button.getFuncClassify() == functionOf(Feature::TotalLoginAward))
        display().setArrowTarget(button);
    // The column has no visible button yet, so its main button flies instead. The function is
    // already valid and simply appears in the column that opens after the landing.
    if (!main->getValid()) {
        main->setValid(true);
        setFunctionValid(button.getFuncClassify());
        display().arrangeFunctions();
        fly(*main, {650, 632}, {800, 780}, main->position(), 0, [this, mainTag] {
            if (display().hasOpenDialogs()) return; // the player has opened a dialog meanwhile
            display().openColumn(mainTag, true);
            display().arrowToNode();
            foldLater(display(), mainTag);
            flyNextAfter(kNoticed);
        });
        return;
    }
    // The others make room at once, so that the new button flies to its own place.
    setFunctionValid(button.getFuncClassify());
    // A main button that is still flying counts as open, because its landing opens the column
    // anyway. Then the buttons are only arranged.
    const bool isOpen = bar->isOpen() || main->motionByTag(kFlyIn);
    if (isOpen)
        bar->arrange();
    else
        display().openColumn(mainTag, true);
    const auto buttons = ValidButtonsOf(bar->node());
    const auto own = std::find(buttons.begin(), buttons.end(), &button);
    const Vec2 centre = centreFor(button);
    // Slots of a second bar run in the order of the list, unlike those of a tool bar, so the index
    // is used as it is. The flight waits 0.4 seconds if the column had to be opened first.
    fly(button, centre + Vec2{0, 100}, centre + Vec2{50, 200},
        bar->place(size_t(own - buttons.begin()), buttons.size()), isOpen ? 0 : 0.4f,
        [this, mainTag, &button] {
            actionMainBtnActionEnd(button);
            foldLater(display(), mainTag);
            flyNextAfter(kNoticed);
        });
}

// The row comes out of a button of the tool bar, so that bar gets half a second to open before the
// row follows and the flight begins.
void FunctionButtons::showHorScdMainBtn(int mainTag, MainFuncBtn& button) {
    constexpr float kBarOpens = 0.5f;
    display().setFuncBtnOpenOrClose(true);
    pane::Motion* wait = pane::Sequence::create(
        {pane::delay(kBarOpens), InvokeAction::create([this, mainTag, &button] {
             SecondBar* bar = display().secondBarOf(mainTag);
             setFunctionValid(button.getFuncClassify()); // so that the others leave a gap
             bar->open();
             const auto buttons = ValidButtonsOf(bar->node());
             const auto own = std::find(buttons.begin(), buttons.end(), &button);
             const Vec2 centre = centreFor(button);
             fly(button, centre + Vec2{100, 100}, centre + Vec2{50, 200},
                 bar->place(size_t(own - buttons.begin()), buttons.size()), 0.4f,
                 [this, &button] { actionMainBtnActionEnd(button); });
         })});
    // With the tag and the entry below, the wait already counts as a flight, so the bars stay
    // unchanged and landAll can end it. fly adds a second entry with the real slot; landAll goes
    // through them in order, so the slot wins.
    wait->setTag(kFlyIn);
    button.run(wait);
    flying_.push_back({&button, button.position()});
}

void FunctionButtons::actionMainBtnActionEnd(MainFuncBtn& button) {
    const int tag = button.tag();
    // The pictures are tested first, as they are no real buttons: they vanish again, and an arrow
    // points to the button under which the function is found.
    if (&button == equipmentDecoy_ || &button == soulDecoy_) {
        button.setVisible(false);
        display().pointLater(buttonOf(Feature::Forging), ButtonArrow::Above, 3);
    } else if (tag == buttonOf(Feature::Home) || tag == ToolBars::kTipsButton ||
               tag == buttonOf(Feature::Formation) || tag == buttonOf(Feature::Forging)) {
        // If an accepted quest opened this function, the player is shown the way to the button.
        if (button.getFuncClassify() == needed_)
            display().showWay(tag);
        else
            display().DelayFunctionCallback(tag);
    } else if (tag == buttonOf(Feature::DrawSouls) || tag == ToolBars::kSoulsButton ||
               tag == ToolBars::kPeopleButton) {
        display().secondBarOf(tag)->open();
    }
    display().arrowToNode();
}

} // namespace Hollowmere
