#pragma once

#include "tools/painting/canvas.h"

/** One file of the package. */
struct Picture {
    /** Below ui/image/, or below the package's assets with a leading slash; without ".png". */
    std::string file;
    int width, height;
    std::string purpose;
    std::function<void(Canvas&)> paint;
    /** The part of a nine-slice picture that stretches both ways; empty for other pictures. */
    struct Centre {
        int x = 0, y = 0, width = 0, height = 0;
    } centre = {};
};

using Pictures = std::vector<Picture>;

/** Registers the pictures of one source file in the gallery. */
struct Room {
    explicit Room(Pictures (*paint)());
};

/** All pictures of the package. */
Pictures gallery();
