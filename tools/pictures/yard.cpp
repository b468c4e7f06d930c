/*
 * Paints three places around a home and the small pictures that lie on them, and lists them in a
 * static Room. Two of the large scenes get their surfaces pixel by pixel from noise, rock in one
 * and hills in the other, and vector shapes follow from far to near. Helpers such as shine, tomb
 * and pickHead are shared by several pictures, so a change to one of them shows in more than one
 * place. Many outlines are given in absolute pixels and fit just the sizes in the list at the end.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace palette;
using namespace landscape;

// The mine below a home, its cemetery, and the altar in its hall.

namespace {

constexpr Colour timber = 0x4a2d1a, ghostGreen = 0x7df0c0, crystalBlue = 0x7cc8ff;

void shine(Canvas& canvas, double x, double y, double radius, const Colour& colour, double light) {
    // The last stop is fully transparent at the radius, so the disc has no visible edge. With
    // light 1 the stops are 1, 0.4, 0.1 and 0, which gathers most of the glow near the middle.
    canvas.fill(disc(x, y, radius), Paint::around(x, y, radius,
                                                  {colour.fade(light), colour.fade(light * 0.4),
                                                   colour.fade(light * 0.1), colour.fade(0)}));
}

// The mine

/** A splinter of crystal that grows out of (x, y). */
void crystal(Canvas& canvas, double x, double y, double height, double degrees,
             const Colour& colour) {
    // The outlines are 100 high with their foot at the origin, so height / 100 scales them and the
    // turn is about the foot: a height of 138 gives a scale of 1.38. Both faces share the edge
    // from foot to tip and leave no gap.
    const auto side = [&](const char* shape) {
        return moved(outline(shape), x, y, height / 100, degrees);
    };
    canvas.fill(side("M-16 0 L-20 -70 L0 -100 L0 6 Z"),
                Paint::down(y - height, y, {colour.mix(white, 0.55), colour.mix(ink, 0.35)}));
    canvas.fill(side("M0 6 L0 -100 L18 -66 L15 0 Z"),
                Paint::down(y - height, y, {colour, colour.mix(night, 0.7)}));
    canvas.stroke(side("M-20 -70 L0 -100 L18 -66 M0 -100 L0 6"), 1.4, white.fade(0.5));
}

/** A lump of ore with facets. */
void lump(Canvas& canvas, double x, double y, double size, uint32_t seed, const Colour& colour) {
    Chance chance(seed);
    // Drawn once for the whole lump, since the faces share corners and have to turn by the same
    // angle.
    const double turn = chance.between(-25, 25);
    const auto side = [&](const char* shape) {
        return moved(outline(shape), x, y, size / 100, turn);
    };
    glow(canvas, moved(oval(0, 30, 48, 14), x, y, size / 100), 4, black.fade(0.6));
    // The first shape is the full silhouette. The next two lie on it as the bright upper face and
    // the dark right one, and what stays free is the front.
    canvas.fill(side("M-48 14 L-34 -30 L4 -44 L40 -22 L48 18 L16 38 L-26 36 Z"),
                Paint::down(y - size / 2, y + size / 2,
                            {colour.mix(white, 0.3), colour, colour.mix(night, 0.7)}));
    canvas.fill(side("M-34 -30 L4 -44 L40 -22 L6 -8 Z"), colour.mix(white, 0.42).fade(0.8));
    canvas.fill(side("M6 -8 L40 -22 L48 18 L16 38 Z"), night.fade(0.35));
    canvas.fill(side("M-20 4 L-8 -4 L0 8 L-12 16 Z"), paleGold.fade(0.75));
}

void prop(Canvas& canvas, double x) {
    const double height = canvas.height();
    canvas.fill(box(x - 50, 0, 100, height),
                Paint::across(x - 50, x + 50, {black.fade(0), black.fade(0.6), black.fade(0)}));
    // The post starts at 100 and is as long as the canvas is high, so it runs past the lower edge.
    // Its upper end is hidden later by the beam, which covers 92 to 144.
    canvas.fill(box(x - 24, 100, 48, height),
                Paint::across(x - 24, x + 24,
                              {timber.mix(night, 0.7), timber.mix(ember, 0.14),
                               timber.mix(night, 0.2), timber.mix(night, 0.8)}));
}

/** The face of a boulder in a wall of them. */
struct Facet {
    double tone; // 0 to 1
    double edge; // pixels to the next one
};

