#pragma once

#include "Classes/unit/Forward.h"

namespace Hollowmere {

// Places on a unit in which something could still make it stronger.

/** The open holes for gems in what it wears in that slot. */
int FreeGemHoles(const QVEquipableUnit& unit, int slot);
/** Whether some gem in the hero's bag fits into one of them. */
bool TakesGem(const QVEquipableUnit& unit, int slot);
/** The open holes for ghost souls in that group. */
int FreeSoulHoles(const QVEquipableUnit& unit, int group);
/** The slots without magic equipment for which the hero's bag contains a piece. */
int FreeMagicSlots(const QVEquipableUnit& unit);

} // namespace Hollowmere
