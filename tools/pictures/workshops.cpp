/*
 * Paints workshop scenes and single objects from vector outlines, gradients and noise, and hands
 * them as a list of names, sizes and painters to a static Room at the end. The scene painters work
 * from back to front: wall and floor, light, then the things before them, with finish as the last
 * step. Parts that need their own relief or clipping are first painted on a blank canvas and then
 * drawn onto the picture. The painters share no state. Scattered details come from generators with
 * fixed seeds, so a draw that is added or moved shifts the details after it.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/trigrams.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <cmath>
#include <numbers>

using namespace palette;
using namespace landscape;
using namespace interiors;

// Backgrounds of the dialogs that improve heroes and equipment. Panels cover their left part, so
// details are on the right.

namespace {

// Has to be the last call of a scene: the dark edges and the grain lie over what is already
// painted, and anything added later would stand out without them.
void finish(Canvas& canvas) {
    vignette(canvas, 0.8);
    grain(canvas, 0.025);
}

/** A stump with iron bands, which carries the anvil. */
void stump(Canvas& canvas, double x, double foot) {
    // The outline has its origin at the middle of its foot and reaches 96 up from there, so moving
    // it by (x, foot) sets the stump on the floor.
    const Path trunk = moved(outline("M-152 -96 L152 -96 C156 -60 162 -30 186 0 L-186 0 C-162 -30 "
                                     "-156 -60 -152 -96 Z"),
                             x, foot);
    solid(canvas, trunk,
          Paint::across(x - 180, x + 180,
                        {lacquer, timber.mix(bronze, 0.7), bronze.mix(ember, 0.3), timber, night}),
          7);
    Chance chance(307);
    for (int crack = 0; crack < 34; ++crack) {
        // A crack starts 40 to 92 above the foot and runs 40 down, so it ends at the foot at the
        // latest. Its lower end is 8 percent further from the middle, which follows the flare of
        // the trunk: one that starts at x + 100 ends at x + 108.
        const double right = chance.between(-144, 144), top = chance.between(-92, -40);
        canvas.stroke(line(x + right, foot + top, x + right * 1.08, foot + top + 40), 1.8,
                      night.fade(0.5));
    }
    solid(canvas, box(x - 158, foot - 78, 316, 15, 4),
          Paint::across(x - 158, x + 158, {slate, ash.mix(ember, 0.4), slate, ink}), 3);
    // Nine nails, 35 apart, span 280 and therefore run from x - 140 to x + 140, evenly about the
    // middle of the band.
    for (int nail = 0; nail < 9; ++nail)
        canvas.fill(disc(x - 140 + nail * 35, foot - 71, 3.4), paleGold.mix(ash, 0.4));
}

/** A block of iron with a horn on its stump, with the two pieces before the fire on it. */
void anvil(Canvas& canvas, double x, double foot) {
    stump(canvas, x, foot);
    // The body of the anvil ends 116 below this line, which is 82 above the foot, while the stump
    // reaches 96 up. The iron thus covers the upper 14 of the stump and no gap shows between them.
    const double top = foot - 198;
    // The gradient is given in canvas coordinates and shared by body and horn, so that both have
    // the same tone at the same height and look like one piece.
    const Paint iron =
        Paint::down(top + 18, top + 118,
                    {ash.mix(ember, 0.45), slate.mix(bronze, 0.45), slate.mix(bronze, 0.2), ink});
    solid(canvas,
          moved(outline("M-206 22 L206 22 L206 92 C180 96 166 104 162 116 L-162 116 C-166 104 -180 "
                        "96 -206 92 Z"),
                x, top),
          iron, 7);
    // The horn, on which rings and helmets get their curve
    solid(canvas,
          moved(outline("M-200 24 C-246 20 -276 14 -292 6 C-284 46 -250 78 -200 86 Z"), x, top),
          iron, 8);
    // The upper face ends at 24 but the body begins at 22. Painted after the body, the face hides
    // that seam, and the light line below marks the front edge.
    canvas.fill(moved(outline("M-176 0 L176 0 L206 24 L-206 24 Z"), x, top),
                Paint::across(x - 206, x + 206,
                              {dusk, palette::mist.mix(ember, 0.3), white.mix(paleGold, 0.5),
                               palette::mist.mix(ember, 0.3), dusk}));
    canvas.stroke(line(x - 204, top + 24, x + 204, top + 24), 2, white.fade(0.5));
    Chance blow(308);
    for (int dent = 0; dent < 46; ++dent) // where the hammer has missed
        canvas.fill(oval(x + blow.between(-190, 190), top + blow.between(34, 88), 9, 4),
                    (dent % 2 ? night : palette::mist).fade(0.1));
}

