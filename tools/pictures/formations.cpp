/*
 * Paints the pictures for choosing a formation: plaques with the slots of each formation, a stamp,
 * the marks for slots, the enemies opposite, and the porch where buddies rest. The plaques come
 * from the shared table of shapes, one picture for each row, with the slots read from the bits of
 * a number. The other pictures have fixed entries. Where an effect has to follow the outline of
 * one object, that object is first painted on a canvas of its own and then laid over its glow or
 * shadow.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/formation_shapes.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <cmath>
#include <numbers>

using namespace palette;

/** The slots of a formation as the dialog shows them: columns of three from below, the first one at
 *  the right, nearest to the enemy. The last slot stands alone in the middle. */
static void formation(Canvas& canvas, int layout, const char* name) {
    constexpr int kPlaces = 10, kDeep = 3;
    const Path body = plaque(5, 5, 166, 206, 12);
    canvas.fill(body, Paint::down(5, 211, {slate, ink, night}));
    ornaments::wire(canvas, body, 3);
    // The side of the enemy: a head with horns and glowing eyes
    canvas.fill(disc(153, 88, 17),
                Paint::around(153, 88, 17, {vermilion.fade(0.6), vermilion.fade(0)}));
    canvas.fill(
        moved(outline("M-9 -10 L-5 -5 Q0 -8 5 -5 L9 -10 Q11 -3 9 4 Q0 14 -9 4 Q-11 -3 -9 -10 Z"),
              153, 88),
        Paint::down(78, 100, {vermilion.mix(ember, 0.3), vermilion.mix(night, 0.5)}));
    for (const double side : {-3.5, 3.5}) canvas.fill(oval(153 + side, 90, 2, 1.5), paleGold);
    for (int place = 0; place < kPlaces; ++place) {
        // Slots fill columns of three from below, and columns go from right to left. Slot 4 is in
        // the second column, one step up, at 93, 88. The last slot, 9, would start a fourth column
        // at the bottom, so it is raised to the middle step and lands at 27, 88.
        const int step = place + 1 == kPlaces ? 1 : place % kDeep;
        const double x = 126 - 33 * (place / kDeep), y = 131 - 43 * step;
        // The shift is done before the mask, so this tests the bit of the slot. A layout of 341 is
        // 1 + 4 + 16 + 64 + 256 and lights slots 0, 2, 4, 6 and 8; the others get a small dot.
        if (layout >> place & 1)
            landscape::lantern(canvas, x, y, 22);
        else
            canvas.fill(disc(x, y, 4), dusk.fade(0.6));
    }
    const Path text = lettering(name, 88, 187, 26);
    // The dark stroke comes first and the fill covers its inner half, which leaves an edge of 2
    // units around the letters.
    canvas.stroke(text, 4, night);
    canvas.fill(text, Paint::down(172, 202, {white, paleGold, gold}));
}

/** The stamp on the formation in use. */
static void fightSeal(Canvas& canvas) {
    // The stamp has its own canvas so that the fraying wears down the seal and its lettering
    // together, without touching the glow. The glow goes on the picture first, two units lower,
    // and shows below the stamp.
    Canvas stamp = canvas.blank();
    stamp.fill(box(6, 6, 76, 76, 10), vermilion);
    stamp.stroke(box(13, 13, 62, 62, 5), 2.5, moon);
    stamp.fill(lettering("出战", 44, 45, 27), moon);
    fray(stamp, 1.5, 5, 11);
    glow(canvas, box(6, 8, 76, 76, 10), 3, black.fade(0.6));
    canvas.draw(stamp);
}

