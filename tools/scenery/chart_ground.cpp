/*
 * Paints the world map in layers. A first pass over the parts of the map gathers two things: the
 * rivers as a mask, and in Taken the areas that mountains and woods must leave free. Then come
 * paper, water, mountains and mist from the bottom up, and above the mist the trails, roads and
 * lights, which thus stay clear. The map counts y from the bottom and the canvas from the top, so
 * each place is flipped once on its way to the canvas. The noise and the scatter use fixed seeds.
 */
#include "tools/scenery/chart_ground.h"

#include "tools/painting/effects.h"
#include "tools/painting/inkwash.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"

#include <algorithm>
#include <cmath>

using namespace palette;

namespace {

/** A curve through all points; the canvas counts y from the top. */
Path curve(std::vector<Spot> points, double height) {
    for (Spot& point : points) point.y = height - point.y;
    // Each stretch is a cubic Bézier whose handles follow the neighbouring points (a Catmull-Rom
    // spline). For x at 0, 60 and 120, the first stretch gets handles at 0 + 60 / 6 = 10 and 60 -
    // 120 / 6 = 40. At least one point is needed.
    return [points = std::move(points)](cairo_t* pen) {
        // The index counts from 1, so that the neighbour before the first point is 0 and not a
        // wrapped size_t. Clamping repeats the end points there and behind the last one.
        const auto at = [&](size_t index) {
            return points[std::clamp<size_t>(index, 1, points.size()) - 1];
        };
        cairo_move_to(pen, points[0].x, points[0].y);
        for (size_t next = 2; next <= points.size(); ++next) {
            const Spot before = at(next - 2), from = at(next - 1), to = at(next),
                       after = at(next + 1);
            cairo_curve_to(pen, from.x + (to.x - before.x) / 6, from.y + (to.y - before.y) / 6,
                           to.x - (after.x - from.x) / 6, to.y - (after.y - from.y) / 6, to.x,
                           to.y);
        }
    };
}

/** The areas without room for mountains, on a coarse grid. */
class Taken {
public:
    // The pen is scaled down, so callers draw in canvas units while one cell stands for 8 by 8
    // pixels. Call line() and place() first, then close(), and only then hasRoom(), which reads
    // what close() stored.
    Taken(int width, int height) : height_(height), grid_(width / kStep + 1, height / kStep + 1) {
        cairo_scale(grid_.pen(), 1.0 / kStep, 1.0 / kStep);
    }
    void line(const std::vector<Spot>& points, double width) {
        grid_.stroke(curve(points, height_), width, white);
    }
    void place(Spot middle, double radius) {
        grid_.fill(oval(middle.x, height_ - middle.y, radius, radius * 0.8), white);
    }
    /** Calls the function with a test for a triangle with this foot. */
    void close() {
        // The top byte of a pixel is its alpha. A cell below 40 of 255 counts as free, so one that
        // a shape barely touches does not block anything.
        room_.resize(size_t(grid_.width()) * size_t(grid_.height()));
        grid_.eachPixel([this](int x, int y, uint32_t& pixel) {
            room_[size_t(y) * size_t(grid_.width()) + size_t(x)] = pixel >> 24 < 40;
        });
    }
    // Tests points of a triangle that narrows to its peak. With width 100, height 50 and foot 200,
    // the row at 0.2 lies at y 190 and reaches 40 to each side.
    bool hasRoom(double x, double foot, double width, double height) const {
        for (double up = 0; up <= 1; up += 0.2)
            for (double side = -1; side <= 1; side += 0.5)
                if (!isFree(x + side * width * 0.5 * (1 - up), foot - up * height)) return false;
        return true;
    }

private:
    static constexpr int kStep = 8;
    bool isFree(double x, double y) const {
        // Places outside the canvas take the answer of the nearest cell at the edge, so mountains
        // may hang over the border.
        const int column = std::clamp(int(x) / kStep, 0, grid_.width() - 1),
                  row = std::clamp(int(y) / kStep, 0, grid_.height() - 1);
        return room_[size_t(row) * size_t(grid_.width()) + size_t(column)];
    }

