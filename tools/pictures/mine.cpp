#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"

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
    const double turn = chance.between(-25, 25);
    const auto side = [&](const char* shape) {
        return moved(outline(shape), x, y, size / 100, turn);
    };
    glow(canvas, moved(oval(0, 30, 48, 14), x, y, size / 100), 4, black.fade(0.6));
    canvas.fill(side("M-48 14 L-34 -30 L4 -44 L40 -22 L48 18 L16 38 L-26 36 Z"),
                Paint::down(y - size / 2, y + size / 2,
                            {colour.mix(white, 0.3), colour, colour.mix(night, 0.7)}));
    canvas.fill(side("M-34 -30 L4 -44 L40 -22 L6 -8 Z"), colour.mix(white, 0.42).fade(0.8));
    canvas.fill(side("M6 -8 L40 -22 L48 18 L16 38 Z"), night.fade(0.35));
    shine(canvas, x - size * 0.08, y + size * 0.08, size * 0.42, ember, 0.45);
    const Path crack = side("M-38 4 L-22 10 L-12 -2 L4 8 L8 24 M-12 -2 L-6 -20 L10 -28");
    canvas.stroke(crack, size * 0.05, ember);
    canvas.stroke(crack, size * 0.02, paleGold);
}

void prop(Canvas& canvas, double x) {
    const double height = canvas.height();
    canvas.fill(box(x - 50, 0, 100, height),
                Paint::across(x - 50, x + 50, {black.fade(0), black.fade(0.6), black.fade(0)}));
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

Facet facetAt(int x, int y) {
    constexpr double kSize = 84;
    const double bent = x + 40 * noise(float(x * 0.01), float(y * 0.01), 311);
    const int column = int(std::floor(bent / kSize)), row = int(std::floor(y / kSize));
    double nearest = 1e9, second = 1e9, tone = 0;
    for (int i = column - 1; i <= column + 1; ++i)
        for (int j = row - 1; j <= row + 1; ++j) {
            const double far = std::hypot((i + speckle(i, j, 312)) * kSize - bent,
                                          (j + speckle(i, j, 313)) * kSize - y);
            if (far < nearest) {
                second = std::exchange(nearest, far);
                tone = speckle(i, j, 314);
            } else {
                second = std::min(second, far);
            }
        }
    return {tone, (second - nearest) / 2};
}

void cave(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        // The tunnel leads into the dark.
        const double depth = std::min(std::hypot((x - width / 2.0) / 640, (y - 450.0) / 400), 1.3);
        const Facet rock = facetAt(x, y);
        const double wear = cloudNoise(float(x * 0.03), float(y * 0.03), 302, 4);
        const double light = (0.3 + 0.5 * rock.tone + 0.5 * (wear - 0.5)) * depth;
        Colour colour = night.mix(dusk.mix(bronze, 0.45), std::clamp(light * 0.75, 0.0, 1.0));
        if (rock.edge < 3) colour = colour.mix(night, 0.55 * (1 - rock.edge / 3));
        pixel = toPixel(colour);
    });
    // Veins in the walls
    Chance chance(305);
    for (int spot = 0; spot < 60; ++spot) {
        const double x = chance.between(0, width), y = chance.between(100, 860);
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
        const double y = 720 + sleeper * sleeper * 3.4, wide = 130 + (y - 712) * 1.37;
        canvas.fill(box(width / 2.0 - wide, y, 2 * wide, 6 + sleeper),
                    Paint::down(y, y + 6 + sleeper, {timber.mix(night, 0.4), night}));
    }
    for (const double side : {-1.0, 1.0})
        canvas.stroke(line(width / 2.0 + side * 90, 712, width / 2.0 + side * 430, height), 7,
                      Paint::down(712, height, {slate, dusk.mix(palette::mist, 0.3)}));
    for (const double x : {150.0, 1130.0}) {
        canvas.stroke(line(x, 140, x, 214), 2, bronze);
        lantern(canvas, x, 250, 62, 1);
        shine(canvas, x, 300, 330, ember, 0.3);
    }
    vignette(canvas, 0.75);
    grain(canvas, 0.03);
}

void stoneVein(Canvas& canvas) {
    shine(canvas, 220, 86, 84, ember, 0.7);
    constexpr double kLumps[][3] = {{90, 112, 84},  {350, 112, 88}, {150, 84, 104},
                                    {292, 84, 110}, {220, 62, 118}, {56, 136, 46},
                                    {384, 136, 50}, {186, 124, 78}, {256, 126, 74}};
    uint32_t seed = 310;
    for (const auto& [x, y, size] : kLumps) {
        ++seed;
        lump(canvas, x, y, size, seed, slate.mix(seed % 2 ? bronze : violet, 0.3));
    }
}

void crystalVein(Canvas& canvas) {
    shine(canvas, 220, 86, 84, crystalBlue, 0.6);
    constexpr double kSplinters[][3] = {{120, 78, -34}, {322, 86, 32},  {152, 112, -20},
                                        {288, 118, 20}, {190, 138, -7}, {246, 146, 8},
                                        {90, 46, -46},  {354, 50, 44},  {218, 92, 2}};
    int number = 0;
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
    glow(canvas, moved(pickHead(), 0, 3), 3, black.fade(0.8));
    canvas.draw(tool);
}

/** A miner: a cheerful ghost. */
void miner(Canvas& canvas, int kind) {
    constexpr Colour kSheets[] = {0xdfe9e6, 0xa9e2cb, 0xa5c8ee, 0xf0cf86};
    const Colour sheet = kSheets[kind];
    shine(canvas, 64, 66, 64, sheet, 0.4);
    const auto behind = [&](const char* handle) {
        Canvas tool = canvas.blank();
        tool.stroke(outline(handle), 7, Colour(0x9a6736));
        emboss(tool, 3, 0.9);
        canvas.draw(tool);
    };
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

} // namespace

static const Room mine([]() -> Pictures {
    Pictures pictures = {
        {"place/cave", 1280, 960, "the mine", cave},
        {"home/vein0", 440, 170, "ore in the mine of forge stones", stoneVein},
        {"home/vein1", 440, 170, "what grows in the mine of crystals", crystalVein},
        {"home/pick", 120, 120, "the free picking, once a day", pick},
    };
    for (int kind = 0; kind < 4; ++kind)
        pictures.push_back({"home/miner" + std::to_string(kind), 128, 128, "miner for hire",
                            [kind](Canvas& canvas) { miner(canvas, kind); }});
    return pictures;
});
