/*
 * Paints three wide backgrounds, a lake, a shrine and a tomb, and registers them with the gallery.
 * Each painter builds its scene from back to front: wall or sky, then the light, then what stands
 * before it, and last the vignette and the grain over everything. The order of the calls is thus
 * the depth of the scene. Positions with kAside count from the left edge of the middle 1280 units,
 * which all screens show; what lies outside x 214 to 1494 appears on long phones only.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/drapery.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace palette;
using namespace interiors;

// Places of the dead, behind the panels of dialogs: each has a light of its own.

namespace {

/** The lake where ghosts wait to be hired, with the ferries that bring them. */
void bank(Canvas& canvas) {
    const Colour far = Colour(0x3d78a8);
    // The glow, the moon, the mountains and the shimmer on the water all take this x, 1199, so
    // that the light stays in line when the moon is moved.
    const double moonX = kAside + 985;
    landscape::sky(canvas, Colour(0x0a1c3a), far, 640, 341);
    stars(canvas, 260, 420, 342);
    pool(canvas, moonX, 250, 640, mist, 0.5);
    landscape::moon(canvas, moonX, 250, 150);
    landscape::mountains(canvas, {600, 330, 260, ink.mix(far, 0.25), far, moonX, 343, 0.7});
    landscape::mist(canvas, 560, 90, mist.fade(0.55), 344);
    landscape::water(canvas, 660, Colour(0x0d2748), 345);
    landscape::shimmer(canvas, moonX, 660, 210, 346);
    // They pass behind the cards, which leave little room at the sides.
    landscape::boat(canvas, kAside + 1236, 690, 150);
    landscape::boat(canvas, kAside + 4, 770, 250);
    // This mist and the one at 900 come after the boats and so lie over them.
    landscape::mist(canvas, 400, 50, mist.mix(far, 0.4).fade(0.5), 347);
    landscape::floatingLanterns(canvas, 16, 740, 348);
    landscape::mist(canvas, 900, 70, mist.fade(0.4), 349);
    landscape::vignette(canvas, 0.55);
    grain(canvas, 0.02);
}

// The shrine: coils of incense below a dark roof

/** A coil of incense that hangs as a cone; its lower end glows. */
void coil(Canvas& canvas, double x, double top, double wide, double tall) {
    // The thread hangs from the upper edge of the picture, however low the coil begins.
    canvas.stroke(line(x, 0, x, top), 2, gold.fade(0.5));
    // The first pass paints the rear halves of the turns, the second the front halves, so the
    // front covers the rear where they cross.
    for (const bool front : {false, true}) {
        const Path spiral = [=](cairo_t* pen) {
            bool drawing = false;
            // Seven turns in steps of a fiftieth. The radius grows from 0.06 to 0.5 of the width
            // while the line sinks from top to top + tall, which gives the cone: a coil 210 wide
            // goes from 12.6 to 105.
            for (double turn = 0; turn <= 7; turn += 0.02) {
                const double angle = turn * 2 * std::numbers::pi, share = turn / 7;
                // As y points down, a positive sine is the near side. Points of the other half are
                // skipped, and the next one that counts begins a new piece with a move; without
                // that, lines would cut straight across the coil.
                if ((std::sin(angle) > 0) != front) {
                    drawing = false;
                    continue;
                }
                const double px = x + std::cos(angle) * wide * (0.06 + 0.44 * share);
                const double py = top + tall * share + std::sin(angle) * wide * 0.11 * share;
                drawing ? cairo_line_to(pen, px, py) : cairo_move_to(pen, px, py);
                drawing = true;
            }
        };
        const Colour paste = front ? gold.mix(bronze, 0.25) : bronze.mix(night, 0.45);
        canvas.stroke(moved(spiral, 0, 2), 8, night.fade(0.6));
        canvas.stroke(spiral, 6, paste);
        if (front) canvas.stroke(moved(spiral, 0, -1.5), 1.5, paleGold.fade(0.7));
    }
    canvas.fill(box(x - 15, top + tall * 0.42, 30, 74, 2), vermilion);
    canvas.fill(lettering("愿", x, top + tall * 0.42 + 36, 24), paleGold);
    // The spiral ends after whole turns, where the cosine is 1 and the sine 0, which is exactly
    // here. With another number of turns the ember would have to move.
    pool(canvas, x + wide / 2, top + tall, 44, ember, 0.9);
    canvas.fill(disc(x + wide / 2, top + tall, 5), paleGold);
}

