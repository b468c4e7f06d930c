/*
 * Paints the night scenes around the mountain with the great lamp and hands them, with their
 * sizes, to one Room. The two large scenes are built from back to front on one canvas: sky, stars,
 * ridges, the peak with its lamp, then the water, which mirrors what has been painted by then, and
 * after it the lights, the foreground and the grain. A Peak carries the position, the haze and the
 * state of the lamp from function to function, so the same code paints the burning lamp and the
 * dead one.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/village.h"

#include <algorithm>
#include <cmath>

using namespace palette;

// The mountain with the great lamp: behind the game's name, and at the beginning of the story.

namespace {

// The moon, its shimmer and the lit side of the slopes all follow kMoonX. The canvas of the valley
// must be higher than kShore: with 1010 rows, 320 are left for the lake.
constexpr double kMoonX = kWidest / 2, kShore = 690;

/** The mountain with the great lamp. */
struct Peak {
    // Rows count downwards, so the summit is the smaller number. The two must differ, because
    // lampMountain divides by their distance.
    double x, summit, foot;
    Colour haze; // around its foot
    // Also used as a number: 0 takes the warm light off the rock and the glow off the pagoda.
    bool lit = true;
};
constexpr Peak kDistant{kAside + 1112, 370, kShore, dusk.mix(mist, 0.35)};

// The callers treat 0.5 as the middle of the noise and subtract about that much where they need a
// swing to both sides.
double wave(double x, double y, uint32_t seed, int octaves = 4) {
    return cloudNoise(static_cast<float>(x), static_cast<float>(y), seed, octaves);
}

/** A steep mountain of its own, lit by the lamp on its top and from the left by the moon. */
void lampMountain(Canvas& canvas, const Peak& peak) {
    const Colour rock = ink.mix(slate, 0.5), haze = slate.mix(dusk, 0.75);
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double side = std::abs(x - peak.x);
        // The top is flat for 34 pixels to each side, which gives the tower its ground and keeps
        // negative numbers out of pow. The exponent below 1 makes the rock steep at first and
        // gentler further out: 75 pixels past the edge it has dropped by about 129, after 300
        // pixels by 330.
        const double slope = side < 34 ? 0 : 330 * std::pow((side - 34) / 300, 0.68);
        // The outline gets rougher on the way down: the factor of the noise is 10 at the summit
        // and 76 where the slope has dropped by 330.
        const double top =
            peak.summit + slope + (10 + slope * 0.2) * (wave(x * 0.045, 3, 41, 5) - 0.5);
        const double depth = y - top;
        // One row above the outline is let through for the soft edge that the last line of this
        // loop blends.
        if (depth < -1 || y > peak.foot + 4) return;
        constexpr double kWidth = 210, kStep = 0.016;
        const double across = (x - peak.x) / kWidth, down = (y - peak.summit + 40) / kWidth;
        // The difference between two near points of the crests, divided by their distance, is the
        // steepness of the folds. The step of 0.016 is about 3.4 pixels at a width of 210.
        const double fold = (landscape::crests(across, down, 43) -
                             landscape::crests(across - kStep, down + kStep * 0.4, 43)) /
                            kStep;
        // For a peak to the right of the moon the factor is negative, so its left side, where
        // `across` is negative, turns bright. A peak straight below kMoonX, as in lampNight, gets
        // 0 here and is shaded by its folds alone.
        const double flank =
            std::clamp((kMoonX - peak.x) / 40 * (across + 0.05 * wave(y * 0.02, 1, 42)), -1.0, 1.0);
        const double light = std::clamp(0.22 * flank + 0.13 * fold, -0.7, 0.9);
        // The glow falls to about a third at 95 pixels from the summit. As light stays between
        // -0.7 and 0.9, the second factor stays between 0.08 and 1.04, so shaded folds still catch
        // a little warmth.
        const double warm = std::exp(-std::hypot(x - peak.x, y - peak.summit) / 95) *
                            (0.5 + 0.6 * light) * peak.lit;
        // The clamp comes before pow because rows above the summit would give a negative base.
        // Halfway down the fog has reached just 0.22, so it gathers at the foot.
        const double fog =
            std::pow(std::clamp((y - peak.summit) / (peak.foot - peak.summit), 0.0, 1.0), 2.2);
        // Later colours lie over earlier ones: moonlight or shadow, a thin bright rim below the
        // outline, the warmth of the lamp, and last the fog, which swallows all of them at the
        // foot.
        const Colour lit = rock.mix(light > 0 ? haze : night, std::abs(light) * 0.8)
                               .mix(haze, 0.35 * std::exp(-std::max(depth, 0.0) / 5))
                               .mix(ember, std::clamp(warm, 0.0, 0.75))
                               .mix(peak.haze, fog * 0.75);
        // A depth of -0.5 mixes half rock and half background, which smooths the outline. The sky
        // must be there already, as its colour is read from the pixel.
        pixel = toPixel(Colour(pixel & 0xffffff).mix(lit, std::clamp(depth + 1, 0.0, 1.0)));
    });
}

