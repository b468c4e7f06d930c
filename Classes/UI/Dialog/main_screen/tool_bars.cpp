/*
 * Decides which buttons and areas of the main screen are visible and where the function buttons
 * stand. initFuncBtnArea has to run first: it binds the second bars and records the places that
 * arrangeFunctions later hands out. Changes of the visible areas go through showCorner, which sets
 * the bars, toggle, chat, panels and timers together, or puts the request off while a new button
 * is flying. The callbacks of the buttons first let flying buttons land, then open or close a bar,
 * closing the other second bars on the way.
 */
#include "Classes/UI/Dialog/main_screen/tool_bars.h"

#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/second_tap.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/timers/time_pool_layer.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/screen_marks.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr int kTips = 10001; // tag
constexpr int kRotation = 1; // tag of a motion

// Taken off the x of each place to visit, which moves it left, away from the buttons to its right.
constexpr float kGapBetweenGroups = 16;

/** Places to visit stand apart from what waits for the player. */
bool isPlace(const MainFuncBtn& button) {
    constexpr Feature kPlaces[] = {Feature::BigMap, Feature::Store, Feature::TreasureBowl};
    return std::ranges::any_of(kPlaces,
                               [&](Feature place) { return button.tag() == buttonOf(place); });
}

struct BarRow {
    int bar, mainButton;
    SecondBar::Direction direction;
};
// The row number is also the index in secondBars_, so both need the same length and order.
// openColumn and its callers rely on finding the tags of the three columns here, since they use
// the result of secondBarOf without a check.
constexpr BarRow kSecondBars[] = {
    {5100, ToolBars::kRewardButton, SecondBar::Columns},
    {5300, ToolBars::kAthleticsButton, SecondBar::Columns},
    {5400, ToolBars::kTipsButton, SecondBar::Column},
    {4800, ToolBars::kTreasuresButton, SecondBar::Row},
    {4850, buttonOf(Feature::DrawSouls), SecondBar::Row},
    {4900, ToolBars::kSoulsButton, SecondBar::Row},
    {5000, ToolBars::kPeopleButton, SecondBar::Row},
    {5500, buttonOf(Feature::Role), SecondBar::Row},
};

// Functions whose button opens together with the first button of their second bar.
constexpr unsigned kSouls = 5, kPeople = 9;

} // namespace

CMainGameLayer& ToolBars::display() {
    return static_cast<CMainGameLayer&>(*this);
}

void ToolBars::initFuncBtnArea() {
    for (size_t i = 0; i < secondBars_.size(); ++i)
        secondBars_[i].bind(display().childByTag(kSecondBars[i].bar),
                            NodeUtil::getDeepChildByTag(&display(), kSecondBars[i].mainButton),
                            kSecondBars[i].direction);
    for (MainFuncBtn* button : allFuncBtns()) {
        // Nothing is open until setMainBtnValid has looked at the hero.
        button->setValid(false);
        button->setOwnerManaged(button->getFuncClassify() == kSouls ||
                                button->getFuncClassify() == kPeople);
    }
    // Kept from the layout before anything is moved. arrangeFunctions computes from these places
    // and not from the current positions, so calling it again does not make the buttons drift.
    for (const MainFuncBtn* button : FunctionButtonsOf(functions_))
        functionPlaces_.push_back(button->position());
    // Measured in the lower bar and used for the side bar as well.
    const float spacing = ToolBar::spacingOf(toolBarNode_);
    toolBar_.fold(toolBarNode_, ToolBar::Row, spacing);
    sideBar_.fold(sideBarNode_, ToolBar::Column, spacing);
}

void ToolBars::setMainBtnValid(const QVHeroUnit& hero) {
    for (MainFuncBtn* button : allFuncBtns()) {
        button->initValid(hero);
        // Has to follow initValid, so that this button is valid whatever that call decided.
        if (button->getFuncClassify() == functionOf(Feature::UserCentre)) button->setValid(true);
    }
    for (MainFuncBtn* button : FunctionButtonsOf(functions_))
        button->setVisible(button->getValid());
    if (homeButton_) homeButton_->setVisible(homeButton_->getValid());
    arrangeFunctions();
}

