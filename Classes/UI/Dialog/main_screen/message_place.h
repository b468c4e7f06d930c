#pragma once

#include "engine/geometry.h"

#include <vector>

namespace Hollowmere {

class CMainGameLayer;

/** The room between the title of a dialog and the buttons in its upper corners. */
constexpr float kRoomBesideTitle = 320;

struct MessagePlace {
    pane::Vec2 middle; // of its first line, in the world
    float width = 0;
    bool isAtTop = false; // further lines are below the first one
};

/** Where a message of that width goes. Over the map it is the usual place. Beside an open dialog, a
 *  message moves away from buttons, items and texts: to a side of the title, or further up. If
 *  nothing is free, it covers as little as possible. A message that wraps may become narrower. */
MessagePlace placeForMessage(CMainGameLayer& display, float width, bool wraps);

/** The one of these areas of the world that covers the least of what is read or tapped; the first
 *  of equals. */
pane::Rect freestOf(CMainGameLayer& display, const std::vector<pane::Rect>& areas);

} // namespace Hollowmere
