/*
 * Paints draped cloth, tied curtains, festoons and smoke pixel by pixel on blank canvases, which
 * are then laid on the target. For cloth, a pixel's place is counted in folds and bent by noise;
 * foldLight() makes a brightness of it and lit() a colour. Curtains and festoons also get a
 * blurred shadow below the cloth, and cords, fringes or tassels above it, so the order of drawing
 * matters. The seed selects the noise.
 */
#include "tools/pictures/drapery.h"

#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace palette;

namespace drapery {

/** The light of a fold from 0 to 1; `along` counts folds. */
static double foldLight(double along) {
    const double wave = 0.5 + 0.5 * std::sin(along * 2 * std::numbers::pi);
    // The power darkens the middle tones (0.5 becomes about 0.38), so that the hollows look wider
    // than the ridges.
    return std::pow(wave, 1.4);
}

static Colour lit(const Colour& colour, double light) {
    // Both branches meet at 0.5 with 0.15 of night, so no seam shows. At 0 the share of night is
    // 0.9; at 1 a quarter of pale gold has been mixed in.
    return light < 0.5 ? colour.mix(night, 0.9 - 1.5 * light)
                       : colour.mix(paleGold, 0.5 * (light - 0.5)).mix(night, 0.15);
}

void cloth(Canvas& canvas, const Path& shape, double top, double fold, const Colour& colour,
           uint32_t seed) {
    Canvas mask = canvas.blank(), folds = canvas.blank();
    mask.fill(shape, white);
    const Canvas::Area area = mask.painted(1);
    folds.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
        // The noise changes slowly with the height, so the folds sway but still hang; it is
        // measured from `top` and thus moves with the cloth.
        const double bend = 1.6 * noise(float(x * 0.012), float((y - top) * 0.004), seed);
        // Whole-number division gives three rows the same speck, which makes short upright
        // threads.
        const double weave = 0.08 * (speckle(x, y / 3, seed) - 0.5);
        pixel = toPixel(lit(colour, foldLight(x / fold + bend) + weave));
    });
    folds.keepInside(mask);
    glow(canvas, moved(shape, 0, 6), 10, black.fade(0.7));
    canvas.draw(folds);
}

void curtain(Canvas& canvas, double edge, double reach, double tie, const Colour& colour,
             uint32_t seed) {
    const double height = canvas.height();
    /** Its width at a height: it narrows to the cord, and widens a little below it. */
    const auto widthAt = [&](double y) {
        const double above = std::clamp(y / tie, 0.0, 1.0);
        // At the cord this gives 1 - 0.62 = 0.38, where the lower branch starts, so the border has
        // no step; at the bottom the width is 0.58.
        if (y < tie) return 1 - 0.62 * std::pow(above, 2.6);
        return 0.38 + 0.2 * std::min(1.0, std::sqrt((y - tie) / (height - tie)));
    };
    const double side = reach < 0 ? -1 : 1, wide = std::abs(reach);
    Canvas folds = canvas.blank();
    folds.eachPixel([&](int x, int y, uint32_t& pixel) {
        // `place` is 0 at the edge and 1 at the free border, whichever way the curtain reaches:
        // with edge 1000 and reach -300, x = 700 at the top gives 1. A reach of 0 would divide by
        // zero. Down to -2 the cloth continues behind the edge.
        const double own = wide * widthAt(y), place = (x - edge) * side / own;
        if (place > 1 || place < -2) return;
        const double bend = 0.8 * noise(float(place * 3), float(y * 0.006), seed);
        const double shade = place > 0.9 ? 1 - 4 * (place - 0.9) : 1;
        const double pinched = std::exp(-std::pow((y - tie) / 46, 2)) * 0.3;
        // The 5.5 folds are spread over the current width, so they crowd together towards the
        // cord.
        pixel = toPixel(lit(colour, (foldLight(place * 5.5 + bend) - pinched) * shade));
    });
    Canvas shadow = folds.blank();
    shadow.draw(folds);
    // Keeps the alpha byte and clears the colour, which turns the copy into a black silhouette to
    // blur.
    shadow.eachPixel([](int, int, uint32_t& pixel) { pixel &= 0xff000000; });
    blur(shadow, 14);
    canvas.draw(shadow, 0.8, 8 * side, 6);
    canvas.draw(folds);
    // Slightly more than the 0.38 that the cloth measures at the cord, so the cord reaches past
    // it.
    const double end = edge + side * wide * 0.4;
    ornaments::wire(canvas, line(edge - side * 20, tie - 12, end, tie + 4), 9);
    ornaments::wire(canvas, line(edge - side * 20, tie + 2, end, tie + 14), 5);
    for (int thread = 0; thread < 9; ++thread)
        canvas.stroke(line(end - side * 12, tie + 12, end - side * (20 - thread * 3.5), tie + 84),
                      2.4, thread % 2 ? gold : bronze.mix(gold, 0.5));
    canvas.fill(disc(end - side * 12, tie + 16, 11),
                Paint::around(end - side * 15, tie + 12, 13, {paleGold, gold, bronze}));
}

