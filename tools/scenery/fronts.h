#pragma once

#include "tools/painting/roofs.h"
#include "tools/painting/timberwork.h"
#include "tools/scenery/thing.h"

/** The covering of a roof tells how rich the house is, and so the rest. */
architecture::Style styleOf(const Entry& wish);

/** What the middle of a front is. */
enum class Entrance { none, door, shop };

/** The front of one floor: `half` is half its width, `lit` the light behind its windows. */
struct Front {
    double half, height;
    Colour wall;
    double lit;
    Entrance entrance;
};

/** Paints a front whose foot is at the height `y`. Returns the height of its eave. */
double paintFront(Easel& easel, double y, const Front& front, const architecture::Style& style);
