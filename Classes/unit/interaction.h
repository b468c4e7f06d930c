#pragma once

#include "Classes/map/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/geometry.h"
#include "engine/motion.h"

#include <memory>

namespace Hollowmere {

/** Where the hero waits beside an ordinary figure, in points from its feet: both names can be read.
 *  The maps have ground there. */
constexpr float kWaitsAside = 118, kWaitsBelow = 8;

/** How far aside somebody waits before this figure: further if it is wide. */
float WaitingDistance(const ActionShape& figure);
/** Whether the walker is near enough to talk to this figure, or to fight with it. */
bool StandsBefore(const QVUnit& walker, const ActionShape& somebody);

/** A point in front of a character, with some variation. It lies on the side from which the walker
 *  comes, or on the other one if somebody stands there, and that far apart if the ground allows it,
 *  so that everybody stays in view. */
pane::Vec2 PlaceBefore(pane::Vec2 somebody, const QVUnit& walker, float apart = kWaitsAside);

/** Talks to a character if it still exists, and the player has opened nothing else meanwhile. Runs
 *  when the hero has reached it. */
class PopulaceInteractionAction : public pane::Instant {
public:
    static PopulaceInteractionAction* create(const std::weak_ptr<QVPopulaceUnit>& unit) {
        return pane::pooled<PopulaceInteractionAction>(unit);
    }
    bool init(const std::weak_ptr<QVPopulaceUnit>& unit);
    void update(float) final;
    std::shared_ptr<QVPopulaceUnit> get_Unit() const { return unit_.lock(); }

protected:
    virtual void meet(const std::shared_ptr<QVPopulaceUnit>& unit);

private:
    std::weak_ptr<QVPopulaceUnit> unit_;
};

} // namespace Hollowmere
