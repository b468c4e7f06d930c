/*
 * Paints the pictures of a house of souls: four star maps with lit stars, a wheel of eight signs
 * with lit seats, three lanterns with a card and a cord, two wide backgrounds and two spirits. The
 * lambda at the end binds the painters to names and sizes and hands some of them a beast or a
 * seat. Shared shapes keep related pictures matching: signOf and kLine serve the wheel and its lit
 * signs, window the lanterns and the card. Random details start from fixed seeds, and layers go
 * from back to front, so the order of calls decides what stays visible.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/roofs.h"
#include "tools/painting/timberwork.h"
#include "tools/painting/trigrams.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/spirits.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

using namespace palette;

// The soul house: constellations of sky souls, the wheel of earth souls, the reels of life souls.

namespace {

// The last colour is fully transparent at the radius, so the disc shows no edge. The middle stop
// has only 0.4 of the strength at the centre, which keeps the bright core small.
void light(Canvas& canvas, double x, double y, double radius, const Colour& colour, double much) {
    canvas.fill(
        disc(x, y, radius),
        Paint::around(x, y, radius, {colour.fade(much), colour.fade(much * 0.4), colour.fade(0)}));
}

/** A constellation in the shape of an animal, with its stars in the order in which they open. They
 *  lie on its outline. Their positions are those of the points in the layouts, relative to the
 *  middle, y upward. */
struct Constellation {
    // Its points lie at x = 48 or to the right of it. Lines that start or end on 48 meet their
    // mirror image there without a gap.
    const char* half; // of the animal, which is drawn on a field of 96 by 96 and mirrored
    // Drawn once, without a mirror image: parts on the middle line, and those that differ from
    // side to side, like the long curve of the fourth entry.
    const char* rest;
    // Tints the whole map and, more weakly, the disc of the lit star.
    Colour colour;
    std::array<std::pair<int, int>, 8> stars;
};
// A star's offset is four times its distance from (48, 48) in the drawing, with y turned over. The
// first star (-184, -146) belongs to the point (2, 84.5), the mirror image of (94, 84.5), where a
// line of the first half ends. Whoever moves such a point has to move its star as well.
const Constellation kBeasts[] = {
    {"M48 26 C56 24 66 28 71 36 C74 44 72 52 67 58 C63 62 62 66 62 70 C62 78 56 85 48 86 "
     "M53 26 C53 17 60 12 72 13 C65 16 61 20 60 28 M62 15 C61 10 64 6 70 3 C68 7 67 10 67 13 "
     "M52 41 C57 33 66 30 79 28 C76 35 66 36 60 38 C57 39 54 41 52 41 Z "
     "M54 48 C57 42 64 40 70 41 C69 47 61 51 54 48 Z "
     "M62 42 C64 44 64 47 62 49 C60 47 60 44 62 42 Z "
     "M48 60 C52 56 59 58 60 64 C60 69 55 70 52 68 C51 67 49 67 48 68 M53 65 C54 62 57 63 57 66 "
     "M48 74 C53 77 59 76 62 72 M59 75 L57 81 L54 76 M53 52 C54 54 54 56 53 58 "
     "M73 36 C80 35 87 37 90 42 C84 41 79 43 75 48 C82 50 87 57 87 66 C82 59 77 57 71 57 "
     "C76 62 77 69 74 75 C72 69 69 66 64 65 "
     "M60 66 C68 70 71 82 80 83 C86 84 89 80 94 84.5 M53 86 C54 89 56 91 59 92",
     "M44 86 C45 91 47 93 48 95 C49 93 51 91 52 86 M48 30 L51 35 L48 40 L45 35 Z",
     jade,
     {{{-184, -146},
       {-156, -72},
       {-168, 24},
       {-96, 140},
       {96, 140},
       {168, 24},
       {156, -72},
       {184, -146}}}},
    {"M48 14 C58 14 64 16 68 20 C72 11 84 10 88 18 C90 26 86 32 82 37 C88 46 89 57 83 65 L89 70 "
     "L80 73 L82 79 L73 79 C67 86 58 90 48 90 M73 21 C78 17 84 18 83 24 C82 28 80 30 78 32 "
     "M57 49 C61 43 70 42 75 46 C71 52 62 54 57 49 Z M58 39 C63 35 70 35 75 39 "
     "M48 74 L48 78 C52 83 60 83 64 78 M84 44 L76 46 M86 53 L77 54 M61 16 L60 24 M54 14 L54 18 "
     "M64 68 L84 64 M64 71 L84 72",
     "M40 66 C44 62 52 62 56 66 L48 74 Z M40 24 L56 24 M42 31 L54 31 M39 38 L57 38 M48 24 L48 38",
     mist,
     {{{-136, -124},
       {-146, -8},
       {-156, 112},
       {0, 136},
       {156, 112},
       {146, -8},
       {136, -124},
       {0, -104}}}},
    {"M48 14 C53 14 55 18 54 23 C57 28 59 35 58 43 C58 53 54 60 48 64 "
     "M50 14 C52 8 54 5 58 3 M52 16 C57 10 61 9 66 9 "
     "M56 33 C66 17 82 9 95 7 C94 15 91 20 86 24 L94 24 C91 32 87 35 81 37 L88 39 C81 47 70 52 58 "
     "49 "
     "M61 38 C70 26 80 19 88 15 M61 43 C70 35 78 31 85 29 M61 47 C68 43 74 41 79 41 "
     "M52 61 C57 72 70 74 76 88 C80 94 70 96 70 90 C70 87 73 86 75 88 "
     "M50 63 C52 76 60 82 60 92 C60 97 53 96 54 92",
     "M48 14 L48 3 M48 64 L48 90 M45 19 L48 26 L51 19",
     vermilion,
     {{{-88, -112},
       {-132, 44},
       {-184, 150},
       {0, 128},
       {184, 150},
       {132, 44},
       {88, -112},
       {0, -132}}}},
    {"M48 20 C66 20 79 33 79 49 C79 65 66 78 48 78 M48 27 C62 27 72 37 72 49 C72 61 62 71 48 71 "
     "M48 36 L59 42 L59 56 L48 62 M59 42 L69 35 M59 56 L69 63 M48 8 C55 7 57 14 54 20 "
     "M74 33 C80 23 92 24 90 33 C88 40 82 41 78 42 M75 64 C84 68 88 78 81 81 C75 83 69 77 66 74",
     "M48 27 L48 36 M48 62 L48 71 M50 12 L51 13 M45 12 L46 13 "
     "M48 78 C40 96 14 96 8 78 C2 60 16 52 30 60 C52 74 70 60 88 56 C98 53 98 44 90 44 L84 47 M90 "
     "48 "
     "L91 48",
     azure,
     {{{-160, -96}, {-160, 80}, {0, 150}, {152, 96}, {172, 4}, {132, -128}, {0, -120}, {0, -4}}}},
};

