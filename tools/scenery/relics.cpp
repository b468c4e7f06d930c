/*
 * Builds the graves, shrines, theatre pieces, sea growth and fires that a scene can ask for by
 * name. As with the plants, a function reads the wish, fills in extents and lamps, and leaves a
 * paint function that draws once it is given an Easel. What is painted later covers what came
 * before on the same canvas, so the order runs from back to front. Several outlines are drawn for
 * a size of 100 and scaled by a local helper, while their gradients are given in final pixels.
 * Shading mostly goes from light on the left to dark on the right. addRelics enters the functions
 * in the table.
 */
#include "tools/pictures/decoration.h"
#include "tools/pictures/effects.h"
#include "tools/pictures/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>

using namespace palette;

// What the dead, the foxes and the forgotten leave standing about.

namespace {

constexpr Colour wood = 0x6a4a34, stone = 0x8a929c, bone = 0xd8d0b8;

// The light fades to nothing exactly at the radius, so the disc shows no rim.
void shine(Easel& easel, double x, double y, double radius, const Colour& light) {
    easel.glow.fill(
        disc(x, y, radius),
        Paint::around(x, y, radius, {light.fade(0.6), light.fade(0.18), light.fade(0)}));
}

Thing effigy(const Entry& wish) {
    Thing made{110, 160, 8, {22, 8}, {}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour robe = colour(wish, "cloth", 0xc04a50);
        body.fill(outline("M-16 -104 L16 -104 L34 -6 L-34 -6 Z"),
                  Paint::across(-34, 34, {robe.mix(white, 0.35), robe, robe.mix(night, 0.35)}));
        // The folds follow the widening robe: the left one runs from -8.4 at the shoulders to
        // -22.4 near the hem.
        for (const double fold : {-14.0, 0.0, 14.0})
            body.stroke(line(fold * 0.6, -100, fold * 1.6, -8), 1.4,
                        robe.mix(night, 0.5).fade(0.6));
        body.fill(outline("M-15 -100 L-44 -64 L-36 -54 L-12 -80 Z"), robe.mix(white, 0.15));
        body.fill(outline("M15 -100 L44 -64 L36 -54 L12 -80 Z"), robe.mix(night, 0.15));
        // The paper base comes after the robe and covers its hem.
        body.fill(box(-38, -8, 76, 8), paper);
        body.fill(oval(0, -122, 21, 23), Paint::down(-145, -100, {white, Colour(0xe8dcc8)}));
        body.fill(outline("M-22 -126 Q-22 -152 0 -152 Q22 -152 22 -126 Q0 -140 -22 -126 Z"),
                  Colour(0x241c20));
        // Cheek, knot of hair and eye are mirrored by the sign. They have to follow the head and
        // the hair, which would otherwise hide them.
        for (const double side : {-1.0, 1.0}) {
            body.fill(disc(side * 12, -114, 5), Colour(0xe0605c).fade(0.85));
            body.fill(disc(side * 24, -140, 6), Colour(0x241c20));
            body.stroke(line(side * 5, -124, side * 12, -125), 2.4, night);
        }
        body.fill(oval(0, -110, 4, 2.4), vermilion);
    };
    return made;
}

Thing coffin(const Entry& wish) {
    Thing made{250, 110, 12, {100, 22}, {}, {}};
    // Asks whether the entry is found, not what it says.
    const bool open = find(wish, "open");
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour lacquer = colour(wish, "wood", 0x5a2c24);
        // The trestles reach up to -16, behind the box, which is painted next and hides their
        // tops.
        for (const double x : {-76.0, 66.0}) body.fill(box(x, -16, 14, 20), wood.mix(night, 0.3));
        body.fill(
            outline("M-104 -62 L104 -52 L96 -8 L-96 -10 Z"),
            Paint::down(-62, -8, {lacquer.mix(white, 0.15), lacquer, lacquer.mix(night, 0.5)}));
        // Open shows the dark inside with the lid pushed aside, which reaches x = 120 and so sets
        // the width of 250. Closed has the lid in place and a paper slip with signs on top of it.
        if (open) {
            body.fill(outline("M-104 -62 L104 -52 L90 -66 L-88 -78 Z"), night);
            body.fill(outline("M-60 -92 L112 -40 L120 -48 L-48 -106 Z"), lacquer.mix(white, 0.25));
        } else {
            body.fill(outline("M-110 -62 Q0 -98 110 -54 L104 -48 L-104 -56 Z"),
                      Paint::down(-88, -50, {lacquer.mix(white, 0.35), lacquer}));
            body.fill(outline("M-18 -84 L10 -82 L14 -30 L-14 -32 Z"), Colour(0xe0c860));
            body.stroke(
                outline("M-6 -74 L4 -74 M-1 -78 L-1 -48 M-8 -60 L6 -60 M-8 -42 Q0 -50 8 -42"), 2.4,
                vermilion);
        }
        body.fill(disc(-100, -36, 12), lacquer.mix(gold, 0.5));
        body.stroke(disc(-100, -36, 7), 2, lacquer.mix(night, 0.4));
    };
    return made;
}

