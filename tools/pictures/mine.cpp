/*
 * Paints the inside of a mine, two veins of ore and crystal, a pick, and four miners with their
 * tools. The rock of the cave is computed pixel by pixel from a cell pattern under a table of
 * lamps; tunnel, crystals, ledge and cart are then laid over it. lump and crystal serve both the
 * cave and the veins, and pickHead serves the pick and the first miner's tool. kMiddle and kLedge
 * place the things in the cave, and the lamps are placed by the same two or by numbers that must
 * agree with them.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/spirits.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace palette;
using namespace landscape;

// The mine below a home, with its veins and miners.

namespace {

constexpr Colour timber = 0x4a2d1a, crystalBlue = 0x7cc8ff;

/** A splinter of crystal that grows out of (x, y). */
void crystal(Canvas& canvas, double x, double y, double height, double degrees,
             const Colour& colour) {
    // The shapes are 100 units tall with the foot at 0,0 and are scaled by height / 100, so a
    // splinter of height 96 has its tip 96 pixels from (x, y), also when it leans. The gradients
    // do not turn with it but run straight down the canvas.
    const auto side = [&](const char* shape) {
        return moved(outline(shape), x, y, height / 100, degrees);
    };
    canvas.fill(side("M-16 0 L-20 -70 L0 -100 L0 6 Z"),
                Paint::down(y - height, y, {colour.mix(white, 0.55), colour.mix(ink, 0.35)}));
    canvas.fill(side("M0 6 L0 -100 L18 -66 L15 0 Z"),
                Paint::down(y - height, y, {colour, colour.mix(night, 0.7)}));
    canvas.stroke(side("M-20 -70 L0 -100 L18 -66 M0 -100 L0 6"), 1.4, white.fade(0.5));
}

/** A lump of ore with facets and a fire inside. */
void lump(Canvas& canvas, double x, double y, double size, uint32_t seed, const Colour& colour) {
    Chance chance(seed);
    // One seed settles the turn, the torn outline and the choice of cracks, so the callers give
    // neighbouring lumps consecutive seeds to make them differ.
    const double turn = chance.between(-25, 25);
    const auto side = [&](const char* shape) {
        return moved(outline(shape), x, y, size / 100, turn);
    };
    glow(canvas, moved(oval(0, 30, 48, 14), x, y, size / 100), 4, black.fade(0.6));
    Canvas stone = canvas.blank();
    stone.fill(side("M-48 14 L-34 -30 L4 -44 L40 -22 L48 18 L16 38 L-26 36 Z"),
               Paint::down(y - size / 2, y + size / 2,
                           {colour.mix(white, 0.3), colour, colour.mix(night, 0.7)}));
    stone.fill(side("M-34 -30 L4 -44 L40 -22 L6 -8 Z"), colour.mix(white, 0.42).fade(0.8));
    stone.fill(side("M6 -8 L40 -22 L48 18 L16 38 Z"), night.fade(0.35));
    stone.fill(side("M-34 -30 L-16 -20 L-30 10 L-48 14 Z"), colour.mix(white, 0.3).fade(0.4));
    fray(stone, size * 0.05, size * 0.12, seed); // it was broken out of the rock
    canvas.draw(stone);
    shine(canvas, x - size * 0.08, y + size * 0.08, size * 0.42, ember, 0.45);
    constexpr const char* kCracks[] = {
        "M-38 4 L-22 10 L-12 -2 L4 8 L8 24 M-12 -2 L-6 -20 L10 -28",
        "M-24 30 L-14 12 L2 14 L18 -4 L34 -10 M2 14 L10 30 M-14 12 L-30 2",
        "M-16 -34 L-10 -16 L4 -8 L2 12 L-14 24 M4 -8 L22 -2 L32 14"};
    // The remainder picks one of three patterns: seed 360 takes the first, 361 the second, 363 the
    // first again. The cracks are stroked after fray has torn the stone, so their lines stay
    // sharp.
    const Path crack = side(kCracks[seed % std::size(kCracks)]);
    canvas.stroke(crack, size * 0.05, ember);
    canvas.stroke(crack, size * 0.02, paleGold);
}

constexpr double kMiddle = kWidest / 2, kLedge = 412;

// A source of light for the rock, not a drawing. reach is the distance in pixels at which its
// light has dropped to 1/e, about 0.37.
struct Lamp {
    double x, y, reach;
    Colour colour;
};
// The first two belong to the lanterns that cave hangs at the same x, the third to the glow in the
// tunnel's mouth and the last to the larger group of crystals. Move them together, or the rock is
// lit from an empty place.
constexpr Lamp kLamps[] = {{kMiddle - 490, 262, 300, ember},
                           {kMiddle + 490, 262, 300, ember},
                           {kMiddle, 350, 250, paleGold},
                           {kMiddle - 340, 380, 130, ember},
                           {kMiddle + 360, 370, 190, crystalBlue}};