// The rings and the animal have fixed sizes made for 860 by 400, where the outer ring leaves 20
// free on every side. The stars come last, so that they cover the ends of the lines between them.
void starMap(Canvas& canvas, const Constellation& beast) {
    constexpr double kSize = 4; // of the animal
    const double x = canvas.width() / 2.0, y = canvas.height() / 2.0;
    for (const double size : {1.0, 0.72, 0.44})
        canvas.stroke(oval(x, y, 410 * size, 180 * size), 1.4, beast.colour.fade(0.16));
    // 28 steps of pi / 14 make one full turn. The ticks end exactly on the outer ring, whose radii
    // are 410 and 180.
    for (int ray = 0; ray < 28; ++ray) {
        const double angle = ray * std::numbers::pi / 14;
        const double across = std::cos(angle), down = std::sin(angle);
        canvas.stroke(line(x + 396 * across, y + 174 * down, x + 410 * across, y + 180 * down), 2,
                      beast.colour.fade(0.4));
    }
    light(canvas, x, y, 330, beast.colour, 0.34);
    light(canvas, x, y - 20, 190, beast.colour.mix(white, 0.4), 0.3);
    // After scaling, the middle of the drawing at 48 lies at 192, so subtracting 48 * kSize puts
    // it on the middle of the canvas. The stars are measured from the same point.
    const Path animal = moved(both(mirrored(outline(beast.half), 48), outline(beast.rest)),
                              x - 48 * kSize, y - 48 * kSize, kSize);
    glow(canvas, animal, 12, beast.colour.fade(0.6), 9);
    // Star dust inside the outlines, and lines as a broad pen draws them
    Canvas body = canvas.blank(), dust = canvas.blank();
    body.fill(animal, white);
    // The seed comes from the first star, so the four maps get different dust: -146 gives 754,
    // -124 gives 776. Adding 900 keeps the number positive before it becomes unsigned.
    Chance chance(uint32_t(beast.stars[0].second + 900));
    dust.fill(animal,
              Paint::around(x - 60, y - 70, 260,
                            {beast.colour.mix(white, 0.25).fade(0.5), beast.colour.fade(0.12)}));
    // The grains fall on a square of 400 by 400, a little larger than the animal's field of 384,
    // and many land beside it; keepInside then removes those outside the outline.
    for (int grain = 0; grain < 700; ++grain)
        dust.fill(disc(x + chance.between(-200, 200), y + chance.between(-200, 200),
                       chance.between(0.5, 1.7)),
                  white.fade(chance.between(0.2, 0.9)));
    dust.keepInside(body);
    canvas.draw(dust);
    // Copies of the outline, each shifted a little further right and down, act like a slanted nib:
    // lines along the shift stay thin, lines across it grow broad.
    for (double nib = 0; nib < 3; nib += 0.6)
        canvas.stroke(moved(animal, nib, nib * 0.7), 1.5, beast.colour.mix(white, 0.75).fade(0.6));
    // Starts at 1 because each line needs the star before it. The last star is not joined to the
    // first, so eight stars give seven lines. Subtracting the second coordinate turns upward
    // values into canvas values, which grow downward.
    for (size_t i = 1; i < beast.stars.size(); ++i) {
        const auto [fromX, fromY] = beast.stars[i - 1];
        const auto [toX, toY] = beast.stars[i];
        const Path way = line(x + fromX, y - fromY, x + toX, y - toY);
        glow(canvas, way, 5, beast.colour.mix(white, 0.3), 7);
        canvas.stroke(way, 3, moon);
    }
    for (const auto& [right, up] : beast.stars) {
        light(canvas, x + right, y - up, 36, beast.colour.mix(white, 0.3), 1);
        canvas.fill(star(x + right, y - up, 15, 4.6, 4), white);
    }
}

