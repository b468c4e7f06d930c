/*
 * Maps brightness to a scale of ink colours and paints a mountain with it. mountain() first
 * computes the outline's height for the columns, then shades the pixels beneath it by their depth
 * inside the outline, their side of a wavering crest, and noise for the furrows.
 */
#include "tools/painting/inkwash.h"

#include "tools/painting/noise.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace inkwash {

Colour tone(double bright) {
    static constexpr std::array<Colour, 6> kInk = {0x0a1722, 0x14303c, 0x28505a,
                                                   0x4f8086, 0x93b8b4, 0xe4efe0};
    // Staying below 1 keeps the next colour inside the array: 1 becomes 4.995, between the last
    // two, and 0.5 becomes 2.5, halfway between the third and the fourth.
    const double place = std::clamp(bright, 0.0, 0.999) * (kInk.size() - 1);
    return kInk[size_t(place)].mix(kInk[size_t(place) + 1], place - std::floor(place));
}

Canvas mountain(double width, double height, uint32_t seed) {
    Canvas rock(int(width) + 2, int(height * 1.25) + 2);
    const double foot = rock.height(), half = width / 2;
    const float self = float(seed % 977);
    const double detail = std::max(1.0, height / 120);
    std::vector<double> outline; // with one column more on each side
    for (int column = -1; column <= rock.width(); ++column) {
        // 0 in the middle and 1 at the sides; the cap keeps the base of the outer power from going
        // negative.
        const double across = std::min(1.0, std::abs((column + 0.5) / half - 1));
        const double bulge = cloudNoise(float(column / half * 2.4) + self, 3, seed, 5);
        outline.push_back(height * std::pow(1 - std::pow(across, 1.25), 1.15) *
                          (0.62 + 0.76 * bulge));
    }
    rock.eachPixel([&](int column, int row, uint32_t& pixel) {
        // The outline begins at column -1, so column 0 is entry 1 and has a neighbour on both
        // sides for the slope.
        const size_t place = size_t(column) + 1;
        const double across = (column + 0.5) / half - 1, rise = foot - row, top = outline[place];
        const double steep = (outline[place + 1] - outline[place - 1]) / 2;
        // Dividing by the slope's length turns vertical depth into distance: 10 pixels below a
        // slope of 1 are about 7 from it.
        const double inside = (top - rise) / std::hypot(1, steep); // from the outline
        if (inside <= 0 || top <= 0) return;
        const double up = rise / height;
        const double crest = 0.75 * (noise(float(up * 3.2), self, seed + 1) - 0.5) +
                             0.16 * (noise(float(up * 11), self, seed + 3) - 0.5);
        const double side = across - crest * (1 - up * 0.5);
        const double lit = ramp(0.16, -0.12, side) * (1 - 0.35 * ramp(-0.2, -0.9, side));
        // Furrows run down from the crest.
        const double furrows = cloudNoise(float(side * 8 * detail / (0.35 + 1 - up)) + self,
                                          float(up * 3.4 * detail), seed + 2, 5) -
                               0.5;
        double bright = 0.1 + lit * (0.26 + 0.4 * up) + furrows * (0.42 + 0.5 * lit);
        bright += ramp(3, 0.5, inside) * (side < 0 ? 0.34 : 0.05);
        pixel = toPixel(tone(bright).fade(std::min(inside, 1.0) * ramp(0.02, 0.42, rise / top)));
    });
    return rock;
}

} // namespace inkwash
