#pragma once

#include "tools/scenery/description.h"

/** The floors of the samsara tower: a stone for each cell, seen a little from the front like the
 *  figures on them. */
namespace tower {

/** How high a stone is above what lies in the gaps. */
constexpr double kFace = 15;

/** What is seen of a stone at a point. */
struct Seen {
    double inside; // the distance from its edge; negative in the gaps and on its front
    double drop;   // how far below the edge its front is seen there; kFace is its foot
};
Seen seenAt(Spot point);

/** Whether a point lies on the straight way to the gate. */
bool isWay(Spot point);

/** The stone's colour. Those of the straight way to the gate are warm, with a golden lotus. */
Colour polished(const Colour& stone, Spot point, double inside);

} // namespace tower
