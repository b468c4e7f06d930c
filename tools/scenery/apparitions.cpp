/*
 * Paints ghostly sights with Cairo, from fireflies that spell a word to a howling giant hound.
 * Each builder reads its settings from an Entry, with fallbacks for numbers and colours, and
 * returns a Thing with its extents and a paint closure; the closure owns copies of what it needs
 * and does the drawing when it is handed an Easel. Figures stand on y 0 with y growing downwards,
 * so what is above ground is negative. Solid parts go to the body canvas and lights to the glow.
 * Later shapes cover earlier ones, so the order of the calls is the depth of the picture.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>
#include <tuple>

using namespace palette;

// What should not be there: each place has one, and it moves.

namespace {

/** Fireflies that write a word into the air. */
Thing writing(const Entry& wish) {
    const double size = number(wish, "size", 150);
    const std::string word = text(wish, "sign");
    const Colour light = colour(wish, "light", 0xd4f07a);
    // The byte count of the word sets the width: at the default size a three-byte UTF-8 character
    // takes 150 * 3 / 3 = 150 and a one-byte letter 50. An empty word leaves a width of 60, and
    // the grid below then has no columns.
    Thing made{size * double(word.size()) / 3 + 60, size + 50, 30, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        const double wide = size * double(word.size()) / 6;
        cairo_t* pen = easel.glow.pen();
        // The letters are laid on the pen as a path but not filled, because cairo_in_fill tests
        // points against the current path. Nothing in the loops below may draw with this pen.
        lettering(word, 0, -size / 2, size, Weight::regular)(pen);
        std::vector<Spot> flies;
        constexpr double step = 7;
        for (double y = -size; y < 0; y += step)
            for (double x = -wide; x < wide; x += step) {
                // The jitter of 2 breaks up the grid of 7 and is less than half a step, so
                // neighbours stay at least 3 apart. Numbers are drawn for points outside the
                // letters too, so another step or size changes the whole swarm.
                const Spot fly{x + easel.chance.between(-2, 2), y + easel.chance.between(-2, 2)};
                if (cairo_in_fill(pen, fly.x, fly.y)) flies.push_back(fly);
            }
        // Drops the outline of the word, which would otherwise stay on the pen and could be filled
        // along with the first disc.
        cairo_new_path(pen);
        for (const Spot& fly : flies)
            easel.glow.fill(disc(fly.x, fly.y, 11),
                            Paint::around(fly.x, fly.y, 11, {light.fade(0.3), light.fade(0)}));
        // A second pass, so that no halo, which reaches 11, lies over the bright core of a
        // neighbour.
        for (const Spot& fly : flies)
            easel.glow.fill(disc(fly.x, fly.y, easel.chance.between(1.2, 3)),
                            light.mix(white, 0.6));
    };
    return made;
}

/** Somebody in a straw cape and a wide hat who carries a lantern; `unseen`, there is only the
 *  lantern, and `below` is the reflection of nobody. */
Thing wanderer(const Entry& wish) {
    const double size = number(wish, "size", 130), unit = size / 130;
    const Colour cloth = colour(wish, "cloth", 0x2a3448);
    const double solid = number(wish, "solid", 1);
    const bool unseen = find(wish, "unseen"), below = find(wish, "below");
    const bool lit = number(wish, "lit", 1) > 0;
    Thing made{size * 1.7, size * 1.15, size * 0.16, {}, {}, {}};
    // The mirrored figure hangs under its anchor: at size 130 it needs 149.5 below and 20.8 above,
    // the reverse of the upright one.
    if (below) std::swap(made.height, made.below);
    made.paint = [=](Easel& easel) {
        // The shapes are drawn for a size of 130, so 65 gives a unit of 0.5. A negative vertical
        // scale turns them over at the waterline, which puts the tip of the hat, at -136, 136
        // units below it.
        for (Canvas* canvas : {&easel.body, &easel.glow})
            cairo_scale(canvas->pen(), unit, below ? -unit : unit);
        if (below) { // broken by the waves
            // These strips become the clip, so paint shows in them and nowhere between. They are
            // 10 apart and thin out from 7.5 at the waterline to 7.5 - 13 * 0.2 = 4.9 at the hat,
            // so the gaps widen with distance. The clip holds for the rest of the body canvas; the
            // glow has none, and the lantern stays whole.
            for (int wave = 0; wave < 14; ++wave)
                box(-70, -wave * 10.0 - 7, 160, 7.5 - wave * 0.2)(easel.body.pen());
            cairo_clip(easel.body.pen());
        }
        const Colour robe = cloth.fade(solid);
        if (!unseen) {
            // Who is pale walks through mist, which hides his feet.
            const Colour hem = solid < 1 && !below ? cloth.fade(0) : robe;
            const Colour fold = cloth.mix(night, 0.4).fade(0.5 * solid);
            easel.body.fill(outline("M-8 -104 C-26 -92 -34 -40 -36 -4 Q-24 4 -16 -2 Q-6 6 4 -2 Q16 "
                                    "5 30 -4 C30 -40 22 -92 8 -104 C18 -84 44 -78 50 -74 L48 -66 "
                                    "C30 -66 14 -72 6 -82 L-8 -104 Z"),
                            Paint::down(-104, 2, {robe, robe, hem}));
            easel.body.stroke(outline("M-12 -88 C-20 -66 -24 -40 -25 -14 M-2 -84 C-4 -60 -6 -36 -6 "
                                      "-12 M9 -80 C14 -58 17 -36 17 -14"),
                              1.4, Paint::down(-88, -12, {fold, fold, fold.fade(0)}));
            easel.body.fill(outline("M-44 -100 C-26 -110 -10 -124 0 -136 C10 -124 26 -110 44 -100 "
                                    "C20 -92 -20 -92 -44 -100 Z"),
                            robe);
            easel.body.stroke(outline("M-22 -108 C-10 -104 10 -104 22 -108 M0 -134 L-14 -99 M0 "
                                      "-134 L14 -99"),
                              1.2, fold);
        }
        // The face belongs to the reflection alone. It comes after the hat, which would otherwise
        // cover its upper part.
        if (below) easel.body.fill(oval(1, -97, 13, 10), Colour(0xe8cdb4).fade(solid));
        // Without a bearer the pole takes the colour of wood, which solid does not fade.
        easel.body.stroke(outline("M40 -62 L62 -92"), 3, unseen ? wood : robe);
        if (lit) landscape::lantern(easel.glow, 63, -66, 18);
    };
    return made;
}