Thing grave(const Entry& wish) {
    Thing made{130, 120, 10, {40, 14}, {}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        body.fill(oval(0, -4, 60, 24), Paint::down(-28, 10, {Colour(0x6a7a58), Colour(0x3a4636)}));
        const double lean = easel.chance.between(-9, 9);
        // Stone, border and letters go through the same turn, so the writing stays on the leaning
        // stone. Mound and moss are painted without it and stay level.
        const auto placed = [&](Path path) { return moved(std::move(path), 0, 0, 1, lean); };
        body.fill(placed(outline("M-24 2 L-26 -76 Q-22 -102 0 -104 Q22 -102 26 -76 L24 2 Z")),
                  Paint::across(-26, 26, {stone.mix(white, 0.3), stone, stone.mix(night, 0.5)}));
        body.stroke(placed(outline("M-17 -6 L-18 -72 Q-14 -92 0 -94 Q14 -92 18 -72 L17 -6")), 1.6,
                    night.fade(0.4));
        const std::string words = text(wish, "sign", "之墓");
        // Cuts the text into pieces of three bytes, so it expects characters of that length in
        // UTF-8, as Chinese has. The usual sign has six bytes and gives two letters, at -70 and
        // -44, one below the other.
        for (size_t letter = 0; letter * 3 < words.size(); ++letter)
            body.fill(
                placed(lettering(words.substr(letter * 3, 3), 0, -70 + double(letter) * 26, 20)),
                night.fade(0.7));
        // Moss over the foot of the stone, painted last so that the stone seems to stand in the
        // ground and not on it.
        body.fill(oval(-14, -3, 26, 5), Colour(0x55704a).fade(0.9));
    };
    return made;
}

