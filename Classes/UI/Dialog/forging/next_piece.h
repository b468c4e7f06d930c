#pragma once

#include "Classes/att/classify.h"
#include "Classes/unit/equipable_unit.h"

#include <memory>

namespace Hollowmere {

struct WornPiece {
    std::shared_ptr<QVEquipableUnit> wearer;
    std::shared_ptr<QVGoods> goods; // empty for an empty slot
};

int CountForgeStones();

/** The steps of a blow on the anvil, up to `most`, and their price. There is none when the wearer's
 *  level allows no further one. */
ForgePlan PlanBlow(const WornPiece& piece, unsigned most);

/** The wearer's first piece that takes such a blow, or none. The weapon comes first, because a blow
 *  on it adds the most, and then the clothes. Who begins at a later slot comes to it last. */
WornPiece NextToForge(const std::shared_ptr<QVEquipableUnit>& wearer, unsigned most,
                      size_t firstSlot = EquipSlot_FirstOrdinary);

/** The piece that the player sees first. If the stones are enough for none, it is one that takes a
 *  blow as soon as there are more. */
WornPiece PieceToShow(const std::shared_ptr<QVEquipableUnit>& wearer,
                      size_t firstSlot = EquipSlot_FirstOrdinary);

/** Returns the piece that the player's next blow hits. That is the selected one, until it takes no
 *  more; then the next one of the same wearer, then that of the next fighter. The selected
 *  one again when all is done, or when only paper money is missing. */
WornPiece PieceToHit(const WornPiece& selected, unsigned most);

/** Whether a fighter wears a piece that takes another blow, if the hero has the stones for it. */
bool IsPieceLeft();

} // namespace Hollowmere
