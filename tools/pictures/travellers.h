#pragma once

#include "tools/painting/canvas.h"

/** Those who look at the great lamp from a rock, seen from behind: the lamp keeper with his
 * lantern, the girl of the tea stall and her cat. The ground is at `ground`, from the left edge to
 * x = 390. */
void travellers(Canvas& canvas, double ground);