/** The furnace's clay, which has cracked in the heat. */
void bakedClay(Canvas& canvas, const Path& shape, const Colour& clay, double x, uint32_t seed) {
    // The clay gets a canvas of its own because the stains are cut to its shape and the relief is
    // worked out from it. On the target canvas both would take in the wall behind.
    Canvas body = canvas.blank();
    body.fill(shape, Paint::around(x, 420, 480,
                                   {clay.mix(ember, 0.5), clay.mix(ember, 0.16), clay,
                                    clay.mix(night, 0.55)}));
    Canvas wear = canvas.blank();
    // Noise above 0.5 lightens the clay and noise below darkens it, more so the further it is from
    // 0.5: 0.7 gives pale paper at 0.08, 0.3 gives night at 0.18. Cracks add 0.3 but belong to the
    // dark branch, so they break off where the clay is light.
    wear.eachPixel([&](int column, int row, uint32_t& pixel) {
        const float across = float(column), down = float(row);
        const double rough = cloudNoise(across * 0.02f, down * 0.03f, seed, 5);
        // The second noise crosses 0.5 along winding lines. Taking the narrow band around that
        // value, less than 0.006 to either side, turns them into thin cracks. The other seed keeps
        // them independent of the stains.
        const double crack = std::abs(noise(across * 0.013f, down * 0.011f, seed + 1) - 0.5);
        pixel = toPixel(rough > 0.5 ? agedPaper.fade((rough - 0.5) * 0.4)
                                    : night.fade((0.5 - rough) * 0.9 + (crack < 0.006 ? 0.3 : 0)));
    });
    // The stains cover the whole canvas until here, so they have to be cut before they are drawn
    // onto the body.
    wear.keepInside(body);
    body.draw(wear);
    emboss(body, 16, 0.8);
    // The shadow goes straight onto the target and before the body. In the other order it would
    // darken the clay itself.
    glow(canvas, moved(shape, 0, 8), 16, black.fade(0.75));
    canvas.draw(body);
}

/** The face of a beast above the mouth of the furnace, which swallows the iron. */
void beast(Canvas& canvas, double x, double y, const Colour& clay) {
    const Paint bronzed = Paint::down(
        y - 110, y + 60, {gold.mix(clay, 0.3), bronze.mix(gold, 0.35), bronze, lacquer});
    // Takes the right half of a feature, with the middle of the face as its origin. The part is
    // moved to x before it is reflected, since the axis of the reflection is x as well. The
    // gradient runs downwards, so it suits both halves.
    const auto pair = [&](const char* half, double depth) {
        const Path part = moved(outline(half), x, y);
        solid(canvas, part, bronzed, depth);
        solid(canvas, mirrorImage(part, x), bronzed, depth);
    };
    // Ears, horns that end in a curl, and brows like clouds
    pair("M204 34 C214 -8 246 -44 286 -58 C278 -38 284 -22 272 -4 C268 14 240 36 204 34 Z", 7);
    pair("M44 -52 C70 -112 164 -122 202 -82 C224 -56 206 -26 180 -30 C160 -34 158 -58 176 -62 C156 "
         "-84 106 -76 72 -36 Z",
         7);
    pair(
        "M26 8 C58 -2 84 -36 132 -42 C168 -46 196 -28 206 -2 C192 -12 174 -14 160 -8 C120 -18 92 8 "
        "44 26 Z",
        6);
    for (const double side : {-1.0, 1.0}) {
        const Path lid = moved(outline("M62 30 C84 2 124 -8 162 4 C158 36 104 52 62 30 Z"), x, y);
        const Path eye = side < 0 ? mirrorImage(lid, x) : lid;
        pool(canvas, x + side * 114, y + 16, 84, ember, 0.6);
        // The outline comes before the filling, which covers its inner half: of the 12 pixels, 6
        // remain as a dark rim around the eye.
        canvas.stroke(eye, 12, lacquer.mix(night, 0.5));
        canvas.fill(eye,
                    Paint::around(x + side * 114, y + 14, 52, {white, paleGold, ember, vermilion}));
        canvas.fill(oval(x + side * 112, y + 16, 8, 18), lacquer.mix(night, 0.6));
    }
    // The nose, whose wings roll up
    solid(
        canvas,
        moved(outline("M-12 -66 C-4 -78 4 -78 12 -66 L22 -6 C48 -16 78 2 72 30 C66 54 34 52 26 38 "
                      "C14 50 -14 50 -26 38 C-34 52 -66 54 -72 30 C-78 2 -48 -16 -22 -6 Z"),
              x, y),
        bronzed, 8);
    for (const double side : {-1.0, 1.0})
        canvas.stroke(
            moved(side < 0 ? mirrorImage(outline("M34 30 C52 34 58 14 44 10 C36 10 34 18 40 22"), 0)
                           : outline("M34 30 C52 34 58 14 44 10 C36 10 34 18 40 22"),
                  x, y),
            5, lacquer.mix(night, 0.5));
}

