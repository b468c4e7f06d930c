#pragma once

#include "Classes/att/classify.h"

#include <cstddef>
#include <cstdint>
#include <functional>

namespace Hollowmere {

struct ItemAttribute;
struct MissionAttribute;

/** The item sold for an empty slot of ordinary equipment to a unit of that level and profession;
 *  null when there is none. */
const ItemAttribute* FindPlainEquipment(size_t slot, int32_t level, ProfessionClassify profession);
/** A quest that will give the hero this item, so that it need not be bought; null when there is
 *  none. Quests that the hero has left far behind don't count. */
const MissionAttribute* FindQuestThatGives(const ItemAttribute& item, int32_t level,
                                           const std::function<bool(uint32_t quest)>& isCompleted);

} // namespace Hollowmere
