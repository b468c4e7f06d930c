#pragma once

#include "canvas.h"

/// Brushes for the valleys of the game: ink mountains in mist, lit by the moon and by lanterns.
/// They work on canvases without a scaled pen; distances are pixels.
namespace landscape {

void sky(Canvas& canvas, const Colour& zenith, const Colour& horizon, double bottom, uint32_t seed);

void moon(Canvas& canvas, double x, double y, double radius);

struct Range {
    double foot;  ///< y of the mountains' feet
    double rise;  ///< how far the highest peaks stand above it
    double width; ///< of a peak
    Colour rock;  ///< colour of the ridges
    Colour haze;  ///< colour that the slopes fade into
    double moonX; ///< slopes are lit from there
    uint32_t seed;
    double gap = 0.7; ///< how much lower the range is where the moon shines through
};
void mountains(Canvas& canvas, const Range& range);

/// A drifting bank of mist around the height y.
void mist(Canvas& canvas, double y, double thickness, const Colour& colour, uint32_t seed);

/// Everything below the shore becomes still water that mirrors what stands above it.
void water(Canvas& canvas, double shore, const Colour& depth, uint32_t seed);

/// The moon's path of light on the water.
void shimmer(Canvas& canvas, double x, double shore, double width, uint32_t seed);

/// Paper lanterns that float on the water, smaller towards the shore.
void floatingLanterns(Canvas& canvas, int count, double shore, uint32_t seed);

/// A tower with lit windows; (x, y) is the middle of its foot.
void pagoda(Canvas& canvas, double x, double y, double height, int storeys, const Colour& wall,
            double lit);

/// A hanging paper lantern around (x, y).
void lantern(Canvas& canvas, double x, double y, double size, double light = 1);

/// A boat with a lantern at its bow; (x, y) is the middle of its waterline.
void boat(Canvas& canvas, double x, double y, double length);

/// A pine branch that reaches into the picture from (x, y); a negative length reaches to the left.
void pine(Canvas& canvas, double x, double y, double length, const Colour& colour, uint32_t seed);

void petal(Canvas& canvas, double x, double y, double size, double degrees, const Colour& colour);
void petals(Canvas& canvas, int count, double smallest, double largest, uint32_t seed);

/// Small lights that rise over the water.
void fireflies(Canvas& canvas, int count, double top, double bottom, uint32_t seed);

/// Darkens the borders, so that the eye stays in the middle.
void vignette(Canvas& canvas, double strength);

} // namespace landscape
