#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

#include <cmath>
#include <iterator>

using namespace palette;

// Marks on the floors of the samsara tower.

namespace {

/** Steps of light that lead up. They lie at the end of the cell that they lead to, and leave its
 *  middle free for who stands there. */
void arrow(Canvas& canvas) {
    constexpr double kTops[] = {38, 58}, kLight[] = {1, 0.7};
    for (size_t step = 0; step < std::size(kTops); ++step) {
        const double top = kTops[step], half = 34 - 4.0 * double(step);
        const Path chevron = [=](cairo_t* pen) {
            cairo_move_to(pen, 48, top);
            cairo_line_to(pen, 48 + half, top + 22);
            cairo_line_to(pen, 48 + half - 11, top + 29);
            cairo_line_to(pen, 48, top + 14);
            cairo_line_to(pen, 48 - half + 11, top + 29);
            cairo_line_to(pen, 48 - half, top + 22);
            cairo_close_path(pen);
        };
        glow(canvas, chevron, 4, ember.fade(0.9 * kLight[step]), 3);
        canvas.fill(chevron, Paint::down(top, top + 29,
                                         {white.fade(kLight[step]), paleGold.fade(kLight[step]),
                                          gold.fade(kLight[step])}));
    }
}

/** The surface of a stone in a picture of its cell, which is 120 pixels wide and high. */
constexpr double kLeft = 15, kTop = 36, kWide = 90, kHigh = 74;

/** The light on a stone that the hero can step on. */
void reached(Canvas& canvas) {
    const Path stone = box(kLeft, kTop, kWide, kHigh, 15);
    glow(canvas, stone, 5, ember.fade(0.75), 4);
    canvas.fill(stone, Paint::around(60, kTop + kHigh / 2, 62,
                                     {ember.fade(0.18), ember.fade(0.34), paleGold.fade(0.6)}));
    canvas.stroke(stone, 3, paleGold.mix(white, 0.3));
}

/** A small lamp on a stone that the hero has passed. */
void passed(Canvas& canvas) {
    const double middle = kTop + kHigh / 2;
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), 60, middle);
    cairo_scale(canvas.pen(), 1, 0.75); // it lies on the ground
    canvas.fill(disc(0, 0, 46),
                Paint::around(0, 0, 46, {paleGold.fade(0.6), ember.fade(0.3), ember.fade(0)}));
    cairo_restore(canvas.pen());
    ornaments::lotus(canvas, 60, middle + 14, 0.8);
    canvas.fill(moved(outline("M0 0 C-8 -10 -2 -16 0 -26 C4 -16 8 -10 0 0 Z"), 60, middle - 3),
                Paint::down(middle - 29, middle - 3, {ember, paleGold, white}));
}

/** The hero's lantern in the tower: warm around him, dusk further away. */
void lamplight(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double away = std::hypot(x + 0.5 - middle, y + 0.5 - middle) / middle;
        const Colour warm = ember.fade(0.22 * ramp(0.17, 0, away));
        // Further away the mist of the tower is thicker in some places than in others.
        const double bank = cloudNoise(float(x * 0.035), float(y * 0.06), 31, 3);
        const Colour far = night.mix(slate, 0.7 * ramp(0.4, 0.7, bank));
        pixel = toPixel(away < 0.17 ? warm : far.fade((0.5 + 0.2 * bank) * ramp(0.18, 0.8, away)));
    });
}

} // namespace

static const Room samsara([]() -> Pictures {
    return {
        {"samsara/arrow", 96, 96, "arrow to tap for a step; points up", arrow},
        {"samsara/lamplight", 256, 256, "light around the hero, much enlarged", lamplight},
        {"samsara/passed", 120, 120, "cell that the hero has passed", passed},
        {"samsara/reached", 120, 120, "cell that the hero can step on", reached},
    };
});