/** The teeth of the beast's upper jaw. */
void teeth(Canvas& canvas, double x) {
    // The tooth is one unit wide and one unit high with its point down, so the size passed to
    // stretched is its size in pixels.
    const Path tooth = outline("M-0.5 0 L0.5 0 C0.5 0.4 0.3 0.8 0 1 C-0.3 0.8 -0.5 0.4 -0.5 0 Z");
    // Distance from the middle and length of each pair of teeth. The inner ones sit higher because
    // the jaw is arched: at 206 the root lies at 286.2, at 30 it lies at 279.2. One entry has to
    // name std::pair, as the loop cannot find the type from bare braces.
    for (const auto& [away, tall] : {std::pair{206.0, 74.0}, {166.0, 34.0}, {30.0, 26.0}})
        for (const double side : {-1.0, 1.0})
            solid(canvas, stretched(tooth, x + side * away, 286 + (200 - away) * -0.04, 30, tall),
                  Paint::down(286, 286 + tall, {agedPaper, paper.mix(ember, 0.2), gold}), 5);
}

/** A wooden box with a piston, which blows air into the furnace at each push and each pull. */
void bellows(Canvas& canvas, double x, double foot) {
    const Colour wood = timber.mix(ember, 0.25);
    const double top = foot - 132, half = 52;
    // The pipe reaches 10 pixels behind the left side of the chest, so it must be painted before
    // the chest, which hides its end.
    solid(canvas, box(x - half - 60, foot - 42, 70, 26, 6), // the pipe
          Paint::down(foot - 46, foot - 16, {ash, slate, night}), 6);
    Canvas chest = canvas.blank();
    boards(chest, {int(x - half), int(top), int(x + half), int(foot)}, 33, false, wood, 309);
    emboss(chest, 5, 0.8);
    glow(canvas, box(x - half, top, half * 2, foot - top + 6), 8, black.fade(0.8));
    canvas.draw(chest);
    solid(canvas, box(x - half - 6, top - 12, half * 2 + 12, 16, 4),
          Paint::down(top - 12, top + 4, {wood.mix(ember, 0.4), wood, lacquer}), 4);
    // The fittings are 22 wide and their middle is 41 from the axis, so their outer edge lies at
    // 52, flush with the side of the chest.
    for (const double side : {-1.0, 1.0})
        for (const double corner : {top + 6, foot - 26})
            solid(canvas, box(x + side * (half - 11) - 11, corner, 22, 20, 3),
                  Paint::down(corner, corner + 20, {paleGold, gold, bronze}), 3);
    // The handle of the piston, and the flap through which the air comes in
    solid(canvas, box(x - 24, foot - 44, 48, 26, 3), Paint(lacquer.mix(night, 0.4)), 3);
    for (const double rod : {-24.0, 24.0})
        solid(canvas, disc(x + rod, top + 50, 9), Paint(bronze.mix(gold, 0.3)), 3);
    solid(canvas, box(x - 40, top + 41, 80, 18, 9),
          Paint::down(top + 41, top + 59, {agedPaper, wood.mix(ember, 0.5), lacquer}), 6);
}

