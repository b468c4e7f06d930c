#include "Classes/UI/Dialog/main_screen/player_names.h"

#include "Classes/application/lead_hero.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"

#include <algorithm>
#include <tuple>
#include <vector>

namespace Hollowmere {

namespace {

/** The area of a name and of the guild above it. */
pane::Rect namePlate(const QVUnit& unit) {
    pane::Rect plate = unit.get_LabelBox();
    if (const pane::Node* guild = unit.get_HeadNode()->childByTag(QVUnit::kGuildLabel))
        plate.size.height += guild->contentSize().height;
    return plate;
}

bool coversFace(const SceneWithRole& map, const QVUnit& unit) {
    constexpr float kHalfFace = 30;
    const pane::Node* name = unit.get_HeadNode()->childByTag(QVUnit::kNameLabel);
    const float beside = kHalfFace + (name ? name->contentSize().width / 2 : 0);
    const pane::Vec2 place = unit.GetActionShape()->get_Location();
    const pane::Rect behind({place.x - beside, place.y - 30}, {2 * beside, 150});
    return std::ranges::any_of(map.get_Populace(), [&](const auto& entry) {
        const ActionShape* figure = entry.second->GetActionShape();
        return figure && figure->get_Visible() && behind.contains(figure->get_Location());
    });
}

} // namespace

void showNamesOfPlayers(const SceneWithRole& map) {
    std::vector<const QVUnit*> players;
    std::vector<pane::Rect> taken;
    for (const auto& [id, unit] : map.get_Units()) {
        const ActionShape* figure = unit->GetActionShape();
        if (!figure || !figure->get_Visible()) continue;
        if (map.get_Populace().contains(id))
            taken.push_back(namePlate(*unit));
        else
            players.push_back(unit.get());
    }
    // The hero comes first, then who stands in front.
    const auto hero = leadHero();
    std::ranges::sort(players, {}, [&](const QVUnit* unit) {
        return std::tuple(unit != hero.get(), unit->GetActionShape()->get_Location().y);
    });
    for (const QVUnit* unit : players) {
        const pane::Rect plate = namePlate(*unit);
        const bool isFree = std::ranges::none_of(
            taken, [&](const pane::Rect& other) { return !other.intersection(plate).empty(); });
        const bool isShown = isFree && !coversFace(map, *unit);
        unit->get_HeadNode()->setVisible(isShown);
        if (isShown) taken.push_back(plate);
    }
}

} // namespace Hollowmere
