#pragma once

#include "Classes/map/Forward.h"

namespace Hollowmere {

/** Keeps the hero's face and name in sight. Hides the names of other players that would run into
 *  another name or cover a character's face, because players stop in front of those whom they talk
 *  to. */
void showNamesOfPlayers(const SceneWithRole& map);

} // namespace Hollowmere
