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

/** Seen at a slant, the ground is this much less deep than wide. */
constexpr double kSlant = 1.7;

/** What lamps and shadows do to the ground. Both are soft: they are worked out for every eighth
 *  pixel. Places are pixels of the picture, from its top. */
class Lighting {
public:
    Lighting(const std::vector<Lamp>& lamps, const std::vector<Oval>& shadows, int width,
             int height);

    double warm(int x, int y) const { return between(warm_, x, y); }
    double dark(int x, int y) const { return between(dark_, x, y); }
    /** The long light that lamps draw on the water below them. */
    double streak(int x) const;

private:
    double between(const std::vector<float>& grid, int x, int y) const;

    int columns_, rows_;
    std::vector<float> warm_, dark_, streaks_;
};
