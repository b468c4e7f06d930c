/*
 * Slides the buttons of two kinds of bars in and out. A ToolBar takes its places once, in fold,
 * from the layout it finds; a SecondBar computes them from the present position of its main
 * button, given to it in bind. Both give slots only to valid buttons, and arrange moves an open
 * bar's buttons to their new slots. Movements carry tags, so a new one replaces the one under way,
 * and the tag of the delayed hiding marks a bar as closing.
 */
#include "Classes/UI/Dialog/main_screen/function_bar.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/GameControls/button_plate.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/sound.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace Hollowmere {

using pane::Vec2;

namespace {

// kSlide runs on buttons, the other two on the bars themselves.
constexpr int kSlide = 998, kUnroll = 1000, kHide = 1001; // tags of motions
constexpr float kToolBarTime = 0.5f;
constexpr float kSecondBarTime = 0.4f;
constexpr float kColumnStep = 100;
constexpr size_t kRows = 3; // rows in a bar with several columns

/** With its name, which may be wider than the button. */
float widthOf(const pane::Node& button) {
    float width = button.contentSize().width;
    for (const pane::Node* part : button.children())
        width = std::max(width, part->contentSize().width * part->scaleX());
    return width;
}

// Stops everything that runs on the bar, also the motion of its plate, so unroll has to come after
// this call.
void hideAfter(pane::Node& bar, float seconds) {
    bar.stopAllMotions();
    bar.run(pane::Sequence::create({pane::delay(seconds), pane::hide()}))->setTag(kHide);
}

/** A bar that is already closing goes on: otherwise it would never arrive under a player who
 *  presses the back key again and again. */
bool canClose(const pane::Node* bar) {
    return bar && bar->visible() && !bar->motionByTag(kHide);
}

// Also cancels a pending kHide; otherwise a bar opened again while it closes would vanish a moment
// later.
void showNow(pane::Node& bar) {
    bar.stopAllMotions();
    bar.setVisible(true);
}

} // namespace

std::vector<MainFuncBtn*> FunctionButtonsOf(pane::Node* bar) {
    std::vector<MainFuncBtn*> buttons;
    if (!bar) return buttons;
    // The order of the children decides which slot each button gets, so they are sorted before
    // they are read.
    bar->sortChildren();
    for (pane::Node* child : bar->children())
        if (auto* button = dynamic_cast<MainFuncBtn*>(child)) buttons.push_back(button);
    return buttons;
}

std::vector<MainFuncBtn*> ValidButtonsOf(pane::Node* bar) {
    std::vector<MainFuncBtn*> buttons = FunctionButtonsOf(bar);
    std::erase_if(buttons, [](const MainFuncBtn* button) { return !button->getValid(); });
    return buttons;
}

void playBarSound(const char* name) {
    PlaySoundOf(XString("Sound/") + name);
}

/** Keeps the plate behind the buttons while they slide to their places. */
static void unroll(pane::Node& bar, const std::function<void()>& showPlate) {
    constexpr float kFrame = 0.02f;
    // 0.4 / 0.02 gives 20 frames, and two more make 0.44 seconds. The last calls thus come after
    // the slides have ended and lay the plate around the places of rest.
    constexpr unsigned kFrames = unsigned(kSecondBarTime / kFrame) + 2;
    showPlate();
    bar.stopMotionByTag(kUnroll);
    pane::Motion* motion = pane::Repeat::create(
        pane::Sequence::create({pane::delay(kFrame), InvokeAction::create(showPlate)}), kFrames);
    motion->setTag(kUnroll);
    bar.run(motion);
}

// Motions of the button with other tags go on.
void stopMoving(pane::Node& button) {
    for (int tag : {kSlide, kFlyIn, kMakeRoom}) button.stopMotionByTag(tag);
}

// A second call with the same tag before the time is up starts the wait anew, so `call` runs once
// and not twice.
void callAfter(pane::Node& screen, int tag, float seconds, const PYX::Delegate<void()>& call) {
    screen.stopMotionByTag(tag);
    screen.run(pane::Sequence::create({pane::delay(seconds), InvokeAction::create(call)}))
        ->setTag(tag);
}

