#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "engine/motion.h"

#include <vector>

namespace Hollowmere {

/** An endless row of units of equal width. It stops with one of them, the selected one, in the
 *  middle.
 *
 *  Each unit has a copy, one whole turn to its right, so that the row has no gap where it wraps.
 *  The position of the row is that of its first unit, from one turn left of the wheel's edge to the
 *  edge itself. */
class WheelScroll : public CommonLayer {
public:
    WheelScroll();
    static WheelScroll* create() { return pane::pooled<WheelScroll>(); }

    void SetUnitWidth(int width) { unitWidth_ = width; }
    bool AddUnit(pane::Node* unit, pane::Node* copy);
    pane::Node* GetUnit(int index) const;
    /** -1 at first. While the wheel turns: the unit at which it will stop. */
    int getChoose() const { return chosen_; }
    /** Moves all units to their regular positions, after units were added. */
    void ResetPos();
    /** Selects a unit without calling the listener. */
    void SetChoose(int index);
    /** Selects the unit nearest to the middle and calls the listener. */
    void SetChoose();
    /** Called with the wheel as soon as it is known where it stops. */
    void setListener(pane::Link<pane::Node*> listener) { listener_ = listener; }

    void Move(float distance) { moveTo(rowX_ + distance); }
    /** Whole turns are subtracted from the position. */
    void moveTo(float rowX);
    float rowX() const { return rowX_; }

    bool initAfterCreate() override;
    void visit() override;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    struct Unit {
        pane::Own<pane::Node> node; // both are children
        pane::Own<pane::Node> copy;
    };

    bool canTurn() const;
    float turn() const { return float(units_.size()) * float(unitWidth_); }
    /** The x position of a unit in the middle. */
    float middle() const { return (contentSize().width - float(unitWidth_)) / 2; }
    float wrapped(float rowX) const;
    /** Selects the unit that is in the middle when the row has this position. */
    void chooseAt(float rowX);
    void onPress();
    void onSlide(float x);
    void onSlideEnd();
    void onClick(float x);
    void AnimateBySpeed(float speed);
    void glide(float distance, float seconds, float speed);
    void settle() { SetChoose(chosen_); }

    std::vector<Unit> units_;
    int unitWidth_ = 0;
    int chosen_ = -1;
    float rowX_ = 0;
    pane::Link<pane::Node*> listener_;

    pane::Own<pane::Motion> glide_;
    float glideSpeed_ = 0;     // of the last glide, in points a second
    bool interrupted_ = false; // a press has stopped the wheel
    int slides_ = 0;           // number of slides in the present drag
    float lastX_ = 0;
    float speed_ = 0;       // speed of the finger in points a second
    int64_t lastSlide_ = 0; // milliseconds
};

/** Turns a wheel by a distance. */
class MoveWheelScrollAction : public pane::Span {
public:
    static MoveWheelScrollAction* create(float seconds, WheelScroll* wheel, float distance);
    bool init(float seconds, WheelScroll* wheel, float distance);
    void update(float progress) override;

private:
    WheelScroll* wheel_ = nullptr; // the wheel runs this action, so it can't be destroyed before it
    float from_ = 0;
    float distance_ = 0;
};

} // namespace Hollowmere
