/*
 * Paints four pictures for a yard and lists them, with name, size and a short note, in one static
 * Room. The painters take most measures from the canvas they are handed, but some outlines hold
 * fixed coordinates that fit only the listed size. Parts that need a cut or a relief of their own
 * are painted on a blank canvas first and then drawn onto the picture, where later layers cover
 * earlier ones.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/roofs.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"

#include <algorithm>
#include <cmath>

using namespace palette;

// The view of a home with its buildings.

namespace {

/** Mist with soft edges, which hides buildings that are not open yet. */
void nightMist(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double wisps = cloudNoise(float(x * 0.022), float(y * 0.035), 331, 4);
        const double across = std::abs(2 * x / width - 1), down = std::abs(2 * y / height - 1);
        // The exponent 3 gives a rounded box instead of an ellipse: far is 0 in the middle, 1
        // halfway along a side and about 1.26 in a corner.
        const double far = std::pow(std::pow(across, 3) + std::pow(down, 3), 1 / 3.0);
        // With wisps at 0.5 and far at 0.8 this gives 0.57; the smooth curve in the last factor
        // below makes 0.61 of it, and the opacity becomes about 0.45.
        const double thick = std::clamp((1.02 - far + 0.4 * (wisps - 0.5)) * 2.6, 0.0, 1.0);
        // Forces the opacity to 0 from far = 1 outward, whatever the wisps add, so the picture's
        // straight edges stay invisible. Further in than 0.875 it has no effect.
        const double rim = std::clamp((1 - far) * 8, 0.0, 1.0);
        // Moonlight on the drifts
        const double drift = cloudNoise(float(x * 0.011), float(y * 0.03), 337, 2);
        const double lit = std::clamp((drift - 0.4) * 1.5, 0.0, 0.4);
        pixel = toPixel(slate.mix(dusk, 0.2 + 0.9 * std::max(wisps - 0.38, 0.0))
                            .mix(mist, lit)
                            .fade(0.74 * rim * thick * thick * (3 - 2 * thick)));
    });
}

/** Lanterns between two houses of the yard. */
void lanternString(Canvas& canvas) {
    const double width = canvas.width();
    canvas.stroke(outline("M8 12 C60 50 128 50 180 12"), 2.4, Colour(0x3a2a20));
    // The product is largest near the middle, so the lanterns follow the sag of the cord: it adds
    // 15 at 0.52 but 11.5 at 0.26. The cord itself has fixed coordinates for a width of 188.
    for (const auto& [share, size] : {std::pair{0.26, 26.0}, {0.52, 32.0}, {0.77, 26.0}})
        landscape::lantern(canvas, width * share, 28 + 60 * share * (1 - share) + size * 0.7, size,
                           0.8);
}

/** A board under a small roof in the grass, on which two buttons hang. */
void noticeBoard(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    canvas.fill(oval(middle, height - 12, middle - 8, 9), black.fade(0.4));
    const auto wooden = [&](const Path& shape, const Paint& paint) {
        interiors::solid(canvas, shape, paint, 3);
    };
    const Colour wood = interiors::timber.mix(ember, 0.15);
    for (const double x : {24.0, width - 38})
        wooden(box(x, 30, 14, height - 42, 3),
               Paint::across(x, x + 14, {wood.mix(gold, 0.2), wood, wood.mix(night, 0.5)}));
    Canvas planks = canvas.blank(), inside = canvas.blank();
    interiors::boards(planks, planks.whole(), 24, false, wood, 341);
    inside.fill(box(14, 44, width - 28, 146, 4), white);
    // Cut before the relief is made, so that the relief follows the edge of the board and not that
    // of the canvas.
    planks.keepInside(inside);
    emboss(planks, 3, 0.9);
    canvas.draw(planks);
    canvas.fill(box(16, 46, width - 32, 26), Paint::down(46, 72, {black.fade(0.6), black.fade(0)}));
    Canvas roof = canvas.blank();
    // The roof is drawn around x = 0, hence the shift; it is taken back before the relief.
    cairo_translate(roof.pen(), middle, 0);
    architecture::roof(roof, 46, middle - 20, 30,
                       {agedPaper.mix(bronze, 0.55), bronze, Lattice::steps, false, true});
    cairo_identity_matrix(roof.pen());
    emboss(roof, 2, 0.6);
    canvas.draw(roof);
    landscape::lantern(canvas, width - 20, 76, 22, 0.9);
    brushwork(canvas);
}

/** A round carpet on the court, seen from the side. */
void courtCarpet(Canvas& canvas) {
    const double half = canvas.width() / 2.0;
    constexpr Colour red = 0x9a2c28;
    cairo_t* pen = canvas.pen();
    cairo_translate(pen, half, canvas.height() / 2.0);
    // From here on the carpet is a plain circle of radius 100 around the origin; at 250 by 92 the
    // scales 1.25 and 0.46 flatten it.
    cairo_scale(pen, half / 100, canvas.height() / 200.0);
    canvas.fill(disc(0, 2, 98), night.fade(0.5));
    canvas.fill(disc(0, -1, 97),
                Paint::around(-20, -30, 130, {red.mix(ember, 0.25), red, red.mix(night, 0.4)}));
    for (const auto& [radius, thick] : {std::pair{92.0, 3.0}, {84.0, 1.2}, {52.0, 1.6}})
        canvas.stroke(disc(0, -1, radius), thick, gold.mix(night, 0.15));
    for (int petal = 0; petal < 16; ++petal)
        canvas.stroke(moved(outline("M0 -55 C-12 -62 -9 -74 0 -80 C9 -74 12 -62 0 -55 Z"), 0, -1, 1,
                            petal * 22.5),
                      1.8, gold.mix(night, 0.1));
    canvas.fill(moved(lettering("福", 0, 0, 62), 0, 0), gold.mix(paleGold, 0.2).fade(0.85));
    brushwork(canvas);
}

} // namespace

static const Room home([]() -> Pictures {
    return {
        {"home/mist", 380, 260, "covers buildings that are not open yet", nightMist},
        {"home/lanterns", 188, 110, "between two houses of the yard", lanternString},
        {"home/notice_board", 212, 244, "behind the buttons beside the chicken", noticeBoard},
        {"home/carpet", 250, 92, "on the court of the yard", courtCarpet},
    };
});
