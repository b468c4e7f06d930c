/*
 * Paints a night scene from back to front: sky, moon, hills and mist, then three rows of
 * spectators, the sand, and at last drums and fires in mirrored pairs. The painters share nothing
 * but the canvas, so a later call covers an earlier one, and the scene relies on that: nearer rows
 * hide the foot of farther ones, and the sand hides the foot of the nearest. Crowds and textures
 * are built from fixed seeds.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"

#include <algorithm>
#include <cmath>

using namespace palette;
using namespace landscape;

// The arena: sand between stands full of ghosts who came with their lanterns.

namespace {

constexpr double kMiddle = kWidest / 2, kShore = 470; // where the sand begins
constexpr Colour kSand = 0x8a6a45;

/** One row of the stand, seen from the sand; ghosts sit in it like beads. */
void tier(Canvas& canvas, double top, double depth, double size, uint32_t seed) {
    const double sag = 46; // the stand is round
    // A parabola: the edge lies at `top` + 46 in the middle and at `top` 800 px to either side, so
    // the row hangs lowest at the centre.
    const auto edge = [&](double x) { return top + sag * (1 - std::pow((x - kMiddle) / 800, 2)); };
    canvas.eachPixel({0, int(top) - 4, canvas.width(), int(top + sag + depth)},
                     [&](int x, int y, uint32_t& pixel) {
                         const double below = y - edge(x);
                         // The area is a plain rectangle around the whole curve; this cuts it to
                         // the band that follows the edge.
                         if (below < 0 || below > depth) return;
                         const Colour wood = bronze.mix(night, 0.62 + 0.3 * below / depth);
                         pixel = toPixel(below < 4 ? gold.mix(night, 0.55) : wood);
                     });
    Chance chance(seed);
    // Steps run from 0.75 to 1.25 of `size`, 15 to 25 px for a size of 20. The row starts and ends
    // outside the picture, so figures are cut by its borders instead of leaving a gap there.
    for (double x = -10; x < canvas.width() + 10; x += size * chance.between(0.75, 1.25)) {
        const double y = edge(x) - size * chance.between(0, 0.25);
        const Colour cloth = ink.mix(chance.between(0, 1) < 0.5 ? slate : bronze, 0.55);
        canvas.fill(oval(x, y + size * 0.2, size * 0.5, size * 0.62),
                    Paint::down(y - size * 0.4, y + size, {cloth.mix(ember, 0.16), cloth, night}));
        canvas.fill(disc(x, y - size * 0.52, size * 0.27), cloth.mix(palette::mist, 0.22));
        // About one figure in four goes on to get a lantern. The others skip the draw for the
        // flame's colour, so a change of this share also changes the figures that follow.
        if (chance.between(0, 1) > 0.24) continue;
        const Colour flame = chance.between(0, 1) < 0.75 ? ember : paleJade;
        const double light = size * 0.16;
        canvas.fill(disc(x + size * 0.3, y, light * 7),
                    Paint::around(x + size * 0.3, y, light * 7,
                                  {flame.fade(0.5), flame.fade(0.12), flame.fade(0)}));
        canvas.fill(oval(x + size * 0.3, y, light, light * 1.3), flame.mix(palette::moon, 0.45));
    }
}

void sand(Canvas& canvas) {
    canvas.eachPixel(
        {0, int(kShore), canvas.width(), canvas.height()}, [&](int x, int y, uint32_t& pixel) {
            const double near = (y - kShore) / (canvas.height() - kShore);
            // Perspective: the factor falls from 6.25 at the far border to 0.86 at the near one.
            // It multiplies both noise coordinates, so ripples are small and dense far away and
            // broad in front.
            const double depth = 1 / (0.16 + near);
            const double ripple =
                cloudNoise(float((x - kMiddle) * depth * 0.012 + 50), float(depth * 26), 411, 5);
            // Peaks at 1 in the middle of the picture where `near` is 0.42, about y = 676 at a
            // height of 960, which is inside the circle. There the share of night drops from 0.72
            // to 0.42.
            const double trodden =
                std::exp(-std::pow((x - kMiddle) / 620, 2) - std::pow((near - 0.42) / 0.5, 2));
            const Colour grains =
                kSand.mix(night, 0.72 - 0.3 * trodden).mix(agedPaper, 0.3 * (ripple - 0.45));
            pixel = toPixel(grains.mix(night, 0.12 * speckle(x, y, 412)));
        });
    // The circle of the fight, drawn on the sand
    canvas.stroke(oval(kMiddle, 700, 560, 150), 7, agedPaper.fade(0.22));
    // The inner line is 26 px in at the sides but 10 px at top and bottom, as the circle is seen
    // at a slant.
    canvas.stroke(oval(kMiddle, 700, 534, 140), 2, agedPaper.fade(0.16));
    // A shadow at the foot of the stand; it starts 4 px above the sand to hide the hard border.
    canvas.fill(box(0, kShore - 4, canvas.width(), 60),
                Paint::down(kShore - 4, kShore + 56, {black.fade(0.75), black.fade(0)}));
}