// Takes nothing from the wish, but keeps the parameter so that it fits the table like the others.
Thing bell(const Entry&) {
    Thing made{330, 380, 14, {130, 26}, {{{0, -20}, 160, ember}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        const Colour post = 0x8a4030, bronze_ = 0x6f8a78;
        body.fill(box(-140, -16, 280, 20),
                  Paint::down(-16, 4, {stone.mix(white, 0.3), stone.mix(night, 0.3)}));
        for (const double x : {-118.0, 118.0})
            body.fill(
                box(x - 10, -266, 20, 252),
                Paint::across(x - 10, x + 10, {post.mix(white, 0.25), post, post.mix(night, 0.6)}));
        body.fill(box(-138, -262, 276, 16), post.mix(night, 0.3));
        body.fill(outline("M-162 -258 C-110 -266 -84 -300 -62 -344 L62 -344 C84 -300 110 -266 162 "
                          "-258 C90 -250 -90 -250 -162 -258 Z"),
                  Paint::down(-344, -250, {Colour(0x8f9aa6), Colour(0x46525e)}));
        // The ribs fan out with the roof, from 60 on either side at the ridge to 138 at the eaves.
        for (int rib = -6; rib <= 6; ++rib)
            body.stroke(line(rib * 10, -342, rib * 23, -258), 2.2, night.fade(0.4));
        body.fill(box(-74, -352, 148, 10, 4), Colour(0xa89a78));
        body.stroke(line(0, -246, 0, -222), 8, wood);
        body.fill(
            outline("M-34 -214 Q0 -234 34 -214 C42 -160 48 -110 66 -66 L-66 -66 C-48 -110 -42 -160 "
                    "-34 -214 Z"),
            Paint::across(-66, 66, {bronze_.mix(white, 0.4), bronze_, bronze_.mix(night, 0.65)}));
        // The bands widen with the bell: half their length is 40 at -184, 50.4 at -132 and 60 at
        // -84.
        for (const double y : {-184.0, -132.0, -84.0})
            body.stroke(line(-40 - (y + 184) * 0.2, y, 40 + (y + 184) * 0.2, y), 3,
                        bronze_.mix(night, 0.45));
        // Three rows of five. The whole-number division is needed to get the row: knob 7 has
        // remainder 2 and row 1, so it sits at 0, -158.
        for (int knob = 0; knob < 15; ++knob)
            body.fill(disc(-28 + knob % 5 * 14, -172 + knob / 5 * 14, 3.4),
                      bronze_.mix(white, 0.45));
        // The beam that strikes the bell hangs to its right, clear of the metal.
        body.stroke(line(80, -120, 150, -126), 13, wood);
    };
    return made;
}

Thing umbrella(const Entry& wish) {
    const double size = number(wish, "size", 120), tilt = number(wish, "tilt", 0);
    const Colour cloth = colour(wish, "cloth", 0xc8503c);
    const bool hangs = find(wish, "hangs");
    // A hanging umbrella gets 0 where a standing one gets 0.3 of its size. The third value leaves
    // room below the origin, where the handle of a hanging one reaches.
    Thing made{size * 1.7, size * 1.3, size * 0.5, {hangs ? 0 : size * 0.3, 8}, {}, {}};
    // The same entry is asked for again while painting, so the light on the ground and the shine
    // in the cloth come together.
    if (find(wish, "lit")) made.lamps = {{{0, 0}, 130, ember}};
    made.paint = [=](Easel& easel) {
        const auto placed = [&](Path path) {
            // The outline is scaled first and then raised by 0.35 of the size. The handle ends at
            // 34, so for a size of 120 it comes to 40.8 - 42 = -1.2 and just meets the ground. A
            // hanging one is not raised.
            return moved(stretched(std::move(path), 0, 0, size / 100, size / 100), 0,
                         hangs ? 0 : -size * 0.35, 1, tilt);
        };
        Canvas& body = easel.body;
        body.stroke(placed(line(0, -40, 0, 34)), 3, wood);
        if (find(wish, "lit")) shine(easel, 0, hangs ? -10 : -size * 0.4, size * 0.5, ember);
        // Neighbouring panels share the curve between them, and the ribs further down repeat the
        // same numbers. Change one of these curves in all three places, or gaps open in the cloth.
        const char* panels[] = {
            "M0 -58 C-34 -52 -58 -30 -64 -6 Q-52 -12 -42 0 C-38 -24 -24 -46 0 -58 Z",
            "M0 -58 C-24 -46 -38 -24 -42 0 Q-28 -10 -15 3 C-14 -22 -10 -44 0 -58 Z",
            "M0 -58 C-10 -44 -14 -22 -15 3 Q0 -8 15 3 C14 -22 10 -44 0 -58 Z",
            "M0 -58 C10 -44 14 -22 15 3 Q28 -10 42 0 C38 -24 24 -46 0 -58 Z",
            "M0 -58 C24 -46 38 -24 42 0 Q52 -12 64 -6 C58 -30 34 -52 0 -58 Z"};
        for (int panel = 0; panel < 5; ++panel)
            body.fill(placed(outline(panels[panel])),
                      cloth.mix(panel < 2 ? white : night, panel == 2  ? 0
                                                           : panel < 2 ? 0.28 - panel * 0.12
                                                                       : (panel - 2) * 0.16));
        for (const char* rib : {"M0 -58 C-24 -46 -38 -24 -42 0", "M0 -58 C-10 -44 -14 -22 -15 3",
                                "M0 -58 C10 -44 14 -22 15 3", "M0 -58 C24 -46 38 -24 42 0"})
            body.stroke(placed(outline(rib)), 1.3, cloth.mix(night, 0.55));
        body.fill(placed(disc(-22, -28, 7)), cloth.mix(paper, 0.7).fade(0.8));
        body.fill(placed(disc(8, -20, 5)), cloth.mix(paper, 0.7).fade(0.8));
        body.fill(placed(box(-2.5, -66, 5, 9)), wood);
    };
    return made;
}

/** The back of a theatre: curtains, a painted screen and a roof with lanterns. */
Thing stage(const Entry& wish) {
    // Takes off 40 on either side for the eaves, which reach half + 38. The width of made adds
    // them again, so a wish of 700 gives a half of 310 and a Thing of 700.
    const double half = number(wish, "width", 700) / 2 - 40;
    Thing made{
        half * 2 + 80,
        440,
        20,
        {half, 24},
        {{{-half * 0.6, -20}, 240, ember}, {{0, -20}, 260, ember}, {{half * 0.6, -20}, 240, ember}},
        {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour velvet = 0xa82c34, post = 0x9a6a30;
        body.fill(
            box(-half, -320, half * 2, 300),
            Paint::around(0, -120, half, {Colour(0xe8c890), Colour(0xb06a40), Colour(0x4a2028)}));
        // Twelve rays, 0.524 apart, go once around, as that is about a twelfth of a full turn in
        // radians. They start at 30, inside the disc of 44 that is painted over them.
        for (int petal = 0; petal < 12; ++petal) // a painted sun
            body.stroke(line(30 * std::cos(petal * 0.524), -190 + 30 * std::sin(petal * 0.524),
                             74 * std::cos(petal * 0.524), -190 + 74 * std::sin(petal * 0.524)),
                        7, Colour(0xd8603c).fade(0.5));
        body.fill(disc(0, -190, 44), Colour(0xd8503c));
        easel.glow.fill(disc(0, -170, half * 0.7),
                        Paint::around(0, -170, half * 0.7, {ember.fade(0.3), ember.fade(0)}));
        for (const double side : {-1.0, 1.0})
            for (int fold = 0; fold < 9; ++fold) {
                // Folds go inwards from the edge to 0.584 of half and leave the middle open. They
                // are 0.112 of half wide but only 0.052 apart, so they overlap. At the bottom a
                // fold is drawn outwards by 7 for each step, which parts the curtain.
                const double x = side * (half - fold * half * 0.052), wide = half * 0.056;
                body.fill(
                    [=](cairo_t* pen) {
                        cairo_move_to(pen, x - wide, -320);
                        cairo_line_to(pen, x + wide, -320);
                        cairo_curve_to(pen, x + wide, -200, x + side * fold * 5 + wide, -140,
                                       x + side * fold * 7, -18);
                        cairo_line_to(pen, x - wide + side * fold * 7, -18);
                        cairo_curve_to(pen, x - wide, -140, x - wide, -200, x - wide, -320);
                    },
                    Paint::across(x - wide, x + wide,
                                  {velvet.mix(white, 0.2), velvet, velvet.mix(night, 0.6)}));
            }
        // Seven equal swags across the width, painted after the curtains so that they cover their
        // upper ends.
        for (int swag = 0; swag < 7; ++swag) {
            const double left = -half + swag * half * 2 / 7, wide = half * 2 / 7;
            body.fill(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, left, -322);
                    cairo_line_to(pen, left + wide, -322);
                    cairo_curve_to(pen, left + wide * 0.8, -258, left + wide * 0.2, -258, left,
                                   -322);
                },
                Paint::down(-322, -264, {velvet.mix(night, 0.35), velvet.mix(white, 0.12)}));
            body.stroke(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, left, -318);
                    cairo_curve_to(pen, left + wide * 0.2, -256, left + wide * 0.8, -256,
                                   left + wide, -318);
                },
                3.4, gold);
        }
        // The pillars stand in front of the curtains. Their feet and tops are covered by the floor
        // and the roof, which therefore have to follow.
        for (const double x : {-half, -half * 0.5, half * 0.5, half}) {
            body.fill(
                box(x - 9, -330, 18, 316),
                Paint::across(x - 9, x + 9, {post.mix(white, 0.35), post, post.mix(night, 0.6)}));
            landscape::lantern(easel.glow, x, -250, 32);
        }
        body.fill(box(-half - 16, -22, half * 2 + 32, 28),
                  Paint::down(-22, 6, {Colour(0xc08850), Colour(0x5a3420)}));
        const Colour tile = 0x3c5a58;
        body.fill(
            [=](cairo_t* pen) {
                cairo_move_to(pen, -half - 38, -336);
                cairo_curve_to(pen, -half * 0.95, -350, -half * 0.9, -380, -half * 0.84, -414);
                cairo_line_to(pen, half * 0.84, -414);
                cairo_curve_to(pen, half * 0.9, -380, half * 0.95, -350, half + 38, -336);
                cairo_curve_to(pen, half * 0.5, -322, -half * 0.5, -322, -half - 38, -336);
            },
            Paint::down(-414, -322, {tile.mix(white, 0.25), tile.mix(night, 0.4)}));
        // The factors fit the roof: 28 times 0.03 is 0.84 of half, the end of the ridge, and 28
        // times 0.036 is just over half at the eaves.
        for (int rib = -28; rib <= 28; ++rib)
            body.stroke(line(rib * half * 0.03, -412, rib * half * 0.036, -328), 2.2,
                        night.fade(0.4));
        body.fill(box(-half * 0.87, -422, half * 1.74, 11, 4), gold.mix(night, 0.2));
        // Without a sign there is no board either. The letters are centred at -319, the middle of
        // the board from -342 to -296.
        if (const std::string sign = text(wish, "sign"); !sign.empty()) {
            easel.glow.fill(box(-78, -342, 156, 46, 4), Colour(0x201418));
            easel.glow.stroke(box(-74, -338, 148, 38, 3), 2, gold);
            easel.glow.fill(lettering(sign, 0, -319, 32), paleGold);
        }
    };
    return made;
}

