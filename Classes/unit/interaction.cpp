#include "Classes/unit/interaction.h"

#include "Classes/application/lead_hero.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"

#include <cstdlib>

namespace Hollowmere {

pane::Vec2 PlaceBefore(pane::Vec2 somebody) {
    constexpr float kAside = 50;
    const float scatter = float(lrand48() % 10);
    const auto hero = leadHero();
    const ActionShape* figure = hero ? hero->GetActionShape() : nullptr;
    const bool fromLeft = figure && figure->get_Location().x < somebody.x;
    return {somebody.x + (fromLeft ? scatter - kAside : kAside - 1 - scatter), somebody.y - kAside};
}

bool PopulaceInteractionAction::init(const std::weak_ptr<QVPopulaceUnit>& unit) {
    unit_ = unit;
    return true;
}

void PopulaceInteractionAction::update(float) {
    if (const auto unit = unit_.lock()) unit->OnInteraction(unit);
}

} // namespace Hollowmere
