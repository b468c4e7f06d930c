/*
 * Moves a unit's figure frame by frame in one of two modes that share the waypoints and next_. One
 * Init finds a way through the navigation grid, the other sets up a straight run at a fixed
 * velocity. Afterwards update chooses stepPath or stepFight by the sign of duration_. Stop ends
 * either mode by setting next_ to -1 and leaves the waypoints as they are.
 */
#include "Classes/unit/unit_move.h"

#include "Classes/application/config.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/walk_tile.h"
#include "Classes/unit/battle_unit.h"

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr float kDustInterval = 0.2f;
constexpr float kOvershoot = 0.7f; // fraction of the distance

float dot(Vec2 a, Vec2 b) {
    return a.x * b.x + a.y * b.y;
}

} // namespace

void UnitMove::Init(Vec2 target, pane::Finite* onArrival, QVUnit* unit, bool followCamera) {
    // Held before onArrival_ is cleared, because a caller may pass the very action that onArrival_
    // still owns.
    const pane::Own<pane::Finite> action = onArrival;
    Stop();
    onArrival_ = nullptr;
    waypoints_.clear();
    if (!unit || !unit->get_Scene() || !unit->GetActionShape()) return;
    const Layer& ground = *unit->get_Scene()->get_Layer(MapLayer_Ground);
    const auto grid = ground.get_Navigate();
    if (!grid) return;

    constexpr uint32_t kOpenEdges = 512, kPasses = 3;
    const Vec2 location = unit->GetActionShape()->get_Location();
    const NavigateMeth::Location here = grid->Pick(ground.LayerToTile(location));
    const NavigateMeth::Location start = grid->PickOpen(here);
    const NavigateMeth::Location goal = grid->Pick(ground.LayerToTile(target));
    if (grid->FindPath(start, goal, kOpenEdges) == NavigateMeth::kNoWay) return;
    if (grid->path().size() < 2) return;
    grid->BeautifyPath(kPasses);

    // A path from a blocked tile begins on the open tile found for it, so the figure's real
    // location becomes the first waypoint and the path follows behind it.
    if (start.cell != here.cell) waypoints_.push_back(location);
    const pane::Size tile = ground.get_WalkTile()->tileSize();
    // The grid lists the path from the goal back to the start, so it is read in reverse. Its
    // points count in tiles: (3, 2) with tiles of 64 by 32 becomes (192, 64).
    for (size_t i = grid->path().size(); i-- > 0;) {
        const Vec2 point = grid->path()[i].point;
        waypoints_.push_back({point.x * tile.width, point.y * tile.height});
    }
    unit_ = unit;
    onArrival_ = action;
    followCamera_ = followCamera;
    duration_ = -1;
    next_ = 1;
    unit->GetActionShape()->SetFlip(waypoints_[1].x < waypoints_[0].x);
    unit->GetActionShape()->set_ActName("跑", true, true);
}

void UnitMove::Init(float targetX, float targetY, float duration, QVUnit* unit, bool followCamera) {
    Stop();
    onArrival_ = nullptr;
    waypoints_.clear();
    if (!unit || !unit->get_Scene() || !unit->GetActionShape() || !(duration > 0)) return;
    const Vec2 location = unit->GetActionShape()->get_Location();
    const Vec2 target{targetX, targetY};
    unit_ = unit;
    waypoints_ = {location, target};
    next_ = 1;
    duration_ = duration;
    velocity_ = (target - location) * (1 / duration);
    followCamera_ = followCamera;
    // Cleared here, so StayOnTarget takes effect only when called after this Init.
    stayOnTarget_ = false;
    unit->GetActionShape()->SetFlip(target.x < location.x);
    unit->GetActionShape()->set_ActName("跑", true, false);
}

void UnitMove::Stop() {
    next_ = -1;
    dustTime_ = -1;
}