/** Foxes on their hind legs, with lanterns, who carry a bride home. */
Thing procession(const Entry& wish) {
    const int count = int(number(wish, "count", 9));
    constexpr double apart = 62;
    const Colour robe = colour(wish, "cloth", 0x5a2430);
    Thing made{count * apart + 60, 140, 10, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        for (int each = 0; each < count; ++each) {
            // Centres the row on 0: nine members stand from -4 * 62 = -248 to 248. Those with an
            // odd index are raised by 3, which gives the row its step.
            const double x = (each - (count - 1) / 2.0) * apart, lift = each % 2 * 3;
            // Integer division picks the middle, index 4 of 9, at x 0; with 8 members the sedan
            // stands at 0.5 * 62 = 31, right of the middle. Its poles reach 92 to both sides, past
            // the neighbours at 62. As the row is painted from left to right, they lie over the
            // fox on the left and behind the one on the right.
            if (each == count / 2) { // the sedan
                easel.body.fill(box(x - 92, -48, 184, 4), wood.mix(night, 0.4));
                easel.body.fill(box(x - 24, -78, 48, 58), Colour(0xb03030));
                easel.body.fill(
                    moved(outline("M-36 0 C-18 -6 -6 -14 0 -26 C6 -14 18 -6 36 0 Z"), x, -76),
                    Colour(0xc89040));
                easel.glow.fill(box(x - 13, -68, 26, 32, 3),
                                Paint::around(x, -52, 24, {paleGold, ember}));
                continue;
            }
            const auto placed = [&](const char* shape) { return moved(outline(shape), x, -lift); };
            easel.body.fill(placed("M-14 -18 C-34 -16 -40 -34 -32 -46 C-30 -34 -22 -30 -12 -30 Z"),
                            Colour(0xd88040));
            easel.body.fill(placed("M-9 -60 L9 -60 L17 0 L-17 0 Z"), robe);
            easel.body.fill(placed("M-13 -70 L-12 -92 L-4 -80 L6 -80 L12 -92 L14 -72 L24 -66 L10 "
                                   "-58 L-8 -58 Z"),
                            Colour(0xe89850));
            easel.body.stroke(placed("M6 -44 L22 -48 M22 -40 L24 -84"), 2.4, wood);
            // The lantern does not go through placed, so the lift is taken off here; without that
            // it would slip from the tip of the staff.
            landscape::lantern(easel.glow, x + 24, -82 - lift, 13);
        }
    };
    return made;
}