/** The steps to the lamp, marked by small lights. */
void pilgrimsPath(Canvas& canvas, const Peak& peak) {
    if (!peak.lit) return;
    for (int step = 0; step < 34; ++step) {
        const double share = step / 33.0, y = peak.summit + 22 + 300 * share;
        // The path swings about 2.4 times from side to side. The swing grows from 14 to 106 pixels
        // and the lights double in size, so that the path seems to come nearer.
        const double x = peak.x + (14 + 92 * share) * std::sin(share * 15 + 0.6);
        const double size = 1.6 + 1.6 * share;
        shine(canvas, x, y, size * 7, ember, 0.6);
        canvas.fill(disc(x, y, size), paleGold);
    }
}

// Builds the lamp in layers: glow, tower, lantern, and a small roof over the lantern. The tip of
// the pagoda ends about 134 pixels above the summit and the centre of the lantern hangs at 152, so
// the lantern hides the tip.
void greatLamp(Canvas& canvas, const Peak& peak) {
    const double y = peak.summit - 152;
    if (peak.lit) {
        shine(canvas, peak.x, y, 330, ember, 0.55);
        shine(canvas, peak.x, y, 150, paleGold, 0.6);
    }
    landscape::pagoda(canvas, peak.x, peak.summit + 8, 138, 4, ink, peak.lit);
    // The lantern gets a canvas of its own so that the dark tint can be cut to its shape.
    Canvas lamp = canvas.blank();
    landscape::lantern(lamp, peak.x, y, 66, peak.lit);
    // The state of the lamp fades just the halo in lantern(); its body is painted bright in both
    // cases. A dead lamp therefore needs this tint of 0.88 over the body.
    if (!peak.lit) {
        Canvas cold = lamp.blank();
        cold.cover(ink.mix(slate, 0.3).fade(0.88));
        cold.keepInside(lamp);
        lamp.draw(cold);
    }
    canvas.draw(lamp);
    // The roof comes last because it has to cover the upper metal band of the lantern, which
    // begins about 38 pixels above the centre. The tip of the outline lies at y - 62.8, so the
    // gradient starts near it.
    canvas.fill(
        stretched(outline("M-1 0.1 C-0.6 0 -0.3 -0.3 0 -0.62 C0.3 -0.3 0.6 0 1 0.1 C0.6 0.26 "
                          "-0.6 0.26 -1 0.1 Z"),
                  peak.x, y - 38, 40, 40),
        Paint::down(y - 62, y - 28, {dusk.mix(ink, 0.3), ink, bronze.mix(night, 0.3)}));
}

/** The warm track of the great lamp over the lake. */
void lampOnWater(Canvas& canvas, const Peak& peak) {
    Canvas track = canvas.blank();
    track.eachPixel([&](int x, int y, uint32_t& pixel) {
        // Runs from 0 at the shore to 1 at the lower edge; the foot of the peak must lie above
        // that edge.
        const double near = (y - peak.foot) / (canvas.height() - peak.foot);
        if (near <= 0) return;
        const double offset = (x - peak.x) / (60 + 90 * near);
        // Both divisors grow with nearness, which stretches the waves towards the viewer as
        // perspective does.
        const double ripple =
            wave(x * 0.02 / (0.3 + near), near * 150 / (0.35 + near * 2.4), 33, 3);
        // The waves must be higher to glitter further from the middle: from 0.46 on the axis, but
        // from 0.58 where offset is 1.
        const double glitter = std::clamp((ripple - 0.46 - 0.12 * std::abs(offset)) * 7, 0.0, 1.0);
        pixel = toPixel(ember.mix(paleGold, glitter * 0.5)
                            .fade((0.16 + 0.6 * glitter) * std::exp(-offset * offset * 1.6)));
    });
    canvas.draw(track);
}

