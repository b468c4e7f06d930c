#pragma once

#include "Classes/att/classify.h"

#include <cstddef>
#include <cstdint>

namespace Hollowmere {

struct ItemAttribute;

/** The item sold for an empty slot of ordinary equipment to a unit of that level and profession;
 *  null when there is none. */
const ItemAttribute* FindPlainEquipment(size_t slot, int32_t level, ProfessionClassify profession);

} // namespace Hollowmere
