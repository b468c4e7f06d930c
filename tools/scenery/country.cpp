/*
 * Draws the things of the countryside: cart, crops, hen coop, mine, snare and the stand of a
 * waterwheel. Each builder returns a Thing with its size, its lamps and a paint function, which
 * draws around x 0 with the ground near y 0 and heights below zero. Solid parts mostly go to the
 * body canvas of the easel, while lit parts and the animals go to its glow canvas. Hen and fox are
 * first composed on a canvas of their own. The scatter of leaves, straw and moss comes from the
 * random source of the easel, so an added or removed draw shifts the ones after it.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>
#include <tuple>

using namespace palette;

namespace {

constexpr Colour straw = 0xb89a5c;

/** A cart with a paper horse. */
Thing cart(const Entry&) {
    Thing made{330, 190, 10, {130, 20}, {{{-70, -10}, 140, ember}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        body.fill(outline("M-140 -132 Q-90 -176 -30 -132 L-36 -54 L-134 -54 Z"),
                  Paint::across(-140, -30, {Colour(0x6a7a9a), Colour(0x3a4660), Colour(0x283044)}));
        // The window goes to the glow canvas, and so do its bars, which have to lie over it.
        easel.glow.fill(box(-112, -122, 54, 40, 4),
                        Paint::around(-85, -100, 40, {paleGold, ember}));
        for (const double bar : {-98.0, -85.0, -72.0})
            easel.glow.stroke(line(bar, -122, bar, -82), 2, Colour(0x2a1a12));
        body.fill(box(-146, -58, 130, 10), wood);
        body.stroke(line(-30, -54, 70, -66), 6, wood);
        body.stroke(disc(-86, -32, 33), 6, wood.mix(night, 0.25));
        // Eight spokes, 0.785 apart, which is about a quarter of pi, so that they close the
        // circle.
        for (int spoke = 0; spoke < 8; ++spoke)
            body.stroke(line(-86, -32, -86 + 32 * std::cos(spoke * 0.785),
                             -32 + 32 * std::sin(spoke * 0.785)),
                        3, wood);
        const Paint skin = Paint::down(-130, 0, {white, Colour(0xd8d0c0)});
        body.fill(outline("M30 -84 C34 -98 70 -96 94 -92 L116 -134 L124 -146 L130 -134 L150 -112 "
                          "L142 -102 L124 -110 L110 -66 C108 -56 100 -52 94 -52 L98 2 L88 2 L82 "
                          "-48 L48 -48 L44 2 L34 2 L36 -50 C28 -60 28 -74 30 -84 Z"),
                  skin);
        body.stroke(outline("M56 -92 L52 -50 M82 -92 L84 -50 M100 -96 L112 -70"), 1.4,
                    Colour(0xa89c88));
        body.fill(outline("M98 -104 L118 -146 L108 -112 L104 -96 Z M30 -84 C16 -80 14 -60 20 -44 "
                          "C22 -60 26 -70 32 -74 Z"),
                  vermilion.mix(night, 0.1));
        body.fill(disc(130, -122, 2.6), night);
        body.fill(disc(126, -114, 4), vermilion.fade(0.5));
        landscape::lantern(easel.glow, -22, -104, 20);
    };
    return made;
}

/** A young plant in one of three shapes: a cabbage, leaves, or a stalk with fruit. */
void plant(Easel& easel, double x, double y, double size, int kind, const Colour& leaf) {
    Canvas& body = easel.body;
    // The blade is drawn upright from its foot at 0,0. It is stretched in length first and then
    // turned about that foot, so 0 degrees points up and the turn does not skew it.
    const auto blade = [&](double turn, double long_, double shade) {
        body.fill(moved(stretched(outline("M0 0 Q-5 -11 0 -20 Q5 -11 0 0 Z"), 0, 0, 1, long_), x, y,
                        size, turn),
                  leaf.mix(night, shade));
    };
    body.fill(oval(x, y + 1, 11 * size, 3 * size), night.fade(0.35));
    if (kind == 0) {
        // The outer leaves come first and darkest, and the inner ones cover them: the shade falls
        // from about 0.41 at 80 degrees to 0.19 at 24.
        for (const double turn : {-80.0, 80.0, -52.0, 52.0, -24.0, 24.0})
            blade(turn, 0.8, 0.1 + std::abs(turn) / 260);
        body.fill(oval(x, y - 7 * size, 7 * size, 6 * size),
                  Paint::around(x - 2, y - 10 * size, 9 * size, {leaf.mix(white, 0.5), leaf}));
        return;
    }
    for (const double turn : {-62.0, 62.0, -34.0, 34.0, -10.0, 12.0})
        blade(turn, kind == 1 ? 1.2 : 1, easel.chance.between(0, 0.35));
    if (kind == 1) return;
    body.stroke(line(x, y, x + 2 * size, y - 34 * size), 2.4 * size, leaf.mix(night, 0.3));
    for (const double turn : {-70.0, 64.0})
        body.fill(
            moved(outline("M0 0 Q-5 -9 0 -17 Q5 -9 0 0 Z"), x + size, y - 22 * size, size, turn),
            leaf);
    // The middle fruit comes last and sits 6 higher, in front of the two beside it.
    for (const double side : {-5.0, 5.0, 0.0})
        body.fill(disc(x + 2 * size + side * size, y - (side == 0 ? 37 : 31) * size, 4 * size),
                  vermilion.mix(ember, 0.4));
}

/** Ridges of soil with plants, which are higher towards the viewer. */
Thing crops(const Entry& wish) {
    const double width = number(wish, "width", 260), depth = number(wish, "height", 90);
    const Colour leaf = colour(wish, "leaf", 0x9cc862);
    Thing made{width + 60, depth + 50, 24, {width / 2, depth / 2}, {}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        // Half the width of the field at a given y, growing towards the viewer. For a width of 260
        // it is 118 at the far edge and 140 at y 0.
        const auto half = [=](double y) { return width / 2 + 10 + y * 22 / depth; };
        body.fill(
            [&](cairo_t* pen) { // the edge of the field is uneven
                // The left side runs from the near edge to the far one and the right side back
                // again, so the outline does not cross itself. The first cairo_line_to on an empty
                // path acts as a move. Each call of this path draws new offsets, so it suits a
                // single fill and could not be stroked afterwards with the same edge.
                for (const double side : {-1.0, 1.0})
                    for (int part = 0; part <= 12; ++part) {
                        const double y = -depth + (side < 0 ? 12 - part : part) * (depth + 12) / 12;
                        cairo_line_to(pen, side * (half(y) + easel.chance.between(-5, 5)), y);
                    }
                cairo_close_path(pen);
            },
            Paint::down(-depth, 12, {Colour(0x7a5c42), Colour(0x543c2a)}));
        constexpr int kRows = 4;
        for (int row = 0; row < kRows; ++row) {
            // Rows go from far to near, each covering the one behind. For a depth of 90 they lie
            // at about -74, -50, -27 and -3, and ridges and plants grow with them.
            const double near = (row + 0.7) / kRows, y = -depth + near * (depth + 4);
            const double thick = 6 + 8 * near, reach = half(y) - 12;
            const Colour soil = 0xb08a60;
            body.fill(
                box(-reach, y - thick * 0.6, reach * 2, thick, thick / 2),
                Paint::down(y - thick * 0.6, y + thick * 0.4,
                            {soil.mix(white, 0.16), soil.mix(night, 0.2), soil.mix(night, 0.6)}));
            const double size = 0.62 + 0.5 * near, step = 24 * size;
            // The kind follows from the row: stalks with fruit at the back, then leaves, then
            // cabbages in the two front rows, so that tall plants do not hide low ones.
            for (double x = -reach + 12; x < reach - 6; x += step)
                plant(easel, x + easel.chance.between(-2, 2), y - thick * 0.3, size,
                      row == kRows - 1 ? 0 : 2 - row, leaf);
        }
        // Odd and even tufts take the right and the left edge by turns, just outside the ridges.
        for (int tuft = 0; tuft < 26; ++tuft) { // weeds hang over the edge
            const double y = easel.chance.between(-depth, 12), side = tuft % 2 ? 1 : -1;
            for (const double turn : {-30.0, 0.0, 30.0})
                body.fill(moved(outline("M0 0 Q-2 -7 0 -13 Q2 -7 0 0 Z"), side * (half(y) + 2), y,
                                1, turn),
                          Colour(0x5a8a4c).mix(night, easel.chance.between(0, 0.4)));
        }
    };
    return made;
}

constexpr Colour henDark = 0x7a3c14;

/** A feather that grows upwards from 0,0, with its quill and a lit side. */
void feather(Canvas& body, const char* vane, Spot at, double size, double turn,
             const Colour& colour) {
    const Path shape = moved(outline(vane), at.x, at.y, size, turn);
    // The dark line is stroked before the fill, which covers its inner half and leaves a thin rim.
    // The heads and bodies below use the same order.
    body.stroke(shape, 1.6, henDark.mix(night, 0.45));
    // The shading runs from top to bottom of the canvas and does not turn with the feather, so the
    // light falls from above on all of them.
    body.fill(shape, Paint::down(at.y - 46 * size, at.y,
                                 {colour.mix(white, 0.5), colour, colour.mix(henDark, 0.36)}));
    body.stroke(moved(outline("M0 -3 Q-2 -20 -1 -38"), at.x, at.y, size, turn), 0.9,
                henDark.fade(0.65));
}

/** The breast and the back: rows of small feathers, each over the one below it. */
void paintPlumage(Canvas& body, const Path& shape) {
    // The rows spill over the edge of the shape; the mask then trims them to it in one step.
    Canvas scales = body.blank(), mask = body.blank();
    scales.cover(Paint::down(-74, -8, {paleGold, gold, gold.mix(henDark, 0.6)}));
    // From the lowest row to the highest, so that the tips of each row hang over the one below.
    // Odd rows are shifted by 2.7, half a column, like tiles.
    for (int row = 12; row >= 0; --row)
        for (int column = 0; column < 15; ++column) {
            const double x = -36 + column * 5.4 + row % 2 * 2.7, y = -70 + row * 5.2;
            const double light = 0.5 - 0.055 * row + 0.012 * column;
            const Path scale =
                moved(outline("M-3.6 -3 L3.6 -3 C3.6 3 1.6 6 0 7 C-1.6 6 -3.6 3 -3.6 "
                              "-3 Z"),
                      x, y);
            scales.stroke(scale, 1, henDark.fade(0.6));
            scales.fill(scale, Paint::down(y - 3, y + 7,
                                           {gold.mix(henDark, 0.3), gold.mix(white, light),
                                            gold.mix(white, light + 0.2)}));
        }
    mask.fill(shape, white);
    scales.keepInside(mask);
    body.stroke(shape, 2.6, henDark.mix(night, 0.45));
    body.draw(scales);
}

void paintHead(Canvas& body) {
    const Colour comb = vermilion.mix(ember, 0.3), ink = henDark.mix(night, 0.5);
    const Path crest =
        outline("M12 -73 C8 -82 14 -89 18 -82 C18 -93 26 -94 26 -83 C31 -90 37 -84 31 "
                "-73 Z");
    const Path wattle = outline("M30 -62 C38 -62 39 -49 33 -47 C28 -49 27 -57 30 -62 Z");
    // Comb and wattle come before the face, which covers the places where they grow out of it.
    for (const Path& part : {crest, wattle}) {
        body.stroke(part, 2, ink);
        body.fill(part, Paint::down(-90, -48, {comb.mix(white, 0.35), comb, comb.mix(night, 0.3)}));
    }
    body.stroke(outline("M18 -81 L19 -75 M26 -82 L25 -75"), 1, ink.fade(0.6));
    const Path face =
        outline("M12 -58 C8 -72 14 -79 23 -79 C32 -79 36 -72 34 -62 C32 -54 16 -52 12 "
                "-58 Z");
    body.stroke(face, 2, ink);
    body.fill(face, Paint::around(26, -74, 24, {white, paleGold, gold}));
    // The hackle hangs over the neck.
    for (int plume = 0; plume < 9; ++plume)
        feather(body, "M0 0 C-4 -8 -4 -20 0 -30 C4 -20 4 -8 0 0 Z",
                {7 + plume * 3.0, -36 - std::abs(plume - 5) * 1.2}, 0.76, -26 + plume * 5.4,
                plume % 2 ? paleGold : gold.mix(ember, 0.25));
    const Path beak = outline("M32 -72 C40 -72 44 -68 46 -65 L33 -62 Z");
    body.stroke(beak, 1.8, ink);
    body.fill(beak, Paint::down(-72, -62, {paleGold, ember}));
    body.stroke(line(34, -66.4, 44, -65.6), 1, ink.fade(0.8));
    body.fill(oval(26, -69, 4.2, 4.6), ember.mix(white, 0.4));
    body.fill(oval(26.4, -69, 2.7, 3.4), night);
    body.fill(disc(27.6, -70.4, 1.1), white);
}

/** The hen that lays gold, in her own light; (x, y) is between her feet. */
void goldenHen(Easel& easel, double x, double y) {
    shine(easel, x, y - 34, 74, paleGold);
    easel.glow.fill(oval(x + 2, y + 1, 38, 6), night.fade(0.55));
    // The hen gets a canvas of her own, so that emboss works on her shape alone and not on what
    // already lies on the glow canvas. The parts go from back to front: legs, tail, body, wing,
    // head.
    Canvas body = easel.glow.blank();
    cairo_translate(body.pen(), x, y);
    const Colour ink = henDark.mix(night, 0.5);
    for (const double foot : {-7.0, 9.0}) {
        const Path leg = moved(outline("M0 -16 L1 0 M1 0 L10 2 M1 0 L5 4 M1 0 L-6 2"), foot, 0);
        // Two strokes along the same legs: the wider one in ink leaves a rim of 1 on both sides of
        // the narrower one.
        body.stroke(leg, 4.4, ink);
        body.stroke(leg, 2.4, ember.mix(paleGold, 0.3));
    }
    constexpr char kSickle[] = "M0 0 C-9 -14 -14 -34 -4 -50 C8 -42 9 -16 5 0 Z";
    // The tail fans out in steps of 11.5 degrees, from nearly flat at -84 to upright at 8, and the
    // lengths change in a cycle of three so that the edge is uneven.
    for (int plume = 0; plume < 9; ++plume)
        feather(body, kSickle, {-21, -25}, 0.86 + 0.05 * (plume % 3), -84 + plume * 11.5,
                plume % 2 ? gold.mix(vermilion, 0.4) : gold);
    paintPlumage(body,
                 outline("M-32 -34 C-30 -12 -12 -7 6 -8 C28 -9 39 -26 35 -46 C33 -56 36 -64 32 "
                         "-72 C28 -80 16 -80 13 -70 C10 -58 4 -50 -8 -46 C-18 -43 -30 -46 -32 "
                         "-34 Z"));
    // The wing: long feathers below, short ones above them.
    constexpr char kQuill[] = "M0 0 C-5 -8 -6 -26 0 -36 C6 -26 5 -8 0 0 Z";
    // Each layer shrinks by 0.24: the quill of 36 becomes about 35, 27 and 18 long. The long ones
    // go first, so the short ones lie over their roots.
    for (int layer = 0; layer < 3; ++layer)
        for (int plume = 0; plume < 6; ++plume)
            feather(body, kQuill,
                    {12.0 - layer * 1.5 - plume * 1.4, -21 - plume * 3.2 - layer * 1.5},
                    0.98 - layer * 0.24, -112 + plume * 7.0,
                    layer == 1 ? gold.mix(ember, 0.3) : gold.mix(white, 0.1 * layer));
    paintHead(body);
    emboss(body, 4, 0.5);
    easel.glow.draw(body);
}

Thing coop(const Entry&) {
    Thing made{290, 190, 12, {84, 20}, {{{0, -4}, 130, gold}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        constexpr int kPlanks = 12;
        for (int plank = 0; plank < kPlanks; ++plank) {
            // Twelve planks of 12 fill the wall from -72 to 72. Each has its own tone and ends a
            // little above the ground at its own height.
            const Colour tone = wood.mix(white, easel.chance.between(0, 0.22));
            const double x = -72 + plank * 12, foot = easel.chance.between(-6, -2);
            body.fill(
                box(x, -96, 12, 96 + foot),
                Paint::across(x, x + 12, {tone.mix(white, 0.14), tone, tone.mix(night, 0.45)}));
            for (int grain = 0; grain < 3; ++grain) {
                const double at = x + easel.chance.between(2, 10),
                             from = easel.chance.between(-92, -40);
                body.stroke(line(at, from, at + 0.6, from + easel.chance.between(14, 40)), 0.8,
                            tone.mix(night, 0.6));
            }
        }
        // Straw in four layers, the lowest one first, with loose ends.
        for (int layer = 0; layer < 4; ++layer)
            for (int stalk = 0; stalk < 74; ++stalk) {
                // Spreads the stalks evenly from -1 to 1 across the roof, with a jitter of up to
                // one place, so that no gaps show and no pattern either.
                const double share = (stalk + easel.chance.between(0, 1)) / 74 * 2 - 1;
                // A layer starts 16 above the last one, but its stalks are at least 24 long, so
                // each covers the upper ends of the one below.
                const double low = -84 - layer * 16 + easel.chance.between(-3, 4),
                             high = low - easel.chance.between(24, 32);
                // Half the width of the roof at a given height: 98 at -86 and about 54 at -152,
                // where it meets the ridge pole from -54 to 54. Both ends of a stalk use the same
                // share, so the stalks lean in with the slope.
                const auto half = [](double y) { return 98 + (y + 86) * 0.66; };
                body.stroke(
                    line(share * half(high), std::max(high, -152.0), share * half(low), low), 2.6,
                    straw.mix(easel.chance.between(0, 1) < 0.4 ? white : night,
                              easel.chance.between(0.05, 0.4)));
            }
        body.stroke(line(-54, -151, 54, -151), 7, wood.mix(night, 0.2));
        body.stroke(line(-54, -153, 54, -153), 2, wood.mix(white, 0.3));
        body.fill(outline("M-31 -4 L-31 -50 Q0 -80 31 -50 L31 -4 Z"),
                  Paint::down(-76, -4, {wood.mix(white, 0.3), wood.mix(night, 0.3)}));
        easel.glow.fill(outline("M-24 -4 L-24 -48 Q0 -72 24 -48 L24 -4 Z"),
                        Paint::around(0, -24, 36, {paleGold, gold, Colour(0x5a3418)}));
        shine(easel, 70, -24, 70, gold);
        // Both canvases are scaled, because the hen goes to one and the straw around her to the
        // other. The scale stays on, so all that follows is in smaller units: the hen at 90 stands
        // at about 65, and the lantern at -62 hangs at about -45.
        for (Canvas* canvas : {&easel.body, &easel.glow}) cairo_scale(canvas->pen(), 0.72, 0.72);
        goldenHen(easel, 90, 4);
        for (int stalk = 0; stalk < 15; ++stalk)
            body.stroke(line(34 + stalk * 5.5, 6, 28 + stalk * 6.4, -5 - 3 * (stalk % 3)), 3,
                        straw.mix(night, 0.1 * (stalk % 4)));
        landscape::lantern(easel.glow, -62, -72, 22);
    };
    return made;
}

/** A rock of several planes, lit from the left, with moss on its shoulders. */
void paintRock(Easel& easel) {
    // One flat face of the rock: its outline and how much it is lightened or, below 0, darkened.
    // Neighbouring faces share their corner points, so a corner must be moved in each face that
    // has it, or a gap opens.
    struct Plane {
        const char* shape;
        double light; // dark below 0
    };
    constexpr Plane kPlanes[] = {
        {"M-62 -110 L-4 -118 L22 -150 L70 -120 L112 -40 L104 8 L-122 8 L-104 -84 Z", -0.08},
        {"M-164 -52 L-140 -78 L-128 -126 L-92 -150 L-104 -84 L-120 8 L-178 8 Z", 0.22},
        {"M-92 -150 L-70 -198 L-26 -232 L-40 -160 L-62 -110 L-104 -84 Z", 0.36},
        {"M-26 -232 L14 -214 L22 -150 L-4 -118 L-62 -110 L-40 -160 Z", 0.1},
        {"M14 -214 L40 -222 L84 -172 L70 -120 L22 -150 Z", -0.2},
        {"M84 -172 L98 -130 L138 -104 L112 -40 L70 -120 Z", -0.36},
        {"M138 -104 L150 -58 L174 -30 L182 8 L104 8 L112 -40 Z", -0.5}};
    const Colour rock = 0x8c8e90;
    // The sign picks white or night and the size says how much. The face of -0.08 thus runs from
    // 0.04 towards white at its top to 0.22 towards night at its foot.
    const auto lit = [&](double light) {
        return rock.mix(light > 0 ? white : night, std::abs(light));
    };
    for (const auto& [shape, light] : kPlanes)
        easel.body.fill(outline(shape),
                        Paint::down(-230, 10, {lit(light + 0.12), lit(light - 0.14)}));
    easel.body.stroke(
        outline("M-132 -96 L-118 -60 L-128 -30 M-60 -186 L-72 -150 L-66 -128 M36 -196 "
                "L48 -160 M100 -112 L112 -84 L108 -64 M-20 -196 L-8 -168 L-14 -140 M140 "
                "-64 L150 -34"),
        1.6, night.fade(0.45));
    // Middle and reach of each patch of moss. The number of tufts follows the reach: 26 gives 42
    // of them, 16 gives 26.
    for (const auto& [x, y, reach] : {std::tuple{-136.0, -82.0, 26.0},
                                      {-82.0, -178.0, 24.0},
                                      {-10.0, -222.0, 34.0},
                                      {62.0, -196.0, 26.0},
                                      {120.0, -114.0, 26.0},
                                      {166.0, -38.0, 16.0}})
        for (int tuft = 0; tuft < reach * 1.6; ++tuft)
            easel.body.fill(oval(x + easel.chance.between(-reach, reach),
                                 y + easel.chance.between(-5, 12), 6, 4),
                            Colour(0x5f8a54).mix(night, easel.chance.between(0.1, 0.55)));
}

/** The mouth of a mine in a rock, and rails that lead a cart of ore out of it. */
Thing mine(const Entry&) {
    Thing made{390, 250, 34, {150, 24}, {{{0, 0}, 160, ember}}, {}};
    made.written = true;
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        paintRock(easel);
        // The mouth and its timber go to the glow canvas, the rock around them to the body. Within
        // the glow, ties, rails, posts and beam follow in the order in which they cover each
        // other.
        easel.glow.fill(
            outline("M-54 4 L-50 -84 Q0 -118 50 -84 L54 4 Z"),
            Paint::around(0, -30, 84, {ember.mix(night, 0.3), Colour(0x4a2418), night}));
        for (int tie = 0; tie < 6; ++tie) { // the rails widen towards the viewer
            // Squaring the share spreads the ties more and more towards the viewer: they lie at
            // about -8, -7, -2, 5, 15 and 28, which makes the track look as if it came forward.
            const double near = tie / 5.0, y = -8 + near * near * 36;
            easel.glow.fill(box(-22 - 16 * near, y, 44 + 32 * near, 3 + 3 * near),
                            wood.mix(night, 0.5));
        }
        for (const double side : {-1.0, 1.0})
            easel.glow.stroke(line(side * 14, -10, side * 30, 32), 3.4, Colour(0x7c868e));
        for (const double x : {-62.0, 48.0})
            easel.glow.fill(box(x, -94, 14, 100),
                            Paint::across(x, x + 14, {wood, wood.mix(night, 0.6)}));
        easel.glow.fill(box(-74, -108, 148, 17, 2),
                        Paint::down(-108, -91, {wood.mix(white, 0.1), wood.mix(night, 0.55)}));
        easel.glow.fill(plaque(-22, -124, 44, 36, 4), Colour(0x2a1410));
        easel.glow.stroke(plaque(-20, -122, 40, 32, 4), 2, gold.mix(night, 0.2));
        easel.glow.fill(lettering("矿", 0, -106, 26), paleGold);
        for (const double x : {-40.0, 40.0}) landscape::lantern(easel.glow, x, -70, 17);
        for (int gem = 0; gem < 12; ++gem) {
            const double x = easel.chance.between(-140, 130), y = -easel.chance.between(20, 96);
            // Leaves out the stones that would land on the mouth or its timber, whose beam reaches
            // 74 to each side. So up to twelve appear, not always twelve.
            if (std::abs(x) < 78) continue;
            shine(easel, x, y, 12, paleJade);
            easel.glow.fill(moved(outline("M0 -9 L5 0 L0 7 L-5 0 Z"), x, y), paleJade.fade(0.9));
        }
        body.fill(outline("M76 -44 L150 -44 L140 -4 L86 -4 Z"),
                  Paint::down(-44, -4, {Colour(0xa08468), Colour(0x54402e)}));
        body.stroke(outline("M80 -32 L147 -32 M84 -14 L143 -14"), 3, Colour(0x4c5058));
        for (int lump = 0; lump < 6; ++lump)
            body.fill(disc(86 + lump * 11, -48 - 6 * (lump % 2), 9),
                      stone.mix(lump % 3 ? night : jade, 0.35));
        // The wheels follow the tub and the ore, so that they lie in front of its lower edge.
        for (const double x : {94.0, 132.0}) {
            body.fill(disc(x, 0, 10), Colour(0x2c2824));
            body.fill(disc(x, 0, 4), Colour(0x8a9098));
        }
    };
    return made;
}

/** It sleeps in the trap that was set for it. */
void paintSleepingFox(Easel& easel) {
    constexpr Colour fur = 0xe07a34;
    const Colour ink = fur.mix(night, 0.75);
    // As with the hen, a separate canvas lets emboss shade the fox alone before it joins the rest.
    Canvas body = easel.glow.blank();
    const auto part = [&](const char* shape, const Colour& colour, double high, double low) {
        body.stroke(outline(shape), 1.8, ink);
        body.fill(outline(shape),
                  Paint::down(high, low, {colour.mix(white, 0.3), colour, colour.mix(night, 0.3)}));
    };
    // Scatters short strokes over the box that starts at from and measures reach; way is the
    // direction and length of each hair. Light and dark ones take turns.
    const auto hairs = [&](Spot from, Spot reach, Spot way, int count) {
        for (int hair = 0; hair < count; ++hair) {
            const double x = from.x + easel.chance.between(0, reach.x),
                         y = from.y + easel.chance.between(0, reach.y);
            body.stroke(line(x, y, x + way.x, y + way.y), 0.9,
                        hair % 2 ? fur.mix(white, 0.4) : ink.fade(0.5));
        }
    };
    // The shapes go from back to front: the trunk, the tail curled along it with its pale tip, and
    // last the head with ears, muzzle and closed eyes. The hairs follow their shape at once, so
    // that later shapes cover the ones that stick out.
    part("M-66 -5 C-70 -30 -44 -40 -30 -30 C-18 -22 -14 -8 -18 -3 Z", fur, -36, -2);
    hairs({-60, -28}, {32, 16}, {-5, 4}, 26);
    part("M-66 -3 C-80 -16 -74 -32 -60 -37 C-56 -40 -52 -36 -54 -32 C-62 -24 -54 -12 -36 -11 L-33 "
         "-3 "
         "Z",
         fur.mix(vermilion, 0.2), -38, -2);
    hairs({-68, -24}, {20, 16}, {4, 6}, 16);
    part("M-67 -33 C-66 -40 -58 -44 -52 -38 C-50 -33 -54 -30 -57 -28 C-60 -31 -64 -32 -67 -33 Z",
         paper, -42, -28);
    part("M-38 -11 C-41 -20 -40 -28 -38 -32 L-30 -24 L-18 -24 L-10 -32 C-8 -26 -7 -18 -10 -11 L-24 "
         "0 "
         "Z",
         fur, -32, 0);
    for (const char* ear : {"M-36 -27 L-32 -23 L-36 -20 Z", "M-12 -27 L-16 -23 L-12 -20 Z"})
        body.fill(outline(ear), ink);
    body.fill(outline("M-38 -11 C-32 -14 -28 -9 -24 -8 C-20 -9 -16 -14 -10 -11 L-24 0 Z"), paper);
    body.fill(oval(-24, -2, 2.6, 2), night);
    for (const double eye : {-34.0, -19.0})
        body.stroke(moved(outline("M0 0 Q2.6 3.4 5.2 0"), eye, -15), 1.8, night);
    emboss(body, 3, 0.4);
    easel.glow.draw(body);
}

/** A cage with bait below a bent sapling; somebody watches it from the bushes. */
Thing snare(const Entry&) {
    Thing made{300, 190, 12, {110, 18}, {{{-84, -6}, 120, ember}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        for (const auto& [x, y, size] :
             {std::tuple{84.0, -34.0, 44.0}, {38.0, -22.0, 36.0}, {118.0, -20.0, 32.0}})
            for (int leaf = 0; leaf < 90; ++leaf) {
                const double angle = easel.chance.between(0, 6.283);
                // The square root spreads the leaves evenly over the round bush; without it they
                // would crowd in the middle. A draw of 0.25 lands at half the radius, which
                // encloses a quarter of the area.
                const double away = size * std::sqrt(easel.chance.between(0, 1));
                // The angle is in radians, while the turn of a leaf is in degrees; 57 is close
                // enough to 180 / pi here. Each leaf thus points roughly away from the middle.
                body.fill(moved(oval(0, 0, 9, 4.5), x + away * std::cos(angle),
                                y + away * 0.8 * std::sin(angle), 1, angle * 57),
                          Colour(0x4f7a52).mix(night, easel.chance.between(0.2, 0.75)));
            }
        // Two pairs of eyes, each with a shine, a pale iris and a narrow pupil, in the bushes
        // painted before.
        for (const auto& [x, y] : {std::pair{74.0, -46.0}, {108.0, -30.0}})
            for (const double side : {-8.0, 8.0}) {
                shine(easel, x + side, y, 12, gold);
                easel.glow.fill(oval(x + side, y, 4.6, 3.4), paleGold);
                easel.glow.fill(oval(x + side, y, 1.3, 3), night);
            }
        body.stroke(outline("M-132 4 C-134 -90 -110 -160 -44 -150"), 7, wood.mix(night, 0.2));
        body.stroke(line(-44, -150, -40, -78), 2, straw);
        body.fill(outline("M-86 2 L-80 -62 Q-40 -88 0 -62 L6 2 Z"),
                  Paint::down(-80, 2, {Colour(0x2c2018), Colour(0x4a3524)}));
        // The bars lean in towards the middle: their feet are 14 apart and their tops 12. The
        // middle one ends highest at -70 and the outer ones at -61, which follows the arch behind
        // them.
        for (int bar = 0; bar < 7; ++bar)
            body.stroke(line(-82 + bar * 14, 2, -76 + bar * 12, -70 + std::abs(bar - 3) * 3), 4.5,
                        wood.mix(white, 0.15));
        for (const double y : {-58.0, -6.0}) body.stroke(line(-84, y, 4, y), 5, wood);
        paintSleepingFox(easel);
        landscape::lantern(easel.glow, -104, -112, 20);
    };
    return made;
}

/** The stand of a wheel that lifts water. The wheel turns, so the screen of the farm adds it. */
Thing waterwheel(const Entry&) {
    Thing made{230, 230, 14, {84, 18}, {}, {}};
    made.paint = [](Easel& easel) {
        // Both legs meet at (0, -104), the top of the stand. The falling water beside it is on the
        // glow canvas, and the Thing has no lamps.
        for (const double x : {-34.0, 34.0})
            easel.body.stroke(line(x, 4, 0, -104), 11, wood.mix(night, 0.35));
        easel.body.stroke(line(-24, -30, 24, -30), 7, wood.mix(night, 0.45));
        easel.glow.stroke(outline("M96 -96 C112 -60 104 -20 110 4"), 6, paleJade.fade(0.35));
        easel.glow.stroke(outline("M92 -86 C104 -50 98 -20 100 4"), 2, white.fade(0.5));
    };
    return made;
}

} // namespace

Things country() {
    // The keys are the names a builder is found by; a new thing needs an entry here as well as its
    // function.
    return {{"cart", cart}, {"crops", crops}, {"coop", coop},
            {"mine", mine}, {"snare", snare}, {"waterwheel", waterwheel}};
}