/** The smith's clay furnace with the mouth of a beast, and an anvil before it. */
void forge(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height(), floor = 600;
    // The furnace stands 256 to the right of the middle, clear of the panels. Mouth, fire, face,
    // bellows and anvil are all placed from this point and from foot, so the group moves as a
    // whole.
    const double middle = width / 2.0 + 256, foot = 620;
    const Colour clay = bronze.mix(slate, 0.4);
    boards(canvas, {0, 0, width, floor}, 92, true, timber.mix(slate, 0.4).mix(night, 0.35), 301);
    paving(canvas, floor, height, slate.mix(ash, 0.1), 302);
    canvas.fill(box(0, floor, width, 70),
                Paint::down(floor, floor + 70, {black.fade(0.7), black.fade(0)}));
    solid(canvas, box(-20, 128, width + 40, 34, 2),
          Paint::down(128, 162, {timber.mix(ember, 0.2), timber, night}), 5);
    pool(canvas, middle, 430, 620, ember, 0.42);
    // Gives brushwork a canvas with just the new things on it. Applied to the scene itself, it
    // would work over the wall and the light again with each group.
    const auto draw = [&](const std::function<void(Canvas&)>& paint) {
        Canvas things = canvas.blank();
        paint(things);
        brushwork(things);
        canvas.draw(things);
    };
    // This path is used three times, for the frame, for the dark inside and for the stencil that
    // cuts the flames, so that the three stay aligned.
    const Path mouth =
        moved(outline("M-228 0 C-262 -120 -264 -250 -226 -318 C-150 -346 150 -346 226 -318 C264 "
                      "-250 262 -120 228 0 Z"),
              middle, foot - 10);
    draw([&](Canvas& furnace) {
        bakedClay(
            furnace,
            moved(outline("M-196 -640 L196 -640 L212 -520 C300 -470 316 -300 306 0 L-306 0 C-316 "
                          "-300 -300 -470 -212 -520 Z"),
                  middle, foot),
            clay, middle, 310);
        // The mouth is already in its place, and scaling by 1.07 starts from the corner of the
        // canvas, which pushes it right and down. The shift takes that back: 1.07 * middle - 0.07
        // * middle is middle again, and the foot goes from 610 to about 620. The larger copy shows
        // as a frame around the opening.
        solid(furnace, moved(mouth, middle * -0.07, foot * -0.052, 1.07),
              Paint::down(270, foot, {bronze.mix(gold, 0.4), bronze, lacquer}), 9);
    });
    Canvas inside = canvas.blank(), hole = canvas.blank();
    inside.fill(mouth, Paint::down(290, foot, {night, lacquer.mix(night, 0.4), 0x7b2a10}));
    // Two fires with different seeds, the smaller one in front, give the flames depth. They are
    // 500 wide in a mouth of about 456, which is why the stencil has to trim them.
    flames(inside, middle, foot - 6, 500, 350, 0xd4521c, paleGold, 303);
    flames(inside, middle, foot - 6, 440, 290, 0xd4521c, paleGold, 305);
    hole.fill(mouth, white);
    inside.keepInside(hole);
    canvas.draw(inside);
    // The coals are painted after the trimming and straight onto the scene, so they may lie over
    // the lower edge of the mouth instead of being cut by it.
    Chance chance(304);
    for (int coal = 0; coal < 70; ++coal) {
        const double x = middle + chance.between(-220, 220), size = chance.between(9, 20);
        canvas.fill(
            disc(x, foot - 12 - chance.between(0, 16), size),
            Paint::around(x - 3, foot - 28, size * 1.3, {ember, vermilion, lacquer, night}));
    }
    // The face follows the fire so that the teeth hang in front of the flames. The beast comes
    // after the teeth and overlaps the roots of the inner pair with its nose.
    draw([&](Canvas& face) {
        teeth(face, middle);
        beast(face, middle, 232, clay);
    });
    pool(canvas, middle, foot + 60, 420, ember, 0.3); // on the floor
    draw([&](Canvas& box) { bellows(box, middle + 322, foot + 44); });
    // Light painted here falls on furnace and bellows but not on the anvil, which would otherwise
    // look as bright as they do. A weaker pool follows after the anvil, centred on its upper face:
    // 620 - 12 - 198 = 410.
    pool(canvas, middle, 360, 250, ember, 0.4);
    draw([&](Canvas& iron) { anvil(iron, middle, foot - 12); });
    pool(canvas, middle, 410, 260, ember, 0.3);
    finish(canvas);
}

