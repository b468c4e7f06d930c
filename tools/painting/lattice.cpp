/*
 * Fills a rectangle with one of six patterns of bars. drawLattice() clips the canvas to the
 * rectangle and calls the painter that belongs to the lattice; several painters draw past the
 * edges and depend on that clip. Their sizes follow from the cell in `bars`, so a larger field
 * gets more pieces, not larger ones. Most of the patterns are laid out from the middle of the
 * field, which keeps the cut at opposite edges alike.
 */
#include "tools/painting/lattice.h"

#include "tools/painting/noise.h"
#include "tools/painting/paths.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

struct Field {
    double x, y, width, height;

    // `by` must stay below half the shorter side, or the size becomes negative.
    Field inset(double by) const { return {x + by, y + by, width - 2 * by, height - 2 * by}; }
    Path border(double bite = 0) const {
        return bite > 0 ? plaque(x, y, width, height, bite) : box(x, y, width, height);
    }
    double middleX() const { return x + width / 2; }
    double middleY() const { return y + height / 2; }
};

void steps(Canvas& canvas, const Field& field, const Bars& bars) {
    const auto bar = [&](double fromX, double fromY, double toX, double toY) {
        canvas.stroke(line(fromX, fromY, toX, toY), bars.thickness, bars.colour);
    };
    Field outer = field;
    // Draws rectangle within rectangle, one cell apart. With a cell of 10 and a short side of 60,
    // the sides go 60, 40, 20 and the loop ends, as 20 is not above 24. The limit also leaves an
    // inner rectangle more than 0.4 cells across.
    for (bool middle = true; std::min(outer.width, outer.height) > 2.4 * bars.cell;
         middle = !middle) {
        const Field inner = outer.inset(bars.cell);
        canvas.stroke(inner.border(), bars.thickness, bars.colour);
        // The bars between two rectangles stand in the middle of a side, or near its ends.
        for (const double share : {0.5, 0.12, 0.88}) {
            if (middle != (share == 0.5)) continue;
            const double x = inner.x + inner.width * share, y = inner.y + inner.height * share;
            bar(x, outer.y, x, inner.y);
            bar(x, inner.y + inner.height, x, outer.y + outer.height);
            bar(outer.x, y, inner.x, y);
            bar(inner.x + inner.width, y, outer.x + outer.width, y);
        }
        outer = inner;
    }
}

struct Corner {
    double x, y;
};

/** Splits a pane from its longest side to the opposite one, until the pieces are small. */
void crack(Canvas& canvas, const std::vector<Corner>& pane, const Bars& bars, Chance& chance) {
    // Calls itself for both pieces of the pane. The corners have to follow one another around the
    // pane, because both the area and the division into pieces rely on their order.
    const size_t sides = pane.size();
    const auto length = [&](size_t side) {
        const Corner &from = pane[side], &to = pane[(side + 1) % sides];
        return std::hypot(to.x - from.x, to.y - from.y);
    };
    double area = 0;
    size_t longest = 0;
    for (size_t side = 0; side < sides; ++side) {
        const Corner &from = pane[side], &to = pane[(side + 1) % sides];
        // Sums the signed area from the corners; its sign depends on the direction of travel,
        // hence the absolute value below.
        area += (from.x * to.y - to.x * from.y) / 2;
        if (length(side) > length(longest)) longest = side;
    }
    if (std::abs(area) < 1.5 * bars.cell * bars.cell) return;
    // In a pane of four sides this is two sides further on. Both pieces then have four corners
    // again: the ends of the cut and two corners of the pane.
    const size_t opposite = (longest + sides / 2) % sides;
    const auto pointOn = [&](size_t side) {
        const Corner &from = pane[side], &to = pane[(side + 1) % sides];
        const double share = chance.between(0.3, 0.7);
        return Corner{from.x + share * (to.x - from.x), from.y + share * (to.y - from.y)};
    };
    const Corner first = pointOn(longest), second = pointOn(opposite);
    canvas.stroke(line(first.x, first.y, second.x, second.y), bars.thickness, bars.colour);
    const auto piece = [&](const Corner& start, size_t from, const Corner& end, size_t to) {
        std::vector<Corner> corners = {start};
        // Collects the corners passed on the way from one cut side to the other, in the direction
        // of the pane, so the pieces keep its order.
        for (size_t side = from; side != to; side = (side + 1) % sides)
            corners.push_back(pane[(side + 1) % sides]);
        corners.push_back(end);
        return corners;
    };
    // Both calls draw from the same `chance`, so swapping them would change the pattern.
    crack(canvas, piece(first, longest, second, opposite), bars, chance);
    crack(canvas, piece(second, opposite, first, longest), bars, chance);
}

void ice(Canvas& canvas, const Field& field, const Bars& bars) {
    // The seed comes from the place and width of the field, so a field cracks the same way
    // whenever it is painted. The absolute values matter because converting a negative double to
    // an unsigned number is undefined.
    Chance chance(uint32_t(std::abs(field.x) * 13 + std::abs(field.y) * 7 + field.width));
    const double right = field.x + field.width, foot = field.y + field.height;
    crack(canvas, {{field.x, field.y}, {right, field.y}, {right, foot}, {field.x, foot}}, bars,
          chance);
}

