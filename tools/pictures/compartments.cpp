#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <cmath>
#include <numbers>

using namespace palette;
using namespace interiors;

namespace {

/** The shade that the edge throws into a hollow. */
void sink(Canvas& canvas, const Path& hollow, double depth) {
    Canvas shade = canvas.blank(), inside = canvas.blank();
    shade.stroke(hollow, depth * 2, black.fade(0.8));
    blur(shade, depth * 0.6);
    inside.fill(hollow, white);
    shade.keepInside(inside);
    canvas.draw(shade);
}

/** A compartment of the jeweller's chest, lined with velvet into which the stone has pressed its
 *  shape. */
void stoneCompartment(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), x = width / 2, y = height / 2;
    solid(canvas, box(1, 1, width - 2, height - 2, 7),
          Paint::down(0, height, {timber.mix(gold, 0.25), timber, timber.mix(night, 0.5)}), 3);
    const Path hollow = box(7, 7, width - 14, height - 14, 5);
    canvas.fill(hollow,
                Paint::around(x, y - 8, width * 0.62,
                              {deepJade.mix(jade, 0.42), deepJade, deepJade.mix(night, 0.6)}));
    sink(canvas, hollow, 7);
    const Path stone = moved(outline("M-12 -20 L12 -20 L24 -6 L0 24 L-24 -6 Z"), x, y);
    const Path facets = moved(outline("M-24 -6 L24 -6 M-12 -20 L-8 -6 L0 24 L8 -6 L12 -20"), x, y);
    canvas.fill(stone, Paint::down(y - 20, y + 24, {black.fade(0.45), black.fade(0.15)}));
    canvas.stroke(moved(stone, 0, 1.2), 1.6, paleJade.fade(0.28));
    canvas.stroke(stone, 1.4, night.fade(0.7));
    canvas.stroke(facets, 1, paleJade.fade(0.2));
    grain(canvas, 0.06);
}

/** A niche of the shrine, lined with violet velvet into which a bell has pressed its shape. */
void bellCompartment(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), x = width / 2, y = height / 2;
    const Colour velvet = violet.mix(night, 0.62);
    solid(canvas, box(1, 1, width - 2, height - 2, 7),
          Paint::down(0, height, {bronze.mix(violet, 0.3), timber.mix(violet, 0.3), night}), 3);
    const Path hollow = box(7, 7, width - 14, height - 14, 5);
    canvas.fill(hollow, Paint::around(x, y - 8, width * 0.62,
                                      {velvet.mix(violet, 0.3), velvet, velvet.mix(night, 0.6)}));
    sink(canvas, hollow, 7);
    const Path bell =
        moved(outline("M-6 -18 C-20 -14 -16 8 -24 18 L24 18 C16 8 20 -14 6 -18 Z"), x, y);
    const Path details =
        moved(outline("M-5 -19 C-5 -29 5 -29 5 -19 M-18 6 L18 6 M-4 19 C-4 26 4 26 4 19"), x, y);
    canvas.fill(bell, Paint::down(y - 20, y + 20, {black.fade(0.45), black.fade(0.15)}));
    canvas.stroke(moved(bell, 0, 1.2), 1.6, paleGold.fade(0.2));
    canvas.stroke(bell, 1.4, night.fade(0.7));
    canvas.stroke(details, 1.4, paleGold.fade(0.2));
    grain(canvas, 0.06);
}