void bows(Canvas& canvas, double left, double right, double top, double deep, int count,
          const Colour& colour, uint32_t seed) {
    const double wide = (right - left) / count;
    Canvas folds = canvas.blank();
    const auto edgeAt = [&](double x) {
        const double place = (x - left) / wide, along = place - std::floor(place);
        // The depth is 0.42 of `deep` at the knots and all of it in the middle of a bow: 42 and
        // 100 for 100.
        return deep * (0.42 + 0.58 * std::sin(along * std::numbers::pi));
    };
    folds.eachPixel({std::max(0, int(left)), int(top), std::min(canvas.width(), int(right)),
                     int(top + deep) + 1},
                    [&](int x, int y, uint32_t& pixel) {
                        const double edge = edgeAt(x), down = (y - top) / edge;
                        if (down > 1) return;
                        const double bend = 0.5 * noise(float(x * 0.02), float(y * 0.03), seed);
                        // The folds follow the bow.
                        const double light = foldLight(down * 3.2 + bend) * (1 - 0.3 * down);
                        pixel = toPixel(lit(colour, light));
                    });
    Canvas shadow = folds.blank();
    shadow.draw(folds);
    shadow.eachPixel([](int, int, uint32_t& pixel) { pixel &= 0xff000000; });
    blur(shadow, 12);
    canvas.draw(shadow, 0.8, 0, 12);
    canvas.draw(folds);
    for (double x = left; x < right; x += 4) {
        const double y = top + edgeAt(x);
        canvas.stroke(line(x, y - 3, x, y + 13), 2.2,
                      int(x / 4) % 2 ? gold : gold.mix(bronze, 0.6));
    }
    // One knot more than there are bows, since both ends have one.
    for (int knot = 0; knot <= count; ++knot) {
        const double x = left + knot * wide;
        canvas.fill(box(x - 7, top + 20, 14, 74, 4),
                    Paint::across(x - 7, x + 7, {bronze, gold, paleGold, bronze}));
        canvas.fill(disc(x, top + 20, 15),
                    Paint::around(x - 4, top + 16, 18, {paleGold, gold, bronze}));
    }
}

void smoke(Canvas& canvas, double x, double bottom, double top, double width, const Colour& colour,
           uint32_t seed) {
    Canvas cloud = canvas.blank();
    // The smoke sways by at most 0.6 widths and is 0.8 wide at the top, so at 1.6 widths its light
    // has sunk to about 3 percent and the cut is hardly seen.
    const int left = std::max(0, int(x - width * 1.6)),
              right = std::min(canvas.width(), int(x + width * 1.6));
    cloud.eachPixel({left, std::max(0, int(top)), right, std::min(canvas.height(), int(bottom))},
                    [&](int px, int py, uint32_t& pixel) {
                        const double high = (bottom - py) / (bottom - top);
                        const double sway = 2 * noise(float(high * 4), 0.5F, seed) - 1;
                        // Begins at 0.05 and not at 0, because the next lines divide by it.
                        const double half = width * (0.05 + 0.75 * high);
                        const double off = (px - x - sway * width * 0.6 * high) / half;
                        const double wisps = cloudNoise(float((px - x) / half * 1.3 + high),
                                                        float(py * 0.011), seed + 1, 4);
                        // The last factor lets the smoke appear over the lowest fifth and vanish
                        // over the upper two fifths.
                        const double light = std::exp(-off * off * 2.2) *
                                             std::clamp(wisps * 2.6 - 0.8, 0.0, 1.0) *
                                             std::min({1.0, high * 5, (1 - high) * 2.5});
                        pixel = toPixel(colour.fade(colour.alpha * light));
                    });
    canvas.draw(cloud);
}

} // namespace drapery
