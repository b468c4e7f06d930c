/*
 * Paints the ribbon behind a change of fight power, once for a gain and once for a loss. Both
 * painters pass their colours and a direction to one function, which works from back to front:
 * ribbon, edge lines, arrow, word. The static Room at the end takes a function that lists the two
 * pictures.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

// Ribbons behind changes of the fight power. The number stands from x = 170 on, and what is beyond
// kEnd may be cut off.

namespace {

constexpr double kEnd = 240;

void ribbon(Canvas& canvas, const Colour& ground, const Colour& light, bool rises) {
    const double height = canvas.height(), middle = height / 2;
    canvas.fill(box(26, 8, kEnd - 26, height - 16),
                Paint::across(26, kEnd, {ground, ground.fade(0.85), ground.fade(0)}));
    for (const double y : {8.0, height - 10})
        canvas.fill(box(26, y, kEnd - 26, 2),
                    Paint::across(26, kEnd, {light, light.fade(0.7), light.fade(0)}));
    // The outline is centred on its origin, from -27 to 27 both ways, so the half turn for a loss
    // leaves it in place.
    const Path arrow = moved(outline("M0 -27 L27 2 L13 2 L13 27 L-13 27 L-13 2 L-27 2 Z"), 34,
                             middle, 1, rises ? 0 : 180);
    glow(canvas, arrow, 6, light.fade(0.7));
    // The relief works on a whole canvas, so the arrow needs a layer of its own.
    Canvas body = canvas.blank();
    body.fill(arrow, rises ? ornaments::gilding(4, height - 4) : Paint(ash));
    emboss(body, 4);
    canvas.draw(body);
    const Path word = lettering("战力", 108, middle, 38);
    glow(canvas, word, 2.5, night, 5);
    canvas.fill(word, Paint::down(middle - 18, middle + 18, {white, light}));
}

void rise(Canvas& canvas) {
    ribbon(canvas, vermilion.mix(night, 0.35), paleGold, true);
}

void fall(Canvas& canvas) {
    ribbon(canvas, slate, mist, false);
}

} // namespace

static const Room notices([]() -> Pictures {
    return {
        {"common/power_rise", 350, 64, "behind a gain of fight power", rise},
        {"common/power_fall", 350, 64, "behind a loss of fight power", fall},
    };
});
