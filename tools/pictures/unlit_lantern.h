#pragma once

#include "tools/painting/canvas.h"

/** A hanging lantern around (x, y) that nobody has lit yet: its paper is dark and cold. */
void unlitLantern(Canvas& canvas, double x, double y, double size);
/** Makes everything on the canvas as dark and cold. */
void extinguish(Canvas& canvas);