/** A lotus leaf on dark water, on which a soul can rest. */
void leaf(Canvas& canvas) {
    const double x = canvas.width() / 2.0, y = canvas.height() / 2.0 + 6;
    for (const double ring : {1.0, 1.13})
        canvas.stroke(oval(x, y + 3, 39 * ring, 27 * ring), 1.1, mist.fade(0.34 / ring - 0.14));
    canvas.fill(oval(x, y + 5, 40, 27),
                Paint::around(x, y + 5, 40, {black.fade(0.7), black.fade(0)}));
    Canvas blade = canvas.blank();
    const Path shape =
        moved(outline("M2 -4 L14 -25 C34 -20 38 -6 37 2 C34 20 16 25 0 25 C-20 25 -37 16 -37 0 "
                      "C-36 -14 -22 -24 -2 -25 Z"),
              x, y);
    blade.fill(shape, Paint::around(x - 8, y - 10, 50,
                                    {jade.mix(paleJade, 0.25), jade.mix(deepJade, 0.45),
                                     deepJade.mix(night, 0.25)}));
    for (int vein = 0; vein < 9; ++vein) {
        const double angle = -0.95 + 2 * std::numbers::pi * (vein + 0.8) / 10;
        blade.stroke(line(x + 2, y - 4, x + 33 * std::cos(angle), y + 22 * std::sin(angle)), 1,
                     paleJade.fade(0.3));
    }
    emboss(blade, 5, 0.3);
    canvas.draw(blade);
    canvas.stroke(shape, 1, paleJade.fade(0.45));
    // A drop of dew
    shine(canvas, x - 13, y + 6, 12, azure.mix(white, 0.5), 0.55);
    canvas.fill(oval(x - 13, y + 6, 4.5, 3.4),
                Paint::down(y + 2, y + 10, {white, azure.mix(white, 0.4)}));
}

/** A broom of twigs that lies around (x, y), with the leaves that it has left. */
void broom(Canvas& canvas, double x, double y) {
    Chance chance(421);
    for (int leaf = 0; leaf < 9; ++leaf)
        canvas.fill(moved(outline("M-7 0 C-3 -5 4 -5 8 0 C4 4 -3 4 -7 0 Z"),
                          x + chance.between(60, 220), y + chance.between(-38, 38),
                          chance.between(0.7, 1.2), chance.between(0, 360)),
                    vermilion.mix(bronze, chance.between(0.3, 0.8)));
    Canvas tool = canvas.blank();
    const Path handle = moved(box(-210, -4, 190, 8, 3), x, y, 1, -5);
    tool.fill(handle, Paint::down(y - 10, y + 20, {gold.mix(timber, 0.4), timber}));
    for (int twig = 0; twig < 46; ++twig) {
        const double end = chance.between(-30, 30);
        tool.stroke(moved(line(-26, end * 0.25, 78 - std::abs(end) * 0.5, end), x, y, 1, -5), 2.2,
                    agedPaper.mix(bronze, chance.between(0.2, 0.75)));
    }
    for (const double cord : {-18.0, -6.0, 8.0})
        tool.stroke(moved(line(cord, -13 - cord * 0.1, cord, 13 + cord * 0.1), x, y, 1, -5), 3,
                    vermilion.mix(lacquer, 0.3));
    emboss(tool, 2, 0.7);
    Canvas shadow = canvas.blank();
    glow(shadow, moved(box(-210, -12, 290, 24, 8), x, y + 8, 1, -5), 7, black.fade(0.6));
    canvas.draw(shadow);
    canvas.draw(tool);
}

/** The mat on which the loot is laid out: woven bamboo, with a hem and fringes at both ends. */
void mat(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    const Path body = box(14, 6, width - 28, height - 14, 3);
    glow(canvas, moved(body, 0, 3), 5, black.fade(0.75));
    Chance chance(411);
    for (const double end : {14.0, width - 14.0})
        for (double y = 10; y < height - 10; y += 4) {
            const double out = (end < width / 2.0 ? -1 : 1) * chance.between(7, 12);
            canvas.stroke(line(end, y, end + out, y + chance.between(-1.5, 2.5)), 1.8,
                          agedPaper.mix(bronze, 0.5));
        }
    Canvas weave = canvas.blank(), mask = canvas.blank();
    weave.cover(Paint::down(0, height, {0x6a5230, 0x554126, 0x3a2c1b}));
    constexpr int kSplint = 8;
    for (int row = 0; row * kSplint < height; ++row)
        for (int column = 0; column * kSplint * 2 < width + kSplint * 2; ++column) {
            const double x = (column * 2 - row % 2) * kSplint, y = row * kSplint;
            const double light = chance.between(0.08, 0.24);
            weave.fill(box(x, y + 0.8, kSplint * 2 - 2, kSplint - 1.6, 2),
                       Paint::down(y, y + kSplint, {agedPaper.fade(light), black.fade(0.16)}));
        }
    pool(weave, width * 0.5, height * 0.4, width * 0.45, ember, 0.16);
    mask.fill(body, white);
    weave.keepInside(mask);
    canvas.draw(weave);
    for (const double end : {14.0, width - 30.0}) {
        canvas.fill(box(end, 6, 16, height - 14),
                    Paint::across(end, end + 16, {lacquer.mix(vermilion, 0.35), lacquer}));
        canvas.stroke(line(end + 8, 8, end + 8, height - 10), 1.2, gold.fade(0.6));
    }
    sink(canvas, body, 5);
}

