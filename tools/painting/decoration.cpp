/*
 * Paints from back to front with filled and stroked outlines, straight onto the caller's canvas;
 * only the pagoda and the scattered petals also use canvases of their own, because a blur changes
 * everything on a canvas. Shapes are written in small units of their own, then scaled and moved
 * into place, while gradients use the coordinates of the pen and have to be worked out again from
 * the same position and size. The glows painted here are discs whose gradient ends in a fully
 * transparent colour, so that no rim shows. Whatever is scattered gets its places and sizes from a
 * Chance made from the caller's seed.
 */
#include "tools/painting/decoration.h"

#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"

#include <algorithm>
#include <cmath>

using namespace palette;

namespace landscape {

// Walls and roofs go to one canvas and windows to another, so that the windows can be drawn twice,
// sharp and blurred. `lit` fades the windows and the halo, but not the walls.
void pagoda(Canvas& canvas, double x, double y, double height, int storeys, const Colour& wall,
            double lit) {
    static const Path roof = outline("M-1.55 -0.2 C-1.1 0 -0.7 -0.25 -0.55 -0.5 L0.55 -0.5 "
                                     "C0.7 -0.25 1.1 0 1.55 -0.2 C1.2 0.22 0.6 0.18 0 0.18 "
                                     "C-0.6 0.18 -1.2 0.22 -1.55 -0.2 Z");
    // The extra 0.9 leaves room above the last storey for its roof and the spire. With a height of
    // 590 and 5 storeys, each storey is 100 pixels high.
    const double storey = height / (storeys + 0.9);
    canvas.fill(disc(x, y - height * 0.45, height * 0.8),
                Paint::around(x, y - height * 0.45, height * 0.8,
                              {ember.fade(0.3 * lit), ember.fade(0.1 * lit), ember.fade(0)}));
    Canvas tower = canvas.blank(), lights = canvas.blank();
    double foot = y;
    for (int level = 0; level < storeys; ++level, foot -= storey) {
        // Storeys get narrower upwards: with 5 of them, `half` falls from 0.95 to 0.55 of a
        // storey's height.
        const double half = storey * (0.95 - 0.5 * level / storeys), top = foot - storey;
        tower.fill(box(x - half * 0.72, top, half * 1.44, storey),
                   Paint::across(x - half, x + half, {wall, wall.mix(dusk, 0.25), wall}));
        // The roof sits on the top edge of its wall. The wall of the next storey starts at that
        // edge and is painted later, so it hides the middle of this roof and leaves the eaves.
        tower.fill(stretched(roof, x, top, half, storey),
                   Paint::down(top - storey * 0.5, top + storey * 0.2,
                               {wall.mix(dusk, 0.5), wall.mix(night, 0.6)}));
        // The centres of the windows are 0.42 of `half` apart. The outer ones end at 0.55, inside
        // the wall, which reaches 0.72.
        for (int window = -1; window <= 1; ++window)
            lights.fill(box(x + (window * 0.42 - 0.13) * half, foot - storey * 0.62, half * 0.26,
                            storey * 0.45),
                        Paint::down(foot - storey * 0.62, foot - storey * 0.1,
                                    {paleGold.fade(lit), ember.fade(lit)}));
    }
    tower.fill(
        stretched(outline("M-0.1 0 L0 -0.6 L0.1 0 Z"), x, foot - storey * 0.45, storey, storey),
        wall);
    canvas.draw(tower);
    canvas.draw(lights);
    // This changes `lights` itself, so the sharp windows must already be on the canvas. Drawing it
    // again lays their shine over the walls and roofs.
    blur(lights, storey * 0.3);
    canvas.draw(lights);
}

// `size` is the height of the paper body, without caps, cord and tassels. `light` only scales the
// halo; the body keeps its bright colours even at 0.
void lantern(Canvas& canvas, double x, double y, double size, double light) {
    // The thread gets thinner with the lantern, but below a size of 24 it stays at 0.6 pixels, so
    // that it doesn't vanish.
    const double half = size / 2, thread = std::max(0.6, size * 0.025);
    const auto placed = [&](const char* shape) {
        return stretched(outline(shape), x, y, half, half);
    };
    canvas.fill(disc(x, y, size * 2.6),
                Paint::around(x, y, size * 2.6,
                              {ember.fade(0.55 * light), ember.fade(0.2 * light),
                               vermilion.fade(0.05 * light), vermilion.fade(0)}));
    canvas.fill(placed("M-0.5 -1 C-1.25 -0.7 -1.25 0.7 -0.5 1 L0.5 1 C1.25 0.7 1.25 -0.7 0.5 -1 Z"),
                Paint::around(x, y + half * 0.25, size * 0.75,
                              {palette::moon, paleGold, ember, vermilion.mix(ember, 0.3),
                               vermilion.mix(night, 0.25)}));
    // The ribs are given for the right half only and mirrored at the axis `x`. They come after the
    // body, which would cover them, and before the caps, which hide their ends.
    canvas.stroke(
        mirrored(placed("M0.18 -1 C0.39 -0.6 0.39 0.6 0.18 1 M0.38 -1 C0.83 -0.6 0.83 0.6 0.38 1"),
                 x),
        thread, vermilion.mix(night, 0.3).fade(0.5));
    canvas.fill(placed("M-0.55 -1.16 L0.55 -1.16 L0.55 -0.96 L-0.55 -0.96 Z M-0.55 0.96 L0.55 0.96 "
                       "L0.55 1.16 L-0.55 1.16 Z"),
                Paint::across(x - half * 0.55, x + half * 0.55, {bronze, gold, bronze}));
    canvas.stroke(placed("M0 -1.16 L0 -1.7"), thread * 1.4, gold);
    canvas.stroke(placed("M0 1.16 L0.05 2.1 M-0.12 1.3 L-0.12 2 M0.16 1.3 L0.2 2"), thread * 1.6,
                  vermilion);
}

// The outlines are in pixels and aren't scaled, so the numbers in the gradient and the ovals have
// to be changed together with them: the paper ends at y + 20, where the opening and its flame are
// painted over it.
void skyLantern(Canvas& canvas, double x, double y) {
    shine(canvas, x, y + 6, 50, ember, 0.5);
    canvas.fill(moved(outline("M-15 20 C-26 -4 -24 -28 0 -30 C24 -28 26 -4 15 20 Z"), x, y),
                Paint::down(y - 30, y + 20, {vermilion.mix(ember, 0.3), ember, paleGold, white}));
    canvas.stroke(moved(outline("M-7 20 C-12 -4 -10 -26 0 -30 C10 -26 12 -4 7 20"), x, y), 0.8,
                  vermilion.fade(0.5));
    canvas.fill(oval(x, y + 20, 15, 3), bronze);
    canvas.fill(oval(x, y + 19, 7, 3), white);
}

/** The reflection of a lantern on the water below it. */
static void reflection(Canvas& canvas, double x, double y, double size) {
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), x, y);
    // Squeezes and stretches both the disc and its gradient: a size of 20 gives a spot that
    // reaches 12 pixels sideways and 38 up and down. Without the restore below, all later painting
    // would be distorted too.
    cairo_scale(canvas.pen(), 0.6, 1.9);
    canvas.fill(disc(0, 0, size), Paint::around(0, 0, size,
                                                {ember.fade(0.6), ember.fade(0.25),
                                                 ember.fade(0.05), ember.fade(0)}));
    cairo_restore(canvas.pen());
}

