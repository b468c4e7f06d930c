#pragma once

#include "Classes/map/Forward.h"

namespace Hollowmere {

/** Hides the names of players that would run into another name or cover a character's face. Players
 *  stop in front of the characters whom they talk to. */
void showNamesOfPlayers(const SceneWithRole& map);

} // namespace Hollowmere
