#pragma once

#include "tools/figures/portrait_brush.h"
#include "tools/painting/noise.h"

/** A lock of hair or fur with a sheen; blunt ends are cut, others are pointed. A smooth lock shows
 *  no single hairs and no ink. One that sprouts is pointed at its root, too. */
struct Lock {
    Curve way;
    double width, gloss;
    bool blunt, smooth, sprouts;
};
void paint(Canvas& canvas, const Lock& lock, const Colour& colour, Chance& chance);

/** Hair that falls over the head from its crown. It parts above each notch of its outline, in arcs
 *  that bulge, and one band of light runs around all of it. */
struct Mane {
    Path outline;
    Spot crown;
    double bulge, shine, gloss; // `shine` is the height of the band
};
/** Paints what is inside the outline, above its colour. */
void paint(Canvas& canvas, const Mane& mane, const Colour& colour);
