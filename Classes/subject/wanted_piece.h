#pragma once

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

} // namespace Hollowmere