/** A ring of light on the ground, seen from the side of the stage. */
static void ring(Canvas& canvas, const Colour& light, double strength) {
    // The centre of a picture of 144 by 64. The chalk dots of the missing slot use the same
    // centre, so the marks line up when one replaces another.
    constexpr double kX = 72, kY = 32;
    // The strength scales the opacity of each part, so a weaker ring keeps its balance: at 0.75
    // the bright line is drawn at 0.9 * 0.75 = 0.675.
    canvas.fill(oval(kX, kY, 68, 29), light.fade(0.10 * strength));
    glow(canvas, oval(kX, kY, 56, 21), 6, light.fade(strength), 7);
    canvas.fill(oval(kX, kY, 56, 21), light.fade(0.16 * strength));
    canvas.stroke(oval(kX, kY, 56, 21), 2.5, light.mix(white, 0.5).fade(0.9 * strength));
    canvas.stroke(oval(kX, kY, 44, 15), 1.2, light.fade(0.7 * strength));
}

/** A slot that the formation does not have: a few dots of chalk. */
static void stone(Canvas& canvas) {
    constexpr int kDots = 18;
    // Eighteen dots stand 20 degrees apart on a flattened circle. Dividing by the number of dots
    // keeps the last from falling on the first.
    for (int dot = 0; dot < kDots; ++dot) {
        const double angle = 2 * std::numbers::pi * dot / kDots;
        canvas.fill(oval(72 + 34 * std::cos(angle), 32 + 13 * std::sin(angle), 2.4, 1.5),
                    mist.fade(0.5));
    }
}

/** The shadows of the enemies, opposite the formation, with the moon behind them. */
static void enemies(Canvas& canvas) {
    struct Shape {
        const char* body;
        double x, foot, size, eyes; // the height of the eyes, as a share of the size
    };
    // The outlines are in shares of the size, with the feet at height 0 and up being negative. The
    // first has a size of 80 and its feet at 118, so its top at -1.4 comes to 118 - 112 = 6, just
    // inside the picture. A larger size or a higher foot would cut it off.
    constexpr Shape kShapes[] = {
        // an official who has not noticed that he is dead
        {"M-0.24 0 L-0.26 -0.44 L-0.6 -0.4 L-0.66 -0.54 L-0.8 -0.56 L-0.8 -0.62 L-0.24 -0.66 "
         "L-0.18 "
         "-0.74 C-0.3 -0.8 -0.3 -0.94 -0.26 -1 L-0.4 -1.02 L-0.38 -1.08 L-0.24 -1.08 C-0.22 -1.26 "
         "-0.08 -1.32 -0.03 -1.33 L-0.04 -1.4 L0.04 -1.4 L0.03 -1.33 C0.08 -1.32 0.22 -1.26 0.24 "
         "-1.08 L0.38 -1.08 L0.4 -1.02 L0.26 -1 C0.3 -0.94 0.3 -0.8 0.18 -0.74 C0.24 -0.7 0.3 "
         "-0.66 "
         "0.32 -0.58 L0.28 0 L0.04 -0.04 Z",
         122, 118, 80, 0.87},
        // a paper doll
        {"M-0.36 0 L-0.2 -0.46 L-0.44 -0.26 L-0.54 -0.36 L-0.2 -0.68 C-0.32 -0.76 -0.32 -0.96 "
         "-0.26 "
         "-1.02 C-0.42 -1 -0.44 -1.2 -0.3 -1.22 C-0.2 -1.24 -0.16 -1.16 -0.16 -1.1 Q0 -1.16 0.16 "
         "-1.1 C0.16 -1.16 0.2 -1.24 0.3 -1.22 C0.44 -1.2 0.42 -1 0.26 -1.02 C0.32 -0.96 0.32 "
         "-0.76 "
         "0.2 -0.68 L0.54 -0.36 L0.44 -0.26 L0.2 -0.46 L0.36 0 Q0 0.06 -0.36 0 Z",
         62, 208, 84, 0.86},
        // a water monkey below his leaf
        {"M-0.34 0 C-0.5 -0.34 -0.36 -0.6 -0.22 -0.68 C-0.3 -0.74 -0.3 -0.84 -0.28 -0.9 L-0.52 "
         "-0.84 "
         "C-0.6 -0.98 -0.36 -1.1 -0.1 -1.12 C-0.08 -1.22 -0.02 -1.28 0.08 -1.3 L0.1 -1.26 C0.04 "
         "-1.22 0.04 -1.16 0.06 -1.12 C0.36 -1.1 0.6 -0.98 0.52 -0.84 L0.28 -0.9 C0.3 -0.84 0.3 "
         "-0.74 0.22 -0.68 C0.36 -0.6 0.5 -0.34 0.34 0 L0.16 -0.05 L0 0.02 L-0.16 -0.05 Z",
         122, 306, 96, 0.8}};
    for (const auto& [body, x, foot, size, eyes] : kShapes) {
        const Path shape = stretched(outline(body), x, foot, size, size);
        // The shadow on the ground and the glow go straight to the picture, before the body that
        // covers their middle.
        canvas.fill(oval(x, foot, size * 0.5, size * 0.1), black.fade(0.5));
        glow(canvas, shape, 8, azure.mix(mist, 0.5).fade(0.5), 5);
        Canvas shadow = canvas.blank();
        shadow.fill(shape,
                    Paint::down(foot - size * 1.3, foot, {slate.mix(violet, 0.2), ink, night}));
        // The pale edge is cut from the body's own outline: light within it, minus a shifted copy.
        // It therefore needs the body on a canvas without the glow or the enemies painted before,
        // and it must be made before the body is merged into the picture.
        Canvas rim = shadow.blank();
        rim.cover(mist.mix(azure, 0.3));
        rim.keepInside(shadow);
        rim.keepOutside(shadow, 2.4, 2);
        blur(rim, 0.8);
        canvas.draw(shadow);
        canvas.draw(rim);
        for (const double side : {-0.11, 0.11}) {
            // The eyes follow the size as well. For the first shape they lie 8.8 units to each
            // side of the middle, at a height of 118 - 80 * 0.87 = 48.4.
            const double eyeX = x + side * size, eyeY = foot - size * eyes;
            canvas.fill(disc(eyeX, eyeY, size * 0.13),
                        Paint::around(eyeX, eyeY, size * 0.13, {ember.fade(0.8), ember.fade(0)}));
            canvas.fill(oval(eyeX, eyeY, size * 0.04, size * 0.026), paleGold);
        }
    }
}

