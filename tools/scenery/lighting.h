#pragma once

#include "tools/scenery/description.h"

#include <cstdint>

/** A light that stands or hangs over the ground. */
struct Lamp {
    Spot foot;
    double reach;
    Colour colour;
};

struct Oval {
    Spot foot, reach;
};

/** The ratio of width to depth of a circle on the ground, which is seen at a slant. */
constexpr double kSlant = 1.7;

/** The effect of lamps and shadows on the ground. It is computed for every eighth pixel, because
 *  both are soft. Coordinates are pixels, from the top of the picture. */
class Lighting {
public:
    Lighting(const std::vector<Lamp>& lamps, const std::vector<Oval>& shadows, int width,
             int height);

    double warm(int x, int y) const { return between(warm_, x, y); }
    double dark(int x, int y) const { return between(dark_, x, y); }
    /** The vertical reflection of lamps on the water below them. */
    double streak(int x) const;

private:
    double between(const std::vector<float>& grid, int x, int y) const;

    int columns_, rows_;
    std::vector<float> warm_, dark_, streaks_;
};