// Finds the boulder a pixel belongs to with cellular noise: each cell of a grid holds one point at
// a random place, and the pixel takes the tone of the nearest. The points are not stored, so
// neighbouring pixels agree just because speckle gives the same value for the same cell and seed.
Facet facetAt(int x, int y) {
    constexpr double kSize = 84;
    // Shifting x by a slow noise bends the borders, which would otherwise be straight lines.
    const double bent = x + 40 * noise(float(x * 0.01), float(y * 0.01), 311);
    const int column = int(std::floor(bent / kSize)), row = int(std::floor(y / kSize));
    // The start values are larger than any distance in the picture, so the first point replaces
    // nearest. The point of a cell may lie close to its edge, which is why the eight cells around
    // it are searched too.
    double nearest = 1e9, second = 1e9, tone = 0;
    for (int i = column - 1; i <= column + 1; ++i)
        for (int j = row - 1; j <= row + 1; ++j) {
            const double far = std::hypot((i + speckle(i, j, 312)) * kSize - bent,
                                          (j + speckle(i, j, 313)) * kSize - y);
            if (far < nearest) {
                // The former nearest point becomes the second: with 30 and 50 so far, a point at
                // 20 leaves 20 and 30. Dropping the 30 here would make the borders wrong.
                second = std::exchange(nearest, far);
                tone = speckle(i, j, 314);
            } else {
                second = std::min(second, far);
            }
        }
    // Zero where two points are equally far, which is the border. On the straight line between the
    // two points the value is the true distance to it, and elsewhere it is somewhat less.
    return {tone, (second - nearest) / 2};
}

void cave(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        // The tunnel leads into the dark.
        const double depth = std::min(std::hypot((x - width / 2.0) / 640, (y - 450.0) / 400), 1.3);
        const Facet rock = facetAt(x, y);
        const double wear = cloudNoise(float(x * 0.03), float(y * 0.03), 302, 4);
        // Multiplying by depth lets the rock go black towards the middle, whatever its tone. Tone
        // 0.5 with wear 0.5 gives 0.55 at depth 1, and so a share of about 0.41 of the rock colour
        // below.
        const double light = (0.3 + 0.5 * rock.tone + 0.5 * (wear - 0.5)) * depth;
        Colour colour = night.mix(dusk.mix(bronze, 0.45), std::clamp(light * 0.75, 0.0, 1.0));
        // Darkens the joints over 3 pixels, from 55 percent night at the border to none at a
        // distance of 3.
        if (rock.edge < 3) colour = colour.mix(night, 0.55 * (1 - rock.edge / 3));
        pixel = toPixel(colour);
    });
    // Veins in the walls
    Chance chance(305);
    for (int spot = 0; spot < 60; ++spot) {
        const double x = chance.between(0, width), y = chance.between(100, 860);
        // Keeps the tunnel free of veins. A skipped spot has used two random numbers instead of
        // three, so another limit also moves the spots that follow.
        if (std::abs(x - width / 2.0) < 430) continue;
        const Colour colour = x < width / 2.0 ? paleGold : crystalBlue;
        const double size = chance.between(1, 3.4);
        shine(canvas, x, y, size * 6, colour, 0.35);
        canvas.fill(star(x, y, size, size * 0.4, 4), colour.fade(0.9));
    }
    for (const double x : {150.0, 1130.0}) prop(canvas, x);
    canvas.fill(box(0, 92, width, 52),
                Paint::down(92, 144, {timber.mix(ember, 0.12), timber.mix(night, 0.3), night}));
    canvas.fill(box(0, 144, width, 40), Paint::down(144, 184, {black.fade(0.6), black.fade(0)}));
    // Rails
    for (int sleeper = 0; sleeper < 9; ++sleeper) {
        // The squares spread the sleepers further apart towards the viewer: 720, 723.4, 733.6 and
        // at last 937.6. Their half width grows by 1.37 per pixel, like the rails below, which go
        // from 90 to 430 over 248 pixels. So they stick out about 40 beyond the rails at each
        // depth, and both slopes have to change together.
        const double y = 720 + sleeper * sleeper * 3.4, wide = 130 + (y - 712) * 1.37;
        canvas.fill(box(width / 2.0 - wide, y, 2 * wide, 6 + sleeper),
                    Paint::down(y, y + 6 + sleeper, {timber.mix(night, 0.4), night}));
    }
    for (const double side : {-1.0, 1.0})
        canvas.stroke(line(width / 2.0 + side * 90, 712, width / 2.0 + side * 430, height), 7,
                      Paint::down(712, height, {slate, dusk.mix(palette::mist, 0.3)}));
    // The lanterns hang at the same two places as the props above. Their light comes last, so it
    // falls on wood, rock and rails alike.
    for (const double x : {150.0, 1130.0}) {
        canvas.stroke(line(x, 140, x, 214), 2, bronze);
        lantern(canvas, x, 250, 62, 1);
        shine(canvas, x, 300, 330, ember, 0.3);
    }
    vignette(canvas, 0.75);
    grain(canvas, 0.03);
}