void floatingLanterns(Canvas& canvas, int count, double shore, uint32_t seed) {
    Chance chance(seed);
    const double reach = canvas.height() - shore;
    for (int number = 0; number < count; ++number) {
        // From far to near, so that near ones cover far ones.
        const double near = std::pow((number + 0.5) / count, 1.8);
        // The power crowds the lanterns towards the shore: of 10, the fifth has a `near` of about
        // 0.24 and the last 0.91. As `near` stays between 0 and 1, each one lies between 4% and
        // 94% of the way from the shore to the lower edge.
        const double x = chance.between(0, canvas.width()), y = shore + reach * (0.04 + 0.9 * near);
        const double size = 5 + 26 * near;
        reflection(canvas, x, y + size * 1.1, size);
        canvas.fill(
            disc(x, y, size * 2.4),
            Paint::around(x, y, size * 2.4, {ember.fade(0.5), ember.fade(0.16), ember.fade(0)}));
        canvas.fill(moved(outline("M-36 -62 L36 -62 L46 4 L-46 4 Z"), x, y, size / 100),
                    Paint::down(y - size * 0.62, y, {vermilion, ember, paleGold, white}));
        // The petals come last, because they cover the lower edge of the paper.
        canvas.fill(moved(outline("M0 26 C-40 30 -74 12 -84 -18 C-62 -18 -48 -8 -40 2 C-36 -8 -28 "
                                  "-14 -20 -18 C-12 -12 -4 -2 0 6 C4 -2 12 -12 20 -18 C28 -14 36 "
                                  "-8 40 2 C48 -8 62 -18 84 -18 C74 12 40 30 0 26 Z"),
                          x, y, size / 100),
                    Paint::down(y - size * 0.18, y + size * 0.28,
                                {Colour(0xf9cfc0), vermilion, vermilion.mix(night, 0.5)}));
    }
}

