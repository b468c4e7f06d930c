/*
 * Paints a parcel in red paper, tied with a gold ribbon, and lists it for the gallery. The layers
 * go on from back to front: shadow, paper with its pattern, ribbon, bow, knot. What gets embossed
 * is first painted on a blank canvas of its own, so that the relief follows that shape and not
 * what is already in the picture. The static object at the end hands over the name, size, purpose
 * and painter.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

using namespace palette;
using namespace interiors;

namespace {

/** A task that is not available yet, wrapped in red paper. */
void wrapped(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    const Path parcel = box(8, 8, width - 16, height - 20, 8);
    const Colour red = vermilion.mix(lacquer, 0.55);
    glow(canvas, moved(parcel, 0, 4), 5, black.fade(0.8));
    Canvas paperwork = canvas.blank();
    paperwork.fill(parcel,
                   Paint::down(8, height - 12, {red.mix(ember, 0.15), red, red.mix(night, 0.4)}));
    Canvas clouds = canvas.blank();
    // Odd rows are shifted by 22, half the distance of 44, so the scrolls stand like bricks. The
    // last one starts at 12 * 44 - 20 = 508, beyond a width of 500.
    for (int row = 0; row < 3; ++row)
        for (int cloud = 0; cloud < 13; ++cloud)
            clouds.stroke(ornaments::scroll(cloud * 44.0 - 20 + row % 2 * 22, 12 + row * 28, 0.6),
                          1.6, gold.fade(0.28));
    // The pattern runs over the edges, so it is cut to the parcel before it is laid on it.
    clouds.keepInside(paperwork);
    paperwork.draw(clouds);
    emboss(paperwork, 5, 0.8);
    canvas.draw(paperwork);
    // A ribbon, and the knot that holds it
    const auto metal = [&](double top, double bottom) {
        return Paint::down(top, bottom, {paleGold, gold, bronze});
    };
    // At height 118 this band lies from 49 to 61. Its middle, 55, is height / 2 - 4, where the
    // loops meet and the knot sits: move them together.
    canvas.fill(box(8, height / 2 - 10, width - 16, 12), metal(height / 2 - 10, height / 2 + 2));
    canvas.fill(box(middle - 7, 8, 14, height - 20),
                Paint::across(middle - 7, middle + 7, {bronze, paleGold, gold, bronze}));
    // One curve serves both loops, as side mirrors it around the middle. The knot comes later
    // because it covers the point where they meet.
    for (const double side : {-1.0, 1.0}) {
        const Path bow = [=](cairo_t* pen) {
            const double y = height / 2 - 4;
            cairo_move_to(pen, middle, y);
            cairo_curve_to(pen, middle + side * 20, y - 34, middle + side * 62, y - 30,
                           middle + side * 54, y - 2);
            cairo_curve_to(pen, middle + side * 50, y + 18, middle + side * 22, y + 12, middle, y);
        };
        glow(canvas, moved(bow, 0, 3), 3, black.fade(0.6));
        Canvas loop = canvas.blank();
        loop.fill(bow, metal(height / 2 - 36, height / 2 + 14));
        emboss(loop, 5, 0.9);
        canvas.draw(loop);
    }
    Canvas knot = canvas.blank();
    knot.fill(disc(middle, height / 2 - 4, 14),
              Paint::around(middle - 4, height / 2 - 9, 18, {white, paleGold, gold, bronze}));
    emboss(knot, 4, 0.9);
    canvas.draw(knot);
}

} // namespace

static const Room gifts([]() -> Pictures {
    return {{"gifts/wrapped", 500, 118, "a task that is not available yet", wrapped}};
});
