#pragma once

#include "Classes/UI/GameControls/Forward.h"
#include "engine/object.h"

#include <array>

namespace Hollowmere {

/** The controls of the food materials in a dialog. */
using FoodCounters = std::array<pane::Weak<IconValueCtl>, 5>;

/** Shows for each material the amount and the storage space. */
void showFood(const FoodCounters& controls);

} // namespace Hollowmere
