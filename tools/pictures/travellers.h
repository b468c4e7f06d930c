#pragma once

#include "tools/painting/canvas.h"

/** Those who look at the great lamp, seen from behind: the lamp keeper with his lantern, the girl
 *  of the tea stall and her cat. They stand at the height `ground`, from x = 0 to 415. */
void travellers(Canvas& canvas, double ground);

// What moves is painted alone: the ends of the keeper's scarf, whose right ends are at his neck,
// and the tail of the cat.
void upperScarfEnd(Canvas& canvas);
void lowerScarfEnd(Canvas& canvas);
void catsTail(Canvas& canvas);