// The outlines are in hundredths of `length`, with the waterline at 0. The dark shape on the water
// is painted first, so that the hull covers its upper part.
void boat(Canvas& canvas, double x, double y, double length) {
    const double unit = length / 100;
    const auto placed = [&](const char* shape) { return moved(outline(shape), x, y, unit); };
    canvas.fill(placed("M-46 0 C-30 5 30 5 46 0 C30 12 -30 12 -46 0 Z"), night.fade(0.55));
    canvas.fill(
        placed("M-52 -14 C-36 -5 30 -5 54 -17 C48 -2 38 3 26 3 L-28 3 C-40 3 -48 -4 -52 -14 Z"),
        Paint::down(y - 17 * unit, y + 3 * unit, {bronze.mix(night, 0.35), night}));
    canvas.fill(placed("M-24 -8 C-22 -30 14 -30 18 -8 Z"),
                Paint::across(x - 24 * unit, x + 18 * unit,
                              {night, bronze.mix(slate, 0.5), bronze.mix(ember, 0.35)}));
    canvas.stroke(
        placed(
            "M-16 -9 C-14 -24 -10 -26 -6 -26 M-4 -9 C-2 -24 0 -26 2 -25 M8 -9 C8 -20 8 -22 9 -23"),
        0.8 * unit, night.fade(0.6));
    canvas.fill(placed("M-40 -10 C-41 -20 -38 -25 -35 -26 C-31 -25 -29 -20 -30 -10 Z M-44 -26 L-35 "
                       "-34 L-26 -26 Z"),
                night);
    canvas.stroke(placed("M-32 -20 L-50 8"), 1.3 * unit, night);
    canvas.stroke(placed("M40 -12 C42 -26 44 -34 50 -36"), 1.4 * unit, night);
    // The cord of the lantern ends 1.7 * 5.5 = 9.35 units above its centre, at about -35, which is
    // next to the tip of the pole at -36.
    lantern(canvas, x + 51 * unit, y - 26 * unit, 11 * unit);
}