/** The bench of the jeweller: green baize in a wooden edge, a loupe, tweezers, dust of stones. */
void bench(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    solid(canvas, box(3, 3, width - 6, height - 6, 12),
          Paint::down(0, height,
                      {timber.mix(gold, 0.3), timber.mix(bronze, 0.3), timber.mix(night, 0.45)}),
          5);
    const Path baize = box(13, 13, width - 26, height - 26, 6);
    canvas.fill(baize, Paint::around(width / 2.0, height * 0.45, width * 0.55,
                                     {deepJade.mix(jade, 0.32), deepJade.mix(jade, 0.04),
                                      deepJade.mix(night, 0.5)}));
    sink(canvas, baize, 10);
    ornaments::wire(canvas, box(10, 10, width - 20, height - 20, 8), 1.6);
    Chance chance(412);
    for (int speck = 0; speck < 90; ++speck) {
        const double x = chance.between(24, width - 24), y = chance.between(24, height - 24);
        constexpr Colour kDust[] = {paleJade, azure, violet, paleGold};
        canvas.fill(disc(x, y, chance.between(0.6, 1.5)),
                    kDust[speck % 4].fade(chance.between(0.25, 0.7)));
    }
    grain(canvas, 0.07);
}

/** The places of a team, one below the other: hooks on which no lantern hangs yet. */
void places(Canvas& canvas) {
    constexpr double kApart = 104, kPlace = 96;
    const double x = canvas.width() / 2.0;
    for (double top = 0; top < canvas.height(); top += kApart) {
        const double y = top + kPlace / 2;
        const Path place = box(5, top + 5, kPlace - 10, kPlace - 10, 9);
        canvas.fill(place, Paint::around(x, y, kPlace * 0.7,
                                         {dusk.fade(0.26), slate.fade(0.22), night.fade(0.3)}));
        canvas.stroke(place, 1.4, dusk.fade(0.55));
        const Path body = moved(
            outline("M-10 -18 C-25 -12 -25 14 -10 20 L10 20 C25 14 25 -12 10 -18 Z"), x, y + 2);
        canvas.stroke(
            moved(outline("M0 -42 L0 -20 M0 22 L0 34 M-4 24 L-4 32 M4 24 L4 32"), x, y + 2), 1.6,
            mist.fade(0.3));
        canvas.fill(
            body, Paint::across(x - 22, x + 22, {dusk.fade(0.28), dusk.fade(0.5), dusk.fade(0.2)}));
        canvas.stroke(
            moved(outline("M-4 -18 C-10 -10 -10 12 -4 20 M4 -18 C10 -10 10 12 4 20"), x, y + 2), 1,
            night.fade(0.5));
        for (const double rim : {-20.0, 20.0})
            canvas.fill(box(x - 11, y + rim, 22, 4, 1), mist.fade(0.32));
    }
}

const Room compartments([]() -> Pictures {
    return {
        {"gems/compartment", 96, 96, "empty place for a gem", stoneCompartment, {16, 16, 64, 64}},
        {"gems/bench", 616, 226, "where gems are set and merged", bench},
        {"magic/compartment",
         96,
         96,
         "empty place for magic equipment",
         bellCompartment,
         {16, 16, 64, 64}},
        {"soul/leaf", 96, 96, "empty place for a soul", leaf, {16, 16, 64, 64}},
        {"place/team", 96, 512, "places of a team without anybody", places},
        {"dungeons/mat", 600, 140, "on which the loot of a sweep lies", mat},
        {"dungeons/broom", 460, 110, "lies on the mat until there is loot",
         [](Canvas& canvas) { broom(canvas, 220, 55); }},
    };
});

} // namespace
