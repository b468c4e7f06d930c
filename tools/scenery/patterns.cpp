/*
 * Works out how bright the ground is at a point for each material, from the coordinates alone and
 * with nothing kept between calls. Two ways of laying stones carry the masonry: blocks lays rows
 * with shifted joints and also serves planks and bricks, while Flag finds irregular stones, which
 * flags shades for slabs and cracked. Tiles and carpet repeat a fixed grid, and the loose grounds
 * are sums of noise. The seeds differ between patterns so that their noise does not line up,
 * except for 75, which drifts and snow share.
 */
#include "tools/scenery/patterns.h"

#include "tools/painting/noise.h"

#include <algorithm>
#include <cmath>

double wave(double x, double y, uint32_t seed, int octaves) {
    return cloudNoise(float(x), float(y), seed, octaves);
}

namespace pattern {

double blocks(double x, double y, double high, double wide, double joint) {
    // The noise goes in before the row is taken, so joints, light and row number all follow the
    // same bent line.
    const double place = y / high + 0.25 * wave(x * 0.006, y * 0.02, 61, 2);
    const int row = int(std::floor(place));
    const double shifted = x / wide + speckle(row, 3, 62);
    const auto edge = [&](int column) { return column + 0.5 * (speckle(column, row, 63) - 0.5); };
    // The floor is a first guess, since the edges are shifted. With shifted 4.1 and edge(4) at
    // 4.2, the point belongs to column 3.
    int column = int(std::floor(shifted));
    if (shifted < edge(column)) --column;
    if (shifted >= edge(column + 1)) ++column;
    const double across = std::min(shifted - edge(column), edge(column + 1) - shifted) * wide;
    const double down = (place - row) * high, up = high - down;
    const double inside = ramp(0, joint, std::min({across, down, up}));
    // Lightens the side of the row with the greater y and darkens the other, which makes the block
    // look raised.
    const double lit = 0.16 * ramp(joint * 3, joint, up) - 0.12 * ramp(joint * 3, joint, down);
    const double own = 0.82 + 0.36 * speckle(column, row, 64);
    return (own + lit) * (0.42 + 0.58 * inside) * (0.9 + 0.22 * wave(x * 0.07, y * 0.12, 65));
}

namespace {

/** A flat stone of any shape, fitted to its neighbours, which covers a point. Lengths are shares of
 *  its size. */
struct Flag {
    int number = 0;
    double middleX = 0, middleY = 0;
    double joint = 0; // the distance from its edge

