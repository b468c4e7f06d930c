/*
 * Timed motions that reposition a node in each update relative to a fighter held only weakly.
 * Escorts rebuild the position from the figure's place plus an offset, way_; the flight
 * interpolates from a fixed start to a moving goal. start() has to come before update(), because
 * it records that offset or origin.
 */
#include "Classes/battle/escort.h"

#include "Classes/battle/crowd.h"
#include "Classes/battle/fight_scene.h"
#include "Classes/battle/fight_stage.h"
#include "Classes/map/action_shape.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Hollowmere {

using pane::Vec2;

bool Escort::init(const std::shared_ptr<QVBattleUnit>& unit, float seconds) {
    unit_ = unit;
    return Span::init(seconds);
}

void Escort::start(pane::Node* target) {
    Span::start(target);
    // Refreshes figure_ for the subtraction below; the returned sum still contains the old way_
    // and is dropped.
    place();
    way_ = target->position() - figure_;
}

void Escort::update(float) {
    target()->setPosition(place());
}

// Without a unit or figure, figure_ keeps its last value, so the effect stays where the figure was
// last seen.
Vec2 Escort::place() {
    const auto unit = unit_.lock();
    if (const ActionShape* figure = unit ? unit->GetActionShape() : nullptr)
        figure_ = figure->get_Location();
    return figure_ + way_;
}

bool Flight::init(const std::shared_ptr<QVBattleUnit>& goal, float seconds) {
    goal_ = goal;
    return Span::init(seconds);
}

void Flight::start(pane::Node* target) {
    Span::start(target);
    from_ = target->position();
}

void Flight::update(float progress) {
    constexpr float kHalfTurn = 180;
    const auto goal = goal_.lock();
    const ActionShape* figure = goal ? goal->GetActionShape() : nullptr;
    if (!figure) return;
    // Measured afresh from the fixed start, so a running goal bends the path, yet progress 1 ends
    // exactly at its hit point.
    const Vec2 way = figure->get_Location() + Vec2{0, figure->GetHitY()} - from_;
    target()->setPosition(from_ + way * progress);
    target()->setRotation(-std::atan2(way.y, way.x) * kHalfTurn / std::numbers::pi_v<float>);
}

bool NumberEscort::init(const std::shared_ptr<QVBattleUnit>& unit, float seconds, float rise) {
    rise_ = rise;
    return Escort::init(unit, seconds);
}

void NumberEscort::start(pane::Node* target) {
    Escort::start(target);
    start_ = way_;
}

void NumberEscort::update(float) {
    constexpr float kStands = 0.3f, kRises = 0.8f; // seconds
    constexpr float kGlide = 0.3f;                 // the part of the way in one frame
    constexpr float kFarthest = 40;                // distance from its first place
    pane::Node& number = *target();
    // Stands until 0.3 s, then climbs evenly: half of rise_ at 0.7 s, all from 1.1 s. It stays out
    // of way_, or it would add up frame by frame.
    const Vec2 rise{0, rise_ * std::clamp((elapsed() - kStands) / kRises, 0.f, 1.f)};
    number.setPosition(place() + rise);
    const FightScene* fight = FightScene::around(&number);
    if (!fight) return;
    // Never so far that it seems to belong to a neighbour.
    const float most = kFarthest * number.scaleX();
    way_ = way_ + WayFromOtherNumbers(number) * kGlide;
    way_.x = std::clamp(way_.x, start_.x - most, start_.x + most);
    way_.y = std::clamp(way_.y, start_.y - most, start_.y + most);
    number.setPosition(place() + rise);
    const pane::Rect window = fight->get_Stage()->WindowOf(*number.parent());
    // It leaves the screen together with its figure.
    const float x = place().x;
    if (x > window.left() && x < window.right()) KeepWithin(number, window);
}

} // namespace Hollowmere
