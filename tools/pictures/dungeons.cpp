/*
 * Paints the pictures around the choice of a dungeon: the wide scene behind it, the open and the
 * closed gate, the ground of a fight, the beam, and the fog, light and flag for the world map. The
 * painters lay their layers from back to front, so the order of calls decides what covers what.
 * Both gates go through one shared function and one set of measures. The table at the end ties the
 * painters to names and sizes.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/inkwash.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/roofs.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <cmath>

using namespace palette;

// The choice of a dungeon, whose entries are gates before the nine valleys, and the marks on the
// world map.

namespace {

/** The valleys behind the gates, and the lake that lies before them. */
void valleys(Canvas& canvas) {
    constexpr double kShore = 742, kMoon = kAside + 330;
    const Colour fog = dusk.mix(mist, 0.35);
    landscape::sky(canvas, night, dusk.mix(violet, 0.25), kShore, 701);
    interiors::stars(canvas, 260, 420, 702);
    landscape::moon(canvas, kMoon, 250, 74);
    Chance chance(703);
    // The rows go from far to near. Each foot is 62 px lower and each row up to 62 px less high,
    // so the tallest peaks sink by 124 px: row 0 spans 160 to 560, row 3 spans 532 to 746. Rocks
    // also stand closer, 150 px apart at first and 108 at last.
    for (int row = 0; row < 4; ++row) {
        const double foot = 560 + row * 62, height = 400 - row * 62;
        for (double x = -60 + row * 37; x < kWidest + 80; x += 150 - row * 14) {
            const double high = height * chance.between(0.55, 1), wide = high * 1.15;
            const Canvas rock = inkwash::mountain(wide, high, uint32_t(chance.between(1, 9999)));
            canvas.draw(rock, 1, x - wide / 2, foot - rock.height());
        }
        // This veil also covers the rows painted before, so the foot of the farthest row lies
        // under four of them. It weakens from 0.5 to 0.2 to leave the near rock dark.
        canvas.fill(box(0, foot - height, canvas.width(), height),
                    Paint::down(foot - height, foot, {fog.fade(0), fog.fade(0.5 - row * 0.1)}));
        landscape::mist(canvas, foot - 10, 70, fog.fade(0.8), 704 + uint32_t(row));
    }
    for (const auto& [x, height] : {std::pair{70.0, 210.0}, {1216.0, 250.0}, {1330.0, 130.0}})
        landscape::pagoda(canvas, kAside + x, kShore, height, 6, interiors::lacquer, 1);
    landscape::water(canvas, kShore, slate.mix(deepJade, 0.4), 711);
    landscape::shimmer(canvas, kMoon, kShore, 130, 712);
    landscape::floatingLanterns(canvas, 40, kShore, 713);
    landscape::boat(canvas, kAside + 1150, 850, 180);
    landscape::pine(canvas, -20, 190, kAside + 330, night, 714);
    landscape::fireflies(canvas, 50, 300, 900, 715);
    landscape::vignette(canvas, 0.7);
    grain(canvas, 0.025);
}

// The opening spans x from 38 to 302 and y from 118 to 382. The lower step ends at 451, so the
// height of 452 just holds it.
constexpr double kGateWidth = 340, kGateHeight = 452, kMiddle = kGateWidth / 2;
constexpr double kOpening = 264, kOpeningTop = 118; // a square

void roof(Canvas& canvas) {
    constexpr double kEave = 84;
    canvas.fill(box(18, kEave - 6, kGateWidth - 36, 26),
                Paint::down(kEave - 6, kEave + 20, {black.fade(0.75), black.fade(0)}));
    // The tiles get a layer of their own, because emboss works on everything its canvas holds and
    // would otherwise change the shadow as well.
    Canvas tiles = canvas.blank();
    cairo_translate(tiles.pen(), kMiddle, 0);
    architecture::roof(tiles, kEave, 150, 52,
                       {slate.mix(dusk, 0.55), bronze.mix(gold, 0.6), Lattice::steps, true, false});
    cairo_identity_matrix(tiles.pen());
    emboss(tiles, 2, 0.6);
    canvas.draw(tiles);
}

