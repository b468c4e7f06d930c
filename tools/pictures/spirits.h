#pragma once

#include "tools/painting/canvas.h"

/** Ghost fires, which are flames with a face, and ghosts in clothes. */
namespace spirits {

/** A fire around (x, y), about 104 units wide and 160 high. */
void fire(Canvas& canvas, double x, double y, const Colour& colour, double scale = 1);

enum class Hat { straw, cloth, cap, official };
enum class Mood { glad, grim, merry, asleep };

/** A ghost in his working clothes. */
struct Worker {
    Colour sheet, clothes;
    Hat hat;
    Mood mood;
};

/** Paints him without his hands on a field of 120 by 128; his hem is at the height 122. */
void paintWorker(Canvas& canvas, const Worker& worker);
void paintHand(Canvas& canvas, double x, double y, const Worker& worker);

/** Draws a part of a figure with an ink line, a rounded surface, and the light of a lamp on its
 *  right edge. */
void drawLit(Canvas& canvas, Canvas& part, double depth);

} // namespace spirits
