#pragma once

#include "tools/painting/paths.h"

/** A round light that fades towards its edge. `light` is its opacity in the middle. */
inline void shine(Canvas& canvas, double x, double y, double radius, const Colour& colour,
                  double light) {
    canvas.fill(disc(x, y, radius), Paint::around(x, y, radius,
                                                  {colour.fade(light), colour.fade(light * 0.4),
                                                   colour.fade(light * 0.1), colour.fade(0)}));
}
