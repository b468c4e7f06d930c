/*
 * Paints the gorge, the offerings and the ponds for ghost souls, and the spirits of three groups.
 * The spirit of a group is painted by one function, which mark() shrinks and bearer() sets on the
 * head of a larger ghost, so a change there shows in all three kinds of pictures. Things that need
 * relief, brushwork or trimming are mostly made on a blank canvas first and then drawn onto the
 * picture. Group numbers serve as indices and in sums, so their order counts. A static Room
 * registers the list, and the painters run later.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/spirits.h"
#include "tools/pictures/symbols.h"

#include <cmath>

using namespace palette;
using namespace landscape;
using namespace interiors;

// The places where ghost souls are drawn, and the offerings for them.

namespace {

constexpr Colour soulBlue = 0x8fd8ff, leafGreen = 0x7ec86a;

/** A soul: a small flame with a face. */
void soul(Canvas& canvas, double x, double y, double size, const Colour& colour) {
    // The flame reaches from -30 to about 18 around its place, so scaled by size / 20 its tip lies
    // 1.5 sizes above y. That is where the gradient begins, which keeps the tip nearly clear.
    pool(canvas, x, y, size * 2.6, colour, 0.5);
    const Path flame = moved(outline("M0 -30 C14 -12 19 0 15 11 C11 20 -11 20 -15 11 C-19 0 -10 -8 "
                                     "-7 -16 C-5 -10 -2 -10 0 -30 Z"),
                             x, y, size / 20);
    canvas.fill(flame, Paint::down(y - size * 1.5, y + size,
                                   {colour.fade(0.1), colour.mix(white, 0.4).fade(0.85),
                                    white.fade(0.95)}));
    // Small souls get no eyes: at size 9 one would be just 0.81 in half its width.
    if (size < 9) return;
    for (const double side : {-0.28, 0.28})
        canvas.fill(oval(x + side * size, y + size * 0.2, size * 0.09, size * 0.14), ink);
}

/** A round pool between cliffs, from which souls rise to the moon. */
void gorge(Canvas& canvas) {
    const double shore = 560, middle = canvas.width() / 2.0;
    sky(canvas, night, slate.mix(violet, 0.35), shore, 501);
    stars(canvas, 340, 470, 502);
    landscape::moon(canvas, middle, 318, 88); // wholly below the title
    mountains(canvas, {shore + 20, 420, 230, ink.mix(violet, 0.18), slate.mix(violet, 0.3), middle,
                       503, 1.0});
    landscape::mist(canvas, 500, 90, dusk.mix(violet, 0.3).fade(0.7), 504);
    water(canvas, shore, ink.mix(violet, 0.2), 505);
    shimmer(canvas, middle, shore, 190, 506);
    // The ring of stones in the water
    for (const double ring : {1.0, 0.72, 0.44}) {
        canvas.stroke(oval(middle, 780, 470 * ring, 120 * ring), 5 * ring, soulBlue.fade(0.22));
        canvas.stroke(oval(middle, 780, 470 * ring, 120 * ring), 1.5, soulBlue.fade(0.6));
    }
    Chance chance(507);
    for (int number = 0; number < 64; ++number) {
        // The souls form a spiral that narrows as it climbs. At the bottom, high 0, they circle
        // 440 wide around y 800; at the top, high 1, they are 88 wide around y 240. The 9 radians
        // make almost one and a half turns, and the random half radian loosens the line.
        const double high = chance.between(0, 1), turn = high * 9 + chance.between(-0.5, 0.5);
        const double reach = 440 * (1 - high * 0.8);
        // The fifth ones are tested first: 15 becomes violet although 3 divides it, 9 becomes jade
        // and 7 blue.
        const Colour colour = number % 5 == 0 ? violet.mix(white, 0.3)
                              : number % 3    ? soulBlue
                                              : paleJade;
        // Souls shrink on their way up, from at most 16.5 at the bottom to at most 7.5 at the top,
        // where they therefore have no faces.
        soul(canvas, middle + std::cos(turn) * reach, 800 - 560 * high + std::sin(turn) * 46,
             chance.between(4, 15) * (1.1 - high * 0.6), colour);
    }
    for (const double side : {-1.0, 1.0}) {
        ornaments::lotus(canvas, middle + side * 560, 900, 2.2);
        // The pines start 10 units outside the picture, at -10 and 1718. The sign turns their
        // width of 514 towards the middle.
        pine(canvas, middle + side * (middle + 10), 120, -side * (kAside + 300), ink,
             uint32_t(508 + side));
    }
    vignette(canvas, 0.75);
    grain(canvas, 0.025);
}

