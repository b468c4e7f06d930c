/*
 * Decides whether a function of the main screen is open to a hero. The feature becomes an index
 * into theAtt.MainBtnOpenRules, and IsOpenedBy judges the rule found there by asking Progress,
 * which takes its answers from the hero and the world's Missions and Home.
 */
#include "server/opening.h"

#include "Classes/att/attribute_content.h"
#include "Classes/rules/opening_rules.h"
#include "server/features/home.h"
#include "server/features/missions.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Answers the questions of IsOpenedBy as the client's hero does. */
struct Progress {
    int32_t get_Level() const { return hero.level(); }
    bool IsMissionCompleted(uint32_t id) const {
        return world.get<Missions>().isCompleted(hero, id);
    }
    bool HoldsMission(uint32_t id) const { return world.get<Missions>().isAccepted(hero, id); }
    bool HasHomeFunction(int function) const {
        return world.get<Home>().of(hero).GetHomeFuncData(HomeFuncClassify(function)) != 0;
    }

    World& world;
    const Hero& hero;
};

} // namespace

bool isOpenTo(World& world, const Hero& hero, Hollowmere::Feature feature) {
    const size_t function = functionOf(feature);
    const auto& rules = theAtt.MainBtnOpenRules;
    // A feature whose index lies past the end of the table has no rule and counts as open. The
    // size is tested first, so rules[] is not read out of range.
    return function >= rules.size() || IsOpenedBy(rules[function], Progress{world, hero});
}

bool testOpen(World& world, const Hero& hero, Hollowmere::Feature feature) {
    const bool open = isOpenTo(world, hero, feature);
    if (!open) hero.refuse("这里还没有开放");
    return open;
}

} // namespace peers