    double height_;
    Canvas grid_;
    std::vector<bool> room_;
};

/** A wood is a crowd of small crowns, each lit from the left. */
void tree(Canvas& canvas, double x, double y, double size, double shade) {
    const Colour leaf = Colour(0x1c4440).mix(Colour(0x4a8268), shade);
    canvas.fill(oval(x + 2, y, size * 1.1, size * 0.4), night.fade(0.5));
    canvas.stroke(line(x, y, x, y - size * 0.7), size * 0.2, night.mix(leaf, 0.2));
    // Offset to the right, height and radius of each crown, as multiples of the size. The last one
    // lies in front.
    constexpr double kLeaves[][3] = {
        {-0.5, 0.8, 0.5}, {0.5, 0.75, 0.5}, {0, 1.3, 0.62}, {0, 0.85, 0.5}};
    for (const auto& [right, up, reach] : kLeaves) {
        const double middle = x + right * size, top = y - up * size, radius = reach * size;
        canvas.fill(disc(middle, top, radius),
                    Paint::around(middle - radius * 0.4, top - radius * 0.5, radius * 1.5,
                                  {leaf.mix(mist, 0.45), leaf, leaf.mix(night, 0.6)}));
    }
}

void paintMountains(Canvas& canvas, const Taken& taken) {
    // A fixed seed, so that the same map gets the same mountains each time.
    Chance chance(71);
    // Feet go from top to bottom, so nearer mountains cover those behind. The rows run on below
    // the canvas because peaks can still reach into it.
    for (double foot = 70; foot < canvas.height() + 120; foot += 15)
        for (double place = -40; place < canvas.width() + 40; place += 46) {
            const double x = place + chance.between(-22, 22), y = foot + chance.between(-7, 7);
            const double range = cloudNoise(float(x * 0.0042), float(y * 0.006), 72, 3);
            // The noise decides the height: 0.43, where mountains begin, allows about 57, and 0.7
            // allows 170.
            const double most = 44 + 420 * std::max(0.0, range - 0.4);
            const uint32_t seed = uint32_t(chance.between(1, 100000));
            const double luck = chance.between(0, 1);
            if (range < 0.43) {
                if (luck < 0.5 && taken.hasRoom(x, y, 20, 14))
                    for (int each = 0; each < 5; ++each)
                        tree(canvas, x + chance.between(-20, 20), y + chance.between(-7, 7),
                             chance.between(5, 9), chance.between(0, 1));
                continue;
            }
            if (luck > 0.62) continue;
            // Tries ever smaller mountains until one fits between roads and towns: 170, 136, about
            // 109 and so on. At 34 or less the place stays empty.
            for (double height = most; height > 34; height *= 0.8) {
                const double width = height * (1.15 + 0.5 * chance.between(0, 1));
                if (!taken.hasRoom(x, y, width, height * 1.1)) continue;
                const Canvas rock = inkwash::mountain(width, height, seed);
                canvas.draw(rock, 1, x - width / 2, y - rock.height());
                break;
            }
        }
}

/** Still water with the moon on it, between pale shores. */
void paintWater(Canvas& canvas, const Canvas& shape) {
    // The blurred copy tells how far a pixel is from the bank: nearly full in the middle of wide
    // water, weaker at the edge, and still above 0 a little way outside. The mask must have the
    // size of the canvas, since both are read with the same index.
    Canvas shore = shape.blank();
    shore.draw(shape);
    blur(shore, 7);
    Canvas water = canvas.blank();
    Canvas area = shape.blank(), rim = shape.blank();
    area.draw(shape);
    rim.draw(shore);
    std::vector<uint8_t> inside(size_t(canvas.width()) * size_t(canvas.height())), near(inside);
    const size_t columns = size_t(canvas.width());
    area.eachPixel([&](int x, int y, uint32_t& pixel) {
        inside[size_t(y) * columns + size_t(x)] = uint8_t(pixel >> 24);
    });
    rim.eachPixel([&](int x, int y, uint32_t& pixel) {
        near[size_t(y) * columns + size_t(x)] = uint8_t(pixel >> 24);
    });
    water.eachPixel([&](int x, int y, uint32_t& pixel) {
        const size_t at = size_t(y) * columns + size_t(x);
        const double in = inside[at] / 255.0, deep = near[at] / 255.0;
        if (deep <= 0) return;
        // The noise runs about nine times faster down than across, which draws it out into flat
        // ripples.
        const double ripples = cloudNoise(float(x * 0.018), float(y * 0.16), 81, 3),
                     gleam = cloudNoise(float(x * 0.004), float(y * 0.004), 82, 2);
        Colour colour = Colour(0x6fb0b0).mix(Colour(0x1b4a5c), ramp(0.45, 0.95, deep));
        colour = colour.mix(moon, ramp(0.56, 0.74, ripples) * (0.16 + 0.7 * gleam));
        const Colour bank = night.fade(0.75 * deep);
        // Outside the water just the dark bank remains. On the soft edge the alpha is at least
        // that of the bank, so no light seam shows between the two.
        pixel = toPixel(in > 0 ? colour.fade(std::max(in, bank.alpha)) : bank);
    });
    canvas.draw(water);
}

void paintRoad(Canvas& canvas, const Path& way, double width) {
    cairo_set_line_cap(canvas.pen(), CAIRO_LINE_CAP_ROUND);
    glow(canvas, way, 12, ember.fade(0.26), width * 1.5);
    canvas.stroke(way, width + 5, night.fade(0.45));
    canvas.stroke(way, width, Colour(0x8a7a5e));
    canvas.stroke(way, width * 0.62, Colour(0xb6a27c));
}

void paintBridge(Canvas& canvas, const Path& way, double width) {
    cairo_set_line_cap(canvas.pen(), CAIRO_LINE_CAP_BUTT);
    canvas.stroke(moved(way, 0, 7), width, night.fade(0.55));
    canvas.stroke(way, width, Colour(0x5c3a24));
    canvas.stroke(way, width * 0.76, Colour(0xa87a4c));
    // Dashes of 2 with gaps of 7 along a wide line become the joints across the planks. They need
    // the butt cap set above: round caps would swell each dash by half the width and close the
    // gaps.
    constexpr double kPlanks[] = {2, 7};
    cairo_set_dash(canvas.pen(), kPlanks, 2, 0);
    canvas.stroke(way, width * 0.76, Colour(0x5c3a24));
    cairo_set_dash(canvas.pen(), nullptr, 0, 0);
}

void paintTrail(Canvas& canvas, const Path& way) {
    cairo_set_line_cap(canvas.pen(), CAIRO_LINE_CAP_ROUND);
    glow(canvas, way, 6, ember.fade(0.3), 6);
    constexpr double kSteps[] = {1, 15};
    cairo_set_dash(canvas.pen(), kSteps, 2, 0);
    canvas.stroke(moved(way, 1, 2), 8, night.fade(0.7));
    canvas.stroke(way, 6, paleGold.mix(ember, 0.25));
    // The dash stays with the pen, so it has to be cleared or later strokes would be broken too.
    cairo_set_dash(canvas.pen(), nullptr, 0, 0);
}

/** Mist lies in the valleys and closes the map on all sides. */
void paintMist(Canvas& canvas, const Light& light) {
    const double width = canvas.width(), height = canvas.height();
    Canvas banks = canvas.blank();
    banks.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double cloud = cloudNoise(float(x * 0.0036), float(y * 0.011), 91, 5);
        // The distance to the nearest side; dividing by 1.3 lets the mist reach further in from
        // left and right, about 156 against 120. The cloud term below shifts that limit and makes
        // it ragged.
        const double edge = std::min({x / 1.3, (width - x) / 1.3, double(y), height - y});
        const double bank = 0.5 * ramp(0.5, 0.78, cloud),
                     border = ramp(120, 0, edge + 90 * (cloud - 0.5));
        pixel = toPixel(light.haze.mix(mist, 0.3).fade(std::clamp(bank + border * 0.9, 0.0, 0.95)));
    });
    canvas.draw(banks);
}

} // namespace

