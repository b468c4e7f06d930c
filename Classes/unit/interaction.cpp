#include "Classes/unit/interaction.h"

#include "Classes/application/lead_hero.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/map/walk_tile.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"

#include <cstdlib>

namespace Hollowmere {

namespace {

bool canStandAt(pane::Vec2 place, const QVUnit& unit) {
    const Layer* ground = unit.get_Scene() ? unit.get_Scene()->get_Layer(MapLayer_Ground) : nullptr;
    const auto grid = ground ? ground->get_Navigate() : nullptr;
    if (!grid) return false;
    const auto here = grid->Pick(ground->LayerToTile(place));
    return grid->PickOpen(here).cell == here.cell;
}

} // namespace

pane::Vec2 PlaceBefore(pane::Vec2 somebody, const QVUnit& walker) {
    constexpr float kBodyWidth = 115, kAtLeast = 50, kBelow = 50, kStep = 15;
    const float scatter = float(lrand48() % 10);
    const ActionShape* figure = walker.GetActionShape();
    const float side = figure && figure->get_Location().x < somebody.x ? -1 : 1;
    const auto at = [&](float aside) {
        return somebody + pane::Vec2{side * (aside - scatter), -kBelow};
    };
    float aside = kBodyWidth;
    while (aside > kAtLeast && !canStandAt(at(aside), walker)) aside -= kStep;
    return at(aside);
}

bool PopulaceInteractionAction::init(const std::weak_ptr<QVPopulaceUnit>& unit) {
    unit_ = unit;
    return true;
}

void PopulaceInteractionAction::update(float) {
    if (const auto unit = unit_.lock()) unit->OnInteraction(unit);
}

} // namespace Hollowmere
