#pragma once

namespace Hollowmere {

/** Says what a building of the hero's home is missing for, and offers to go there. A text with a
 *  title stays until the player has read it, even if there is no home yet. Returns false, as
 *  refuse() does. */
bool leadHome(const char* why, const char* title = nullptr);

} // namespace Hollowmere
