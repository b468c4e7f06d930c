#pragma once

#include "tools/painting/canvas.h"

/** Draws the line that all figures have, around everything solid; the width is in pixels. */
void inkLine(Canvas& picture, double width, const Colour& colour);
