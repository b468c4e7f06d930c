/*
 * Paints the separate pictures from which a banquet is put together: a table with its cloth, two
 * kinds of dish, a ring and steam. Both dishes begin with the same plate at the same spot, so one
 * can take the place of the other. Raised parts are painted on a blank canvas, embossed there and
 * then drawn onto the picture, which keeps shadows and flat parts out of the relief. Table and
 * dishes end with the ink finish, after which nothing more is painted on them; ring and steam go
 * without it. Many coordinates are fixed numbers, tied to the sizes listed at the end.
 */
#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

#include <cmath>
#include <numbers>

using namespace palette;

// The table of the banquet, with its dishes.

namespace {

constexpr Colour lacquer = 0x5a1d16, porcelain = 0xe9eef0;

/** The table, seen slightly from above, with a cloth that hangs down at the front. */
void table(Canvas& canvas) {
    // `edge` is the height at which the top ends and the cloth begins. The 22 px below `foot` are
    // for the tassels, which hang 18 px past it.
    const double width = canvas.width(), edge = 128, foot = canvas.height() - 22;
    // The outline is written for a width of 1200, while the cloth follows the canvas; another
    // width needs new numbers here and in the inlaid line below.
    canvas.fill(outline("M26 6 L1174 6 L1196 128 L4 128 Z"),
                Paint::down(6, edge,
                            {lacquer.mix(night, 0.35), lacquer.mix(vermilion, 0.3),
                             lacquer.mix(ember, 0.35)}));
    for (const double x : {210.0, 600.0, 990.0})
        canvas.fill(oval(x, 74, 170, 46),
                    Paint::around(x, 74, 170, {paleGold.fade(0.28), paleGold.fade(0)}));
    canvas.stroke(outline("M60 18 L1140 18 L1156 112 L44 112 Z"), 2, gold.fade(0.5));
    // The cloth falls in folds.
    canvas.eachPixel({4, int(edge), int(width) - 4, int(foot)}, [&](int x, int y, uint32_t& pixel) {
        // 0 at the table's edge and 1 at the hem. It scales the folds, so the cloth is flat where
        // it lies on the edge and waves most at the bottom.
        const double fall = (y - edge) / (foot - edge);
        // Without the noise a fold would repeat about every 132 px (21 times 2 pi); the noise
        // shifts the wave and makes the folds uneven.
        const double fold = std::sin(x / 21.0 + 1.6 * noise(float(x / 60.0), 0, 301)) * fall;
        const Colour cloth = vermilion.mix(lacquer, 0.45 + 0.35 * fall);
        // The sign picks light or shade. A fold of 1 takes 0.18 of ember, and one of -1 takes 0.5
        // of night, since the minus makes that share positive.
        pixel = toPixel(fold > 0 ? cloth.mix(ember, 0.18 * fold) : cloth.mix(night, -0.5 * fold));
    });
    for (const double y : {edge + 16, foot - 12})
        canvas.fill(box(4, y, width - 8, 4),
                    Paint::across(0, width, {bronze, gold, paleGold, gold, bronze}));
    // 60 tassels 20 px apart stand at x = 14 to 1194, which fills a width of 1200.
    for (int tassel = 0; tassel < 60; ++tassel) {
        const double x = 14 + tassel * 20.0;
        canvas.fill(box(x - 3, foot - 4, 6, 22, 3),
                    Paint::down(foot - 4, foot + 18, {gold, bronze}));
    }
    // The rounded rail comes late because it hides the seam between top and cloth, 8 px above the
    // edge and 6 px below.
    canvas.fill(box(0, edge - 8, width, 14, 7),
                Paint::down(edge - 8, edge + 6, {paleGold, gold, bronze}));
    brushwork(canvas);
}

/** A plate with its middle at (110, 118). */
void plate(Canvas& canvas, const Colour& rim) {
    // The shadow goes straight onto the picture, under the china, and takes no part in the
    // embossing.
    canvas.fill(oval(110, 134, 100, 22),
                Paint::around(110, 134, 100, {black.fade(0.7), black.fade(0)}));
    Canvas china = canvas.blank();
    china.fill(oval(110, 118, 98, 30),
               Paint::down(88, 150, {porcelain, porcelain.mix(azure, 0.25), dusk}));
    emboss(china, 4, 0.9);
    canvas.draw(china);
    canvas.stroke(oval(110, 116, 88, 25), 3, rim);
    // The shading runs dark to light, against that of the china around it, so the middle looks
    // hollow.
    canvas.fill(oval(110, 115, 70, 18),
                Paint::down(97, 133, {porcelain.mix(dusk, 0.4), porcelain}));
}

/** A dish that was not eaten yet, in its steamer. */
void dish(Canvas& canvas) {
    constexpr Colour bamboo = 0xd9a860;
    plate(canvas, azure.mix(ink, 0.2));
    Canvas basket = canvas.blank();
    // Bright in the middle and dark at both sides, which makes flat shapes look like round walls.
    const Paint wood = Paint::across(
        36, 184,
        {bamboo.mix(night, 0.5), bamboo, bamboo.mix(white, 0.4), bamboo, bamboo.mix(night, 0.55)});
    // The lower basket comes first and the upper one overlaps it. The oval rounds the bottom: for
    // a top of 82 the box ends at 112 and the oval at 124.
    for (const double top : {82.0, 54.0})
        basket.fill(both(box(38, top, 144, 30), oval(110, top + 30, 72, 12)), wood);
    basket.fill(oval(110, 54, 76, 20), wood);
    emboss(basket, 4, 0.7);
    canvas.draw(basket);
    // The curve's control point is 24 px down, so the ring itself dips 12 px in its middle, just
    // like the oval bottoms of the baskets.
    for (const double y : {66.0, 94.0, 110.0})
        canvas.stroke(moved(outline("M-71 0 Q0 24 71 0"), 110, y), 2.4, bronze.mix(night, 0.3));
    // The middle stitch sits 6 px lower since the upper ring has dipped to y = 78 there, but only
    // to about 70 at the outer two.
    for (const double x : {54.0, 110.0, 166.0}) // where the rings are sewn
        canvas.stroke(line(x, x == 110 ? 74 : 68, x, x == 110 ? 86 : 80), 5,
                      bronze.mix(night, 0.2));
    // The woven lid
    canvas.fill(oval(110, 51, 70, 16), Paint::down(35, 67, {bamboo.mix(white, 0.45), bamboo}));
    Canvas weave = canvas.blank(), lid = canvas.blank();
    // The strips run far beyond the lid on both sides, so the whole oval is crossed; the rest is
    // cut off below.
    for (int strip = -20; strip < 20; ++strip) {
        weave.stroke(line(110 + strip * 9 - 20, 34, 110 + strip * 9 + 20, 68), 1.4,
                     bronze.fade(0.6));
        weave.stroke(line(110 + strip * 9 + 20, 34, 110 + strip * 9 - 20, 68), 1.4,
                     bronze.fade(0.6));
    }
    // Serves as a mask for the weave and is not drawn itself.
    lid.fill(oval(110, 51, 66, 14), white);
    weave.keepInside(lid);
    canvas.draw(weave);
    // A wide dark line with a thin light one 1 px higher gives a round handle.
    canvas.stroke(outline("M96 46 C96 32 124 32 124 46"), 6, bamboo.mix(night, 0.35));
    canvas.stroke(outline("M96 45 C96 31 124 31 124 45"), 2.4, bamboo.mix(white, 0.3));
    brushwork(canvas);
}

/** Every sixth dish, in a large pot. */
void greatDish(Canvas& canvas) {
    plate(canvas, gold);
    Canvas bronzePot = canvas.blank();
    bronzePot.fill(outline("M34 62 C34 112 62 126 110 126 C158 126 186 112 186 62 Z"),
                   Paint::across(34, 186, {bronze.mix(night, 0.4), gold, paleGold, gold, bronze}));
    // The handles are put on the pot's own canvas before embossing, so they share its relief.
    for (const double x : {30.0, 190.0})
        bronzePot.stroke(disc(x, 74, 13), 7, Paint::down(60, 90, {paleGold, bronze}));
    emboss(bronzePot, 4, 1);
    canvas.draw(bronzePot);
    // The soup after this is 9 px narrower at each side and 4 px flatter, which leaves a rim.
    canvas.fill(oval(110, 62, 78, 20), Paint::down(42, 82, {bronze.mix(night, 0.5), gold}));
    canvas.fill(oval(110, 63, 69, 16), Paint::around(110, 63, 69, {ember, vermilion, lacquer}));
    constexpr double kInSoup[][3] = {
        {80, 58, 12}, {112, 54, 14}, {142, 60, 11}, {98, 66, 10}, {126, 67, 10}};
    // Colours go with the places in `kInSoup` by index, so both lists must keep the same length.
    const Colour food[] = {paper, jade, ember.mix(paper, 0.4), vermilion.mix(paper, 0.5), paleJade};
    for (size_t i = 0; i < std::size(food); ++i)
        canvas.fill(disc(kInSoup[i][0], kInSoup[i][1], kInSoup[i][2]),
                    Paint::around(kInSoup[i][0] - 4, kInSoup[i][1] - 4, kInSoup[i][2] * 1.4,
                                  {food[i].mix(white, 0.4), food[i], food[i].mix(night, 0.4)}));
    ornaments::lotus(canvas, 110, 112, 0.9);
    brushwork(canvas);
}

/** The mark around the next dish. */
void selection(Canvas& canvas) {
    // Used for x and y alike, so the canvas must be square. At 240 the ring has a radius of 98,
    // and the 22 px outside it hold the glow and the points of the stars.
    const double middle = canvas.width() / 2.0;
    const Path ring = disc(middle, middle, middle - 22);
    glow(canvas, ring, 10, ember.fade(0.95), 12);
    glow(canvas, ring, 4, paleGold, 5);
    canvas.stroke(ring, 3, white.fade(0.85));
    // A star each 30 degrees; those whose number divides by 3 are large and fall on the right,
    // bottom, left and top.
    for (int spark = 0; spark < 12; ++spark) {
        const double angle = spark * std::numbers::pi / 6;
        const double x = middle + (middle - 22) * std::cos(angle);
        const double y = middle + (middle - 22) * std::sin(angle);
        canvas.fill(star(x, y, spark % 3 ? 6 : 13, spark % 3 ? 2 : 3.4, 4),
                    paleGold.mix(white, 0.4));
    }
}

void steam(Canvas& canvas) {
    Canvas wisps = canvas.blank();
    for (const double x : {20.0, 36.0, 52.0})
        wisps.stroke(moved(outline("M0 74 C-14 58 14 46 0 30 C-10 18 6 12 0 4"), x, 0), 6,
                     Paint::down(4, 76, {white.fade(0.1), white.fade(0.85), white.fade(0.2)}));
    // Blurred before it is drawn, while the wisps are alone on their canvas.
    blur(wisps, 2.2);
    canvas.draw(wisps);
}

} // namespace

static const Room banquet([]() -> Pictures {
    return {
        {"banquet/table", 1200, 300, "table of the banquet; dishes stand 60 px below its far edge",
         table},
        {"banquet/dish", 220, 160, "dish of the banquet", dish},
        {"banquet/great_dish", 220, 160, "every sixth dish", greatDish},
        {"banquet/select", 240, 240, "ring around the next dish", selection},
        {"banquet/steam", 72, 80, "steam above a pot", steam},
    };
});