// showPlate looks for this tag to tell whether a button is still on its way.
static void move(pane::Node& button, pane::Finite* motion) {
    stopMoving(button);
    motion->setTag(kSlide);
    button.run(motion);
}

void slide(pane::Node& button, float seconds, Vec2 place, pane::Ease::Curve curve) {
    move(button, pane::Ease::create(pane::moveTo(seconds, place), curve));
}

// The bars that the toggle opens

float ToolBar::spacingOf(pane::Node* bar) {
    // To be asked before fold, which moves all buttons of a Row to the same x and would make the
    // distance 0. With x at 300 and 219.5 the result is 80.
    const auto buttons = FunctionButtonsOf(bar);
    if (buttons.size() < 2) return 0;
    return std::floor(std::abs(buttons[0]->position().x - buttons[1]->position().x));
}

void ToolBar::fold(pane::Node* bar, Direction direction, float spacing) {
    bar_ = bar;
    direction_ = direction;
    spacing_ = spacing;
    const auto buttons = FunctionButtonsOf(bar);
    origin_ = direction == Row ? Vec2() : Vec2{0, bar->contentSize().height};
    // The last button marks slot 0. It is read here, before the loop moves the buttons to the edge
    // from which they will slide out.
    if (!buttons.empty()) origin_ = buttons.back()->position();
    for (MainFuncBtn* button : buttons)
        button->setPosition(direction == Row ? Vec2{bar->contentSize().width, origin_.y}
                                             : Vec2{button->position().x, 0});
    bar->setVisible(false);
}

// A Row grows to the left, the other direction upwards: with the origin at x 500 and a spacing of
// 80, slot 2 of a Row lies at 340.
Vec2 ToolBar::place(size_t slot) const {
    const float way = float(slot) * spacing_;
    return direction_ == Row ? origin_ - Vec2{way, 0} : origin_ + Vec2{0, way};
}

void ToolBar::open() {
    if (!bar_) return;
    if (direction_ == Row && !isOpen()) playBarSound("PopBtn");
    // Shown first, because arrange returns at once if the bar is not open.
    showNow(*bar_);
    arrange();
}

void ToolBar::arrange() {
    if (!isOpen()) return;
    const auto buttons = ValidButtonsOf(bar_);
    for (size_t i = 0; i < buttons.size(); ++i) {
        // Slots are filled from the last valid button on: of A, B and C, C gets slot 0 and A slot
        // 2. An invalid button leaves no gap.
        MainFuncBtn& button = *buttons[buttons.size() - 1 - i];
        button.setVisible(true);
        slide(button, kToolBarTime, place(i), pane::ease::backOut);
    }
}

void ToolBar::close() {
    if (!canClose(bar_)) return;
    if (direction_ == Row) playBarSound("StretchBtn");
    // Longer than the slide of 0.5 seconds, so that the buttons arrive before the bar vanishes.
    hideAfter(*bar_, 0.6f);
    for (MainFuncBtn* button : ValidButtonsOf(bar_)) {
        const Vec2 now = button->position();
        slide(*button, kToolBarTime,
              direction_ == Row ? Vec2{bar_->contentSize().width, now.y} : Vec2{now.x, 0},
              pane::ease::backIn);
    }
}

// Works at once and without sound. The buttons are not sent back, so the next opening slides them
// from wherever they are.
void ToolBar::hide() {
    if (!bar_) return;
    bar_->stopAllMotions();
    bar_->setVisible(false);
}

// Second bars

void SecondBar::bind(pane::Node* bar, pane::Node* mainButton, Direction direction) {
    bar_ = bar;
    main_ = mainButton;
    direction_ = direction;
    if (!bar || !mainButton) return;
    bar->setVisible(false);
    const auto buttons = FunctionButtonsOf(bar);
    for (MainFuncBtn* button : buttons) button->setLinked(dynamic_cast<MainFuncBtn*>(mainButton));
}