/** The face of a boulder in a wall of them. */
struct Facet {
    double tone;         // 0 to 1
    double edge;         // pixels to the next one
    double right, below; // how far it is bent away at this place, from -1 to 1
};

// Finds the boulder at a place with a cell pattern: every square of side size holds one point at a
// scattered spot, and a pixel belongs to the point nearest to it. tone comes from that point's
// cell, so it is the same all over the boulder. Noise bends x first, which keeps the outlines from
// being straight.
Facet facetAt(double x, double y, double size) {
    const double bent = x + size * 0.5 * noise(float(x * 0.01), float(y * 0.01), 311);
    // floor and not a plain cast, because bent can drop below 0 near the left edge: -10 with size
    // 92 must give column -1, where a cast would give 0.
    const int column = int(std::floor(bent / size)), row = int(std::floor(y / size));
    double nearest = 1e9, second = 1e9;
    Facet facet{};
    // A neighbouring cell's point may be nearer than the cell's own, so the eight cells around are
    // searched as well.
    for (int i = column - 1; i <= column + 1; ++i)
        for (int j = row - 1; j <= row + 1; ++j) {
            const double right = bent - (i + speckle(i, j, 312)) * size,
                         below = y - (j + speckle(i, j, 313)) * size;
            const double far = std::hypot(right, below);
            if (far < nearest) {
                second = std::exchange(nearest, far);
                facet = {speckle(i, j, 314), 0, right / size, below / size};
            } else {
                second = std::min(second, far);
            }
        }
    // Two points equally far away give 0, so this marks the joint between boulders. Distances of
    // 44 and 50 give 3.
    facet.edge = (second - nearest) / 2;
    return facet;
}

/** Boulders in the light of the lamps. */
Colour rockAt(double x, double y) {
    // Both patterns use the same seeds, so the 700 pixels move the small one on by some twenty
    // cells and keep it from repeating the points of the large one.
    const Facet large = facetAt(x, y, 92), small = facetAt(x + 700, y, 34);
    const double wear = cloudNoise(float(x * 0.04), float(y * 0.04), 302, 4) - 0.5;
    Colour colour = night.mix(slate, 0.35 + 0.3 * large.tone + 0.5 * wear);
    for (const Lamp& lamp : kLamps) {
        // The added 1 keeps the divisions below from failing for a pixel right at the lamp.
        const double right = lamp.x - x, below = lamp.y - y, far = std::hypot(right, below) + 1;
        // Multiplies the bend by the direction to the lamp: a place to the right of its boulder's
        // middle gains light from a lamp at the right and loses it from one at the left. The small
        // pattern counts less, 0.5 against 0.9.
        const double facing = (large.right * right + large.below * below) / far * 0.9 +
                              (small.right * right + small.below * below) / far * 0.5;
        // At a distance equal to reach, without bend or wear, this is 0.37 * 0.5, about 0.18. The
        // clamp keeps a facet that is turned away from mixing by a negative share, and 0.9 lets
        // some rock show beside a lamp. Lamps are mixed in turn, so a later one covers part of an
        // earlier one.
        const double light = std::exp(-far / lamp.reach) * (0.5 + 0.8 * facing + 0.5 * wear);
        colour = colour.mix(lamp.colour.mix(bronze, 0.45), std::clamp(light, 0.0, 0.9));
    }
    // Joints darken over their last 4 pixels: an edge of 3 mixes in about 0.14 of night, an edge
    // of 0 the full 0.55.
    if (large.edge < 4) colour = colour.mix(night, 0.55 * (1 - large.edge / 4));
    return colour;
}

/** A frame of beams that holds the tunnel, around the middle of its foot. */
void frame(Canvas& canvas, double y, double half, double height, double light) {
    // half is the distance from the middle to a post; the thickness and the overhang of the
    // crossbeam follow from it. Posts and braces come first, because the crossbeam lies over their
    // upper ends.
    const double thick = half * 0.17;
    const Colour wood = timber.mix(ember, 0.35 * light).mix(night, 0.5 * (1 - light));
    Canvas beams = canvas.blank();
    for (const double side : {-1.0, 1.0}) {
        const double x = kMiddle + side * half;
        beams.fill(box(x - thick / 2, y - height, thick, height, 2),
                   Paint::across(x - thick / 2, x + thick / 2,
                                 {wood.mix(night, 0.5), wood.mix(paleGold, 0.2), wood,
                                  wood.mix(night, 0.5)}));
        beams.stroke(line(x, y - height * 0.66, kMiddle + side * half * 0.6, y - height),
                     thick * 0.5, wood.mix(night, 0.25));
    }
    beams.fill(box(kMiddle - half * 1.2, y - height - thick, half * 2.4, thick * 1.1, 2),
               Paint::down(y - height - thick, y - height,
                           {wood.mix(paleGold, 0.25), wood, wood.mix(night, 0.5)}));
    emboss(beams, 2, 0.6);
    canvas.draw(beams);
}