/** A gate with a square opening, through which a valley is seen. */
void gate(Canvas& canvas) {
    const Colour red = vermilion.mix(interiors::lacquer, 0.45);
    const double left = kMiddle - kOpening / 2, foot = kOpeningTop + kOpening;
    Canvas wood = canvas.blank();
    for (const double x : {left - 24, left + kOpening})
        wood.fill(
            box(x, 76, 24, foot - 64, 3),
            Paint::across(x, x + 24,
                          {red.mix(night, 0.5), red.mix(ember, 0.25), red, red.mix(night, 0.6)}));
    wood.fill(box(left - 24, 80, kOpening + 48, kOpeningTop - 80),
              Paint::down(80, kOpeningTop, {red.mix(night, 0.55), red.mix(night, 0.2)}));
    // The shadow must reach the canvas before the wood, or it would darken the posts. What falls
    // into the opening is cut away below.
    glow(canvas, box(left - 20, 84, kOpening + 40, foot - 74), 8, black.fade(0.75));
    emboss(wood, 3, 0.8);
    canvas.draw(wood);
    // The steps, on which the button lies
    for (int step = 0; step < 2; ++step) {
        const double half = kOpening / 2 + 28 + step * 8, top = foot + step * 34;
        canvas.fill(box(kMiddle - half, top, half * 2, 35, 3),
                    Paint::down(top, top + 35,
                                {ash.mix(slate, 0.3), slate.mix(ash, 0.2), ink.mix(slate, 0.5)}));
        canvas.fill(box(kMiddle - half, top, half * 2, 3), mist.fade(0.5));
    }
    ornaments::wire(canvas, box(left - 1, kOpeningTop - 1, kOpening + 2, kOpening + 2, 2), 3);
    // Clears the shadow out of the opening, which has to stay transparent. The hole is 1 px
    // smaller on each side, from 39 to 301, to spare the wire. Roof and board come afterwards, so
    // the cut cannot touch them.
    Canvas hole = canvas.blank();
    hole.fill(box(left + 1, kOpeningTop + 1, kOpening - 2, kOpening - 2), white);
    canvas.keepOutside(hole, 0, 0);
    roof(canvas);
    const Path board = plaque(kMiddle - 96, 70, 192, 46, 7);
    glow(canvas, moved(board, 0, 3), 4, black.fade(0.8));
    canvas.fill(board, Paint::down(70, 116, {interiors::lacquer.mix(ink, 0.4), ink, night}));
    ornaments::wire(canvas, board, 2.6);
}

constexpr double kGlow = 50; // of its lanterns, at both sides of the open gate

void openGate(Canvas& canvas) {
    // gate() counts from the corner of a canvas of its own size, so it paints on one that is then
    // moved right by kGlow.
    Canvas wood{int(kGateWidth), int(kGateHeight)};
    gate(wood);
    canvas.draw(wood, 1, kGlow);
    // The lanterns hang at x = 72 and 368. Their light has a radius of 72 px and so ends at the
    // borders of the 440 px wide picture.
    for (const double x : {kGlow + 22, kGlow + kGateWidth - 22}) {
        shine(canvas, x, 128, kGlow + 22, ember, 0.6);
        canvas.stroke(line(x, 82, x, 110), 1.5, bronze);
        landscape::lantern(canvas, x, 128, 34);
    }
}

/** The same gate in the dark, with mist in its opening. */
void closedGate(Canvas& canvas) {
    gate(canvas);
    Canvas shade = canvas.blank();
    shade.fill(box(0, 0, kGateWidth, kGateHeight), ink.mix(slate, 0.5).fade(0.7));
    // Keeps the shade off the clear ground around the gate. The opening is clear as well, which is
    // why it gets a fill of its own next.
    shade.keepInside(canvas);
    canvas.draw(shade);
    canvas.fill(box(kMiddle - kOpening / 2, kOpeningTop, kOpening, kOpening),
                Paint::down(kOpeningTop, kOpeningTop + kOpening,
                            {ink.fade(0.5), ink.mix(dusk, 0.3).fade(0.75)}));
    Canvas veil = canvas.blank();
    veil.eachPixel([](int x, int y, uint32_t& pixel) {
        const double cloud = cloudNoise(float(x * 0.011), float(y * 0.024), 721, 5);
        // The mist thins out within 60 px of both sides, gathers between 150 and 330 and fades
        // again from 390 down, so that it shows no straight border.
        const double side = ramp(0, 60, std::min(x, int(kGateWidth) - x));
        const double low = ramp(150, 330, y) * ramp(kGateHeight, 390, y);
        pixel = toPixel(dusk.mix(mist, 0.45).fade(side * low * ramp(0.2, 0.75, cloud)));
    });
    canvas.draw(veil);
}

/** The beam above a dungeon, on which its values, name and buttons lie. */
void beam(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), foot = height - 10;
    canvas.fill(box(0, foot, width, 10),
                Paint::down(foot, height, {black.fade(0.5), black.fade(0)}));
    canvas.fill(box(0, 0, width, foot),
                Paint::down(0, foot,
                            {night.fade(0.95), interiors::lacquer.mix(ink, 0.6).fade(0.92),
                             interiors::lacquer.mix(ink, 0.3).fade(0.9)}));
    canvas.fill(box(0, foot - 4, width, 4), ornaments::gilding(foot - 4, foot));
    canvas.fill(box(0, foot - 9, width, 1.4), gold.fade(0.5));
}

