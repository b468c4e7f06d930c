#pragma once

#include "tools/painting/canvas.h"
#include "tools/scenery/description.h"

/** The canvas and settings of a picture behind the ground. */
struct Backcloth {
    Canvas& canvas;
    const Light& light;
    const Entry& wish;
    double horizon;    // y of the ground line, from the top
    double scale;      // map pixels for each pixel of the canvas
    double aside, top; // where the usual view begins on the canvas
    uint32_t seed;

    double size(const char* field, double otherwise) const {
        return number(wish, field, otherwise) / scale;
    }
};

/** The inside of a round wall, which is lit from above. It may begin below the open sky. */
void paintShaft(const Backcloth& cloth, const Colour& rock);