Thing mask(const Entry& wish) {
    Thing made{110, 210, 8, {12, 8}, {}, {}};
    const Colour face = colour(wish, "cloth", 0xf0e8dc);
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        body.fill(box(-3, -140, 6, 144), wood);
        body.fill(outline("M-36 -170 C-38 -210 38 -210 36 -170 C34 -132 16 -112 0 -110 C-16 -112 "
                          "-34 -132 -36 -170 Z"),
                  Paint::across(-36, 36, {face.mix(white, 0.5), face, face.mix(night, 0.3)}));
        // Cutting off the fraction gives 0, 1 or 2: no face, a smile or a drooping mouth. Pole and
        // bare face are already painted when 0 returns.
        const int kind = int(easel.chance.between(0, 3));
        if (kind == 0) return; // no face at all
        for (const double side : {-1.0, 1.0}) {
            // The eyes are two written outlines, because the sign cannot be multiplied into a text
            // as it is into the numbers below.
            body.fill(outline(side < 0 ? "M-26 -164 Q-16 -176 -7 -162 Q-16 -158 -26 -164 Z"
                                       : "M26 -164 Q16 -176 7 -162 Q16 -158 26 -164 Z"),
                      night);
            body.stroke(line(side * 8, -174, side * 27, -184), 4, vermilion);
            body.fill(disc(side * 20, -148, 7), vermilion.fade(0.6));
        }
        body.fill(outline(kind == 1 ? "M-12 -132 Q0 -122 12 -132 Q0 -128 -12 -132 Z"
                                    : "M-12 -126 Q0 -136 12 -126 Q0 -130 -12 -126 Z"),
                  vermilion);
    };
    return made;
}

