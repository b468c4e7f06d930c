#pragma once

#include "Classes/unit/Forward.h"
#include "engine/geometry.h"
#include "engine/motion.h"

#include <memory>

namespace Hollowmere {

/** Where to stand before somebody: not always at the same spot. */
pane::Vec2 PlaceBefore(pane::Vec2 somebody);

/** Talks to somebody, if he is still there: what a hero does who has walked up to him. */
class PopulaceInteractionAction : public pane::Instant {
public:
    static PopulaceInteractionAction* create(const std::weak_ptr<QVPopulaceUnit>& unit) {
        return pane::pooled<PopulaceInteractionAction>(unit);
    }
    bool init(const std::weak_ptr<QVPopulaceUnit>& unit);
    void update(float) override;

private:
    std::weak_ptr<QVPopulaceUnit> unit_;
};

} // namespace Hollowmere
