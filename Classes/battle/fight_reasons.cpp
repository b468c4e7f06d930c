#include "Classes/battle/fight_reasons.h"

#include "Classes/UI/Dialog/fights/fight_fail.h"
#include "Classes/UI/Dialog/fights/fight_result_layer.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_scene.h"
#include "Classes/rules/skill_reach.h"
#include "Classes/rules/victory_rules.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/translation.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

namespace Hollowmere {

namespace {

FormationRules::Place placeOf(const QVFormationState* state) {
    return FormationRules::PlaceOf(int(state - state->formation->slots.data()));
}

using Fighters = std::vector<const QVFormationState*>;

Fighters ownTeam(const QVBattleScene& battle) {
    Fighters team;
    for (const auto& state : battle.get_States())
        if (state->side == battle.get_HomeSide()) team.push_back(state.get());
    return team;
}

bool hasFallen(const QVFormationState* state) {
    return state->life < 1;
}

int starsLostBy(const Fighters& team) {
    int64_t left = 0, whole = 0;
    for (const auto* state : team) {
        left += std::max(state->life, 0);
        whole += state->maximumLife;
    }
    return StarsLost(int(std::ranges::count_if(team, hasFallen)),
                     int(100 * left / std::max<int64_t>(whole, 1)));
}

/** Two whom a skill with that reach hits together, or null. */
std::pair<const QVFormationState*, const QVFormationState*> findTogether(const Fighters& team,
                                                                         int32_t reach) {
    const Fighters sought = FindSought(team, reach, placeOf);
    for (const auto* one : sought)
        for (const auto* other : sought)
            if (one != other && HitsTogether(reach, placeOf(one), placeOf(other)))
                return {one, other};
    return {};
}

/** What a foe's skill asks of the team, and whether the team has done it. */
struct Trial {
    bool passed;
    Feature way;          // where the team can do it
    XString title, proof; // for a note beside the victory
    XString advice;       // after a defeat
    XString wearer{};     // whom it tells to dress better
};

Trial trialOfPlaces(const Fighters& team, int32_t reach) {
    const bool isLine = reach == SkillReach_Line;
    const auto [one, other] = findTogether(team, reach);
    if (!one)
        return {true,
                Feature::Formation,
                TR("赢在站位"),
                isLine ? TR("它一招扫一条线\n回回只扫到一个") : TR("它一招横着扫\n回回只扫到一个"),
                {}};
    const XString first = one->unit->get_Name(), second = other->unit->get_Name();
    return {false, Feature::Formation, TR("亏在站位"),
            isLine ? TR("它一招扫一条线\n别一前一后站着") : TR("它一招横着扫\n别并排站着"),
            isLine ? PYX::FormatTranslated("它一招扫一条线：\n%s和%s\n别一前一后站着",
                                           first.c_str(), second.c_str())
                   : PYX::FormatTranslated("它一招横着扫：\n%s和%s\n别并排站着", first.c_str(),
                                           second.c_str())};
}

/** What a skill asks for that chooses whom it strikes. The texts name one of them. */
struct Aim {
    int32_t reach;
    Feature way;
    const char *passed, *failed; // titles
    const char *stands, *falls, *advice;
};
constexpr Aim kAims[] = {
    {SkillReach_Weakest, Feature::Forging, "赢在周全", "亏在衣裳", "它专挑命薄的\n%s也站住了",
     "它专挑命薄的\n先挑走了%s", "它专挑命最薄的：\n先给%s添衣加鞋"},
    {SkillReach_Stoutest, Feature::Forging, "赢在周全", "亏在衣裳", "它先盖命最硬的\n%s顶住了",
     "它先盖命最硬的\n盖住了%s", "它先盖命最硬的：\n再给%s敲厚两件"},
    {SkillReach_Rear, Feature::Formation, "赢在站位", "亏在站位", "它专喊站后头的\n%s没答应",
     "它专喊站后头的\n喊走了%s", "它专喊站后头的：\n后头换成%s"},
    {SkillReach_Middle, Feature::Formation, "赢在站位", "亏在站位", "它掀的是中间一路\n%s站稳了",
     "它掀的是中间一路\n掀翻了%s", "它掀的是中间一路：\n让%s站到边上去"},
    {SkillReach_All, Feature::Forging, "赢在周全", "亏在衣裳", "它一招打全体\n%s也站住了",
     "它一招打全体\n%s没站住", "它一招打全体：\n先给%s添衣加鞋"},
};

/** Whom a skill with that reach has struck. Whoever had the least life was struck, and has the
 *  least after it. */
Fighters findStruck(const Fighters& team, int32_t reach) {
    const auto lifeLeft = [](const QVFormationState* state) {
        return std::pair(std::max(state->life, 0), state->maximumLife);
    };
    if (reach == SkillReach_Weakest) return {*std::ranges::min_element(team, {}, lifeLeft)};
    if (reach == SkillReach_Stoutest)
        return {*std::ranges::max_element(team, {}, &QVFormationState::maximumLife)};
    return FindSought(team, reach, placeOf);
}

bool hasOtherPlaces() {
    const auto formations = heroSubject<QVFormationSubject>();
    const auto own = formations ? formations->get_BattleFormation() : nullptr;
    return !own || formations->HasOtherPlaces(*own);
}

std::optional<Trial> trialOfAim(const Fighters& team, int32_t reach) {
    const auto aim = std::ranges::find(kAims, reach, &Aim::reach);
    const Fighters sought = findStruck(team, reach);
    Fighters struck = sought;
    if (aim == std::end(kAims) || struck.empty()) return {};
    const bool stand = std::ranges::none_of(struck, hasFallen);
    if (!stand) std::erase_if(struck, std::not_fn(hasFallen));
    const auto* one = findStruck(struck, SkillReach_Weakest).front();
    const XString name = one->unit->get_Name();
    Trial trial{stand,
                aim->way,
                TR(stand ? aim->passed : aim->failed),
                PYX::FormatGiven(TR(stand ? aim->stands : aim->falls), "%s", name.c_str()),
                {}};
    if (stand && sought.size() > 1) trial.title = TR("赢在周全"); // more than the place has helped
    const auto* stoutest = findStruck(team, SkillReach_Stoutest).front();
    constexpr float kMuch = 1.1f; // places add a little life
    const bool isBest = std::ranges::none_of(team, [&](const QVFormationState* other) {
        return float(other->maximumLife) > kMuch * float(one->maximumLife) &&
               !std::ranges::count(sought, other);
    });
    const bool isFull = reach == SkillReach_Middle && sought.size() > 1 && !hasOtherPlaces();
    if (!stand && aim->way == Feature::Formation && (isBest || isFull)) {
        // Nobody else could stand at that place better, or nobody can leave it.
        trial.way = Feature::Forging;
        trial.title = TR("亏在衣裳");
        trial.advice = PYX::FormatTranslated("它专找%s：\n再敲厚两件衣裳", name.c_str());
        trial.wearer = name;
    } else {
        const auto* wanted = reach == SkillReach_Rear ? stoutest : one;
        trial.advice = PYX::FormatGiven(TR(aim->advice), "%s", wanted->unit->get_Name().c_str());
        if (trial.way == Feature::Forging) trial.wearer = wanted->unit->get_Name();
    }
    return trial;
}

/** The leader mends himself and his followers. */
Trial trialOfBlades(bool won) {
    return {won, Feature::Forging, TR("赢在刀快"), TR("它补得再勤\n也没你们砍得快"),
            TR("它破一处补一处：\n先把大家的兵器磨快")};
}

/** None for foes who ask for nothing special. */
std::optional<Trial> trialBy(const QVFormationState& foe, const Fighters& team) {
    const auto* skill = theAtt.Find<SkillAttribute>(foe.unit->get_BattleAttribute()->SkillId);
    if (!skill || foe.casts == 0 || team.size() < 2) return {};
    if (skill->Friendly) return trialOfBlades(hasFallen(&foe));
    const auto* formation = team.front()->formation->bonus.get();
    if (skill->FireTarget == SkillReach_Line && formation &&
        FillsRows(team, placeOf, formation->Layout))
        return {}; // no place would have been better
    if (skill->FireTarget == SkillReach_Line || skill->FireTarget == SkillReach_Abreast) {
        const Trial trial = trialOfPlaces(team, skill->FireTarget);
        if (!trial.passed && !hasOtherPlaces()) return {};
        return trial;
    }
    return trialOfAim(team, skill->FireTarget);
}

/** What the leader has asked for. In a fight without one, what the team has missed. */
std::optional<Trial> findTrial(const QVBattleScene& battle, const Fighters& team) {
    if (const auto leader = battle.FindLeader()) return trialBy(*leader, team);
    for (const auto& state : battle.get_States()) {
        if (state->side == battle.get_HomeSide()) continue;
        const std::optional<Trial> trial = trialBy(*state, team);
        if (trial && !trial->passed) return trial;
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
const QVFormationState* findShield(const Fighters& team) {
    int64_t all = 0;
    for (const auto* state : team) all += state->suffered;
    const bool hasOthersBehind =
        std::ranges::any_of(team, [](const auto* state) { return placeOf(state).column > 0; });
    const auto found = std::ranges::find_if(team, [all](const auto* state) {
        return placeOf(state).column == 0 && 2 * state->suffered > all;
    });
    return hasOthersBehind && found != team.end() ? *found : nullptr;
}

} // namespace

int StarsLostIn(const QVBattleScene& battle) {
    return starsLostBy(ownTeam(battle));
}

XString StarsReason(const QVBattleScene& battle) {
    const Fighters team = ownTeam(battle);
    const auto fallen = std::ranges::count_if(team, hasFallen);
    const auto one = std::ranges::find_if(team, hasFallen);
    if (!starsLostBy(team)) return TR("无人倒下");
    if (!fallen) return TR("血剩不到三成");
    if (fallen > 1) return PYX::FormatTranslated("倒下%d位", int(fallen));
    return PYX::FormatTranslated(placeOf(*one).column == 0 ? "%s倒在前排" : "%s倒下了",
                                 (*one)->unit->get_Name().c_str());
}

void TellWhatDecided(FightResultLayer& result, const QVBattleScene& battle) {
    constexpr int kHard = 30; // per cent of a life that a blow against good armour never takes
    const Fighters team = ownTeam(battle);
    const std::optional<Trial> trial = findTrial(battle, team);
    // Beside three stars, a mistake would look like an error of the game.
    if (trial && (trial->passed || starsLostBy(team)))
        return result.PinNote(trial->title, trial->proof);
    if (!battle.FindLeader()) return;
    const bool held = std::ranges::none_of(team, [](const auto* state) {
        return 100 * int64_t(state->heaviest) >= int64_t(kHard) * state->maximumLife;
    });
    const QVFormationState* shield = findShield(team);
    if (held && isForged())
        result.PinNote(TR("赢在装备"), TR("它最重的一下\n也没打掉三成血"));
    else if (shield)
        result.PinNote(TR("赢在前排"), PYX::FormatTranslated("%s在前头\n替大家挨了大半",
                                                             shield->unit->get_Name().c_str()));
}

void TellMistake(FightFail& advice, const QVBattleScene& battle) {
    const std::optional<Trial> trial = findTrial(battle, ownTeam(battle));
    if (!trial) return;
    FightResultLayer::Units needy = FightResultLayer::fighters();
    std::erase_if(needy, [&](const auto& one) { return one->get_Name() != trial->wearer; });
    advice.SetMistake(trial->way, trial->passed ? XString() : trial->advice, std::move(needy));
}

} // namespace Hollowmere
