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

/** The distance from the edge of a surface with round corners. Some stones lack a corner. */
double insideAt(const Stone& stone, double x, double y) {
    constexpr double round = 15, wide = (kCell - kGap) / 2, high = (kCell - kGap - kFace) / 2;
    const double across = std::abs(x) - wide + round, along = std::abs(y) - high + round;
    const double inside = round - std::hypot(std::max(across, 0.0), std::max(along, 0.0)) -
                          std::min(std::max(across, along), 0.0);
    const double lost = 110 * (speckle(stone.column, stone.row, 131) - 0.74);
    if (lost <= 0 || stone.row == kWay) return inside;
    const int corner = int(4 * speckle(stone.column, stone.row, 132));
    const double fromCorner = wide - (corner & 1 ? x : -x) + high - (corner & 2 ? y : -y);
    const double ragged =
        14 * wave((x + stone.column * 70) * 0.09, (y + stone.row * 70) * 0.09, 133);
    return std::min(inside, (fromCorner - 12 - lost - ragged) * 0.7);
}

/** How deep a crack is at a point, from 0 to 1. */
double crackAt(const Stone& stone) {
    if (speckle(stone.column, stone.row, 134) < 0.8 || stone.row == kWay) return 0;
    const double line =
        wave((stone.x + stone.column * 313) * 0.019, (stone.y + stone.row * 171) * 0.024, 135, 4);
    return ramp(0.014, 0.004, std::abs(line - 0.5));
}

/** A rug with a golden border, which somebody has left on the stone. */
Colour onRug(const Colour& seen, const Stone& stone) {
    const double frayed = 3 * wave(stone.x * 0.2 + stone.column * 31, stone.y * 0.2, 141);
    const double edge = std::min(35 - std::abs(stone.x), 25 - std::abs(stone.y)) - frayed;
    if (edge < 0) return seen.mix(palette::night, 0.35 * ramp(-5, 0, edge));
    const double weave = std::abs(std::remainder(stone.x + stone.y, 14)) *
                         std::abs(std::remainder(stone.x - stone.y, 14)) / 49;
    const Colour wool = Colour(0x8c3a3c).mix(palette::night, 0.25 + 0.2 * weave);
    const double line = ramp(1.8, 0.6, std::abs(edge - 6));
    return wool.mix(Colour(0xc69a58), 0.6 * std::max(line, ramp(0.86, 1, weave)));
}

/** The tower is old: some stones are under water, some under moss, and some have a rug. */
Colour aged(const Colour& seen, const Stone& stone, Spot point, double inside) {
    const double fate = speckle(stone.column, stone.row, 142);
    const double spots = wave(point.x * 0.03, point.y * 0.045, 143, 4);
    if (fate < 0.16) {
        const double middle = std::hypot(stone.x / 40, stone.y / 28);
        const double depth = 1 - middle + 1.2 * (spots - 0.55);
        const double glint = ramp(0.66, 0.74, wave(point.x * 0.035, point.y * 0.4, 144));
        const Colour water = palette::night.mix(Colour(0x3f8a98), 0.62 - 0.3 * ramp(0, 0.9, depth))
                                 .mix(palette::mist, 0.35 * glint);
        return seen.mix(water, 0.9 * ramp(0, 0.08, depth))
            .mix(palette::night, 0.4 * ramp(0.08, 0.02, std::abs(depth - 0.04)));
    }
    if (fate < 0.36) {
        const double thick = spots + 0.3 * ramp(24, 0, inside);
        const double tufts = wave(point.x * 0.22, point.y * 0.3, 145, 2);
        const Colour moss = Colour(0x6f9a52).mix(palette::night, 0.75 - 0.6 * tufts);
        return seen.mix(moss, 0.85 * ramp(0.6, 0.66, thick + 0.12 * (tufts - 0.5)));
    }
    return fate > 0.93 ? onRug(seen, stone) : seen;
}

} // namespace

Seen seenAt(Spot point) {
    const Stone stone(point);
    const double inside = insideAt(stone, stone.x, stone.y);
    double drop = 0;
    while (drop < kFace && insideAt(stone, stone.x, stone.y + drop) < 0) drop += 0.5;
    return {inside, stone.y < 0 ? drop : kFace};
}

bool isWay(Spot point) {
    return Stone(point).row == kWay;
}

Colour polished(const Colour& stone, Spot point, double inside) {
    const Stone own(point);
    const bool way = own.row == kWay;
    const double worn = wave(point.x * 0.03, point.y * 0.05, 97, 4);
    const double bright = 0.68 + 0.12 * speckle(own.column, own.row, 96) + 0.14 * (worn - 0.5) +
                          0.14 * own.y / kCell; // the far edge catches the light
    const Colour plain = way ? stone.mix(Colour(0xff9a62), 0.78) : stone;
    Colour seen = palette::night.mix(plain, std::min(bright, 1.0));

    // A lotus, which lies on the ground.
    const double x = own.x, y = own.y * 1.3, away = std::hypot(x, y);
    const double petals = 21 + 6 * std::cos(8 * std::atan2(y, x));
    const auto line = [](double off) { return ramp(2.2, 0.8, std::abs(off)); };
    if (way)
        seen = seen.mix(Colour(0xffe2a0), 0.9 * std::max(line(away - petals), line(away - 8)));
    else if (speckle(own.column, own.row, 99) > 0.88)
        seen = seen.mix(palette::night, 0.3 * std::max(line(away - petals), line(away - 8)));
    seen = seen.mix(palette::night, 0.35 * crackAt(own));
    constexpr double kFaint = 0.28; // what has gathered there must not look like an obstacle
    if (!way) seen = seen.mix(aged(seen, own, point, inside), kFaint);
    // The worn edge shines, most of all the one in front.
    return seen.mix(palette::white, (own.y < 0 ? 0.42 : 0.2) * ramp(3.4, 1, inside));
}

} // namespace tower
