#pragma once

#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

// Places on a unit in which something could still make it stronger.

/** The open holes for gems in what it wears in that slot. */
int FreeGemHoles(const QVEquipableUnit& unit, int slot);
/** Of the gems in the hero's bag that fit into one of them, the one by which this unit gains the
 *  most power; empty when none helps it. */
std::shared_ptr<QVGoods> BestGemFor(const QVEquipableUnit& unit, int slot);
/** Whether the unit's level allows ghost souls: companions may still be below it. */
bool CanWearSouls(const QVEquipableUnit& unit);
/** The open holes for ghost souls in that group. */
int FreeSoulHoles(const QVEquipableUnit& unit, int group);
/** The same for the ghost souls in the hero's bag that the unit can wear. */
std::shared_ptr<QVGoods> BestSoulFor(const QVEquipableUnit& unit);
/** The slots without magic equipment for which the hero's bag contains a piece. */
int FreeMagicSlots(const QVEquipableUnit& unit);

} // namespace Hollowmere
