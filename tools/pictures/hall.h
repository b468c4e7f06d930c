#pragma once

#include "tools/painting/canvas.h"

/** Paints a lit hall of one or more storeys, whose foot is at (0, 0) of the pen. A storey is
 * `storey` high, and the lowest one reaches `half` to both sides. */
void paintHall(Canvas& canvas, double half, double storey, int storeys);