/** Moves the bar so that its columns fit on the screen; the main button may have moved. */
void SecondBar::hangBelowMain() {
    constexpr float kMargin = 5;
    const auto buttons = FunctionButtonsOf(bar_);
    const pane::Node& widest = buttons.empty() ? *main_.get() : *buttons.back();
    // With a last button 105 wide this is 100: a bar with up to five buttons starts 25 to the left
    // of the main button's corner, a larger one 100, which makes room for a column on that side.
    // Invalid buttons count too, so the bar doesn't shift when one becomes valid.
    const float aside = widest.contentSize().width - kMargin;
    const Vec2 corner = bar_->parent()->toLocal(mainCornerOnScreen());
    bar_->setPosition({corner.x - aside * (buttons.size() < 6 ? 0.25f : 1),
                       corner.y - bar_->contentSize().height + main_->contentSize().height});
}

/** Of the button at rest: while it is pressed or calls for attention, it is larger or tilted. */
Vec2 SecondBar::mainCornerOnScreen() const {
    return main_->parent()->toWorld(main_->position() - main_->anchorInPoints());
}

Vec2 SecondBar::mainCorner() const {
    return bar_->toLocal(mainCornerOnScreen());
}

// Scaling and tilting leave the anchor point where it is, so the present transformation can be
// used here, unlike for the corner.
Vec2 SecondBar::mainCentre() const {
    return bar_->toLocal(main_->toWorld(main_->anchorInPoints()));
}

// Seven buttons with five valid ones give columns; six give a single column even if all are valid.
bool SecondBar::hasColumns() const {
    return direction_ == Columns && FunctionButtonsOf(bar_).size() > 6 &&
           ValidButtonsOf(bar_).size() > 4;
}

Vec2 SecondBar::place(size_t slot, size_t count) const {
    constexpr float kBetweenNames = 6; // they are as wide as the buttons
    if (direction_ == Row) {
        constexpr float kQuests = 354; // width of the list in the left corner
        const pane::Size size = main_->contentSize();
        const float step = size.width + kBetweenNames;
        const Vec2 middle = mainCentre();
        // Half the distance between the first and the last button, which centres the row on the
        // main button. With a width of 80 and three buttons, the step is 86 and the offsets are
        // -86, 0 and 86.
        const float way = step * (float(count) - 1) / 2;
        // Left edge of the row in the coordinates of the bar's parent. If it is at 300, the whole
        // row moves 54 to the right to clear the list.
        const float edge = bar_->parent()->toLocal(bar_->toWorld(middle)).x - way - size.width / 2;
        return middle + Vec2{float(slot) * step - way + std::max(kQuests - edge, 0.f), size.height};
    }
    const auto buttons = FunctionButtonsOf(bar_);
    const pane::Size size = buttons.empty() ? main_->contentSize() : buttons.back()->contentSize();
    const bool columns = hasColumns();
    // Slots 0 to 2 form the column left of the corner, 3 to 5 the next, and all others the third,
    // which may grow beyond three rows: slot 4 gives 0.5 and row 1, slot 9 gives 1.5 and row 3. A
    // single column uses 0.5 as well.
    const float column = columns ? float(std::min<size_t>(slot / kRows, 2)) - 0.5f : 0.5f;
    const size_t row = columns ? slot - std::min<size_t>(slot / kRows, 2) * kRows : slot;
    return mainCorner() + Vec2{column * (size.width + kBetweenNames),
                               -10 - size.height / 2 - kColumnStep * float(row)};
}