/** The bones of a fish that is 100 long and swims to the right. */
void paintFishbones(Canvas& body, const Colour& shade, double solid) {
    const Colour pale = shade.mix(white, 0.3).fade(solid), dim = shade.mix(night, 0.2).fade(solid);
    // A shallow wave around y -18. Ribs, joints and tail all take their height from it, so a
    // change to the curve carries them along.
    const auto spine = [](double x) { return -18 - 1.6 * std::sin(x * 0.1); };
    for (int rib = 0; rib < 17; ++rib) {
        // The sine makes the ribs longest in the middle: the factor is 0.25 + sin(0.48) = 0.71
        // next to the head, 1.25 at rib 7 and 0.35 at the last. The underscore keeps the name
        // apart from the keyword.
        const double x = 21 - rib * 3.4, y = spine(x), long_ = 0.25 + std::sin((rib + 3) * 0.16);
        // The shapes are one unit high, so the vertical stretch is the height of the bone, 14 *
        // 1.25 = 17.5 for the longest lower rib, while its sideways sweep stays as drawn.
        const auto bone = [&](const char* shape, double high, double thick, const Colour& tone) {
            body.stroke(stretched(outline(shape), x, y, 1, high * long_), thick, tone);
        };
        bone("M0 0 C-1 -0.4 -3 -0.8 -7 -1", 12, 0.7, dim);
        bone("M0 0 C1.6 0.5 0 0.85 -5 1", 14, 1, pale);
        body.fill(oval(x, y, 1.6, 1.3), pale);
    }
    for (const double turn : {-40.0, -26.0, -12.0, 0.0, 12.0, 26.0, 40.0})
        body.stroke(moved(outline("M0 0 C-6 0 -12 -1 -17 1.5"), -36, spine(-36), 1, turn), 0.8,
                    turn > 0 ? pale : dim);

    // The skull is a little more solid than the ribs, 0.9 for a solid of 0.75. The cap holds the
    // opacity at 1 once solid passes 0.85.
    const Colour bone = shade.mix(white, 0.2).fade(std::min(1.0, solid + 0.15)),
                 dark = shade.mix(night, 0.75).fade(std::min(1.0, solid + 0.15));
    body.fill(
        outline("M27 -11 C30 -9 36 -8 41 -9 C45 -9.4 48 -11 50 -12.5 C48 -7 42 -4 36 -4 C31 -4 "
                "27 -7 27 -11 Z"),
        Paint::down(-12, -4, {bone, bone.mix(dark, 0.6)}));
    body.fill(
        outline("M52 -17 C50 -22 45 -27 39 -30 C33 -33 26 -32 23 -28 C20 -23 21 -16 24 -12 C27 "
                "-14 29 -15 31 -14 C34 -11 38 -13 42 -13 C46 -13 50 -15 52 -17 Z"),
        Paint::down(-32, -12, {bone.mix(white, 0.45), bone, bone.mix(dark, 0.5)}));
    // Seven pairs, from x 35 to 49.4. Both rows climb towards the snout with the jaws, and the
    // lower teeth sit 0.6 further back, so the tips do not meet head on.
    for (double x = 35; x < 50; x += 2.4) { // teeth
        body.fill(moved(outline("M-0.9 0 L0.9 0 L0.2 2.6 Z"), x, -13.4 - (x - 35) * 0.13), pale);
        body.fill(moved(outline("M-0.8 0 L0.8 0 L0 -2 Z"), x - 0.6, -8.6 - (x - 35) * 0.14), pale);
    }
    body.fill(oval(38, -21.4, 4.4, 4), dark);
    body.fill(oval(47.4, -20.4, 1.3, 0.8), dark);
    body.stroke(outline("M31 -30 C27 -26 27 -19 30 -15 M27 -31 C23.4 -26 23.6 -18 26 -14"), 0.5,
                dark.fade(0.6));
}

