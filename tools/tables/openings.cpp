/*
 * Works out from the loaded tables at which hero level things become available. The constructor
 * spreads levels from the first hero's scene over the towns, and then derives the levels of goods
 * from shops and monsters; the other methods combine these maps with the tables. The maps aren't
 * updated later, so the tables must be complete before an Openings is made. kNever acts as
 * infinity: min prefers any real level to it, and max keeps it when one condition can't be met.
 */
#include "tools/tables/openings.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/rules/features.h"
#include "Classes/rules/home_buildings.h"
#include "framework/path.h"

#include <algorithm>

using namespace Hollowmere;

namespace {

std::string SceneOf(const pyx_singlebyte::XString& path) {
    return _pyxFileGetNameA(path).c_str();
}

const ZoneAttribute* ZoneOf(const _GUID& monster) {
    const auto* record = theAtt.Find<PopulaceAttribute>(monster);
    // The zones form the outer loop, so among several matches the first zone in the table wins,
    // not the first place of the monster. Elite zones never match, and an unknown monster has no
    // places and gives null.
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records())
        for (const PopulaceNavigate& place :
             record ? record->Navigate : std::vector<PopulaceNavigate>())
            if (!zone->Elite && SceneOf(zone->Scene) == SceneOf(place.Scene)) return zone.get();
    return nullptr;
}

/** The lowest level of a building that offers the function; 0 when none does. */
int BuildingLevel(const QVHomeMainFuncUnit& building, int function) {
    // Levels are tried upwards from 1, so the first hit is the lowest. The number of levels comes
    // from the table of the home's upgrades.
    for (int level = 1; level <= int(theAtt.HomeUpLevCoin.size()); ++level)
        if (building.GetChildFuncData(function, unsigned(level))) return level;
    return 0;
}

} // namespace

Openings::Openings() {
    const auto& heroes = theAtt.List<HeroAttribute>().Records();
    if (!heroes.empty()) towns_[SceneOf(heroes.front()->Scene)] = 1;
    // Follows the ways between towns, including those on the world map.
    for (bool changed = true; std::exchange(changed, false);)
        for (const auto& person : theAtt.List<PopulaceAttribute>().Records())
            for (const auto& function : person->Effectors) {
                const auto* way = dynamic_cast<PopulaceFunction_SwitchScene_Effector*>(&*function);
                // Someone without a place counts as reachable from level 1. For the others kNever
                // means that no town of theirs has been reached yet; a later pass tries them
                // again.
                const int here = person->Navigate.empty() ? 1 : OfPerson(person->Guid);
                if (!way || here == kNever) continue;
                int& there = towns_.try_emplace(SceneOf(way->Scene), kNever).first->second;
                // Both conditions have to hold: from a town that opens at 20, a way with level 15
                // leads on at 20. If another way arrives at 12, the town drops to 12 and a further
                // pass carries this on. Levels only fall, so the passes come to an end.
                const int level = std::max(here, int(way->R_Level));
                if (level < there) there = level, changed = true;
            }
    const auto found = [&](const _GUID& item, int level) {
        int& first = goods_.try_emplace(item, kNever).first->second;
        first = std::min(first, level);
    };
    // OfPerson reads towns_, so this has to wait until the towns no longer change.
    for (const auto& person : theAtt.List<PopulaceAttribute>().Records())
        for (const auto& function : person->Effectors)
            if (const auto* shop = dynamic_cast<PopulaceFunction_Shop_Effector*>(&*function))
                for (const ItemSaleAttribute& sale : shop->Goods.Items) {
                    found(sale.Item, std::max(OfPerson(person->Guid), int(shop->R_Level)));
                    // Recorded even if the shop can't be reached; QuestToGoods then returns 0 for
                    // the item.
                    sold_.insert(sale.Item);
                }
    for (const auto& item : theAtt.List<ItemAttribute>().Records())
        for (const _GUID& source : item->RefPopulace) // the monsters that drop it
            if (ZoneOf(source)) found(item->Guid, OfMonster(source));
}

int Openings::OfTown(std::string_view scene) const {
    const auto town = towns_.find(scene);
    return town == towns_.end() ? kNever : town->second;
}