/** A bronze brazier in which paper money burns. */
void paperBrazier(Canvas& canvas) {
    const double x = 140;
    pool(canvas, x, 120, 138, soulBlue, 0.35);
    flames(canvas, x, 140, 130, 104, jade, 0xeafff6, 511);
    // The bowl has a canvas of its own, so that brushwork() leaves the light and the flames behind
    // it alone. On it the legs come first, then the paper, then the vessel and its rim, which hide
    // the upper ends of the legs and the lower edges of some sheets.
    Canvas bowl = canvas.blank();
    for (const double side : {-1.0, 1.0})
        solid(bowl, moved(outline("M-9 0 L9 0 L5 50 L-5 50 Z"), x + side * 52, 204),
              Paint::across(x - 70, x + 70, {bronze, gold, bronze}), 3);
    for (int sheet = 0; sheet < 4; ++sheet)
        solid(bowl,
              moved(box(-17, -11, 34, 22, 2), x - 45 + sheet * 30, 122 - sheet % 2 * 14, 1,
                    sheet * 34 - 50),
              Paint::down(100, 140, {paper, agedPaper}), 2);
    solid(bowl, moved(outline("M-88 0 L88 0 C84 58 46 82 0 84 C-46 82 -84 58 -88 0 Z"), x, 134),
          Paint::across(x - 88, x + 88, {night, bronze, paleGold.mix(bronze, 0.4), bronze, night}),
          6);
    solid(bowl, box(x - 96, 126, 192, 18, 8),
          Paint::across(x - 96, x + 96, {bronze, paleGold, gold, bronze}), 4);
    for (const double side : {-46.0, 0.0, 46.0}) ornaments::lotus(bowl, x + side, 192, 0.75);
    brushwork(bowl);
    canvas.draw(bowl);
}

/** A golden bowl full of ingots. */
void ingotBowl(Canvas& canvas) {
    const double x = 140;
    pool(canvas, x, 120, 138, ember, 0.5);
    // Three ingots, two and one, listed from the bottom of the pile to its top, so that the upper
    // ones cover the lower. The bowl comes after them and hides the bottom row in part.
    constexpr double kPlaces[][2] = {{-50, 112}, {0, 108}, {50, 112}, {-26, 92}, {26, 92}, {0, 70}};
    for (const auto& [left, top] : kPlaces) ornaments::ingot(canvas, x + left, top + 8, 1.15);
    solid(canvas,
          moved(outline("M-92 0 L92 0 C86 60 50 78 22 82 L34 110 L-34 110 L-22 82 C-50 78 "
                        "-86 60 -92 0 Z"),
                x, 130),
          Paint::across(x - 92, x + 92,
                        {bronze, gold, white.mix(paleGold, 0.7), gold, bronze.mix(night, 0.3)}),
          7);
    solid(canvas, box(x - 98, 122, 196, 16, 8),
          Paint::across(x - 98, x + 98, {gold, white.mix(paleGold, 0.6), gold, bronze}), 4);
    canvas.fill(disc(x, 170, 15), Paint::around(x - 4, 165, 18, {0xffb0a0, vermilion, 0x6d1410}));
    // The gilding runs from 154 to 186, about the height of the ring with its stroke.
    canvas.stroke(disc(x, 170, 15), 3, ornaments::gilding(154, 186));
    brushwork(canvas);
}