/** A fish as long as a ship; or what is left of it. */
Thing carp(const Entry& wish) {
    const double size = number(wish, "size", 520);
    const Colour scale = colour(wish, "cloth", 0x2c7088);
    const double solid = number(wish, "solid", 0.75);
    const bool bones = find(wish, "bones");
    Thing made{size * 1.06, size * 0.42, size * 0.06, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        // Both canvases need the same scale, or the light of the eye would leave the head. From
        // here on the fish is about 100 long: a size of 520 scales by 5.2, line widths included.
        for (Canvas* canvas : {&easel.body, &easel.glow})
            cairo_scale(canvas->pen(), size / 100, size / 100);
        Canvas& body = easel.body;
        const Colour deep = scale.mix(night, 0.35).fade(solid),
                     pale = scale.mix(white, 0.3).fade(solid);
        const Paint skin = Paint::down(-32, -4, {deep, scale.fade(solid), pale});
        if (bones) {
            paintFishbones(body, scale, solid);
        } else {
            body.fill(
                outline("M-30 -18 C-40 -26 -46 -36 -52 -38 C-48 -28 -46 -22 -44 -18 C-46 -12 -48 "
                        "-4 -52 2 C-44 0 -38 -8 -30 -16 Z"),
                skin);
            body.fill(
                outline("M18 -30 C6 -42 -8 -40 -16 -34 L-12 -26 Z M16 -8 C8 2 -2 4 -8 2 L0 -10 Z"),
                deep);
            body.fill(
                outline("M50 -16 C40 -32 14 -36 -8 -28 C-20 -24 -28 -20 -36 -19 L-36 -15 C-26 -12 "
                        "-14 -6 4 -4 C26 -2 42 -8 50 -16 Z"),
                skin);
            // The rows lose one scale each, from 13 down to 10. Odd rows shift by 1.8, half the
            // spacing of 3.6, so their scales sit between those of the row above.
            for (int row = 0; row < 4; ++row)
                for (int each = 0; each < 13 - row; ++each)
                    body.stroke(moved(outline("M0 -2 Q-3 0 0 2"), 19 - each * 3.6 - row % 2 * 1.8,
                                      -25 + row * 5),
                                0.35, pale);
            body.stroke(outline("M24 -31 C20 -22 20 -12 24 -5"), 0.6, deep);
            body.stroke(outline("M48 -13 C50 -8 47 -5 49 -1 M46 -11 C45 -6 42 -5 43 -1"), 0.5,
                        pale);
        }
        // Naming wish in here makes the closure hold a copy of the entry, since [=] copies what a
        // reference refers to; the lookup therefore still works after carp has returned.
        const Colour light = colour(wish, "light", 0xffc870);
        // Both forms share this light: it is the eye of the living fish and glows inside the
        // socket that paintFishbones puts at 38, -21.4. It does not depend on solid.
        easel.glow.fill(
            disc(38, -20, 7),
            Paint::around(38, -20, 7, {light.fade(0.7), light.fade(0.2), light.fade(0)}));
        easel.glow.fill(disc(38, -20, 1.7), light.mix(white, 0.4));
    };
    return made;
}

/** A Bezier curve, as a part of the body of a serpent. */
struct Bend {
    // The two ends of the curve, with the control points that pull at it in between.
    Spot from, near, far, to;

    Spot at(double share) const {
        // A share of 0 gives from, 1 gives to, and 0.5 gives (from + 3 near + 3 far + to) / 8.
        // Equal steps in share are in general not equal distances along the curve.
        const double left = 1 - share;
        const auto mix = [=](double first, double second, double third, double last) {
            return left * left * left * first + 3 * left * left * share * second +
                   3 * left * share * share * third + share * share * share * last;
        };
        return {mix(from.x, near.x, far.x, to.x), mix(from.y, near.y, far.y, to.y)};
    }
};

/** Rows of scales along the back, and wide ones on the belly, which is at the `inner` side. */
void paintScales(Canvas& canvas, const Bend& bend, double thick, double inner, const Colour& dark,
                 const Colour& pale) {
    // Adds up the three legs between the control points, which are together at least as long as
    // the curve. The neck of the serpent has 33 + 17.7 + 13 = 63.7, hence 42 rows. Under a length
    // of 1.5 count is 0, and the loop with its divisions by count is not entered.
    const double length = std::hypot(bend.near.x - bend.from.x, bend.near.y - bend.from.y) +
                          std::hypot(bend.far.x - bend.near.x, bend.far.y - bend.near.y) +
                          std::hypot(bend.to.x - bend.far.x, bend.to.y - bend.far.y);
    const int count = int(length / 1.5);
    for (int row = 0; row < count; ++row) {
        // A second point a tenth of a row further on gives the direction. It stays short of the
        // end of the curve even in the last row.
        const Spot at = bend.at((row + 0.5) / count), next = bend.at((row + 0.6) / count);
        const double turn = std::atan2(next.y - at.y, next.x - at.x);
        // At right angles to the curve and as long as the body is thick, so a share of 0.5 in
        // point reaches the edge. With y growing downwards, an inner of 1 points to the right of
        // travel, which is the inside of an arch that runs from its left foot to its right one; -1
        // would swap back and belly.
        const Spot aside{-std::sin(turn) * thick * inner, std::cos(turn) * thick * inner};
        const double seen = ramp(1, -9, at.y); // the mist hides the lower part
        const auto point = [&](double share) {
            return Spot{at.x + aside.x * share, at.y + aside.y * share};
        };
        for (int each = 0; each < 4; ++each) {
            // Four scales from -0.42 to 0.09, shifted by half their spacing in odd rows, which
            // leaves the belly from 0.27 on free. The factor 57.3 below turns radians into
            // degrees.
            const Spot place = point(-0.42 + 0.17 * each + (row % 2 ? 0.085 : 0));
            canvas.stroke(moved(outline("M-0.3 -0.75 Q0.75 0 -0.3 0.75"), place.x, place.y,
                                thick * 0.12, turn * 57.3),
                          0.22, dark.fade(0.6 * seen));
        }
        const Spot edge = point(0.48), middle = point(0.27);
        canvas.stroke(line(middle.x, middle.y, edge.x, edge.y), 0.9, pale.fade(0.5 * seen));
    }
}