/** An opened star, which covers the small one of the map. */
void litStar(Canvas& canvas, const Colour& colour) {
    // Serves for x and y alike, so the canvas has to be square. At 96 it is 48, which leaves 6
    // beyond the longest rays for their glow.
    const double middle = canvas.width() / 2.0;
    light(canvas, middle, middle, middle, paleGold.mix(ember, 0.3), 1);
    canvas.fill(disc(middle, middle, 30),
                Paint::around(middle, middle, 30,
                              {paleGold, ember.mix(colour, 0.3), colour.mix(night, 0.4)}));
    // The wire runs at 31, just outside the disc of radius 30, and hides its edge.
    ornaments::wire(canvas, disc(middle, middle, 31), 4);
    // Four long rays and eight short ones form one path, so glow and gradient treat them as a
    // single star.
    const Path rays = both(star(middle, middle, 42, 6, 4), star(middle, middle, 22, 8, 8));
    glow(canvas, rays, 3, paleGold, 4);
    canvas.fill(rays, Paint::around(middle, middle, 40, {white, white, paleGold}));
}

// The cut signs and the lit ones share this width; if only one of them changed, a lit sign would
// no longer cover the cut one.
constexpr double kLine = 9; // of the signs of the wheel

/** The sign of a seat; its lower side is towards the middle of the wheel. */
Path signOf(int seat, double x, double y) {
    // The sign is stretched and turned around its own origin and only then brought to (x, y). Seat
    // 2, for example, is turned by 90 degrees and stands at the right of the wheel.
    return moved(stretched(trigram(seat), 0, 0, 37, 31), x, y, 1, seat * 45);
}

/** One half of the disc in which dark and light turn into each other, as a carved fish. */
Path fish(double middle, double radius, bool light) {
    // The numbers are captured by value because the path runs after this function has returned.
    return [=](cairo_t* pen) {
        const double half = std::numbers::pi / 2;
        // Both arcs go from the bottom to the top of the disc. With y downward, the negative
        // direction passes the right side and the positive one the left, so the light fish gets
        // the right half and the dark one the left.
        if (light)
            cairo_arc_negative(pen, middle, middle, radius, half, -half);
        else
            cairo_arc(pen, middle, middle, radius, half, -half);
        // The way back down is the same S for both fish: a bulge to the right above the middle,
        // then one to the left below it. They therefore fit together without gap or overlap, and
        // the dark head lies above, the light one below. Each arc starts where the previous one
        // ends, so no extra line appears.
        cairo_arc(pen, middle, middle - radius / 2, radius / 2, -half, half);
        cairo_arc_negative(pen, middle, middle + radius / 2, radius / 2, -half, half);
        cairo_close_path(pen);
    };
}

/** Slabs of jade in a bronze wheel, with a sign cut into each; in its hub a fish of amber chases
 *  one of obsidian. */