void shells(Canvas& canvas, const Field& field, const Bars& bars) {
    // The hexagons stand on a corner: `wide` is the distance between their upright sides. A cell
    // of 10 gives a width of 13, a side of about 7.5 and rows about 11.3 apart.
    const double wide = bars.cell * 1.3, side = wide / std::sqrt(3);
    const int rows = int(field.height / side / 1.5) + 2, columns = int(field.width / wide) + 2;
    for (int row = -1; row <= rows; ++row)
        for (int column = -1; column <= columns; ++column) {
            // Odd rows shift by half a hexagon to fit between their neighbours; `row & 1` is 1 for
            // row -1 too.
            const double x = field.middleX() + (column - columns / 2 + (row & 1) * 0.5) * wide;
            const double y = field.middleY() + (row - rows / 2) * side * 1.5;
            canvas.stroke(
                [=](cairo_t* pen) { // three of its six sides; its neighbours have the others
                    cairo_move_to(pen, x - wide / 2, y - side / 2);
                    cairo_line_to(pen, x, y - side);
                    cairo_line_to(pen, x + wide / 2, y - side / 2);
                    cairo_line_to(pen, x + wide / 2, y + side / 2);
                },
                bars.thickness, bars.colour);
        }
}

void coins(Canvas& canvas, const Field& field, const Bars& bars) {
    // Centres are one step apart, but the radius is 0.71 steps, so neighbouring circles overlap.
    // Four of them meet in the middle of each square of centres, which makes the petals.
    const double step = bars.cell * 1.25;
    const int rows = int(field.height / step / 2) + 1, columns = int(field.width / step / 2) + 1;
    for (int row = -rows; row <= rows; ++row)
        for (int column = -columns; column <= columns; ++column)
            canvas.stroke(disc(field.middleX() + column * step, field.middleY() + row * step,
                               step * std::numbers::sqrt2 / 2),
                          bars.thickness * 0.85, bars.colour);
}

void blossoms(Canvas& canvas, const Field& field, const Bars& bars) {
    const double step = bars.cell;
    const int rows = int(field.height / step) + 2, columns = int(field.width / step) + 2;
    // Long enough for a diagonal through the middle height to run out of the field at both ends.
    const double reach = field.width + field.height;
    for (int bar = -rows - columns; bar <= rows + columns; ++bar)
        for (const double slope : {-1.0, 1.0}) {
            const double x = field.middleX() + bar * step;
            canvas.stroke(line(x - reach, field.middleY() - slope * reach, x + reach,
                               field.middleY() + slope * reach),
                          bars.thickness * 0.8, bars.colour);
        }
    // The stars sit where the diagonals cross: every half step down, with odd rows moved half a
    // step sideways. As rows are only half a step apart, counting `rows` both ways from the middle
    // is enough to cover the height.
    for (int row = -rows; row <= rows; ++row)
        for (int column = -columns; column <= columns; ++column)
            canvas.fill(star(field.middleX() + (column + (row & 1) * 0.5) * step,
                             field.middleY() + row * step / 2, step * 0.3, step * 0.15, 4),
                        bars.colour);
}

void lamps(Canvas& canvas, const Field& field, const Bars& bars) {
    const double gap = bars.cell * 0.95;
    const Field inner = field.inset(gap);
    canvas.stroke(inner.border(gap * 0.7), bars.thickness, bars.colour);
    // The knots below are centred half a gap from the field's edge, midway between it and the
    // inner frame.
    const auto knot = [&](double x, double y, double wide, double high) {
        canvas.stroke(oval(x, y, wide, high), bars.thickness * 0.85, bars.colour);
    };
    for (const double share : {0.3, 0.7}) {
        knot(inner.x + inner.width * share, field.y + gap / 2, gap * 0.34, gap / 2);
        knot(inner.x + inner.width * share, field.y + field.height - gap / 2, gap * 0.34, gap / 2);
        knot(field.x + gap / 2, inner.y + inner.height * share, gap / 2, gap * 0.34);
        knot(field.x + field.width - gap / 2, inner.y + inner.height * share, gap / 2, gap * 0.34);
    }
    if (inner.height < 4 * bars.cell) return;
    // A knot divides the open frame.
    const double y = inner.middleY(), size = bars.cell * 0.55;
    canvas.stroke(star(inner.middleX(), y, size * 1.2, size * 1.2, 2), bars.thickness, bars.colour);
    for (const double end : {-1.0, 1.0})
        canvas.stroke(
            line(inner.middleX() + end * size * 1.2, y, inner.middleX() + end * inner.width / 2, y),
            bars.thickness, bars.colour);
}

} // namespace

void drawLattice(Canvas& canvas, Lattice lattice, double x, double y, double width, double height,
                 const Bars& bars) {
    // Indexed by the value of the lattice, so the order must match that of the enumerators, and a
    // new one needs its painter at the same place.
    static constexpr void (*kPainters[])(Canvas&, const Field&, const Bars&) = {
        steps, ice, shells, coins, blossoms, lamps};
    // Saving and restoring the pen confines the clip to this call; otherwise later painting would
    // be cut to this rectangle as well.
    cairo_save(canvas.pen());
    cairo_rectangle(canvas.pen(), x, y, width, height);
    cairo_clip(canvas.pen());
    kPainters[size_t(lattice)](canvas, {x, y, width, height}, bars);
    cairo_restore(canvas.pen());
}