/** A polished stone in its gold setting. */
void jewel(Canvas& canvas, double x, double y, double size, const Colour& colour) {
    pool(canvas, x, y, size * 2.2, colour, 0.4);
    canvas.fill(oval(x, y, size * 1.08, size * 0.9),
                Paint::down(y - size, y + size, {paleGold, gold, bronze}));
    canvas.fill(oval(x, y, size * 0.9, size * 0.73),
                Paint::around(x - size * 0.2, y - size * 0.2, size,
                              {colour.mix(white, 0.35), colour, colour.mix(night, 0.55)}));
    // The highlight is built around the origin and then moved, because the turn of -24 degrees is
    // about the origin. An oval built at (x, y) would swing away from the stone.
    canvas.fill(
        moved(oval(0, 0, size * 0.34, size * 0.14), x - size * 0.3, y - size * 0.36, 1, -24),
        white.fade(0.8));
}

/** The jeweller's wall: each drawer shows what is in it by the stone on its front. Nothing stands
 *  higher, where tabs would cut it. */
void jeweller(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    boards(canvas, canvas.whole(), 120, true, timber.mix(deepJade, 0.35), 311);
    pool(canvas, width / 2.0, 200, 700, jade, 0.3);
    constexpr Colour kStones[] = {0xffd66b, 0xff6a4a, 0x5fd39a, 0x63a8ff, 0xc58bff};
    solid(canvas, box(0, 232, width, 14),
          Paint::down(232, 246, {bronze.mix(gold, 0.4), timber, night}), 3);
    for (int column = 0; column < 14; ++column)
        for (int row = 0; row < 7; ++row) {
            // The first column begins 34 left of the canvas and the last row ends at 262 + 636 +
            // 90 = 988, below the 960 of the picture. The wall is cut at these edges and so seems
            // to go on.
            const double x = column * 128 - 34, y = 262 + row * 106;
            solid(canvas, box(x, y, 112, 90, 5),
                  Paint::down(y, y + 90, {timber.mix(bronze, 0.5), timber, timber.mix(night, 0.4)}),
                  4);
            // One step to the right adds 2 and one step down adds 3, neither a multiple of 5, so
            // drawers side by side or above each other never show the same stone. Diagonally down
            // to the right the sum grows by 5 and the colour repeats.
            jewel(canvas, x + 56, y + 45, 15, kStones[(column * 2 + row * 3) % 5]);
        }
    // Laid over the finished drawers, this dims stones and wood together so that they stay behind
    // what is shown on top.
    canvas.fill(box(0, 250, width, height - 250), night.fade(0.35));
    finish(canvas);
}

/** The hall for magic equipment, lit by the pieces themselves. */
void shrine(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height(), floor = 760;
    bricks(canvas, {0, 0, width, floor}, slate.mix(violet, 0.22), 321);
    boards(canvas, {0, floor, width, height}, 70, false, ink.mix(violet, 0.2), 322);
    const double middle = width / 2.0;
    pool(canvas, middle, 330, 640, violet, 0.45);
    // The moon gate
    canvas.stroke(disc(middle, 400, 330), 34, Paint::down(70, 730, {dusk.mix(violet, 0.5), ink}));
    // The ring is 34 wide around a radius of 330 and so begins at 313. The filling reaches 314 and
    // overlaps it by one pixel, which leaves no slit for the bricks to show through.
    canvas.fill(
        disc(middle, 400, 314),
        Paint::around(middle, 330, 360, {violet.mix(night, 0.45), ink.mix(violet, 0.2), night}));
    canvas.stroke(disc(middle, 400, 350), 3, gold.fade(0.5));
    for (const double away : {-740.0, -570.0, 570.0, 740.0})
        pillar(canvas, middle + away, 84, ink.mix(violet, 0.45));
    for (const double x : {middle - 444, middle + 444}) {
        solid(canvas,
              moved(outline("M-52 0 L52 0 L34 46 L10 54 L10 190 L44 214 L-44 214 L-10 190 L-10 54 "
                            "L-34 46 Z"),
                    x, 560),
              Paint::across(x - 50, x + 50, {night, bronze, gold.mix(bronze, 0.5), bronze, night}),
              5);
        // The position serves as the seed, which gives the two fires different flames.
        flames(canvas, x, 566, 84, 150, violet, 0xd9f4ff, uint32_t(x));
    }
    finish(canvas);
}