void ToolBars::arrangeFunctions() {
    const auto buttons = ValidButtonsOf(functions_);
    const bool hasHome = !homeButton_ || homeButton_->getValid();
    // If the home's button is there but not valid, everything moves on by the distance between the
    // first two places; the layout must therefore have at least two. No home button at all counts
    // as no gap to fill.
    const Vec2 shift = hasHome ? Vec2() : functionPlaces_[1] - functionPlaces_[0];
    // The buttons take the last places: with 6 places and 4 valid buttons, the first gets place 6
    // - 4 + 0 = 2 and the last place 5. There must never be more valid buttons than places, or the
    // index would wrap around.
    for (size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->setPosition(functionPlaces_[functionPlaces_.size() - buttons.size() + i] +
                                shift - Vec2{isPlace(*buttons[i]) ? kGapBetweenGroups : 0, 0});
}

void ToolBars::arrangeBars() {
    arrangeFunctions();
    toolBar_.arrange();
    sideBar_.arrange();
    for (SecondBar& bar : secondBars_) bar.arrange();
}

// The order matters to findButton, which returns the first button with a tag: home, the functions,
// the second bars, then the side and the lower bar.
std::vector<MainFuncBtn*> ToolBars::allFuncBtns() {
    std::vector<MainFuncBtn*> all;
    const auto add = [&](pane::Node* bar) {
        const auto buttons = FunctionButtonsOf(bar);
        all.insert(all.end(), buttons.begin(), buttons.end());
    };
    if (homeButton_) all.push_back(homeButton_);
    add(functions_);
    for (const SecondBar& bar : secondBars_) add(bar.node());
    add(sideBarNode_);
    add(toolBarNode_);
    return all;
}

std::vector<pane::Rect> ToolBars::placesInOpenBars() {
    std::vector<pane::Rect> places;
    // The home button and the functions belong to no bar, so they are left out. The rectangles are
    // in world coordinates.
    for (const MainFuncBtn* button : allFuncBtns())
        if (button != homeButton_ && button->parent() != functions_ && isShownIn(display(), button))
            places.push_back(
                button->worldTransform().apply(pane::Rect({0, 0}, button->contentSize())));
    return places;
}

MainFuncBtn* ToolBars::findButton(int tag) {
    const auto buttons = allFuncBtns(); // dialogs have the same tags
    const auto found = std::ranges::find(buttons, tag, &MainFuncBtn::tag);
    return found == buttons.end() ? nullptr : *found;
}

bool ToolBars::isMainBtnValid(int tag) {
    const MainFuncBtn* button = findButton(tag);
    return button && button->getValid();
}

void ToolBars::setActivityBagAni(bool on) {
    if (MainFuncBtn* button = findButton(buttonOf(Feature::Activities))) button->setRunAction(on);
}

SecondBar* ToolBars::secondBarOf(int mainTag) {
    for (size_t i = 0; i < secondBars_.size(); ++i)
        if (kSecondBars[i].mainButton == mainTag) return &secondBars_[i];
    return nullptr;
}

// Areas of the screen

/** Whether a window covers the area, including the title and the close button at the window's edge.
 *  Full-screen dialogs are left out, because their ScreenCorners say what stays visible. */
static bool meetsWindow(const pane::Node& display, const pane::Node* area, float height) {
    if (!area) return false;
    constexpr float kAround = 36;
    const auto boxOf = [](const pane::Node& node, float from) {
        const pane::Size size = node.contentSize();
        return node.worldTransform().apply(pane::Rect({0, from}, {size.width, size.height - from}));
    };
    // Only the top strip of the area counts: an area 300 high with a height of 92 is tested from
    // 208 up to 300.
    const pane::Rect there = boxOf(*area, area->contentSize().height - height);
    return std::ranges::any_of(display.children(), [&](const pane::Node* dialog) {
        // Anything as wide as the screen is taken for a full-screen dialog and skipped, like
        // hidden ones.
        if (!DialogStack::isDialog(*dialog) || !dialog->visible() ||
            dialog->contentSize().width >= display.contentSize().width)
            return false;
        const pane::Rect window = boxOf(*dialog, 0);
        // The lower edge of the window is not compared. With the strip's bottom at 600, a window
        // that ends at 570 meets it, since 570 + 36 = 606, while one that ends at 560 does not.
        return window.left() - kAround < there.right() && there.left() < window.right() + kAround &&
               there.bottom() < window.top() + kAround;
    });
}

bool ToolBars::showsHeroPanel() const {
    return heroPanel_ && heroPanel_->visible();
}

void ToolBars::showCorner(unsigned corners, bool keepBars) {
    // Only the latest request is kept; showMissedCorner repeats it.
    if (display().isFlying()) {
        missedCorner_ = {corners, keepBars};
        return;
    }
    // A request that is carried out replaces an older one that was put off, which must not come
    // back later.
    missedCorner_.reset();
    // Only windows leave the functions as they are; full-screen dialogs name what stays visible.
    const bool isBelowWindow = display().hasOpenDialogs() && corners & kFunctions;
    constexpr float kRowOfFunctions = 92, kHeroFrame = 124;
    // One covered area is enough to take away all of kPanels. This has to happen before showPanels
    // reads the corners.
    if (meetsWindow(display(), functions_, kRowOfFunctions) ||
        meetsWindow(display(), heroPanel_, kHeroFrame))
        corners &= ~kPanels;
    // The lower bar uses the place of the last chat messages.
    const bool barIsOpen =
        corners & kToolToggle && (keepBars ? isUnfolded_ : (corners & kToolBar) != 0);
    display().slideChat(corners & kChat, !barIsOpen);
    // Without the toggle the bars vanish at once. With keepBars only the toggle is refreshed, in
    // the state it already has; otherwise the bars follow their bits in corners.
    if (!(corners & kToolToggle))
        hideBars();
    else if (keepBars)
        showToggle(isUnfolded_);
    else
        showBars(corners);
    display().setMissionHideOrNot(!(corners & kMissionTracker));
    showPanels(corners, barIsOpen);
    if (auto* timers = display().getTimePoolLayer(true))
        timers->setVisible(corners & kTimers && !barIsOpen && !isBelowWindow);
    display().leaveRewardTarget();
}

void ToolBars::showPanels(unsigned corners, bool barIsOpen) {
    // Must be set first, because the visibility of the tips below depends on showsHeroPanel().
    SetShown(heroPanel_, corners & kHeroPanel);
    // The bar and dialogs use the place of the tips.
    SetShown(display().childByTag(kTips),
             showsHeroPanel() && !barIsOpen && !display().hasOpenDialogs());
    // Only valid buttons are touched, so a function that is not open to the hero never appears
    // through this.
    for (MainFuncBtn* button : ValidButtonsOf(functions_)) button->setVisible(corners & kFunctions);
    if (homeButton_ && homeButton_->getValid()) homeButton_->setVisible(corners & kHomeFunction);
}

void ToolBars::showBars(unsigned corners) {
    showToggle(corners & kBothToolBars);
    showBar(toolBar_, corners & kToolBar);
    showBar(sideBar_, corners & kSideToolBar);
}

void ToolBars::hideBars() {
    toolBar_.hide();
    sideBar_.hide();
    closeScdBtns(false);
    isUnfolded_ = false;
    if (!toggle_) return;
    // Ends a turn that is still running and the delayed change of touch flags. The angle of 0
    // matches isUnfolded_ being false, from which the next showToggle starts.
    toggle_->stopAllMotions();
    toggle_->setRotation(0);
    toggle_->setVisible(false);
}

/** Below a dialog that has just opened, for example because the hero has reached somebody, the
 *  closing bar would slide over it. */
void ToolBars::showBar(ToolBar& bar, bool open) {
    if (open)
        bar.open();
    else if (display().hasOpenDialogs())
        bar.hide();
    else
        bar.close();
}

void ToolBars::showMissedCorner() {
    if (missedCorner_) showCorner(missedCorner_->corners, missedCorner_->keepBars);
}

void ToolBars::showToggle(bool open) {
    if (!toggle_) return;
    constexpr unsigned kUsual = kTakesClicks | kTouchChildren;
    toggle_->setVisible(true);
    // The bars are still in view for a moment after they have begun to close.
    if (std::exchange(isUnfolded_, open) == open) return toggle_->setTouchFlags(kUsual);
    // When the state changes, the toggle takes only presses for half a second and gets its usual
    // flags back afterwards. The turn of 0.3 seconds runs at the same time and is over by then.
    toggle_->stopAllMotions();
    toggle_->setTouchFlags(kTakesPresses);
    toggle_->run(pane::Sequence::create({pane::delay(0.5f), TouchFlagsAction::create(kUsual)}));
    pane::Motion* turn = pane::rotateTo(0.3f, open ? 90 : 0);
    turn->setTag(kRotation);
    toggle_->run(turn);
    // On closing, the second bars that are rows disappear at once instead of staying behind
    // without the bar they opened from. Columns are not touched here.
    if (open) return;
    for (SecondBar& bar : secondBars_)
        if (bar.direction() == SecondBar::Row) bar.hide();
}

void ToolBars::setFuncBtnOpenOrClose(bool open) {
    showCorner(display().currentCorners() & ~(open ? kChat : kBothToolBars), !open);
    closeScdBtns(true);
}

void ToolBars::setFuncBtnOpenOrCloseShowChat(bool open) {
    // keepBars is false, so the bars follow the corners: opening leaves the current ones
    // unchanged, closing takes out both bars.
    showCorner(display().currentCorners() & ~(open ? kNoCorner : kBothToolBars), false);
    closeScdBtns(true);
}

void ToolBars::btnToggle(pane::Object*) {
    SecondTap::rest();
    // One open bar is enough for the toggle to close both; it opens them only when neither is
    // open.
    setFuncBtnOpenOrCloseShowChat(!toolBar_.isOpen() && !sideBar_.isOpen());
}

// Second bars

void ToolBars::closeScdBtns(bool animated) {
    // While a button is flying, only the immediate closing goes through.
    if (animated && display().isFlying()) return;
    for (SecondBar& bar : secondBars_) animated ? bar.close() : bar.hide();
}

bool ToolBars::closeTopmostBar() {
    // Each call closes one layer: first an open column, then the remaining second bars together,
    // then the two tool bars. A column goes through openColumn, so that the areas hidden for it
    // are shown again.
    for (const int column : {kRewardButton, kAthleticsButton, kTipsButton})
        if (secondBarOf(column)->isOpen()) {
            openColumn(column, false);
            return true;
        }
    if (std::ranges::any_of(secondBars_, &SecondBar::isOpen)) {
        closeScdBtns(true);
        return true;
    }
    if (!toolBar_.isOpen() && !sideBar_.isOpen()) return false;
    setFuncBtnOpenOrCloseShowChat(false);
    return true;
}

void ToolBars::openColumn(int mainTag, bool open) {
    SecondBar* bar = secondBarOf(mainTag);
    if (open) display().closeAllUI(true);
    // The mission tracker gives way only while a column opens; on closing, it follows the current
    // corners again.
    const unsigned hidden = open ? kBothToolBars | kMissionTracker : kBothToolBars;
    showCorner(display().currentCorners() & ~hidden, false);
    if (!open) return bar->close();
    // Has to come after showCorner, which may just have shown the tips again.
    SetShown(display().childByTag(kTips), false); // some of the gifts are in the column, too
    // Closes this bar too if it is open, so it must come before bar->open().
    closeScdBtns(true);
    if (mainTag == kAthleticsButton) ShowNextEvents();
    bar->open();
}

// A bar that has opened for a new button would stay open until the button has landed.

void ToolBars::btnRewardCallback(pane::Object*) {
    SecondTap::rest();
    display().landAll();
    // The state is read after landAll, which may itself have closed the bar.
    openRewardScdTools(!secondBarOf(kRewardButton)->isOpen());
}

void ToolBars::btnAthleticsCallback(pane::Object*) {
    SecondTap::rest();
    display().landAll();
    openAthleticsScdTools(!secondBarOf(kAthleticsButton)->isOpen());
}

void ToolBars::toggleRow(pane::Object* button) {
    const auto* pressed = dynamic_cast<pane::Node*>(button);
    // An object that is no node, or whose tag opens no bar, is ignored.
    SecondBar* bar = pressed ? secondBarOf(pressed->tag()) : nullptr;
    if (!bar) return;
    SecondTap::rest();
    display().landAll();
    // Remembered before closeScdBtns, which closes this bar along with the others; asked
    // afterwards, a second press would open it again.
    const bool opens = !bar->isOpen();
    closeScdBtns(true);
    if (opens) bar->open();
}

void ToolBars::btnGhostCallback(pane::Object* button) {
    toggleRow(button);
    const auto hero = leadHero();
    // Updated at every press, whether the row opens or closes; without a hero or a home the mark
    // is hidden.
    if (soulMark_)
        soulMark_->setVisible(hero && hero->get_Home() && hero->get_Home()->get_LifeSoulWaits());
}

} // namespace Hollowmere
