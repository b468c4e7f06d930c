#pragma once

#include "tools/figures/rig.h"
#include "tools/painting/canvas.h"

/** Paints the round face of a young person around 0,0: large eyes, a hint of a nose and a small
 *  mouth. The fields are those of other faces. */
void paintYouth(Canvas& canvas, const Settings& person);

/** How far the eyes, the nose and the mouth are from their usual places. `turn` is 1 for a head
 *  that looks further to the right and -1 for one that looks at us; a `lowered` one looks down. */
Spot featuresAt(const Settings& person);
