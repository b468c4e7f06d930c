#pragma once

#include "tools/painting/canvas.h"

/** Houses on terraces above the water, on which their lights shine; 430 wide and 110 high. The
 *  middle of the quay is at (middle, shore). */
void village(Canvas& canvas, double middle, double shore, bool lit);
