#pragma once

#include "tools/painting/canvas.h"

/** Cloth and smoke, which hang and rise in soft folds. Distances are in pixels. */
namespace drapery {

/** Heavy cloth inside the outline, with folds that run down from the height `top`. */
void cloth(Canvas& canvas, const Path& shape, double top, double fold, const Colour& colour,
           uint32_t seed);
/** A curtain at the side of a stage: it is gathered at `tie` by a golden cord. `reach` is its width
 *  at the top, negative for the curtain at the right. */
void curtain(Canvas& canvas, double edge, double reach, double tie, const Colour& colour,
             uint32_t seed);
/** Cloth that hangs in `count` bows from the height `top`, with a golden fringe. */
void bows(Canvas& canvas, double left, double right, double top, double deep, int count,
          const Colour& colour, uint32_t seed);
/** Smoke that rises from (x, bottom) and widens on its way to `top`. */
void smoke(Canvas& canvas, double x, double bottom, double top, double width, const Colour& colour,
           uint32_t seed);

} // namespace drapery