/** A serpent that swims through mist or water, so that only its back and its head are seen. */
Thing serpent(const Entry& wish) {
    const double size = number(wish, "size", 700), solid = number(wish, "solid", 0.9);
    const Colour scale = colour(wish, "cloth", 0x3c7a70), light = colour(wish, "light", 0xffc870);
    Thing made{size * 1.16, size * 0.54, size * 0.06, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        for (Canvas* canvas : {&easel.body, &easel.glow})
            cairo_scale(canvas->pen(), size / 100, size / 100);
        Canvas body = easel.body.blank(); // its parts hide each other, although one sees through it
        const Colour pale = scale.mix(white, 0.35), deep = scale.mix(night, 0.45);
        const auto skin = [&](double top) { // the mist hides the lower part
            return Paint::down(top, 2, {pale, scale, deep.fade(0)});
        };
        // From tail to head the humps grow wider, higher and thicker. The x is the middle of a
        // hump, and thick is the width of the stroke that forms the body.
        constexpr struct {
            double x, width, height, thick;
        } kHumps[] = {{-45, 9, 6, 3}, {-30, 13, 13, 5.4}, {-9, 17, 21, 7.6}};
        for (const auto& hump : kHumps) {
            const double x = hump.x, half = hump.width / 2, height = hump.height;
            const double thick = hump.thick;
            // Seven fins fan out over the top, up to 3 * 0.34 = 1.02 radians to either side, where
            // they have faded to cos(1.02) = 0.52. They come before the back, whose stroke covers
            // their roots.
            for (int fin = -3; fin <= 3; ++fin) {
                const double turn = fin * 0.34;
                body.fill(moved(outline("M-1.5 0 C-0.6 -2 0.4 -3 1.8 -3.6 C1.2 -2 1.3 -1 1.5 0 Z"),
                                x + std::sin(turn) * (half + thick * 0.4),
                                -height * 0.98 - thick * 0.4 + (1 - std::cos(turn)) * height,
                                thick / 6, turn * 57),
                          deep.fade(std::cos(turn)));
            }
            // Such an arch climbs three quarters of the way from its feet to its control points,
            // and 0.75 * 1.34 is about 1, so it peaks near height: 1.005 * 21 - 0.75 = 20.4 for
            // the tallest. The feet at y 3 lie below the end of the skin gradient at y 2, where it
            // has faded out, so the cut ends stay hidden.
            const Path back = [x, half, height](cairo_t* pen) {
                cairo_move_to(pen, x - half, 3);
                cairo_curve_to(pen, x - half, -height * 1.34, x + half, -height * 1.34, x + half,
                               3);
            };
            body.stroke(back, thick, skin(-height - thick / 2));
            // The same four points as in back; both must change together, or the scales leave the
            // body.
            paintScales(body,
                        {{x - half, 3},
                         {x - half, -height * 1.34},
                         {x + half, -height * 1.34},
                         {x + half, 3}},
                        thick, 1, deep, pale);
        }
        // A lock is drawn pointing right, so a turn near 180 swings it to the left, away from the
        // face. It is 13 long as drawn, which makes length / 13 its scale. The neck is painted
        // afterwards and covers the roots.
        for (const auto& [x, y, turn, length] : // its mane flies behind it
             {std::tuple{27.0, -33.0, 196.0, 13.0},
              {25.0, -28.0, 180.0, 11.0},
              {23.0, -23.0, 168.0, 9.0},
              {30.0, -38.0, 212.0, 12.0}})
            body.fill(moved(outline("M0 -1.6 C4 -3 8 -1 13 -2.6 C10 1.6 4 2.4 0 1.6 Z"), x, y,
                            length / 13, turn),
                      deep.mix(vermilion, 0.25));
        // The first of these two curves is repeated as the Bend in the next call, so they must be
        // changed together. The scales end at 27, -31, where the head takes over.
        body.stroke(outline("M13 3 C13 -30 26 -18 27 -31 C28 -39 34 -39 38 -37"), 7.4, skin(-40));
        paintScales(body, {{13, 3}, {13, -30}, {26, -18}, {27, -31}}, 7.4, 1, deep, pale);
        body.fill(outline("M33 -42 C38 -45 45 -42 52 -36 C53 -34 51 -33 48 -33 L41 -32 C36 -31 32 "
                          "-33 31 -36 Z"),
                  Paint::down(-44, -31, {pale, scale, deep}));
        // The horn that is shifted right and up by 2.4 is the far one: it is painted first and
        // ends in a darker tone.
        for (const double lift : {2.4, 0.0}) // horns with two tips
            body.fill(
                moved(outline("M37 -41.6 C32 -45 28 -46 24 -52 C24 -48 25 -46 26 -45 C23 -45 20 "
                              "-46 18 -48 C20 -43 27 -41 32 -39 Z"),
                      lift, -lift),
                Paint::across(18, 38, {agedPaper, agedPaper.mix(deep, lift > 0 ? 0.8 : 0.4)}));
        body.stroke(outline("M38 -41 Q42 -42.6 46 -38.6"), 0.9, deep); // the brow
        body.fill(oval(49.6, -36.6, 0.7, 0.45), night);
        body.fill(outline("M43 -33.8 L44 -32 L45 -33.9 Z M47.4 -34 L48 -32.4 L49 -34.2 Z"), white);
        body.stroke(outline("M50 -34 C54 -31 52 -27 56 -25 M48 -33 C49 -29 46 -27 48 -23"), 0.5,
                    pale);
        body.stroke(outline("M41 -33.6 L50 -34.4"), 0.5, deep);
        // Opacity is applied once, to the finished picture. The eyes go straight to the glow
        // afterwards and keep their strength whatever solid is.
        easel.body.draw(body, solid);
        easel.glow.fill(
            disc(42, -38.4, 6),
            Paint::around(42, -38.4, 6, {light.fade(0.7), light.fade(0.2), light.fade(0)}));
        easel.glow.fill(oval(42, -38.4, 1.5, 1), light.mix(white, 0.4));
    };
    return made;
}

