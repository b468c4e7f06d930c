#pragma once

#include "Classes/att/goods_drop.h"

#include <utility>
#include <vector>

namespace peers {

/** What a list of drops gives this time. Rates are parts of ten thousand: each item and each set
 * has its own chance, and of a set that is drawn comes one item, the likelier the higher its rate.
 */
std::vector<std::pair<const Hollowmere::ItemAttribute*, int32_t>>
drawDrops(Hollowmere::GoodsDropInstance drops);

} // namespace peers
