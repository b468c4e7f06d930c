#pragma once

#include "tools/painting/canvas.h"

/** Buildings, boats, lanterns and branches for landscapes. Distances are in pixels. */
namespace landscape {

/** A tower with lit windows; (x, y) is the middle of its foot. */
void pagoda(Canvas& canvas, double x, double y, double height, int storeys, const Colour& wall,
            double lit);

/** A hanging paper lantern around (x, y). */
void lantern(Canvas& canvas, double x, double y, double size, double light = 1);

/** A paper balloon around (x, y), which a flame lifts into the sky. It is 53 high, its glow 100. */
void skyLantern(Canvas& canvas, double x, double y);

/** A boat with a lantern at its bow; (x, y) is the middle of its waterline. */
void boat(Canvas& canvas, double x, double y, double length);

/** A pine branch that reaches into the picture from (x, y), to the left if `length` is negative. */
void pine(Canvas& canvas, double x, double y, double length, const Colour& colour, uint32_t seed);

void petal(Canvas& canvas, double x, double y, double size, double degrees, const Colour& colour);
void petals(Canvas& canvas, int count, double smallest, double largest, uint32_t seed);

/** Small lights that rise over the water. */
void fireflies(Canvas& canvas, int count, double top, double bottom, uint32_t seed);

/** Paper lanterns that float on the water, smaller towards the shore. */
void floatingLanterns(Canvas& canvas, int count, double shore, uint32_t seed);

} // namespace landscape