void stars(Canvas& canvas) {
    Chance chance(12);
    for (int star = 0; star < 170; ++star)
        canvas.fill(disc(chance.between(0, canvas.width()), chance.between(0, 420),
                         chance.between(0.5, 1.5)),
                    white.fade(chance.between(0.2, 0.8)));
}

/** Clouds whose edges shine in the moonlight. */
void moonlitClouds(Canvas& canvas, double moonX, double moonY, double lowest) {
    // Paints the clouds on their own layer and blends them over the moon and the stars, which must
    // be on the canvas before.
    Canvas clouds = canvas.blank();
    clouds.eachPixel([&](int x, int y, uint32_t& pixel) {
        if (y > lowest) return;
        // A first, coarse noise shifts the place at which the second one is read, which bends the
        // clouds into streaks.
        const auto thickness = [&](double column, double row) {
            const double bent = 0.5 * wave(column * 0.006, row * 0.012, 26, 2);
            return wave(column * 0.0034 + bent, row * 0.0105 + bent, 27, 6);
        };
        const double here = thickness(x, y), cover = std::clamp((here - 0.5) * 4.5, 0.0, 1.0);
        if (cover == 0) return;
        // The added 1 prevents a division by zero at the centre of the moon.
        const double toX = moonX - x, toY = moonY - y, distance = std::hypot(toX, toY) + 1;
        // Looks 16 pixels towards the moon. Where the cloud is thinner there, this is an edge that
        // faces the moon, and it is lit.
        const double lit = std::clamp(
            (here - thickness(x + toX / distance * 16, y + toY / distance * 16)) * 7 + 0.25, 0.0,
            1.0);
        const double near = std::exp(-distance / 330);
        // Fades the clouds over the last 140 rows, so that `lowest` doesn't show as a line.
        const double low = std::clamp((lowest - y) / 140, 0.0, 1.0);
        pixel = toPixel(ink.mix(dusk, 0.35 + 0.4 * near)
                            .mix(moon, lit * (0.12 + 0.75 * near))
                            .fade(cover * low * (0.35 + 0.4 * near)));
    });
    canvas.draw(clouds);
}

void valley(Canvas& canvas) {
    const Colour haze = dusk.mix(mist, 0.3), fog = mist.mix(moon, 0.3);
    landscape::sky(canvas, ink.mix(night, 0.35), dusk.mix(jade, 0.3), kShore, 11);
    stars(canvas);
    landscape::moon(canvas, kMoonX, 350, 150);
    moonlitClouds(canvas, kMoonX, 350, 600);
    landscape::mountains(canvas,
                         {690, 330, 150, dusk.mix(haze, 0.3), haze.mix(fog, 0.4), kMoonX, 3, 0.75});
    landscape::mist(canvas, 640, 110, fog.fade(0.6), 21);
    landscape::mountains(canvas, {720, 400, 210, slate.mix(dusk, 0.35), haze, kMoonX, 17, 0.92});
    landscape::mist(canvas, 620, 80, fog.fade(0.5), 22);
    lampMountain(canvas, kDistant);
    greatLamp(canvas, kDistant);
    landscape::mist(canvas, 560, 34, fog.fade(0.45), 25);
    landscape::mist(canvas, 672, 40, fog.fade(0.6), 23);
    // The mountains, the lamp and the mist must be painted by now to appear in the lake. The
    // tracks of light below lie on the water, so they follow it.
    landscape::water(canvas, kShore, ink.mix(deepJade, 0.4), 31);
    landscape::shimmer(canvas, kMoonX, kShore, 190, 32);
    lampOnWater(canvas, kDistant);
    landscape::mist(canvas, 700, 24, fog.fade(0.5), 24);
    pilgrimsPath(canvas, kDistant);
    village(canvas, kDistant.x, kDistant.foot, true);
    landscape::floatingLanterns(canvas, 30, kShore, 12);
    landscape::pine(canvas, -20, 150, kAside + 420, night, 7);
    landscape::vignette(canvas, 0.75);
    grain(canvas, 0.03);
}

