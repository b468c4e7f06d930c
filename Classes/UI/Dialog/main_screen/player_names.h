#pragma once

#include "Classes/map/Forward.h"
#include "engine/node.h"

#include <vector>

namespace Hollowmere {

/** Keeps names apart. Those of characters and their marks come first, because the hero looks for
 *  them; then that of the hero, whose face stays in sight; then those of other players. One that
 *  would run into an earlier one, or cover a character's face, is hidden. */
void showNamesOfPlayers(const SceneWithRole& map);
/** The labels of which these areas of the screen would cut a part. */
std::vector<pane::Node*> namesBehind(const std::vector<pane::Rect>& areas,
                                     const SceneWithRole& map);

} // namespace Hollowmere
