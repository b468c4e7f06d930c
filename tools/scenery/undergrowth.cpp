/*
 * Paints what lies and grows on the ground. Each function that takes a wish reads its sizes and
 * colours, states how much room the picture needs, and leaves a closure in `paint` that draws it
 * later on an easel. Those closures capture by value, as they run after the function has returned.
 * Positions are relative to the thing's point, with negative y above it, and what is drawn later
 * covers what came before. The table at the end connects the names of the things with their
 * functions.
 */
#include "tools/painting/paths.h"
#include "tools/scenery/leafage.h"

#include <cmath>
#include <numbers>

using namespace palette;

namespace {

/** Bushes, reeds and flowers at the edge of a path. */
Thing bush(const Entry& wish) {
    // The clumps are placed in shares of these two, so the bush keeps its form at any width. With
    // the default of 130 the height is 65, and the first clump lies at x -33.8 and y -19.5 with
    // size 28.6.
    const double width = number(wish, "width", 130), height = width * 0.5;
    Thing made{width + 16, height + 14, 10, {width * 0.36, 10}, {}, {}};
    const Leafage leaves = leafage(wish, {0x1d3f34, 0x6a9a64});
    made.paint = [=](Easel& easel) {
        for (const auto& [x, y, size] : {std::tuple{-0.26, -0.3, 0.22},
                                         {0.26, -0.28, 0.22},
                                         {0.0, -0.42, 0.26},
                                         {-0.1, -0.2, 0.24},
                                         {0.14, -0.16, 0.22}})
            clump(easel, {x * width, y * height}, size * width, leaves, 4.4, 90);
        // The flowers come after the clumps, or the leaves would hide them. The capture copies the
        // whole wish, so it can still be asked here.
        if (find(wish, "flower"))
            for (int flower = 0; flower < 16; ++flower)
                easel.body.fill(disc(easel.chance.between(-0.4, 0.4) * width,
                                     easel.chance.between(-0.75, -0.1) * height,
                                     easel.chance.between(2, 3.6)),
                                colour(wish, "flower", white));
    };
    return made;
}

Thing reeds(const Entry& wish) {
    const double width = number(wish, "width", 170), height = number(wish, "height", 130);
    Thing made{width + 50, height + 10, 8, {width * 0.4, 8}, {}, {}};
    const Leafage leaves = leafage(wish, {0x3a4a38, 0xb0a87a});
    made.paint = [=](Easel& easel) {
        Chance& chance = easel.chance;
        // The number of blades grows with the width: 170 gives 145 of them. `near` rises from 0 to
        // just under 1, and with it the blades stand lower and get brighter, so those drawn last
        // seem to be in front.
        for (int blade = 0; blade < width * 0.85; ++blade) {
            const double near = blade / (width * 0.85),
                         x = (chance.between(-width, width) + chance.between(-width, width)) / 4;
            // The sum of two random numbers above makes places in the middle more likely than
            // those at the sides. `outer` is 0 in the middle and 1 at the edge. With a width of
            // 170, a blade at x 42.5 has 0.5, which leaves it 0.7 of its random height.
            const double outer = std::abs(x) / (width / 2); // fewer and lower to both sides
            const double tall = height * chance.between(0.45, 1) * (1 - 0.6 * outer),
                         lean = chance.between(-8, 24);
            const Path stalk = [=](cairo_t* pen) {
                cairo_move_to(pen, x, 4 * near);
                cairo_curve_to(pen, x, -tall * 0.5, x + lean * 0.4, -tall * 0.8, x + lean, -tall);
            };
            easel.body.stroke(stalk, 1.8,
                              leaves.dark.mix(leaves.bright, near * chance.between(0.3, 0.9)));
            // One blade in four bears an ear, beginning with the first; the others end here.
            if (blade % 4 != 0) continue;
            // The lower end of the ear reaches about 8 below the tip of the stalk, so that no gap
            // shows between them.
            const Path ear = moved(oval(0, -9, 3.4, 13), x + lean, -tall + 4, 1, 14);
            const Colour straw = Colour(0xd8cfae).mix(leaves.dark, 0.35 * (1 - near));
            easel.body.fill(ear, Paint::across(x + lean - 2, x + lean + 9,
                                               {straw, straw, straw.mix(leaves.dark, 0.6)}));
            easel.body.stroke(ear, 0.8, leaves.dark.mix(palette::night, 0.4));
        }
    };
    return made;
}

/** Blades of grass in front of a stone, which hide where it meets the ground. */
void paintGrassAtFoot(Easel& easel, double from, double to, double y) {
    // The gaps are random but at least 2.5, so the loop ends, and nothing is drawn if `from` isn't
    // less than `to`. A stretch of 137 gets between 23 and 55 blades.
    for (double x = from; x < to; x += easel.chance.between(2.5, 6)) {
        const double tall = easel.chance.between(6, 15), lean = easel.chance.between(-6, 6);
        easel.body.fill(
            [=](cairo_t* pen) {
                // One curve goes up to the tip and the other comes back to a foot 3.2 wide. The
                // path needs no closing, because cairo closes it when it fills.
                cairo_move_to(pen, x - 1.6, y);
                cairo_curve_to(pen, x - 1, y - tall * 0.6, x + lean * 0.5, y - tall * 0.9, x + lean,
                               y - tall);
                cairo_curve_to(pen, x + lean * 0.6, y - tall * 0.6, x + 1.6, y - tall * 0.3,
                               x + 1.6, y);
            },
            Colour(0x3c5c3c).mix(Colour(0x86a468), easel.chance.between(0, 0.8)));
    }
}

/** A group of boulders. Their feet are round and sunk into the ground; with `bare` no grass grows
 *  there. */
Thing rocks(const Entry& wish) {
    const double width = number(wish, "width", 140), height = number(wish, "height", width * 0.55);
    // A colour given in `stone` also keeps the grass away, even without `bare`.
    const bool bare = find(wish, "bare") || find(wish, "stone");
    Thing made{width + 30, height + 8, 18, {width * 0.42, 14}, {}, {}};
    made.paint = [=](Easel& easel) {
        const Colour stone = colour(wish, "stone", 0x7c8490);
        easel.body.fill(oval(width * 0.04, 3, width * 0.53, 11), night.fade(0.42));
        // The boulders stand from back to front: the later ones have lower feet and cover the
        // earlier ones. The first row sets the type for the others, so its last number must stay
        // 0.0 and not become 0.
        for (const auto& [x, wide, tall, sunk] : {std::tuple{-0.22, 0.5, 0.75, 0.0},
                                                  {0.2, 0.56, 1.0, 1.0},
                                                  {-0.05, 0.44, 0.5, 6.0},
                                                  {0.34, 0.28, 0.38, 7.0}}) {
            // With the default size of 140 by 77, the first boulder reaches from x -65.8 to 4.2,
            // so `span` is 70, and its top is at -57.75. `top` is negative, and shares of it are
            // heights above the ground.
            const double left = (x - wide / 2) * width, right = (x + wide / 2) * width,
                         span = right - left, top = -tall * height, foot = sunk;
            // Runs from the left foot over the top to the right foot, and back through a curve
            // whose control points lie 6 below the foot, which makes the underside round.
            const Path shape = [=](cairo_t* pen) {
                cairo_move_to(pen, left + span * 0.04, foot - 5);
                cairo_curve_to(pen, left - span * 0.03, top * 0.3, left + span * 0.06, top * 0.6,
                               left + span * 0.18, top * 0.72);
                cairo_curve_to(pen, left + span * 0.26, top * 0.98, left + span * 0.38, top * 1.02,
                               left + span * 0.5, top * 0.97);
                cairo_curve_to(pen, left + span * 0.72, top * 0.92, left + span * 0.8, top * 0.7,
                               left + span * 0.9, top * 0.42);
                cairo_curve_to(pen, right + span * 0.02, top * 0.2, right, foot - 7,
                               right - span * 0.08, foot - 2);
                cairo_curve_to(pen, right - span * 0.3, foot + 6, left + span * 0.3, foot + 6,
                               left + span * 0.04, foot - 5);
                cairo_close_path(pen);
            };
            easel.body.fill(shape, Paint::down(top, foot + 4,
                                               {stone.mix(white, 0.3), stone.mix(night, 0.2),
                                                stone.mix(night, 0.66)}));
            cairo_t* pen = easel.body.pen();
            // The clip keeps the shade, the crack and the moss inside this boulder. It has to be
            // undone by the restore at the end of the round, or the next boulder would be cut to
            // the outline of this one.
            cairo_save(pen);
            shape(pen);
            cairo_clip(pen);
            // The side away from the moon, a crack, and moss where the rain stays.
            easel.body.fill(
                [=](cairo_t* edge) {
                    // Only the jagged left edge of this area is seen. The other sides lie beyond
                    // the stone on purpose, where the clip cuts them off.
                    cairo_move_to(edge, left + span * 0.5, top);
                    cairo_line_to(edge, left + span * 0.6, top * 0.62);
                    cairo_line_to(edge, left + span * 0.52, top * 0.3);
                    cairo_line_to(edge, left + span * 0.64, foot + 8);
                    cairo_line_to(edge, right + 6, foot + 8);
                    cairo_line_to(edge, right + 6, top);
                },
                night.fade(0.32));
            // Begins at a corner of the shade's edge, so that the crack seems to branch off from
            // it.
            easel.body.stroke(line(left + span * 0.52, top * 0.3, left + span * 0.26, top * 0.1),
                              1.4, night.fade(0.5));
            // As `top` is negative, the height of the box is positive. The box ends at 0.65 of the
            // top, just where the moss has faded to nothing, so no lower edge shows.
            easel.body.fill(box(left, top * 1.05, span, -top * 0.4),
                            Paint::down(top * 1.05, top * 0.65,
                                        {Colour(0x6a8e58).fade(0.75), Colour(0x587a52).fade(0)}));
            cairo_restore(pen);
        }
        // Comes after all boulders and outside their clips, since the blades have to stand in
        // front of the feet.
        if (!bare) paintGrassAtFoot(easel, -width * 0.48, width * 0.5, 8);
    };
    return made;
}

/** A leaf on the ground: one half is in the shade of the other, which is bent up. */
void paintLeaf(Easel& easel, Spot place, const Colour& shade) {
    const double size = easel.chance.between(0.5, 1), turn = easel.chance.between(0, 360);
    cairo_t* pen = easel.body.pen();
    // Place and scale belong to this leaf alone; without the restore they would add up from leaf
    // to leaf. The shapes are turned before the pen flattens them, so a leaf that points away from
    // the viewer looks shorter than one that lies across.
    cairo_save(pen);
    cairo_translate(pen, place.x, place.y);
    cairo_scale(pen, size, size * 0.6); // seen at a slant
    const auto part = [=](const char* shape) { return moved(outline(shape), 0, 0, 1, turn); };
    easel.body.fill(moved(outline("M-8 0 C-4 -5 4 -5 9 0 C4 5 -4 5 -8 0 Z"), 1.5, 3, 1, turn),
                    night.fade(0.4));
    // The two halves share the line from -8 to 9, and differ only in their light. The shadow has
    // to be below both.
    easel.body.fill(part("M-8 0 C-4 -5 4 -5 9 0 Z"), shade.mix(white, 0.24));
    easel.body.fill(part("M-8 0 C-4 5 4 5 9 0 Z"), shade.mix(night, 0.16));
    easel.body.stroke(part("M-10 1 L6 0"), 0.8, shade.mix(night, 0.3));
    cairo_restore(pen);
}

/** Money for the dead: round paper with a square hole. */
void paintPaperMoney(Easel& easel, Spot place, const Colour& shade) {
    // A quarter turn is enough, because the square hole looks the same after 90 degrees and the
    // round paper needs no turning.
    const double size = easel.chance.between(0.7, 1.1), turn = easel.chance.between(0, 90);
    cairo_t* pen = easel.body.pen();
    cairo_save(pen);
    cairo_translate(pen, place.x, place.y);
    cairo_scale(pen, size, size * 0.52);
    easel.body.fill(disc(1.5, 4, 11), night.fade(0.4));
    easel.body.fill(disc(0, 0, 11), Paint::across(-11, 11, {shade.mix(white, 0.3), shade}));
    easel.body.stroke(disc(0, 0, 8.6), 1, shade.mix(night, 0.35));
    // The hole isn't cut out but painted as a dark square, so the ground doesn't show through it.
    easel.body.fill(moved(box(-3.2, -3.2, 6.4, 6.4), 0, 0, 1, turn), shade.mix(night, 0.75));
    cairo_restore(pen);
}

/** Fallen leaves, petals or, with `money`, paper money. They lie close together where the wind left
 *  them, and are few around it. */
Thing litter(const Entry& wish) {
    const double width = number(wish, "width", 300), depth = width * 0.34;
    const Colour leaf = colour(wish, "leaf", 0xf0b8c4);
    // Decides both the number of pieces and the painter, so the two painters must keep the same
    // parameters. A width of 300 gives 18 coins or 34 leaves.
    const bool money = find(wish, "money");
    Thing made{width + 20, depth + 10, 10, {}, {}, {}};
    made.flat = true;
    made.paint = [=](Easel& easel) {
        for (int each = 0; each < width / (money ? 17 : 9); ++each) {
            // An exponent of 0.5 would spread the pieces evenly over the area. With 0.9 they
            // gather in the middle: about 46 of 100 fall into the inner half of the radius, which
            // is a quarter of the area.
            const double around = easel.chance.between(0, 2 * std::numbers::pi),
                         away = std::pow(easel.chance.between(0, 1), 0.9);
            // The middle lies half the depth above the thing's point. With a width of 300 the
            // depth is 102, and the places reach from y -96.9 to -5.1.
            const Spot place{std::cos(around) * away * width * 0.47,
                             -depth / 2 + std::sin(around) * away * depth * 0.45};
            const Colour shade = leaf.mix(Colour(0x5a3a24), easel.chance.between(0, 0.25));
            (money ? paintPaperMoney : paintLeaf)(easel, place, shade);
        }
    };
    return made;
}

/** Roots that run over the ground, away from a tree behind them. */
Thing roots(const Entry& wish) {
    const double width = number(wish, "width", 360), depth = width * 0.3;
    Thing made{width + 40, 16, depth + 20};
    made.flat = true;
    made.paint = [=](Easel& easel) {
        const Colour bark = 0x6a5038;
        constexpr int kCount = 7;
        for (int root = 0; root < kCount; ++root) {
            // Spreads the roots evenly from -0.86 to 0.86, with 0 for the middle one. That one
            // starts straight down and 22 thick; the outer ones start to the sides and about 15
            // thick.
            const double share = (root + 0.5) / kCount * 2 - 1;
            Spot at{share * width * 0.08, 0};
            double angle = 1.57 - share * 1.35, thick = 22 - 8 * std::abs(share);
            const double length = width * easel.chance.between(0.34, 0.5);
            for (double run = 0; run < length; run += 6) {
                // `left` is the thickness that remains, not a side: it shrinks evenly to nothing
                // at the end of the length.
                const double left = thick * (1 - run / length);
                angle += easel.chance.between(-0.2, 0.2);
                // The absolute value keeps a root from creeping back up, however far its angle has
                // wandered. The half makes the ground look slanted.
                at = {at.x + std::cos(angle) * 6, at.y + std::abs(std::sin(angle)) * 6 * 0.5};
                if (at.y > depth) break;
                easel.body.fill(oval(at.x + 2, at.y + left * 0.45, left * 0.9, left * 0.5),
                                night.fade(0.3));
                easel.body.fill(oval(at.x, at.y, left * 0.7, left * 0.5), bark.mix(night, 0.45));
                easel.body.fill(
                    oval(at.x - left * 0.14, at.y - left * 0.16, left * 0.5, left * 0.28),
                    bark.mix(white, 0.06));
            }
        }
    };
    return made;
}

/** Footprints in the snow, from the thing's point to the one that lies `to` away. */
Thing tracks(const Entry& wish) {
    const Spot to = spot(wish, "to", {300, 0});
    // `to.y` counts upwards, unlike the y of the canvas, so a positive one needs room above the
    // point. The width is doubled because the point is in the middle and the trail may go to
    // either side. The default of 300 and 0 gives 680 by 40 above and 40 below.
    Thing made{2 * std::abs(to.x) + 80, std::max(0.0, to.y) + 40, std::max(0.0, -to.y) + 40};
    made.flat = true;
    made.paint = [=](Easel& easel) {
        constexpr double kStep = 26, kApart = 9;
        const double length = std::hypot(to.x, to.y);
        const int count = int(length / kStep);
        for (int step = 0; step <= count; ++step) {
            const double share = double(step) / count, side = step % 2 ? kApart : -kApart,
                         bent = 26 * std::sin(share * 5);
            // Goes along the way by `share` and then off it at a right angle, by the side of the
            // foot plus a slow bend of the whole trail. The 0.6 flattens that offset as seen at a
            // slant.
            const double x = to.x * share - to.y / length * (side + bent),
                         y = -to.y * share - to.x / length * (side + bent) * 0.6;
            const auto print = [&](double lower, const Colour& shade) {
                easel.glow.fill(both(oval(x, y + lower, 8, 5), oval(x + 9, y + lower, 4, 3.4)),
                                shade);
            };
            // The pale print lies 1.6 lower and has to be drawn first, so that only a thin rim of
            // it is left below the dark one.
            print(1.6, white.fade(0.4));
            print(0, Colour(0x2c4264).fade(0.8));
        }
    };
    return made;
}

} // namespace

// The functions above are hidden in this file, so a new thing can be asked for only after it has a
// row here.
Things undergrowth() {
    return {{"bush", bush},     {"reeds", reeds}, {"rocks", rocks},
            {"litter", litter}, {"roots", roots}, {"tracks", tracks}};
}
