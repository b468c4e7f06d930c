#pragma once

namespace Hollowmere {

/** Says what a building of the hero's home is missing for, and offers to go there. Returns false,
 *  as refuse() does. */
bool leadHome(const char* why);

} // namespace Hollowmere