/** A tablet for a group of slots: each slot floats on a lily pad, like the souls of the altar. */
void tablet(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), shore = 96;
    const Path body = plaque(5, 5, width - 10, height - 10, 10); // within the green frame
    // The pond is painted without regard to the rounded plaque, and the mask then cuts it to that
    // shape. Trimming the blank canvas instead of the picture leaves what is already on the
    // picture untouched.
    Canvas pond = canvas.blank(), mask = canvas.blank();
    sky(pond, night.mix(violet, 0.2), slate.mix(violet, 0.5), shore, 521);
    mountains(pond,
              {shore + 4, 44, 50, ink.mix(violet, 0.25), slate.mix(violet, 0.45), 86, 522, 0.9});
    water(pond, shore, ink.mix(violet, 0.3), 523);
    // The slots are 78 apart and their pads 39 to each side, so the pads meet at 86 and 164. The
    // lotuses sit at those two points and hide the joint; they have to move along with the slots.
    for (const double slot : {47.0, 125.0, 203.0}) {
        shine(pond, slot, 108, 52, soulBlue, 0.35);
        pond.stroke(oval(slot, 112, 47, 13), 1.2, soulBlue.fade(0.45));
        pond.fill(
            oval(slot, 108, 39, 9),
            Paint::across(slot - 39, slot + 39, {deepJade, jade.mix(deepJade, 0.3), deepJade}));
    }
    for (const double gap : {86.0, 164.0}) ornaments::lotus(pond, gap, 114, 0.34);
    fireflies(pond, 7, 116, height - 12, 524);
    pond.fill(box(0, 0, width, 64),
              Paint::down(0, 64, {violet.mix(night, 0.4), violet.mix(night, 0.4).fade(0)}));
    pond.fill(box(0, 116, width, height - 116),
              Paint::down(116, height, {night.fade(0), night.fade(0.55)}));
    mask.fill(body, white);
    // This has to happen before the pond is drawn. The border follows on the picture itself, since
    // the mask would cut off its outer half.
    pond.keepInside(mask);
    canvas.draw(pond);
    // Both palette and landscape have a mist, and this file uses both namespaces, so the name has
    // to be qualified wherever it occurs.
    canvas.stroke(body, 1.6, violet.mix(palette::mist, 0.4).fade(0.8));
}

/** A pool at night, where the souls of a group sit on three lily pads. */
void altar(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2, shore = 232;
    sky(canvas, night.mix(violet, 0.16), slate.mix(violet, 0.6), shore, 531);
    stars(canvas, 70, 190, 532);
    mountains(canvas,
              {shore + 8, 104, 110, ink.mix(violet, 0.25), slate.mix(violet, 0.45), 346, 533, 0.9});
    landscape::mist(canvas, shore - 12, 44, dusk.mix(violet, 0.4).fade(0.8), 534);
    water(canvas, shore, ink.mix(violet, 0.3), 535);
    // Two lights, a violet one in the air and a blue one just below the shore at 232, both lie
    // below the rings and pads that follow.
    pool(canvas, middle, 160, 190, violet.mix(soulBlue, 0.4), 0.5);
    pool(canvas, middle, 262, 210, soulBlue, 0.35);
    for (const double ring : {1.0, 0.66, 0.34})
        canvas.stroke(oval(middle, 250, 190 * ring, 30 * ring), 1.6, soulBlue.fade(0.6));
    for (const double side : {-1.0, 0.0, 1.0}) {
        // On a picture of 426 the pads lie at 79, 213 and 347. Each reaches 58 to both sides,
        // which leaves gaps around middle - 67 and middle + 67, where the lotuses go.
        const double x = middle + side * 134;
        pool(canvas, x, 350, 84, soulBlue, 0.5);
        // A fresh canvas for each pad confines the relief to the pad and its veins; on the picture
        // itself emboss() would meet the whole pond.
        Canvas pad = canvas.blank();
        pad.fill(oval(x, 366, 58, 15),
                 Paint::across(x - 58, x + 58, {jade.mix(leafGreen, 0.4), deepJade, jade}));
        for (const double vein : {-40.0, -18.0, 18.0, 40.0})
            pad.stroke(line(x, 366, x + vein, 366 + 10), 1.2, paleJade.fade(0.4));
        emboss(pad, 3, 0.8);
        canvas.draw(pad);
    }
    for (const double side : {-1.0, 1.0}) ornaments::lotus(canvas, middle + side * 67, 378, 0.9);
    fireflies(canvas, 18, 60, 420, 537);
    canvas.fill(
        box(0, 380, width, canvas.height() - 380),
        Paint::down(380, canvas.height(), {night.fade(0), night.fade(0.7), night.fade(0.8)}));
    canvas.fill(box(0, 0, width, 70), Paint::down(0, 70, {night.fade(0.75), night.fade(0)}));
    grain(canvas, 0.025);
    // The frame comes last, over the shades that darken the top and bottom edges.
    ornaments::frame(canvas);
}

