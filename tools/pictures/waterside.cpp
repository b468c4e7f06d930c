/*
 * Paints a bridge and a harbour at night, both set by the middle and the shore line. Shapes are
 * drawn in small units around a point on the water, with negative numbers upwards, and `placed`
 * moves and scales them. Both painters begin with a pool of light and add what stands in front of
 * it step by step; the harbour ends with two junks.
 */
#include "tools/pictures/waterside.h"

#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/pictures/interiors.h"

#include <tuple>

using namespace palette;

namespace {

/** A junk at anchor with two ribbed sails; (x, y) is the middle of its waterline. */
void junk(Canvas& canvas, double x, double y, double scale) {
    // Only the outline passes through here. Paints, line widths and lanterns count in units of the
    // canvas, so each of them must be multiplied by `scale` by hand.
    const auto placed = [=](const char* shape) { return moved(outline(shape), x, y, scale); };
    canvas.stroke(placed("M-18 -14 L-18 -108 M30 -14 L30 -84"), 3 * scale, night);
    for (const char* sail : {"M-46 -32 C-50 -62 -44 -88 -30 -104 L4 -96 C10 -74 10 -52 4 -30 Z",
                             "M12 -28 C8 -50 12 -68 22 -80 L48 -74 C54 -58 54 -42 48 -26 Z"})
        canvas.fill(placed(sail), Paint::down(y - 104 * scale, y - 26 * scale,
                                              {bronze.mix(ink, 0.45), ember.mix(ink, 0.62)}));
    canvas.stroke(placed("M-48 -50 L8 -48 M-46 -68 L8 -66 M-40 -86 L6 -82 M10 -44 L52 -42 M14 -62 "
                         "L52 -58"),
                  1.6 * scale, night.fade(0.8));
    canvas.fill(placed("M-70 -30 L-62 -14 C-30 -8 30 -8 60 -18 L74 -34 C72 -14 62 2 50 6 L-48 6 "
                       "C-62 0 -70 -14 -70 -30 Z"),
                Paint::down(y - 30 * scale, y + 6 * scale, {bronze.mix(ink, 0.55), ink, night}));
    canvas.stroke(placed("M-66 -17 C-30 -5 30 -5 68 -20"), 1.6 * scale, ember.mix(ink, 0.3));
    landscape::lantern(canvas, x + 70 * scale, y - 46 * scale, 13 * scale);
    landscape::lantern(canvas, x - 62 * scale, y - 42 * scale, 11 * scale);
}

} // namespace

namespace waterside {

void bridge(Canvas& canvas, double middle, double shore, double width) {
    // The deck ends at -100 and 100, so a unit is a 200th of `width`; the feet spread 12 units
    // further on each side. At a width of 200 the top is 46 above the shore.
    const double unit = width / 200, top = shore - 46 * unit;
    const auto placed = [=](const char* shape) {
        return moved(outline(shape), middle, shore, unit);
    };
    interiors::pool(canvas, middle, top, width * 0.5, ember, 0.35);
    // The outline goes over the top and returns along the water, rising into the three arches on
    // its way, so they stay open to what lies behind. The next stroke repeats these curves: change
    // both together.
    canvas.fill(placed("M-112 3 L-100 -5 C-64 -34 -32 -46 0 -46 C32 -46 64 -34 100 -5 L112 3 L86 3 "
                       "C84 -17 58 -21 54 3 L34 3 C32 -36 -32 -36 -34 3 L-54 3 C-58 -21 -84 -17 "
                       "-86 3 Z"),
                Paint::down(top, shore, {dusk.mix(ember, 0.25), slate.mix(ink, 0.35), ink}));
    canvas.stroke(placed("M34 3 C32 -36 -32 -36 -34 3 M-54 3 C-58 -21 -84 -17 -86 3 M86 3 C84 -17 "
                         "58 -21 54 3"),
                  1.6 * unit, ember.mix(slate, 0.5));
    canvas.stroke(placed("M-100 -10 C-64 -39 -32 -51 0 -51 C32 -51 64 -39 100 -10"), 1.4 * unit,
                  dusk.mix(ember, 0.4));
    landscape::pagoda(canvas, middle, top, 46 * unit, 2, interiors::lacquer, 1);
    // Each pair is a point at or just above the railing. The lamp hangs 6 units over it and its
    // post ends 8 units under it, in the deck: for -22 that is -28 and -14. The first tuple gives
    // the others their type.
    for (const auto& [x, y] : {std::tuple{84, -22}, {60, -38}, {34, -49}})
        for (const int side : {-1, 1}) {
            const double post = middle + side * x * unit, lamp = shore + (y - 6) * unit;
            canvas.stroke(line(post, lamp, post, lamp + 14 * unit), 1.2 * unit, night);
            landscape::lantern(canvas, post, lamp, 6 * unit);
        }
}

void harbour(Canvas& canvas, double middle, double shore) {
    interiors::pool(canvas, middle, shore - 30, 230, ember, 0.4);
    for (const auto& [x, height, storeys] : {std::tuple{-176, 62, 2},
                                             {-112, 44, 1},
                                             {-44, 92, 3},
                                             {30, 46, 1},
                                             {100, 70, 2},
                                             {170, 42, 1}})
        landscape::pagoda(canvas, middle + x, shore - 10, height, storeys,
                          interiors::lacquer.mix(ink, 0.4), 1);
    // The quay starts one unit above the feet of the warehouses and is painted after them, so no
    // gap shows.
    canvas.fill(box(middle - 210, shore - 11, 420, 14),
                Paint::down(shore - 11, shore + 3, {dusk.mix(ember, 0.3), slate.mix(ink, 0.5)}));
    // Eight lamps, 56 apart, run from -196 to 196 and so stay centred.
    for (int lamp = 0; lamp < 8; ++lamp)
        landscape::lantern(canvas, middle - 196 + lamp * 56, shore - 24, 9);
    // The junks come last, to lie before the quay. At these sizes they reach from about -159 to
    // -29 and from 16 to 181, clear of each other.
    junk(canvas, middle - 96, shore + 1, 0.9);
    junk(canvas, middle + 96, shore + 1, 1.15);
}

} // namespace waterside
