#pragma once

#include "tools/tables/places.h"

/** Amounts of money, values and goods by name; names of values are in brackets. */
using Amounts = std::map<std::string, double>;

/** A way to turn things into others. */
struct Trade {
    Place place;
    std::string what;
    Amounts takes, gives; // on average
    bool limited = false; // by a daily or total limit, or by luck
};

/** All sales, exchanges, recipes, combinations and forging steps, and the use of goods. */
std::vector<Trade> CollectTrades(const Places& places);

/** Checks that no chain of trades returns more than it costs, and that nothing is sold that paper
 *  money buys for less elsewhere. Values with a daily limit must not be sold without a limit, and
 *  stamina and experience must not be cooked without one. */
void CheckTrades(const std::vector<Trade>& trades, Faults& faults);

/** Checks that the drops of a fight restore much less stamina than the fight costs. */
void CheckRecovery(const Places& places, const std::vector<Trade>& trades, Faults& faults);