/** A glazed jar in one of four shapes, closed with red cloth, on a shelf at the height y. */
void jar(Canvas& canvas, double x, double y, double size, int shape, const Colour& glaze) {
    constexpr const char* kShapes[] = {
        "M-9 -58 L9 -58 C10 -50 24 -46 25 -28 C26 -12 16 0 12 0 L-12 0 C-16 0 -26 -12 -25 -28 C-24 "
        "-46 "
        "-10 -50 -9 -58 Z",
        "M-13 -46 L13 -46 C26 -42 28 -26 20 0 L-20 0 C-28 -26 -26 -42 -13 -46 Z",
        "M-7 -72 L7 -72 C7 -52 8 -46 18 -34 C28 -20 20 0 12 0 L-12 0 C-20 0 -28 -20 -18 -34 C-8 "
        "-46 -7 "
        "-52 -7 -72 Z",
        "M-8 -66 L8 -66 C18 -62 16 -46 9 -42 C26 -36 28 0 12 0 L-12 0 C-28 0 -26 -36 -9 -42 C-16 "
        "-46 "
        "-18 -62 -8 -66 Z"};
    // Heights of the outlines above, in the same order, which tell where the cloth goes. A new
    // shape needs an entry in both lists, and shape has to be 0 to 3.
    constexpr double kTops[] = {58, 46, 72, 66};
    const double top = y - kTops[shape] * size;
    solid(canvas, moved(outline(kShapes[shape]), x, y, size),
          Paint::across(
              x - 26 * size, x + 26 * size,
              {glaze.mix(night, 0.4), glaze.mix(white, 0.45), glaze, glaze.mix(night, 0.65)}),
          3);
    canvas.fill(
        moved(outline("M-11 2 C-14 12 -10 12 -6 8 L0 12 L6 8 C10 12 14 12 11 2 C12 -10 -12 -10 "
                      "-11 2 Z"),
              x, top, size),
        Paint::down(top - 8, top + 12, {vermilion.mix(ember, 0.3), vermilion.mix(night, 0.4)}));
    canvas.stroke(line(x - 11 * size, top + 3, x + 11 * size, top + 3), 2, gold);
    if (shape < 2) canvas.fill(lettering("丹", x, y - 22 * size, 17 * size), night.fade(0.6));
}

/** Shelves of jars, which the furnace lights. */
void elixirs(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height(), floor = 770;
    boards(canvas, {0, 0, width, floor}, 110, true, timber.mix(night, 0.35), 331);
    boards(canvas, {0, floor, width, height}, 66, false, timber.mix(night, 0.2), 332);
    pool(canvas, width / 2.0 - 330, 600, 640, ember, 0.55);
    Chance chance(333);
    // The shelves are 116 apart and 12 thick, which leaves 104 for a jar. The tallest shape is 72
    // * 1.1, about 79, and its cloth adds at most 11, so it fits. Larger jars would run into the
    // board above.
    for (const double shelf : {130.0, 246.0, 362.0}) {
        for (int place = 0; place < 23; ++place) {
            const double x = 50 + place * 75 + chance.between(-8, 8),
                         size = chance.between(0.7, 1.1);
            // The glaze repeats after 3 places and the shape after 4, so the same pair comes back
            // after 12 jars. The random share of timber varies the tone even then.
            const Colour glaze = (place % 3 == 0   ? jade
                                  : place % 3 == 1 ? vermilion
                                                   : gold)
                                     .mix(timber, chance.between(0.2, 0.6));
            jar(canvas, x, shelf, size, place % 4, glaze);
        }
        solid(canvas, box(0, shelf, width, 12),
              Paint::down(shelf, shelf + 12, {bronze, timber, night}), 3);
    }
    // Both namespaces opened above know a mist, one a function and the other a colour, so the name
    // has to be qualified at each use.
    for (int smoke = 0; smoke < 3; ++smoke)
        landscape::mist(canvas, 120 + smoke * 60, 46, palette::mist.fade(0.12),
                        335 + uint32_t(smoke));
    finish(canvas);
}