void shrine(Canvas& canvas) {
    const double width = canvas.width(), light = kAside + 395; // who is taught sits there
    const Colour wall = Colour(0x16352c);
    boards(canvas, {0, 0, canvas.width(), 790}, 120, true, wall.mix(night, 0.35), 351);
    // Shelves with the tablets of the dead, and a candle before every third
    for (int shelf = 0; shelf < 5; ++shelf) {
        // The shelves lie at 330, 442, 554, 666 and 778. The last board ends at 791, where the
        // floor begins, and the floor painted later covers its shadow.
        const double y = 330 + shelf * 112;
        for (int place = 0; place < 34; ++place) {
            // With steps of 52 the 34 places run past the right edge at 1708, so the row has no
            // end in sight.
            const double x = place * 52.0 + 10, tall = 70 + 10 * speckle(place, shelf, 352);
            const Colour wood = lacquer.mix(vermilion, 0.25 * speckle(place, shelf, 353));
            canvas.fill(
                moved(outline("M0 0 L0 -60 C4 -74 26 -74 30 -60 L30 0 Z"), x, y, tall / 74),
                Paint::down(y - tall, y, {wood.mix(gold, 0.25), wood, wood.mix(night, 0.6)}));
            // The gold strip ends 12 above the shelf, whatever the height of the tablet.
            canvas.fill(box(x + 12, y - tall + 20, 5, tall - 32), gold.fade(0.55));
            // One place in five has a candle, in the gap to the right of its tablet. Each shelf
            // moves the pattern two places to the left: the first has candles at 0, 5 and 10, the
            // second at 3, 8 and 13.
            if ((place + shelf * 2) % 5 == 0) {
                pool(canvas, x + 40, y - 26, 60, ember, 0.55);
                canvas.fill(box(x + 37, y - 18, 7, 18), vermilion);
                canvas.fill(
                    moved(outline("M0 0 C-8 -8 -2 -14 0 -24 C4 -14 8 -8 0 0 Z"), x + 40.5, y - 18),
                    paleGold);
            }
        }
        canvas.fill(box(0, y, width, 13), Paint::down(y, y + 13, {bronze, lacquer, night}));
        // The shadow falls on the wall below the board. The tablets of the next shelf come in the
        // next round and stand before it.
        canvas.fill(box(0, y + 13, width, 26),
                    Paint::down(y + 13, y + 39, {black.fade(0.7), black.fade(0)}));
    }
    // A round niche that shines green behind the altar
    pool(canvas, light, 400, 520, jade, 0.75);
    // The 24 rays, 15 degrees apart, close the circle. They reach from 120 to 262 from its middle
    // and so end inside the disc of 270, whose edge the first ring of wire covers.
    canvas.fill(
        disc(light, 400, 270),
        Paint::around(light, 380, 270, {paleJade, jade, deepJade, deepJade.mix(night, 0.5)}));
    for (int ray = 0; ray < 24; ++ray)
        canvas.fill(
            moved(outline("M-5 -120 L5 -120 L17 -262 L-17 -262 Z"), light, 400, 1, ray * 15),
            Paint::around(light, 400, 270, {paleJade.fade(0.5), paleJade.fade(0.1)}));
    ornaments::wire(canvas, disc(light, 400, 272), 13);
    ornaments::wire(canvas, disc(light, 400, 290), 5);
    boards(canvas, {0, 790, canvas.width(), 960}, 58, false, timber.mix(deepJade, 0.4), 354);
    canvas.fill(box(0, 790, width, 70), Paint::down(790, 860, {black.fade(0.7), black.fade(0)}));
    for (const double x : {kAside - 90.0, kAside + 90.0, kAside + 690.0, kAside + 1250.0})
        drapery::smoke(canvas, x, 600, 40, 210, paleJade.fade(0.75), uint32_t(x));
    coil(canvas, kAside - 92, 120, 210, 250);
    coil(canvas, kAside + 100, 60, 230, 190);
    coil(canvas, kAside + 700, 60, 230, 190);
    coil(canvas, kAside + 960, 20, 230, 170);
    coil(canvas, kAside + 1240, 130, 210, 280);
    landscape::vignette(canvas, 0.7);
    grain(canvas, 0.025);
}

// Inside the tomb

