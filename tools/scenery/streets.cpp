/*
 * Makes the furniture of streets and markets. Each maker reads its entry and returns a thing with
 * its size, footprint, lamps and a paint function. That function runs later and more than once,
 * first very small in `influenceOn` and then for the real pictures, so it holds copies of what it
 * needs. It paints from back to front around the middle of the foot, with negative y upwards. The
 * body takes the light of the map, while the glow keeps its own colours.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>

using namespace palette;

namespace {

// Corners of 1.5 keep thin wood from looking cut out.
Path plank(double x, double y, double width, double height) {
    return box(x, y, width, height, 1.5);
}

// A market stall under an awning, with wares on the counter and perhaps a sign. The picture is 45
// wider than the counter on each side, which leaves room for the roof and the glow. `lit` at 0
// takes away the lamp on the ground as well as the lanterns and the light inside.
Thing stall(const Entry& wish) {
    const double width = number(wish, "width", 190);
    const bool lit = number(wish, "lit", 1) > 0;
    Thing made{width + 90, 230, 12, {width / 2 - 6, 20}, {}, {}};
    // Lamps are placed on the map's axes, where y grows away from the viewer, so -30 puts the
    // light on the ground in front of the stall and not above it.
    if (lit) made.lamps = {{{0, -30}, 190, ember}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const double half = width / 2;
        const Colour cloth = colour(wish, "cloth", 0xb04a34);
        // A back wall, or the moon would shine through.
        body.fill(plank(-half + 8, -172, width - 16, 104),
                  Paint::down(-172, -68, {cloth.mix(night, 0.85), wood.mix(night, 0.6)}));
        for (const double x : {-half + 8, half - 8})
            body.fill(plank(x - 3, -172, 6, 174), wood.mix(night, 0.2));
        // The light inside goes on the glow, over the dark back wall, and fades out at half the
        // width.
        if (lit)
            easel.glow.fill(
                box(-half + 12, -150, width - 24, 84),
                Paint::around(0, -110, half, {ember.fade(0.42), ember.fade(0.1), ember.fade(0)}));
        body.fill(plank(-half, -70, width, 12), wood.mix(white, 0.25));
        body.fill(plank(-half + 5, -58, width - 10, 60),
                  Paint::down(-58, 2, {wood, wood.mix(night, 0.5)}));
        // A joint every 16: for a width of 190 they run from -79 to 81, and the last test keeps
        // them off the right edge.
        for (double x = -half + 16; x < half - 8; x += 16)
            body.stroke(line(x, -56, x, 0), 1.4, night.fade(0.35));
        // Eight wares at even steps, from 20 inside one end to 20 inside the other; for 190 that
        // is -75 to 75. Their sizes come from chance, so `influenceOn` notices it and the stall
        // gets several variants. Drawing more or fewer numbers here changes what later draws give.
        for (int ware = 0; ware < 8; ++ware) {
            const double x = -half + 20 + ware * (width - 40) / 7,
                         size = easel.chance.between(6, 11);
            // The centre rises with the size, so small and large wares all touch the counter at
            // about -70. Every third is jade, the others lean to vermilion.
            body.fill(
                oval(x, -72 - size * 0.7, size * 0.8, size),
                Colour(0xd8b070).mix(ware % 3 ? vermilion : jade, easel.chance.between(0, 0.7)));
        }
        // The awning is wider at its lower edge, by 14 beyond the counter on each side, and covers
        // the tops of the posts.
        body.fill(
            [=](cairo_t* pen) {
                cairo_move_to(pen, -half - 14, -150);
                cairo_line_to(pen, -half + 12, -196);
                cairo_line_to(pen, half - 12, -196);
                cairo_line_to(pen, half + 14, -150);
                cairo_close_path(pen);
            },
            Paint::down(-196, -150, {cloth.mix(white, 0.25), cloth}));
        // A width of 190 gives 7 folds of about 31 each. Below 24 there are none, and the loop
        // that divides by their number does not run.
        const int folds = int(width / 24);
        for (int fold = 0; fold < folds; ++fold) {
            const double x = -half - 14 + (width + 28) * fold / folds, wide = (width + 28) / folds;
            // The folds start at -151, one above the edge of the awning, so that no gap shows
            // between them.
            body.fill(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, x, -151);
                    cairo_line_to(pen, x + wide, -151);
                    cairo_line_to(pen, x + wide, -140);
                    cairo_curve_to(pen, x + wide * 0.8, -128, x + wide * 0.2, -128, x, -140);
                    cairo_close_path(pen);
                },
                fold % 2 ? cloth.mix(paper, 0.75) : cloth.mix(night, 0.2));
        }
        // The lanterns hang inside the posts and come after the folds, in front of the cloth.
        if (lit)
            for (const double x : {-half + 24, half - 24})
                landscape::lantern(easel.glow, x, -112, 22);
        // The sign lies on the glow and can be read in the dark, even when the stall is not lit.
        // With this field `addThings` does not mirror the stall.
        if (const std::string sign = text(wish, "sign"); !sign.empty()) {
            easel.glow.fill(box(-24, -134, 48, 36, 3), Colour(0xe8d6ae).mix(ember, 0.2));
            easel.glow.fill(lettering(sign, 0, -116, 28), Colour(0x5a2018));
        }
    };
    return made;
}

// A tea table with two stools and a lamp. It reads nothing from its entry and draws no chance, so
// one variant is enough, and every second or third one is only mirrored.
Thing table(const Entry&) {
    Thing made{150, 84, 12, {56, 14}, {{{0, 0}, 100, ember}}, {}};
    made.paint = [](Easel& easel) {
        for (const double x : {-54.0, 54.0}) {
            easel.body.fill(oval(x, -20, 15, 6), wood.mix(white, 0.3));
            easel.body.fill(box(x - 13, -20, 26, 24, 4),
                            Paint::across(x - 13, x + 13, {wood, wood.mix(night, 0.5)}));
        }
        for (const double x : {-28.0, 28.0})
            easel.body.fill(plank(x - 4, -42, 8, 46), wood.mix(night, 0.35));
        // Two ovals, the dark one 4 lower, give the table top its thickness. They come after the
        // legs and hide their upper ends.
        easel.body.fill(oval(0, -44, 42, 12), wood.mix(night, 0.4));
        easel.body.fill(oval(0, -48, 42, 12), wood.mix(white, 0.2));
        easel.body.fill(outline("M-10 -52 Q-12 -66 0 -66 Q12 -66 10 -52 Z"), jade.mix(white, 0.3));
        easel.body.stroke(line(9, -60, 18, -64), 3, jade.mix(white, 0.3));
        for (const double x : {-22.0, 22.0}) easel.body.fill(oval(x, -51, 5, 4), paper);
        // The halo fades to nothing at its rim; the flame is painted over it as its bright core.
        easel.glow.fill(disc(30, -60, 26),
                        Paint::around(30, -60, 26, {ember.fade(0.5), ember.fade(0)}));
        easel.glow.fill(oval(30, -58, 3, 6), paleGold);
    };
    return made;
}

/** A seller's table under a cloth, with his wares and a lamp; he stands behind it. */
Thing counter(const Entry& wish) {
    // The lamp stands to the right at 44, under the lantern that is painted at 48.
    Thing made{150, 92, 10, {62, 12}, {{{44, 0}, 120, ember}}, {}};
    // The two colours are read now, so the paint function need not keep the entry.
    made.paint = [cloth = colour(wish, "cloth", 0x8a3a2a),
                  ware = colour(wish, "ware", jade)](Easel& easel) {
        Canvas& body = easel.body;
        for (const double x : {-58.0, 58.0})
            body.fill(plank(x - 4, -40, 8, 44), wood.mix(night, 0.4));
        body.fill(box(-66, -48, 132, 10, 2), wood.mix(white, 0.25));
        // The hem hangs in four bows that meet at -31, 0 and 31. The fold lines below use the same
        // places and must move with them.
        const Path hanging =
            outline("M-64 -44 L64 -44 L61 -10 Q46 -4 31 -10 Q15 -4 0 -10 Q-15 -4 -31 "
                    "-10 Q-46 -4 -61 -10 Z");
        body.fill(hanging, Paint::down(-44, -6, {cloth.mix(white, 0.18), cloth.mix(night, 0.35)}));
        for (const double x : {-31.0, 0.0, 31.0})
            body.stroke(line(x, -42, x, -11), 1.6, night.fade(0.3));
        body.stroke(line(-62, -18, 62, -18), 2, gold.fade(0.7));
        // The wares stand at -50, -33, -16, 1 and 18, which leaves the right end free for the
        // lantern. Each rests on the table at -48 whatever size chance gives it, and the tones
        // take turns between darker and paler.
        for (int piece = 0; piece < 5; ++piece) {
            const double x = -50 + piece * 17, size = easel.chance.between(4.5, 7.5);
            const Colour tone = ware.mix(piece % 2 ? paper : night, 0.25);
            body.fill(oval(x, -48 - size, size, size),
                      Paint::around(x - 2, -51 - size, size * 1.6, {tone.mix(white, 0.6), tone}));
            // The lid follows the size: for 6 the ware ends at -60 and the lid covers -62 to -59,
            // so the two overlap.
            body.fill(box(x - size * 0.5, -50 - size * 2, size, 3, 1), tone.mix(white, 0.3));
        }
        landscape::lantern(easel.glow, 48, -62, 20);
    };
    return made;
}

