#pragma once

#include "Classes/att/role_attributes.h"
#include "server/battle_record.h"
#include "server/skill_effects.h"

#include <span>
#include <string>
#include <vector>

namespace peers {

struct Fighter {
    /** The table in which the client finds the fighter. */
    Hollowmere::BattleCodes::Define kind = Hollowmere::BattleCodes::kMonster;
    const Hollowmere::BattleAttribute* record = nullptr;
    int32_t level = 1;
    std::string name; // for players only
    Hollowmere::BattleData statistics;
    int32_t life = 0; // life at the start; 0: full life
    /** There are three rows of three slots, the front row first; the tenth slot is behind them. */
    uint8_t slot = 0;
    Skill skill{}; // if empty, the skill of the record is used
};

/** The skill of the record without upgrades. */
Skill skillOf(const Hollowmere::BattleAttribute& record);

struct Team {
    std::vector<Fighter> fighters;
    const Hollowmere::FormationIntensifyAttribute* formation = nullptr; // only for players
};

struct Battle {
    bool won = false; // the first team has won
    BattleRecord record;
    std::vector<int32_t> livesLeft; // of the second team, in its order
    int32_t seconds = 0;            // duration of the replay
};

/** Fights a battle by the tables alone.
 *
 * Everybody's bar fills with his speed. Who is ready runs to the nearest opponent in his reach and
 * strikes, or casts his skill when he is angry enough: blows, also those that he takes, make him
 * so. Attack against defence gives the damage; hit against dodge, critical against toughness and
 * block against break give the odds. Who still stands after two minutes has defended himself: the
 * first team loses then. The same seed leads to the same battle. */
Battle fight(const std::string& map, const Team& first, const Team& second, uint32_t seed);

/** Increases life, attack and defence of the whole team, in parts of a thousand. */
void encourage(Team& team, int32_t perMille);

/** A team of monsters; slots may be empty. */
Team monsters(std::span<const _GUID> slots);

} // namespace peers