// Three limbs share one Chance, so a draw added to one of them also changes what follows.
void pine(Canvas& canvas, double x, double y, double length, const Colour& colour, uint32_t seed) {
    Chance chance(seed);
    const double size = std::abs(length), way = length < 0 ? -1 : 1;
    // Draws a bent limb as seven straight pieces that get thinner, from about 0.98 to 0.25 of
    // `thickness`. The sine peaks at about two thirds of the way and then turns back. As y grows
    // downwards, a positive `rise` makes the limb hang and a negative one lifts it.
    const auto limb = [&](double fromX, double fromY, double reach, double rise, double thickness) {
        double lastX = fromX, lastY = fromY;
        const int joints = 7;
        for (int joint = 1; joint <= joints; ++joint) {
            const double share = joint / static_cast<double>(joints);
            const double nextX = fromX + way * reach * share;
            const double nextY =
                fromY + rise * std::sin(share * 2.4) + chance.between(-0.02, 0.02) * size;
            canvas.stroke(line(lastX, lastY, nextX, nextY), thickness * (1.1 - share * 0.85),
                          colour);
            lastX = nextX;
            lastY = nextY;
            // Only the first joint is skipped, which keeps the thick end bare. The other six get
            // two tufts each.
            if (share < 0.25) continue;
            for (int tuft = 0; tuft < 2; ++tuft) {
                const double middleX = nextX + chance.between(-0.05, 0.05) * size,
                             middleY = nextY + chance.between(-0.05, 0.01) * size;
                const double spread = size * chance.between(0.05, 0.085);
                for (int needle = 0; needle < 60; ++needle) {
                    // These angles span slightly more than the upper half circle, so the needles
                    // form a fan that points upwards; 0.55 flattens it.
                    const double angle = chance.between(-3.3, 0.15),
                                 reachOut = spread * chance.between(0.6, 1);
                    canvas.stroke(line(middleX, middleY, middleX + reachOut * std::cos(angle),
                                       middleY + reachOut * 0.55 * std::sin(angle)),
                                  std::max(0.8, size * 0.0032),
                                  colour.mix(deepJade, chance.between(0, 0.55)));
                }
            }
        }
    };
    limb(x, y, size, size * 0.16, size * 0.045);
    // Both side limbs start near the main one: at 0.3 of its length it hangs by 0.16 * sin(0.72),
    // about 0.105 of the size, and at 0.15 by about 0.056.
    limb(x + way * size * 0.3, y + size * 0.1, size * 0.5, size * 0.24, size * 0.022);
    limb(x + way * size * 0.15, y + size * 0.05, size * 0.45, -size * 0.1, size * 0.02);
}

void petal(Canvas& canvas, double x, double y, double size, double degrees, const Colour& colour) {
    // The outline is 100 units high, hence the division. Only the outline is turned; the light
    // spot stays above the middle at any angle.
    canvas.fill(moved(outline("M0 -50 C34 -40 40 8 6 50 L0 42 L-6 50 C-40 8 -34 -40 0 -50 Z"), x, y,
                      size / 100, degrees),
                Paint::around(x, y - size * 0.2, size * 0.7,
                              {colour.mix(white, 0.5), colour, colour.mix(vermilion, 0.35)}));
}

void petals(Canvas& canvas, int count, double smallest, double largest, uint32_t seed) {
    Chance chance(seed);
    for (int number = 0; number < count; ++number) {
        const double size = chance.between(smallest, largest);
        // A canvas of its own lets the blur and the opacity affect this petal alone. Twice the
        // size leaves room for turning and blurring: a petal of 48 gets 104 pixels.
        Canvas leaf(static_cast<int>(size * 2) + 8, static_cast<int>(size * 2) + 8);
        petal(leaf, leaf.width() / 2.0, leaf.height() / 2.0, size, chance.between(0, 360),
              Colour(0xf3b6ae));
        // Only the largest petals are blurred, as if they were too near to be in focus: with a
        // largest size of 40, those above 30.
        if (size > largest * 0.75) blur(leaf, size / 12);
        canvas.draw(leaf, chance.between(0.5, 0.95), chance.between(0, canvas.width()),
                    chance.between(0, canvas.height()));
    }
}

void fireflies(Canvas& canvas, int count, double top, double bottom, uint32_t seed) {
    Chance chance(seed);
    for (int number = 0; number < count; ++number) {
        const double x = chance.between(0, canvas.width()), y = chance.between(top, bottom);
        const double size = chance.between(3, 11);
        canvas.fill(disc(x, y, size), Paint::around(x, y, size,
                                                    {white.fade(0.95), paleGold.fade(0.6),
                                                     ember.fade(0.16), ember.fade(0)}));
    }
}

} // namespace landscape