/** A plump cushion on the porch, pulled in by a button, with a gilded seam. */
static void cushion(Canvas& canvas, double x, double y, const Colour& silk) {
    // Half the width of the outline below, whose sides start at -48 and 48. The outline holds its
    // own numbers, so a change here alters only the shadow and the light.
    constexpr double kWide = 48;
    canvas.fill(
        oval(x, y + 25, kWide + 10, 18),
        Paint::around(x, y + 25, kWide + 10, {black.fade(0.85), black.fade(0.5), black.fade(0)}));
    // Painted apart from the shadow, so that the relief follows the edge of the cushion and not
    // that of the shadow.
    Canvas body = canvas.blank();
    body.fill(
        moved(outline("M-48 2 C-50 -14 -30 -25 0 -25 C30 -25 50 -14 48 2 C52 20 30 31 0 31 C-30 31 "
                      "-52 20 -48 2 Z"),
              x, y),
        Paint::around(x - 10, y - 16, kWide * 1.5,
                      {silk.mix(ember, 0.35), silk, silk.mix(night, 0.45), silk.mix(night, 0.7)}));
    emboss(body, 12, 0.35);
    canvas.draw(body);
    for (int fold = 0; fold < 8; ++fold) {
        // The half step turns the eight folds by 22.5 degrees, so none runs exactly level or
        // upright. The smaller factors for the height flatten the star to match a cushion seen at
        // a slant.
        const double angle = 2 * std::numbers::pi * (fold + 0.5) / 8;
        canvas.stroke(line(x + 8 * std::cos(angle), y - 4 + 4 * std::sin(angle),
                           x + 30 * std::cos(angle), y - 4 + 13 * std::sin(angle)),
                      2.2, night.fade(0.3));
    }
    canvas.stroke(moved(outline("M-47 4 C-44 20 -26 25 0 25 C26 25 44 20 47 4"), x, y), 1.6,
                  gold.fade(0.75));
    // The button comes last, over the middle from which the folds spread.
    canvas.fill(oval(x, y - 4, 6, 4), Paint::down(y - 8, y, {paleGold, gold, bronze}));
}

