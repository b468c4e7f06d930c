#pragma once

#include "Classes/att/Forward.h"
#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

/** A place for equipment that an accepted quest wants to be filled or forged. */
struct WantedPiece {
    std::shared_ptr<QVEquipableUnit> wearer; // empty when no quest wants any
    int slot = 0;
};

/** That of the quest that the player has followed last, or else of the most urgent one. When any
 *  companion will do, it is the one who needs the fewest steps. */
WantedPiece FindWantedPiece();
/** The same without quests that want it forged: a wearer for what is in the backpack. */
WantedPiece FindPieceToWear();

/** The quest that will give the player's hero this item, or null; see FindQuestThatGives. */
const MissionAttribute* QuestThatWillGive(const ItemAttribute& item);

} // namespace Hollowmere
