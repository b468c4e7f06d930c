#pragma once

#include "tools/painting/canvas.h"

/** Finishes solid things that stand beside figures and houses: gives them the same ink lines, and
 *  the uneven colour of a wash on rough paper. Light and shadows around them stay soft. Paint fires
 *  afterwards, because ink would put them out. `lines` is the strength of the lines inside. */
void brushwork(Canvas& things, double lines = 0.75);
