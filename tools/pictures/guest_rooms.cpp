/*
 * Paints four wide backgrounds: a golden screen, a shadow theatre, a guild hall and a kitchen.
 * Each painter works from back to front, wall first, then the large things, the floor and what
 * stands or hangs before it, and ends with a vignette and grain over the whole. Parts that must be
 * cut, blurred or embossed are made on blank canvases and then drawn into the picture. Places in
 * the middle part, 1280 wide, are counted from kAside, while walls, floors and rows of things
 * follow the width of the canvas. The list at the end ties the painters to their names and sizes.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/carpet.h"
#include "tools/pictures/drapery.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace palette;
using namespace interiors;

// Rooms of the living: each has a light of its own, and one large thing that can be seen above and
// beside the panels.

namespace {

/** The floor of a room, with the shadow of its back wall. */
void floorFrom(Canvas& canvas, int top, const Colour& wood, uint32_t seed) {
    boards(canvas, {0, top, canvas.width(), canvas.height()}, 58, false, wood, seed);
    // The shadow lies on the finished boards, darkest at the wall and gone after 70 pixels.
    canvas.fill(box(0, top, canvas.width(), 70),
                Paint::down(top, top + 70, {black.fade(0.75), black.fade(0)}));
}

// The hall of guests: purple silk before a golden screen.

void crane(Canvas& canvas, double x, double y, double scale, double degrees, const Colour& colour) {
    // The parts of the bird are drawn around one origin and moved by the same place, scale and
    // angle, so they stay joined. A new part has to go through the same move, as the red spot on
    // the head does.
    const auto part = [&](const char* shape) {
        return moved(outline(shape), x, y, scale, degrees);
    };
    canvas.fill(part("M0 0 C-20 -40 -70 -70 -130 -74 C-104 -62 -92 -54 -84 -44 C-104 -48 -116 -46 "
                     "-128 -40 C-100 -36 -84 -26 -70 -12 C-50 6 -24 12 0 8 Z"),
                colour);
    canvas.fill(part("M0 0 C10 -44 50 -84 108 -100 C88 -80 80 -70 76 -58 C92 -66 104 -66 116 -62 "
                     "C92 -50 80 -36 66 -18 C48 4 22 12 0 8 Z"),
                colour.mix(white, 0.15));
    // The body comes after the wings because it covers their roots, which both lie at the origin.
    canvas.fill(part("M-30 6 C-10 -8 14 -8 30 2 C48 -6 66 -6 84 -18 C98 -28 112 -26 118 -20 L140 "
                     "-14 L118 -12 C100 -10 84 8 60 14 C30 26 -6 24 -30 6 Z"),
                colour);
    canvas.fill(part("M-30 6 C-60 14 -80 12 -104 22 C-80 24 -50 26 -24 16 Z"),
                ink.mix(bronze, 0.4));
    canvas.fill(moved(disc(110, -25, 5), x, y, scale, degrees), vermilion);
}

