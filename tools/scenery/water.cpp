/*
 * Paints things in and by the water, from a ship with its sails to falling water and a stone head.
 * The functions that make a thing state the room it needs and leave its drawing to a closure,
 * which gets the easel later. Solid shapes go on the easel's body, and lanterns, lit windows, eyes
 * and falling water on its glow. Negative y is above the thing's point, and the order of drawing
 * decides what covers what. The table at the end lists the things by name.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>

using namespace palette;

namespace {

/** A mast with its battened sail. A `torn` one has lain under water for long. */
void sail(Easel& easel, double x, double top, double wide, const Colour& cloth, bool torn) {
    // `top` is negative, as it lies above the point. The mast ends at y -40 whatever its height,
    // where the hull drawn later hides its foot.
    Canvas& body = easel.body;
    body.fill(box(x - 4, top - 10, 8, -top - 30), wood.mix(night, 0.3));
    // The sail ends at -92, and six strips share the height above it. A top of -330 makes each
    // about 39.7 high.
    const double foot = -92, step = (foot - top) / 6;
    // The cloth gets a canvas of its own, so that tears can be cut out of it without harming the
    // mast behind it.
    Canvas canvas = body.blank();
    for (int strip = 0; strip < 6; ++strip) {
        // Each strip is 0.07 wider than the one above, from 0.72 to 1.07 of the given width. The
        // battens further down repeat this formula, and both must change together.
        const double y = top + strip * step, grow = 0.72 + 0.07 * strip;
        const double left = x - wide * grow * 0.52, right = x + wide * grow * 0.62;
        const Path panel = [=](cairo_t* pen) {
            // The lower corners use `grow` plus 0.07, which is the value of the next strip. They
            // reach 1 or 2 below its upper corners, so no gap opens between the strips.
            cairo_move_to(pen, left, y + 4);
            cairo_line_to(pen, right, y - 7);
            cairo_curve_to(pen, x + wide * grow * 0.72, y + step * 0.5, x + wide * grow * 0.7,
                           y + step * 0.8, x + wide * (grow + 0.07) * 0.62, y + step - 5);
            cairo_line_to(pen, x - wide * (grow + 0.07) * 0.52, y + step + 5);
            cairo_close_path(pen);
        };
        canvas.fill(panel, Paint::across(x - wide * 0.5, x + wide * 0.7,
                                         {cloth.mix(night, 0.35), cloth, cloth.mix(white, 0.2)}));
        // Between its battens, the cloth is full of wind.
        canvas.fill(panel, Paint::down(y - 6, y + step + 4,
                                       {white.fade(0.2), white.fade(0), night.fade(0.34)}));
        for (const double seam : {0.26, 0.5, 0.75}) {
            const double at = std::lerp(left, right, seam);
            canvas.stroke(line(at, y, at - 1, y + step), 1, cloth.mix(night, 0.55).fade(0.6));
        }
        // Slightly less than half of the strips get a patch. Its place keeps it at least its own
        // width away from both upper corners of the strip.
        if (easel.chance.between(0, 1) < 0.45) {
            const double size = wide * 0.13,
                         at = easel.chance.between(left + size, right - size * 2);
            const Path patch = moved(box(0, 0, size, step * 0.5), at, y + step * 0.24, 1,
                                     easel.chance.between(-7, 7));
            canvas.fill(patch, cloth.mix(agedPaper, 0.2));
            canvas.stroke(patch, 1, cloth.mix(night, 0.5).fade(0.6));
        }
    }
    if (torn) {
        Canvas holes = body.blank();
        for (int hole = 0; hole < 4; ++hole)
            holes.fill(moved(outline("M-4 -16 Q1 -9 5 -13 Q4 -4 8 2 L4 5 Q6 12 1 18 Q-1 8 -6 9 Q-3 "
                                     "0 -8 -6 Q-4 -8 -4 -16 Z"),
                             x + wide * easel.chance.between(-0.45, 0.62),
                             easel.chance.between(top + step * 0.5, foot),
                             wide * easel.chance.between(0.006, 0.017),
                             easel.chance.between(-24, 24)),
                       black);
        // Has to happen before the cloth is drawn on the body, so that the mast can be seen
        // through the tears.
        canvas.keepOutside(holes, 0, 0);
    }
    body.draw(canvas);
    // The battens go straight on the body after the cloth, so they run unbroken across the tears.
    // A thin bright line on each dark one gives it an upper edge in the light.
    for (int strip = 0; strip < 6; ++strip) {
        const double y = top + strip * step, grow = 0.72 + 0.07 * strip;
        body.stroke(line(x - wide * grow * 0.54, y + 4, x + wide * grow * 0.64, y - 8), 3,
                    wood.mix(night, 0.4));
        body.stroke(line(x - wide * grow * 0.5, y + 3, x + wide * grow * 0.6, y - 8.4), 0.8,
                    wood.mix(white, 0.35));
    }
}