void wheel(Canvas& canvas) {
    constexpr double kInner = 108, kHub = 84;
    // For a canvas of 440 this gives 220, 206 and 195: the slabs end at 195, and the bronze left
    // up to 206 carries the notches.
    const double middle = canvas.width() / 2.0, rim = middle - 14, outer = middle - 25;
    glow(canvas, disc(middle, middle + 7, middle - 16), 10, black.fade(0.9));
    Canvas metal = canvas.blank();
    metal.fill(disc(middle, middle, rim),
               Paint::around(middle - 60, middle - 90, middle * 1.5,
                             {gold.mix(bronze, 0.25), bronze.mix(gold, 0.3), bronze,
                              bronze.mix(night, 0.55)}));
    emboss(metal, 7, 0.8);
    canvas.draw(metal);
    // 72 notches are 5 degrees apart. Every ninth is longer and thicker and so falls on a multiple
    // of 45 degrees, in line with the middle of a slab.
    for (int notch = 0; notch < 72; ++notch) {
        const double angle = notch * std::numbers::pi / 36, from = rim - 9,
                     to = rim - (notch % 9 ? 5 : 3);
        canvas.stroke(line(middle + from * std::sin(angle), middle - from * std::cos(angle),
                           middle + to * std::sin(angle), middle - to * std::cos(angle)),
                      notch % 9 ? 1.6 : 3, night.fade(0.7));
    }
    Canvas slabs = canvas.blank();
    for (int seat = 0; seat < 8; ++seat) {
        // Each slab gives up 0.022 radians on both sides. The gap of 0.044 is about 8.6 wide at
        // the outer radius of 195 and 4.8 at the inner one of 108.
        const double angle = seat * std::numbers::pi / 4, half = std::numbers::pi / 8 - 0.022;
        const Path slab = [=](cairo_t* pen) {
            // Seats count clockwise from the top, while cairo measures angles from the right,
            // hence the quarter turn back.
            const double top = angle - std::numbers::pi / 2;
            // Drops the current point; otherwise cairo_arc would first draw a line from there to
            // its start.
            cairo_new_sub_path(pen);
            cairo_arc(pen, middle, middle, outer, top - half, top + half);
            // Runs back along the inner edge, so that closing the path adds just the second
            // straight side.
            cairo_arc_negative(pen, middle, middle, kInner, top + half, top - half);
            cairo_close_path(pen);
        };
        const double x = middle + 165 * std::sin(angle), y = middle - 165 * std::cos(angle);
        const Colour stone = deepJade.mix(jade, seat % 2 ? 0.34 : 0.5);
        slabs.fill(slab, Paint::around(x - 14, y - 20, 84,
                                       {stone.mix(paleJade, 0.3), stone, stone.mix(night, 0.5)}));
    }
    emboss(slabs, 5, 0.55);
    canvas.draw(slabs);
    // A second loop, because the signs have to go on top of slabs that already have their relief
    // and lie on the canvas.
    for (int seat = 0; seat < 8; ++seat) {
        const double angle = seat * std::numbers::pi / 4;
        const double x = middle + 165 * std::sin(angle), y = middle - 165 * std::cos(angle);
        // The pale copy is 1.4 lower and goes first, so only a thin bright edge shows below the
        // dark sign, which makes it look cut in.
        canvas.stroke(signOf(seat, x, y + 1.4), kLine, paleJade.fade(0.45));
        canvas.stroke(signOf(seat, x, y), kLine, deepJade.mix(night, 0.75));
    }
    light(canvas, middle, middle, 128, ember, 0.5);
    ornaments::wire(canvas, disc(middle, middle, kInner - 3), 4);
    canvas.fill(
        disc(middle, middle, kInner - 6),
        Paint::around(middle, middle, kInner, {ember.fade(0.6), bronze.mix(night, 0.6), night}));
    for (const bool isLight : {false, true}) {
        // Each fish gets a canvas of its own; on a shared one they would form a full disc, and the
        // relief would miss the seam between them.
        Canvas half = canvas.blank();
        half.fill(fish(middle, kHub, isLight),
                  isLight ? Paint::around(middle + 20, middle + 20, kHub * 1.1,
                                          {white, paleGold, ember, vermilion.mix(ember, 0.4)})
                          : Paint::around(middle - 30, middle - 40, kHub * 1.3,
                                          {dusk, slate, ink, night}));
        emboss(half, 9, 0.5);
        canvas.draw(half);
    }
    for (const bool isLight : {false, true}) {
        // The middle of the round head, which has a radius of 42: below the centre for the light
        // fish, above it for the dark one. The glow of radius 26 stays within the head, and the
        // eye has the tone of the other fish.
        const double y = middle + (isLight ? kHub : -kHub) / 2;
        light(canvas, middle, y, 26, isLight ? night : ember, isLight ? 0.5 : 0.9);
        canvas.fill(disc(middle, y, 10),
                    isLight ? Paint::around(middle - 3, y - 3, 12, {dusk, ink, night})
                            : Paint::around(middle - 3, y - 3, 12, {white, paleGold, ember}));
    }
    ornaments::wire(canvas, disc(middle, middle, kHub + 2), 4);
    grain(canvas, 0.05);
}

void litTrigram(Canvas& canvas, int seat) {
    const double middle = canvas.width() / 2.0;
    light(canvas, middle, middle, middle, ember, 0.9);
    // Built by the same function as the cut signs, already turned for its seat, so the picture is
    // laid on the wheel without another turn.
    const Path sign = signOf(seat, middle, middle);
    glow(canvas, sign, 4, ember, kLine + 6);
    // The gradient belongs to the canvas, not to the sign, so the light comes from above for all
    // seats, however they are turned.
    canvas.stroke(sign, kLine, Paint::down(middle - 26, middle + 26, {white, paleGold, gold}));
}

// Side of the square window. The reels cut their openings with it and the card takes its shape
// from it, so the card fills an opening exactly.
constexpr double kWindow = 134;

/** The window of a lantern, with the middle at (x, y). */
Path window(double x, double y) {
    return box(x - kWindow / 2, y - kWindow / 2, kWindow, kWindow, 26);
}