// The values 0 to 2 pick the colour in kFires and enter the sum in bearer(). A new group needs a
// colour at the same position and another divisor there.
enum Group { kStrength, kAgility, kGrowth };
constexpr Colour kFires[] = {0xff9d5c, 0x7cc8ff, 0x8af0a8};

/** The spirit of a group: one with a smith's headband, one with good boots, and one that grows. */
void spirit(Canvas& canvas, Group group) {
    // The height is fixed and just the middle depends on the canvas. That lets bearer() use the
    // same function on its wider picture, where the flame comes to stand above the head that
    // begins at 176.
    const double x = canvas.width() / 2.0, y = 124;
    // The thing is painted on a small square canvas and then placed by its upper left corner. A
    // symbol that brings no colour of its own is painted in gold.
    const auto wear = [&](const Symbol& gear, int size, double left, double top) {
        Canvas thing(size, size);
        paintSymbol(thing, gear, gear.colour.value_or(gold));
        canvas.draw(thing, 1, left, top);
    };
    const Symbol& boot = symbolNamed(equipmentSigns(), "boots");
    // Kept as a static, so the shape is built once, the first time a spirit is painted.
    static const Symbol sprout = {
        "sprout",
        {{Stuff::leaf, "M48 96 C50 76 46 66 48 44", 7},
         {Stuff::leaf, "M48 50 C24 52 10 38 8 14 C34 14 48 28 48 50 Z", 0, true}}};
    // Boots and sprout go below the fire, which covers their inner ends and so seems to wear them.
    // The headband has to lie on the fire and therefore comes after it.
    if (group == kAgility) {
        wear(boot, 52, x - 40, y + 33);
        wear(boot, 52, x - 2, y + 33);
    }
    if (group == kGrowth) wear(sprout, 64, x - 32, 0);
    spirits::fire(canvas, x, y, kFires[group], group == kGrowth ? 0.92 : 1);
    if (group != kStrength) return;
    const Path band = moved(outline("M-46 -16 Q0 0 42 -18 L45 -3 Q0 15 -49 0 Z M43 -16 L70 -30 L66 "
                                    "-12 Z M43 -10 L72 2 L60 12 Z"),
                            x, y - 9);
    solid(canvas, band, Paint::across(x - 48, x + 60, {0xf07a55, vermilion, 0x9c2a1e}), 3);
}

/** The spirit as a mark beside a name. The game would shrink the large picture roughly. */
void mark(Canvas& canvas, Group group) {
    // The spirit has fixed measures, so it is painted at the size of its own picture and then
    // scaled. For a mark of 68 by 79 the scale is 68 / 190, about 0.36, and the height of 220
    // comes to 78.7.
    Canvas large(190, 220);
    spirit(large, group);
    const double scale = double(canvas.width()) / large.width();
    // The scale has to be set before the source, because cairo ties a source to the coordinates in
    // force when it is set. The filter belongs to that source, so it can be chosen only after it.
    cairo_scale(canvas.pen(), scale, scale);
    cairo_set_source_surface(canvas.pen(), cairo_get_target(large.pen()), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(canvas.pen()), CAIRO_FILTER_BEST);
    cairo_paint(canvas.pen());
}

/** The ghost that carries the spirits of all groups. That of the chosen group stands on its head,
 *  and the other two burn in its hands. */
