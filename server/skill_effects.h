#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/att/csv_rows.h"
#include "Classes/att/skill_attribute.h"

namespace peers {

/** What a skill does in a fight. Odds and shares are per mille. */
struct SkillEffects {
    int32_t power = 0;   // of the attack
    int32_t healing = 0; // of the attack
    int32_t drain = 0;   // of the damage
    int32_t again = 0;   // odds of a second blow
    struct State {
        int32_t odds = 0;
        int32_t kind = 0; // a BattleDataClassify
        Hollowmere::BattleData::Pair change;
        int32_t turns = 0;
    };
    State state; // of who is hit
};

/** A skill as somebody has it: by the table of skills, and with what he has learned. */
struct Skill {
    Skill() = default;
    explicit Skill(const Hollowmere::SkillAttribute* record);
    /** Applies a row of the table of skill upgrades. */
    void upgrade(const Hollowmere::SkillUpLevAttribute& row);

    const Hollowmere::SkillAttribute* record = nullptr; // or none
    SkillEffects effects;
    SkillEffects::State ownState;
    int32_t targets = 1;  // 2 a row, 3 all
    int32_t anger = 0;    // that is left after it
    int32_t hitAnger = 0; // for each that it hits
};

} // namespace peers