/** A small stage with a tiled roof, below which the lanterns hang. */
void stage(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    const Colour wood = 0x6a241a;
    const Path back = box(34, 44, width - 68, height - 66, 6);
    glow(canvas, moved(back, 0, 6), 8, black.fade(0.85));
    canvas.fill(back,
                Paint::down(44, height - 20, {night, wood.mix(night, 0.6), wood.mix(night, 0.3)}));
    light(canvas, middle, height / 2, 300, ember, 0.5);
    Canvas frame = canvas.blank();
    // Both posts are 24 wide and 24 away from their side of the canvas: the right one starts at
    // width - 48.
    for (const double x : {24.0, width - 48})
        frame.fill(box(x, 40, 24, height - 52, 4),
                   Paint::across(
                       x, x + 24,
                       {wood.mix(night, 0.4), wood.mix(ember, 0.4), wood, wood.mix(night, 0.6)}));
    frame.fill(
        box(10, height - 34, width - 20, 24, 5),
        Paint::down(height - 34, height - 10, {wood.mix(ember, 0.35), wood, wood.mix(night, 0.6)}));
    // Beam and roof are placed around x = 0, so the pen moves to the middle for them alone; that
    // is why the beam starts at 32 - middle. The pen has to be back before the frame is drawn onto
    // the canvas.
    cairo_save(frame.pen());
    cairo_translate(frame.pen(), middle, 0);
    architecture::beam(frame, 32 - middle, 50, width - 64, 16, wood, true);
    architecture::roof(frame, 46, middle - 20, 34,
                       {slate.mix(dusk, 0.5), bronze.mix(gold, 0.5), Lattice::steps, true, false});
    cairo_restore(frame.pen());
    emboss(frame, 3, 0.7);
    canvas.draw(frame);
}

/** Three lanterns whose pictures turn; their windows are open. */
void reels(Canvas& canvas) {
    const double y = canvas.height() / 2.0 + 8;
    // At a width of 600 the middles are 154, 300 and 446. Windows of 134 at steps of 146 leave 12
    // between them.
    const auto middle = [&](int reel) { return canvas.width() / 2.0 + (reel - 1) * 146; };
    stage(canvas);
    Canvas open = canvas.blank();
    for (int reel = 0; reel < 3; ++reel) open.fill(window(middle(reel), y), white);
    // Cuts through everything the stage has painted so far. The shading comes afterwards and is
    // partly transparent, so what lies behind the picture stays visible; cutting later would
    // remove the shading too.
    canvas.keepOutside(open, 0, 0);
    for (int reel = 0; reel < 3; ++reel) {
        const double x = middle(reel), top = y - kWindow / 2, foot = y + kWindow / 2;
        // Shadows that make the paper look round, and the ribs that hold it
        canvas.fill(window(x, y),
                    Paint::across(x - kWindow / 2, x + kWindow / 2,
                                  {vermilion.mix(night, 0.35).fade(0.9), ember.fade(0.3),
                                   paleGold.fade(0.04), ember.fade(0.3),
                                   vermilion.mix(night, 0.35).fade(0.9)}));
        // The outline is moved to the left of the window's middle and mirrored at x, so the two
        // distances give four ribs. With the extra 4 they stand 50 and 63 away, inside the half
        // width of 67.
        for (const double rib : {46.0, 59.0})
            canvas.stroke(mirrored(moved(outline("M0 -62 Q7 0 0 62"), x - rib - 4, y), x), 1.4,
                          vermilion.mix(night, 0.3).fade(0.7));
        ornaments::wire(canvas, window(x, y), 4);
        canvas.stroke(line(x, top - 22, x, top - 6), 3, gold);
        Canvas caps = canvas.blank();
        // The two caps are 12 high and overlap the window by 3, from top - 9 and from foot - 3, so
        // they cover the wire there.
        for (const double cap : {top - 9, foot - 3})
            caps.fill(box(x - 42, cap, 84, 12, 5),
                      Paint::across(x - 42, x + 42, {bronze, gold, paleGold, gold, bronze}));
        emboss(caps, 2, 0.8);
        canvas.draw(caps);
        // The threads leave the lower cap 3.5 apart and end 7 apart, so the tassel spreads.
        for (const double thread : {-7.0, 0.0, 7.0})
            canvas.stroke(line(x + thread * 0.5, foot + 9, x + thread, foot + 34), 3,
                          Paint::down(foot + 9, foot + 34, {vermilion.mix(ember, 0.4), vermilion}));
    }
    brushwork(canvas);
}

/** The paper of a lantern, on which a matching picture jumps out of the reels. */
void reelCard(Canvas& canvas) {
    const double middle = canvas.width() / 2.0, half = kWindow / 2;
    const Path paperwork = window(middle, middle);
    glow(canvas, paperwork, 5, ember.fade(0.9), 4);
    canvas.fill(paperwork,
                Paint::around(middle, middle, half * 1.3, {white, moon, paleGold, ember}));
    // Darker sides over the bright paper, as on the open windows, make the card look curved too.
    // The middle colour is fully transparent and leaves the first gradient as it is.
    canvas.fill(paperwork, Paint::across(middle - half, middle + half,
                                         {vermilion.fade(0.5), ember.fade(0.1), ember.fade(0),
                                          ember.fade(0.1), vermilion.fade(0.5)}));
    ornaments::wire(canvas, paperwork, 4);
}

