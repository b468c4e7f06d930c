#pragma once

#include "tools/scenery/description.h"

/** The floors of the samsara tower: cells of stone above water or an abyss. Some have grown
 *  together to larger platforms, the others are joined by planks. */
namespace tower {

/** The distance from a point on a platform to its worn edge; negative in the gaps. */
double stoneDepth(Spot point, double gap);
/** The brightness of a bridge at that point, or 0 where there is none. */
double plankAt(Spot point, double gap);
/** The stone with moss at its edges and in its hollows, tinted by what is below the platforms. */
Colour overgrown(const Colour& stone, const Colour& below, Spot point, double inside);

} // namespace tower
