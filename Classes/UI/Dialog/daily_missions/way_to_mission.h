#pragma once

namespace Hollowmere {

/** Opens the place where a kind of counted activity is done, or tells why it is closed. */
void WayToMission(int action);

} // namespace Hollowmere
