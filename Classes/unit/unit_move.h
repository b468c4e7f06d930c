#pragma once

#include "Classes/unit/Forward.h"
#include "engine/geometry.h"
#include "engine/motion.h"

#include <vector>

namespace Hollowmere {

/** Moves the figure of a unit: along a path around obstacles in the world, in a straight line in a
 *  fight. Each unit has one and updates it. */
class UnitMove {
public:
    /** Points a second for a figure of scale 1. */
    static constexpr int sn_Speed = 300;

    /** Walks to a point of the ground layer; then `onArrival` runs on the figure. If there is no
     *  way, the unit stays, the path is empty and `onArrival` is dropped. A unit on a blocked tile
     *  first steps to the nearest open tile. */
    void Init(pane::Vec2 target, pane::Finite* onArrival, QVUnit* unit, bool followCamera);
    /** Runs through the target at a constant speed until it is stopped or moved again, but at most
     *  70 % further. A duration of 0 leaves the unit where it is. */
    void Init(float targetX, float targetY, float duration, QVUnit* unit, bool followCamera);
    void update(float seconds);
    /** The figure keeps its action; `onArrival` is dropped. */
    void Stop();
    void StayOnTarget() { stayOnTarget_ = true; }
    /** Marks the end of the path on the ground, as the answer to a tap. */
    void ShowTarget() const;

    bool get_Moving() const { return next_ >= 0; }
    /** What happens at the end of the path; null when there is none. */
    pane::Finite* get_OnArrival() const { return get_Moving() ? onArrival_.get() : nullptr; }
    /** The first point is the start. */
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
    float duration_ = -1; // negative while following a path
    int next_ = -1;       // index of the next waypoint; -1: standing
    pane::Vec2 velocity_{1, 1};
    bool stayOnTarget_ = false;
    pane::Vec2 dustPoint_;
    float dustTime_ = -1;
    float dustScale_ = 1;
};

} // namespace Hollowmere