/** The way into the mountain, with lamps as far as one can see. */
void tunnel(Canvas& canvas) {
    const Path mouth =
        moved(outline("M-172 0 L-178 -110 C-170 -206 170 -206 178 -110 L172 0 Z"), kMiddle, kLedge);
    canvas.fill(mouth, Paint::around(kMiddle, kLedge - 62, 200,
                                     {paleGold, ember, ember.mix(timber, 0.7),
                                      timber.mix(night, 0.6), night}));
    // Farthest first, so that nearer frames cover them. At depth 4 near is about 0.19, which puts
    // the foot at y 376 and the posts 32 pixels from the middle, with light 0.99; at depth 0 these
    // are 412, 170 and 0.35. Lanterns hang at depths 3 and 1.
    for (int depth = 4; depth >= 0; --depth) {
        const double near = std::pow(0.66, depth), y = kLedge - 44 * (1 - near);
        frame(canvas, y, 170 * near, 168 * near, 0.35 + 0.16 * depth);
        if (depth % 2) lantern(canvas, kMiddle - 90 * near, y - 128 * near, 26 * near, 0.8);
    }
}

/** The ledge before the tunnel and its rails. */
void ledge(Canvas& canvas) {
    const double width = canvas.width();
    Canvas stone = canvas.blank();
    // The stone runs 20 pixels past both sides, so its frayed ends stay out of sight.
    stone.fill(box(-20, kLedge - 10, width + 40, 34),
               Paint::down(kLedge - 10, kLedge + 24,
                           {bronze.mix(ash, 0.4), slate.mix(bronze, 0.4), night}));
    fray(stone, 6, 22, 306);
    grain(stone, 0.14, 307);
    canvas.draw(stone);
    for (double sleeper = 10; sleeper < width; sleeper += 34)
        canvas.fill(moved(outline("M-8 -6 L8 -6 L11 8 L-11 8 Z"), sleeper, kLedge + 2),
                    Paint::down(kLedge - 4, kLedge + 10, {timber.mix(ember, 0.15), night}));
    for (const double y : {kLedge - 3, kLedge + 7}) {
        canvas.stroke(line(0, y + 2, width, y + 2), 4, night);
        canvas.stroke(line(0, y, width, y), 2.6,
                      Paint::across(0, width, {ash, paleGold, ash, paleGold, ash, paleGold, ash}));
    }
}

/** A cart with what the day has brought. */
void cart(Canvas& canvas, double x, double y) {
    shine(canvas, x, y - 60, 120, ember, 0.4);
    uint32_t seed = 360;
    constexpr double kLoad[][3] = {{-34, -66, 50}, {32, -66, 52}, {-4, -78, 60}, {14, -58, 44}};
    // The load is painted before the cart, whose front then hides the lower parts of the lumps.
    for (const auto& [right, up, size] : kLoad)
        lump(canvas, x + right, y + up, size, seed++, slate.mix(right > 0 ? bronze : violet, 0.3));
    Canvas body = canvas.blank();
    body.fill(moved(outline("M-72 -56 L72 -56 L56 -12 L-56 -12 Z"), x, y),
              Paint::across(x - 72, x + 72,
                            {timber.mix(night, 0.4), bronze.mix(ember, 0.3), bronze, timber,
                             timber.mix(night, 0.6)}));
    for (const double board : {-42.0, -27.0})
        body.stroke(line(x - 66, y + board, x + 66, y + board), 2, night.fade(0.6));
    for (const char* band : {"M-76 -60 L76 -60 L74 -51 L-74 -51 Z",
                             "M-50 -52 L-40 -52 L-34 -12 "
                             "L-42 -12 Z",
                             "M50 -52 L40 -52 L34 -12 L42 -12 Z"})
        body.fill(moved(outline(band), x, y), Paint::down(y - 60, y - 10, {ash, slate}));
    emboss(body, 3, 0.8);
    canvas.draw(body);
    for (const double wheel : {-34.0, 34.0}) {
        canvas.fill(disc(x + wheel, y - 6, 14),
                    Paint::around(x + wheel - 4, y - 10, 18, {ash, slate, night}));
        canvas.fill(disc(x + wheel, y - 6, 4), bronze);
    }
}

