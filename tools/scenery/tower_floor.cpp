#include "tools/scenery/tower_floor.h"

#include "tools/painting/noise.h"
#include "tools/scenery/patterns.h"

#include <algorithm>
#include <cmath>

namespace tower {

using pattern::kCell;

namespace {

constexpr double kGap = 7;
/** Stones lie this much lower than their cells, so that figures stand on their middle. */
constexpr double kLower = 24;
/** The row of the entrance and the gate. */
constexpr int kWay = 4;

/** A stone, and a point seen from the middle of its surface. */
struct Stone {
    int column, row;
    double x, y;

    explicit Stone(Spot point)
        : column(int(std::floor(point.x / kCell))),
          row(int(std::floor((point.y + kLower) / kCell))), x(point.x - (column + 0.5) * kCell),
          y(point.y + kLower - (row + 0.5) * kCell - (kGap + kFace) / 2) {}
};

/** The distance from the edge of a surface with round corners. */
double insideAt(double x, double y) {
    constexpr double round = 15, wide = (kCell - kGap) / 2, high = (kCell - kGap - kFace) / 2;
    const double across = std::abs(x) - wide + round, along = std::abs(y) - high + round;
    return round - std::hypot(std::max(across, 0.0), std::max(along, 0.0)) -
           std::min(std::max(across, along), 0.0);
}

} // namespace

Seen seenAt(Spot point) {
    const Stone stone(point);
    const double inside = insideAt(stone.x, stone.y);
    double drop = 0;
    while (drop < kFace && insideAt(stone.x, stone.y + drop) < 0) drop += 0.5;
    return {inside, stone.y < 0 ? drop : kFace};
}

Colour polished(const Colour& stone, Spot point, double inside) {
    const Stone own(point);
    const bool way = own.row == kWay;
    const double worn = wave(point.x * 0.03, point.y * 0.05, 97, 4);
    const double bright = 0.84 + 0.1 * speckle(own.column, own.row, 96) + 0.2 * (worn - 0.5) +
                          0.14 * own.y / kCell; // the far edge catches the light
    const Colour plain = way ? stone.mix(Colour(0xff9a62), 0.78) : stone;
    Colour seen = palette::night.mix(plain, std::min(bright, 1.0));

    // A lotus, which lies on the ground.
    const double x = own.x, y = own.y * 1.3, away = std::hypot(x, y);
    const double petals = 21 + 6 * std::cos(8 * std::atan2(y, x));
    const auto line = [](double off) { return ramp(2.2, 0.8, std::abs(off)); };
    if (way)
        seen = seen.mix(Colour(0xffe2a0), 0.9 * std::max(line(away - petals), line(away - 8)));
    else if (speckle(own.column, own.row, 99) > 0.72)
        seen = seen.mix(palette::night, 0.2 * std::max(line(away - 26), line(away - 18)));
    // The worn edge shines, most of all the one in front.
    return seen.mix(palette::white, (own.y < 0 ? 0.42 : 0.2) * ramp(3.4, 1, inside));
}

} // namespace tower
