/*
 * Paints a tilted hand and two arrows that explain dragging. Both arrows go through way(), which
 * centres a shape and lights it, so they differ only in their outline. The static Room takes a
 * function that lists each picture with its name, size, purpose and painter.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"

using namespace palette;

namespace {

/** A hand that drags something: the tip of its finger is near the top left. */
void finger(Canvas& canvas) {
    // The fingertip is drawn around the origin, so turning and shifting the parts brings it to
    // 30,14. The purpose text of lesson/finger states the same point and has to change with these
    // numbers.
    constexpr double kX = 30, kY = 14, kTilt = -20; // of the fingertip
    const auto placed = [](const Path& part) { return moved(part, kX, kY, 1, kTilt); };
    const Colour skin = moon.mix(ember, 0.22), line = bronze.mix(night, 0.6);
    const Path sleeve = placed(box(-4, 54, 33, 17, 4));
    const Path hand = placed(
        outline("M-7 0 C-7 -9 7 -9 7 0 L7 22 C11 17 17 19 18 24 C22 21 27 23 27 28 C32 27 35 31 "
                "34 36 C34 46 30 50 28 58 L-2 58 C-4 50 -14 42 -19 34 C-22 28 -15 23 -10 28 L-7 31 "
                "Z"));
    canvas.fill(disc(kX, kY, 14), Paint::around(kX, kY, 14, {white.fade(0.9), ember.fade(0)}));
    glow(canvas, both(sleeve, hand), 4, black.fade(0.7));
    // Both outlines come before the fills, which then hide the lines where hand and sleeve
    // overlap.
    for (const Path& part : {sleeve, hand}) canvas.stroke(part, 5, line);
    canvas.fill(sleeve, Paint::across(20, 70, {vermilion, vermilion.mix(night, 0.45)}));
    canvas.fill(hand, Paint::across(12, 66, {skin.mix(white, 0.5), skin, skin.mix(bronze, 0.3)}));
    canvas.stroke(placed(outline("M7 22 L7 35 M18 25 L18 36 M27 29 L27 37")), 2, line.fade(0.8));
}

/** An arrow of light, along which something is dragged. */
void way(Canvas& canvas, const char* shape) {
    // Shapes are drawn around 0,0: on a canvas 96 wide, x from -40 to 40 becomes 8 to 88, which
    // leaves room for the shadow.
    const Path arrow = moved(outline(shape), canvas.width() / 2.0, canvas.height() / 2.0);
    glow(canvas, arrow, 6, black.fade(0.8));
    canvas.stroke(arrow, 4, bronze.mix(night, 0.5));
    canvas.fill(arrow, Paint::down(0, canvas.height(), {white, paleGold, gold}));
}

void oneWay(Canvas& canvas) {
    way(canvas, "M-40 -4 L12 -8 L12 -19 L40 0 L12 19 L12 8 L-40 4 Z");
}

void bothWays(Canvas& canvas) {
    way(canvas, "M-40 0 L-18 -17 L-18 -7 L18 -7 L18 -17 L40 0 L18 17 L18 7 L-18 7 L-18 17 Z");
}

} // namespace

static const Room lessons([]() -> Pictures {
    return {
        {"lesson/finger", 92, 100, "hand that drags; its fingertip is at 30,14", finger},
        {"lesson/way", 96, 56, "where something is dragged; points to the right", oneWay},
        {"lesson/exchange", 96, 56, "two that change places", bothWays},
    };
});