void bearer(Canvas& canvas, Group chosen) {
    const double x = canvas.width() / 2.0;
    constexpr Colour sheet = 0xdce6ff;
    pool(canvas, x, 240, 170, soulBlue, 0.4);
    // The ghost is a single outline around x 0, lit and brushed before the face is added, so the
    // eyes and cheeks keep clean edges.
    Canvas body = canvas.blank();
    body.fill(
        moved(outline("M0 0 C38 0 54 28 56 54 C78 56 98 48 108 34 C120 24 136 38 126 56 C112 82 "
                      "84 96 60 100 C62 118 68 134 62 146 C52 154 46 138 36 146 C24 156 14 138 0 "
                      "146 C-14 138 -24 156 -36 146 C-46 138 -52 154 -62 146 C-68 134 -62 118 "
                      "-60 100 C-84 96 -112 82 -126 56 C-136 38 -120 24 -108 34 C-98 48 -78 56 "
                      "-56 54 C-54 28 -38 0 0 0 Z"),
              x, 176),
        Paint::down(176, 326, {white, sheet, sheet.mix(violet, 0.55)}));
    spirits::drawLit(canvas, body, 5);
    brushwork(canvas);
    for (const double side : {-1.0, 1.0}) {
        canvas.fill(oval(x + side * 17, 228, 6, 9), night);
        // The glint sits 2 units to the right in both eyes instead of being mirrored, as the light
        // comes from one side.
        canvas.fill(disc(x + side * 17 + 2, 224, 2.4), white);
        canvas.fill(oval(x + side * 31, 242, 7, 4), vermilion.fade(0.4));
        // The two groups that follow the chosen one, counted in a circle. For agility (1) the left
        // hand gets growth, 2 % 3 = 2, and the right hand strength, 3 % 3 = 0. So no group appears
        // twice.
        const int other = (chosen + (side < 0 ? 1 : 2)) % 3;
        spirits::fire(canvas, x + side * 116, 182, kFires[other], 0.5);
    }
    canvas.stroke(moved(outline("M-8 0 Q0 9 8 0"), x, 244), 3, night);
    // Painted last, so that the flame and what it wears lie over the head.
    spirit(canvas, chosen);
}

/** Two flames that form a heart, for a soul that was made for its wearer. */
void heart(Canvas& canvas) {
    // The heart is drawn around 0, 0 and moved to the middle of the 32 units, where it spans about
    // y 5 to 29. The dark glow below it sets it off from whatever picture it is laid on.
    const Path shape = moved(outline("M0 12 C-16 0 -14 -12 -6 -12 C-2 -12 0 -9 0 -7 C0 -9 2 -12 6 "
                                     "-12 C14 -12 16 0 0 12 Z"),
                             16, 17);
    glow(canvas, shape, 3, black.fade(0.8));
    canvas.fill(shape, Paint::down(4, 30, {0xffb0a0, vermilion}));
    canvas.stroke(shape, 1.6, paleGold);
}

} // namespace

// The numbers in the file names are those of Group plus one: kStrength is 0 and becomes spirit1,
// mark1 and bearer1. The light of the brazier has a radius of 138 around y 120 and so would pass
// the upper edge; shining() makes it end inside, with 0.12 * 270 = 32.4 as its measure.
static const Room ghostSouls([]() -> Pictures {
    return {
        {"place/ghost_souls", kWidest, 960, "background of the ghost souls", gorge},
        {"soul/paper", 280, 270, "burning paper money, for drawing souls", shining(paperBrazier)},
        {"soul/ingots", 280, 270, "ingots, for drawing souls", ingotBowl},
        {"soul/tablet", 250, 168, "ground of a group of slots", tablet},
        {"soul/altar", 426, 548, "pool for the souls of a group", altar},
        {"soul/spirit1", 190, 220, "spirit of strength",
         [](Canvas& canvas) { spirit(canvas, kStrength); }},
        {"soul/spirit2", 190, 220, "spirit of agility",
         [](Canvas& canvas) { spirit(canvas, kAgility); }},
        {"soul/spirit3", 190, 220, "spirit of growth",
         [](Canvas& canvas) { spirit(canvas, kGrowth); }},
        {"soul/mark1", 68, 79, "mark of strength", [](Canvas& canvas) { mark(canvas, kStrength); }},
        {"soul/mark2", 68, 79, "mark of agility", [](Canvas& canvas) { mark(canvas, kAgility); }},
        {"soul/mark3", 68, 79, "mark of growth", [](Canvas& canvas) { mark(canvas, kGrowth); }},
        {"soul/bearer1", 440, 332, "ghost with the spirit of strength on its head",
         [](Canvas& canvas) { bearer(canvas, kStrength); }},
        {"soul/bearer2", 440, 332, "the same with the spirit of agility",
         [](Canvas& canvas) { bearer(canvas, kAgility); }},
        {"soul/bearer3", 440, 332, "the same with the spirit of growth",
         [](Canvas& canvas) { bearer(canvas, kGrowth); }},
        {"soul/heart", 32, 32, "this soul was made for its wearer", heart},
    };
});