void goldenScreen(Canvas& canvas) {
    const double width = canvas.width();
    boards(canvas, {0, 0, canvas.width(), 790}, 110, true, Colour(0x35184a).mix(night, 0.35), 301);
    constexpr int kLeaves = 6;
    // The leaves share what the two margins of 90 leave over, so the screen grows with the canvas.
    const double left = 90, wide = (width - 2 * left) / kLeaves, top = 150, foot = 800;
    for (int leaf = 0; leaf < kLeaves; ++leaf) {
        // The sign changes from leaf to leaf, so that neighbours meet in a zigzag. Leaf 0 has its
        // upper edge run from 166 down at the left to 134 at the right, and leaf 1 starts at 134
        // and ends at 166.
        const double x = left + leaf * wide, lean = leaf % 2 ? 16 : -16;
        const Path panel = [=](cairo_t* pen) {
            cairo_move_to(pen, x, top - lean);
            cairo_line_to(pen, x + wide, top + lean);
            cairo_line_to(pen, x + wide, foot + lean);
            cairo_line_to(pen, x, foot - lean);
            cairo_close_path(pen);
        };
        // Even leaves get more bronze, as if the folds took the light differently.
        const Colour foil = (leaf % 2 ? gold : gold.mix(bronze, 0.32)).mix(night, 0.34);
        canvas.fill(panel, Paint::down(top, foot,
                                       {foil.mix(paleGold, 0.35), foil, foil.mix(bronze, 0.5),
                                        bronze.mix(night, 0.3)}));
        // Squares of gold leaf
        for (double y = top; y < foot; y += 74)
            canvas.stroke(line(x, y - lean, x + wide, y + lean), 1.2, bronze.fade(0.3));
        // Three lines make four columns. The outer edges are left out because the frame is painted
        // there.
        for (int column = 1; column < 4; ++column)
            canvas.stroke(line(x + column * wide / 4, top, x + column * wide / 4, foot), 1.2,
                          bronze.fade(0.3));
        // The wide dark stroke has to come first: the thin pale one then runs along its middle as
        // a bright edge.
        canvas.stroke(panel, 9, Paint::down(top, foot, {lacquer, night}));
        canvas.stroke(panel, 2, paleGold.fade(0.7));
    }
    canvas.fill(disc(kAside + 330, 300, 120),
                Paint::around(kAside + 330, 300, 120, {moon, paleGold, paleGold.fade(0.8)}));
    crane(canvas, kAside + 175, 235, 0.95, -10, paper);
    crane(canvas, kAside + 1010, 225, 0.9, 6, paper);
    crane(canvas, kAside + 1300, 470, 0.8, -22, paper);
    crane(canvas, kAside - 70, 520, 0.8, 14, paper);
    landscape::pine(canvas, -20, 690, 420, deepJade.mix(ink, 0.4), 303);
    landscape::pine(canvas, width + 20, 650, -420, deepJade.mix(ink, 0.4), 304);
    // The leaves end between 784 and 816, so a floor from 800 covers their lowest corners and the
    // screen seems to stand behind its edge.
    floorFrom(canvas, 800, Colour(0x4a2550), 305);
    const Colour silk = violet.mix(Colour(0x5a1f86), 0.6);
    drapery::bows(canvas, -60, width + 60, 0, 178, 6, silk, 306);
    drapery::curtain(canvas, kAside - 130, 230, 560, silk, 307);
    // This mirrors the curtain at the left: 130 outside the middle part, with the sign of the
    // width turned round.
    drapery::curtain(canvas, kAside + 1280 + 130, -230, 560, silk, 308);
    for (const double x : {kAside + 120.0, kAside + 1160.0}) pool(canvas, x, 800, 420, ember, 0.3);
    // These two come last in all four rooms, so that they lie over everything and bind the layers
    // together.
    landscape::vignette(canvas, 0.6);
    grain(canvas, 0.025);
}

// The stage of the shadow play

void stage(Canvas& canvas) {
    const double width = canvas.width();
    const Colour velvet = vermilion.mix(Colour(0x8a0f24), 0.75);
    canvas.cover(Paint::down(0, 960, {night, lacquer.mix(night, 0.3), night}));
    // The lit sheet, with the shadows of hills and a palace. The bows hide its upper edge.
    const Path sheet = box(kAside + 10, 60, 1260, 700, 10);
    canvas.fill(sheet, Paint::around(kAside + 420, 420, 860,
                                     {gold.mix(paleGold, 0.4), ember.mix(bronze, 0.45),
                                      vermilion.mix(lacquer, 0.55), lacquer}));
    // The shadows are gathered on one canvas, so they can be cut to the sheet, blurred and drawn
    // at 0.8 as a whole. Overlapping shapes therefore do not darken each other.
    Canvas shadows = canvas.blank(), mask = canvas.blank();
    const Colour shade = lacquer.mix(night, 0.5);
    landscape::pagoda(shadows, kAside + 1210, 760, 560, 6, shade, 0);
    landscape::pagoda(shadows, kAside + 70, 760, 470, 5, shade, 0);
    // This pine is placed at 1290, beyond the sheet's right edge at 1270, so only what reaches
    // over the sheet is left after the cut.
    landscape::pine(shadows, kAside + 1290, 330, -360, shade, 311);
    // The hills are given in places of the whole canvas, from 224 to 1484, and are as wide as the
    // sheet, 1260. They do not follow kAside.
    shadows.fill(outline("M224 760 C420 640 560 700 760 660 C980 600 1200 700 1484 640 L1484 780 "
                         "L224 780 Z"),
                 shade);
    mask.fill(sheet, white);
    shadows.keepInside(mask);
    // Blurring after the cut softens the shadows at the sheet's rim too; the wire painted along it
    // later covers that.
    blur(shadows, 2);
    canvas.draw(shadows, 0.8);
    ornaments::wire(canvas, sheet, 9);
    floorFrom(canvas, 770, lacquer.mix(bronze, 0.5), 312);
    // Footlights
    for (double x = 40; x < width; x += 116) {
        pool(canvas, x, 800, 130, ember, 0.5);
        // The shell reaches from about 788 to 828, and its colours are spread over 784 to 828 to
        // match. Both depend on the 812 at which it is placed.
        canvas.fill(moved(outline("M-26 0 C-26 -32 26 -32 26 0 L18 16 L-18 16 Z"), x, 812),
                    Paint::down(784, 828, {paleGold, gold, bronze, night}));
    }
    drapery::curtain(canvas, kAside - 140, 290, 600, velvet, 313);
    drapery::curtain(canvas, kAside + 1280 + 140, -290, 600, velvet, 314);
    drapery::bows(canvas, -40, width + 40, 0, 214, 7, velvet, 315);
    landscape::vignette(canvas, 0.65);
    grain(canvas, 0.025);
}

