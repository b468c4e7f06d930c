#pragma once

#include "tools/figures/rig.h"
#include "tools/painting/canvas.h"
#include "tools/painting/noise.h"

/** Portraits are painted at this many pixels per unit and scaled down at the end. */
constexpr double kFine = 2;

/** A cubic curve. */
struct Curve {
    std::array<Spot, 4> points;

    Spot at(double part) const;
    Spot normal(double part) const;
    Curve mix(const Curve& other, double share) const;
};

/** The outline of a brush stroke; its widths are those at the start, in the middle and at the
 *  end. */
Path taper(const Curve& way, double start, double middle, double end);

/** A lock of hair or fur with a sheen; blunt ends are cut, others are pointed. A smooth lock shows
 * no single hairs and no ink. One that sprouts is pointed at its root, too. */
struct Lock {
    Curve way;
    double width, gloss;
    bool blunt, smooth, sprouts;
};
void paint(Canvas& canvas, const Lock& lock, const Colour& colour, Chance& chance);

/** Makes a flat layer look round: warm light from the upper right, cool shade at the lower left. */
void model(Canvas& layer, double reach, double strength);

/** Adds light to the edges that face this direction. */
void lightEdge(Canvas& picture, double reach, Spot direction, const Colour& colour);

/** Draws a layer above the picture, on which it casts a soft shadow. */
void cast(Canvas& picture, Canvas& layer, double reach);