/** A great drum in its frame; (x, y) is the middle of its foot. */
void drum(Canvas& canvas, double x, double y, double size) {
    // With a size of 120 the middle is 86 px above the foot and the body ends 19 px above it, so
    // the drum hangs in its frame.
    const double middle = y - size * 0.72;
    for (const double side : {-1.0, 1.0}) {
        const double foot = x + side * size * 0.62;
        canvas.stroke(line(foot, y, x + side * size * 0.46, middle - size * 0.62), size * 0.09,
                      Paint::down(middle - size, y, {vermilion.mix(night, 0.35), night}));
    }
    // The body goes over the posts, which therefore seem to pass behind it.
    canvas.fill(disc(x, middle, size * 0.56), vermilion.mix(night, 0.45));
    canvas.stroke(disc(x, middle, size * 0.53), size * 0.06, gold.mix(bronze, 0.3));
    canvas.fill(disc(x, middle, size * 0.46),
                Paint::around(
                    x - size * 0.12, middle - size * 0.14, size * 0.62,
                    {paper.mix(ember, 0.15), agedPaper.mix(bronze, 0.2), bronze.mix(night, 0.2)}));
    canvas.fill(lettering("战", x, middle, size * 0.46), vermilion.mix(night, 0.4));
}

/** Fire in an iron basket; (x, y) is the middle of its foot. */
void brazier(Canvas& canvas, double x, double y, double size) {
    // The glow comes first; iron and flames would be veiled by it otherwise.
    canvas.fill(disc(x, y - size, size * 3.6),
                Paint::around(x, y - size, size * 3.6,
                              {ember.fade(0.42), ember.fade(0.13), ember.fade(0)}));
    for (const double lean : {-0.35, 0.0, 0.35})
        canvas.stroke(line(x + lean * size * 1.2, y, x + lean * size * 0.4, y - size * 0.75),
                      size * 0.09, night.mix(bronze, 0.35));
    // Three flames from large to small with a common base at 0.8 of the size. For a size of 40
    // their tips are 82, 70 and 56 px above the foot, so the brighter ones stay inside the darker.
    for (const auto& [wide, tall, colour] :
         {std::tuple{0.42, 1.25, vermilion}, std::tuple{0.32, 0.95, ember},
          std::tuple{0.18, 0.6, paleGold}})
        canvas.fill(stretched(outline("M0 1 C-0.7 0.8 -0.55 0.35 -0.1 0 C-0.1 0.3 0.2 0.25 0.2 0.1 "
                                      "C0.7 0.5 0.6 0.9 0 1 Z"),
                              x, y - size * 0.8 - size * tall, size * wide * 2, size * tall),
                    colour.fade(0.85));
    // Painted last because the basket reaches from 0.95 down to 0.6 of the size and so covers the
    // base of the flames and the tops of the legs.
    canvas.fill(stretched(outline("M-0.5 0 L0.5 0 L0.32 1 L-0.32 1 Z"), x, y - size * 0.95, size,
                          size * 0.35),
                Paint::down(y - size, y - size * 0.5, {bronze, night}));
}

void arena(Canvas& canvas) {
    sky(canvas, night, slate.mix(bronze, 0.35), 420, 401);
    landscape::moon(canvas, kMiddle - 254, 168, 40); // beside the title
    mountains(canvas, {330, 170, 180, ink, slate.mix(bronze, 0.25), kMiddle, 402, 0.6});
    landscape::mist(canvas, 300, 50, dusk.mix(ember, 0.2).fade(0.5), 403);
    // The rows share the same sag, so they overlap by 12 and 14 px at every x and no sky shows
    // between them.
    tier(canvas, 270, 60, 20, 404);
    tier(canvas, 318, 70, 27, 405);
    tier(canvas, 374, 100, 36, 406);
    sand(canvas);
    for (const double side : {-1.0, 1.0}) {
        drum(canvas, kMiddle + side * 310, 520, 120);
        brazier(canvas, kMiddle + side * 570, 610, 92);
        brazier(canvas, kMiddle + side * 170, 512, 40);
    }
    // These two work on the finished picture, so anything painted after them would lack the dark
    // corners and the grain.
    vignette(canvas, 0.85);
    grain(canvas, 0.025);
}

} // namespace

// The height must stay above `kShore`, because `sand` divides by the difference.
static const Room arenaPictures([]() -> Pictures {
    return {{"place/arena", kWidest, 960, "background of the arena", arena}};
});