// The hall of a guild: drums and banners.

void banner(Canvas& canvas, double x, double top, double wide, double tall, const Colour& colour,
            const std::string& sign, uint32_t seed) {
    // A swallowtail: the lower edge rises in the middle by 0.35 of the width.
    const Path shape = [=](cairo_t* pen) {
        cairo_move_to(pen, x - wide / 2, top);
        cairo_line_to(pen, x + wide / 2, top);
        cairo_line_to(pen, x + wide / 2, top + tall);
        cairo_line_to(pen, x, top + tall - wide * 0.35);
        cairo_line_to(pen, x - wide / 2, top + tall);
        cairo_close_path(pen);
    };
    drapery::cloth(canvas, shape, top, wide * 0.8, colour, seed);
    canvas.stroke(shape, 5, ornaments::gilding(top, top + tall));
    // The disc is placed from the lower edge, so it keeps its distance to the notch whatever the
    // length. At a width of 104 its centre lies 98.8 above the corners, its radius is 35.4 and the
    // notch rises 36.4, which leaves 27 between them. The disc's top is 134 above the corners, so
    // a banner of this width must be longer than that; the shortest here has 150.
    const double middle = top + tall - wide * 0.95;
    canvas.fill(disc(x, middle, wide * 0.34),
                Paint::around(x, middle - 8, wide * 0.38, {paper, agedPaper, agedPaper}));
    canvas.stroke(disc(x, middle, wide * 0.34), 4, gold);
    canvas.fill(lettering(sign, x, middle, wide * 0.4), colour.mix(night, 0.55));
    // The rod is painted last, over the upper edge of the cloth, and sticks out by 12 at both
    // ends.
    ornaments::wire(canvas, line(x - wide / 2 - 12, top, x + wide / 2 + 12, top), 9);
}

void drum(Canvas& canvas, double x, double y, double radius) {
    const Colour red = vermilion.mix(lacquer, 0.15);
    glow(canvas, disc(x, y + 12, radius), 22, black.fade(0.8));
    // The legs go before the body, which hides their upper ends. The sign of side turns both the
    // offset and the angle, so they spread outwards.
    for (const double side : {-1.0, 1.0})
        solid(canvas,
              moved(outline("M-12 0 L12 0 L34 190 L6 190 Z"), x + side * radius * 0.6, y + 60, 1,
                    side * -8),
              Paint::down(y + 60, y + 250, {lacquer.mix(vermilion, 0.3), lacquer}), 6);
    Canvas body = canvas.blank();
    body.fill(disc(x, y, radius), Paint::down(y - radius, y + radius, {red, red.mix(night, 0.5)}));
    emboss(body, radius * 0.14, 1);
    canvas.draw(body);
    const double skin = radius * 0.8;
    // The light is set off to the upper left, as it is on the nails.
    canvas.fill(disc(x, y, skin), Paint::around(x - skin * 0.2, y - skin * 0.3, skin * 1.3,
                                                {paper, agedPaper, agedPaper.mix(bronze, 0.55)}));
    for (int nail = 0; nail < 36; ++nail) {
        // Steps of 10 degrees bring 36 nails once around. At 0.9 of the radius they sit in the
        // middle of the rim, which the skin leaves free from 0.8 to 1.
        const double turn = nail * 3.14159265 / 18, away = radius * 0.9;
        canvas.fill(disc(x + away * std::cos(turn), y + away * std::sin(turn), radius * 0.045),
                    Paint::around(x + away * std::cos(turn) - 2, y + away * std::sin(turn) - 2,
                                  radius * 0.05, {white, gold, bronze}));
    }
    canvas.stroke(disc(x, y, skin * 0.72), 5, red.fade(0.7));
    ornaments::lotus(canvas, x, y + skin * 0.3, skin / 28);
}