/** A junk at anchor. */
Thing ship(const Entry& wish) {
    const double size = number(wish, "size", 420);
    const Colour cloth = colour(wish, "cloth", 0xc89a68);
    const bool torn = find(wish, "torn");
    Thing made{
        size * 1.4, size * 1.02, size * 0.08, {size * 0.5, 20}, {{{size * 0.44, 0}, 170, ember}},
        {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        // All shapes of the ship are drawn for a size of 400, and the default of 420 enlarges them
        // by 1.05. Both pens need the same scale, or the windows and lanterns would slip away from
        // the hull.
        cairo_scale(body.pen(), size / 400, size / 400);
        cairo_scale(easel.glow.pen(), size / 400, size / 400);
        body.fill(outline("M-180 4 Q0 22 190 0 L170 16 Q0 30 -160 18 Z"), night.fade(0.5));
        // The sails come before the hull, which has to cover the lower ends of both masts. The
        // second sail is drawn over the first where they meet.
        sail(easel, -70, -330, 96, cloth, torn);
        sail(easel, 76, -386, 122, cloth, torn);
        body.fill(outline("M-196 -78 C-150 -50 100 -46 200 -92 C190 -40 160 4 130 12 L-130 14 "
                          "C-166 6 -190 -40 -196 -78 Z"),
                  Paint::down(-90, 14, {wood.mix(white, 0.15), wood.mix(night, 0.3), night}));
        for (const double y : {-46.0, -24.0, -4.0})
            body.stroke(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, -184, y - 8);
                    cairo_curve_to(pen, -80, y + 6, 80, y + 6, 180, y - 14);
                },
                2, night.fade(0.5));
        body.fill(outline("M-190 -80 L-110 -68 L-110 -108 L-176 -118 Z"), wood.mix(night, 0.15));
        easel.glow.fill(box(-160, -102, 18, 16), paleGold.mix(ember, 0.4));
        easel.glow.fill(box(-134, -98, 16, 14), paleGold.mix(ember, 0.4));
        // The pole ends at x 214, where its lantern hangs; the other pair does the same at -196.
        // Moving one means moving the other.
        body.stroke(outline("M186 -86 Q196 -140 214 -148"), 4, wood);
        landscape::lantern(easel.glow, 214, -120, 24);
        body.stroke(line(-188, -112, -196, -168), 4, wood);
        landscape::lantern(easel.glow, -196, -146, 22);
    };
    return made;
}

/** A coil of rope on a pier. */
Thing rope(const Entry&) {
    Thing made{110, 40, 24};
    made.flat = true;
    made.paint = [](Easel& easel) {
        const Colour hemp = 0xb89a68;
        easel.body.fill(oval(3, 5, 50, 19), night.fade(0.4));
        for (int turn = 0; turn < 5; ++turn) {
            // Each loop lies 3.6 higher than the one before and is smaller, from a radius of 42
            // down to 28.4. The odd ones are shifted by 1, so that the coil doesn't look too
            // regular.
            const Path loop = oval(turn % 2, -turn * 3.6, 42 - turn * 3.4, 16 - turn * 1.4);
            // Three strokes on the same path make the rope look round: the widest leaves a dark
            // rim of 1 on both sides of the middle one, and the narrowest is the light along its
            // back.
            easel.body.stroke(loop, 6.4, hemp.mix(night, 0.62));
            easel.body.stroke(loop, 4.4, hemp.mix(night, 0.25));
            easel.body.stroke(loop, 1.2, hemp.mix(white, 0.25));
        }
    };
    return made;
}

