#pragma once

#include "tools/scenery/description.h"

/** The ground of a fight. It runs towards the horizon, so that the stones in front are larger than
 *  those behind, is lit in the middle, where the fighters stand, and dark at the corners. */
namespace battleground {

/** Below this height nobody stands: things there are dark and out of focus, like those beside a
 *  camera. */
constexpr double kForeground = 100;

/** The point of a flat plan that is seen at a point of the picture. */
Spot onPlan(Spot seen);
/** The same for the grain of materials, which also lies closer together further back. */
Spot onGrain(Spot seen);
/** How large things are, compared with those at the lower edge. */
double sizeAt(double y);
/** How much of the light in the middle reaches a point: 0 to 1. */
double litAt(Spot seen);

} // namespace battleground