void guildHall(Canvas& canvas) {
    const double width = canvas.width();
    const Colour wall = deepJade.mix(slate, 0.3);
    boards(canvas, {0, 0, canvas.width(), 780}, 88, true, wall.mix(night, 0.3), 321);
    // A round window with the moon behind it
    const double middle = width / 2;
    canvas.fill(disc(middle, 420, 330), Paint::around(middle, 300, 430, {mist, dusk, slate, ink}));
    // The hills and the mist are wider than the window, so they are painted apart and cut to it.
    // The glass, the mask and the wire use the same circle and must change together.
    Canvas view = canvas.blank(), mask = canvas.blank();
    landscape::mountains(view, {720, 330, 210, ink, dusk, middle, 324, 0.2});
    landscape::mist(view, 640, 80, mist.fade(0.5), 325);
    mask.fill(disc(middle, 420, 330), white);
    view.keepInside(mask);
    canvas.draw(view);
    ornaments::wire(canvas, disc(middle, 420, 330), 16);
    floorFrom(canvas, 780, bronze.mix(deepJade, 0.35), 322);
    carpet::runner(canvas, middle, {782, 212}, {960, 356}, jade.mix(deepJade, 0.7));
    // Beams
    for (const double y : {0.0, 112.0}) {
        // The lower beam covers 112 to 158, and the banners' rods at 136 lie on it.
        canvas.fill(box(0, y, width, 46),
                    Paint::down(y, y + 46, {bronze.mix(ember, 0.2), bronze, lacquer, night}));
        canvas.fill(box(0, y + 5, width, 3), gold.fade(0.6));
    }
    // The place counts from kAside, tall is the length of the cloth.
    struct Guild {
        double x;
        Colour colour;
        const char* sign;
        double tall;
    };
    // The rows mirror each other around 640: the first and last places add up to 1280, as do 202
    // and 1078, and such pairs have the same length. Move or lengthen both of a pair.
    const Guild guilds[] = {
        {-150, violet.mix(ink, 0.3), "渡", 330},
        {-20, azure.mix(ink, 0.35), "半", 250},
        {202, vermilion, "夜", 150}, // these four hang between the title and the corner buttons
        {325, jade, "听", 150},
        {955, gold.mix(bronze, 0.3), "掌", 150},
        {1078, azure.mix(ink, 0.2), "千", 150},
        {1300, vermilion, "松", 250},
        {1430, jade.mix(ink, 0.2), "青", 330},
    };
    // The number is raised before use, so the banners get 324 to 331. One put in between shifts
    // the numbers of those after it.
    uint32_t seed = 323;
    for (const Guild& each : guilds)
        banner(canvas, kAside + each.x, 136, 104, each.tall, each.colour, each.sign, ++seed);
    // Seen on long phones only: elsewhere the cards reach to the edge.
    for (const double x : {kAside - 132.0, kAside + 1412.0}) {
        pool(canvas, x, 600, 420, ember, 0.35);
        drum(canvas, x, 610, 128);
    }
    landscape::vignette(canvas, 0.6);
    grain(canvas, 0.025);
}

// The kitchen: a wall of bricks in the light of the hearth.

