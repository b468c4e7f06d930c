/*
 * Checks whether a hero may use a unit or a function that a request names. reach finds the unit on
 * its map and lets objectionTo test place, visibility and guards in turn; the first objection goes
 * back to the player in place of the unit. offer and isOffered then compare the hero with a
 * function's own conditions. Nothing here changes the hero, and quests and battles are looked up
 * in the world's Missions and Dungeons.
 */
#include "server/reach.h"

#include "Classes/att/item_rules.h"
#include "Classes/att/populace_function_effector.h"
#include "Classes/rules/map_rules.h"
#include "server/features/dungeons.h"
#include "server/features/missions.h"

using namespace Hollowmere;
using pyx_singlebyte::XmlNode;

namespace peers {

namespace {

/** Larger than the usual distance, because a counter or a fence may keep the hero away. */
constexpr int64_t kNear = 250;
constexpr const char* kWorldMap = "bigmap.scene";

bool standsNear(const Hero& hero, const PlacedUnit& unit) {
    const int64_t x = unit.x - hero.x, y = unit.y - hero.y;
    // Compares squares, which needs no root: 150 by 200 gives 62500, exactly the limit, and is
    // still near.
    return x * x + y * y <= kNear * kNear;
}

bool isHidden(World& world, const Hero& hero, const PlacedUnit& unit) {
    const auto mission = uint32_t(unit.number("DependMission"));
    Missions& missions = world.get<Missions>();
    // A DependMission of 0 means that the unit depends on no quest and is not hidden.
    return mission && IsHiddenByMission(unit.number("HideClassify"), missions.knows(hero, mission),
                                        missions.isCompleted(hero, mission));
}

bool isGuarded(World& world, const Hero& hero, const std::string& scene, const PlacedUnit& unit) {
    const XString guards = unit.shape->FindAttribValue("DependBattle");
    std::vector<XString> numbers;
    _SplitString(numbers, guards, ';', true);
    // With "12;15" the unit stays guarded until the hero has won both battles. Entries that give 0
    // are ignored, and an empty list guards nothing.
    return std::any_of(numbers.begin(), numbers.end(), [&](const XString& number) {
        const auto battle = uint32_t(strtoul(number, nullptr, 0));
        return battle && !world.get<Dungeons>().isWon(hero, scene, battle);
    });
}

std::string objectionTo(World& world, const Hero& hero, const std::string& scene,
                        const PlacedUnit& unit, Distance needed) {
    // Distance matters only on the hero's own map, and only for Distance::Beside. Any other map
    // must be the world map or open to the hero, whatever distance was asked for.
    if (scene == hero.scene) {
        if (needed == Distance::Beside && !standsNear(hero, unit)) return "离得太远了";
    } else if (scene != kWorldMap && !world.get<Dungeons>().isOpen(hero, scene)) {
        return "这里还没有开放";
    }
    if (isHidden(world, hero, unit)) return "这里没有人";
    return isGuarded(world, hero, scene, unit) ? "请先击败前面的怪" : "";
}

bool meetsConditions(World& world, const Hero& hero, const PopulaceFunctionEffector& function) {
    // All conditions must hold together. An R_Mission of 0 asks for no quest.
    return hero.level() >= function.R_Level && hero.vipLevel() >= function.R_VIP &&
           AllowsProfession(int32_t(function.R_Prof), hero.profession) &&
           (!function.R_Mission || world.get<Missions>().knows(hero, function.R_Mission));
}

} // namespace

Reached reach(World& world, const Hero& hero, const std::string& scene, uint32_t unitId,
              Distance needed) {
    const MapFile* map = world.findMap(scene);
    // An unknown map and an unknown unit lead to the same objection, so the hero's state is tested
    // only for a unit that exists.
    const PlacedUnit* unit = map ? map->find(unitId) : nullptr;
    const std::string objection =
        unit ? objectionTo(world, hero, scene, *unit, needed) : std::string("这里没有人");
    // The unit is handed out only without an objection, so a caller that tests the result can't
    // use a forbidden one.
    return objection.empty() ? Reached{unit, {}} : Reached{nullptr, objection};
}

REF<PopulaceFunctionEffector> makeFunction(XmlNode& element) {
    const auto function = PopulaceFunctionEffector::CreateEffector(
        strtoull(element.FindAttribValue("ID").c_str(), nullptr, 0));
    // An ID for which no effector is created leaves the result empty, and offer passes that on as
    // not available.
    if (function) function->SerializeXml(element, 1);
    return function;
}

REF<PopulaceFunctionEffector> offer(World& world, const Hero& hero, const REF<XmlNode>& element) {
    const auto function = element ? makeFunction(*element) : nullptr;
    return function && meetsConditions(world, hero, *function) ? function : nullptr;
}

bool isOffered(World& world, const Hero& hero, uint64_t classId) {
    // Searches the records of all characters, wherever they stand, so neither distance nor
    // visibility plays a part. One suitable function is enough.
    for (const auto& character : theAtt.List<PopulaceAttribute>().Records())
        for (const auto& function : character->Effectors)
            if (function->ClassID == classId && meetsConditions(world, hero, *function))
                return true;
    return false;
}

} // namespace peers