void stoneVein(Canvas& canvas) {
    shine(canvas, 220, 86, 84, ember, 0.4);
    constexpr double kLumps[][3] = {{90, 112, 84},  {350, 112, 88}, {150, 84, 104},
                                    {292, 84, 110}, {220, 62, 118}, {56, 136, 46},
                                    {384, 136, 50}, {186, 124, 78}, {256, 126, 74}};
    uint32_t seed = 310;
    for (const auto& [x, y, size] : kLumps) {
        // The seed turns the lump and also picks its colour: odd seeds get more bronze, so the two
        // tones alternate through the list. Later entries lie in front of earlier ones.
        ++seed;
        lump(canvas, x, y, size, seed, ash.mix(bronze, seed % 2 ? 0.4 : 0.15));
    }
}

void crystalVein(Canvas& canvas) {
    shine(canvas, 220, 86, 84, crystalBlue, 0.6);
    // Place, height and lean of each splinter, all with their foot at 154. Those on the left lean
    // left and those on the right lean right, and the short ones come last so that they stand in
    // front.
    constexpr double kSplinters[][3] = {{120, 78, -34}, {322, 86, 32},  {152, 112, -20},
                                        {288, 118, 20}, {190, 138, -7}, {246, 146, 8},
                                        {90, 46, -46},  {354, 50, 44},  {218, 92, 2}};
    int number = 0;
    // Numbers 0, 3 and 6 become violet and the other six blue.
    for (const auto& [x, height, degrees] : kSplinters)
        crystal(canvas, x, 154, height, degrees, number++ % 3 ? crystalBlue : violet);
}

Path pickHead() {
    return outline("M14 44 C30 16 78 8 108 30 L104 38 C80 26 44 32 22 52 Z");
}

void pick(Canvas& canvas) {
    shine(canvas, 60, 60, 60, paleGold, 0.45);
    Canvas tool = canvas.blank();
    tool.fill(outline("M54 24 L66 20 L78 108 L66 112 Z"),
              Paint::across(54, 78, {timber, 0xa8713c, timber}));
    tool.fill(pickHead(), Paint::down(12, 52, {white, palette::mist, slate}));
    emboss(tool, 4, 1);
    // The shadow goes onto the picture before the tool, while handle and head are already joined
    // on their own canvas so that they share one relief.
    glow(canvas, moved(pickHead(), 0, 3), 3, black.fade(0.8));
    canvas.draw(tool);
}

