#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/att/csv_rows.h"
#include "Classes/att/skill_attribute.h"

namespace peers {

/** The effects of a skill in a fight. Chances and fractions are per mille. */
struct SkillEffects {
    int32_t power = 0; // fraction of the attack, or of the target's whole life if it thumps
    bool thumps = false;
    int32_t healing = 0; // fraction of the attack
    int32_t drain = 0;   // fraction of the damage
    int32_t again = 0;   // chance of a second hit
    int32_t anger = 0;   // that the user gains for each unit hit
    struct State {
        int32_t odds = 0;
        int32_t kind = 0; // a BattleDataClassify
        Hollowmere::BattleData::Pair change;
        int32_t turns = 0;
    };
    State state; // state of the target
};

/** The skill of a fighter: its record with all learned upgrades. */
struct Skill {
    Skill() = default;
    explicit Skill(const Hollowmere::SkillAttribute* record);
    /** Applies a row of the table of skill upgrades. */
    void upgrade(const Hollowmere::SkillUpLevAttribute& row);

    const Hollowmere::SkillAttribute* record = nullptr; // null: no skill
    SkillEffects effects;
    SkillEffects::State ownState;
    int32_t reach = 1;  // a SkillReach
    int32_t spread = 0; // part of the power, per mille, against those who stand beside a target
    int32_t anger = 0;  // anger that remains after the skill
};

} // namespace peers