/** A quarter of the size is enough for blurred pictures. */
void blurredValley(Canvas& canvas) {
    // The scene uses fixed pixel positions, so it's painted at four times the size and then
    // shrunk. A blur of 16 becomes 4 in the result.
    Canvas sharp(canvas.width() * 4, canvas.height() * 4);
    valley(sharp);
    blur(sharp, 16);
    cairo_scale(canvas.pen(), 0.25, 0.25);
    cairo_set_source_surface(canvas.pen(), cairo_get_target(sharp.pen()), 0, 0);
    cairo_paint(canvas.pen());
}

/** The mountain at the beginning of the story, before or after the lamp went out. The lower third
 *  is dark, for the words. */
void lampNight(Canvas& canvas, bool lit) {
    // The peak stands in the middle of the picture, and its foot is also the shore, the end of the
    // sky and the line from which the dark strip is measured.
    const Peak peak{kMoonX, 392, 660, slate.mix(ink, 0.35), lit};
    const Colour horizon = lit ? slate.mix(bronze, 0.5) : slate.mix(ink, 0.45);
    landscape::sky(canvas, black.mix(night, 0.8), horizon, peak.foot, 311);
    stars(canvas);
    landscape::mountains(canvas,
                         {peak.foot, 260, 190, ink, horizon.mix(slate, 0.5), kMoonX, 312, 0.6});
    landscape::mist(canvas, 610, 70, dusk.fade(lit ? 0.5 : 0.25), 313);
    lampMountain(canvas, peak);
    greatLamp(canvas, peak);
    landscape::mist(canvas, peak.foot - 14, 34, dusk.fade(lit ? 0.5 : 0.3), 315);
    landscape::water(canvas, peak.foot, night, 316);
    if (lit) lampOnWater(canvas, peak);
    pilgrimsPath(canvas, peak);
    village(canvas, peak.x, peak.foot, lit);
    if (lit) {
        landscape::floatingLanterns(canvas, 16, peak.foot, 317);
    } else {
        // Darkens everything painted so far, the village and the water included.
        canvas.cover(night.fade(0.45));
    }
    // With the foot at 660 the darkness sets in from row 674 to 708. It follows the lanterns so
    // that they don't shine through the words.
    canvas.cover(Paint::down(peak.foot + 14, peak.foot + 48, {black.fade(0), black.fade(0.82)}));
    landscape::vignette(canvas, 0.9);
    grain(canvas, 0.02);
}

/** Flecks of light on the waves, which come and go. */
void flecks(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double near = y / double(canvas.height()), side = (x - middle) / middle;
        const double ripple = wave(x * 0.024 / (0.4 + near), y * 0.6 / (0.5 + near * 2), 66, 3);
        // Falls to zero at the left, right and upper edges and nearly so at the lower one, so the
        // picture can lie over the lake without a visible border.
        const double inside = (1 - side * side) * std::min(near * 6, 1.0) * (1 - near);
        pixel = toPixel(
            paleGold.fade(std::clamp((ripple - 0.58) * 9, 0.0, 1.0) * std::min(inside * 1.6, 1.0)));
    });
}

// Both story pictures come from lampNight with the same seeds, so they match in place when one
// replaces the other.
const Room keyVisual([]() -> Pictures {
    return {
        {"login/valley", kWidest, 1010, "login screen; the screen shows rows 120 to 840", valley},
        {"login/valley_blurred", kWidest / 4, 253, "the same out of focus, to be scaled by 4",
         blurredValley},
        {"story/lamp_lit", kWidest, 960, "the great lamp at the beginning of the story",
         [](Canvas& canvas) { lampNight(canvas, true); }},
        {"story/lamp_out", kWidest, 960, "the same after the lamp went out",
         [](Canvas& canvas) { lampNight(canvas, false); }},
        {"login/sky_lantern", 100, 100, "lantern that rises into the sky",
         [](Canvas& canvas) { landscape::skyLantern(canvas, 50, 50); }},
        {"login/flecks", 420, 150, "light on the water below the great lamp", flecks},
        {"login/lamp_light", 512, 512, "light of the great lamp, which flickers",
         [](Canvas& canvas) { shine(canvas, 256, 256, 256, ember.mix(paleGold, 0.3), 0.34); }},
    };
});

} // namespace
