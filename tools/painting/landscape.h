#pragma once

#include "tools/painting/canvas.h"

/** Brushes for the valleys of the game: ink mountains in mist under the moon.
 *  They work on canvases without a scaled pen; distances are pixels. */
namespace landscape {

void sky(Canvas& canvas, const Colour& zenith, const Colour& horizon, double bottom, uint32_t seed);

void moon(Canvas& canvas, double x, double y, double radius);

struct Range {
    double foot;  // y of the mountains' feet
    double rise;  // how far the highest peaks stand above it
    double width; // of a peak
    Colour rock;  // colour of the ridges
    Colour haze;  // colour that the slopes fade into
    double moonX; // slopes are lit from there
    uint32_t seed;
    double gap = 0.7; // how much lower the range is where the moon shines through
};
void mountains(Canvas& canvas, const Range& range);

/** A drifting bank of mist around the height y. */
void mist(Canvas& canvas, double y, double thickness, const Colour& colour, uint32_t seed);

/** Everything below the shore becomes still water that mirrors what stands above it. */
void water(Canvas& canvas, double shore, const Colour& depth, uint32_t seed);

/** The moon's path of light on the water. */
void shimmer(Canvas& canvas, double x, double shore, double width, uint32_t seed);

/** Darkens the borders, so that the eye stays in the middle. */
void vignette(Canvas& canvas, double strength);

} // namespace landscape