/** An anvil on its block, with a glowing blade. */
Thing anvil(const Entry&) {
    Thing made{110, 74, 10, {34, 12}, {{{0, -6}, 90, ember}}, {}};
    made.paint = [](Easel& easel) {
        const Colour iron = 0x5a6474;
        // The block comes first, and the foot of the anvil at -23 overlaps its top at -24.
        easel.body.fill(plank(-22, -24, 44, 28),
                        Paint::across(-22, 22, {wood.mix(white, 0.2), wood, wood.mix(night, 0.5)}));
        easel.body.stroke(line(-22, -12, 22, -12), 3, iron.mix(night, 0.4));
        easel.body.fill(
            outline("M-44 -52 Q-30 -42 -16 -40 L-12 -32 L-20 -23 L22 -23 L14 -32 L18 -40 "
                    "L30 -42 L30 -54 L-18 -54 Z"),
            Paint::down(-54, -23, {iron.mix(white, 0.5), iron, iron.mix(night, 0.5)}));
        // A thin bright line along the upper edge makes the face look like polished metal.
        easel.body.stroke(line(-18, -53, 29, -53), 2, iron.mix(white, 0.7));
        shine(easel, 10, -57, 30, ember);
        // A wide red stroke with a narrow pale one inside looks hot at the core. Both are on the
        // glow, so the blade shines in any light.
        easel.glow.stroke(line(-16, -57, 34, -59), 5, ember);
        easel.glow.stroke(line(-12, -57, 30, -59), 2, paleGold);
    };
    return made;
}

