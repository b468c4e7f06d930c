#pragma once

#include "tools/tables/openings.h"
#include "tools/tables/trades.h"

// The rules that the data must follow. Each function adds the faults with their places.

/** Each quest can be done and handed in at the level at which it is offered, and a tap on it leads
 *  to its aim. */
void CheckQuests(const Places& places, const Openings& openings, Faults& faults);
/** In the first hours, whoever does all quests has the level for the next one by their rewards
 *  alone. */
void CheckLevels(const Places& places, Faults& faults);
/** A character's dialog has room for its function beside all quests that can be offered at once. */
void CheckTalks(const Places& places, Faults& faults);
/** All daily missions that a player sees can be done on the same day. */
void CheckDailyMissions(const Places& places, const Openings& openings, Faults& faults);
/** Each item can be obtained and has a use. An item that exists only once can't be lost. */
void CheckGoods(const Places& places, const std::vector<Trade>& trades, Faults& faults);
/** A companion that a rank promises comes at this rank, without other conditions. One that has a
 *  hiring scroll can't be hired for free. */
void CheckCompanions(const Places& places, Faults& faults);
/** A price of 0 must be written explicitly. */
void CheckPricesAreWritten(const World& world, Faults& faults);
/** Numbers, names, gifts and reduced prices that players read agree with the tables. */
void CheckTexts(const Places& places, Faults& faults);
/** The levels that rules in the code repeat are those at which the functions open. */
void CheckRepeatedLevels(const Places& places, Faults& faults);
/** The next function that a building announces is not open yet. */
void CheckBuildings(const Places& places, Faults& faults);
