#pragma once

#include "tools/painting/canvas.h"

/** The name of the game, centred on (x, y); about 600 units wide at scale 1. */
void title(Canvas& canvas, double x, double y, double scale = 1);
