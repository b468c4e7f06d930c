#pragma once

#include "tools/tables/places.h"

/** Amounts of money, values and goods by name; names of values are in brackets. */
using Amounts = std::map<std::string, double>;

/** A way to turn things into others. */
struct Trade {
    Place place;
    std::string what;
    Amounts takes, gives; // on average
    bool limited = false; // by a number a day or in total, or by luck
};

/** All sales, exchanges, recipes, combinations and forging steps, and the use of goods. */
std::vector<Trade> CollectTrades(const Places& places);

/** No chain of trades gives back more than it takes, and nothing is sold that paper money buys for
 *  less elsewhere. What a day brings in a limited amount can't be bought without a limit;
 *  stamina and experience can't be cooked without a limit either. */
void CheckTrades(const std::vector<Trade>& trades, Faults& faults);

/** What fights drop gives back much less stamina than the fights cost. */
void CheckRecovery(const Places& places, const std::vector<Trade>& trades, Faults& faults);
