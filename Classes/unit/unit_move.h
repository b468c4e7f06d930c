#pragma once

#include "Classes/unit/Forward.h"
#include "engine/geometry.h"
#include "engine/motion.h"

#include <vector>

namespace Hollowmere {

/** Carries the figure of a unit over the ground: along a path around walls in the world, in a
 *  straight line in a fight. Every unit has one; it is stepped with the unit. */
class UnitMove {
public:
    /** Points a second of a figure of scale 1. */
    static constexpr int sn_Speed = 300;

    /** Walks to a point of the ground layer. `onArrival` then runs on the figure. Without a way the
     *  unit stays, the path is empty and `onArrival` is dropped. Who stands where nobody can walk
     *  first steps on the nearest open tile. */
    void Init(pane::Vec2 target, pane::Finite* onArrival, QVUnit* unit, bool followCamera);
    /** Runs through the target at a constant speed until it is stopped or moved again; at most 70 %
     *  of the way further. A duration of 0 leaves the unit where it is. */
    void Init(float targetX, float targetY, float duration, QVUnit* unit, bool followCamera);
    void update(float seconds);
    /** The figure keeps its act; what was to happen on arrival does not. */
    void Stop();
    void StayOnTarget() { stayOnTarget_ = true; }

    bool get_Moving() const { return next_ >= 0; }
    /** The first is the start. */
    const std::vector<pane::Vec2>& get_Path() const { return waypoints_; }

private:
    void stepPath(float seconds);
    void place(pane::Vec2 location, pane::Vec2 way);
    void stepFight(float seconds);
    void raiseDust(float seconds, pane::Vec2 location, float scale);

    std::vector<pane::Vec2> waypoints_;
    pane::Own<pane::Finite> onArrival_;
    QVUnit* unit_ = nullptr;
    bool followCamera_ = false;
    float duration_ = -1; // negative on a path
    int next_ = -1;       // waypoint; -1 stands
    pane::Vec2 velocity_{1, 1};
    bool stayOnTarget_ = false;
    pane::Vec2 dustPoint_;
    float dustTime_ = -1;
    float dustScale_ = 1;
};

} // namespace Hollowmere
