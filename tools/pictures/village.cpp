/*
 * Paints a village from the water up: a soft shadow, then the streaks of light if it is lit, then
 * the terraces with houses and trees, which cover the upper ends of both. One sequence of chance
 * runs through terraces, house and tree, so each draw shapes all that follows. `lit` must
 * therefore never change how many numbers are drawn, or the village would be rebuilt when its
 * lights go out.
 */
#include "tools/pictures/village.h"

#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/shine.h"

#include <algorithm>
#include <cmath>

using namespace palette;

namespace {

/** A house that stands on (x, y), with a curved roof and light in its windows. */
void house(Canvas& canvas, double x, double y, double width, int storeys, bool lit,
           Chance& chance) {
    const double storey = width * 0.42, wall = width * 0.4;
    for (int level = 0; level < storeys; ++level) {
        // An upper storey is 22 percent of the lowest one's width narrower for each level and
        // begins a quarter storey above the walls below. It is painted after the lower roof and
        // hides that roof's top. Up to five storeys keep a width above 0.
        const double half = wall * (1 - 0.22 * level), foot = y - level * storey * 1.25,
                     top = foot - storey;
        canvas.fill(box(x - half, top, half * 2, storey + 1),
                    Paint::down(top, foot, {ink.mix(bronze, lit * 0.3), night.mix(bronze, 0.2)}));
        const int windows = width > 24 ? 4 : 3;
        for (int window = 0; window < windows; ++window) {
            const double wide = half * 2 / windows, left = x - half + window * wide;
            // The draw stands to the left of `||`, so it also happens when `lit` is false. The
            // other way round, a dark house would use up no numbers. About a fifth of the windows
            // stay dark in a lit village.
            if (chance.between(0, 1) > 0.8 || !lit) continue; // the same houses in the dark
            canvas.fill(box(left + wide * 0.16, top + storey * 0.3, wide * 0.68, storey * 0.5),
                        Paint::down(top, foot, {paleGold, paleGold.mix(ember, 0.5), ember}));
        }
        const double eaves = half * 1.6;
        canvas.fill(stretched(outline("M-1 0.02 C-0.72 0 -0.5 -0.3 -0.42 -0.6 L0.42 -0.6 "
                                      "C0.5 -0.3 0.72 0 1 0.02 C0.8 0.16 -0.8 0.16 -1 0.02 Z"),
                              x, top, eaves, storey),
                    Paint::down(top - storey * 0.6, top + storey * 0.16,
                                {dusk.mix(slate, 0.4), slate.mix(ink, 0.5), night}));
        canvas.stroke(
            line(x - eaves * 0.44, top - storey * 0.6, x + eaves * 0.44, top - storey * 0.6),
            width * 0.05, dusk.mix(mist, 0.25));
        if (lit)
            canvas.stroke(
                line(x - eaves * 0.7, top + storey * 0.13, x + eaves * 0.7, top + storey * 0.13),
                width * 0.035, ember.fade(0.7));
    }
}

/** A round tree in the dark, as high as a house. */
void tree(Canvas& canvas, double x, double y, double height, Chance& chance) {
    for (int bough = 0; bough < 9; ++bough) {
        // From the lowest bough to the highest, the size falls from 0.3 to 0.16 of the height and
        // the sideways scatter from 0.28 to about 0.11, which rounds off the crown.
        const double up = bough / 8.0, size = height * (0.3 - 0.14 * up);
        canvas.fill(disc(x + chance.between(-0.28, 0.28) * height * (1 - up * 0.6),
                         y - height * (0.25 + 0.7 * up), size),
                    ink.mix(deepJade, 0.25 + 0.3 * up));
    }
}

/** Terraces at the foot of the mountain with the houses on them. They bend around it; the lowest
 *  one is the quay. */
void terraces(Canvas& canvas, double middle, double shore, bool lit) {
    Chance chance(52);
    constexpr int kTerraces = 4;
    for (int terrace = 0; terrace < kTerraces; ++terrace) {
        // `near` goes from 0 at the back to 1 at the quay. The half widths are 66, 107, 149 and
        // 190, and the terraces lie 85, 57, 29 and 1 above the shore, each painted over the foot
        // of the one behind.
        const double near = terrace / (kTerraces - 1.0), half = 66 + 124 * near;
        const double bend = 13 * (1 - near), top = shore - 1 - 84 * (1 - near);
        const auto levelAt = [&](double x) {
            return top + bend * std::pow((x - middle) / half, 2);
        };
        // Without a current point, cairo takes the first line as a move. The same edge can so be
        // stroked alone and continue the outline of the stone below.
        const Path edge = [&](cairo_t* pen) {
            for (int step = -12; step <= 12; ++step) {
                const double x = middle + half * step / 12;
                cairo_line_to(pen, x, levelAt(x));
            }
        };
        const Colour stone = slate.mix(ink, 0.4);
        canvas.fill(
            [&](cairo_t* pen) {
                const double foot = std::min(top + 44, shore + 7);
                cairo_move_to(pen, middle - half - 24, foot);
                edge(pen);
                cairo_line_to(pen, middle + half + 24, foot);
                cairo_close_path(pen);
            },
            Paint::down(top, top + 40, {stone.mix(dusk, 0.25), stone, ink}));
        canvas.stroke(edge, 1.5, dusk.mix(ember, lit * 0.4));
        // x moves to the middle of the plot, then past its end, 1.05 to 1.3 widths in all. As
        // walls take 0.8 of the width, those of neighbours stay apart while the eaves may overlap.
        for (double x = middle - half; x < middle + half;) {
            const double width = (15 + 20 * near) * chance.between(0.8, 1.3);
            x += width * 0.55;
            if (chance.between(0, 1) < 0.16)
                tree(canvas, x, levelAt(x) + 1, width * 0.7, chance);
            else
                house(canvas, x, levelAt(x) + 1, width, chance.between(0, 1) < 0.3 ? 2 : 1, lit,
                      chance);
            x += width * chance.between(0.5, 0.75);
        }
    }
    if (lit) shine(canvas, middle, shore - 30, 230, ember, 0.2);
}

/** The lights of the village on the water: streaks below the houses, which the waves cut. */
void lightsOnWater(Canvas& canvas, double middle, double shore) {
    Canvas streaks = canvas.blank();
    Chance chance(53);
    for (int streak = 0; streak < 44; ++streak) {
        // Each streak falls at random within its own strip of 380 / 44, about 8.6 units, so the
        // lights look scattered but leave no wide hole. They begin at shore + 7, where the stone
        // of the quay ends.
        const double x = middle + (2 * (streak + chance.between(0, 1)) / 44 - 1) * 190,
                     length = chance.between(45, 115);
        streaks.fill(box(x, shore + 7, chance.between(2.5, 6), length),
                     Paint::down(shore, shore + length,
                                 {paleGold.fade(0.85), ember.fade(0.6), ember.fade(0)}));
    }
    blur(streaks, 1);
    Canvas waves = canvas.blank();
    waves.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double below = y - shore;
        // Pixels left blank here let no light through. The longest streak ends at 122, within the
        // 130.
        if (below < 0 || below > 130) return;
        const auto wave = [](double across, double down, uint32_t seed) {
            return cloudNoise(static_cast<float>(across), static_cast<float>(down), seed, 2);
        };
        // The noise is pulled out sideways into flat waves. The first one bends them by moving the
        // rows, and the divisor makes them broader towards the viewer.
        const double bent = below + 5 * wave(x * 0.045, below * 0.05, 55);
        const double gap = wave(x * 0.06, bent * 0.62 / (1 + below * 0.006), 54);
        // Below 0.3 the light is cut off, from about 0.44 it is whole, and between them lies a
        // soft edge.
        pixel = toPixel(white.fade(std::clamp((gap - 0.3) * 7, 0.0, 1.0)));
    });
    streaks.keepInside(waves);
    canvas.draw(streaks);
}

} // namespace

void village(Canvas& canvas, double middle, double shore, bool lit) {
    Canvas shade = canvas.blank();
    shade.fill(box(middle - 205, shore, 410, 62),
               Paint::down(shore, shore + 62, {night.fade(0.7), night.fade(0)}));
    blur(shade, 6);
    canvas.draw(shade);
    if (lit) lightsOnWater(canvas, middle, shore);
    terraces(canvas, middle, shore, lit);
}
