#pragma once

#include "tools/painting/canvas.h"

/** Blurs the whole canvas; the radius is in pixels. */
void blur(Canvas& canvas, double radius);

/** Makes the painted parts look embossed, with light from the top left. The depth is the width of
 *  the rounded edge in pixels; a negative strength makes them look engraved. */
void emboss(Canvas& canvas, double depth, double strength = 1);

/** Draws lines where colours meet, as if the outlines had been inked. */
void contour(Canvas& canvas, double strength);

/** Adds grain to the brightness, like that of paper. It also hides bands in gradients. */
void grain(Canvas& canvas, double strength, uint32_t seed = 7);

/** Makes outlines uneven, like a brush on rough paper: moves pixels by up to `reach`. */
void fray(Canvas& canvas, double reach, double size, uint32_t seed);

/** Lets light that reaches the edges of the picture end before them, where it would be cut off in a
 *  straight line. What is solid stays. */
void keepLightInside(Canvas& canvas, double reach);

/** A blurred silhouette of the path. */
void glow(Canvas& canvas, const Path& path, double radius, const Colour& colour,
          double strokeWidth = 0);