/** The furnace in which elixirs ripen: a gourd of old bronze on three beasts' paws. */
void furnace(Canvas& canvas) {
    const double x = canvas.width() / 2.0;
    // The gradient is dark at both ends and bright in the middle, which makes a part look round.
    // This works if reach is half the width of the part. The paws share one reach of 100, so the
    // outer two are darker than the middle one.
    const auto metal = [x](double reach) {
        return Paint::across(x - reach, x + reach,
                             {night, bronze.mix(deepJade, 0.35), gold.mix(bronze, 0.45),
                              bronze.mix(deepJade, 0.25), night});
    };
    for (const double side : {-1.0, 0.0, 1.0})
        solid(canvas,
              moved(outline(
                        "M-15 0 L15 0 C15 22 9 34 10 50 C24 54 26 70 20 72 L-20 72 C-26 70 -24 54 "
                        "-10 50 C-9 34 -15 22 -15 0 Z"),
                    x + side * 58, 322),
              metal(100), 4);
    const Path handle = outline("M-70 250 C-116 236 -112 176 -84 180 C-70 184 -76 202 -86 200");
    // The handles end 70 from the axis at a height of 250, which is inside the belly. Painted
    // before it, they seem to grow out of the metal.
    ornaments::wire(canvas, moved(mirrored(handle, 0), x, 0), 8);
    solid(canvas, oval(x, 160, 60, 54), metal(60), 7);
    solid(canvas, oval(x, 272, 94, 80), metal(94), 9);
    solid(canvas, box(x - 58, 192, 116, 14, 7), ornaments::gilding(192, 206), 3);
    // Five of the eight trigrams, around the belly
    for (int sign = -2; sign <= 2; ++sign) {
        // The angle of the sign on the round belly, in radians. The sine moves it sideways and the
        // cosine narrows it, as if it turned away: the outermost, at 1, sits 71 from the axis and
        // is under 10 wide instead of 18. Adding 8 keeps the number for trigram positive, from 6
        // to 10.
        const double around = sign * 0.5;
        canvas.stroke(stretched(trigram(sign + 8), x + 84 * std::sin(around),
                                220 + 8 * std::abs(around), 18 * std::cos(around), 12),
                      3, paleGold.fade(0.85));
    }
    solid(
        canvas,
        moved(outline("M-62 0 C-34 -6 -16 -20 0 -42 C16 -20 34 -6 62 0 L52 10 L-52 10 Z"), x, 114),
        ornaments::gilding(72, 124), 4);
    canvas.fill(lettering("丹", x, 160, 40), paleGold);
    canvas.fill(disc(x, 278, 46), Paint::around(x, 290, 56, {paleGold, ember, vermilion, lacquer}));
    flames(canvas, x, 314, 62, 70, 0xd4521c, paleGold, 334);
    // The wire comes after the fire and covers the edge of the opening.
    ornaments::wire(canvas, disc(x, 278, 47), 6);
    pool(canvas, x, 52, 52, paleJade, 0.9);
    canvas.fill(disc(x, 52, 14), Paint::around(x - 4, 47, 20, {white, paleJade, jade}));
    brushwork(canvas, 0.5);
}

/** The place of the inheritance: souls pass between two stones in the water. */
void bridge(Canvas& canvas) {
    const double shore = 520, middle = canvas.width() / 2.0;
    sky(canvas, night, slate.mix(deepJade, 0.5), shore, 341);
    stars(canvas, 260, 430, 342);
    landscape::moon(canvas, middle, 214, 56); // above the values
    mountains(canvas, {shore + 10, 250, 180, ink, slate.mix(deepJade, 0.4), middle, 343, 0.9});
    landscape::mist(canvas, 480, 70, dusk.fade(0.7), 344);
    water(canvas, shore, ink.mix(deepJade, 0.5), 345);
    shimmer(canvas, middle, shore, 130, 346);
    // The arc of the souls below starts and ends at these same 340 to either side. Move both
    // together, or the souls miss the stones.
    for (const double x : {middle - 340, middle + 340}) {
        pool(canvas, x, 590, 300, paleJade, 0.5);
        solid(canvas, oval(x, 626, 106, 34),
              Paint::down(588, 666, {dusk.mix(palette::moon, 0.35), slate, ink}), 7);
        canvas.stroke(oval(x, 620, 80, 20), 3, paleJade.fade(0.8));
        ornaments::lotus(canvas, x - 150, 760, 1.1);
        ornaments::lotus(canvas, x + 150, 764, 0.9);
    }
    // The souls fly in an arc from one stone to the other.
    Chance chance(347);
    for (int soul = 0; soul < 150; ++soul) {
        const double way = chance.between(0, 1), off = chance.between(-1, 1);
        // The parabola is highest halfway: at way 0.5 the height is 560 - 375 = 185, near the
        // moon, and at 0 and 1 it is back at 560. Souls far from the line are smaller, down to a
        // fifth of their drawn size at the rim, so the stream thins out at its edges.
        const double x = middle - 340 + 680 * way, y = 560 - 1500 * way * (1 - way) + off * 26;
        const double size = chance.between(1.5, 5) * (1.2 - std::abs(off));
        pool(canvas, x, y, size * 5, paleJade, 0.5);
        canvas.fill(disc(x, y, size), palette::moon.fade(0.9));
    }
    floatingLanterns(canvas, 14, shore, 348);
    finish(canvas);
}

