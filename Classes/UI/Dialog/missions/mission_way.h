#pragma once

namespace Hollowmere {

/** Starts the next step of a quest for the player: walks to the required character and talks, uses
 *  the world map if he is elsewhere, or points at the required button. */
void FollowMission(unsigned mission);

} // namespace Hollowmere
