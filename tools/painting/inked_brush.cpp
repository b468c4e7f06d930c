/*
 * Turns shapes given in the brush's units into canvas paths and paints them, with or without ink.
 * Paths get their origin and unit from placed() or placedOval(), while line widths are multiplied
 * by the unit separately. Ink goes down first, so the colour covers its middle.
 */
#include "tools/painting/inked_brush.h"

#include "tools/painting/paths.h"

void InkedBrush::part(const char* shape, const Colour& colour) {
    inked(placed(shape), colour);
}

void InkedBrush::roundPart(double x, double y, double wide, double high, const Colour& colour) {
    inked(placedOval(x, y, wide, high), colour);
}

void InkedBrush::rod(const char* way, double width, const Colour& colour) {
    // The ink shows by `ink_` on both sides: a width of 2 with ink 0.1 puts 2.2 beneath 2.
    stroke(way, width + 2 * ink_, kInk);
    stroke(way, width, colour);
}

void InkedBrush::spot(const char* shape, const Colour& colour) {
    canvas_.fill(placed(shape), colour);
}

void InkedBrush::roundSpot(double x, double y, double wide, double high, const Colour& colour) {
    canvas_.fill(placedOval(x, y, wide, high), colour);
}

void InkedBrush::stroke(const char* way, double width, const Colour& colour) {
    canvas_.stroke(placed(way), width * unit_, colour);
}

Path InkedBrush::placed(const char* shape) const {
    return moved(outline(shape), x_, y_, unit_);
}

Path InkedBrush::placedOval(double x, double y, double wide, double high) const {
    return moved(oval(x, y, wide, high), x_, y_, unit_);
}

void InkedBrush::inked(const Path& shape, const Colour& colour) {
    canvas_.stroke(shape, 2 * ink_ * unit_, kInk); // its inner half is covered
    canvas_.fill(shape, colour);
}
