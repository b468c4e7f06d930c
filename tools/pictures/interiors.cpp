/*
 * Paints the surfaces, solid things and lights that scenes are put together from. Boards, bricks
 * and paving work out the colour of each pixel from its position, noise and a seed, and overwrite
 * what was there, so they belong beneath everything else. The other functions layer shapes over
 * the canvas, and the soft round light also serves the stars and the flames.
 */
#include "tools/pictures/interiors.h"

#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"

#include <algorithm>
#include <cmath>

using namespace palette;

namespace interiors {

// With a width of 40, a pixel at 95 across lies on board 2 at place 0.375, 15 from the nearest
// edge. The floor keeps this right for negative positions as well, where a plain cast would round
// towards zero.
void boards(Canvas& canvas, const Canvas::Area& area, double width, bool upright,
            const Colour& wood, uint32_t seed) {
    canvas.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
        const double along = upright ? y : x, across = upright ? x : y;
        const int board = static_cast<int>(std::floor(across / width));
        const double place = across / width - board;
        // Moves every board to its own stretch of the noise, so the grain does not run on from one
        // board to the next.
        const auto shift = 500 * speckle(board, 1, seed);
        const double sway = 9 * noise(float(along * 0.006 + shift), 0, seed);
        // The noise is stretched: 0.006 along against 0.22 across turns its spots into long
        // streaks, and sway bends them.
        const double grain = cloudNoise(float(along * 0.006 + shift), float((across + sway) * 0.22),
                                        seed + uint32_t(board), 4);
        const double tone = 0.22 * (speckle(board, 2, seed) - 0.5) + 0.9 * (grain - 0.5);
        const double edge = std::min(place, 1 - place) * width;
        Colour colour = tone > 0 ? wood.mix(agedPaper, tone * 0.5) : wood.mix(night, -tone * 1.6);
        // The seam fades out over 3 pixels: 0.75 of night at the very edge, half of that at 1.5.
        // The next line adds a lit strip on one side only, which makes the board look raised.
        if (edge < 3) colour = colour.mix(night, 0.75 * (1 - edge / 3));
        if (place * width > 3 && place * width < 5) colour = colour.mix(agedPaper, 0.1);
        pixel = toPixel(colour);
    });
}

void pillar(Canvas& canvas, double x, double width, const Colour& colour) {
    const double left = x - width / 2, height = canvas.height();
    // The shadow reaches 26 past both sides and goes first, so that the pillar covers its middle.
    canvas.fill(box(left - 26, 0, width + 52, height),
                Paint::across(left - 26, left + width + 26,
                              {black.fade(0), black.fade(0.5), black.fade(0.5), black.fade(0)}));
    canvas.fill(box(left, 0, width, height),
                Paint::across(left, left + width,
                              {colour.mix(night, 0.75), colour, colour.mix(ember, 0.22), colour,
                               colour.mix(night, 0.6), colour.mix(night, 0.85)}));
    // The heights of the rings are fixed and do not follow the canvas, so a canvas shorter than
    // 770 shows no lower ring.
    for (const double y : {190.0, 770.0}) {
        canvas.fill(
            box(left - 3, y, width + 6, 26),
            Paint::across(left, left + width, {bronze, paleGold, gold, bronze.mix(night, 0.5)}));
        canvas.fill(box(left - 3, y + 11, width + 6, 3), night.fade(0.5));
    }
}

void solid(Canvas& canvas, const Path& shape, const Paint& paint, double depth) {
    glow(canvas, moved(shape, 3, 6), 6, black.fade(0.7));
    Canvas body = canvas.blank();
    // On a sheet of its own the shape can be embossed without touching what is already painted.
    body.fill(shape, paint);
    emboss(body, depth, 0.9);
    canvas.draw(body);
}

void pool(Canvas& canvas, double x, double y, double radius, const Colour& colour, double light) {
    // The light falls to nothing exactly at the radius, so the disc shows no edge. A light of 0.5
    // goes through 0.225 and 0.06 to 0.
    canvas.fill(disc(x, y, radius), Paint::around(x, y, radius,
                                                  {colour.fade(light), colour.fade(light * 0.45),
                                                   colour.fade(light * 0.12), colour.fade(0)}));
}

void stars(Canvas& canvas, int count, double bottom, uint32_t seed) {
    Chance chance(seed);
    for (int number = 0; number < count; ++number) {
        const double x = chance.between(0, canvas.width()), y = chance.between(0, bottom);
        // The fourth power makes large stars rare: a draw of 0.6 gives about 0.79, a draw of 1
        // gives 2.7. Halos start above 1.9, which takes a draw of about 0.9.
        const double size = std::pow(chance.between(0.2, 1), 4) * 2.2 + 0.5;
        // Stars near the bottom keep 0.3 of their light. This needs a bottom above zero.
        const double light = chance.between(0.35, 1) * (1 - 0.7 * y / bottom);
        if (size > 1.9) pool(canvas, x, y, size * 7, palette::mist, light * 0.5);
        canvas.fill(disc(x, y, size), palette::moon.fade(light));
    }
}

