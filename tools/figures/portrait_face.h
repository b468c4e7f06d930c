#pragma once

#include "tools/figures/portrait_brush.h"

/** An eye with lids, lashes and a layered iris. `outer` is -1 if its outer corner is left. */
struct Eye {
    Spot at;
    double width, height; // half of it
    int outer;
};

/** Paints a human face around 0,0, which lies between the eyes. The person's fields shape it;
 *  notation.md lists them. */
void paintFace(Canvas& canvas, const Settings& person);
void paintEye(Canvas& canvas, const Settings& person, const Eye& eye);