// Three crates and a barrel. Nothing here is left to chance and there is no lamp.
Thing crates(const Entry&) {
    Thing made{150, 110, 10, {62, 16}, {}, {}};
    made.paint = [](Easel& easel) {
        // x and y are the lower left corner, so y - size is the top. The helper takes the easel by
        // reference, which is fine as it is used only within this painting.
        const auto crate = [&](double x, double y, double size) {
            easel.body.fill(
                plank(x, y - size, size, size),
                Paint::across(x, x + size, {wood.mix(white, 0.2), wood, wood.mix(night, 0.4)}));
            // The frame is set in by 3, more than half of its 3.4 stroke, so it stays within the
            // crate.
            easel.body.stroke(box(x + 3, y - size + 3, size - 6, size - 6), 3.4,
                              wood.mix(night, 0.5));
            easel.body.stroke(line(x + 4, y - 4, x + size - 4, y - size + 4), 3.4,
                              wood.mix(night, 0.45));
        };
        crate(-64, 2, 50);
        crate(-6, 4, 42);
        // This one stands on the first crate, whose top is at 2 - 50 = -48. If that one changes
        // its size, this y has to follow.
        crate(-44, -48, 38);
        easel.body.fill(box(38, -44, 32, 48, 8),
                        Paint::across(38, 70, {wood.mix(white, 0.25), wood, wood.mix(night, 0.5)}));
        easel.body.fill(oval(54, -43, 14, 5), wood.mix(night, 0.55));
        // The hoops are as wide as the barrel, from 38 to 70.
        for (const double y : {-34.0, -10.0})
            easel.body.stroke(line(38, y, 70, y), 3, Colour(0x5c6268));
    };
    return made;
}

