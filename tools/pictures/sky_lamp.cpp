/*
 * Paints one picture, a glowing paper lantern with a flame under it, and hands it to the gallery
 * through a static object that is built when the program starts.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"

using namespace palette;

// The game in which the hero wins sky lamps.

namespace {

constexpr Colour darkRed = 0x5a1d16;

/** A card of the sky-lamp game: a lantern that hides some lamps. */
void skyLantern(Canvas& canvas) {
    const Path paperBody =
        outline("M90 12 C44 12 24 34 28 76 L50 176 L130 176 L152 76 C156 34 136 12 90 12 Z");
    glow(canvas, paperBody, 14, ember.fade(0.8));
    // The paper gets a canvas of its own, so that the relief is made from its shape alone and not
    // from the glow behind it.
    Canvas body = canvas.blank();
    // The centre lies low, near the flame: the top of the paper at y 12 is 152 of the 170 units
    // away and so comes close to the darkest colour.
    body.fill(paperBody, Paint::around(90, 164, 170, {white, paleGold, ember, vermilion, darkRed}));
    emboss(body, 8, 0.6);
    canvas.draw(body);
    canvas.stroke(
        outline("M90 14 L90 174 M58 22 C46 60 54 120 68 174 M122 22 C134 60 126 120 112 174"), 1.6,
        darkRed.fade(0.5));
    canvas.fill(lettering("愿", 90, 92, 46), darkRed.fade(0.75));
    canvas.fill(box(46, 172, 88, 9, 4), Paint::across(46, 134, {bronze, paleGold, bronze}));
    const Path flame =
        outline("M90 160 C96 174 106 180 103 191 C100 202 80 202 77 191 C74 180 84 174 90 "
                "160 Z");
    glow(canvas, flame, 6, ember);
    canvas.fill(flame, Paint::down(160, 200, {white, paleGold, ember}));
}

} // namespace

static const Room skyLamp([]() -> Pictures {
    return {
        {"sky_lamp/lantern", 180, 210, "hides some sky lamps", shining(skyLantern)},
    };
});
