#pragma once

#include "Classes/att/feature_attributes.h"
#include "server/award.h"

#include <utility>
#include <vector>

namespace peers {

/** Draws from a list of drops. Rates are parts of ten thousand: each item and each set has its own
 *  chance. A set that is drawn gives one of its items; a higher rate makes an item more likely. */
std::vector<std::pair<const Hollowmere::ItemAttribute*, int32_t>>
drawDrops(Hollowmere::GoodsDropInstance drops);

/** Draws the award of a fight or a chest. */
template <class Function>
Award prizeOf(const Function& function) {
    Award prize;
    prize.add(Hollowmere::Money_Paper, function.Money).add(Value_Experience, function.Exp);
    for (const auto& [item, count] : drawDrops(function)) prize.add(item, count);
    return prize;
}
/** Draws the award of a battle in the banquet or on the hell road. */
Award prizeOf(const Hollowmere::ActivityBattleAttribute& battle);

} // namespace peers