/** The cord with a tassel that turns the lanterns. */
void cord(Canvas& canvas, bool pulled) {
    // Everything below hangs from this end, so pulling shifts the tassel by 36 without changing
    // it. Its skirt reaches end + 78, which is 190 when pulled and still fits the height of 200.
    const double middle = canvas.width() / 2.0, end = pulled ? 112 : 76;
    canvas.stroke(line(middle, 4, middle, end), 6, night.fade(0.6));
    canvas.stroke(line(middle, 4, middle, end), 4,
                  Paint::across(middle - 2, middle + 2, {paleGold, gold, bronze}));
    Canvas tassel = canvas.blank();
    tassel.fill(
        moved(outline("M-13 30 C-20 50 -19 66 -17 78 L17 78 C19 66 20 50 13 30 Z"), middle, end),
        Paint::across(middle - 18, middle + 18,
                      {vermilion.mix(night, 0.4), vermilion.mix(ember, 0.5), vermilion,
                       vermilion.mix(night, 0.5)}));
    // The bead and the band come after the skirt, because they cover its upper edge at end + 30.
    tassel.fill(disc(middle, end + 16, 19),
                Paint::around(middle - 6, end + 9, 26, {white, paleJade, jade, deepJade}));
    tassel.fill(box(middle - 14, end + 32, 28, 8, 3),
                Paint::across(middle - 14, middle + 14, {bronze, paleGold, bronze}));
    emboss(tassel, 3, 0.7);
    glow(canvas, disc(middle, end + 20, 20), 6, black.fade(0.6));
    canvas.draw(tassel);
    for (int thread = -3; thread <= 3; ++thread)
        canvas.stroke(line(middle + thread * 3.4, end + 42, middle + thread * 4.6, end + 77), 1,
                      night.fade(0.4));
}

/** How much light of the Milky Way falls on a point; it rises from the left to the right. */
double milkyWay(double x, double y) {
    const double folds = cloudNoise(float(x * 0.003), float(y * 0.003), 311, 3);
    // Distance from the sloping middle line in units of 190 pixels. Without folds the line passes
    // y = 660 at x = 0 and y = 320 at x = 1000; the noise bends it. On the line the result is 1,
    // 190 above or below it about 0.37. The numbers are pixels, so another canvas size would shift
    // the band.
    const double off = (y - 660 + 0.34 * x + 260 * (folds - 0.5)) / 190;
    return std::exp(-off * off);
}

/** The background of the sky souls: the Milky Way above peaks in a sea of clouds. */
void heavens(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    const Colour deep = night.mix(violet, 0.1), horizon = slate.mix(azure, 0.45);
    canvas.eachPixel([=](int x, int y, uint32_t& pixel) {
        // Squaring low further down keeps the upper sky dark: at half the height only a quarter of
        // the horizon's colour is mixed in.
        const double low = double(y) / height, way = milkyWay(x, y);
        const double dust = cloudNoise(float(x * 0.009), float(y * 0.011), 312, 6);
        const double hue = cloudNoise(float(x * 0.0024), float(y * 0.0024), 318, 2);
        // Violet up to a hue of 1/3, azure from 2/3 on, and a blend between them.
        const Colour gas = violet.mix(azure, std::clamp(3 * hue - 1, 0.0, 1.0));
        // The bright core needs both the middle of the band and dense dust: below a dust of 1/3 it
        // is 0, from 0.75 on the dust no longer limits it.
        const double core = way * way * std::clamp(2.4 * dust - 0.8, 0.0, 1.0);
        pixel = toPixel(deep.mix(horizon, low * low)
                            .mix(gas, way * (0.22 + 0.5 * dust))
                            .mix(paleGold.mix(gas, 0.35), 0.6 * core));
    });
    Chance chance(313);
    for (int dot = 0; dot < 2600; ++dot) {
        const double x = chance.between(0, width), y = chance.between(0, height * 0.84);
        const double size = chance.between(0, 1);
        // Far from the band about a quarter of the tries become stars; where milkyWay reaches 0.75
        // all of them do. The same function paints the glow, so stars gather where the sky is
        // bright.
        if (chance.between(0, 1) > 0.25 + milkyWay(x, y)) continue;
        // The square favours small dots: a size of 0.5 gives a radius of 0.83, not the 1.15
        // halfway between the limits.
        canvas.fill(disc(x, y, 0.5 + 1.3 * size * size), white.fade(chance.between(0.25, 0.9)));
    }
    for (int bright = 0; bright < 34; ++bright) {
        const double x = chance.between(0, width), y = chance.between(60, height * 0.7);
        const double size = chance.between(4, 9);
        light(canvas, x, y, size * 2.4, bright % 3 ? mist : paleGold, 0.5);
        canvas.fill(star(x, y, size, size * 0.2, 4), white.fade(0.9));
    }
    // The far range stands at 840, the near one at 940. The mist between them has to be painted
    // before the near range, which would otherwise vanish behind it.
    const double foot = height - 120;
    landscape::mountains(canvas,
                         {foot, 170, 420, ink.mix(azure, 0.25), slate.mix(azure, 0.4), 0, 314});
    landscape::mist(canvas, foot - 10, 90, mist.fade(0.5), 315);
    landscape::mountains(
        canvas, {height - 20.0, 130, 300, night.mix(azure, 0.1), slate.mix(azure, 0.2), 0, 316});
    landscape::mist(canvas, height - 40, 80, mist.fade(0.4), 317);
    landscape::vignette(canvas, 0.5);
    grain(canvas, 0.02);
}