/** A guard of stone at the wall, with a green fire in his hands. */
void guard(Canvas& canvas, double x, double foot, double scale) {
    // The figure is drawn around its foot at 0, 0 with y up to -340, and part() brings it to its
    // place. Widths of strokes and of the relief are multiplied by the scale as well, or a larger
    // guard would get finer lines.
    const Colour stone = ash.mix(deepJade, 0.5);
    Canvas body = canvas.blank();
    const auto part = [&](const char* shape) { return moved(outline(shape), x, foot, scale); };
    body.fill(part("M-74 0 L-66 -30 L66 -30 L74 0 Z"), stone.mix(night, 0.3));
    body.fill(part("M-58 -30 C-66 -120 -72 -170 -46 -206 C-30 -222 30 -222 46 -206 C72 -170 66 "
                   "-120 58 -30 Z"),
              Paint::down(foot - 220 * scale, foot, {stone, stone.mix(night, 0.5)}));
    body.fill(part("M-34 -210 C-42 -250 -36 -286 0 -290 C36 -286 42 -250 34 -210 C20 -196 -20 -196 "
                   "-34 -210 Z"),
              stone.mix(agedPaper, 0.1));
    body.fill(part("M-40 -262 C-34 -300 -14 -312 0 -340 C14 -312 34 -300 40 -262 C20 -274 -20 -274 "
                   "-40 -262 Z"),
              stone.mix(night, 0.2));
    emboss(body, 9 * scale, 1);
    canvas.draw(body);
    // Eyes, folds and fire are painted after the body has been embossed and drawn, so they stay
    // flat and get no raised edge.
    for (const double side : {-1.0, 1.0}) {
        canvas.fill(moved(oval(side * 14, -246, 7, 4), x, foot, scale), paleJade);
        pool(canvas, x + side * 14 * scale, foot - 246 * scale, 20 * scale, paleJade, 0.7);
    }
    canvas.stroke(part("M-16 -222 C-8 -216 8 -216 16 -222"), 3 * scale, night.fade(0.7));
    for (const double y : {-180.0, -150.0, -70.0})
        canvas.stroke(moved(line(-52, y, 52, y), x, foot, scale), 3 * scale, night.fade(0.35));
    canvas.fill(part("M-38 -132 L38 -132 C34 -100 -34 -100 -38 -132 Z"), stone.mix(night, 0.55));
    // The position is converted to an unsigned number and so must not be negative; it also differs
    // between the two guards, at 222 and 1486.
    flames(canvas, x, foot - 130 * scale, 62 * scale, 88 * scale, jade, paleJade, uint32_t(x));
}

void tomb(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2;
    const Colour stone = Colour(0x365a55);
    bricks(canvas, {0, 0, canvas.width(), 800}, stone, 361);
    // The vault, one arch behind the other, with the lamp of the dead at its end
    for (int arch = 0; arch < 5; ++arch) {
        // The arches shrink from a half width of 760 to 280. As top gives the control points of
        // the curve, the crown lies three quarters of the way up to it: for the first arch at 470
        // - 0.75 * 430 = 147.5, not at 40.
        const double half = 760 - arch * 120, top = 40 + arch * 34, spring = 470;
        const Path opening = [=](cairo_t* pen) {
            cairo_move_to(pen, middle - half, 800);
            cairo_line_to(pen, middle - half, spring);
            cairo_curve_to(pen, middle - half, top, middle + half, top, middle + half, spring);
            cairo_line_to(pen, middle + half, 800);
            cairo_close_path(pen);
        };
        // The openings lie inside one another, so this shade adds up: the innermost has been
        // darkened five times, which makes the vault look deep.
        canvas.fill(opening, night.fade(0.42));
        canvas.stroke(opening, 34 - arch * 4.0, stone.mix(night, 0.2 + 0.1 * arch));
        canvas.stroke(opening, 3, paleJade.fade(0.3));
    }
    pool(canvas, middle, 330, 700, jade, 0.55);
    paving(canvas, 800, 960, stone.mix(night, 0.25), 362);
    // Carvings of constellations above
    Chance chance(363);
    double fromX = 0, fromY = 0;
    for (int place = 0; place < 26; ++place) {
        const double x = 60 + place * 64.0, y = chance.between(136, 196);
        // A line leads back to the star before, except at 0, 6, 12, 18 and 24, where a new
        // constellation begins. The first star thus never uses the starting values of fromX and
        // fromY.
        if (place % 6) canvas.stroke(line(fromX, fromY, x, y), 2, paleJade.fade(0.35));
        pool(canvas, x, y, 20, paleJade, 0.6);
        canvas.fill(disc(x, y, 4), paleJade);
        fromX = x, fromY = y;
    }
    for (const double x : {kAside + 8.0, kAside + 1272.0}) {
        pool(canvas, x, 560, 420, jade, 0.5);
        guard(canvas, x, 822, 1.25);
    }
    landscape::mist(canvas, 860, 60, jade.mix(mist, 0.4).fade(0.35), 364);
    landscape::fireflies(canvas, 40, 200, 900, 365);
    landscape::vignette(canvas, 0.6);
    grain(canvas, 0.03);
}

} // namespace

static const Room ghostPlaces([]() -> Pictures {
    return {
        {"place/waiting", kWidest, 960, "place of ghosts that wait to be hired", bank},
        {"place/incense", kWidest, 960, "place of incense", shrine},
        {"place/tomb", kWidest, 960, "place of what was learned in the tomb", tomb},
    };
});