    // Tries the nine grid cells around the point, as a stone's shifted middle may lie outside the
    // cell that holds the point. The nearest middle owns it.
    Flag(double x, double y, double wide, double high) {
        const double column = std::floor(x / wide), row = std::floor(y / high);
        double nearest = 81, second = 81; // squares
        for (int dy = -1; dy <= 1; ++dy)
            for (int dx = -1; dx <= 1; ++dx) {
                const int atX = int(column) + dx, atY = int(row) + dy;
                // Odd rows move by half a stone. The bit test also holds for negative rows, where
                // a remainder would give -1.
                const double midX =
                    atX + 0.5 + 0.62 * (speckle(atX, atY, 81) - 0.5) + 0.5 * (atY & 1);
                const double midY = atY + 0.5 + 0.5 * (speckle(atX, atY, 82) - 0.5);
                const double across = x / wide - midX, down = y / high - midY;
                const double away = across * across + down * down;
                if (away < nearest) {
                    second = nearest;
                    nearest = away;
                    number = atX * 131 + atY;
                    middleX = midX;
                    middleY = midY;
                } else {
                    second = std::min(second, away);
                }
            }
        // Zero where two middles are equally near, which is the border. Squares of 0.04 and 0.49
        // give 0.7 - 0.2 = 0.5.
        joint = std::sqrt(second) - std::sqrt(nearest);
    }
};

constexpr double kSlabWide = 62, kSlabHigh = 33, kTileWide = 104, kTileHigh = 44;

double flags(double x, double y, double wide, double high) {
    const Flag flag(x, y, wide, high);
    const double own = 0.8 + 0.24 * speckle(flag.number, 5, 83);
    const double tilt = 0.22 * (y / high - flag.middleY) * (speckle(flag.number, 6, 84) + 0.3);
    const double worn = 0.16 * wave(x * 0.05, y * 0.09, 85);
    // The last term is a thin bright rim just inside the joint, gone again at 0.22.
    return (own + tilt + worn) * (0.5 + 0.5 * ramp(0.02, 0.13, flag.joint)) +
           0.1 * ramp(0.22, 0.12, flag.joint) * ramp(0.06, 0.12, flag.joint);
}

} // namespace

double slabs(double x, double y) {
    return flags(x, y, kSlabWide, kSlabHigh);
}

// Must use the same sizes as slabs, or the middle belongs to another stone than the one painted.
double middleOfSlab(double x, double y) {
    return Flag(x, y, kSlabWide, kSlabHigh).middleX * kSlabWide;
}

double middleOfTile(double x, double) {
    // The tiles are not shifted from row to row, so y does not matter. For x = 230 the column is 2
    // and the middle 260.
    return (std::floor(x / kTileWide) + 0.5) * kTileWide;
}

double tiles(double x, double y) {
    // Laid in a grid, every other one polished.
    constexpr double wide = kTileWide, high = kTileHigh;
    const int column = int(std::floor(x / wide)), row = int(std::floor(y / high));
    const double across = x - column * wide, down = y - row * high;
    // Depth counts 1.6 times, so the joint of 2.4 across is 1.5 pixels deep.
    const double edge = std::min({across, wide - across, (down)*1.6, (high - down) * 1.6});
    const double own = 0.86 + 0.16 * ((column + row) & 1) + 0.1 * speckle(column, row, 91);
    const double inlay = 0.1 * ramp(7, 9, edge) - 0.12 * ramp(11, 13, edge);
    return (own + inlay + 0.14 * (wave(x * 0.03, y * 0.06, 92) - 0.5)) *
           (0.55 + 0.45 * ramp(0, 2.4, edge));
}

double cells(double, double) {
    return 1;
}

double carpet(double x, double y) {
    constexpr double wide = 92, high = 46;
    const double across = std::abs(x / wide - std::floor(x / wide) - 0.5);
    const double down = std::abs(y / high - std::floor(y / high) - 0.5);
    // Runs from 0 in the middle of a repeat to 1 at its corners, so equal values form diamonds.
    const double diamond = across + down;
    const double woven = 0.12 * ramp(0.02, 0, std::abs(diamond - 0.42)) +
                         0.3 * ramp(0.05, 0.01, std::abs(diamond - 0.3)) +
                         0.3 * ramp(0.12, 0.08, diamond);
    const double threads = 0.07 * (std::fmod(y, 3) < 1.5) + 0.16 * wave(x * 0.03, y * 0.06, 102);
    return 0.74 + woven + threads;
}

double planks(double x, double y) {
    const double bent = y + 5 * wave(x * 0.012, y * 0.05, 128, 2); // the grain runs around knots
    const double grain = wave(x * 0.009, bent * 0.62, 66, 4);
    const double worn = wave(x * 0.006, y * 0.016, 129, 2); // where people walk, or rain stands
    return blocks(x, y, 15, 190, 1.8) * (0.78 + 0.4 * grain + 0.3 * (worn - 0.5)) -
           0.2 * ramp(0.62, 0.74, grain);
}

double earth(double x, double y) {
    const double pebbles = ramp(0.7, 0.78, wave(x * 0.11, y * 0.19, 67, 2));
    return 0.66 + 0.62 * wave(x * 0.016, y * 0.04, 68, 5) + 0.28 * pebbles;
}

double grass(double x, double y) {
    const double sway = 5 * wave(x * 0.02, y * 0.03, 69, 2);
    const double blades = wave((x + sway) * 0.34, y * 0.07, 70, 2);
    return 0.28 + 0.75 * wave(x * 0.012, y * 0.03, 71, 4) + 0.75 * (blades - 0.35);
}

double ripples(double x, double y) {
    const double wavy = wave(x * 0.011, y * 0.11, 72, 4);
    return 0.62 + 0.5 * wavy + 1.6 * ramp(0.62, 0.74, wavy) * wave(x * 0.05, y * 0.3, 73, 2);
}

double drifts(double x, double y) {
    return 0.8 + 0.3 * wave(x * 0.008, y * 0.03, 74, 4) + 0.08 * wave(x * 0.2, y * 0.3, 75, 2);
}

double snow(double x, double y) {
    const auto high = [](double across, double down) {
        return wave(across * 0.006 + 2 * wave(across * 0.002, down * 0.004, 76, 2), down * 0.016,
                    77, 3);
    };
    const double slope = high(x, y) - high(x - 9, y + 7); // lit from the top left
    return 0.88 + 1.5 * slope + 0.1 * wave(x * 0.2, y * 0.3, 75, 2) +
           0.5 * (speckle(int(x), int(y), 78) > 0.9985); // crystals
}

double cracked(double x, double y) {
    // Bending the coordinates before the lookup makes the joints themselves crooked, not just the
    // shading.
    return flags(x + 30 * wave(x * 0.02, y * 0.04, 93), y + 14 * wave(x * 0.02, y * 0.04, 94), 150,
                 62) *
           (0.72 + 0.5 * wave(x * 0.03, y * 0.08, 95, 4));
}

double bricks(double x, double y) {
    return blocks(x, y, 30, 84, 2.4) * (0.7 + 0.5 * wave(x * 0.006, y * 0.008, 98, 4));
}

} // namespace pattern
