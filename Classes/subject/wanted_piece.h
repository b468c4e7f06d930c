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

/** When any companion will do, it is the one who needs the fewest steps. */
WantedPiece FindWantedPiece();

/** The quest that will give the player's hero this item, or null; see FindQuestThatGives. */
const MissionAttribute* QuestThatWillGive(const ItemAttribute& item);

} // namespace Hollowmere
