#pragma once

#include "tools/painting/canvas.h"

/** The patterns of Chinese windows and doors. */
enum class Lattice {
    steps,    // rectangles in rectangles, joined by short bars
    ice,      // like cracked ice
    shells,   // hexagons, like the back of a tortoise
    coins,    // rings that overlap
    blossoms, // diamonds with a flower at each crossing
    lamps,    // a large open frame, held by knots
};

struct Bars {
    double cell;      // distance between the bars
    double thickness; // of a bar
    Colour colour;
};

/** Fills the field from (x, y) with the bars of a lattice, without a frame around it. */
void drawLattice(Canvas& canvas, Lattice lattice, double x, double y, double width, double height,
                 const Bars& bars);