/** A miner: a cheerful ghost. */
void miner(Canvas& canvas, int kind) {
    // One colour for each kind, so kind has to be 0 to 3. The first two carry a pick, kind 2 a
    // barrel and kind 3 three rockets.
    constexpr Colour kSheets[] = {0xdfe9e6, 0xa9e2cb, 0xa5c8ee, 0xf0cf86};
    const Colour sheet = kSheets[kind];
    shine(canvas, 64, 66, 64, sheet, 0.4);
    const auto behind = [&](const char* handle) {
        Canvas tool = canvas.blank();
        tool.stroke(outline(handle), 7, Colour(0x9a6736));
        emboss(tool, 3, 0.9);
        canvas.draw(tool);
    };
    // The pick comes before the body, so the ghost stands in front of it.
    if (kind < 2) {
        behind("M100 118 L112 30");
        canvas.fill(moved(pickHead(), 74, 10, 0.52, 8), Paint::down(10, 40, {white, ash}));
    }
    const Path body = outline("M20 122 C12 62 28 20 60 20 C92 20 108 62 100 122 Q92 108 82 120 "
                              "Q72 108 60 120 Q48 108 38 120 Q28 108 20 122 Z");
    glow(canvas, moved(body, 0, 2), 3, night.fade(0.8));
    Canvas ghost = canvas.blank();
    ghost.fill(body, Paint::down(20, 122, {sheet.mix(white, 0.6), sheet, sheet.mix(dusk, 0.55)}));
    emboss(ghost, 6, 0.6);
    canvas.draw(ghost);
    for (const double x : {46.0, 74.0}) {
        canvas.fill(oval(x, 66, 6, 8.5), night);
        canvas.fill(disc(x + 2, 63, 2.2), white);
        canvas.fill(oval(x + (x < 60 ? -9 : 9), 80, 6, 3.4), vermilion.fade(0.4));
    }
    canvas.stroke(outline(kind == 3 ? "M52 82 Q60 92 68 82 Z" : "M53 82 Q60 88 67 82"), 2.6, night);
    // Helmet and lamp
    Canvas hat = canvas.blank();
    hat.fill(outline("M26 46 C28 8 92 8 94 46 Q60 34 26 46 Z"),
             Paint::down(10, 46, {0xe0a14c, bronze, bronze.mix(night, 0.4)}));
    emboss(hat, 4, 1);
    canvas.draw(hat);
    shine(canvas, 60, 30, 30, paleGold, 0.8);
    canvas.fill(disc(60, 30, 8), Paint::around(60, 30, 8, {white, paleGold, gold}));
    if (kind < 2) return;
    // A barrel of powder, and a bundle of rockets
    const double barrels = kind == 2 ? 1 : 3;
    for (int barrel = 0; barrel < barrels; ++barrel) {
        const double x = 96 + (barrel - (barrels - 1) / 2) * 15, wide = kind == 2 ? 17 : 7;
        Canvas powder = canvas.blank();
        powder.fill(box(x - wide, 78, 2 * wide, 42, 5),
                    Paint::across(x - wide, x + wide, {vermilion, 0xf08a5c, 0x7c1d16}));
        emboss(powder, 3, 0.9);
        canvas.draw(powder);
        canvas.stroke(line(x, 78, x + 4, 66), 2, agedPaper);
        shine(canvas, x + 5, 64, 9, ember, 1);
    }
}

// The cemetery

void tomb(Canvas& canvas, double x, double y, double scale, const Colour& stone) {
    // The outlines are scaled here, but paints and relief are given in canvas pixels. Their
    // measures therefore need the factor scale by hand, or the shading of a small stone would not
    // reach its edges.
    const auto at = [&](const Path& path) { return moved(path, x, y, scale); };
    glow(canvas, at(oval(0, 2, 62, 12)), 5, black.fade(0.7));
    Canvas block = canvas.blank();
    block.fill(at(outline("M-42 0 L-42 -104 C-42 -140 42 -140 42 -104 L42 0 Z")),
               Paint::across(x - 42 * scale, x + 42 * scale,
                             {stone.mix(white, 0.14), stone, stone.mix(night, 0.6)}));
    block.fill(at(box(-56, -14, 112, 20, 4)),
               Paint::down(y - 14 * scale, y + 6 * scale, {stone.mix(white, 0.1), ink}));
    emboss(block, 5 * scale, 0.9);
    canvas.draw(block);
}

void graves(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    sky(canvas, night, slate.mix(deepJade, 0.55), 560, 321);
    landscape::moon(canvas, 640, 250, 84);
    mountains(canvas,
              {520, 230, 210, slate.mix(night, 0.3), slate.mix(deepJade, 0.4), 640, 323, 0.75});
    landscape::mist(canvas, 500, 70, ghostGreen.mix(dusk, 0.75).fade(0.5), 324);
    // Hills with older graves
    canvas.eachPixel({0, 480, width, height}, [&](int x, int y, uint32_t& pixel) {
        const double hill = 560 + 26 * std::sin(x * 0.006 + 1) + 10 * std::sin(x * 0.019);
        if (y < hill) return;
        const double grass = cloudNoise(float(x * 0.05), float(y * 0.016), 325, 4);
        // From 0 at the ridge to 1 at 300 pixels below. The ground gets darker on the way and the
        // green shimmer, which appears where the noise exceeds 0.5, fades out.
        const double depth = std::min((y - hill) / 300, 1.0);
        pixel = toPixel(deepJade.mix(ink, 0.45 + 0.4 * depth)
                            .mix(ghostGreen, 0.16 * std::max(grass - 0.5, 0.0) * (1 - depth))
                            .mix(night, 0.25));
    });
    // Place, foot and scale. A lower foot means a nearer grave and so a larger one: 580 goes with
    // 0.34, 596 with 0.42. Keep to this, or the row loses its perspective.
    constexpr double kRow[][3] = {{250, 584, 0.36}, {360, 596, 0.42}, {480, 580, 0.34},
                                  {800, 580, 0.34}, {910, 596, 0.42}, {1030, 588, 0.38}};
    for (const auto& [x, y, scale] : kRow) tomb(canvas, x, y, scale, slate.mix(dusk, 0.25));
    pine(canvas, -20, 250, 330, ink, 326);
    pine(canvas, 1300, 210, -360, ink, 327);
    // This second mist comes after graves and pines, so it veils them, while the first one stays
    // behind the hills.
    landscape::mist(canvas, 640, 60, ghostGreen.mix(slate, 0.75).fade(0.55), 328);
    fireflies(canvas, 46, 380, 900, 329);
    vignette(canvas, 0.75);
    grain(canvas, 0.025);
}

