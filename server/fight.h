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
    int fallen = 0;                 // of the first team
    int lifeLeft = 0;               // of the first team, in per cent
};

/** Computes a battle. The same seed gives the same battle.
 *
 * Each fighter has an action bar, which fills with its speed. When it is full, the fighter runs to
 * the nearest opponent and strikes, or casts its skill if it has enough anger. Given and received
 * blows increase the anger. Attack and defence determine the damage. The chances depend on pairs of
 * statistics: hit and dodge, critical and toughness, block and break. If both teams have fighters
 * left after two minutes, or when the record is too long for a packet, the first team has lost. */
Battle fight(const std::string& map, const Team& first, const Team& second, uint32_t seed);

/** Increases life, attack and defence of the whole team, in parts of a thousand. */
void encourage(Team& team, int32_t perMille);
/** Decreases the damage of the whole team; a tenth is always left. */
void weaken(Team& team, int32_t percent);

/** A team of monsters; slots may be empty. */
Team monsters(std::span<const _GUID> slots);

} // namespace peers
