#pragma once

#include "tools/painting/canvas.h"

/** Landscapes of the game: ink mountains in mist under the moon. For canvases whose pen is not
 *  scaled; distances are in pixels. */
namespace landscape {

void sky(Canvas& canvas, const Colour& zenith, const Colour& horizon, double bottom, uint32_t seed);

void moon(Canvas& canvas, double x, double y, double radius);

struct Range {
    double foot;  // y of the foot of the mountains
    double rise;  // height of the highest peaks above it
    double width; // of a peak
    Colour rock;  // colour of the ridges
    Colour haze;  // colour of the lower slopes, in the haze
    double moonX; // the slopes are lit from this side
    uint32_t seed;
    double gap = 0.7; // fraction by which the peaks below the moon are lower
};
void mountains(Canvas& canvas, const Range& range);

/** The height of a slope with sharp crests that run down from the summit and fork. `across` and
 *  `down` are the distances from it, in widths of the mountain. */
double crests(double across, double down, uint32_t seed);

/** A drifting bank of mist around the height y. */
void mist(Canvas& canvas, double y, double thickness, const Colour& colour, uint32_t seed);

/** Turns everything below the shore into still water with a reflection. */
void water(Canvas& canvas, double shore, const Colour& depth, uint32_t seed);

/** The reflection of the moon on the water. */
void shimmer(Canvas& canvas, double x, double shore, double width, uint32_t seed);

/** Grass from the height `top` down. */
void grass(Canvas& canvas, int top, const Colour& colour, uint32_t seed);

/** Darkens the borders, to emphasise the middle. */
void vignette(Canvas& canvas, double strength);

} // namespace landscape