// A roofed well whose water gives a faint blue light. The roof, the beam and the rope come first,
// since the wall and the rim stand before them.
Thing well(const Entry&) {
    Thing made{150, 180, 14, {54, 20}, {{{0, -8}, 110, azure}}, {}};
    made.paint = [](Easel& easel) {
        for (const double x : {-48.0, 48.0})
            easel.body.fill(plank(x - 4, -130, 8, 124), wood.mix(night, 0.2));
        easel.body.fill(outline("M-74 -122 Q-30 -134 -8 -164 L8 -164 Q30 -134 74 -122 Z"),
                        Paint::down(-164, -122, {Colour(0x8f9aa6), Colour(0x4c5866)}));
        easel.body.stroke(line(-50, -100, 50, -100), 7, wood);
        // The rope ends at -50, behind the rim that is painted later, so it seems to go down into
        // the well.
        easel.body.stroke(line(6, -98, 6, -50), 2, agedPaper);
        easel.body.fill(
            box(-50, -44, 100, 52, 14),
            Paint::across(-50, 50, {stone.mix(white, 0.35), stone, stone.mix(night, 0.55)}));
        // The joints lean outwards, from 38 above to 42 below at the sides, which makes the wall
        // look round.
        for (int joint = -2; joint <= 2; ++joint)
            easel.body.stroke(line(joint * 19, -40, joint * 21, 4), 1.6, night.fade(0.3));
        easel.body.fill(oval(0, -42, 50, 15), stone.mix(white, 0.35));
        // Water on the glow stays visible at night. It is smaller than the rim on all sides, so
        // the stone frames it.
        easel.glow.fill(oval(0, -41, 38, 10),
                        Paint::around(0, -41, 38, {azure.mix(paleJade, 0.5), Colour(0x123048)}));
    };
    return made;
}

// A stone guardian on a pedestal, turned to the left. With two places in one entry, `addThings`
// mirrors the second, so they look in opposite directions. The parts overlap, and their order
// decides what is in front.
Thing lion(const Entry&) {
    Thing made{104, 146, 10, {32, 14}, {}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        // Light falls from the left on each part, over that part's own width, so each looks round
        // by itself.
        const auto shade = [](double left, double right) {
            return Paint::across(
                left, right,
                {stone.mix(white, 0.45), stone.mix(white, 0.1), stone.mix(night, 0.5)});
        };
        // The spiral is drawn for a radius of 8 and scaled to the size: a curl of 6 uses 0.75 of
        // it.
        const auto curl = [&](double x, double y, double size) {
            body.fill(disc(x, y, size), shade(x - size, x + size));
            body.stroke(moved(outline("M5 2 C4 -6 -5 -5 -5 1 C-5 5 1 5 1 1"), x, y, size / 8), 1.2,
                        stone.mix(night, 0.6));
        };
        // the pedestal
        body.fill(box(-38, -10, 76, 16, 2), shade(-38, 38));
        // The steps overlap by a little, so no line of background shows between them.
        body.fill(box(-33, -32, 66, 23, 2), shade(-33, 33));
        body.fill(box(-37, -40, 74, 9, 2), shade(-37, 37));
        for (const double x : {-16.0, 0.0, 16.0})
            body.stroke(moved(outline("M-6 4 C-6 -6 6 -6 6 1 C6 5 0 5 0 1"), x, -20), 1.6,
                        night.fade(0.45));
        // it sits, one paw on a ball
        body.fill(outline("M30 -40 C40 -58 34 -80 16 -88 L-4 -60 L4 -40 Z"), shade(0, 38));
        // The curls at the back come before the body, which covers where they begin.
        curl(34, -74, 7);
        curl(37, -86, 6);
        body.fill(outline("M-22 -40 C-26 -62 -22 -88 -4 -94 C18 -94 20 -62 16 -40 Z"),
                  shade(-24, 18));
        body.fill(outline("M2 -40 C0 -52 4 -62 12 -62 C20 -60 20 -46 18 -40 Z"), shade(0, 20));
        // The ball reaches down to -38.5, just below the pedestal's top at -40, so it does not
        // seem to float. The paw comes after it and lies on top.
        body.fill(disc(-20, -47, 8.5), shade(-29, -11));
        body.stroke(outline("M-28 -48 Q-20 -42 -12 -48 M-20 -55 Q-25 -47 -20 -39"), 1.2,
                    night.fade(0.5));
        body.fill(outline("M-22 -52 C-24 -62 -14 -66 -10 -58 L-10 -50 Q-17 -56 -22 -52 Z"),
                  shade(-24, -8));
        // The outer two hang 3.2 lower than the middle one, in a shallow arc across the chest.
        for (const double x : {-8.0, 0.0, 8.0}) curl(x - 4, -70 + std::abs(x) * 0.4, 6);
        // the mane, then the face
        for (int each = 0; each < 11; ++each)
            curl(-6 + 25 * std::cos(each * 0.628 - 0.3), -104 - 23 * std::sin(each * 0.628 - 0.3),
                 8);
        // The curls of the mane stand about 36 degrees apart around -6, -104. The face covers
        // their inner parts, so it has to come after them.
        body.fill(outline("M-27 -100 C-30 -122 14 -124 14 -100 C16 -84 4 -78 -8 -78 C-22 -78 -28 "
                          "-86 -27 -100 Z"),
                  shade(-28, 16));
        body.fill(outline("M-26 -106 Q-17 -114 -9 -105 Q2 -114 12 -106 Q2 -103 -8 -100 Q-18 -103 "
                          "-26 -106 Z"),
                  stone.mix(white, 0.5));
        // The pupils sit 1 to the left of the middle, so the lion looks the way its head is
        // turned.
        for (const double x : {-18.0, 2.0}) {
            body.fill(oval(x, -99, 4, 3.4), stone.mix(white, 0.7));
            body.fill(disc(x - 1, -99, 1.9), night);
        }
        body.fill(outline("M-13 -94 Q-8 -100 -3 -94 Q-3 -90 -8 -90 Q-13 -90 -13 -94 Z"),
                  stone.mix(white, 0.4));
        body.fill(outline("M-22 -90 Q-8 -84 7 -90 Q4 -80 -8 -80 Q-19 -80 -22 -90 Z"),
                  night.mix(stone, 0.2));
        // The teeth are white on the dark mouth and must follow it.
        body.fill(outline("M-19 -89 L-14 -88 L-17 -83 Z M4 -89 L-1 -88 L2 -83 Z"), white);
    };
    return made;
}

