#pragma once

#include "tools/painting/canvas.h"

/** A picture of the package. */
struct Picture {
    /** The path below ui/image/, or with a leading slash that below the assets; without ".png". */
    std::string file;
    int width, height;
    std::string purpose;
    std::function<void(Canvas&)> paint;
    /** The part of a nine-slice picture that stretches in both directions; else empty. */
    struct Centre {
        int x = 0, y = 0, width = 0, height = 0;
    } centre = {};
};

/** The width of the backgrounds, for phones of 21:9. Other screens show their middle. */
constexpr int kWidest = 1708;
/** The part at each side that only long phones show. */
constexpr int kAside = (kWidest - 1280) / 2;

/** A painter for what shines: its light ends before the edges of the picture. */
std::function<void(Canvas&)> shining(std::function<void(Canvas&)> paint);

using Pictures = std::vector<Picture>;

/** Registers the pictures of one source file in the gallery. */
struct Room {
    explicit Room(Pictures (*paint)());
};

/** All pictures of the package. */
Pictures gallery();