void SecondBar::showPlate(size_t count) {
    constexpr pane::Vec2 kEdge{16, 13};
    if (direction_ == Row) return;
    const auto buttons = ValidButtonsOf(bar_);
    // Without valid buttons there is nothing to enclose, and back() below needs at least one.
    if (buttons.size() != count || count == 0) return SetShown(plate_, false);
    pane::Size one = buttons.back()->contentSize();
    for (const MainFuncBtn* button : buttons) one.width = std::max(one.width, widthOf(*button));
    Vec2 low = place(0, count), high = low;
    for (size_t i = 0; i < buttons.size(); ++i) {
        // A sliding button counts where it is now, so the plate follows it even when it
        // overshoots; one at rest counts at its slot.
        const bool slides = buttons[i]->motionByTag(kSlide);
        const Vec2 at = slides ? buttons[i]->position() : place(i, count);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    // With centres from (100, 50) to (206, 150) and buttons of 100 by 80, the plate starts at (34,
    // -3) and measures 238 by 206.
    plate_ = layPlate(*bar_, {low - Vec2{one.width / 2, one.height / 2} - kEdge,
                              {high.x - low.x + one.width + 2 * kEdge.x,
                               high.y - low.y + one.height + 2 * kEdge.y}});
    SetShown(plate_, true);
}

// While the buttons move, the main button takes presses but no clicks. Afterwards it gets the
// usual flags, whatever it had before.
void SecondBar::blockMainButton() {
    constexpr unsigned kUsual = kTakesClicks | kTouchChildren;
    main_->setTouchFlags(kTakesPresses);
    main_->run(
        pane::Sequence::create({pane::delay(kSecondBarTime), TouchFlagsAction::create(kUsual)}));
}

// Outside a Row the buttons start one step above the first slot, from where they spread out.
Vec2 SecondBar::start() const {
    return direction_ == Row ? mainCentre() : place(0, 1) + Vec2{0, kColumnStep};
}

void SecondBar::open() {
    if (!bar_ || !main_) return;
    if (!isOpen()) playBarSound("PopBtn");
    blockMainButton();
    // Comes before any place is computed, because places are in the coordinates of the bar and
    // change when it moves.
    if (direction_ != Row) hangBelowMain();
    showNow(*bar_);
    const auto buttons = ValidButtonsOf(bar_);
    const Vec2 from = start();
    for (size_t i = 0; i < buttons.size(); ++i) {
        MainFuncBtn& button = *buttons[i];
        button.setPosition(from);
        // Closing a Row leaves its buttons shrunk to 0.01 and hidden, so scale and visibility are
        // both restored.
        button.setScale(1);
        button.setOpacity(255); // the button may have been fading in
        button.setVisible(true);
        slide(button, kSecondBarTime, place(i, buttons.size()), pane::ease::backOut);
    }
    // After showNow, which would stop this motion. The valid buttons are counted anew in each
    // frame, as they may change meanwhile.
    unroll(*bar_, [this] { showPlate(ValidButtonsOf(bar_).size()); });
}

void SecondBar::arrange() {
    if (!isOpen()) return;
    const auto buttons = ValidButtonsOf(bar_);
    for (size_t i = 0; i < buttons.size(); ++i)
        slide(*buttons[i], kSecondBarTime, place(i, buttons.size()), pane::ease::backOut);
    unroll(*bar_, [this] { showPlate(ValidButtonsOf(bar_).size()); });
}

void SecondBar::close() {
    if (!canClose(bar_)) return;
    playBarSound("StretchBtn");
    blockMainButton();
    hideAfter(*bar_, kSecondBarTime);
    // In a Row the buttons move for 0.28 seconds and then shrink for 0.12, together the 0.4 after
    // which the bar is hidden.
    for (MainFuncBtn* button : ValidButtonsOf(bar_)) {
        button->setScale(1);
        if (direction_ != Row)
            move(*button, pane::Sequence::create(
                              {pane::Ease::create(pane::moveTo(kSecondBarTime, mainCentre()),
                                                  pane::ease::backIn),
                               pane::hide()}));
        else
            move(*button,
                 pane::Sequence::create(
                     {pane::Ease::create(pane::moveTo(0.28f, mainCentre()), pane::ease::backIn),
                      pane::scaleTo(0.12f, 0.01f, 0.01f), pane::hide()}));
    }
    unroll(*bar_, [this] { // it goes with the buttons, but not back when they have arrived
        const auto buttons = ValidButtonsOf(bar_);
        if (!buttons.empty() && buttons.front()->motionByTag(kSlide)) showPlate(buttons.size());
    });
}

void SecondBar::hide() {
    if (!bar_) return;
    // Ends the motion of the plate too, since it runs on the bar.
    bar_->stopAllMotions();
    bar_->setVisible(false);
}

} // namespace Hollowmere