/** Things that hang from the pole above the hearth. */
void hanging(Canvas& canvas, double x, double top, int kind) {
    // Gives -6, 0 or 6. The string moves by 0.3 of that, at most 1.8 pixels at its lower end, just
    // enough to keep a row of them from looking ruled.
    const double swing = 6.0 * (kind % 3 - 1);
    canvas.stroke(line(x, top, x + swing * 0.3, top + 40), 3, bronze.mix(agedPaper, 0.4));
    // The string stays on the main canvas, so the relief is given to the thing alone.
    Canvas thing = canvas.blank();
    const double y = top + 40;
    if (kind == 0) { // peppers
        for (int row = 0; row < 7; ++row)
            for (const double side : {-1.0, 0.0, 1.0})
                thing.fill(moved(outline("M0 0 C8 2 10 20 0 40 C-6 22 -8 4 0 0 Z"), x + side * 9,
                                 y + row * 12, 1, side * -28),
                           row % 2 ? vermilion : vermilion.mix(ember, 0.35));
    } else if (kind == 1) { // garlic
        for (int bulb = 0; bulb < 5; ++bulb)
            thing.fill(moved(outline("M0 -16 C4 -8 20 -4 18 10 C14 20 -14 20 -18 10 C-20 -4 -4 -8 "
                                     "0 -16 Z"),
                             x + (bulb % 2 ? 9 : -9), y + 14 + bulb * 21),
                       bulb % 2 ? paper : agedPaper);
    } else if (kind == 2) { // sausages
        for (const double side : {-1.0, 1.0})
            thing.stroke(moved(outline("M0 0 C10 30 8 70 0 96"), x + side * 9, y, 1, side * -5), 15,
                         vermilion.mix(lacquer, 0.55));
    } else if (kind == 3) { // a ladle
        // The handle starts 10 above the string's end, so that the two overlap.
        thing.stroke(line(x, y - 10, x, y + 78), 7, bronze.mix(gold, 0.4));
        thing.fill(moved(outline("M-30 0 L30 0 C28 34 -28 34 -30 0 Z"), x, y + 74), ash);
    } else { // a fish
        // Reached by 4 and by whatever is not 0 to 3.
        thing.fill(moved(outline("M0 0 C22 16 24 54 4 84 L18 108 L-18 108 L-4 84 C-24 54 -22 16 0 "
                                 "0 Z"),
                         x, y),
                   dusk.mix(agedPaper, 0.35));
        thing.fill(disc(x - 6, y + 20, 3.5), night);
    }
    emboss(thing, 5, 1);
    canvas.draw(thing);
}

/** The stones around a round arch whose middle is (x, y), and around what is open below it. */
void archStones(Canvas& canvas, double x, double y, double half, double foot) {
    constexpr double kWide = 34, kHigh = 46;
    constexpr int kRound = 15;
    Canvas stones = canvas.blank();
    // The tone comes from the stone's number, so a stone looks the same at each run. The arch uses
    // 0 to 14, the left side counts from 20 and the right from 40, which keeps them apart while a
    // side has fewer than 20 stones.
    const auto stone = [&](const Path& shape, int number) {
        const double tone = speckle(number, 7, 332);
        stones.fill(shape, agedPaper.mix(bronze, 0.5 + 0.3 * tone).mix(ash, 0.25 * (1 - tone)));
    };
    for (int number = 0; number < kRound; ++number) {
        constexpr double kStep = std::numbers::pi / kRound, kJoint = 0.008;
        // Angles grow clockwise here because y points down: from pi at the left, over the top, to
        // the right. Each stone has 12 degrees less a joint at both ends, so neighbours are 0.016
        // apart, about 3 pixels, like the gaps between the straight stones.
        const double from = std::numbers::pi + number * kStep + kJoint,
                     to = from + kStep - 2 * kJoint;
        stone(
            [=](cairo_t* pen) {
                cairo_arc(pen, x, y, half + kWide, from, to);
                // Going back along the inner arc closes the wedge. It reaches 2 pixels into the
                // opening, where the dark filling later covers it.
                cairo_arc_negative(pen, x, y, half - 2, to, from);
                cairo_close_path(pen);
            },
            number);
    }
    // The last stone may pass the foot: from 460 to 800 there are eight on a side, and the eighth
    // ends at 826.5. The floor is painted afterwards and hides the rest.
    for (int number = 0; y + number * kHigh < foot; ++number) {
        // Even stones are 50 wide and odd ones 34, so the sides are toothed into the wall.
        const double top = y + number * kHigh + 1.5, wide = kWide + (number % 2 ? 0 : 16);
        stone(box(x - half - wide, top, wide + 2, kHigh - 3, 2), number + 20);
        stone(box(x + half - 2, top, wide + 2, kHigh - 3, 2), number + 40);
    }
    grain(stones, 0.08, 334);
    emboss(stones, 4, 0.7);
    canvas.draw(stones);
}