/** A closed drawer in the cabinet of elixirs. */
void elixirDrawer(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    canvas.fill(box(0, 0, width, height, 5), night.fade(0.85));
    Canvas front = canvas.blank(), mask = canvas.blank();
    boards(front, front.whole(), height, false, timber.mix(bronze, 0.2), 341);
    // Boards fill a plain rectangle. This stencil rounds the corners and leaves 4 pixels of the
    // dark recess visible around the front.
    mask.fill(box(4, 4, width - 8, height - 8, 5), white);
    front.keepInside(mask);
    emboss(front, 5, 1);
    canvas.draw(front);
    // A dark line with a pale one slightly below it reads as a groove cut into the wood.
    canvas.stroke(box(16, 15, width - 32, height - 30, 4), 2, night.fade(0.55));
    canvas.stroke(box(17, 17, width - 34, height - 32, 4), 1, gold.fade(0.35));
    solid(canvas, box(middle - 30, 22, 60, 34, 3), Paint::down(22, 56, {paper, agedPaper}), 2);
    canvas.fill(lettering("丹", middle, 39, 24), lacquer);
    ornaments::wire(canvas, moved(outline("M-24 0 C-24 26 24 26 24 0"), middle, 66), 5);
    for (const double side : {-24.0, 24.0}) canvas.fill(disc(middle + side, 66, 5), gold);
    // Painted last, so that label, pins and ring are dimmed together with the wood.
    canvas.fill(box(0, 0, width, height, 5), night.fade(0.3));
}

/** The smith's hammer. Its handle ends at the right, where it is held. */
void hammer(Canvas& canvas) {
    solid(canvas, box(40, 62, 172, 18, 7),
          Paint::down(62, 80, {timber.mix(gold, 0.45), timber.mix(ember, 0.2), timber}), 4);
    for (const double band : {150.0, 164.0, 178.0})
        canvas.fill(box(band, 61, 7, 20, 2), Paint::down(61, 81, {vermilion, lacquer}));
    // The handle starts at 40, under the head that spans 16 to 80. The head has to follow it to
    // hide that end.
    solid(canvas, outline("M22 20 L74 20 L80 34 L80 112 L70 126 L26 126 L16 112 L16 34 Z"),
          Paint::across(16, 80, {ash, palette::mist, slate, ink}), 6);
    canvas.fill(box(20, 112, 56, 12, 3), Paint::down(112, 124, {ember, vermilion}));
    ornaments::wire(canvas, both(line(17, 44, 79, 44), line(17, 102, 79, 102)), 4);
    brushwork(canvas);
}

} // namespace

// Painters with fixed coordinates rely on the sizes given here: a floor at 770 needs a picture of
// 960. The helper view adds the prefix place/ and the common size; the other entries spell out
// their full name and their own size.
static const Room workshops([]() -> Pictures {
    const auto view = [](const char* name, const char* purpose, void (*paint)(Canvas&)) {
        return Picture{std::string("place/") + name, kWidest, 960, purpose, paint};
    };
    return {
        view("forge", "background of the forge", forge),
        view("jeweller", "background of the gems", jeweller),
        {"forging/hammer", 220, 140, "falls on what is forged", hammer},
        view("shrine", "background of the magic equipment", shrine),
        view("elixirs", "background of the elixirs", elixirs),
        {"place/drawer", 378, 105, "an elixir that the hero doesn't know yet", elixirDrawer},
        {"place/furnace", 240, 410, "furnace of the elixirs", furnace},
        view("bridge", "background of the inheritance", bridge),
    };
});
