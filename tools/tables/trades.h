#pragma once

#include "tools/tables/places.h"

/** Money, values and goods by their names; those of values stand in brackets. */
using Amounts = std::map<std::string, double>;

/** What a player can change into what. */
struct Trade {
    Place place;
    std::string what;
    Amounts takes, gives; // on average
    bool limited = false; // to some a day or in all, or a matter of luck
};

/** Everything that is sold, swapped, used up, cooked, merged or forged. */
std::vector<Trade> CollectTrades(const Places& places);

/** No chain of trades gives back more than it takes, ingots buy nothing that paper money buys for
 *  less, and what is limited can't be had without a limit elsewhere. */
void CheckTrades(const std::vector<Trade>& trades, Faults& faults);
