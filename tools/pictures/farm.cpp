#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace palette;
using namespace landscape;

// The fields at home with their plants, the river and the hills.

namespace {

constexpr Colour earth = 0x5a3b24, meadow = 0x3f6a44;

void shine(Canvas& canvas, double x, double y, double radius, const Colour& colour, double light) {
    canvas.fill(disc(x, y, radius),
                Paint::around(x, y, radius,
                              {colour.fade(light), colour.fade(light * 0.35), colour.fade(0)}));
}

/** Grass from the height `top` down. */
void grass(Canvas& canvas, int top, const Colour& colour, uint32_t seed) {
    const double height = canvas.height() - top;
    canvas.eachPixel({0, top, canvas.width(), canvas.height()}, [&](int x, int y, uint32_t& pixel) {
        const double edge = top + 7 + 6 * std::sin(x * 0.013 + seed);
        if (y < edge) return;
        const double depth = (y - top) / height;
        const double blades = cloudNoise(float(x * 0.16), float(y * 0.045), seed, 4);
        pixel = toPixel(colour.mix(night, 0.5 - 0.2 * depth).mix(paleGold, 0.3 * (blades - 0.35)));
    });
}

// A field, seen from its lower edge

Path plot() {
    return outline("M26 14 L164 14 Q172 14 174 22 L188 112 Q189 124 178 124 L12 124 Q1 124 2 112 "
                   "L16 22 Q18 14 26 14 Z");
}

void soil(Canvas& canvas) {
    glow(canvas, moved(plot(), 0, 3), 4, black.fade(0.7));
    Canvas ground = canvas.blank();
    ground.fill(plot(), Paint::down(14, 124, {earth.mix(night, 0.45), earth.mix(bronze, 0.4)}));
    for (int furrow = 0; furrow < 5; ++furrow) {
        const double y = 30 + furrow * (16 + furrow * 1.6), reach = 74 + (y - 14) * 0.13;
        ground.stroke(line(95 - reach, y, 95 + reach, y), 5 + furrow, earth.mix(night, 0.62));
        ground.stroke(line(95 - reach, y + 5, 95 + reach, y + 5), 2 + furrow * 0.5,
                      earth.mix(agedPaper, 0.28));
    }
    grain(ground, 0.09, 401);
    emboss(ground, 4, 0.7);
    canvas.draw(ground);
}

/** A field that is not open yet: a wild meadow between stakes. */
void wild(Canvas& canvas) {
    Canvas ground = canvas.blank();
    ground.fill(
        plot(),
        Paint::down(14, 124, {meadow.mix(night, 0.5).fade(0.7), meadow.mix(night, 0.2).fade(0.7)}));
    fray(ground, 7, 9, 404);
    grain(ground, 0.12, 402);
    canvas.draw(ground);
    canvas.stroke(outline("M18 20 Q95 30 172 20 Q184 70 184 116 Q95 128 6 116 Q8 70 18 20 Z"), 1.8,
                  agedPaper.mix(bronze, 0.4).fade(0.8));
    for (const auto& [x, y] :
         {std::pair{18.0, 22.0}, {172.0, 22.0}, {184.0, 120.0}, {6.0, 120.0}}) {
        const double left = std::clamp(x - 4, 1.0, 181.0);
        canvas.fill(box(left, y - 18, 8, 22, 3),
                    Paint::across(left, left + 8, {agedPaper.mix(bronze, 0.5), bronze, earth}));
    }
    Chance chance(403);
    for (int tuft = 0; tuft < 34; ++tuft) {
        const double y = 26 + tuft * 2.8, reach = 68 + (y - 14) * 0.12;
        const double x = 95 + chance.between(-reach, reach), size = 5 + tuft * 0.16;
        const Colour colour = meadow.mix(tuft % 3 ? paleJade : agedPaper, 0.25);
        for (const double lean : {-0.6, 0.0, 0.6})
            canvas.stroke(line(x, y, x + lean * size, y - size), 1.6, colour);
    }
    for (const auto& [x, y, size] : {std::array{52.0, 62.0, 12.0}, {132.0, 92.0, 15.0}}) {
        Canvas stone = canvas.blank();
        stone.fill(oval(x, y, size * 1.3, size * 0.8),
                   Paint::down(y - size, y + size, {ash.mix(white, 0.25), slate}));
        emboss(stone, 4, 0.8);
        canvas.draw(stone);
    }
}

/** Paints something in each row of the field, the far rows first and smaller. */
template <class Plant>
void sow(Canvas& canvas, const Plant& plant) {
    constexpr int kRows = 4, kInRow = 6;
    soil(canvas);
    for (int row = 0; row < kRows; ++row) {
        const double y = 40 + row * (20 + row * 2.4), scale = 0.8 + row * 0.1;
        for (int place = 0; place < kInRow; ++place)
            plant((place - (kInRow - 1) / 2.0) * 25 * (0.92 + row * 0.07) + 95, y, scale);
    }
}

void sprouts(Canvas& canvas) {
    sow(canvas, [&canvas](double x, double y, double scale) {
        for (const double side : {-1.0, 1.0})
            canvas.fill(moved(outline("M0 0 C2 -8 8 -14 15 -14 C14 -6 8 -1 0 0 Z"), x, y,
                              scale * 0.8, side < 0 ? -88 : 0),
                        Paint::down(y - 12, y, {paleJade, jade}));
    });
}

/** Better seeds give brighter plants. */
constexpr Colour kQualities[] = {paleGold, paleJade, 0x9fc8ff, 0xd9a6ff};

void rice(Canvas& canvas, int quality) {
    const Colour colour = kQualities[quality];
    sow(canvas, [&](double x, double y, double scale) {
        for (const double lean : {-9.0, 0.0, 9.0}) {
            const double topX = x + lean * scale, topY = y - (30 - std::abs(lean) * 0.4) * scale;
            canvas.stroke(line(x, y, topX, topY), 2 * scale, meadow.mix(agedPaper, 0.35));
            for (int grain = 0; grain < 4; ++grain)
                canvas.fill(oval(topX + lean * 0.1 * grain, topY + grain * 4.2 * scale, 3 * scale,
                                 2.6 * scale),
                            colour.mix(ember, 0.1 * grain));
        }
        if (quality > 1) shine(canvas, x, y - 24 * scale, 15, colour, 0.35);
    });
}

void vegetables(Canvas& canvas, int quality) {
    const Colour colour = quality ? kQualities[quality] : kQualities[0].mix(jade, 0.3);
    sow(canvas, [&](double x, double y, double scale) {
        for (const double turn : {-62.0, 62.0, -30.0, 30.0, 0.0})
            canvas.fill(
                moved(outline("M0 0 C-9 -8 -9 -20 0 -26 C9 -20 9 -8 0 0 Z"), x, y, scale, turn),
                Paint::down(y - 26 * scale, y,
                            {meadow.mix(paleJade, turn == 0 ? 0.6 : 0.3), meadow.mix(night, 0.2)}));
        canvas.fill(
            disc(x, y - 9 * scale, 6.5 * scale),
            Paint::around(x, y - 9 * scale, 7 * scale, {white, colour, colour.mix(night, 0.25)}));
        if (quality > 1) shine(canvas, x, y - 10 * scale, 16, colour, 0.4);
    });
}

/** The wheel that lifts water, in the light of the moon. */
void wheel(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    const Colour wood = bronze.mix(slate, 0.35);
    Canvas frame = canvas.blank();
    for (int spoke = 0; spoke < 12; ++spoke) {
        const double turn = spoke * 0.5236, x = std::cos(turn), y = std::sin(turn);
        frame.stroke(line(middle, middle, middle + x * 98, middle + y * 98), 5, wood);
        frame.fill(
            moved(box(-12, -9, 24, 18, 3), middle + x * 100, middle + y * 100, 1, spoke * 30.0),
            wood.mix(night, 0.3));
    }
    for (const double radius : {96.0, 74.0})
        frame.stroke(disc(middle, middle, radius), 8, wood.mix(agedPaper, 0.12));
    frame.fill(disc(middle, middle, 14), wood.mix(night, 0.3));
    emboss(frame, 3, 0.9);
    canvas.draw(frame);
}

// Views

void valley(Canvas& canvas) {
    sky(canvas, slate, ember.mix(dusk, 0.62), 130, 411);
    landscape::moon(canvas, 690, 44, 20);
    mountains(canvas, {120, 74, 130, slate, dusk.mix(ember, 0.25), 690, 412, 0.6});
    landscape::mist(canvas, 112, 18, agedPaper.mix(dusk, 0.4).fade(0.5), 413);
    grass(canvas, 104, meadow, 414);
    fireflies(canvas, 20, 130, 290, 415);
    ornaments::frame(canvas);
}

void river(Canvas& canvas) {
    sky(canvas, night, dusk.mix(violet, 0.2), 118, 421);
    landscape::moon(canvas, 430, 52, 24);
    mountains(canvas, {116, 70, 110, ink, dusk.mix(slate, 0.4), 430, 422, 0.5});
    landscape::mist(canvas, 110, 16, palette::mist.fade(0.4), 423);
    water(canvas, 118, slate.mix(deepJade, 0.4), 424);
    shimmer(canvas, 430, 118, 60, 425);
    boat(canvas, 170, 196, 190);
    for (const auto& [x, y, size] :
         {std::array{400.0, 214.0, 0.9}, {462.0, 232.0, 1.2}, {520.0, 206.0, 0.8}})
        ornaments::lotus(canvas, x, y, size);
    fireflies(canvas, 16, 90, 240, 426);
    ornaments::frame(canvas);
}

void hills(Canvas& canvas) {
    sky(canvas, night, slate.mix(deepJade, 0.5), 220, 431);
    landscape::moon(canvas, 176, 74, 32);
    mountains(canvas, {214, 110, 90, ink, slate.mix(deepJade, 0.5), 176, 432, 0.6});
    landscape::mist(canvas, 206, 26, palette::mist.mix(deepJade, 0.4).fade(0.45), 433);
    grass(canvas, 204, meadow.mix(night, 0.3), 434);
    pine(canvas, -10, 96, 150, night, 435);
    pine(canvas, 270, 150, -120, night, 436);
    // Eyes in the bushes
    constexpr double kBushes[][3] = {{56, 262, 50}, {198, 284, 62}, {112, 330, 74}};
    for (const auto& [x, y, size] : kBushes) {
        for (const double part : {-0.6, 0.6, 0.0})
            canvas.fill(
                disc(x + part * size, y + std::abs(part) * 12, size * 0.55),
                Paint::down(y - size * 0.6, y + size * 0.5, {meadow.mix(night, 0.35), night}));
        for (const double eye : {-8.0, 8.0}) {
            shine(canvas, x + eye, y - 4, 10, ember, 0.6);
            canvas.fill(oval(x + eye, y - 4, 4, 3), paleGold);
            canvas.fill(oval(x + eye, y - 4, 1.2, 2.8), night);
        }
    }
    fireflies(canvas, 12, 180, 330, 437);
    ornaments::frame(canvas);
}

} // namespace

static const Room farm([]() -> Pictures {
    constexpr int kWidth = 190, kHeight = 130;
    Pictures pictures = {
        {"home/plot", kWidth, kHeight, "an empty field", soil},
        {"home/wild", kWidth, kHeight, "a field that is not open yet", wild},
        {"home/sprouts", kWidth, kHeight, "a field with young plants", sprouts},
        {"home/wheel", 226, 226, "the wheel of the farm, which turns", wheel},
        {"home/valley", 828, 290, "view of the fields", valley},
        {"home/river", 560, 250, "view of the river, for fishing", river},
        {"home/hills", 260, 340, "view of the hills, for hunting", hills},
    };
    for (int quality = 0; quality < 4; ++quality)
        pictures.push_back({"home/crop" + std::to_string(1 + quality), kWidth, kHeight,
                            "a ripe field: four kinds of rice, four of vegetables",
                            [quality](Canvas& canvas) { rice(canvas, quality); }});
    for (int quality = 0; quality < 4; ++quality)
        pictures.push_back({"home/crop" + std::to_string(5 + quality), kWidth, kHeight,
                            "a ripe field: four kinds of rice, four of vegetables",
                            [quality](Canvas& canvas) { vegetables(canvas, quality); }});
    return pictures;
});
