#pragma once

#include "tools/painting/canvas.h"

/** Softens everything on the canvas; the radius is in pixels. */
void blur(Canvas& canvas, double radius);

/** Lights what is painted as if it stood out from the ground, with the lamp at the top left.
 *  The depth is the width of the rounded edge in pixels; a negative strength presses it in. */
void emboss(Canvas& canvas, double depth, double strength = 1);

/** Roughens the brightness like paper and dry brushes do. It breaks up bands in gradients, too. */
void grain(Canvas& canvas, double strength, uint32_t seed = 7);

/** Frays outlines like a brush on rough paper: moves what is painted by up to `reach` pixels. */
void fray(Canvas& canvas, double reach, double size, uint32_t seed);

/** A blurred silhouette of the path. */
void glow(Canvas& canvas, const Path& path, double radius, const Colour& colour,
          double strokeWidth = 0);
