#pragma once

namespace Hollowmere {

/** Opens the place for a kind of counted activity, or tells the player why it is closed. */
void WayToMission(int action);

/** The icon of a kind of counted activity, below ui/image/icon/; null for an unknown kind. */
const char* IconOfMission(int action);

} // namespace Hollowmere
