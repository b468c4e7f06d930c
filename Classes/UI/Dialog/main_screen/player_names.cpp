#include "Classes/UI/Dialog/main_screen/player_names.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/world_boss/boss_on_map.h"
#include "Classes/application/lead_hero.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"

#include <algorithm>
#include <array>
#include <tuple>
#include <vector>

namespace Hollowmere {

namespace {

constexpr std::array kParts{QVUnit::kNameLabel, QVUnit::kGuildLabel, QVUnit::kVipIcon,
                            QVUnit::kTopVipIcon};
/** The parts of a label on the screen; empty where there is none. */
using Plates = std::array<pane::Rect, kParts.size()>;

Plates platesOf(const QVUnit& unit) {
    constexpr float kGap = 3; // closer names read as one
    const pane::Node& head = *unit.get_HeadNode();
    const pane::Affine world = head.worldTransform();
    Plates plates;
    for (size_t i = 0; i < kParts.size(); ++i) {
        const pane::Node* part = head.childByTag(kParts[i]);
        if (!part || !part->visible() || part->contentSize().width == 0) continue;
        const pane::Rect box = world.apply(part->boundingBox());
        plates[i] = {box.left() - kGap, box.bottom(), box.size.width + 2 * kGap, box.size.height};
    }
    return plates;
}

bool meet(const Plates& one, const Plates& other) {
    return std::ranges::any_of(one, [&](const pane::Rect& plate) {
        return std::ranges::any_of(
            other, [&](const pane::Rect& next) { return !plate.intersection(next).empty(); });
    });
}

/** No name covers a character, also when the player stands beside it. Among players, only those who
 *  stand in front of others lose their names, and never the hero. */
bool coversFace(const SceneWithRole& map, const QVUnit& unit, bool isHero) {
    constexpr float kHalfFace = 30, kInFront = 30, kHighest = 120;
    const pane::Node* name = unit.get_HeadNode()->childByTag(QVUnit::kNameLabel);
    const float beside = kHalfFace + (name ? name->contentSize().width / 2 : 0);
    const pane::Vec2 place = unit.GetActionShape()->get_Location();
    return std::ranges::any_of(map.get_Units(), [&](const auto& entry) {
        const ActionShape* figure = entry.second->GetActionShape();
        const bool isPlayer = !map.get_Populace().contains(entry.first);
        if (!figure || !figure->get_Visible() || (isHero && isPlayer)) return false;
        const float from = isPlayer ? kInFront : -kInFront;
        const pane::Rect behind({place.x - beside, place.y + from}, {2 * beside, kHighest - from});
        return behind.contains(figure->get_Location());
    });
}

/** Around a boss it is too crowded for guilds and ranks. */
void showOnlyName(const QVUnit& unit) {
    for (const int tag : kParts)
        if (tag != QVUnit::kNameLabel) SetShown(unit.get_HeadNode()->childByTag(tag), false);
}

} // namespace

void showNamesOfPlayers(const SceneWithRole& map) {
    std::vector<const QVUnit*> players;
    std::vector<Plates> taken;
    for (const auto& [id, unit] : map.get_Units()) {
        const ActionShape* figure = unit->GetActionShape();
        if (!figure || !figure->get_Visible()) continue;
        if (map.get_Populace().contains(id))
            taken.push_back(platesOf(*unit));
        else
            players.push_back(unit.get());
    }
    // The hero comes first, then who stands in front.
    const auto hero = leadHero();
    std::ranges::sort(players, {}, [&](const QVUnit* unit) {
        return std::tuple(unit != hero.get(), unit->GetActionShape()->get_Location().y);
    });
    const bool isCrowded = BossOnMap() != nullptr;
    for (const QVUnit* unit : players) {
        const bool isHero = unit == hero.get();
        if (isCrowded && !isHero) showOnlyName(*unit);
        const Plates plates = platesOf(*unit);
        const bool isShown =
            !coversFace(map, *unit, isHero) &&
            std::ranges::none_of(taken, [&](const Plates& other) { return meet(plates, other); });
        unit->get_HeadNode()->setVisible(isShown);
        if (isShown) taken.push_back(plates);
    }
}

} // namespace Hollowmere
