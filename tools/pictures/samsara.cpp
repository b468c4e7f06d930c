#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

// Marks on the floors of the samsara tower.

namespace {

/** An arrow that points up. */
void arrow(Canvas& canvas) {
    const Path shape = outline("M48 4 L88 50 L64 46 L64 88 L48 78 L32 88 L32 46 L8 50 Z");
    glow(canvas, shape, 6, ember.fade(0.9), 4);
    Canvas metal = canvas.blank();
    metal.fill(shape, Paint::down(4, 88, {white, paleGold, gold, ember}));
    emboss(metal, 5, 1);
    canvas.draw(metal);
    canvas.stroke(shape, 2.4, bronze.mix(night, 0.3));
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

} // namespace

static const Room samsara([]() -> Pictures {
    return {
        {"samsara/arrow", 96, 96, "arrow to tap for a step; points up", arrow},
        {"samsara/passed", 88, 88, "cell that the hero has passed", passed},
    };
});
