/*
 * Paints a glass urn with seven small souls in it and bronze rings at its neck and foot, and
 * registers it with the gallery. The layers go from back to front: light, glass, souls, a
 * reflection on the glass, metal. Glass and rings are embossed on canvases of their own before
 * they are drawn on the picture.
 */
#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

using namespace palette;
using namespace interiors;

namespace {

constexpr Colour soulGreen = 0x6fe0bd;

/** The urn for the souls that the hero has robbed. */
void urn(Canvas& canvas) {
    const double x = canvas.width() / 2.0;
    pool(canvas, x, 96, 104, soulGreen, 0.55);
    const Path glass = outline("M66 46 C30 62 22 96 30 128 C38 158 70 168 104 168 C138 168 170 158 "
                               "178 128 C186 96 178 62 142 46 Z");
    Canvas body = canvas.blank();
    body.fill(glass, Paint::around(x, 118, 100,
                                   {white, soulGreen, jade, deepJade.mix(night, 0.2), night}));
    emboss(body, 9, 0.6);
    canvas.draw(body);
    Canvas souls = canvas.blank();
    // The fixed seed gives the same souls in each run. Each soul takes its height first and then
    // its size, so one more draw in the loop would change the souls after it.
    Chance chance(631);
    for (int number = 0; number < 7; ++number) {
        // With a width of 208, x is 104 and the souls stand at 56, 72 and so on up to 152.
        const double at = x - 48 + number * 16, y = chance.between(92, 142),
                     size = chance.between(0.5, 0.95);
        pool(souls, at, y, 26 * size, white, 0.5);
        souls.fill(moved(outline("M0 -26 C13 -10 17 0 13 10 C9 18 -9 18 -13 10 C-17 0 -9 -8 -6 -14 "
                                 "C-4 -9 -2 -9 0 -26 Z"),
                         at, y, size),
                   Paint::down(y - 26 * size, y + 14 * size, {soulGreen.fade(0.2), white}));
        for (const double eye : {-4.5, 4.5})
            souls.fill(oval(at + eye * size, y + 3 * size, 1.9 * size, 3 * size), deepJade);
    }
    canvas.draw(souls);
    canvas.stroke(outline("M52 66 C38 84 36 108 42 128"), 5, white.fade(0.5));
    // Bronze at its neck and its foot
    const auto band = [&](double left, double top, double width, double height) {
        const Path ring = box(left, top, width, height, 6);
        glow(canvas, moved(ring, 0, 3), 3, black.fade(0.7));
        Canvas metal = canvas.blank();
        metal.fill(ring, Paint::across(left, left + width, {bronze, gold, paleGold, gold, bronze}));
        emboss(metal, 4, 0.9);
        canvas.draw(metal);
    };
    // The ring at 34 hides the upper edge of the glass at 46. The next one reaches from 20 to 35
    // and so overlaps it by one unit, which leaves no gap.
    band(58, 34, 92, 18);
    band(66, 20, 76, 15);
    band(50, 160, 108, 18);
    ornaments::lotus(canvas, x, 20, 0.8);
    brushwork(canvas, 0.5);
}

} // namespace

static const Room soulRobbing([]() -> Pictures {
    return {{"soul_robbing/urn", 208, 186, "holds the souls that the hero has robbed", urn}};
});