int Openings::OfPerson(const _GUID& person) const {
    const auto* record = theAtt.Find<PopulaceAttribute>(person);
    int first = kNever;
    for (const PopulaceNavigate& place :
         record ? record->Navigate : std::vector<PopulaceNavigate>())
        first = std::min(first, OfTown(SceneOf(place.Scene)));
    return first;
}

int Openings::OfFunction(size_t row) const {
    if (row >= theAtt.MainBtnOpenRules.size()) return kNever;
    const MainBtnOpenRuleAtt& rule = theAtt.MainBtnOpenRules[row];
    // The conditions of a rule are alternatives, so the lowest level wins: with level 30 and a
    // quest that is available at 12, the result is 12. A level of 0 means that there is no such
    // condition, and must not win as the minimum.
    int first = rule.Level ? rule.Level : kNever;
    if (rule.HomeFunc) first = std::min(first, OfHomeFunction(rule.HomeFunc));
    const int quest = std::max(rule.AcceptedMission, rule.CompletedMission);
    return quest ? std::min(first, OfQuest(uint32_t(quest))) : first;
}

int Openings::OfHomeFunction(int function) const {
    // OfFunction calls this method for rules with a home function, so the rule that opens the home
    // must not have one itself, or the two would call each other without end.
    const int home = OfFunction(functionOf(Feature::Home));
    const QVHomeMainFuncUnit hall(Home_Hall);
    if (hall.IsValiddFuncClassify(function)) return std::max(home, BuildingLevel(hall, function));
    for (int kind = Home_Farm; kind < Home_Whole; ++kind) {
        const QVHomeMainFuncUnit building{HomeMainFuncClassify(kind)};
        const int level = BuildingLevel(building, function);
        // Needs the home, the building at the right level, and a hall that offers the building.
        // With 20, 25 and 22 the function opens at 25, since a building level counts like the same
        // hero level.
        if (building.IsValiddFuncClassify(function) && level)
            return std::max({home, level, BuildingLevel(hall, kind)});
    }
    return kNever;
}

std::set<uint32_t> Openings::QuestsBefore(uint32_t mission) {
    std::set<uint32_t> before;
    const auto* record = theAtt.Find<MissionAttribute>(mission);
    for (const uint32_t quest : record ? record->PreQuest : std::vector<uint32_t>()) {
        before.insert(quest);
        // Follows the chain to its start: if quest 3 needs 2 and 2 needs 1, the result for 3 is 1
        // and 2. The quests must not depend on each other in a circle, because the recursion would
        // not end.
        before.merge(QuestsBefore(quest));
    }
    return before;
}

int Openings::OfQuest(uint32_t mission) const {
    std::set<uint32_t> all = QuestsBefore(mission);
    all.insert(mission);
    int level = 1;
    for (const uint32_t quest : all) {
        const auto* record = theAtt.Find<MissionAttribute>(quest);
        // A quest with level 10 that follows one with level 14 is available at 14. An id without a
        // record makes the whole chain unavailable.
        level = std::max(level, record ? int(record->RequireMinLevel) : kNever);
    }
    return level;
}

int Openings::OfMonster(const _GUID& monster) const {
    constexpr int kBand = 10; // levels that dungeons share
    const ZoneAttribute* zone = ZoneOf(monster);
    if (!zone) return kNever;
    // The integer division rounds down to the band: a Sort of 37 gives 30. A Sort of 7 gives 0,
    // which the 1 raises to the lowest level. If a quest for level 34 opens the dungeon, 34
    // replaces the 30.
    return std::max({1, zone->Sort / kBand * kBand, zone->Mission ? OfQuest(zone->Mission) : 1});
}

uint32_t Openings::QuestToMonster(const _GUID& monster) const {
    const ZoneAttribute* zone = ZoneOf(monster);
    return zone ? zone->Mission : 0;
}

uint32_t Openings::QuestToGoods(const _GUID& item) const {
    const auto* record = theAtt.Find<ItemAttribute>(item);
    if (!record || sold_.contains(item)) return 0;
    // Takes the first monster in the item's list that has a normal dungeon; ZoneOf serves as the
    // condition, as null counts as false.
    const auto monster = std::ranges::find_if(record->RefPopulace, ZoneOf);
    return monster == record->RefPopulace.end() ? 0 : QuestToMonster(*monster);
}

int Openings::OfGoods(const _GUID& item) const {
    const auto found = goods_.find(item);
    return found == goods_.end() ? kNever : found->second;
}
