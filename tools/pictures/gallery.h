#pragma once

#include "canvas.h"

/// One file of the package.
struct Picture {
    std::string file; ///< below ui/image/, without ".png"
    int width, height;
    std::string purpose;
    std::function<void(Canvas&)> paint;
    /// The part of a nine-slice picture that stretches both ways; empty for other pictures.
    struct Centre {
        int x = 0, y = 0, width = 0, height = 0;
    } centre = {};
};

using Pictures = std::vector<Picture>;

/// Every picture of the package: those of the rooms below.
Pictures gallery();

Pictures panels();
Pictures buttons();
Pictures controls();
Pictures icons();
Pictures scenes();
Pictures titleParts();
