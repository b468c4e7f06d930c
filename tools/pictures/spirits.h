#pragma once

#include "tools/painting/canvas.h"

/** Ghost fires: flames with a face. */
namespace spirits {

/** A fire around (x, y), about 104 units wide and 160 high. */
void fire(Canvas& canvas, double x, double y, const Colour& colour, double scale = 1);

} // namespace spirits
