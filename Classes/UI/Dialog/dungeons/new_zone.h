#pragma once

#include <cstdint>

namespace Hollowmere {

/** Presents the dungeon that opens with a mission, if there is one. */
void celebrateZoneOf(uint32_t mission);

} // namespace Hollowmere