/** Nets that dry on poles, with fish. */
Thing nets(const Entry&) {
    Thing made{270, 190, 8, {110, 8}, {}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        for (const double x : {-116.0, 0.0, 116.0}) body.fill(box(x - 4, -176, 8, 180), wood);
        body.stroke(line(-122, -166, 122, -166), 5, wood.mix(white, 0.2));
        // Sine and cosine of the number stand in for chance, so the net hangs the same way each
        // time. The lower ends lie between y -74 and -34. The first 11 rounds also draw the cords
        // that run across, 10 apart.
        for (int cord = 0; cord <= 22; ++cord) {
            const double x = -112 + cord * 10;
            body.stroke(line(x, -166, x + 22 * std::sin(cord), -54 - 20 * std::cos(cord * 0.5)), 1,
                        agedPaper.fade(0.7));
            if (cord < 11)
                body.stroke(
                    [=](cairo_t* pen) {
                        cairo_move_to(pen, -112, -160 + cord * 10);
                        cairo_curve_to(pen, -40, -150 + cord * 10, 40, -150 + cord * 10, 112,
                                       -160 + cord * 10);
                    },
                    1, agedPaper.fade(0.6));
        }
        // The fish hang 37 apart, from x -94 to 91. Only their tilt is random. Each is about 44
        // long, which is the range that the gradient covers.
        for (int fish = 0; fish < 6; ++fish)
            body.fill(moved(outline("M0 0 C8 6 8 22 0 32 L7 42 L-7 42 L0 32 C-8 22 -8 6 0 0 Z"),
                            -94 + fish * 37, -150, 1.05, easel.chance.between(-8, 8)),
                      Paint::down(-150, -106, {Colour(0xc8dce0), Colour(0x6a8a9a)}));
    };
    return made;
}

/** Leaves and a flower on the water. */
Thing lotus(const Entry& wish) {
    Thing made{190, 66, 34, {}, {}, {}};
    const Colour flower = colour(wish, "flower", 0xf2a8b8);
    made.paint = [=](Easel& easel) {
        // The leaves are drawn in this order, so the later ones lie over the earlier ones, each
        // with its shadow 4 below it.
        for (const auto& [x, y, size] : {std::tuple{-52.0, 4.0, 30.0},
                                         {40.0, 12.0, 34.0},
                                         {-4.0, -8.0, 26.0},
                                         {68.0, -10.0, 18.0},
                                         {-10.0, 20.0, 20.0}}) {
            easel.body.fill(oval(x, y + 4, size, size * 0.36), night.fade(0.5));
            easel.body.fill(oval(x, y, size, size * 0.36),
                            Paint::down(y - 12, y + 12, {Colour(0x86b88a), Colour(0x37705c)}));
            easel.body.fill(outline("M0 0 L16 -5 L16 5 Z"), Colour(0x37705c).fade(0));
            // The number of the vein serves as its angle in radians. Six steps of 1 nearly make a
            // full circle, so the veins spread over the whole leaf.
            for (int vein = 0; vein < 6; ++vein)
                easel.body.stroke(
                    line(x, y, x + size * 0.9 * std::cos(vein), y + size * 0.3 * std::sin(vein)),
                    0.8, Colour(0x2a5a48).fade(0.7));
        }
        // The outer petals come first and the upright one last, so that it stands in front. They
        // are whitest at the foot.
        for (const auto& [x, y] : {std::pair{8.0, -26.0}, {-48.0, -14.0}})
            for (const double turn : {-64.0, 64.0, -34.0, 34.0, 0.0})
                easel.body.fill(
                    moved(outline("M0 0 Q-9 -14 0 -27 Q9 -14 0 0 Z"), x, y + 12, 0.95, turn),
                    Paint::down(y - 16, y + 12, {flower.mix(white, 0.1), flower.mix(white, 0.65)}));
    };
    return made;
}

