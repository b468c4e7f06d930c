#include "tools/scenery/tower_floor.h"

#include "tools/painting/noise.h"
#include "tools/scenery/patterns.h"

#include <algorithm>
#include <cmath>

namespace tower {

using pattern::kCell;

namespace {

/** A cell, and a point in it, measured from its middle. */
struct Cell {
    int column, row;
    double x, y;

    explicit Cell(Spot point)
        : column(int(std::floor(point.x / kCell))), row(int(std::floor(point.y / kCell))),
          x(point.x - (column + 0.5) * kCell), y(point.y - (row + 0.5) * kCell) {}

    /** A number from 0 to 1 for the side that it shares with a neighbour. */
    double side(int right, int up) const {
        const int x2 = 2 * column + right, y2 = 2 * row + up;
        return speckle(x2, y2, 121);
    }
    bool joined(int right, int up) const { return side(right, up) < 0.32; }
};

} // namespace

double stoneDepth(Spot point, double gap) {
    const Cell cell(point);
    const double torn = 9 * (wave(point.x * 0.05, point.y * 0.05, 122, 3) - 0.5);
    const auto toSide = [&](int right, int up) {
        const double away = kCell / 2 - right * cell.x - up * cell.y;
        return cell.joined(right, up) ? away + kCell : away - gap / 2 + torn;
    };
    const double corner = 10 + 16 * speckle(cell.column, cell.row, 123);
    const double across = std::min(toSide(1, 0), toSide(-1, 0)),
                 along = std::min(toSide(0, 1), toSide(0, -1));
    return across < corner && along < corner ? corner - std::hypot(corner - across, corner - along)
                                             : std::min(across, along);
}

double plankAt(Spot point, double gap) {
    const Cell cell(point);
    const double half = gap / 2 + 7;
    const auto boards = [&](double over, double beside, int right, int up) {
        if (cell.joined(right, up) || cell.side(right, up) > 0.86) return 0.0;
        const double width = 13 + 3 * speckle(int(std::floor(over / 6 + 50)), cell.row, 124);
        if (kCell / 2 - over > half || std::abs(beside) > width) return 0.0;
        const double seam = std::abs(std::remainder(over, 7.0));
        const double edge = width - std::abs(beside);
        return (0.78 + 0.24 * speckle(int(std::floor(over / 7)), cell.column, 125)) *
               (0.4 + 0.6 * ramp(0, 1.4, seam)) * (0.55 + 0.45 * ramp(0, 2.5, edge));
    };
    return std::max({boards(cell.x, cell.y, 1, 0), boards(-cell.x, cell.y, -1, 0),
                     boards(cell.y, cell.x, 0, 1), boards(-cell.y, cell.x, 0, -1)});
}

Colour overgrown(const Colour& stone, const Colour& below, Spot point, double inside) {
    const double damp = wave(point.x * 0.02, point.y * 0.02, 126, 4) + 0.16 * ramp(16, 0, inside);
    const double tufted = 0.7 + 0.6 * wave(point.x * 0.3, point.y * 0.2, 127, 2);
    const Colour moss =
        palette::night.mix(Colour(0x6f8a4a).mix(below, 0.35), std::min(tufted, 1.0));
    return stone.mix(moss, 0.85 * ramp(0.58, 0.68, damp));
}

} // namespace tower
