/*
 * Paints a roof in layers, centred on x = 0, with y growing downwards. A Sweep holds the measures
 * and computes the curves of the eave and the slanting ridges. The outline, tiles, straw, horns
 * and beasts take their places from it, so they meet at the same edges. roof() fills the outline
 * first and then adds either straw or tiles with their ends and ridges, later layers covering
 * earlier ones.
 */
#include "tools/painting/roofs.h"

#include "tools/painting/noise.h"
#include "tools/painting/paths.h"

#include <cmath>

using namespace palette;

namespace architecture {

namespace {

struct Place {
    double x, y;
};

/** The measures of a roof: its ridge is as long as `top` to each side, and its corners rise. */
struct Sweep {
    // `y` is the height of the eave, `half` half its length, `rise` the height of the ridge above
    // `y`, and `lift` how far the corners turn up. The fourth power keeps the eave nearly flat
    // until close to the corners: halfway out only a sixteenth of the lift is reached.
    double y, half, rise, top, lift;

    /** The height of the eave at a share of its half length. */
    double eave(double share) const { return y + 4 - lift * std::pow(std::abs(share), 4); }
    Path outline() const {
        // Copies the measures, so the path may outlive the Sweep.
        return [*this](cairo_t* pen) {
            const auto go = [pen](const Place& place) { cairo_line_to(pen, place.x, place.y); };
            // Goes down the right slanting ridge, along the eave to the left and up the other
            // side; closing the path draws the top.
            for (int part = 0; part <= 8; ++part) go(corner(1, part / 8.0));
            for (int part = 8; part >= -8; --part) go({half * part / 8, eave(part / 8.0)});
            for (int part = 8; part >= 0; --part) go(corner(-1, part / 8.0));
            cairo_close_path(pen);
        };
    }
    /** A point of the slanting ridge, from the top (0) to the corner (1). */
    Place corner(double side, double share) const {
        // The power makes the ridge steep at the top and flatter below: with `half` 100 and `top`
        // 72, a quarter of the way down it is only 3.5 of the 28 pixels further out.
        const double out = top + (half - top) * std::pow(share, 1.5);
        // The sine is zero at both ends, so the sag moves only the part between them, by 13 pixels
        // at most for a rise of 100.
        const double start = y - rise, sag = rise * 0.13 * std::sin(share * 3.1416);
        return {side * out, start + (eave(1) - start) * share + sag};
    }
};

void tiles(Canvas& canvas, const Sweep& sweep, const Colour& tile) {
    const double y = sweep.y, half = sweep.half, rise = sweep.rise, top = sweep.top;
    // One rib for about 7 pixels: a half of 100 gives 14 to each side and one in the middle. Below
    // 7 there would be no ribs to divide by.
    const int ribs = int(half / 7);
    for (int rib = -ribs; rib <= ribs; ++rib) {
        const double share = rib / double(ribs), foot = sweep.eave(share);
        const Path run = [=](cairo_t* pen) {
            cairo_move_to(pen, share * top, y - rise);
            cairo_curve_to(pen, share * top * 1.05, y - rise * 0.5, share * half * 0.92,
                           y - rise * 0.25, share * half, foot);
        };
        canvas.stroke(run, 2.6, tile.mix(night, 0.5).fade(0.8));
        // A thin light line left of the dark one makes the rib look round.
        canvas.stroke(moved(run, -2.2, 0), 1.3, tile.mix(white, 0.45).fade(0.55));
    }
    for (int row = 1; row < 7; ++row) // the shadows between the rows of tiles
        canvas.stroke(line(-half, y - rise * row / 7, half, y - rise * row / 7), 1,
                      night.fade(0.22));
}

/** Round ends of the tiles along the eave, and a drip between each two. */
void tileEnds(Canvas& canvas, const Sweep& sweep, const Colour& tile) {
    // The same count and shares as in tiles(), so that each end sits at the foot of a rib.
    const int ribs = int(sweep.half / 7);
    for (int rib = -ribs; rib <= ribs; ++rib) {
        const double share = rib / double(ribs), x = share * sweep.half, y = sweep.eave(share);
        // The drip is centred 3.5 pixels to the right, half the distance between two ribs.
        canvas.fill(moved(outline("M0.5 -1 L6.5 -1 Q6 4 3.5 6 Q1 4 0.5 -1 Z"), x, y),
                    tile.mix(night, 0.25));
        canvas.fill(disc(x, y, 3), tile.mix(white, 0.2));
    }
}

void straw(Canvas& canvas, const Sweep& sweep, const Colour& tone) {
    // The seed comes from the width, so a roof of the same size gets the same straw each time.
    Chance chance(uint32_t(sweep.half * 10));
    for (int layer = 1; layer <= 5; ++layer) // each layer lies over the ends of the one below
        for (int stalk = 0; stalk < sweep.half * 1.8; ++stalk) {
            // The first layer ends at 1.06, a little below the eave, and the fifth at 0.26, so the
            // upper ones are painted last.
            const double share = chance.between(-1, 1), low = 1.06 - 0.2 * (layer - 1);
            const auto at = [&](double down) {
                const double out = sweep.top + (sweep.half - sweep.top) * std::pow(down, 1.5);
                const double start = sweep.y - sweep.rise;
                return Place{share * out, start + (sweep.eave(share) - start) * down};
            };
            // The limit keeps rounding in the top layer from giving a negative share, whose power
            // of 1.5 is not a number.
            const Place from = at(std::max(0.0, low - 0.26)),
                        to = at(low + chance.between(-0.07, 0));
            canvas.stroke(
                line(from.x, from.y, to.x + chance.between(-2, 2), to.y), 1.7,
                tone.mix(chance.between(0, 1) < 0.5 ? night : white, chance.between(0.02, 0.24)));
        }
}

/** A dragon bites into the end of the ridge; its tail curls up. */
void ridgeBeast(Canvas& canvas, double x, double y, double side, double size, const Colour& tone) {
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), x, y);
    // A side of -1 flips the beast, so one drawing serves both ends.
    cairo_scale(canvas.pen(), side * size, size);
    canvas.fill(outline("M-13 3 L-12 -6 C-8 -9 -3 -8 -2 -13 C-1 -20 6 -25 12 -22 C17 -19 15 -13 11 "
                        "-14 C12 -17 7 -17 7 -12 C8 -7 10 -2 7 4 Z"),
                Paint::down(-24, 4, {tone.mix(white, 0.3), tone, tone.mix(night, 0.4)}));
    canvas.fill(disc(-5, -2, 1.5), night);
    cairo_restore(canvas.pen());
}