void cave(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    // Writes every pixel, so it must come before the other painting.
    canvas.eachPixel([](int x, int y, uint32_t& pixel) { pixel = toPixel(rockAt(x, y)); });
    // Gold in the left wall, crystals in the right one
    Chance chance(305);
    for (int spot = 0; spot < 110; ++spot) {
        const double x = chance.between(0, width), y = chance.between(130, 880);
        // Keeps the tunnel free. The test stands before size is drawn, so a skipped spot takes two
        // numbers from chance instead of three; moving it would shift the spots that follow.
        if (std::abs(x - kMiddle) < 200 && y < kLedge) continue;
        const Colour colour = x < kMiddle ? paleGold : crystalBlue;
        const double size = chance.between(1, 4);
        shine(canvas, x, y, size * 7, colour, 0.4);
        canvas.fill(star(x, y, size, size * 0.35, 4), colour.mix(white, 0.4));
    }
    tunnel(canvas);
    canvas.fill(
        box(0, kLedge + 10, width, height - kLedge),
        Paint::down(kLedge + 10, 860, {night.fade(0.2), night.fade(0.45), night.fade(0.8)}));
    constexpr double kSplinters[][3] = {
        {-62, 62, -30}, {58, 70, 28}, {-34, 96, -14}, {30, 112, 12}, {0, 84, 0}};
    // Crystals and cart are gathered in a layer, so that brushwork treats them without the rock.
    // The shine of the crystals goes to the canvas at once, and the ledge is painted before the
    // layer is laid down, so they stand in front of both.
    Canvas things = canvas.blank();
    for (const auto& [away, scale] : {std::pair{364.0, 1.0}, {258.0, 0.55}}) {
        const double foot = kMiddle + away;
        shine(canvas, foot, kLedge - 40 * scale, 130 * scale, crystalBlue, 0.5);
        for (const auto& [right, size, degrees] : kSplinters)
            crystal(things, foot + right * scale, kLedge, size * scale, degrees,
                    right > 0 ? crystalBlue : violet);
    }
    ledge(canvas);
    cart(things, kMiddle - 500, kLedge + 4);
    brushwork(things);
    canvas.draw(things);
    canvas.fill(box(0, 92, width, 40),
                Paint::down(92, 132, {timber.mix(ember, 0.2), timber.mix(night, 0.3), night}));
    canvas.fill(box(0, 132, width, 50), Paint::down(132, 182, {black.fade(0.6), black.fade(0)}));
    for (const double x : {kMiddle - 490, kMiddle + 490}) {
        canvas.stroke(line(x, 130, x, 214), 2, bronze);
        lantern(canvas, x, 250, 62, 1);
    }
    vignette(canvas, 0.6);
    grain(canvas, 0.025);
}

void stoneVein(Canvas& canvas) {
    shine(canvas, 220, 86, 84, ember, 0.7);
    constexpr double kLumps[][3] = {{90, 112, 84},  {350, 112, 88}, {150, 84, 104},
                                    {292, 84, 110}, {220, 62, 118}, {56, 136, 46},
                                    {384, 136, 50}, {186, 124, 78}, {256, 126, 74}};
    uint32_t seed = 310;
    // Seeds run from 311 to 319: odd ones give bronze lumps, even ones violet, and later lumps
    // cover earlier ones.
    for (const auto& [x, y, size] : kLumps) {
        ++seed;
        lump(canvas, x, y, size, seed, slate.mix(seed % 2 ? bronze : violet, 0.3));
    }
    brushwork(canvas);
}

void crystalVein(Canvas& canvas) {
    shine(canvas, 220, 86, 84, crystalBlue, 0.6);
    constexpr double kSplinters[][3] = {{120, 78, -34}, {322, 86, 32},  {152, 112, -20},
                                        {288, 118, 20}, {190, 138, -7}, {246, 146, 8},
                                        {90, 46, -46},  {354, 50, 44},  {218, 92, 2}};
    int number = 0;
    for (const auto& [x, height, degrees] : kSplinters)
        crystal(canvas, x, 154, height, degrees, number++ % 3 ? crystalBlue : violet);
    brushwork(canvas);
}

// Measured for the picture of the pick, 120 pixels wide; tool shrinks it to 0.53 for the miner.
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
    glow(canvas, moved(pickHead(), 0, 3), 3, black.fade(0.8));
    canvas.draw(tool);
    brushwork(canvas);
}