/** The background below the graves: roots, stones and a weak light. */
void underground(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    // Raised parts of the rock are brighter.
    const auto rock = [](double x, double y) {
        const double folds = cloudNoise(float(x * 0.006 + y * 0.002), float(y * 0.011), 301, 6);
        return 1 - std::abs(2 * folds - 1);
    };
    canvas.eachPixel([=](int x, int y, uint32_t& pixel) {
        // Compares the height with a point 3 to the right and 4 below. Where the rock falls in
        // that direction it is brightened, where it rises it is darkened, which gives the relief.
        const double slope = rock(x, y) - rock(x + 3, y + 4);
        // An ellipse with radii of 700 and 460 around the middle: lit is 1 up to off = 0.1 and 0
        // from 1.1 on.
        const double off = std::hypot((x - width / 2.0) / 700, (y - height / 2.0) / 460);
        const double lit = std::clamp(1.1 - off, 0.0, 1.0);
        Colour stone = slate.mix(bronze, 0.55 * lit + 0.15).mix(night, 0.78 - 0.42 * lit);
        // A slope of 0.1 mixes in 0.32 of the light tone in full light, but 30 percent of that
        // where lit is 0. A slope of -0.1 mixes in 0.6 of black. The limits of 0.5 and 0.75 keep
        // some of the stone's colour on steep parts.
        stone = slope > 0 ? stone.mix(agedPaper, std::min(slope * 3.2, 0.5) * (0.3 + 0.7 * lit))
                          : stone.mix(black, std::min(-slope * 6, 0.75));
        pixel = toPixel(stone);
    });
    light(canvas, width / 2.0 - 60, height / 2.0, 420, ember, 0.22);
    Chance chance(303);
    for (int root = 0; root < 26; ++root) {
        const double x = chance.between(0, width), sway = chance.between(-70, 70);
        // Roots near the sides can be longer: the bracket is 270 at the edge and 140 in the
        // middle, so the centre stays clearer.
        const double long_ = chance.between(0.4, 1) * (140 + 260 * std::abs(x / width - 0.5));
        const double thick = chance.between(3, 11);
        const Path strand = stretched(outline("M0 0 C0.2 0.3 0.9 0.5 1 1"), x, 0, sway, long_);
        canvas.stroke(strand, thick + 2, black.fade(0.6));
        canvas.stroke(strand, thick, bronze.mix(night, 0.55));
    }
    for (int crystal = 0; crystal < 26; ++crystal) {
        const double side = chance.between(0, 1);
        // Odd crystals start from the left edge and even ones from the right. With side at 0 they
        // stand at the very edge, with 1 at the inner end of the strip.
        const double x = crystal % 2 ? (kAside + 210) * side : width - (kAside + 210) * side;
        // The heap rises toward the edges: at the inner end all crystals stand at height - 150, at
        // the edge up to 190 higher.
        const double y = height - 150 - 190 * (1 - side) * chance.between(0.2, 1);
        const double tall = chance.between(34, 110);
        const Colour colour = crystal % 3 ? jade : gold;
        light(canvas, x, y, tall * 1.7, colour, 0.3);
        // Positive angles turn clockwise, so crystals on both sides lean toward the middle.
        const double lean = (crystal % 2 ? 1 : -1) * chance.between(4, 26);
        // The unit shape is laid around the origin before it is turned, so the crystal leans about
        // its own middle.
        const Path body = moved(stretched(outline("M0 1 L0.12 0.2 L0.5 0 L0.86 0.26 L1 1 Z"),
                                          -tall * 0.17, -tall / 2, tall * 0.34, tall),
                                x, y, 1, lean);
        glow(canvas, moved(body, 2, 4), 4, black.fade(0.7));
        canvas.fill(body, Paint::across(x - tall * 0.2, x + tall * 0.2,
                                        {colour.mix(white, 0.55), colour, colour.mix(night, 0.7)}));
    }
    landscape::fireflies(canvas, 46, 180, height - 120, 304);
    landscape::vignette(canvas, 0.85);
    grain(canvas, 0.03);
}

