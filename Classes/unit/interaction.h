#pragma once

#include "Classes/unit/Forward.h"
#include "engine/geometry.h"
#include "engine/motion.h"

#include <memory>

namespace Hollowmere {

/** A point in front of a character, with some variation. It lies on the side from which the walker
 *  comes, or on the other one if somebody stands there, and a body's width away if the ground
 *  allows it, so that everybody stays in view. */
pane::Vec2 PlaceBefore(pane::Vec2 somebody, const QVUnit& walker);

/** Talks to a character if it still exists. Runs when the hero has reached it. */
class PopulaceInteractionAction : public pane::Instant {
public:
    static PopulaceInteractionAction* create(const std::weak_ptr<QVPopulaceUnit>& unit) {
        return pane::pooled<PopulaceInteractionAction>(unit);
    }
    bool init(const std::weak_ptr<QVPopulaceUnit>& unit);
    void update(float) override;
    std::shared_ptr<QVPopulaceUnit> get_Unit() const { return unit_.lock(); }

private:
    std::weak_ptr<QVPopulaceUnit> unit_;
};

} // namespace Hollowmere
