#pragma once

#include "Classes/UI/GameControls/Forward.h"
#include "engine/motion_ease.h"
#include "engine/node.h"

#include <vector>

namespace Hollowmere {

/** The function buttons among the children of a bar, in their order there. */
std::vector<MainFuncBtn*> FunctionButtonsOf(pane::Node* bar);
/** Those whose function is open. */
std::vector<MainFuncBtn*> ValidButtonsOf(pane::Node* bar);

/** Plays the sound of that name in the client's configuration. */
void playBarSound(const char* name);
/** Tags of motions: a new function's button flies to its place, and the others make room for it. */
constexpr int kFlyIn = 999, kMakeRoom = 996;
/** Ends a slide or a flight, whatever was to follow it. */
void stopMoving(pane::Node& button);
void slide(pane::Node& button, float seconds, pane::Vec2 place, pane::Ease::Curve curve);

/** A bar at the corner of the screen, along which its buttons slide out. The place next to the
 *  corner is that of the last button in the layout; the others stand as far apart as the first two
 *  of the row. */
class ToolBar {
public:
    enum Direction { Row, Column }; // to the left, upward

    /** Folds it away. */
    void fold(pane::Node* bar, Direction direction, float spacing);
    pane::Node* node() const { return bar_; }
    bool isOpen() const { return bar_ && bar_->visible(); }
    /** Of the first two buttons. */
    static float spacingOf(pane::Node* bar);

    void open();
    void close();
    void hide();
    /** Closes gaps after some buttons have come or gone. */
    void arrange();
    /** Counted from the corner. */
    pane::Vec2 place(size_t slot) const;

private:
    pane::Weak<pane::Node> bar_;
    Direction direction_ = Row;
    pane::Vec2 origin_;
    float spacing_ = 0;
};

/** A second bar, whose buttons come out of one button of the main screen: in a row above it, or
 *  below it in one column, or in several when there are many. */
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
    /** Closes gaps after some buttons have come or gone. */
    void arrange();
    /** Where the button at that place goes when so many are shown. */
    pane::Vec2 place(size_t slot, size_t count) const;

private:
    void hangBelowMain();
    /** The lower left corner, or the middle, of the main button in the space of the bar. */
    pane::Vec2 mainCorner() const;
    pane::Vec2 mainCentre() const;
    void blockMainButton();
    bool hasColumns() const;

    pane::Weak<pane::Node> bar_, main_;
    Direction direction_ = Row;
};

} // namespace Hollowmere
