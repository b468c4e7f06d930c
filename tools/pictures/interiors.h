#pragma once

#include "tools/painting/canvas.h"

/** Materials of rooms, and their light. Distances are in pixels. */
namespace interiors {

constexpr Colour lacquer = 0x3a1712, timber = 0x4a2d1a;

/** Boards with their grain, side by side across the direction in which they run. */
void boards(Canvas& canvas, const Canvas::Area& area, double width, bool upright,
            const Colour& wood, uint32_t seed);
void bricks(Canvas& canvas, const Canvas::Area& area, const Colour& stone, uint32_t seed);
/** Slabs of stone from `top` to `bottom`, which grow towards the viewer. */
void paving(Canvas& canvas, int top, int bottom, const Colour& stone, uint32_t seed);
/** A round, lacquered pillar around x. */
void pillar(Canvas& canvas, double x, double width, const Colour& colour);
/** A body with rounded edges and a shadow; `depth` is the width of the edges. */
void solid(Canvas& canvas, const Path& shape, const Paint& paint, double depth);
/** The light of a lantern on the surfaces around it. */
void pool(Canvas& canvas, double x, double y, double radius, const Colour& colour, double light);
void stars(Canvas& canvas, int count, double bottom, uint32_t seed);
/** A fire whose foot stands around (x, y), with its sparks. */
void flames(Canvas& canvas, double x, double y, double width, double height, const Colour& outer,
            const Colour& inner, uint32_t seed);

} // namespace interiors
