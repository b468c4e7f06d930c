#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/carpet.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"

#include <algorithm>
#include <cmath>

using namespace palette;

// The stairs of the buddy ranks: they lead to a great lamp, with one step for each rank.

namespace {

constexpr int kSteps = 10;
constexpr double kMiddle = kWidest / 2.0, kTop = 330, kHigh = 650; // in the picture
constexpr double kTread = 0.5;                                     // its part of a step
const Colour kStone = dusk.mix(bronze, 0.45);

/** Where a step begins, seen from below: its height in the picture, and half of its width. */
struct Edge {
    double y, half;

    explicit Edge(double step) {
        const double near = std::pow(step / kSteps, 2);
        y = kTop + kHigh * near;
        half = 90 + 740 * near;
    }
};

/** The step at a height in the picture, with its fraction. */
double stepAt(double y) {
    return kSteps * std::sqrt((y - kTop) / kHigh);
}

/** The light of the great lamp, which falls on the treads. */
double lampAt(double x, double y) {
    return std::exp(-std::hypot((x - kMiddle) * 0.7, y - kTop) / 260);
}

/** Old slabs, worn in their middle and lit at their front edges. */
Colour slabAt(double x, double y) {
    const int step = int(stepAt(y));
    const Edge far(step), near(step + 1);
    const double along = (y - far.y) / (near.y - far.y);
    const bool isTread = along < kTread;
    const double slab = (x - kMiddle) / near.half * 3.5 + (step % 2 ? 0.5 : 0) + 20;
    const double joint =
        std::min(slab - std::floor(slab), std::ceil(slab) - slab) * near.half / 3.5;
    const double wear = cloudNoise(float(x * 0.03), float(y * 0.08), 361, 4) - 0.5;
    const double tone = 0.3 * (speckle(int(slab), step, 362) - 0.5) + 0.7 * wear;
    Colour stone = kStone.mix(tone > 0 ? agedPaper : night, std::abs(tone));
    stone = stone.mix(night, isTread ? 0.3 : 0.55 + 0.25 * along);
    stone = stone.mix(ember.mix(paleGold, 0.5), (isTread ? 0.55 : 0.2) * lampAt(x, y));
    const double edge = (kTread - along) * (near.y - far.y);
    if (edge > 0 && edge < 3) stone = stone.mix(paleGold, 0.3);
    return stone.mix(night, 0.7 * ramp(2.4, 0.8, joint));
}

/** A low wall beside a step, which carries a lantern. */
void post(Canvas& canvas, double side, int step) {
    const Edge far(step), near(step + 1);
    const double wide = 16 + 0.075 * near.half, high = 10 + 0.05 * near.half;
    const double left = kMiddle + side * (near.half + wide / 2) - wide / 2, top = far.y - high;
    Canvas wall = canvas.blank();
    const Colour stone = kStone.mix(ember, 0.3 * lampAt(left, far.y));
    wall.fill(box(left, top, wide, near.y - top + 2),
              Paint::down(top, near.y, {stone.mix(night, 0.3), stone.mix(night, 0.65)}));
    wall.fill(box(left - 3, top - high * 0.3, wide + 6, high * 0.5, 2), stone.mix(paleGold, 0.12));
    fray(wall, 1.6, 9, uint32_t(363 + step));
    emboss(wall, 3, 0.7);
    brushwork(wall);
    canvas.draw(wall);
    const double size = 16 + 0.075 * near.half, x = left + wide / 2, y = top - high * 0.3;
    canvas.stroke(line(x, y, x, y - size * 0.5), 2 + size * 0.06, bronze);
    landscape::lantern(canvas, x, y - size * 1.1, size, 0.8);
}

void flight(Canvas& canvas) {
    Canvas steps = canvas.blank();
    const int height = canvas.height();
    steps.eachPixel({0, int(kTop) + 1, kWidest, height}, [](int x, int y, uint32_t& pixel) {
        if (std::abs(x - kMiddle) < Edge(std::ceil(stepAt(y))).half) pixel = toPixel(slabAt(x, y));
    });
    fray(steps, 1.6, 9, 364);
    canvas.draw(steps);
    for (int step = 0; step < kSteps; ++step) {
        const Edge far(step), near(step + 1);
        const Colour wool = vermilion.mix(night, 0.15 + 0.05 * step); // the lamp is far away below
        const double front = std::lerp(far.y, near.y, kTread), half = near.half * 0.2;
        carpet::runner(canvas, kMiddle, {far.y, half * 0.96}, {front, half}, wool.mix(ember, 0.2));
        carpet::runner(canvas, kMiddle, {front, half}, {near.y, half}, wool.mix(night, 0.35));
        for (const double side : {-1.0, 1.0}) post(canvas, side, step);
    }
}

void stairs(Canvas& canvas) {
    landscape::sky(canvas, night, slate.mix(bronze, 0.3), 700, 351);
    interiors::stars(canvas, 320, 560, 352);
    landscape::mountains(canvas, {620, 300, 200, ink, slate.mix(bronze, 0.25), kMiddle, 353, 0.5});
    landscape::mist(canvas, 560, 90, dusk.fade(0.6), 354);
    interiors::pool(canvas, kMiddle, 190, 520, ember, 0.6);
    flight(canvas);
    landscape::pagoda(canvas, kMiddle, kTop + 8, 190, 4, ink.mix(bronze, 0.3), 1);
    landscape::lantern(canvas, kMiddle, 118, 96, 1);
    landscape::mist(canvas, 900, 60, dusk.fade(0.5), 355);
    landscape::petals(canvas, 16, 10, 22, 356);
    landscape::vignette(canvas, 0.8);
    grain(canvas, 0.025);
}

} // namespace

static const Room rankStairs([]() -> Pictures {
    return {{"place/stairs", kWidest, 960, "background of the buddy ranks", stairs}};
});
