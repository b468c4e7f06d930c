#pragma once

#include "Classes/att/role_attributes.h"
#include "server/battle_record.h"
#include "server/skill_effects.h"

#include <span>
#include <string>
#include <vector>

namespace peers {

struct Fighter {
    /** What the client looks up to show it. */
    Hollowmere::BattleCodes::Define kind = Hollowmere::BattleCodes::kMonster;
    const Hollowmere::BattleAttribute* record = nullptr;
    int32_t level = 1;
    std::string name; // of a player
    Hollowmere::BattleData statistics;
    int32_t life = 0; // that he begins with; 0: all
    /** Of three rows of three, the front row first; the tenth place is behind them. */
    uint8_t slot = 0;
    Skill skill{}; // without one: that of the record
};

/** As everybody of that record has it. */
Skill skillOf(const Hollowmere::BattleAttribute& record);

struct Team {
    std::vector<Fighter> fighters;
    const Hollowmere::FormationIntensifyAttribute* formation = nullptr; // players have one
};

struct Battle {
    bool won = false; // by the first team
    BattleRecord record;
    std::vector<int32_t> livesLeft; // of the second team, in its order
    int32_t seconds = 0;            // that it takes to watch
};

/** Fights a battle by the tables alone.
 *
 * Everybody's bar fills with his speed. Who is ready runs to the nearest opponent in his reach and
 * strikes, or casts his skill when he is angry enough: blows, also those that he takes, make him
 * so. Attack against defence gives the damage; hit against dodge, critical against toughness and
 * block against break give the odds. Who still stands after two minutes has defended himself: the
 * first team loses then. The same seed leads to the same battle. */
Battle fight(const std::string& map, const Team& first, const Team& second, uint32_t seed);

/** Raises life, attack and defence of all by so many parts of a thousand. */
void encourage(Team& team, int32_t perMille);

/** Monsters in their slots; slots may be empty. */
Team monsters(std::span<const _GUID> slots);

} // namespace peers
