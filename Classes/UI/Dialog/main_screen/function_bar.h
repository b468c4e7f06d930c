#pragma once

#include "Classes/UI/GameControls/Forward.h"
#include "engine/motion_ease.h"
#include "engine/nine_patch.h"
#include "engine/node.h"
#include "framework/delegate.h"

#include <vector>

namespace Hollowmere {

/** The function buttons among the children of a bar, in order. */
std::vector<MainFuncBtn*> FunctionButtonsOf(pane::Node* bar);
/** The buttons whose function is open to the hero. */
std::vector<MainFuncBtn*> ValidButtonsOf(pane::Node* bar);

/** Plays the sound of that name in the client's configuration. */
void playBarSound(const char* name);
/** Tags of motions: a new function's button flies to its place, and the others make room for it. */
constexpr int kFlyIn = 999, kMakeRoom = 996;
/** Stops a slide or a flight; its following steps are dropped. */
void stopMoving(pane::Node& button);
/** Calls after a time. The screen drops an earlier call that waits under the same tag. */
void callAfter(pane::Node& screen, int tag, float seconds, const PYX::Delegate<void()>& call);
void slide(pane::Node& button, float seconds, pane::Vec2 place, pane::Ease::Curve curve);

/** A bar in the corner of the screen, along which its buttons slide out. The last button of the
 *  layout is next to the corner; all distances are equal to that of the first two buttons. */
class ToolBar {
public:
    enum Direction { Row, Column }; // to the left, upward

    /** Starts with a folded bar. */
    void fold(pane::Node* bar, Direction direction, float spacing);
    pane::Node* node() const { return bar_; }
    bool isOpen() const { return bar_ && bar_->visible(); }
    /** The distance of the first two buttons. */
    static float spacingOf(pane::Node* bar);

    void open();
    void close();
    void hide();
    /** Closes gaps after buttons were added or removed. */
    void arrange();
    /** The position of a slot; slots count from the corner. */
    pane::Vec2 place(size_t slot) const;

private:
    pane::Weak<pane::Node> bar_;
    Direction direction_ = Row;
    pane::Vec2 origin_;
    float spacing_ = 0;
};

/** A second bar, whose buttons come out of a button of the main screen: in a row above it, or below
 *  it in one or several columns. */
class SecondBar {
public:
    enum Direction { Row, Column, Columns };

    void bind(pane::Node* bar, pane::Node* mainButton, Direction direction);
    pane::Node* node() const { return bar_; }
    pane::Node* mainButton() const { return main_; }
    Direction direction() const { return direction_; }
    bool isOpen() const { return bar_ && bar_->visible(); }

    void open();
    void close();
    void hide();
    /** Closes gaps after buttons were added or removed. */
    void arrange();
    /** Where the buttons come from. */
    pane::Vec2 start() const;
    /** The position of the button in that slot when `count` buttons are shown. */
    pane::Vec2 place(size_t slot, size_t count) const;

private:
    void hangBelowMain();
    pane::Vec2 mainCornerOnScreen() const;
    /** The lower left corner, or the middle, of the main button, in the coordinates of the bar. */
    pane::Vec2 mainCorner() const;
    pane::Vec2 mainCentre() const;
    void blockMainButton();
    bool hasColumns() const;
    /** Puts a dark plate behind the columns, so that the buttons are readable over the town. */
    void showPlate(size_t count);

    pane::Weak<pane::Node> bar_, main_;
    pane::Weak<pane::NinePatch> plate_;
    Direction direction_ = Row;
};

} // namespace Hollowmere
