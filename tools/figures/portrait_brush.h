#pragma once

#include "tools/figures/rig.h"
#include "tools/painting/canvas.h"

#include <functional>

/** Portraits are painted at this many pixels per unit and scaled down at the end. */
constexpr double kFine = 2;

/** A cubic curve. */
struct Curve {
    std::array<Spot, 4> points;

    Spot at(double part) const;
    Spot normal(double part) const;
    Curve mix(const Curve& other, double share) const;
    /** What lies between two places on it. */
    Curve part(double from, double to) const;
};

/** The area along a curve, whose half width is a function of the place (0 to 1). */
Path ribbon(const Curve& way, const std::function<double(double)>& half);

/** The outline of a brush stroke; its widths are those at the start, in the middle and at the
 *  end. */
Path taper(const Curve& way, double start, double middle, double end);

/** Makes a flat layer look round: warm light from the upper right, cool shade at the lower left. */
void model(Canvas& layer, double reach, double strength);

/** Adds light to the edges that face this direction. */
void lightEdge(Canvas& picture, double reach, Spot direction, const Colour& colour);

/** Draws a layer above the picture, on which it casts a shadow: dark and sharp near its edge, soft
 *  further away. */
void cast(Canvas& picture, Canvas& layer, double reach);
