#pragma once

#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

/** The world boss on the map where the hero is; empty on other maps. */
std::shared_ptr<QVPopulaceUnit> BossOnMap();

} // namespace Hollowmere
