#include "server/fight_targets.h"

#include "Classes/att/skill_attribute.h"
#include "Classes/rules/formations_rules.h"
#include "Classes/rules/skill_reach.h"

#include <algorithm>
#include <climits>
#include <cmath>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr int kGrid = FormationRules::kGrid;

int lacks(const Actor& actor) {
    return actor.maximumLife - actor.life;
}

/** Some skills pass over the nearest one for another of the same side. */
Actor& insteadOf(std::vector<Actor>& all, const Actor& nearest, int32_t reach) {
    return *std::ranges::min_element(all, {}, [&](const Actor& other) {
        const auto [column, row] = FormationRules::PlaceOf(other.fighter->slot);
        if (other.side != nearest.side || other.life <= 0) return INT_MAX;
        switch (reach) {
        case SkillReach_Weakest:
            return other.life;
        case SkillReach_Stoutest:
            return -other.life;
        case SkillReach_Abreast:
            return 2 * column + (&other == &nearest ? 0 : 1);
        case SkillReach_Rear:
            return -column;
        case SkillReach_Middle:
            return row == 1 ? 0 : 1;
        default:
            return &other == &nearest ? 0 : 1;
        }
    });
}

bool reaches(int32_t reach, Actor::Point first, Actor::Point other) {
    switch (reach) {
    case SkillReach_All:
        return true;
    case SkillReach_Line:
    case SkillReach_Middle:
        return other.y == first.y;
    case SkillReach_Abreast:
    case SkillReach_Rear:
        return other.x == first.x;
    default:
        return false;
    }
}

} // namespace

Actor& nearestOpponent(std::vector<Actor>& all, const Actor& actor) {
    constexpr int kGuarded = 100 * kGrid;
    return *std::ranges::min_element(all, {}, [&actor](const Actor& other) {
        if (other.side == actor.side || other.life <= 0) return INT_MAX;
        return std::abs(other.home.x - actor.home.x) + 2 * std::abs(other.home.y - actor.home.y) +
               (isLeader(*other.fighter) ? kGuarded : 0);
    });
}

std::vector<Actor*> targetsOfSkill(std::vector<Actor>& all, const Actor& actor) {
    Actor* first = &nearestOpponent(all, actor);
    if (actor.skill.record->Friendly)
        for (Actor& friendly : all)
            if (friendly.side == actor.side && friendly.life > 0 &&
                (first->side != actor.side || lacks(friendly) > lacks(*first)))
                first = &friendly;
    first = &insteadOf(all, *first, actor.skill.reach);
    std::vector<Actor*> targets{first};
    for (Actor& other : all)
        if (&other != first && other.side == first->side && other.life > 0 &&
            reaches(actor.skill.reach, first->home, other.home))
            targets.push_back(&other);
    return targets;
}

std::vector<Actor*> besideTargets(std::vector<Actor>& all, const Actor& actor,
                                  const std::vector<Actor*>& targets) {
    std::vector<Actor*> beside;
    if (!actor.skill.spread) return beside;
    const auto isNear = [](const Actor& other, const Actor* target) {
        return std::hypot(other.home.x - target->home.x, other.home.y - target->home.y) < 2 * kGrid;
    };
    for (Actor& other : all)
        if (other.side != actor.side && other.life > 0 && !std::ranges::count(targets, &other) &&
            std::ranges::any_of(targets, [&](Actor* target) { return isNear(other, target); }))
            beside.push_back(&other);
    return beside;
}

} // namespace peers