// A fence of two rails that may climb along a slope. `width` must be more than 0, because the
// slope is divided by it.
Thing fence(const Entry& wish) {
    const double width = number(wish, "width", 240);
    const Colour shade = colour(wish, "wood", wood);
    // One end rises and the other sinks by half the climb, so the picture needs that much more
    // room above and below. A climb of 60 gives 108 above and 38 below instead of 78 and 8.
    const double climb = number(wish, "climb"), aside = std::abs(climb) / 2;
    Thing made{width + 12, 78 + aside, 8 + aside, {width / 2, 8}, {}, {}};
    made.paint = [=](Easel& easel) {
        // Each point moves up by its x times climb / width: with 240 and 60 the right end rises by
        // 30 and the left sinks by 30. Nothing moves sideways, so the posts stay upright, and all
        // shapes below can be drawn as if the fence were level.
        const cairo_matrix_t slope{1, -climb / width, 0, 1, 0, 0};
        cairo_transform(easel.body.pen(), &slope);
        for (const double y : {-50.0, -26.0})
            easel.body.fill(plank(-width / 2, y, width, 6),
                            Paint::down(y, y + 6, {shade.mix(white, 0.3), shade.mix(night, 0.3)}));
        // This counts the gaps, at least two. A width of 240 has 5 gaps of 48, and the loop, which
        // includes the last number, sets 6 posts so that both ends have one.
        const int posts = std::max(2, int(width / 48));
        for (int post = 0; post <= posts; ++post) {
            const double x = -width / 2 + width * post / posts;
            // The posts come after the rails and cover them where they cross.
            easel.body.fill(
                plank(x - 5, -66, 10, 70),
                Paint::across(x - 5, x + 5, {shade.mix(white, 0.3), shade, shade.mix(night, 0.5)}));
            easel.body.fill(disc(x, -68, 6), shade.mix(white, 0.2));
        }
    };
    return made;
}