// Strands of weed that stand on the ground and sway. Each is a row of small ovals, with its own
// place, height, sway, start and colour, so that no strand copies another.
Thing seaweed(const Entry& wish) {
    const double height = number(wish, "height", 220);
    Thing made{170, height + 10, 8, {40, 8}, {}, {}};
    const Colour dark = colour(wish, "dark", 0x1c5048), leaf = colour(wish, "leaf", 0x5ab090);
    made.paint = [=](Easel& easel) {
        for (int strand = 0; strand < 13; ++strand) {
            const double x = easel.chance.between(-56, 56),
                         tall = height * easel.chance.between(0.4, 1),
                         sway = easel.chance.between(10, 26), start = easel.chance.between(0, 6);
            const Colour shade = dark.mix(leaf, easel.chance.between(0.1, 1));
            // Makes about fifty ovals. Each is 0.036 of the strand high but only 0.02 above the
            // one before, so they overlap and look like one band. The 1.1 keeps the width above
            // nothing at the tip.
            for (double share = 0; share < 1; share += 0.02) {
                // The factor `share` holds the foot in its place and lets the sway grow towards
                // the tip.
                const double at = x + std::sin(start + share * 5) * sway * share;
                easel.body.fill(oval(at, -tall * share, 7 * (1.1 - share), tall * 0.018),
                                shade.mix(white, 0.12 * std::sin(start + share * 5 + 1)));
            }
        }
    };
    return made;
}

// Coral of three stems that fork again and again. Thickness decides when a branch stops, so a
// larger coral isn't only bigger but also has more forks.
Thing coral(const Entry& wish) {
    const double size = number(wish, "size", 150);
    const Colour shade = colour(wish, "leaf", 0xd87a7a);
    Thing made{size * 1.3, size * 1.1, 8, {size * 0.3, 12}, {}, {}};
    made.paint = [=](Easel& easel) {
        // A std::function, because the arm calls itself, which a plain lambda can't do by its own
        // name. It holds itself by reference, so it must not be kept longer than this painting.
        const std::function<void(Spot, double, double, double)> arm = [&](Spot from, double angle,
                                                                          double length,
                                                                          double thick) {
            // Angles count from the right upwards, so the sine is subtracted. 1.6 is almost
            // straight up.
            const Spot to{from.x + std::cos(angle) * length, from.y - std::sin(angle) * length};
            easel.body.stroke(line(from.x, from.y, to.x, to.y), thick, shade.mix(night, 0.25));
            easel.body.stroke(line(from.x - thick * 0.2, from.y, to.x - thick * 0.2, to.y),
                              thick * 0.4, shade.mix(white, 0.35));
            // The branch is drawn before this test, so the thinnest twigs are seen too. A size of
            // 150 starts with 13.5 and goes through 9.45, 6.6 and 4.6 to 3.2, which makes five
            // generations and 31 branches on each stem. Without this end the calls would go on for
            // ever.
            if (thick < 4) return;
            for (const double turn : {-0.5, 0.42})
                arm(to, angle + turn + easel.chance.between(-0.2, 0.2), length * 0.78, thick * 0.7);
        };
        for (const double angle : {1.1, 1.6, 2.1}) arm({0, 0}, angle, size * 0.3, size * 0.09);
    };
    return made;
}

/** Water that falls from its point. Two of them that move down and fade seem to flow. */
Thing fall(const Entry& wish) {
    const double half = number(wish, "width", 60) / 2, height = number(wish, "height", 400);
    // The water runs down from the point, so nearly all the room is below it and only 8 above.
    Thing made{half * 2.8, 8, height + 30, {}, {}, {}};
    made.flat = find(wish, "under");
    const Colour light = colour(wish, "light", 0xc8e4f0);
    made.paint = [=](Easel& easel) {
        Chance& chance = easel.chance;
        for (int thread = 0; thread < half * 3.4; ++thread) {
            // `wider` lets the threads drift apart on their way down: one that starts at 0.7 of
            // the height lies 1.245 times as far from the middle as it would at the top.
            const double from = chance.between(-0.72, 0.72) * half, start = chance.between(0, 0.75),
                         long_ = chance.between(0.12, 0.4), wider = 1 + 0.35 * start;
            // The foot is held at the full height. With a height of 400, a start of 0.7 and a
            // length of 0.4, the thread goes from 280 to 400 and not to 440.
            const double top = height * start, foot = std::min(height * (start + long_), height);
            // Both ends of a thread fade to nothing, so that no hard ends show in the water.
            easel.glow.stroke(
                line(from * wider, top, from * (wider + 0.1), foot), chance.between(1, 4.2),
                Paint::down(top, foot,
                            {light.fade(0), light.mix(white, 0.4).fade(chance.between(0.2, 0.6)),
                             light.fade(0)}));
        }
    };
    return made;
}

