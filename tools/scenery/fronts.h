#pragma once

#include "tools/scenery/roofs.h"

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
double paintFront(Easel& easel, double y, const Front& front, const Style& style);

/** A beam with painted ends, or a plain one. */
void paintBeam(Canvas& canvas, double x, double y, double width, double height, const Colour& post,
               bool painted);

/** Carved blocks, one over the other, that carry an eave: from the height `y` up. */
void paintBrackets(Canvas& canvas, double y, double half, const Colour& post, bool painted);

/** Two drums of stone, one at each side of an entrance. */
void paintDrums(Canvas& canvas, double y, double half, double size);

/** A board with a name, on two cords. */
void paintSign(Canvas& canvas, const std::string& words, double x, double y, double size);
