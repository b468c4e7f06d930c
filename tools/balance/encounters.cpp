/*
 * Lists the fights of the game and lets prepared teams fight them. AllEncounters gathers the
 * fights from the placed characters and from the stages of two tables. Heroes prepares one team
 * for each profession, level and care, and hands out copies arranged for an encounter; Victories
 * counts how many seeded fights such a team wins. The heroes share one world, so a mutex guards it
 * together with the map of prepared teams.
 */
#include "tools/balance/encounters.h"

#include "Classes/att/feature_attributes.h"
#include "Classes/att/populace_functions.h"
#include "Classes/rules/skill_reach.h"
#include "server/fight_actor.h"
#include "server/reach.h"
#include "server/records.h"

#include <algorithm>
#include <array>

using namespace Hollowmere;
using pyx_singlebyte::XmlNode;

namespace {

template <class Record>
void AddStages(std::vector<Encounter>& all) {
    for (const auto& record : theAtt.List<Record>().Records())
        for (size_t i = 0; i < record->Stages.size(); ++i) {
            const ActivityBattleAttribute& stage = record->Stages[i];
            // The name counts stages from 1. Stamina keeps its default of 0, as these fights are
            // free.
            all.push_back({record->Name.c_str() + ("·" + std::to_string(i + 1)), stage.MonsterLv,
                           stage.Recommend, false, peers::monsters(stage.Formation), stage.Exp});
        }
}

} // namespace

std::vector<Encounter> AllEncounters(const std::string& placements) {
    std::vector<Encounter> all;
    pyx_singlebyte::XmlParse document;
    document.ParseFromFile(placements.c_str());
    for (const REF<XmlNode>& shape : document.get_Children()) {
        const std::string name = shape->FindAttribValue("Name").c_str();
        for (const REF<XmlNode>& told : shape->get_Children()) {
            const auto function = peers::makeFunction(*told);
            // Functions of another type give null here and are skipped. battle points into
            // function, which has to outlive it.
            const auto* battle = dynamic_cast<PopulaceFunction_Battle_Effector*>(function.get());
            if (!battle || battle->Exp == 0)
                continue; // all players fight together against the world bosses
            all.push_back({name, battle->MonsterLv, battle->Recommend, name.starts_with("鬼盟联手"),
                           peers::monsters(battle->Formation), battle->Exp,
                           atoi(shape->FindAttribValue("ExpendStamina").c_str())});
        }
    }
    AddStages<DinnerAttribute>(all);
    AddStages<HellroadAttribute>(all);
    return all;
}

// Looks for the leader, or else for a foe who starts with anger, and deals out the slots that suit
// the reach of that foe's skill. Three fighters against SkillReach_Abreast get slots 0, 3 and 4.
// The team stays as it is if there is no such foe, the reach has no entry or there are more than
// five fighters.
PreparedTeam Placed(PreparedTeam team, const Encounter& encounter) {
    // Slots of the first formation for the companions and, as the last one, the hero.
    static const std::map<int32_t, std::array<uint8_t, 5>> kPlaces = {
        {SkillReach_Line, {0, 1, 2, 3, 4}},
        {SkillReach_Abreast, {0, 3, 4, 1, 2}},
        {SkillReach_Middle, {1, 0, 2, 3, 4}},
    };
    // Small foes who come angry practise the leader's skill.
    const std::vector<peers::Fighter>& foes = encounter.opponents.fighters;
    auto foe = std::ranges::find_if(foes, peers::isLeader);
    if (foe == foes.end())
        foe = std::ranges::find_if(foes, [](const peers::Fighter& one) {
            return one.statistics.Get(BattleData_OriginAnger).value > 0;
        });
    if (foe == foes.end()) return team;
    const auto places = kPlaces.find(peers::skillOf(*foe->record).reach);
    std::vector<peers::Fighter>& fighters = team.team.fighters;
    if (places == kPlaces.end() || fighters.size() > places->second.size()) return team;
    for (size_t i = 0; i < fighters.size(); ++i) fighters[i].slot = places->second[i];
    return team;
}

Heroes::Heroes() {
    world_.begin();
    beginners_ = PrepareBeginners(world_);
}

// The reference stays valid after the lock is released: a map doesn't move its entries, and an
// entry isn't changed once it is filled.
const PreparedTeam& Heroes::Get(int profession, int level, int care) {
    const std::lock_guard lock(mutex_);
    const auto [known, isNew] = prepared_.try_emplace({profession, level, care});
    if (isNew) known->second = Prepare(world_, profession, level, care);
    return known->second;
}

PreparedTeam Heroes::For(const Encounter& encounter, int profession, int level, int care) {
    PreparedTeam team = Get(profession, level, care);
    if (!encounter.withAllies) return Placed(team, encounter);
    // Works on a copy, so the stored team keeps its companions. The hero remains, and the players
    // of professions 1 to 3 join in slots 0 to 2.
    std::erase_if(team.team.fighters, [](const peers::Fighter& fighter) {
        return fighter.kind != BattleCodes::kPlayer;
    });
    for (uint8_t ally = 1; ally <= 3; ++ally) {
        for (const peers::Fighter& fighter : Get(ally, level, care).team.fighters)
            if (fighter.kind == BattleCodes::kPlayer) team.team.fighters.push_back(fighter);
        team.team.fighters.back().slot = uint8_t(ally - 1);
    }
    return team;
}

// Needs no lock, since beginners_ is filled in the constructor and not changed later.
std::vector<PreparedTeam> Heroes::BeginnersFor(const Encounter& encounter) const {
    if (encounter.name.starts_with("精英")) return {}; // no quest leads there
    std::vector<PreparedTeam> teams = beginners_;
    for (PreparedTeam& team : teams) team = Placed(team, encounter);
    return teams;
}

int Victories(const PreparedTeam& team, const Encounter& encounter, int fights) {
    int won = 0;
    // With power 500 and 100 fights the seeds are 50000 to 50099; power 501 goes on at 50100.
    const int first = team.power * fights; // so that heroes don't all have the same luck
    for (int seed = first; seed < first + fights; ++seed)
        won += peers::fight("", team.team, encounter.opponents, uint32_t(seed)).won;
    return won;
}
