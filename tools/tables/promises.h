#pragma once

#include "tools/tables/openings.h"
#include "tools/tables/trades.h"

// What players may rely on. Each check adds what is wrong, with its place.

/** Each quest can be done and handed in at the level at which it is offered. */
void CheckQuests(const Places& places, const Openings& openings, Faults& faults);
/** Whoever has something to offer has a row for it beside all quests that can be there at once. */
void CheckTalks(const Places& places, Faults& faults);
/** Whoever sees the daily missions can do all of them, each day. */
void CheckDailyMissions(const Places& places, const Openings& openings, Faults& faults);
/** Each item is given by something and good for something, and what exists once can't be lost. */
void CheckGoods(const Places& places, const std::vector<Trade>& trades, Faults& faults);
/** What companions ask for is worth doing. */
void CheckCompanions(const Places& places, Faults& faults);
/** Where nothing is to be paid, somebody has written a 0. */
void CheckPricesAreWritten(const World& world, Faults& faults);
/** Numbers and gifts in texts are those of the tables. */
void CheckTexts(const Places& places, Faults& faults);
/** What a building announces is not open already. */
void CheckBuildings(Faults& faults);