void flames(Canvas& canvas, double x, double y, double width, double height, const Colour& outer,
            const Colour& inner, uint32_t seed) {
    Chance chance(seed);
    pool(canvas, x, y - height * 0.4, std::max(width, height) * 1.1, outer, 0.55);
    // Layers go from large to small, and size also mixes the colour: 1.0 is purely outer, 0.45
    // mostly inner. Drawn the other way round, the large layer would cover the bright core.
    for (const double size : {1.0, 0.72, 0.45}) {
        const Colour colour = inner.mix(outer, size);
        const int tongues = std::max(3, int(width / 26));
        for (int tongue = 0; tongue < tongues; ++tongue) {
            // Runs from the left edge to the right: five tongues stand at -0.8, -0.4, 0, 0.4 and
            // 0.8. The square of it below makes the outer ones shorter.
            const double place = (tongue + 0.5) / tongues * 2 - 1;
            const double tall =
                height * size * (1 - 0.45 * place * place) * chance.between(0.65, 1);
            const double wide = width / tongues * 1.5 * size, lean = chance.between(-0.35, 0.35);
            const double middle = x + place * width / 2 * (0.55 + 0.45 * size);
            const Path flame = [=](cairo_t* pen) {
                cairo_move_to(pen, middle - wide / 2, y);
                cairo_curve_to(pen, middle - wide * 0.75, y - tall * 0.45, middle + wide * lean,
                               y - tall * 0.6, middle + wide * lean, y - tall);
                cairo_curve_to(pen, middle + wide * (lean + 0.25), y - tall * 0.55,
                               middle + wide * 0.8, y - tall * 0.4, middle + wide / 2, y);
                cairo_close_path(pen);
            };
            canvas.fill(
                flame,
                Paint::down(y - tall, y, {colour.fade(0.15), colour.fade(0.6), colour.fade(0.85)}));
        }
    }
    for (int spark = 0; spark < int(width / 7); ++spark) {
        const double high = chance.between(0.3, 1.7);
        canvas.fill(disc(x + chance.between(-0.6, 0.6) * width, y - height * high,
                         chance.between(0.8, 2.6)),
                    inner.fade(chance.between(0.3, 0.9) * (1.8 - high)));
    }
}

void bricks(Canvas& canvas, const Canvas::Area& area, const Colour& stone, uint32_t seed) {
    constexpr int kTall = 42, kWide = 96;
    canvas.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
        const int row = y / kTall;
        // Odd rows shift by half a brick. At 10, 50 the row is 1, shifted is 58 and the nearest
        // seam is 8 away, so that pixel is stone and not mortar.
        const int shifted = x + (row % 2) * kWide / 2;
        const int column = shifted / kWide;
        const int seam =
            std::min({shifted % kWide, kWide - shifted % kWide, y % kTall, kTall - y % kTall});
        const double wear = cloudNoise(float(x) * 0.03f, float(y) * 0.04f, seed, 4);
        Colour colour = stone.mix(night, 0.25 + 0.35 * speckle(column, row, seed))
                            .mix(agedPaper, 0.16 * (wear - 0.4));
        if (seam < 4) colour = colour.mix(night, 0.75 * (1 - seam / 4.0));
        pixel = toPixel(colour);
    });
}

void paving(Canvas& canvas, int top, int bottom, const Colour& stone, uint32_t seed) {
    const double middle = canvas.width() / 2.0;
    canvas.eachPixel({0, top, canvas.width(), bottom}, [&](int x, int y, uint32_t& pixel) {
        const double near = 1 + (y - top) / 130.0;
        // The logarithm makes rows grow with near: 130 below the top near is 2, and a row is about
        // twice as tall as the first.
        const double row = 7 * std::log(near) + 0.1, number = std::floor(row);
        // Adding 40 keeps columns left of the middle positive, so that the cast to int below still
        // rounds down.
        const double column = (x - middle) / near / 84 + (int(number) % 2 ? 0.5 : 0) + 40;
        const double across = column - std::floor(column), along = row - number;
        // Distances are turned back into pixels, so joints stay equally wide near and far.
        const double seam = std::min({across * 84 * near, (1 - across) * 84 * near,
                                      along * 18 * near, (1 - along) * 18 * near});
        const double tone = speckle(int(column), int(number), seed) - 0.5;
        const double wear = cloudNoise(float(x) * 0.03f, float(y) * 0.07f, seed, 4) - 0.5;
        // Only worn spots darken: a wear of -0.25 mixes in 0.5 of night, and from 0.25 upwards
        // there is none.
        Colour colour = stone.mix(tone > 0 ? agedPaper : night, std::abs(tone) * 0.3)
                            .mix(night, std::clamp(0.25 - wear, 0.0, 0.6));
        if (seam < 3) colour = colour.mix(night, 0.7 * (1 - seam / 3));
        pixel = toPixel(colour);
    });
}

} // namespace interiors