void UnitMove::ShowTarget() const {
    constexpr int kAboveTheGround = 0x100000;
    if (!get_Moving() || !unit_->get_Scene()) return;
    ShapeFunction::AddDelayRemoveShape(
        unit_->get_Scene()->get_EffectNode(),
        GameConfig::shared()->get_ConfigText("Scene/MoveTargetEffect"), waypoints_.back(),
        kAboveTheGround, 1, false);
}

void UnitMove::update(float seconds) {
    if (!get_Moving() || !unit_->get_Scene() || !unit_->GetActionShape()) return;
    if (duration_ < 0)
        stepPath(seconds);
    else
        stepFight(seconds);
}

void UnitMove::stepPath(float seconds) {
    ActionShape& figure = *unit_->GetActionShape();
    float step = figure.get_Scale() * sn_Speed * seconds;
    Vec2 from = figure.get_Location();
    Vec2 way;
    // One step may pass several waypoints. With a step of 15 points and 10 to the next waypoint,
    // the remaining 5 are spent on the section behind it. A section without length is skipped,
    // which also keeps the division from having a zero divisor.
    for (; next_ < int(waypoints_.size()); ++next_) {
        way = waypoints_[size_t(next_)] - from;
        const float distance = way.length();
        if (distance > 0 && step <= distance) {
            place(from + way * (step / distance), way);
            return;
        }
        step -= distance;
        from = waypoints_[size_t(next_)];
    }
    next_ = -1;
    place(from, way);
    figure.set_ActName("待机", true, true);
    // The callback may start the next movement, so it is cleared first.
    const auto arrival = std::exchange(onArrival_, nullptr);
    if (arrival && figure.get_Node()) figure.get_Node()->run(arrival);
}

void UnitMove::place(Vec2 location, Vec2 way) {
    ActionShape& figure = *unit_->GetActionShape();
    figure.set_Location(location);
    if (way.x != 0) figure.SetFlip(way.x < 0);
    Scene& scene = *unit_->get_Scene();
    if (!followCamera_ || !scene.get_Camera()) return;
    scene.get_Camera()->LookAt(location, figure.GetHitY());
    scene.UpdateCamera();
}

void UnitMove::stepFight(float seconds) {
    ActionShape& figure = *unit_->GetActionShape();
    const Vec2 target = waypoints_[1], way = target - waypoints_[0];
    // The dot product is positive once the figure has passed the target, seen along the way. It
    // then stands there, but next_ stays at 1, so get_Moving still answers true until Stop or
    // another Init.
    if (stayOnTarget_ && dot(figure.get_Location() - target, way) > 0) {
        figure.set_ActName("战斗待机", true, false);
        return;
    }
    const Vec2 step = velocity_ * seconds;
    Vec2 location = figure.get_Location() + step;
    // For a run from 0 to 100, a location of 180 gives 80 * 100 = 8000, more than 0.7 * 10000 =
    // 7000, and is set back to 170.
    if (dot(location - target, way) > kOvershoot * dot(way, way))
        location = target + way * kOvershoot;
    const float scale = QVBattleUnit::ScaleAt(location.y);
    figure.set_Scale(scale);
    figure.set_Location(location);
    if (followCamera_) unit_->get_Scene()->FollowFighter(step);
    raiseDust(seconds, location, scale);
}

void UnitMove::raiseDust(float seconds, Vec2 location, float scale) {
    const auto begin = [&] {
        dustTime_ = 0;
        dustPoint_ = location;
        dustScale_ = scale;
    };
    if (dustTime_ < 0) begin();
    dustTime_ += seconds;
    if (dustTime_ <= kDustInterval) return;
    ShapeFunction::AddDelayRemoveShape(
        unit_->get_Scene()->get_EffectNode(),
        GameConfig::shared()->get_ConfigText("fightscene/DustEffect"), dustPoint_, 0, dustScale_,
        location.x < dustPoint_.x);
    begin();
}

} // namespace Hollowmere
