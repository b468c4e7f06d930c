/*
 * Decides where a walker stops before a figure, whether it is near enough, and what happens on
 * arrival. Candidate places are tested against the ground and the other visible figures, from the
 * most to the least wanted. Vertical coordinates grow upwards, so a smaller y is nearer to the
 * viewer. The action that ends a walk holds its character weakly and checks again that the meeting
 * is still wanted.
 */
#include "Classes/unit/interaction.h"

#include "Classes/application/lead_hero.h"
#include "Classes/application/world.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/map/walk_tile.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace Hollowmere {

namespace {

constexpr float kBelow = 50; // the walker stops nearer to the viewer

bool canStandAt(pane::Vec2 place, const QVUnit& unit) {
    const Layer* ground = unit.get_Scene() ? unit.get_Scene()->get_Layer(MapLayer_Ground) : nullptr;
    const auto grid = ground ? ground->get_Navigate() : nullptr;
    if (!grid) return false;
    const auto here = grid->Pick(ground->LayerToTile(place));
    // PickOpen may answer with another cell; only when it returns the same one is the place itself
    // open.
    return grid->PickOpen(here).cell == here.cell;
}

/** Whether one of two figures at these places would cover the other. */
bool cover(pane::Vec2 one, pane::Vec2 other) {
    constexpr float kAcross = 80, kBehind = 60;
    return std::abs(one.x - other.x) < kAcross && std::abs(one.y - other.y) < kBehind;
}

// Needs a walker in a scene. Callers must test canStandAt first, which fails without one.
bool isTaken(pane::Vec2 place, const QVUnit& walker) {
    return std::ranges::any_of(walker.get_Scene()->get_Units(), [&](const auto& entry) {
        const ActionShape* figure = entry.second->GetActionShape();
        return entry.second.get() != &walker && figure && figure->get_Visible() &&
               cover(place, figure->get_Location());
    });
}

} // namespace

float WaitingDistance(const ActionShape& figure) {
    constexpr float kUsual = 66, kWidest = 148; // width of a body
    const float body = float(figure.get_BodyWidth()) * figure.get_Scale();
    // A body up to 66 wide keeps the usual 118 points, one of 100 gives 152, and from 148 on it
    // stays at 200.
    return kWaitsAside + std::clamp(body, kUsual, kWidest) - kUsual;
}

bool StandsBefore(const QVUnit& walker, const ActionShape& somebody) {
    constexpr float kNearEnough = 12; // the ground may not allow the exact place
    constexpr float kHidden = 35;     // to either side, behind somebody
    const ActionShape* figure = walker.GetActionShape();
    if (!figure) return false;
    const pane::Vec2 apart = figure->get_Location() - somebody.get_Location();
    if (apart.y > 0 && std::abs(apart.x) < kHidden) return false;
    // For a body of usual width the limit is hypot(118, 50) + 12, about 140 points.
    return apart.length() <= std::hypot(WaitingDistance(somebody), kBelow) + kNearEnough;
}

pane::Vec2 PlaceBefore(pane::Vec2 somebody, const QVUnit& walker, float apart) {
    constexpr float kSecondRow = 90, kAtLeast = 50, kBeside = 10, kAbove = 40, kStep = 15;
    constexpr float kFarthest = 230; // the server wants the hero to be nearer than 250 points
    // Drawn once, so all candidates below share the same shift of 0 to 9 points towards somebody.
    const float scatter = float(lrand48() % 10);
    const ActionShape* figure = walker.GetActionShape();
    // Without a figure the walker counts as coming from the right.
    const float side = figure && figure->get_Location().x < somebody.x ? -1 : 1;
    const auto at = [&](float towards, float aside, float below = kBelow) {
        return somebody + pane::Vec2{towards * (aside - scatter), -below};
    };
    const auto isFree = [&](pane::Vec2 place) {
        return canStandAt(place, walker) && !isTaken(place, walker);
    };
    // Both sides are tried at one height before the next height, and both heights before the
    // second row. The usual 118 gives a second row at 208, while 200 is cut to 230.
    for (const float away : {apart, std::min(apart + kSecondRow, kFarthest)})
        for (const float below : {kBelow, kBeside}) // a table may stand before somebody
            for (const float towards : {side, -side})
                if (const pane::Vec2 place = at(towards, away, below); isFree(place)) return place;
    for (const float towards : {side, -side}) // the ground may end before somebody
        if (const pane::Vec2 place = at(towards, apart, -kAbove); isFree(place)) return place;
    // The last resort ignores other figures and moves closer on the walker's own side until there
    // is ground: 118, 103, 88, 73, 58 and at last 43, where the search ends.
    float aside = apart;
    while (aside > kAtLeast && !canStandAt(at(side, aside), walker)) aside -= kStep;
    return at(side, aside);
}

bool PopulaceInteractionAction::init(const std::weak_ptr<QVPopulaceUnit>& unit) {
    unit_ = unit;
    return true;
}

void PopulaceInteractionAction::update(float) {
    // The lock keeps the character alive until the meeting has been handled, even if that removes
    // it from the map.
    const auto unit = unit_.lock();
    if (unit && GameWorld::shared()->StillMeets(*unit)) meet(unit);
}

// Derived actions can replace this step and keep the checks made in update.
void PopulaceInteractionAction::meet(const std::shared_ptr<QVPopulaceUnit>& unit) {
    unit->OnInteraction(unit);
}

} // namespace Hollowmere