Thing sedan(const Entry&) {
    Thing made{330, 230, 12, {70, 22}, {{{0, -10}, 190, ember}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        const Colour silk = 0xc0302c;
        // The carrying pole comes first, so that it passes behind the cabin.
        body.fill(box(-156, -66, 312, 8, 4), Paint::down(-66, -58, {wood.mix(white, 0.4), wood}));
        body.fill(box(-56, -150, 112, 142),
                  Paint::across(-56, 56, {silk.mix(white, 0.25), silk, silk.mix(night, 0.45)}));
        body.fill(outline("M-30 -132 L30 -132 L24 -14 L-24 -14 Z"), silk.mix(night, 0.5));
        // The doorway is filled twice with one outline: dark on the body, then lit on the glow
        // canvas. Keep the two alike.
        easel.glow.fill(outline("M-30 -132 L30 -132 L24 -14 L-24 -14 Z"),
                        Paint::around(0, -70, 60, {ember.fade(0.6), ember.fade(0.1)}));
        easel.glow.fill(lettering("囍", 0, -76, 44), paleGold);
        for (const double x : {-56.0, 56.0})
            body.fill(box(x - 5, -154, 10, 158), gold.mix(night, 0.25));
        body.fill(outline("M-78 -148 C-44 -160 -20 -184 0 -212 C20 -184 44 -160 78 -148 Z"),
                  Paint::down(-212, -148, {silk.mix(gold, 0.4), silk}));
        // Thirteen tassels reach 69 on either side and so stay under the eaves, which end at 78.
        for (int tassel = -6; tassel <= 6; ++tassel)
            body.stroke(line(tassel * 11.5, -148, tassel * 11.5, -132), 3, gold);
        body.fill(disc(0, -214, 7), gold);
        for (const double x : {-74.0, 74.0}) landscape::lantern(easel.glow, x, -120, 20);
    };
    return made;
}

Thing jar(const Entry&) {
    const Colour light = 0xc8f07a;
    // The extents are set by the shine and not by the jar: with a radius of 70 around -34 it
    // reaches 36 below the ground line, 104 above it and 70 to either side.
    Thing made{150, 110, 40, {20, 10}, {{{0, -6}, 130, light}}, {}};
    made.paint = [=](Easel& easel) {
        shine(easel, 0, -34, 70, light);
        easel.body.fill(oval(0, 0, 30, 7), night.fade(0.4));
        easel.glow.fill(
            outline(
                "M-26 0 C-34 -20 -34 -50 -18 -62 L-18 -72 L18 -72 L18 -62 C34 -50 34 -20 26 0 Z"),
            Paint::around(0, -30, 44, {light.fade(0.65), light.fade(0.25), paleJade.fade(0.3)}));
        // This line leaves the mouth of the jar open, and the wooden lid painted further down
        // covers it.
        easel.glow.stroke(
            outline(
                "M-26 0 C-34 -20 -34 -50 -18 -62 L-18 -72 M18 -72 L18 -62 C34 -50 34 -20 26 0 Z"),
            2, white.fade(0.5));
        easel.glow.stroke(outline("M-20 -14 C-24 -30 -22 -44 -14 -52"), 3, white.fade(0.6));
        easel.body.fill(box(-21, -80, 42, 11, 3), wood);
        // The ranges keep the flies within the glass, whose sides are at least 26 from the middle
        // at these heights.
        for (int fly = 0; fly < 12; ++fly)
            easel.glow.fill(disc(easel.chance.between(-20, 20), easel.chance.between(-52, -8),
                                 easel.chance.between(1.5, 3.4)),
                            white);
    };
    return made;
}

Thing ribs(const Entry& wish) {
    const double size = number(wish, "size", 300);
    Thing made{size * 1.2, size, 12, {size * 0.42, 16}, {}, {}};
    made.paint = [=](Easel& easel) {
        for (int pair = 0; pair < 5; ++pair) {
            // The back is highest near pair 1.6, off the middle, so it slopes more towards one
            // end. For a size of 300, pair 2 is 260.4 tall and pair 4 only 182.4.
            const double x = (pair - 2) * size * 0.2,
                         tall = size * (0.92 - 0.13 * std::abs(pair - 1.6));
            // The left rib of a pair comes first and is darker, so it seems to lie behind the
            // other.
            for (const double side : {-1.0, 1.0}) {
                const Path rib = [=](cairo_t* pen) {
                    cairo_move_to(pen, x + side * size * 0.05, 4 - side * 4);
                    cairo_curve_to(pen, x + side * size * 0.19, -tall * 0.35,
                                   x + side * size * 0.17, -tall * 0.8, x - side * size * 0.015,
                                   -tall);
                };
                const Colour shade = bone.mix(night, side > 0 ? 0.12 : 0.4);
                easel.body.stroke(rib, size * 0.04, shade.mix(night, 0.35));
                easel.body.stroke(moved(rib, -2, 0), size * 0.022, shade.mix(white, 0.2));
            }
        }
        Spot last{-size * 0.52, -size * 0.5};
        for (int joint = 0; joint <= 16; ++joint) { // the spine runs over the tops
            // Goes in quarters of a pair and uses the same place and height as the ribs above, so
            // joints 0, 4, 8, 12 and 16 sit at their tops. Change both formulas together.
            const double pair = joint / 4.0, x = (pair - 2) * size * 0.2;
            const Spot next{x, -size * (0.92 - 0.13 * std::abs(pair - 1.6))};
            // The first joint has nothing before it to be tied to, so the starting value of last
            // is not drawn.
            if (joint)
                easel.body.stroke(line(last.x, last.y, next.x, next.y), size * 0.03,
                                  bone.mix(night, 0.3));
            easel.body.fill(oval(next.x, next.y, size * 0.027, size * 0.038),
                            bone.mix(white, joint % 2 ? 0 : 0.3));
            last = next;
        }
    };
    return made;
}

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
            // A strand is a row of ovals. They lie 0.02 of the height apart but are 0.036 high, so
            // they merge into a ribbon that narrows from 7.7 to below 1.
            for (double share = 0; share < 1; share += 0.02) {
                // The sway is multiplied by share, so the foot stays in its place and the movement
                // grows towards the tip.
                const double at = x + std::sin(start + share * 5) * sway * share;
                easel.body.fill(oval(at, -tall * share, 7 * (1.1 - share), tall * 0.018),
                                shade.mix(white, 0.12 * std::sin(start + share * 5 + 1)));
            }
        }
    };
    return made;
}

