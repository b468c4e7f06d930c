#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"

#include <cmath>

using namespace palette;

namespace {

constexpr int kHells = 8;
constexpr double kStep = 72; // between two lamps

/** Where the lamp of a hell hangs: the road winds. */
double heightOf(int hell) {
    return 44 + 9 * std::sin(hell * 1.9);
}

/** A road of stepping stones to the gate at its end, with an unlit lamp beside each hell. */
void road(Canvas& canvas) {
    const double width = canvas.width(), foot = canvas.height() - 26;
    glow(canvas, box(50, foot - 44, width - 100, 46, 20), 16, night.fade(0.85));
    Chance chance(61);
    Canvas stones = canvas.blank();
    for (double x = 46; x < width - 40; x += 25) {
        const double y = foot + 5 * std::sin(x / 60);
        stones.fill(oval(x, y, chance.between(9, 12), chance.between(4.5, 6)),
                    slate.mix(ash, chance.between(0.2, 0.6)));
    }
    emboss(stones, 3, 1);
    canvas.draw(stones);
    for (int hell = 0; hell < kHells; ++hell) {
        const double x = width / 2 + (hell - (kHells - 1) / 2.0) * kStep, y = heightOf(hell);
        canvas.stroke(line(x, foot, x, y - 24), 4, bronze.mix(night, 0.3));
        canvas.stroke(line(x - 1, foot, x - 1, y - 24), 1, gold.fade(0.5));
        Canvas lamp = canvas.blank();
        landscape::lantern(lamp, x, y, 32, 0);
        lamp.eachPixel([](int, int, uint32_t& pixel) { // unlit: dark, cold paper
            const uint32_t alpha = pixel >> 24;
            const uint32_t light =
                ((pixel >> 16 & 255) + 2 * (pixel >> 8 & 255) + (pixel & 255)) / 4;
            pixel =
                alpha << 24 | light * 80 / 255 << 16 | light * 100 / 255 << 8 | light * 130 / 255;
        });
        canvas.draw(lamp);
    }
}

/** Covers an unlit lamp. */
void lamp(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    shine(canvas, middle, middle, middle, ember, 0.6);
    landscape::lantern(canvas, middle, middle, 32, 0.6);
}

} // namespace

static const Room hellRoad([]() -> Pictures {
    return {
        {"hell_road/road", 680, 112, "the road through eight hells, with its lamps", road},
        {"hell_road/lamp", 96, 96, "the lamp of a hell that has been won", lamp},
    };
});