/** A railing of white stone: carved panels between posts with buds of lotus. */
Thing balustrade(const Entry& wish) {
    const double width = number(wish, "width", 240);
    const Colour marble = colour(wish, "stone", 0xc4c8cc);
    Thing made{width + 24, 74, 8, {width / 2, 8}, {}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        // The number is rounded and the panels are fitted to the width, so none is cut: 240 / 62
        // is 3.9, which gives 4 panels of 60. A very short railing still has one.
        const int panels = std::max(1, int(std::lround(width / 62)));
        const double wide = width / panels;
        const auto shade = [&](double top, double bottom) {
            return Paint::down(top, bottom,
                               {marble.mix(white, 0.4), marble, marble.mix(night, 0.4)});
        };
        for (int panel = 0; panel < panels; ++panel) {
            // Panels are counted from the left end, and `middle` carries the bud between panel and
            // rail.
            const double x = -width / 2 + panel * wide, middle = x + wide / 2;
            body.fill(box(x, -24, wide, 24), shade(-24, 0));
            body.stroke(plaque(x + 11, -20, wide - 22, 15, 3), 1.4, marble.mix(night, 0.45));
            // The bud reaches from the panel at -24 up to -39. The rail comes next and covers its
            // tip, so it seems to bear the rail.
            body.fill(moved(outline("M-9 0 C-7 -7 -4 -9 0 -15 C4 -9 7 -7 9 0 Z"), middle, -24),
                      shade(-40, -24));
            body.fill(box(x, -45, wide, 8, 3), shade(-45, -36));
        }
        // One post more than panels, painted after them to hide the seams. The outer ones stand
        // half outside the width, which the 12 added at each side allow for.
        for (int post = 0; post <= panels; ++post) {
            const double x = -width / 2 + post * wide;
            body.fill(box(x - 6, -50, 12, 54, 1),
                      Paint::across(x - 6, x + 6,
                                    {marble.mix(white, 0.5), marble, marble.mix(night, 0.5)}));
            body.fill(box(x - 8, -53, 16, 5, 2), marble.mix(white, 0.3));
            body.fill(moved(outline("M-7 0 C-10 -8 -4 -13 0 -17 C4 -13 10 -8 7 0 Z"), x, -52),
                      Paint::across(x - 8, x + 8,
                                    {marble.mix(white, 0.6), marble, marble.mix(night, 0.4)}));
            // The inner line follows the bud at a smaller size, to part its petals.
            body.stroke(moved(outline("M-5 0 Q-5 -7 0 -14 Q5 -7 5 0"), x, -52), 1,
                        marble.mix(night, 0.4));
        }
    };
    return made;
}

// A cloth with writing on a pole. The footprint is only that of the pole, so one can walk under
// the cloth.
Thing banner(const Entry& wish) {
    Thing made{80, 230, 8, {8, 6}, {}, {}};
    // This keeps `addThings` from mirroring the banner even without a `sign` field, since a letter
    // is painted then too.
    made.written = true;
    made.paint = [=](Easel& easel) {
        const Colour cloth = colour(wish, "cloth", 0xa83e2c);
        // Bright cloth gets dark letters and dark cloth pale gold ones, so that the writing stays
        // readable.
        const bool pale = cloth.red + cloth.green + cloth.blue > 1.7;
        easel.body.fill(plank(-3, -222, 6, 226), wood);
        easel.body.fill(plank(-6, -212, 40, 5), wood.mix(night, 0.3));
        // The lower edge is notched: the corners hang to -70, the middle only to -82.
        easel.body.fill(
            [](cairo_t* pen) {
                cairo_move_to(pen, 2, -207);
                cairo_line_to(pen, 34, -207);
                cairo_curve_to(pen, 30, -160, 38, -120, 33, -70);
                cairo_line_to(pen, 18, -82);
                cairo_line_to(pen, 3, -70);
                cairo_close_path(pen);
            },
            Paint::across(2, 34, {cloth.mix(white, 0.15), cloth, cloth.mix(night, 0.35)}));
        const std::string words = text(wish, "sign", "灯");
        // A Chinese letter takes three bytes in UTF-8, and the sign is cut into such pieces, so it
        // must hold no letters of another length. The letters run downwards in steps of 28 from
        // -186; the fourth is at -102, and a fifth at -74 would leave the cloth.
        for (size_t letter = 0; letter * 3 < words.size(); ++letter)
            easel.body.fill(
                lettering(words.substr(letter * 3, 3), 18, -186 + double(letter) * 28, 24),
                pale ? Colour(0x2a1414) : paleGold);
    };
    return made;
}

} // namespace

// `setStage` finds a maker by the kind of a part, so these names are the words used in
// descriptions of maps. They also begin the names of the pictures, and renaming one changes both.
Things streets() {
    return {{"stall", stall},   {"counter", counter},
            {"table", table},   {"anvil", anvil},
            {"crates", crates}, {"well", well},
            {"lion", lion},     {"fence", fence},
            {"banner", banner}, {"balustrade", balustrade}};
}
