#pragma once

namespace Hollowmere {

/** Opens the place for a kind of counted activity, or tells the player why it is closed. */
void WayToMission(int action);

} // namespace Hollowmere
