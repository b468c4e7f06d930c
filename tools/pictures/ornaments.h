#pragma once

#include "tools/painting/canvas.h"

/** Parts that panels, buttons and frames have in common. */
namespace ornaments {

/** Polished gold from top to bottom. */
Paint gilding(double top, double bottom);

/** Repeats the path of the top left corner in all four corners of a rectangle from (0, 0). */
Path corners(const Path& topLeft, double width, double height);

/** A gilded, rounded wire along the path. */
void wire(Canvas& canvas, const Path& path, double thickness);

/** A cloud scroll for a top left corner, about 40 units wide. */
Path scroll(double x, double y, double scale = 1);

/** A lotus seen from the side, standing on (x, y), about 40 units wide. */
void lotus(Canvas& canvas, double x, double y, double scale);

/** The gold of money, which is richer than that of frames. */
constexpr Colour coinLight = 0xffe27a, coinGold = 0xf2a82b, coinShade = 0x9a4e12;

/** An ingot around (x, y), about 60 units wide. */
void ingot(Canvas& canvas, double x, double y, double scale, double degrees = 0);

/** Rounds the corners of a view and frames it with gold. */
void frame(Canvas& canvas);

} // namespace ornaments