/** The porch below the battlefield, where buddies rest on cushions. The light is that of the
 *  lanterns above them. */
static void porch(Canvas& canvas) {
    // An odd number puts one seat exactly in the middle. The halving is done in whole numbers, so
    // seat 5 has offset 0, and seats 0 and 10 lie 540 units to either side. An even number would
    // shift the row to the left.
    constexpr int kSeats = 11;
    constexpr double kApart = 108, kY = 102, kEdge = 34;
    constexpr Colour kSilks[] = {0x8a3426, 0x2a5c52, 0x574273, 0x2b4f72};
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    interiors::boards(canvas, canvas.whole(), 30, false, interiors::timber.mix(ember, 0.06), 91);
    // Darkens the boards before the light is added; done later, it would dim the pools and the
    // cushions too.
    canvas.fill(box(0, 0, width, height),
                Paint::down(0, height, {black.fade(0.25), black.fade(0.1), black.fade(0.6)}));
    // A pool of light at every second seat, six in all. With a radius of 150 and 216 between their
    // centres, neighbouring pools overlap. They are laid before the cushions, so they light the
    // floor and not the silk.
    for (int seat = 0; seat < kSeats; seat += 2)
        interiors::pool(canvas, middle + kApart * (seat - kSeats / 2), kY, 150, ember, 0.28);
    // The beam starts beyond the top and both sides of the picture, which keeps its rounded
    // corners and ends out of sight.
    interiors::solid(canvas, box(-10, -12, width + 20, kEdge + 8, 4),
                     Paint::down(0, kEdge,
                                 {interiors::lacquer.mix(vermilion, 0.15), interiors::lacquer,
                                  interiors::lacquer.mix(ink, 0.5)}),
                     5);
    ornaments::wire(canvas, line(0, kEdge, width, kEdge), 2);
    // Four silks take turns along the row, so neighbours differ in colour, and seats 0, 4 and 8
    // share one.
    for (int seat = 0; seat < kSeats; ++seat)
        cushion(canvas, middle + kApart * (seat - kSeats / 2), kY + 4, kSilks[seat % 4]);
    grain(canvas, 0.05);
}

static const Room formations([]() -> Pictures {
    Pictures pictures = {
        {"formation/fights", 88, 88, "stamp on the formation in use", fightSeal},
        {"formation/place", 144, 64, "a free slot",
         [](Canvas& canvas) { ring(canvas, gold, 0.75); }},
        {"formation/place_chosen", 144, 64, "a selected slot",
         [](Canvas& canvas) { ring(canvas, paleJade, 1); }},
        {"formation/porch", kWidest, 210, "where the buddies rest", porch},
        {"formation/stone", 144, 64, "a slot that the formation does not have", stone},
        {"formation/enemies", 200, 320, "the enemies, opposite the formation", enemies}};
    // Adds a picture for each row of the table, named after its file, such as formation/goose. The
    // function captures the row by value, so it keeps its own layout and name after the loop moves
    // on. The size of 176 by 216 leaves 5 units around the plaque, whose measures are fixed in the
    // drawing function and have to change together with it.
    for (const auto& shape : kFormationShapes)
        pictures.push_back(
            {std::string("formation/") + shape.file, 176, 216, "shape of a formation",
             [shape](Canvas& canvas) { formation(canvas, int(shape.layout), shape.name); }});
    return pictures;
});
