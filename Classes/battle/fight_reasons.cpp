#include "Classes/battle/fight_reasons.h"

#include "Classes/UI/Dialog/fights/fight_fail.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_scene.h"
#include "Classes/rules/victory_rules.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace Hollowmere {

namespace {

FormationRules::Place placeOf(const QVFormationState& state) {
    return FormationRules::PlaceOf(int(&state - state.formation->slots.data()));
}

std::vector<const QVFormationState*> ownTeam(const QVBattleScene& battle) {
    std::vector<const QVFormationState*> team;
    for (const auto& state : battle.get_States())
        if (state->side == battle.get_HomeSide()) team.push_back(state.get());
    return team;
}

bool hitsWholeRow(const QVFormationState& leader) {
    constexpr int kWholeRow = 2;
    const auto* skill = theAtt.Find<SkillAttribute>(leader.unit->get_BattleAttribute()->SkillId);
    return skill && skill->FireTarget == kWholeRow;
}

/** Two who stand behind each other, the front one first; null if nobody does. */
std::pair<const QVFormationState*, const QVFormationState*>
findLine(const std::vector<const QVFormationState*>& team) {
    for (const auto* front : team)
        for (const auto* behind : team) {
            const auto first = placeOf(*front), second = placeOf(*behind);
            if (first.row == second.row && first.column < second.column) return {front, behind};
        }
    return {};
}

/** True if each fighter wears something that was forged. */
bool isForged() {
    return std::ranges::all_of(FightResultLayer::fighters(), [](const auto& fighter) {
        return std::ranges::any_of(fighter->get_AllGoods(Wallet_Worn),
                                   [](const auto& goods) { return goods->ForgeLev > 0; });
    });
}

/** The fighter in the front column who took most of the blows for those behind him, or null. */
const QVFormationState* findShield(const std::vector<const QVFormationState*>& team) {
    int64_t all = 0;
    for (const auto* state : team) all += state->suffered;
    const bool hasOthersBehind =
        std::ranges::any_of(team, [](const auto* state) { return placeOf(*state).column > 0; });
    const auto found = std::ranges::find_if(team, [all](const auto* state) {
        return placeOf(*state).column == 0 && 2 * int64_t(state->suffered) > all;
    });
    return hasOthersBehind && found != team.end() ? *found : nullptr;
}

} // namespace

void RateVictory(FightResultLayer& result, const QVBattleScene& battle) {
    int fallen = 0;
    int64_t left = 0, whole = 0;
    const QVFormationState* last = nullptr;
    for (const auto* state : ownTeam(battle)) {
        if (state->life < 1) last = state;
        fallen += state->life < 1;
        left += std::max(state->life, 0);
        whole += state->maximumLife;
    }
    const int lost = StarsLost(fallen, int(100 * left / std::max<int64_t>(whole, 1)));
    if (!lost)
        result.Rate(lost, TR("无人倒下"));
    else if (!fallen)
        result.Rate(lost, TR("险胜"));
    else if (fallen > 1)
        result.Rate(lost, PYX::FormatTranslated("倒下%d位", fallen));
    else
        result.Rate(lost,
                    PYX::FormatTranslated(placeOf(*last).column == 0 ? "%s倒在前排" : "%s倒下了",
                                          last->unit->get_Name().c_str()));
}

void PraisePreparation(FightResultLayer& result, const QVBattleScene& battle) {
    constexpr int kHard = 30; // per cent of a life that a blow against good armour never takes
    const auto leader = battle.FindLeader();
    const auto team = ownTeam(battle);
    if (!leader) return;
    const bool held = std::ranges::none_of(team, [](const auto* state) {
        return 100 * int64_t(state->heaviest) >= int64_t(kHard) * state->maximumLife;
    });
    const QVFormationState* shield = findShield(team);
    if (leader->casts > 0 && team.size() > 1 && hitsWholeRow(*leader) && !findLine(team).first)
        result.Praise(TR("赢在站位"), TR("它一招扫一条线\n回回只扫到一个"));
    else if (held && isForged())
        result.Praise(TR("赢在装备"), TR("它最重的一下\n没打掉谁三成血"));
    else if (shield)
        result.Praise(TR("赢在前排"), PYX::FormatTranslated("%s在前头\n替大家挨了大半",
                                                            shield->unit->get_Name().c_str()));
}

void TellSweptRow(FightFail& advice, const QVBattleScene& battle) {
    const auto leader = battle.FindLeader();
    if (!leader || !hitsWholeRow(*leader)) return;
    if (const auto [front, behind] = findLine(ownTeam(battle)); front)
        advice.SetSweptRow(front->unit->get_Name(), behind->unit->get_Name());
}

} // namespace Hollowmere
