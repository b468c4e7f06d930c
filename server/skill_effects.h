#pragma once

#include "Classes/att/battle_data.h"

#include "Classes/att/skill_attribute.h"

namespace peers {

/** What a skill does in a fight. Odds and shares are per mille. */
struct SkillEffects {
    int32_t power = 0;   // of the attack
    int32_t healing = 0; // of the attack
    int32_t drain = 0;   // of the damage
    int32_t again = 0;   // odds of a second blow
    struct {
        int32_t odds = 0;
        int32_t kind = 0; // a BattleDataClassify
        Hollowmere::BattleData::Pair change;
        int32_t turns = 0;
    } state;
};

/** As the table of skills tells it. */
const SkillEffects& effectsOf(const Hollowmere::SkillAttribute& skill);

} // namespace peers
