#include "Classes/unit/interaction.h"

#include "Classes/unit/populace_unit.h"

#include <cstdlib>

namespace Hollowmere {

pane::Vec2 PlaceBefore(pane::Vec2 somebody) {
    constexpr int kScatter = 100;
    return {somebody.x + float(lrand48() % kScatter - kScatter / 2), somebody.y - kScatter / 2};
}

bool PopulaceInteractionAction::init(const std::weak_ptr<QVPopulaceUnit>& unit) {
    unit_ = unit;
    return true;
}

void PopulaceInteractionAction::update(float) {
    if (const auto unit = unit_.lock()) unit->OnInteraction(unit);
}

} // namespace Hollowmere