Thing coral(const Entry& wish) {
    const double size = number(wish, "size", 150);
    const Colour shade = colour(wish, "leaf", 0xd87a7a);
    Thing made{size * 1.3, size * 1.1, 8, {size * 0.3, 12}, {}, {}};
    made.paint = [=](Easel& easel) {
        // Needs std::function because a lambda has no name by which to call itself. It captures
        // itself by reference, which holds since it is called only while this paint function runs.
        const std::function<void(Spot, double, double, double)> arm = [&](Spot from, double angle,
                                                                          double length,
                                                                          double thick) {
            const Spot to{from.x + std::cos(angle) * length, from.y - std::sin(angle) * length};
            easel.body.stroke(line(from.x, from.y, to.x, to.y), thick, shade.mix(night, 0.25));
            easel.body.stroke(line(from.x - thick * 0.2, from.y, to.x - thick * 0.2, to.y),
                              thick * 0.4, shade.mix(white, 0.35));
            // Tested after drawing, so the last thin pieces still show. At a size of 150 the
            // thickness goes 13.5, 9.45, 6.6, 4.6, 3.2, which makes five levels and 31 pieces for
            // each of the three arms. A larger size adds levels, and each of them doubles the
            // twigs.
            if (thick < 4) return;
            for (const double turn : {-0.5, 0.42})
                arm(to, angle + turn + easel.chance.between(-0.2, 0.2), length * 0.78, thick * 0.7);
        };
        // The angles are radians around 1.57, which is straight up.
        for (const double angle : {1.1, 1.6, 2.1}) arm({0, 0}, angle, size * 0.3, size * 0.09);
    };
    return made;
}

