#pragma once

#include "Classes/att/feature_attributes.h"
#include "server/award.h"

#include <utility>
#include <vector>

namespace peers {

/** What a list of drops gives this time. Rates are parts of ten thousand: each item and each set
 * has its own chance, and of a set that is drawn comes one item, the likelier the higher its rate.
 */
std::vector<std::pair<const Hollowmere::ItemAttribute*, int32_t>>
drawDrops(Hollowmere::GoodsDropInstance drops);

/** What a fight or a chest gives this time. */
template <class Function>
Award prizeOf(const Function& function) {
    Award prize;
    prize.add(Hollowmere::Money_Paper, function.Money).add(Value_Experience, function.Exp);
    for (const auto& [item, count] : drawDrops(function)) prize.add(item, count);
    return prize;
}
/** The same of a battle of the banquet or the hell road. */
Award prizeOf(const Hollowmere::ActivityBattleAttribute& battle);

} // namespace peers
