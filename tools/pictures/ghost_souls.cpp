#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <cmath>

using namespace palette;
using namespace landscape;
using namespace interiors;

// The places where ghost souls are drawn, and the offerings for them.

namespace {

constexpr Colour soulBlue = 0x8fd8ff;

/** A soul: a small flame with a face. */
void soul(Canvas& canvas, double x, double y, double size, const Colour& colour) {
    pool(canvas, x, y, size * 2.6, colour, 0.5);
    const Path flame = moved(outline("M0 -30 C14 -12 19 0 15 11 C11 20 -11 20 -15 11 C-19 0 -10 -8 "
                                     "-7 -16 C-5 -10 -2 -10 0 -30 Z"),
                             x, y, size / 20);
    canvas.fill(flame, Paint::down(y - size * 1.5, y + size,
                                   {colour.fade(0.1), colour.mix(white, 0.4).fade(0.85),
                                    white.fade(0.95)}));
    if (size < 9) return;
    for (const double side : {-0.28, 0.28})
        canvas.fill(oval(x + side * size, y + size * 0.2, size * 0.09, size * 0.14), ink);
}

/** A round pool between cliffs, from which souls rise to the moon. */
void gorge(Canvas& canvas) {
    const double shore = 560, middle = 640;
    sky(canvas, night, slate.mix(violet, 0.35), shore, 501);
    stars(canvas, 340, 470, 502);
    landscape::moon(canvas, middle, 250, 104);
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
        const double high = chance.between(0, 1), turn = high * 9 + chance.between(-0.5, 0.5);
        const double reach = 440 * (1 - high * 0.8);
        const Colour colour = number % 5 == 0 ? violet.mix(white, 0.3)
                              : number % 3    ? soulBlue
                                              : paleJade;
        soul(canvas, middle + std::cos(turn) * reach, 800 - 560 * high + std::sin(turn) * 46,
             chance.between(4, 15) * (1.1 - high * 0.6), colour);
    }
    for (const double side : {-1.0, 1.0}) {
        ornaments::lotus(canvas, middle + side * 560, 900, 2.2);
        pine(canvas, middle + side * 650, 120, -side * 300, ink, uint32_t(508 + side));
    }
    vignette(canvas, 0.75);
    grain(canvas, 0.025);
}

/** A bronze brazier in which paper money burns. */
void paperBrazier(Canvas& canvas) {
    const double x = 140;
    pool(canvas, x, 120, 138, soulBlue, 0.35);
    for (const double side : {-1.0, 1.0})
        solid(canvas, moved(outline("M-9 0 L9 0 L5 50 L-5 50 Z"), x + side * 52, 204),
              Paint::across(x - 70, x + 70, {bronze, gold, bronze}), 3);
    flames(canvas, x, 140, 130, 104, jade, 0xeafff6, 511);
    for (int sheet = 0; sheet < 4; ++sheet)
        solid(canvas,
              moved(box(-17, -11, 34, 22, 2), x - 45 + sheet * 30, 122 - sheet % 2 * 14, 1,
                    sheet * 34 - 50),
              Paint::down(100, 140, {paper, agedPaper}), 2);
    solid(canvas, moved(outline("M-88 0 L88 0 C84 58 46 82 0 84 C-46 82 -84 58 -88 0 Z"), x, 134),
          Paint::across(x - 88, x + 88, {night, bronze, paleGold.mix(bronze, 0.4), bronze, night}),
          6);
    solid(canvas, box(x - 96, 126, 192, 18, 8),
          Paint::across(x - 96, x + 96, {bronze, paleGold, gold, bronze}), 4);
    for (const double side : {-46.0, 0.0, 46.0}) ornaments::lotus(canvas, x + side, 192, 0.75);
}

/** A golden bowl full of ingots. */
void ingotBowl(Canvas& canvas) {
    const double x = 140;
    pool(canvas, x, 120, 138, ember, 0.5);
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
    canvas.stroke(disc(x, 170, 15), 3, ornaments::gilding(154, 186));
}

/** A tablet for a group of slots: a flame behind the name at its left, and mist at its foot. */
void tablet(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = plaque(3, 3, width - 6, height - 6, 10);
    Canvas stone = canvas.blank(), mask = canvas.blank();
    stone.cover(Paint::down(0, height, {slate.mix(violet, 0.3), ink.mix(violet, 0.14), ink}));
    landscape::mist(stone, height - 10, 46, violet.mix(soulBlue, 0.3).fade(0.35), 521);
    stone.fill(box(0, 0, 48, height), Paint::down(0, height, {violet.mix(night, 0.35), night}));
    soul(stone, 25, 132, 13, soulBlue);
    mask.fill(body, white);
    stone.keepInside(mask);
    canvas.draw(stone);
    canvas.stroke(body, 1.6, violet.mix(palette::mist, 0.4).fade(0.8));
}

/** Two flames that form a heart, for a soul that was made for its wearer. */
void heart(Canvas& canvas) {
    const Path shape = moved(outline("M0 12 C-16 0 -14 -12 -6 -12 C-2 -12 0 -9 0 -7 C0 -9 2 -12 6 "
                                     "-12 C14 -12 16 0 0 12 Z"),
                             16, 17);
    glow(canvas, shape, 3, black.fade(0.8));
    canvas.fill(shape, Paint::down(4, 30, {0xffb0a0, vermilion}));
    canvas.stroke(shape, 1.6, paleGold);
}

} // namespace

static const Room ghostSouls([]() -> Pictures {
    return {
        {"place/ghost_souls", 1280, 960, "background of the ghost souls", gorge},
        {"soul/paper", 280, 270, "burning paper money, for drawing souls", paperBrazier},
        {"soul/ingots", 280, 270, "ingots, for drawing souls", ingotBowl},
        {"soul/tablet", 452, 168, "ground of a group of slots", tablet},
        {"soul/heart", 32, 32, "this soul was made for its wearer", heart},
    };
});
