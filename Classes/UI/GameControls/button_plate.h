#pragma once

#include "engine/nine_patch.h"

namespace Hollowmere {

/** Puts one dark plate behind a group of buttons, so that they are readable over anything. The area
 *  is in the coordinates of the parent, which keeps the plate for later calls. Null without its
 *  picture. */
pane::NinePatch* layPlate(pane::Node& parent, const pane::Rect& area);

} // namespace Hollowmere
