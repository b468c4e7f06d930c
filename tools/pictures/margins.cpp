/*
 * Paints three dark pictures to surround a game on screens of another shape: tiled eaves above,
 * water with lanterns below, and a pillar with hanging lanterns beside it. Each painter covers its
 * canvas first, works from back to front and finishes with a gradient to black, kFade pixels deep,
 * on the side away from the game. The table at the end ties the painters to names and sizes;
 * kDepth and kBreadth serve there and in the painters' own measures, so both change together.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"

#include <cmath>

using namespace palette;
using namespace interiors;

namespace {

/** The pictures end in black, because some screens show more than they contain. */
constexpr int kDepth = 152, kBreadth = 204, kFade = 40;

/** The eaves under which the player looks out into the night. */
void eaves(Canvas& canvas) {
    // The picture is divided from the bottom up: with kDepth at 152 the beam begins at 140 and the
    // tiles end at 124, which leaves 16 pixels for the lower halves of the round tile ends.
    const double width = canvas.width(), edge = kDepth - 12, eave = edge - 16;
    canvas.cover(Paint::down(0, kDepth, {ink.mix(night, 0.7), ink.mix(slate, 0.15)}));
    Canvas tiles = canvas.blank();
    tiles.fill(box(0, 0, width, eave),
               Paint::down(0, eave, {night, ink, slate.mix(ink, 0.55), slate.mix(ink, 0.3)}));
    constexpr double kTile = 32;
    for (double x = kTile / 2; x < width; x += kTile) {
        tiles.fill(box(x - 9, 0, 18, eave),
                   Paint::across(x - 9, x + 9, {dusk.mix(ink, 0.6), slate.mix(ink, 0.4), night}));
        for (double y = eave - 26; y > 0; y -= 30)
            tiles.fill(box(x - 9, y, 18, 2), night.fade(0.6));
    }
    // Laid over the finished tiles, nearly solid at the top and almost clear at the eave, so that
    // the tiles seem to come out of the dark.
    tiles.fill(box(0, 0, width, eave), Paint::down(0, eave, {night.fade(0.85), night.fade(0.05)}));
    canvas.draw(tiles);
    // The round ends of the tiles, lit from below
    for (double x = kTile / 2; x < width; x += kTile) {
        canvas.fill(disc(x, eave, 12), night);
        canvas.fill(
            disc(x, eave, 10.5),
            Paint::around(x, eave + 6, 15, {bronze.mix(ink, 0.3), slate.mix(ink, 0.3), ink}));
        canvas.stroke(disc(x, eave, 6), 1.4, gold.mix(ink, 0.55));
        canvas.fill(disc(x, eave, 2), gold.mix(ink, 0.5));
    }
    canvas.fill(box(0, edge, width, kDepth - edge),
                Paint::down(edge, kDepth, {lacquer.mix(vermilion, 0.15), lacquer.mix(night, 0.5)}));
    canvas.fill(box(0, edge, width, 2), gold.mix(ink, 0.4));
    canvas.fill(box(0, kDepth - 3, width, 3), night);
    canvas.fill(box(0, 0, width, kFade), Paint::down(0, kFade, {black, black.fade(0)}));
}

/** Dark water with lanterns that have drifted away. */
void water(Canvas& canvas) {
    const double width = canvas.width(), shore = 14;
    canvas.cover(Paint::down(0, kDepth, {ink.mix(slate, 0.35), ink, night}));
    Chance chance(61);
    for (int ripple = 0; ripple < 150; ++ripple) {
        // A power above 1 pulls an even draw towards 0, so the ripples crowd near the shore: 0.5
        // becomes about 0.41 and lands at y 70 instead of 81. The range runs from 20 to 142.
        const double y = shore + 6 + std::pow(chance.between(0, 1), 1.3) * (kDepth - 30);
        const double x = chance.between(-40, width), length = chance.between(20, 90);
        canvas.stroke(line(x, y, x + length, y), chance.between(0.8, 1.8),
                      dusk.mix(azure, 0.3).fade(chance.between(0.08, 0.26)));
    }
    landscape::floatingLanterns(canvas, 6, shore, 51);
    canvas.fill(
        box(0, 0, width, shore),
        Paint::down(0, shore, {lacquer.mix(night, 0.4), lacquer.mix(vermilion, 0.12), night}));
    canvas.fill(box(0, shore - 2, width, 2), gold.mix(ink, 0.45));
    canvas.fill(box(0, 0, width, 3), night);
    canvas.fill(box(0, shore, width, 14),
                Paint::down(shore, shore + 14, {black.fade(0.6), black.fade(0)}));
    canvas.fill(box(0, kDepth - kFade, width, kFade),
                Paint::down(kDepth - kFade, kDepth, {black.fade(0), black}));
}

/** The pillar at the left end of the view, with the night behind it. */
void porch(Canvas& canvas) {
    const double height = canvas.height(), post = kBreadth - 34;
    canvas.cover(Paint::down(0, height, {night, ink, ink.mix(slate, 0.4), ink, night}));
    stars(canvas, 26, height * 0.5, 17);
    canvas.stroke(line(74, 0, 74, 168), 1.6, bronze.mix(night, 0.4));
    landscape::lantern(canvas, 74, 190, 38, 0.6);
    landscape::lantern(canvas, 36, 470, 12, 0.6);
    landscape::lantern(canvas, 104, 520, 8, 0.6);
    pillar(canvas, post, 56, lacquer.mix(night, 0.2));
    // The right edge meets the game, so it gets the border, and the left edge gets the fade; a
    // mirrored copy keeps both on the proper sides.
    canvas.fill(box(kBreadth - 6, 0, 6, height), night);
    canvas.fill(box(kBreadth - 8, 0, 2, height), gold.mix(ink, 0.45));
    canvas.fill(box(0, 0, kFade, height), Paint::across(0, kFade, {black, black.fade(0)}));
}

} // namespace

static const Room margins([]() -> Pictures {
    return {
        {"margin/top", 1280, kDepth, "above the game on screens like 4:3", eaves},
        {"margin/bottom", 1280, kDepth, "below the game on the same screens", water},
        {"margin/side", kBreadth, 720,
         "left of the game on very long screens, mirrored at the right", porch},
    };
});
