#pragma once

#include "tools/painting/canvas.h"

namespace carpet {

/** Where a carpet ends: its height in the picture, and half of its width there. */
struct End {
    double y, half;
};

/** A woven runner around x with golden borders, on a floor or down a step. */
void runner(Canvas& canvas, double x, const End& far, const End& near, const Colour& wool);

} // namespace carpet
