#pragma once

#include "tools/painting/canvas.h"

/** The sign at one of the eight places around a circle, clockwise from the top: three lines, whole
 *  or broken, to be stroked. It is 1 wide and 1 high, around the origin, and its lower side is
 *  towards the middle of the circle. */
Path trigram(int place);
