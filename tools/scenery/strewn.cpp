/*
 * Scatters tufts and pebbles over a ground that is already painted. `strew` walks the map in rows
 * from the far edge to the near one, asks `kindAt` what lies at a point, thins it out by noise and
 * takes the thing's colour from the pixel below it. The ground must be finished first. One
 * `Chance` passes through the loops and both painters, so an added or removed draw changes what
 * follows.
 */
#include "tools/scenery/strewn.h"

#include "tools/painting/noise.h"
#include "tools/painting/paths.h"

#include <algorithm>
#include <cmath>

using namespace palette;

namespace {

void paintTuft(Canvas& canvas, Spot foot, double size, const Colour& ground, Chance& chance) {
    const int blades = int(chance.between(5, 10));
    canvas.fill(oval(foot.x, foot.y, 9 * size, 2.6 * size), night.fade(0.28));
    for (int blade = 0; blade < blades; ++blade) {
        const double x = foot.x + chance.between(-7, 7) * size, tall = size * chance.between(9, 24),
                     lean = size * chance.between(-9, 9);
        const double bright = chance.between(1.1, 1.9);
        Colour tip = ground.mix(Colour(0xe8f0c0), 0.08);
        // Brightening can lift a channel above 1, so each is capped: 0.6 * 1.9 would be 1.14.
        for (const auto part : {&Colour::red, &Colour::green, &Colour::blue})
            tip.*part = std::min(tip.*part * bright, 1.0);
        canvas.fill(
            [=](cairo_t* pen) {
                cairo_move_to(pen, x - 1.3 * size, foot.y);
                cairo_curve_to(pen, x - size, foot.y - tall * 0.6, x + lean * 0.5,
                               foot.y - tall * 0.9, x + lean, foot.y - tall);
                cairo_curve_to(pen, x + lean * 0.6, foot.y - tall * 0.7, x + 1.4 * size,
                               foot.y - tall * 0.4, x + 1.3 * size, foot.y);
            },
            Paint::down(foot.y - tall, foot.y, {tip, ground.mix(night, 0.4)}));
    }
}

void paintPebble(Canvas& canvas, Spot foot, double size, const Colour& ground, Chance& chance) {
    // The fifth power keeps large stones rare: a draw of 0.5 gives 3.4 times `size`, a draw of 1
    // gives 16 times.
    const double wide = size * (3 + 13 * std::pow(chance.between(0, 1), 5)),
                 tall = wide * chance.between(0.45, 0.7);
    canvas.fill(oval(foot.x + wide * 0.3, foot.y + tall * 0.25, wide * 1.3, tall * 0.7),
                night.fade(0.4));
    canvas.fill(oval(foot.x, foot.y - tall * 0.4, wide, tall),
                Paint::down(foot.y - tall * 1.4, foot.y + tall * 0.6,
                            {ground.mix(white, 0.36), ground, ground.mix(night, 0.6)}));
}

Colour colourAt(Canvas& canvas, int x, int y) {
    Colour colour = black;
    canvas.eachPixel({x, y, x + 1, y + 1},
                     [&](int, int, uint32_t& pixel) { colour = pixel & 0xffffff; });
    return colour;
}

} // namespace

void strew(Canvas& canvas, double fine, const std::function<Strewn(Spot)>& kindAt,
           const std::function<double(double y)>& sizeAt) {
    Chance chance(29);
    const double width = canvas.width() / fine, height = canvas.height() / fine;
    // Here y counts upwards from the lower edge, so far rows come first and nearer things cover
    // them. `sizeAt` must stay above 0, or the loops would not advance.
    for (double y = height - 26; y > 0; y -= 5 * sizeAt(y))
        for (double x = chance.between(0, 60); x < width; x += chance.between(14, 90) * sizeAt(y)) {
            const Strewn kind = kindAt({x, y});
            // In groups, with bare ground between them.
            const double many = cloudNoise(float(x * 0.009), float(y * 0.022), 111, 2);
            // Noise below 0.25 leaves the ground bare and noise above 0.75 keeps each thing;
            // between them the groups thin out.
            if (kind == Strewn::nothing || chance.between(0.25, 0.75) > many) continue;
            const Spot foot{x * fine, (height - y) * fine};
            const Colour ground = colourAt(canvas, int(foot.x), int(foot.y));
            const double size = sizeAt(y) * fine;
            if (kind == Strewn::tufts) {
                paintTuft(canvas, foot, size, ground, chance);
                continue;
            }
            // Feet have kicked the stones of a path to its edges.
            const double reach = 34 * sizeAt(y);
            // The middle of a path has the same kind both above and below. With a size of 0.8 it
            // looks 27 units each way.
            const bool trodden = kindAt({x, y - reach}) == kind && kindAt({x, y + reach}) == kind;
            if (trodden && chance.between(0, 1) > 0.3) continue;
            paintPebble(canvas, foot, trodden ? size * 0.55 : size, ground, chance);
        }
}
