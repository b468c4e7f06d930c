#pragma once

#include "tools/figures/rig.h"
#include "tools/painting/canvas.h"

/** Paints the round face of a young person around 0,0: large eyes, a hint of a nose and a small
 *  mouth. The fields are those of other faces. */
void paintYouth(Canvas& canvas, const Settings& person);