void paintChart(Canvas& canvas, const Entry& map, const Light& light) {
    const double height = canvas.height();
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double wash = cloudNoise(float(x * 0.005), float(y * 0.008), 61, 5),
                     fibre = cloudNoise(float(x * 0.05), float(y * 0.4), 62, 2);
        pixel =
            toPixel(inkwash::tone(0.12 + 0.32 * wash + 0.05 * fibre).mix(Colour(0x1f4a48), 0.3));
    });
    Taken taken(canvas.width(), canvas.height());
    Canvas rivers = canvas.blank();
    cairo_set_line_cap(rivers.pen(), CAIRO_LINE_CAP_ROUND);
    const auto each = [&map](std::string_view kind, auto&& use) {
        for (const Entry& part : map.parts)
            if (part.kind == kind) use(part);
    };
    each("lay", [&](const Entry& strip) {
        const double width = number(strip, "width");
        // Keeps 12 free on both sides of the strip, although roads and bridges are later painted
        // narrower than their stated width.
        taken.line(spots(strip), width + 24);
        if (title(strip) == "water") rivers.stroke(curve(spots(strip), height), width, white);
    });
    each("trail", [&](const Entry& trail) { taken.line(spots(trail), 34); });
    each("label", [&](const Entry& label) {
        const Spot foot = spots(label)[0];
        // The clearing lies 44 above the foot, around the ribbon and the town. A label of size 24
        // keeps a radius of about 101 free.
        taken.place({foot.x, foot.y + 44}, number(label, "size") * 4.2);
    });
    taken.close();

    // The mask is frayed before the water is painted, so that colour, shore and bank all follow
    // the same uneven edge.
    fray(rivers, 7, 34, 63);
    paintWater(canvas, rivers);
    paintMountains(canvas, taken);
    paintMist(canvas, light);
    each("trail", [&](const Entry& trail) { paintTrail(canvas, curve(spots(trail), height)); });
    each("lay", [&](const Entry& strip) {
        const Path way = curve(spots(strip), height);
        if (title(strip) == "planks")
            paintBridge(canvas, way, number(strip, "width") * 0.5);
        else if (title(strip) != "water")
            paintRoad(canvas, way, number(strip, "width") * 0.32);
    });
    each("label", [&](const Entry& label) {
        const Spot foot = spots(label)[0];
        const double size = number(label, "size");
        shine(canvas, foot.x, height - foot.y - 50, size * 8, light.lamp, size > 24 ? 0.7 : 0.34);
    });
    grain(canvas, 0.03);
}