/** A pair of eyes that shine by themselves. */
Thing eyes(const Entry& wish) {
    // The fallback of apart needs size, which is therefore read first. It runs from the middle to
    // one eye: a size of 8 gives 8.8, so the centres are 17.6 apart, and eyes 2 * 8 = 16 wide
    // leave 1.6 between them.
    const double size = number(wish, "size", 8), apart = number(wish, "apart", size * 1.1),
                 high = number(wish, "high", 0);
    const Colour light = colour(wish, "light", 0xffb040);
    Thing made{(apart + size * 3) * 2, high + size * 3, size * 3, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        for (const double side : {-1.0, 1.0}) {
            easel.body.fill(oval(side * apart, -high, size * 1.05, size * 0.7), night.fade(0.8));
            shine(easel, side * apart, -high, size * 2.6, light);
            easel.glow.fill(
                moved(outline("M-10 2 Q0 -9 10 0 Q0 7 -10 2 Z"), side * apart, -high, size / 10),
                Paint::around(side * apart, -high, size, {white, light, light}));
            // The pupil is dark paint on the glow canvas and has to come last, or the lit iris
            // would cover it.
            easel.glow.fill(oval(side * apart, -high, size * 0.14, size * 0.42), night);
        }
    };
    return made;
}

/** The legs of a hound that is 100 long. */
void paintLegs(Canvas& body, const Colour& fur, double x, double y) {
    // The gradient is measured from y, so a shifted pair of legs keeps the same shading from hip
    // to paw.
    const Paint coat = Paint::down(y - 34, y, {fur, fur.mix(night, 0.3)});
    for (const char* shape :
         {"M-39 -34 C-42 -26 -41 -20 -37 -16 C-38 -11 -38 -7 -36 -3 L-37 0 L-26 0 L-28 -4 C-30 -8 "
          "-30 -12 -29 -15 C-24 -18 -19 -23 -17 -30 Z",
          "M5 -34 C6 -24 9 -14 9 -4 L8 0 L18 0 L16 -4 C16 -12 18 -20 22 -30 Z"}) {
        const Path leg = moved(outline(shape), x, y);
        body.fill(leg, coat);
        body.stroke(leg, 0.9, fur.mix(night, 0.7));
    }
}