/** A spirit that swings on the moon. */
void skySpirit(Canvas& canvas) {
    const double middle = canvas.width() / 2.0, y = 132;
    light(canvas, middle, y, 104, moon, 0.35);
    Canvas crescent = canvas.blank(), bite = canvas.blank();
    crescent.fill(disc(middle, y, 78),
                  Paint::around(middle - 30, y + 30, 130, {white, moon, gold}));
    // Its middle is about 36 from that of the moon, up and slightly right. As 36 + 68 is more than
    // 78 the rim opens there, while about 46 of the moon remains on the opposite side.
    bite.fill(disc(middle + 12, y - 34, 68), white);
    crescent.keepOutside(bite, 0, 0);
    // Relief and brushwork follow the cut, so they shape the inner edge as well, and they leave
    // the light behind the moon alone.
    emboss(crescent, 4, 0.5);
    brushwork(crescent);
    canvas.draw(crescent);
    spirits::fire(canvas, middle + 10, y - 12, 0x8fd8ff, 0.62);
    for (const auto& [x, up, size] :
         {std::tuple{36.0, 44.0, 7.0}, {188.0, 62.0, 9.0}, {176.0, 190.0, 6.0}})
        canvas.fill(star(x, up, size, size * 0.35, 4), paleGold);
}

/** A spirit that keeps a garden below the ground. */
void earthSpirit(Canvas& canvas) {
    const double middle = canvas.width() / 2.0, ground = 196;
    light(canvas, middle, 130, 104, ember, 0.3);
    // Painted before the soil, which then covers whatever of the spirit reaches below its upper
    // edge.
    spirits::fire(canvas, middle, ground - 62, 0xffb45c, 0.8);
    Canvas soil = canvas.blank();
    soil.fill(
        moved(outline("M-92 14 C-80 -14 -40 -20 0 -16 C40 -20 80 -14 92 14 Z"), middle, ground),
        Paint::down(ground - 20, ground + 14, {bronze.mix(gold, 0.25), bronze.mix(night, 0.6)}));
    emboss(soil, 5, 0.9);
    brushwork(soil);
    canvas.draw(soil);
    // The shoots start 6 above the ground line, within the soil, and so have to come after it. The
    // one at 76 is smaller, which keeps it clear of the canvas edge.
    for (const double x : {-62.0, 58.0, 76.0}) {
        const Path shoot =
            moved(outline("M0 0 C-2 -12 0 -20 0 -28 C-14 -28 -18 -40 -16 -46 C-4 -46 0 "
                          "-38 0 -28 C2 -38 8 -44 17 -43 C17 -34 10 -28 0 -28"),
                  middle + x, ground - 6, x > 70 ? 0.6 : 0.9);
        canvas.fill(shoot, Paint::down(ground - 54, ground, {paleJade, jade}));
        canvas.stroke(shoot, 1.4, deepJade);
    }
}

} // namespace

static const Room soulHouse([]() -> Pictures {
    Pictures pictures = {
        {"home/heavens", kWidest, 960, "place of sky souls", heavens},
        {"home/underground", kWidest, 960, "place of earth souls", underground},
        {"home/earth_wheel", 440, 440, "wheel of earth souls, with eight seats", wheel},
        {"home/reels", 600, 300, "lanterns with the reels; their windows are open", reels},
        {"home/reel_card", 154, 154, "behind a matching picture that jumps out of the reels",
         reelCard},
        {"home/sky_spirit", 220, 230, "spirit of the sky souls", skySpirit},
        {"home/earth_spirit", 220, 220, "spirit of the earth souls", earthSpirit},
        {"home/lever", 64, 200, "cord that turns the reels",
         [](Canvas& canvas) { cord(canvas, false); }},
        {"home/lever_pulled", 64, 200, "the same, pulled",
         [](Canvas& canvas) { cord(canvas, true); }},
    };
    // The limit has to follow the number of entries in kBeasts. Maps and stars are numbered from
    // 1, so kBeasts[0] belongs to star_map1 and sky_soul1.
    for (int beast = 0; beast < 4; ++beast) {
        const std::string number = std::to_string(beast + 1);
        // The painter takes the index by value, because it is kept in the list and outlives the
        // loop variable.
        pictures.push_back({"home/star_map" + number, 860, 400, "constellation of sky souls",
                            [beast](Canvas& canvas) { starMap(canvas, kBeasts[beast]); }});
        pictures.push_back(
            {"home/sky_soul" + number, 96, 96, "lit star of that constellation",
             shining([beast](Canvas& canvas) { litStar(canvas, kBeasts[beast].colour); })});
    }
    // Seats count from 0, unlike the maps, and the number in the name is the one that signOf gets.
    for (int seat = 0; seat < 8; ++seat)
        pictures.push_back({"home/earth_point" + std::to_string(seat), 96, 96,
                            "lit seat of the wheel, from the top on",
                            shining([seat](Canvas& canvas) { litTrigram(canvas, seat); })});
    return pictures;
});