/** What a miner works with: a pick, a hammer, a barrel of powder, or a string of crackers. */
void tool(Canvas& canvas, int kind) {
    Canvas tool = canvas.blank();
    const Paint wood = Paint::across(96, 116, {timber, 0xb07a42, timber});
    if (kind == 0) {
        tool.stroke(line(100, 122, 112, 40), 6.5, wood);
        tool.fill(moved(pickHead(), 72, 21, 0.53, 8), Paint::down(20, 52, {white, ash, slate}));
    } else if (kind == 1) {
        tool.stroke(line(98, 122, 110, 54), 7, wood);
        tool.fill(moved(box(-20, -12, 36, 24, 4), 112, 46, 1, 8),
                  Paint::down(32, 60, {white, ash, slate, ink}));
    } else if (kind == 2) {
        tool.fill(outline("M80 84 Q102 76 124 84 Q130 102 124 120 Q102 128 80 120 Q74 102 80 84 Z"),
                  Paint::across(76, 128, {timber, 0xb86b3c, vermilion.mix(bronze, 0.4), timber}));
        for (const double y : {90.0, 112.0})
            tool.stroke(line(78, y, 126, y), 4, Paint::across(78, 126, {bronze, paleGold, bronze}));
        tool.fill(lettering("火", 102, 101, 18), paleGold);
        tool.stroke(outline("M102 80 C100 70 110 70 108 60"), 2.4, agedPaper);
    } else {
        for (int cracker = 0; cracker < 7; ++cracker) {
            const double y = 62 + cracker * 9;
            for (const double side : {-1.0, 1.0})
                tool.fill(moved(box(-4, -10, 8, 19, 2), 108 + side * 8, y, 1, side * -28),
                          Paint::across(96, 120, {vermilion.mix(night, 0.3), 0xf0785a, vermilion}));
        }
        tool.stroke(line(108, 54, 108, 126), 2, gold);
    }
    spirits::drawLit(canvas, tool, 2.5);
    // The pick and the hammer have no fuse. The spark sits where the barrel's fuse ends, near y
    // 59, or just above the string of crackers, which begins at 54.
    if (kind < 2) return;
    shine(canvas, 108, kind == 2 ? 59 : 50, 16, ember, 1);
    canvas.fill(star(108, kind == 2 ? 59 : 50, 7, 2.6, 6), white);
}

struct Spot {
    double x, y;
};

/** A miner with what he works with. */
void miner(Canvas& canvas, int kind) {
    using spirits::Hat, spirits::Mood;
    constexpr double kScale = 1.3;
    constexpr spirits::Worker kMiners[] = {{0xe6efee, 0x47617a, Hat::straw, Mood::glad},
                                           {0x9fdcc3, 0x8a4a34, Hat::cloth, Mood::grim},
                                           {0x9cc0ea, 0x3c3f58, Hat::cap, Mood::glad},
                                           {0xf0cf86, 0xa33a2c, Hat::official, Mood::merry}};
    // kind is an index here, so it must stay from 0 to 3.
    const spirits::Worker& worker = kMiners[kind];
    // Scaling before moving makes the 4 count in scaled units, 5.2 pixels. From here on the
    // coordinates are the miner's own, in which a picture of 174 by 166 measures about 134 by 128.
    cairo_scale(canvas.pen(), kScale, kScale);
    cairo_translate(canvas.pen(), 4, 0);
    // Pick and hammer are held behind the body, barrel and crackers in front of it; the hands come
    // last and close over the tool.
    if (kind < 2) tool(canvas, kind);
    spirits::paintWorker(canvas, worker);
    if (kind > 1) tool(canvas, kind);
    // His hands
    const Spot right = kind < 2 ? Spot{102, 92} : kind == 2 ? Spot{82, 104} : Spot{100, 92};
    for (const auto& [x, y] : {right, Spot{18, 98}}) spirits::paintHand(canvas, x, y, worker);
    brushwork(canvas, 0.2);
}

} // namespace

static const Room mine([]() -> Pictures {
    Pictures pictures = {
        {"place/cave", kWidest, 960, "the mine", cave},
        {"home/vein0", 440, 170, "ore in the mine of forge stones", stoneVein},
        {"home/vein1", 440, 170, "what grows in the mine of crystals", crystalVein},
        {"home/pick", 120, 120, "the free picking, once a day", pick},
    };
    // kind is copied into the function, which outlives the loop's variable.
    for (int kind = 0; kind < 4; ++kind)
        pictures.push_back({"home/miner" + std::to_string(kind), 174, 166, "miner for hire",
                            [kind](Canvas& canvas) { miner(canvas, kind); }});
    return pictures;
});