void grave(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    shine(canvas, middle, 130, 130, ghostGreen, 0.25);
    tomb(canvas, middle, 196, 1.32, ash.mix(slate, 0.45));
    // The groove is given in absolute pixels from 92 to 168, so it is centred on the stone just at
    // a width of 260.
    canvas.stroke(outline("M92 186 L92 70 C92 40 168 40 168 70 L168 186"), 2, night.fade(0.6));
    canvas.fill(lettering("灯", middle, 112, 46), night.fade(0.65));
    for (const double x : {40.0, 220.0}) {
        canvas.fill(box(x - 7, 172, 14, 24, 2),
                    Paint::across(x - 7, x + 7, {paper, agedPaper.mix(bronze, 0.4)}));
        shine(canvas, x, 164, 18, ember, 0.9);
        canvas.fill(moved(outline("M0 -12 C7 -3 5 4 0 5 C-5 4 -7 -3 0 -12 Z"), x, 167), paleGold);
    }
}

void ghostFire(Canvas& canvas, const Colour& colour) {
    const double middle = canvas.width() / 2.0;
    shine(canvas, middle, 88, 66, colour, 0.75);
    // Both flames are the same shape, scaled about a point 84 down. The outer one spans 10 to 132,
    // and at 0.68 the inner one goes from about 34 to 117, which is what the ends of the two
    // gradients are fitted to.
    const auto tongue = [&](double scale) {
        return moved(outline("M0 -74 C10 -44 40 -30 38 6 C36 36 18 48 0 48 C-18 48 -36 36 -38 6 "
                             "C-37 -10 -24 -18 -22 -38 C-10 -30 -6 -48 0 -74 Z"),
                     middle, 84, scale);
    };
    canvas.fill(tongue(1),
                Paint::down(10, 134, {colour.fade(0.5), colour, colour.mix(azure, 0.4)}));
    canvas.fill(tongue(0.68), Paint::down(36, 120, {white.fade(0.55), colour.mix(white, 0.75)}));
    for (const double x : {middle - 10, middle + 10}) canvas.fill(oval(x, 92, 3.6, 5.4), night);
    canvas.stroke(moved(outline("M-5 0 Q0 4 5 0"), middle, 103), 2, night);
}

// The hall

