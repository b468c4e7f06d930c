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

/** Glowing footprints, which lead up to the next monster. */
void trail(Canvas& canvas) {
    for (const double side : {-1.0, 1.0}) {
        const double x = 32 + side * 9, y = 32 + side * 9;
        const Path foot = both(oval(x, y - 5, 5, 7.5), oval(x, y + 8, 3.8, 4.2));
        glow(canvas, foot, 4, ember.fade(0.9), 3);
        canvas.fill(foot, paleGold.mix(white, 0.3));
    }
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
    constexpr double kWarm = 0.25; // the part of the radius that the lantern lights
    const double middle = canvas.width() / 2.0;
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double away = std::hypot(x + 0.5 - middle, y + 0.5 - middle) / middle;
        const Colour warm = ember.fade(0.45 * ramp(kWarm, 0, away));
        // Further away the mist of the tower is thicker in some places than in others.
        const double bank = cloudNoise(float(x * 0.035), float(y * 0.06), 31, 3);
        const Colour far = night.mix(slate, 0.7 * ramp(0.4, 0.7, bank));
        pixel =
            toPixel(away < kWarm ? warm : far.fade((0.6 + 0.2 * bank) * ramp(kWarm, 0.55, away)));
    });
}

/** The eyes of a monster that the light does not reach. */
void eyes(Canvas& canvas) {
    const double middle = canvas.width() / 2.0, high = canvas.height() / 2.0;
    for (const double side : {-1.0, 1.0}) {
        const double x = middle + side * 13;
        const Path slit = moved(outline("M-8 -4 C-2 -5 5 -2 7 4 C1 6 -6 4 -8 -4 Z"), x, high);
        canvas.fill(disc(x, high, 15),
                    Paint::around(x, high, 15, {ember.fade(0.9), ember.fade(0.3), ember.fade(0)}));
        canvas.fill(side < 0 ? slit : mirrorImage(slit, x), paleGold.mix(white, 0.4));
    }
}

/** The light of a chest, or of the way up, that is seen from afar. */
void goal(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    canvas.fill(disc(middle, middle, middle), Paint::around(middle, middle, middle,
                                                            {paleGold.fade(0.6), ember.fade(0.32),
                                                             ember.fade(0.1), ember.fade(0)}));
    for (int ray = 0; ray < 8; ++ray)
        canvas.fill(
            moved(outline("M-3 -26 L3 -26 L0 -76 Z"), middle, middle, ray % 2 ? 0.75 : 1, ray * 45),
            paleGold.fade(0.5));
}

constexpr int kStoreys = 7;
constexpr double kTowerTop = 20, kStorey = 13; // heights in the picture of the tower

/** The tower from afar, dark. */
void tower(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    Canvas body = canvas.blank();
    body.fill(moved(outline("M0 -16 L3 2 L-3 2 Z"), middle, kTowerTop), gold);
    for (int storey = 0; storey < kStoreys; ++storey) {
        const double half = 10 + storey * 1.7, y = kTowerTop + storey * kStorey;
        body.fill(box(middle - half, y, half * 2, kStorey),
                  Paint::across(middle - half, middle + half, {slate, dusk, slate, ink}));
        for (const double window : {-0.55, 0.0, 0.55})
            body.fill(box(middle + window * half - 1.8, y + 6, 3.6, 5), night);
        body.fill(stretched(outline("M-1.45 0 C-1.1 0.3 -0.8 0 -0.7 -0.4 L0.7 -0.4 C0.8 0 1.1 0.3 "
                                    "1.45 0 C1.2 0.8 0.6 0.7 0 0.7 C-0.6 0.7 -1.2 0.8 -1.45 0 Z"),
                            middle, y, half, 6),
                  Paint::down(y - 3, y + 5, {mist, dusk, ink}));
    }
    glow(canvas, box(middle - 16, kTowerTop, 32, kStoreys * kStorey), 5, night.fade(0.9));
    canvas.draw(body);
}

/** The lit windows of one storey. */
void storey(Canvas& canvas) {
    const double middle = canvas.width() / 2.0, high = canvas.height() / 2.0;
    canvas.fill(
        disc(middle, high, middle),
        Paint::around(middle, high, middle, {ember.fade(0.8), ember.fade(0.3), ember.fade(0)}));
    for (const double window : {-9.0, 0.0, 9.0})
        canvas.fill(box(middle + window - 2.6, high - 3.5, 5.2, 7), paleGold.mix(white, 0.4));
}

} // namespace

static const Room samsara([]() -> Pictures {
    return {
        {"samsara/arrow", 96, 96, "arrow to tap for a step; points up", arrow},
        {"samsara/goal", 160, 160, "light of a chest in the dark", goal},
        {"samsara/eyes", 64, 32, "eyes of a monster in the dark", eyes},
        {"samsara/tower", 64, 124, "the tower, with seven storeys", tower},
        {"samsara/storey", 56, 56, "the lit storey of the tower", storey},
        {"samsara/lamplight", 256, 256, "light around the hero, much enlarged", lamplight},
        {"samsara/passed", 120, 120, "cell that the hero has passed", passed},
        {"samsara/reached", 120, 120, "cell that the hero can step on", reached},
        {"samsara/trail", 64, 64, "footprints to the next monster; they lead up", trail},
    };
});
