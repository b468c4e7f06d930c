#pragma once

namespace Hollowmere {

/** Takes the next step of a quest for the player: walks to whom it needs and talks, over the world
 *  map if he is elsewhere, or points at the button that it is about. */
void FollowMission(unsigned mission);

} // namespace Hollowmere