/** The altar for the ceremonies that train a buddy. */
void altar(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2;
    shine(canvas, middle, 90, 90, ember, 0.4);
    // Table with its cloth
    Canvas table = canvas.blank();
    table.fill(box(14, 136, width - 28, 22, 5),
               Paint::down(136, 158, {0x9a5a34, 0x5a2a1a, 0x30120c}));
    table.fill(both(box(34, 156, 22, 64), box(width - 56, 156, 22, 64)),
               Paint::across(34, width - 34, {0x5a2a1a, 0x30120c, 0x5a2a1a}));
    emboss(table, 4, 0.9);
    canvas.draw(table);
    // Drawn with cairo calls because its right side depends on the width, which a fixed outline
    // could not follow. It copies the values it needs, so the path does not depend on the locals
    // staying alive.
    const Path cloth = [=](cairo_t* pen) {
        cairo_move_to(pen, 70, 156);
        cairo_line_to(pen, width - 70, 156);
        cairo_line_to(pen, width - 70, 192);
        cairo_line_to(pen, middle, 218);
        cairo_line_to(pen, 70, 192);
        cairo_close_path(pen);
    };
    canvas.fill(cloth, Paint::down(156, 218, {vermilion, vermilion.mix(night, 0.55)}));
    canvas.stroke(cloth, 3, ornaments::gilding(150, 220));
    ornaments::lotus(canvas, middle, 192, 0.9);
    // Burner
    Canvas bowl = canvas.blank();
    bowl.fill(moved(outline("M-52 -40 L52 -40 C50 -8 34 2 22 4 L26 14 L-26 14 L-22 4 C-34 2 -50 -8 "
                            "-52 -40 Z"),
                    middle, 122),
              Paint::across(middle - 52, middle + 52, {bronze, paleGold, gold, bronze}));
    bowl.fill(box(middle - 58, 76, 116, 10, 4),
              Paint::across(middle - 58, middle + 58, {bronze, paleGold, bronze}));
    emboss(bowl, 4, 1);
    canvas.draw(bowl);
    // The sticks spread like a fan, since their tips are 1.2 times as far from the middle as their
    // feet: the outer ones go from 18 to 21.6.
    for (const double x : {-18.0, 0.0, 18.0}) {
        canvas.stroke(line(middle + x, 78, middle + x * 1.2, 26), 3.4, Colour(0xa0503a));
        shine(canvas, middle + x * 1.2, 25, 14, ember, 1);
        canvas.fill(disc(middle + x * 1.2, 25, 2.4), white);
    }
    for (const double x : {56.0, width - 56}) {
        // The candles end at 138 and the table begins at 136, so they overlap its edge and stand
        // firmly on it.
        canvas.fill(box(x - 9, 84, 18, 54, 3),
                    Paint::across(x - 9, x + 9, {0xf08a5c, vermilion, 0x7c1d16}));
        shine(canvas, x, 72, 32, paleGold, 0.9);
        canvas.fill(moved(outline("M0 -18 C9 -5 7 6 0 8 C-7 6 -9 -5 0 -18 Z"), x, 76), paleGold);
    }
}

} // namespace

/** Mist with soft edges, which hides buildings that are not open yet. */
static void nightMist(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double wisps = cloudNoise(float(x * 0.022), float(y * 0.035), 331, 4);
        const double across = std::abs(2 * x / width - 1), down = std::abs(2 * y / height - 1);
        // A distance from the middle that is 1 at the edges. The exponent 3 gives a shape between
        // an ellipse and a rectangle, and the corners, at about 1.26, stay clear.
        const double far = std::pow(std::pow(across, 3) + std::pow(down, 3), 1 / 3.0);
        // Wisps push the border of the mist in and out. With wisps at 0.5, a distance of 0.8 gives
        // 0.57, which the smooth curve at the end turns into 0.61 and so into an opacity of about
        // 0.52.
        const double thick = std::clamp((1.02 - far + 0.4 * (wisps - 0.5)) * 2.6, 0.0, 1.0);
        // Falls to zero at distance 1 however thick the wisps are there. Without it the mist could
        // end in a hard line at the edge of the picture.
        const double rim = std::clamp((1 - far) * 8, 0.0, 1.0);
        pixel = toPixel(night.mix(dusk, 0.1 + 0.5 * std::max(wisps - 0.42, 0.0))
                            .fade(0.86 * rim * thick * thick * (3 - 2 * thick)));
    });
}

static const Room yard([]() -> Pictures {
    Pictures pictures = {
        {"home/mist", 380, 260, "covers buildings that are not open yet", nightMist},
        {"place/cave", 1280, 960, "the mine", cave},
        {"place/graves", 1280, 960, "the cemetery", graves},
        {"home/vein0", 440, 170, "ore in the mine of forge stones", stoneVein},
        {"home/vein1", 440, 170, "what grows in the mine of crystals", crystalVein},
        {"home/pick", 120, 120, "the free picking, once a day", pick},
        {"home/grave", 260, 210, "grave for a ghost fire", grave},
        {"home/fire", 120, 150, "the hero's ghost fire",
         [](Canvas& canvas) { ghostFire(canvas, ghostGreen); }},
        {"home/fire_guest", 120, 150, "ghost fire of another player",
         [](Canvas& canvas) { ghostFire(canvas, 0xc79bff); }},
        {"home/altar", 420, 230, "altar for training a buddy", altar},
    };
    // The painters run after the loop is over, so each one has to capture kind by value; a
    // reference would point to a variable that no longer exists. The limit of 4 matches the number
    // of colours in miner.
    for (int kind = 0; kind < 4; ++kind)
        pictures.push_back({"home/miner" + std::to_string(kind), 128, 128, "miner for hire",
                            [kind](Canvas& canvas) { miner(canvas, kind); }});
    return pictures;
});
