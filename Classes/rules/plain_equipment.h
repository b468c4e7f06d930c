#pragma once

#include "Classes/att/classify.h"

#include <cstddef>
#include <cstdint>

namespace Hollowmere {

struct ItemAttribute;

/** What is sold for a bare place of ordinary equipment to somebody of that level and profession;
 *  null when there is nothing. */
const ItemAttribute* FindPlainEquipment(size_t slot, int32_t level, ProfessionClassify profession);

} // namespace Hollowmere
