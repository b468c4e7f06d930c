#pragma once

#include "tools/painting/canvas.h"

/** The four characters of the game's name, 空谷幽冥, written with a brush: pressed down at the
 *  start of each stroke, thin in its middle. `number` is 0 to 3; (x, y) is its centre. */
Path brushed(int number, double x, double y, double size);

/** The streaks at the ends of its long strokes where the brush has run dry. */
Path dryStreaks(int number, double x, double y, double size);