/** Its body and its head, which it has thrown back. */
void paintTrunk(Canvas& body, const Colour& fur) {
    const Colour dark = fur.mix(night, 0.7), pale = fur.mix(white, 0.3);
    const Path trunk =
        outline("M33.5 -83 C36 -84.5 38.5 -83 38 -80.5 L30.6 -70 L39.6 -77 C41.6 -76 41.4 -74 39.6 "
                "-72 C36 -68 33 -64 32 -58 L34 -55 L30.4 -53.6 L32 -48 L28 -47 L29 -41 L25 -40 L25 "
                "-34 L21 -34 C15 -24 2 -22 -10 -26 C-16 -27 -20 -26 -24 -22 C-32 -18 -42 -24 -41 "
                "-34 C-40 -43 -30 -46 -16 -44 C-9 -43 -4 -45 -1 -48 L-2 -52 L3 -52.6 L2.4 -57 L7.4 "
                "-57 L8 -61 C4 -64 1 -67 -1 -72 C6 -72 12 -70 16 -67 C20 -70 27 -79 33.5 -83 Z");
    body.fill(trunk, Paint::down(-84, -20, {pale, fur, fur, fur.mix(night, 0.4)}));
    // The trunk becomes the clip, so the tints and the mane cannot spill over its edge. The
    // restore has to come before the outline is stroked, because the clip would cut away the outer
    // half of that line.
    cairo_save(body.pen());
    trunk(body.pen());
    cairo_clip(body.pen());
    for (const auto& [x, y, tone] : // haunch, shoulder and belly
         {std::tuple{-29.0, -37.0, pale}, {11.0, -41.0, pale}, {-9.0, -25.0, dark}})
        body.fill(disc(x, y, 14),
                  Paint::around(x, y, 14, {tone.fade(0.6), tone.fade(0.35), tone.fade(0)}));
    // Odd rows shift by 2.3, half the spacing of 4.6, and each row starts 0.7 further left than
    // the one above, following the neck down to the back.
    for (int row = 0; row < 7; ++row) // the mane
        for (int lock = 0; lock < 5; ++lock)
            body.stroke(moved(outline("M0.4 -2 Q1.6 0.4 -0.8 2.8"),
                              9 + lock * 4.6 + row % 2 * 2.3 - row * 0.7, -62 + row * 4.2, 1, -14),
                        0.55, (lock < 2 ? pale : dark).fade(0.5));
    cairo_restore(body.pen());
    body.stroke(trunk, 0.9, dark);
    body.fill(outline("M3 -70.6 C8 -70 11 -68 13 -65.6 L8.6 -63.4 C6 -65.4 4.4 -67.6 3 -70.6 Z"),
              dark.mix(vermilion, 0.2)); // the inside of its ear
    body.fill(oval(36.4, -82, 2, 1.5), night);
    body.fill(outline("M33.6 -74.4 L34.8 -73.4 L35.8 -76 Z M36.6 -76.6 L37.6 -75.6 L38.4 -78 Z"),
              white);
}

/** A hound as large as a hill, which howls at the moon. */
Thing hound(const Entry& wish) {
    const double size = number(wish, "size", 420);
    const Colour fur = colour(wish, "cloth", 0x6a4238), light = colour(wish, "light", 0xffa040);
    Thing made{size * 1.2, size * 0.9, size * 0.04, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        for (Canvas* canvas : {&easel.body, &easel.glow})
            cairo_scale(canvas->pen(), size / 100, size / 100);
        // The hound is built from back to front: these darker legs, the tail, the near legs, and
        // then the trunk, which covers the places where they join it.
        paintLegs(easel.body, fur.mix(night, 0.45), 7, -1.4); // on the far side
        const Path tail =
            outline("M-34 -40 C-46 -38 -53 -28 -54 -12 L-50 -15 L-49 -9 L-45 -13 L-43 "
                    "-8 C-43 -18 -40 -25 -33 -29 Z");
        easel.body.fill(tail, Paint::down(-40, -8, {fur, fur.mix(night, 0.4)}));
        easel.body.stroke(tail, 0.9, fur.mix(night, 0.7));
        paintLegs(easel.body, fur, 0, 0);
        paintTrunk(easel.body, fur);
        // The second stretch repeats the last curve of the outline in paintTrunk, and the first
        // runs along its back, so a new outline there needs new numbers here.
        easel.glow.stroke(outline("M-40 -38 C-36 -45 -26 -45.6 -16 -44 C-9 -43 -4 -45 -1 -48 M16 "
                                  "-67 C20 -70 27 -79 33.5 -83"),
                          0.8, light.fade(0.7)); // the moon on its back
        shine(easel, 23.4, -70.4, 6, light);
        easel.glow.fill(
            moved(outline("M-2 0.6 Q0 -1.6 2.2 -0.6 Q0.6 1.4 -2 0.6 Z"), 23.4, -70.4, 1, -46),
            light.mix(white, 0.6));
    };
    return made;
}

