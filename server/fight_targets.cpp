/*
 * Chooses whom a fighter's blow or skill hits. A skill starts from the nearest opponent, may pass
 * to a friend or to another of the same side, and then gathers those whom its reach hits together;
 * a spreading skill adds opponents near them. The fallen stay in `all` and are skipped by their
 * life. The results refer to elements of `all`, so it must not grow or shrink while they are used.
 */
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

FormationRules::Place placeOf(const Actor* actor) {
    return FormationRules::PlaceOf(actor->fighter->slot);
}

/** Some skills pass over the nearest one for another of the same side. */
Actor& insteadOf(Actor& nearest, std::vector<Actor>& all, int32_t reach) {
    // `nearest` must be alive, so that the team has at least one member to choose.
    std::vector<Actor*> team;
    for (Actor& actor : all)
        if (actor.side == nearest.side && actor.life > 0) team.push_back(&actor);
    if (reach == SkillReach_Weakest) return **std::ranges::min_element(team, {}, &Actor::life);
    if (reach == SkillReach_Stoutest) return **std::ranges::max_element(team, {}, &Actor::life);
    const std::vector<Actor*> sought = FindSought(team, reach, placeOf);
    return sought.empty() || std::ranges::count(sought, &nearest) ? nearest : *sought.front();
}

} // namespace

Actor& nearestOpponent(std::vector<Actor>& all, const Actor& actor) {
    // Added to a leader's steps: a follower 5 steps away goes before a leader 2 steps away, who
    // counts 102.
    constexpr int kGuarded = 100; // steps
    const int row = placeOf(&actor).row;
    // Needs a living opponent; otherwise all keys are INT_MAX and the first element comes back.
    return *std::ranges::min_element(all, {}, [&actor, row](const Actor& other) {
        if (other.side == actor.side || other.life <= 0) return INT_MAX;
        return StepsTo(placeOf(&other), row) + (isLeader(*other.fighter) ? kGuarded : 0);
    });
}

std::vector<Actor*> targetsOfSkill(std::vector<Actor>& all, const Actor& actor) {
    Actor* first = &nearestOpponent(all, actor);
    // The first living friend replaces the opponent whatever it lacks; after that only a greater
    // loss wins, so the earliest of equals stays.
    if (actor.skill.record->Friendly)
        for (Actor& friendly : all)
            if (friendly.side == actor.side && friendly.life > 0 &&
                (first->side != actor.side || lacks(friendly) > lacks(*first)))
                first = &friendly;
    first = &insteadOf(*first, all, actor.skill.reach);
    std::vector<Actor*> targets{first};
    for (Actor& other : all)
        if (&other != first && other.side == first->side && other.life > 0 &&
            HitsTogether(actor.skill.reach, placeOf(first), placeOf(&other)))
            targets.push_back(&other);
    return targets;
}

std::vector<Actor*> besideTargets(std::vector<Actor>& all, const Actor& actor,
                                  const std::vector<Actor*>& targets) {
    std::vector<Actor*> beside;
    if (!actor.skill.spread) return beside;
    const auto isNear = [](const Actor& other, const Actor* target) {
        // A diagonal neighbour, 1.41 cells away, is near; one exactly two cells away is not.
        return std::hypot(other.home.x - target->home.x, other.home.y - target->home.y) < 2 * kGrid;
    };
    for (Actor& other : all)
        if (other.side != actor.side && other.life > 0 && !std::ranges::count(targets, &other) &&
            std::ranges::any_of(targets, [&](Actor* target) { return isNear(other, target); }))
            beside.push_back(&other);
    return beside;
}

} // namespace peers