/** A cloud that hides a place on the world map. */
void fog(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        // The distance is 0 in the centre and 1 at the middle of each edge. With a cloud value of
        // 0.5 the cover is full up to 0.55 and gone at 1; a value of 1 pushes both out by 0.35,
        // which makes the outline ragged. The last ramp still ends everything at 1, so the border
        // stays clear.
        const double far = std::hypot(x / width - 0.5, y / height - 0.5) * 2;
        const double cloud = cloudNoise(float(x * 0.013), float(y * 0.022), 731, 5);
        const double cover = ramp(1, 0.55, far + 0.7 * (0.5 - cloud));
        pixel = toPixel(dusk.mix(mist, 0.3 + 0.6 * ramp(0.35, 0.7, cloud))
                            .fade(cover * 0.96 * ramp(1, 0.8, far)));
    });
}

/** The light on the ground around the hero. */
void here(Canvas& canvas) {
    const double x = canvas.width() / 2.0, y = canvas.height() / 2.0;
    Canvas ring = canvas.blank();
    ring.stroke(oval(x, y, x * 0.66, y * 0.62), 7, paleGold);
    blur(ring, 3);
    canvas.fill(oval(x, y, x, y), Paint::around(x, y, x, {ember.fade(0.75), ember.fade(0)}));
    canvas.draw(ring);
    canvas.stroke(oval(x, y, x * 0.66, y * 0.62), 2.5, white);
}

/** The ground before the view of a place, for the foe of a fight; its feet are 66 px above the
 * lower edge. */
void clearing(Canvas& canvas) {
    // At a height of 360 the ground begins at 248 and the feet stand at 294. No background is
    // painted above the ground.
    const double width = canvas.width(), height = canvas.height(), middle = width / 2,
                 floor = height - 112, foot = height - 66;
    landscape::mist(canvas, floor - 6, 44, mist.fade(0.6), 744);
    canvas.fill(box(0, floor, width, height - floor),
                Paint::down(floor, height, {slate.mix(deepJade, 0.3), ink, night}));
    shine(canvas, middle, foot, 170, ember, 0.4);
    canvas.fill(oval(middle, foot + 8, 104, 26), black.fade(0.5));
    canvas.fill(oval(middle, foot, 100, 24),
                Paint::around(middle, foot, 100, {ash.mix(paleGold, 0.5), ash, slate}));
    ornaments::wire(canvas, oval(middle, foot, 100, 24), 2);
    for (const double x : {34.0, width - 34}) {
        shine(canvas, x, foot - 34, 80, ember, 0.5);
        landscape::lantern(canvas, x, foot - 34, 34);
    }
    landscape::fireflies(canvas, 14, 140, height - 30, 745);
    landscape::vignette(canvas, 0.5);
    ornaments::frame(canvas);
}

/** The flag that shows where a quest goes on; it stands on the middle of its lower edge. */
void goal(Canvas& canvas) {
    const double x = canvas.width() / 2.0, height = canvas.height();
    const Path cloth = outline("M0 0 L62 0 L62 50 L46 42 L31 54 L16 42 L0 50 Z");
    shine(canvas, x, height - 66, x, ember, 0.7);
    canvas.fill(oval(x, height - 6, 18, 5), black.fade(0.6));
    // The dark line is 2 px wider than the pole, which leaves it an edge of 1 px on each side.
    canvas.stroke(line(x, height - 5, x, 10), 7, night.fade(0.6));
    canvas.stroke(line(x, height - 6, x, 10), 5,
                  Paint::across(x - 3, x + 3, {bronze, paleGold, bronze}));
    interiors::solid(
        canvas, moved(cloth, x - 31, 24),
        Paint::down(24, 78, {vermilion.mix(ember, 0.35), vermilion, vermilion.mix(night, 0.3)}), 4);
    ornaments::wire(canvas, line(x - 36, 23, x + 36, 23), 5);
    canvas.fill(lettering("主", x, 46, 34), paleGold.mix(white, 0.4));
    canvas.fill(disc(x, 10, 6), Paint::around(x - 2, 8, 8, {white, paleGold, gold}));
}

} // namespace

// The sizes must agree with the painters: both gates need their full height, and the open one
// needs kGlow on both sides. The 88 in its text is written by hand and follows from 50 + (340 -
// 264) / 2, so it has to change together with those constants.
static const Room dungeons([]() -> Pictures {
    constexpr int kWidth = int(kGateWidth), kHeight = int(kGateHeight);
    return {
        {"dungeons/valleys", kWidest, 960, "behind the choice of a dungeon", valleys},
        {"dungeons/gate", kWidth + 2 * int(kGlow), kHeight,
         "an open dungeon; the opening of 264x264 begins at 88,118", openGate},
        {"dungeons/gate_closed", kWidth, kHeight, "a dungeon that opens later", closedGate},
        {"dungeons/clearing", 280, 360, "behind the foe of a fight that is repeated", clearing},
        {"dungeons/beam", 64, 88, "behind the controls above a dungeon", beam, {16, 20, 32, 40}},
        {"dungeons/fog", 300, 210, "hides a place on the world map", fog},
        {"dungeons/here", 180, 84, "the hero's place on the world map", shining(here)},
        {"dungeons/goal", 110, 120, "where the main quest goes on, on the world map",
         shining(goal)},
    };
});