void hearth(Canvas& canvas) {
    const double width = canvas.width();
    bricks(canvas, {0, 0, canvas.width(), 800}, bronze.mix(vermilion, 0.25).mix(agedPaper, 0.12),
           331);
    // A round arch for the stove
    const double x = kAside + 1051, y = 520, half = 176;
    pool(canvas, x, y - 60, 900, ember, 0.75);
    pool(canvas, kAside + 40, 640, 520, vermilion, 0.45);
    const Path arch = [=](cairo_t* pen) {
        cairo_move_to(pen, x - half, 800);
        cairo_line_to(pen, x - half, y - 60);
        // The end angle is smaller than the start, so cairo adds a full turn and the arc goes over
        // the top. It also joins the arc to the line before it.
        cairo_arc(pen, x, y - 60, half, 3.14159265, 0);
        cairo_line_to(pen, x + half, 800);
        cairo_close_path(pen);
    };
    // Half of the stroke, 38, falls outside the outline, a little more than the 34 of the arch
    // stones. The inner half vanishes under the filling, which therefore has to follow.
    canvas.stroke(arch, 76, night.mix(bronze, 0.2)); // the mortar between its stones
    archStones(canvas, x, y - 60, half, 800);
    canvas.fill(arch, Paint::down(y - 240, 800, {night, night, lacquer.mix(night, 0.5), lacquer}));
    pool(canvas, x, 800, 250, ember, 0.6); // the stove hides its fires
    floorFrom(canvas, 800, timber.mix(ember, 0.12), 333);
    pool(canvas, x, 850, 520, ember, 0.45);
    // A pole with supplies, and jars at the left
    canvas.fill(box(0, 124, width, 20),
                Paint::down(124, 144, {gold.mix(bronze, 0.5), bronze, night}));
    Canvas supplies = canvas.blank();
    int kind = 0;
    // Nothing hangs within 190 of the middle. The kind counts on over this gap, and times 3 plus
    // 1, modulo 5, it gives garlic, fish, sausages, peppers, ladle: all five come before one
    // returns. The strings start at 138, on the pole, which ends at 144.
    for (double place = 24; place < width; place += 74, ++kind)
        if (std::abs(place - width / 2) > 190) hanging(supplies, place, 138, (kind * 3 + 1) % 5);
    // The first entry names the pair, so the others can be plain braces. The size scales the jar,
    // its colours and its label alike: the sign sits at 72 times the size, the middle of the red
    // square from 48 to 96.
    for (const auto& [jar, size] : {std::pair{-110.0, 1.3}, {-6.0, 1.0}, {54.0, 0.75}}) {
        const double at = kAside + jar;
        solid(supplies,
              moved(outline("M-40 -150 L40 -150 L36 -128 C84 -104 78 -20 48 0 L-48 0 C-78 -20 -84 "
                            "-104 -36 -128 Z"),
                    at, 826, size),
              Paint::across(at - 70 * size, at + 70 * size,
                            {lacquer, bronze.mix(ember, 0.25), bronze, lacquer}),
              12);
        supplies.fill(moved(box(-24, -96, 48, 48), at, 826, size), vermilion);
        supplies.fill(lettering("酒", at, 826 - 72 * size, 34 * size), paleGold);
    }
    // Works on the supplies and jars together, before they join the picture, so the wall stays as
    // it is.
    brushwork(supplies);
    canvas.draw(supplies);
    for (const double from : {kAside + 900.0, kAside + 1240.0, kAside + 30.0})
        drapery::smoke(canvas, from, 640, 60, 190, paper.fade(0.5), uint32_t(from));
    landscape::vignette(canvas, 0.6);
    grain(canvas, 0.025);
}

} // namespace

// The painters put floors and other things at fixed heights made for 960, so that height cannot be
// changed here alone.
static const Room guestRooms([]() -> Pictures {
    return {
        {"place/silk", kWidest, 960, "place of important guests", goldenScreen},
        {"place/stage", kWidest, 960, "place of the shadow play", stage},
        {"place/banners", kWidest, 960, "place of the guilds", guildHall},
        {"place/hearth", kWidest, 960, "place of cooks", hearth},
    };
});