Thing brazier(const Entry& wish) {
    const double size = number(wish, "size", 130);
    const Colour flame = colour(wish, "flame", ember);
    // The lamp takes the colour of the flame, so a wish for another flame also changes the light
    // on the ground.
    Thing made{size * 2.2, size * 1.7, size * 0.2, {size * 0.3, 14}, {{{0, 0}, size * 2, flame}},
               {}};
    made.paint = [=](Easel& easel) {
        const auto placed = [&](const char* shape) {
            return stretched(outline(shape), 0, 0, size / 100, size / 100);
        };
        const Colour metal = 0x7a6a4a;
        easel.body.fill(placed("M-26 4 L-18 -34 L-8 -34 L-12 4 Z M26 4 L18 -34 L8 -34 L12 4 Z"),
                        metal.mix(night, 0.4));
        // The outline is scaled by the helper but its gradient is not, so 46 in the text has to
        // appear as size * 0.46 here.
        easel.body.fill(placed("M-46 -64 L46 -64 C42 -38 22 -26 0 -26 C-22 -26 -42 -38 -46 -64 Z"),
                        Paint::across(-size * 0.46, size * 0.46,
                                      {metal.mix(white, 0.4), metal, metal.mix(night, 0.6)}));
        easel.body.fill(placed("M-50 -70 L50 -70 L48 -60 L-48 -60 Z"), metal.mix(gold, 0.5));
        shine(easel, 0, -size * 0.86, size * 0.85, flame);
        easel.glow.fill(placed("M-34 -68 C-46 -96 -20 -104 -24 -128 C-8 -118 -8 -134 2 -158 C10 "
                               "-132 26 -126 24 -106 C36 -110 40 -84 32 -68 Z"),
                        Paint::down(-size * 1.5, -size * 0.68,
                                    {flame.fade(0.5), flame, flame.mix(paleGold, 0.7)}));
        // The pale heart comes last, in front of the large flame.
        easel.glow.fill(placed("M-18 -68 C-24 -86 -8 -92 -8 -108 C4 -100 16 -92 16 -68 Z"),
                        flame.mix(white, 0.75));
    };
    return made;
}

/** Sits with folded hands and has no face. */
Thing statue(const Entry& wish) {
    const double size = number(wish, "size", 300);
    const Colour rock = colour(wish, "stone", 0x8c9490);
    Thing made{size * 0.95, size * 1.06, 12, {size * 0.36, 20}, {}, {}};
    made.paint = [=](Easel& easel) {
        const auto placed = [&](const char* shape) {
            return stretched(outline(shape), 0, 0, size / 100, size / 100);
        };
        // One gradient for the whole figure, so that light falls across seat, knees, body and head
        // as on a single stone and does not start anew in each part.
        const Paint shade = Paint::across(-size * 0.4, size * 0.4,
                                          {rock.mix(white, 0.35), rock, rock.mix(night, 0.55)});
        easel.body.fill(placed("M-44 2 L-40 -12 L40 -12 L44 2 Z"), shade);
        for (int petal = -5; petal <= 5; ++petal)
            easel.body.fill(moved(placed("M-5 0 Q-6 -10 0 -14 Q6 -10 5 0 Z"), petal * size * 0.075,
                                  -size * 0.1),
                            rock.mix(petal % 2 ? white : night, 0.14));
        easel.body.fill(
            placed(
                "M-42 -22 C-40 -34 -22 -38 0 -36 C22 -38 40 -34 42 -22 C30 -16 -30 -16 -42 -22 Z"),
            shade);
        easel.body.fill(placed("M-27 -26 C-32 -52 -22 -68 -8 -70 L8 -70 C22 -68 32 -52 27 -26 Z"),
                        shade);
        easel.body.stroke(placed("M-18 -66 C-8 -50 4 -40 18 -30 M-24 -42 C-14 -30 14 -30 24 -42 "
                                 "M-34 -24 C-14 -28 14 -28 34 -24"),
                          size * 0.012, rock.mix(night, 0.5).fade(0.7));
        easel.body.fill(placed("M-11 -74 C-14 -96 14 -96 11 -74 C9 -66 -9 -66 -11 -74 Z"), shade);
        easel.body.fill(placed("M-12 -82 C-12 -98 12 -98 12 -82 C6 -88 -6 -88 -12 -82 Z M-4 -94 "
                               "C-4 -102 4 -102 4 -94 Z"),
                        rock.mix(night, 0.35));
        // Moss in fixed pixels: a larger statue gets the same number of patches at the same size,
        // spread wider.
        for (int patch = 0; patch < 14; ++patch) {
            const double x = easel.chance.between(-0.3, 0.3) * size,
                         y = -easel.chance.between(0.02, 0.66) * size;
            easel.body.fill(oval(x, y, easel.chance.between(3, 11), easel.chance.between(2, 5)),
                            Colour(0x5c7a50).fade(0.5));
        }
    };
    return made;
}

