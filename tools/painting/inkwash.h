#pragma once

#include "tools/painting/canvas.h"

/** Landscapes in ink, lit by a moon on their left. */
namespace inkwash {

/** The ink's colour: 0 is deep shade, 1 a summit in the moonlight. */
Colour tone(double bright);

/** A mountain that stands in the middle of the lower edge of its canvas, with its foot lost in
 *  mist. */
Canvas mountain(double width, double height, uint32_t seed);

} // namespace inkwash