/** The ridges that lead down to the corners, where they end in horns. */
void hips(Canvas& canvas, const Sweep& sweep, const Style& style) {
    for (const double side : {-1.0, 1.0}) {
        const Place tip = sweep.corner(side, 1);
        // Refers to local variables, so this path must not be kept beyond this turn of the loop.
        const Path hip = [&](cairo_t* pen) {
            for (int part = 0; part <= 8; ++part) {
                const Place place = sweep.corner(side, part / 8.0);
                cairo_line_to(pen, place.x, place.y);
            }
        };
        canvas.stroke(hip, 6, style.ridge.mix(night, 0.4));
        canvas.stroke(moved(hip, 0, -1.5), 2.6, style.ridge);
        // The horn is written out for both sides because moved() has one scale for both directions
        // and can't mirror. A rise of 70 gives it its natural size.
        canvas.fill(moved(outline(side > 0 ? "M-11 3 C0 4 9 -4 13 -21 C6 -11 -2 -6 -12 -4 Z"
                                           : "M11 3 C0 4 -9 -4 -13 -21 C-6 -11 2 -6 12 -4 Z"),
                          tip.x, tip.y, 0.5 + sweep.rise / 140),
                    style.ridge.mix(night, 0.1));
        // Unpainted and low roofs get horns but no beasts.
        if (!style.painted || sweep.rise < 30) continue;
        for (const double share : {0.66, 0.76, 0.86}) { // beasts that guard the house
            const Place seat = sweep.corner(side, share);
            canvas.fill(
                moved(outline("M-3 0 L-3 -6 Q-3 -10 0 -10 Q4 -10 3 -5 L4 0 Z"), seat.x, seat.y - 2),
                style.ridge.mix(white, 0.15));
        }
    }
}

void ridge(Canvas& canvas, const Sweep& sweep, const Style& style) {
    const double y = sweep.y - sweep.rise, top = sweep.top;
    canvas.fill(box(-top - 4, y - 7, top * 2 + 8, 11, 2),
                Paint::down(y - 7, y + 4,
                            {style.ridge.mix(white, 0.2), style.ridge.mix(night, 0.15),
                             style.ridge.mix(night, 0.5)}));
    canvas.stroke(line(-top, y - 2, top, y - 2), 1.4, night.fade(0.4));
    for (const double side : {-1.0, 1.0})
        ridgeBeast(canvas, side * top, y - 2, side, 0.55 + sweep.rise / 160, style.ridge);
    if (!style.painted || sweep.rise < 50) return;
    canvas.fill(moved(outline("M-12 0 Q-8 -8 0 -8 Q8 -8 12 0 Z"), 0, y - 5), style.ridge);
    canvas.fill(disc(0, y - 17, 6), Paint::around(-2, y - 19, 8, {white, gold, bronze})); // a pearl
}

} // namespace

void roof(Canvas& canvas, double y, double half, double rise, const Style& style, Crown crown) {
    const bool straight = crown == Crown::gables;
    // With gables the top is as long as the eave and nothing is lifted, so the sides are upright.
    // Otherwise the top is a tenth of the eave for a tip and 0.72 of it for the rest.
    const double top = straight ? 1 : crown == Crown::tip ? 0.1 : 0.72;
    const Sweep sweep{y, half, rise, half * top, straight ? 0 : half * 0.07 + 10};
    const Path shape = sweep.outline();
    canvas.fill(
        shape, Paint::down(y - rise, y + 4,
                           {style.tile.mix(white, 0.22), style.tile, style.tile.mix(night, 0.35)}));
    if (style.thatched) {
        straw(canvas, sweep, style.tile);
        canvas.stroke(line(-sweep.top - 8, y - rise, sweep.top + 8, y - rise), 8,
                      style.ridge.mix(night, 0.2));
        // Straw roofs are done here: no tile ends, horns or ridge beasts.
        return;
    }
    cairo_save(canvas.pen());
    shape(canvas.pen());
    // Keeps the ribs and shadows inside the outline. The clip is lifted before the tile ends and
    // horns, which reach beyond it.
    cairo_clip(canvas.pen());
    tiles(canvas, sweep, style.tile);
    cairo_restore(canvas.pen());
    tileEnds(canvas, sweep, style.tile);
    if (!straight) hips(canvas, sweep, style);
    // Comes after the slanting ridges to cover their upper ends. Below a storey or at a tip there
    // is no such ridge.
    if (straight || crown == Crown::ridge) ridge(canvas, sweep, style);
}

} // namespace architecture
