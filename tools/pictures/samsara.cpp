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

/** Steps of light that lead up; who stands behind them can still be seen. */
void arrow(Canvas& canvas) {
    constexpr double kTops[] = {10, 34, 58}, kLight[] = {1, 0.75, 0.45};
    for (size_t step = 0; step < std::size(kTops); ++step) {
        const double top = kTops[step], half = 36 - 5.0 * double(step);
        const Path chevron = [=](cairo_t* pen) {
            cairo_move_to(pen, 48, top);
            cairo_line_to(pen, 48 + half, top + 24);
            cairo_line_to(pen, 48 + half - 12, top + 30);
            cairo_line_to(pen, 48, top + 14);
            cairo_line_to(pen, 48 - half + 12, top + 30);
            cairo_line_to(pen, 48 - half, top + 24);
            cairo_close_path(pen);
        };
        glow(canvas, chevron, 5, ember.fade(0.9 * kLight[step]), 3);
        canvas.fill(chevron, Paint::down(top, top + 30,
                                         {white.fade(kLight[step]), paleGold.fade(kLight[step]),
                                          gold.fade(kLight[step])}));
    }
}

/** The mark on cells that the hero has passed. */
void passed(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    canvas.fill(disc(middle, middle, middle),
                Paint::around(middle, middle, middle,
                              {paleGold.fade(0.5), ember.fade(0.25), ember.fade(0)}));
    canvas.stroke(disc(middle, middle, middle * 0.62), 2, paleGold.fade(0.55));
    ornaments::lotus(canvas, middle, middle + 14, 0.85);
    canvas.fill(outline("M44 36 C36 26 42 20 44 10 C48 20 52 26 44 36 Z"),
                Paint::down(10, 36, {ember, paleGold, white}));
}

/** The hero's lantern in a dark tower: warm around him, darker the further away. */
void lamplight(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double away = std::hypot(x + 0.5 - middle, y + 0.5 - middle) / middle;
        const Colour warm = ember.fade(0.3 * ramp(0.17, 0, away));
        pixel = toPixel(away < 0.17 ? warm : night.fade(0.64 * ramp(0.17, 0.8, away)));
    });
}

} // namespace

static const Room samsara([]() -> Pictures {
    return {
        {"samsara/arrow", 96, 96, "arrow to tap for a step; points up", arrow},
        {"samsara/lamplight", 256, 256, "light around the hero, much enlarged", lamplight},
        {"samsara/passed", 88, 88, "cell that the hero has passed", passed},
    };
});