/** A dragon's head of stone in a wall, from whose mouth water runs. */
Thing spout(const Entry& wish) {
    const Colour shade = colour(wish, "stone", stone), light = colour(wish, "light", 0x7ac0f0);
    Thing made{190, 120, 70, {}, {}, {}};
    made.flat = true;
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Paint rounded = Paint::down(
            -90, 50,
            {shade.mix(white, 0.35), shade, shade.mix(night, 0.35), shade.mix(night, 0.7)});
        // Draws a half shape twice, once mirrored at x 0, so the outlines passed to it describe
        // the right side only.
        const auto both_ = [&](const char* half, const Paint& paint) {
            for (const double side : {-1.0, 1.0})
                body.fill(stretched(outline(half), 0, 0, side, 1), paint);
        };
        // The round plate lies behind everything else. Mane and horns follow, and then the face,
        // which covers their roots.
        body.fill(disc(0, -14, 74), Paint::down(-88, 60, {shade.mix(night, 0.3), night}));
        body.stroke(disc(0, -14, 70), 6, shade.mix(white, 0.1));
        // Mane, horns and ears.
        for (const double turn : {-74.0, -50.0, -26.0, 26.0, 50.0, 74.0})
            body.fill(moved(outline("M-13 -34 C-16 -58 -6 -76 6 -84 C4 -70 16 -52 13 -34 Z"), 0,
                            -10, 1, turn),
                      shade.mix(night, 0.2));
        both_("M14 -58 C16 -82 34 -92 48 -104 C44 -88 50 -78 36 -66 C30 -60 24 -54 20 -52 Z",
              shade.mix(white, 0.25));
        body.fill(outline("M-46 -30 C-46 -62 -24 -72 0 -72 C24 -72 46 -62 46 -30 C50 0 38 26 30 34 "
                          "L-30 34 C-38 26 -50 0 -46 -30 Z"),
                  rounded);
        both_("M8 -42 C18 -58 36 -58 46 -46 C36 -48 22 -42 12 -32 Z", shade.mix(white, 0.42));
        // The dark hollows come before the glowing eyes, whose centres at 25 to each side lie in
        // the middle of the hollows, between 12 and 38.
        both_("M12 -33 C20 -43 32 -43 38 -34 C32 -27 20 -26 12 -33 Z", night);
        for (const double side : {-1.0, 1.0})
            easel.glow.fill(
                disc(side * 25, -34, 13),
                Paint::around(side * 25, -34, 13, {white, light, light.fade(0.35), light.fade(0)}));
        body.fill(
            outline("M-15 -14 C-12 -30 -6 -38 0 -38 C6 -38 12 -30 15 -14 C20 -4 12 2 0 2 C-12 "
                    "2 -20 -4 -15 -14 Z"),
            shade.mix(white, 0.3));
        both_("M5 -9 C9 -14 14 -10 12 -5 C9 -3 6 -4 5 -9 Z", night);
        body.fill(
            outline("M-32 4 C-16 -2 16 -2 32 4 C36 22 26 42 16 46 L-16 46 C-26 42 -36 22 -32 4 "
                    "Z"),
            night);
        // The teeth must come after the dark mouth, or it would cover them.
        for (const double x : {-25.0, -13.0, 13.0, 25.0})
            body.fill(moved(outline("M-5 0 L5 0 L0 13 Z"), x, 3), paper);
    };
    return made;
}

} // namespace

// Connects each name with its function. The functions are hidden in this file, so a thing without
// a row here can't be reached from outside.
Things water() {
    return {{"ship", ship},       {"nets", nets},   {"rope", rope}, {"lotus", lotus},
            {"seaweed", seaweed}, {"coral", coral}, {"fall", fall}, {"spout", spout}};
}