/** A flame as high as a house, in a cage of gold. */
Thing beacon(const Entry& wish) {
    const double size = number(wish, "size", 380);
    Thing made{size * 1.6, size * 1.3, size * 0.1, {size * 0.34, 26}, {{{0, 0}, size * 1.5, ember}},
               {}};
    // Burns unless the wish gives a number that is not above 0. The umbrella differs, as there the
    // mere presence of the entry lights it.
    const bool lit = number(wish, "lit", 1) > 0;
    // Lamps are part of the Thing and not of its painting, so they have to be taken out here or
    // the ground would be lit by a dead fire.
    if (!lit) made.lamps.clear();
    made.paint = [=](Easel& easel) {
        const auto placed = [&](const char* shape) {
            return stretched(outline(shape), 0, 0, size / 100, size / 100);
        };
        const Colour metal = 0xb08a48;
        const Paint shade = Paint::across(-size * 0.4, size * 0.4,
                                          {metal.mix(white, 0.35), metal, metal.mix(night, 0.6)});
        easel.body.fill(placed("M-40 4 L-34 -8 L34 -8 L40 4 Z M-30 -8 L-24 -16 L24 -16 L30 -8 Z"),
                        shade);
        if (lit) {
            shine(easel, 0, -size * 0.55, size * 0.75, ember);
            easel.glow.fill(
                placed("M-20 -20 C-34 -44 -14 -56 -16 -76 C-4 -68 -2 -84 2 -100 C8 -80 20 -72 16 "
                       "-56 C28 -50 28 -32 20 -20 Z"),
                Paint::down(-size, -size * 0.2, {ember.fade(0.7), ember, paleGold, white}));
            easel.glow.fill(placed("M-10 -20 C-16 -36 -4 -42 -4 -58 C6 -48 12 -36 10 -20 Z"),
                            white.fade(0.9));
        }
        // The bars go on the same canvas as the flame when there is one, so that, being painted
        // later, they stand in front of it.
        Canvas& cage = lit ? easel.glow : easel.body;
        // One number shapes a whole bar. For 30 it starts at 0.21 of the size from the middle, is
        // pulled towards 0.42 and closes in to 0.12 at the top, where the cap hides its end.
        for (const double bend : {-30.0, -12.0, 12.0, 30.0})
            cage.stroke(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, bend * size * 0.007, -size * 0.16);
                    cairo_curve_to(pen, bend * size * 0.014, -size * 0.4, bend * size * 0.013,
                                   -size * 0.8, bend * size * 0.004, -size * 1.04);
                },
                size * 0.016, metal.mix(night, 0.25));
        cage.fill(placed("M-26 -102 C-14 -108 -6 -114 0 -124 C6 -114 14 -108 26 -102 Z"), shade);
        for (const char* ring : {"M-29 -50 Q0 -44 29 -50", "M-27 -78 Q0 -72 27 -78"})
            cage.stroke(placed(ring), size * 0.012, metal);
    };
    return made;
}

} // namespace

// As with the plants, this table is how other files reach the functions, which are local here.
void addRelics(Things& things) {
    things["effigy"] = effigy;
    things["coffin"] = coffin;
    things["grave"] = grave;
    things["bell"] = bell;
    things["umbrella"] = umbrella;
    things["stage"] = stage;
    things["mask"] = mask;
    things["sedan"] = sedan;
    things["jar"] = jar;
    things["ribs"] = ribs;
    things["seaweed"] = seaweed;
    things["coral"] = coral;
    things["brazier"] = brazier;
    things["statue"] = statue;
    things["beacon"] = beacon;
}