/** An arm that reaches out of the water and holds a light up. */
Thing drownedHand(const Entry& wish) {
    const double size = number(wish, "size", 90);
    const Colour skin = colour(wish, "cloth", 0x9cc4c0);
    // The fifth field holds a spot, a length and a colour for the light. The scaling in paint acts
    // on the canvases alone, so the length is multiplied by size here.
    Thing made{size * 1.5, size * 1.25, size * 0.3, {}, {{{0, -6}, size * 1.3, ember}}, {}};
    made.paint = [=](Easel& easel) {
        for (Canvas* canvas : {&easel.body, &easel.glow})
            cairo_scale(canvas->pen(), size / 100, size / 100);
        Canvas& body = easel.body;
        for (const double ring : {30.0, 21.0})
            easel.glow.stroke(oval(0, 1, ring, ring * 0.24), 1.6, skin.mix(white, 0.4).fade(0.5));
        const Paint wet =
            Paint::across(-14, 14, {skin.mix(white, 0.35), skin, skin.mix(night, 0.55)});
        for (const char* finger : // the far ones
             {"M-6 -60 C-9 -68 -9 -76 -6 -82 L-2 -82 C-3 -74 -2 -68 0 -60 Z",
              "M1 -60 C2 -68 3 -76 6 -82 L10 -81 C9 -74 8 -66 6 -58 Z"})
            body.fill(outline(finger), skin.mix(night, 0.5));
        easel.glow.fill(
            disc(0, -86, 34),
            Paint::around(0, -86, 34, {ember.fade(0.6), ember.fade(0.2), ember.fade(0)}));
        easel.glow.fill(outline("M-10 -106 L10 -106 L12 -72 L-12 -72 Z"),
                        Paint::down(-106, -72, {vermilion, ember, paleGold, white}));
        // The arm and the near fingers go on the canvas of the lamp, after it, so that they cover
        // it; the far fingers are on the body canvas.
        Canvas& near = easel.glow; // before the lamp
        near.fill(
            outline("M-9 2 C-8 -16 -10 -34 -8 -46 C-17 -52 -23 -62 -22 -76 L-18 -80 L-15 -76 "
                    "C-15 -68 -11 -62 -6 -59 C-2 -57 3 -57 7 -59 C12 -62 15 -68 15 -76 L18 -80 "
                    "L22 -75 C23 -62 17 -52 9 -46 C8 -34 9 -16 10 2 Z"),
            wet);
        near.stroke(
            outline("M-6 -59 C-7 -54 -6 -50 -4 -46 M7 -59 C7 -54 6 -50 4 -46 M-6 -8 L-5 -38"), 1,
            skin.mix(night, 0.5).fade(0.7));
    };
    return made;
}

/** A row of souls who wait for their turn, each with a white lamp. */
Thing souls(const Entry& wish) {
    const int count = int(number(wish, "count", 9));
    const double size = number(wish, "size", 90);
    const Colour cloth = colour(wish, "cloth", 0x8aa8b0);
    // The souls stand 50 units apart, which is half of size once scaled: 9 * 45 + 90 = 495 by
    // default, the extra size being room at the ends.
    Thing made{count * size * 0.5 + size, size * 1.2, 4, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        for (Canvas* canvas : {&easel.body, &easel.glow})
            cairo_scale(canvas->pen(), size / 100, size / 100);
        for (int each = 0; each < count; ++each) {
            // Three numbers are drawn for each soul, in the order of the declarations. The jitter
            // of 7 leaves neighbours between 36 and 64 apart.
            const double x = (each - (count - 1) / 2.0) * 50 + easel.chance.between(-7, 7),
                         high = easel.chance.between(0.8, 1.06), stoop = easel.chance.between(0, 7);
            // The stretch starts from y 0, so tall and short souls alike keep their feet on the
            // ground.
            const auto placed = [=](const char* shape) {
                return stretched(outline(shape), x, 0, 1, high);
            };
            easel.body.fill(
                placed("M-17 0 C-19 -30 -16 -58 -8 -72 C-6 -88 8 -92 14 -80 C17 -74 15 "
                       "-68 12 -64 C18 -48 20 -24 18 0 Q9 -6 0 0 Q-9 5 -17 0 Z"),
                Paint::down(-90 * high, 0, {cloth.mix(white, 0.35), cloth, cloth.fade(0.1)}));
            // Placed separately so that the oval is not squashed, which is why high is multiplied
            // in by hand. The largest stoop lowers the face by 7 * 0.3 = 2.1.
            easel.body.fill(moved(oval(0, 0, 4.6, 7), x + 9, -76 * high + stoop * 0.3, 1, -12),
                            night.fade(0.75)); // nobody has a face
            easel.body.stroke(placed("M8 -48 L25 -46 L25 -38"), 2, cloth.mix(night, 0.4));
            const Colour pale = Colour(0xe8f4f0);
            // Scaled like the arm, which ends at -38 * high, so the lamp stays just under the hand
            // of a soul of any height.
            const double lamp = -30 * high;
            easel.glow.fill(disc(x + 25, lamp, 17),
                            Paint::around(x + 25, lamp, 17, {pale.fade(0.6), pale.fade(0)}));
            easel.glow.fill(oval(x + 25, lamp, 5, 6.4), pale);
        }
    };
    return made;
}

} // namespace

// Pairs the names with their builders. The key of drownedHand is the shorter hand; the other keys
// match their functions.
Things apparitions() {
    return {{"writing", writing}, {"wanderer", wanderer}, {"procession", procession},
            {"carp", carp},       {"serpent", serpent},   {"eyes", eyes},
            {"hound", hound},     {"hand", drownedHand},  {"souls", souls}};
}
