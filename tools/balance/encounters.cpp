#include "tools/balance/encounters.h"

#include "Classes/att/feature_attributes.h"
#include "Classes/att/populace_functions.h"
#include "server/reach.h"
#include "server/records.h"

using namespace Hollowmere;
using pyx_singlebyte::XmlNode;

namespace {

template <class Record>
void AddStages(std::vector<Encounter>& all) {
    for (const auto& record : theAtt.List<Record>().Records())
        for (size_t i = 0; i < record->Stages.size(); ++i) {
            const ActivityBattleAttribute& stage = record->Stages[i];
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

Heroes::Heroes() {
    world_.begin();
    beginners_ = PrepareBeginners(world_);
}

const PreparedTeam& Heroes::Get(int profession, int level, int care) {
    const std::lock_guard lock(mutex_);
    const auto [known, isNew] = prepared_.try_emplace({profession, level, care});
    if (isNew) known->second = Prepare(world_, profession, level, care);
    return known->second;
}

PreparedTeam Heroes::For(const Encounter& encounter, int profession, int level, int care) {
    PreparedTeam team = Get(profession, level, care);
    if (!encounter.withAllies) return team;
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

int Victories(const PreparedTeam& team, const Encounter& encounter, int fights) {
    int won = 0;
    const int first = team.power * fights; // so that heroes don't all have the same luck
    for (int seed = first; seed < first + fights; ++seed)
        won += peers::fight("", team.team, encounter.opponents, uint32_t(seed)).won;
    return won;
}
