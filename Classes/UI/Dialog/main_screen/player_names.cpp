#include "Classes/UI/Dialog/main_screen/player_names.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/world_boss/boss_on_map.h"
#include "Classes/application/lead_hero.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace Hollowmere {

namespace {

/** The parts of a label on the screen, and the mark of a quest above it. */
using Plates = std::vector<pane::Rect>;

Plates platesOf(const QVUnit& unit) {
    constexpr float kGap = 3; // closer names read as one
    const pane::Node& head = *unit.get_HeadNode();
    const pane::Affine world = head.worldTransform();
    Plates plates;
    for (const pane::Node* part : head.children()) {
        if (!part->visible() || part->contentSize().width == 0 || part->tag() == QVUnit::kNameShade)
            continue;
        const pane::Rect box = world.apply(part->boundingBox());
        plates.emplace_back(box.left() - kGap, box.bottom(), box.size.width + 2 * kGap,
                            box.size.height);
    }
    return plates;
}

bool meet(const Plates& one, const Plates& other) {
    return std::ranges::any_of(one, [&](const pane::Rect& plate) {
        return std::ranges::any_of(
            other, [&](const pane::Rect& next) { return !plate.intersection(next).empty(); });
    });
}

/** How far the plates must rise to be above all of the others that they meet. */
float riseAbove(const Plates& plates, const std::vector<Plates>& others) {
    float rise = 0;
    for (const Plates& other : others)
        for (const pane::Rect& next : other)
            for (const pane::Rect& plate : plates)
                if (!plate.intersection(next).empty())
                    rise = std::max(rise, next.top() - plate.bottom());
    return rise;
}

void move(Plates& plates, float up) {
    for (pane::Rect& plate : plates) plate.origin.y += up;
}

/** The face of a character, below its label. */
Plates faceOf(const QVUnit& unit) {
    static const pane::Rect kFace{-30, -52, 60, 48};
    return {unit.get_HeadNode()->worldTransform().apply(kFace)};
}

/** Shows or hides the guild and the badges around a name. */
void showMarks(const QVUnit& unit, bool shown) {
    for (const int tag : {QVUnit::kGuildLabel, QVUnit::kVipIcon, QVUnit::kTopVipIcon})
        SetShown(unit.get_HeadNode()->childByTag(tag), shown);
}

/** The hero's label rises a little above other names, marks and faces. Further up it would not read
 *  as his: then nothing changes, and the result is empty. */
Plates liftLabel(QVUnit& hero, const std::vector<Plates>& others) {
    constexpr int kMostSteps = 4;                               // in a dense crowd
    constexpr float kHighest = 36;                              // more than one line
    const float unit = hero.get_HeadNode()->worldTransform().d; // on the screen
    Plates plates = platesOf(hero);
    move(plates, -hero.get_LabelLift() * unit);
    float way = 0;
    for (int step = 0; step < kMostSteps; ++step) {
        const float rise = riseAbove(plates, others);
        move(plates, rise);
        way += rise;
    }
    if (way > kHighest * unit) return {};
    if (unit > 0) hero.set_LabelLift(way / unit);
    return plates;
}

/** Without room for the whole label, the name stands alone. Without room for that, it is hidden. */
Plates placeOwnName(QVUnit& hero, const std::vector<Plates>& others) {
    for (const bool hasMarks : {true, false}) {
        showMarks(hero, hasMarks);
        const Plates plates = liftLabel(hero, others);
        hero.get_HeadNode()->setVisible(!plates.empty());
        if (!plates.empty()) return plates;
    }
    return {};
}

/** Nobody beside the hero hides his face. From further behind, he looks over their heads; in front
 *  of them, he would stand on these. */
void keepInFront(ActionShape& hero, const SceneWithRole& map) {
    constexpr float kAside = 60, kBefore = 24;
    int bias = 0;
    for (const auto& [id, unit] : map.get_Units()) {
        const ActionShape* figure = unit->GetActionShape();
        if (!figure || !figure->get_Visible() || figure == &hero) continue;
        const pane::Vec2 way = hero.get_Location() - figure->get_Location();
        if (std::abs(way.x) < kAside && way.y >= 0 && way.y < kBefore)
            bias = std::max(bias, int(way.y) + 1);
    }
    hero.set_ZBias(bias);
}

/** No name covers a character, also when the player stands beside it. Among players, only those who
 *  stand in front of others lose their names. */
bool coversFace(const SceneWithRole& map, const QVUnit& unit) {
    constexpr float kHalfFace = 30, kInFront = 30, kHighest = 120;
    const pane::Node* name = unit.get_HeadNode()->childByTag(QVUnit::kNameLabel);
    const float beside = kHalfFace + (name ? name->contentSize().width / 2 : 0);
    const pane::Vec2 place = unit.GetActionShape()->get_Location();
    return std::ranges::any_of(map.get_Units(), [&](const auto& entry) {
        const ActionShape* figure = entry.second->GetActionShape();
        if (!figure || !figure->get_Visible()) return false;
        const float from = map.get_Populace().contains(entry.first) ? -kInFront : kInFront;
        const pane::Rect behind({place.x - beside, place.y + from}, {2 * beside, kHighest - from});
        return behind.contains(figure->get_Location());
    });
}

} // namespace

void showNamesOfPlayers(const SceneWithRole& map) {
    const auto hero = leadHero();
    std::vector<const QVUnit*> players; // the others
    std::vector<Plates> taken;
    for (const auto& [id, unit] : map.get_Units()) {
        const ActionShape* figure = unit->GetActionShape();
        if (!figure || !figure->get_Visible() || unit == hero) continue;
        if (map.get_Populace().contains(id)) {
            taken.push_back(platesOf(*unit));
            taken.push_back(faceOf(*unit));
        } else {
            players.push_back(unit.get());
        }
    }
    if (hero && hero->GetActionShape() && hero->GetActionShape()->get_Visible()) {
        taken.push_back(placeOwnName(*hero, taken));
        keepInFront(*hero->GetActionShape(), map);
    }
    // Who stands in front comes first.
    std::ranges::sort(players, {},
                      [](const QVUnit* unit) { return unit->GetActionShape()->get_Location().y; });
    const bool isCrowded = BossOnMap() != nullptr; // no room for guilds and ranks
    for (const QVUnit* unit : players) {
        if (isCrowded) showMarks(*unit, false);
        const Plates plates = platesOf(*unit);
        const bool isShown =
            !coversFace(map, *unit) &&
            std::ranges::none_of(taken, [&](const Plates& other) { return meet(plates, other); });
        unit->get_HeadNode()->setVisible(isShown);
        if (isShown) taken.push_back(plates);
    }
}

std::vector<pane::Node*> namesBehind(const std::vector<pane::Rect>& areas,
                                     const SceneWithRole& map) {
    std::vector<pane::Node*> names;
    if (areas.empty()) return names; // in most frames
    for (const auto& [id, unit] : map.get_Units())
        if (unit->get_HeadNode() && meet(platesOf(*unit), areas))
            names.push_back(unit->get_HeadNode());
    return names;
}

} // namespace Hollowmere
