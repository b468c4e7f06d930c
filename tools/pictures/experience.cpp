#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

namespace {

constexpr Colour lacquer = 0x3a1712, timber = 0x5a3520;

/** A wooden lantern with a transparent window, behind which the light is shown. */
void lantern(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2;
    canvas.stroke(disc(middle, 16, 10), 4, gold);
    Canvas body = canvas.blank();
    body.fill(
        outline("M160 22 C190 26 250 52 312 84 L300 100 L20 100 L8 84 C70 52 130 26 160 22 Z"),
        Paint::down(22, 100, {timber.mix(ember, 0.3), timber, lacquer}));
    body.fill(
        box(24, 98, width - 48, 156, 6),
        Paint::across(24, width - 24, {lacquer, timber, timber.mix(ember, 0.2), timber, lacquer}));
    body.fill(box(8, 250, width - 16, 26, 6), Paint::down(250, 276, {timber, lacquer}));
    Canvas window = canvas.blank();
    window.fill(box(40, 116, 240, 116, 3), black);
    body.keepOutside(window, 0, 0);
    emboss(body, 4, 1);
    canvas.draw(body);
    ornaments::wire(canvas, box(40, 116, 240, 116, 3), 5);
    for (const double x : {100.0, 160.0, 220.0})
        canvas.stroke(line(x, 118, x, 230), 3, lacquer.mix(gold, 0.25));
    canvas.stroke(line(42, 174, 278, 174), 3, lacquer.mix(gold, 0.25));
    for (const double x : {14.0, 306.0}) {
        canvas.stroke(line(x, 90, x, 128), 2, gold);
        canvas.fill(box(x - 4, 128, 8, 26, 3), vermilion);
    }
    ornaments::lotus(canvas, middle, 94, 1);
}

/** The light that fills the lantern. */
void light(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    canvas.fill(box(0, 4, width, height - 4),
                Paint::down(4, height, {white, paleGold, ember, bronze}));
    canvas.fill(box(0, 0, width, 9, 4), white.mix(paleGold, 0.4));
    Canvas sparks = canvas.blank();
    for (int number = 0; number < 30; ++number)
        sparks.fill(disc(width * speckle(number, 1, 77),
                         12 + (height - 14) * speckle(number, 2, 77),
                         1 + 2 * speckle(number, 3, 77)),
                    white.fade(0.7));
    canvas.draw(sparks);
}

} // namespace

static const Room experienceLantern([]() -> Pictures {
    return {
        {"experience/lantern", 320, 280,
         "lantern with an empty window of 240x116, in which light rises", lantern},
        {"experience/light", 182, 136, "light in the lantern", light},
    };
});
