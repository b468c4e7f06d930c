#pragma once

#include "tools/painting/canvas.h"
#include "tools/scenery/description.h"

/** What lies or grows on a kind of ground. */
enum class Strewn { nothing, tufts, pebbles };

/** Adds these things to a ground with `fine` pixels for each unit, in the colours of what is below
 *  them. `sizeAt` tells how large they are at some height of the map. */
void strew(Canvas& canvas, double fine, const std::function<Strewn(Spot)>& kindAt,
           const std::function<double(double y)>& sizeAt);
