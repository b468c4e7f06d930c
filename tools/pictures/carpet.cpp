#include "tools/pictures/carpet.h"

#include "tools/painting/noise.h"

#include <algorithm>
#include <cmath>

using namespace palette;

namespace {

/** How much gold thread the pattern has at a point. Both distances are in halves of the width:
 *  `across` from the middle, `along` from the far end. */
double goldThread(double across, double along) {
    const auto band = [across](double from, double to) {
        return ramp(from - 0.015, from + 0.015, across) * ramp(-to - 0.015, -to + 0.015, -across);
    };
    const auto wave = [](double value) { return std::abs(value - std::floor(value) - 0.5) * 2; };
    const double teeth = ramp(0.42, 0.58, wave(along * 4) + (across - 0.86) / 0.12 - 0.5);
    const double lozenge = wave(along * 2.5) + wave(across * 2.5 + 0.5);
    const double field =
        ramp(0.86, 0.94, lozenge) * ramp(-1.14, -1.06, -lozenge) + ramp(1.62, 1.72, lozenge);
    return std::max({band(0.74, 0.78), band(0.94, 0.99), band(0.8, 0.92) * teeth * 0.8,
                     (across < 0.7 ? field : 0) * 0.55});
}

} // namespace

void carpet::runner(Canvas& canvas, double x, const End& far, const End& near, const Colour& wool) {
    Canvas cloth = canvas.blank();
    cloth.fill(
        [&](cairo_t* pen) {
            cairo_move_to(pen, x - far.half, far.y);
            cairo_line_to(pen, x + far.half, far.y);
            cairo_line_to(pen, x + near.half, near.y);
            cairo_line_to(pen, x - near.half, near.y);
            cairo_close_path(pen);
        },
        white);
    cloth.eachPixel(cloth.painted(0), [&](int column, int row, uint32_t& pixel) {
        const double down = std::clamp(row + 0.5, far.y, near.y) - far.y;
        const double half = far.half + (near.half - far.half) * down / (near.y - far.y);
        const double gilt = goldThread(std::abs(column + 0.5 - x) / half, down / half);
        const double shade = 0.26 * speckle(column, row / 2, 77) + (row % 3 ? 0 : 0.08);
        pixel = toPixel(wool.mix(gold, gilt * 0.8).mix(night, shade).fade((pixel >> 24) / 255.0));
    });
    canvas.draw(cloth);
}
