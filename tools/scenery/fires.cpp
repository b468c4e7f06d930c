#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

using namespace palette;

namespace {

Thing lamppost(const Entry& wish) {
    const double height = number(wish, "height", 190);
    Thing made{240, height + 60, 54, {12, 8}, {{{0, -6}, 210, ember}}, {}};
    made.paint = [=](Easel& easel) {
        easel.body.fill(box(-13, -12, 26, 16),
                        Paint::down(-12, 4, {stone.mix(white, 0.3), stone.mix(night, 0.3)}));
        easel.body.fill(box(-4, -height, 8, height),
                        Paint::across(-4, 4, {wood.mix(white, 0.3), wood, wood.mix(night, 0.6)}));
        easel.body.stroke(
            [=](cairo_t* pen) {
                cairo_move_to(pen, -14, -height + 10);
                cairo_curve_to(pen, 0, -height - 12, 20, -height - 10, 30, -height + 4);
            },
            5, wood.mix(night, 0.2));
        landscape::lantern(easel.glow, 26, -height + 38, 34);
    };
    return made;
}

Thing stoneLamp(const Entry& wish) {
    const bool lit = number(wish, "lit", 1) > 0;
    Thing made{100, 130, 10, {20, 12}, {}, {}};
    if (lit) made.lamps = {{{0, -4}, 170, ember}};
    made.paint = [=](Easel& easel) {
        const auto block = [&](double half, double top, double bottom) {
            easel.body.fill(
                box(-half, top, half * 2, bottom - top, 2),
                Paint::across(-half, half, {stone.mix(white, 0.3), stone, stone.mix(night, 0.55)}));
        };
        block(22, -12, 5);
        block(9, -62, -12);
        block(20, -70, -60);
        block(15, -98, -70);
        easel.body.fill(
            outline("M-32 -94 Q-14 -104 0 -122 Q14 -104 32 -94 Z"),
            Paint::across(-30, 30, {stone.mix(white, 0.35), stone, stone.mix(night, 0.5)}));
        if (!lit) return;
        easel.glow.fill(
            disc(0, -84, 46),
            Paint::around(0, -84, 46, {ember.fade(0.5), ember.fade(0.12), ember.fade(0)}));
        easel.glow.fill(box(-9, -94, 18, 20, 3),
                        Paint::around(0, -82, 14, {white, paleGold, ember}));
    };
    return made;
}

/** Lanterns on a cord between two heights. */
Thing lanterns(const Entry& wish) {
    const double width = number(wish, "width", 400), height = number(wish, "height", 260);
    const int count = int(number(wish, "count", width / 80));
    Thing made{width + 100, height + 60, 110, {}, {}, {}};
    for (int each = 0; each < count; ++each)
        made.lamps.push_back({{((each + 0.5) / count - 0.5) * width, 0}, 130, ember});
    made.paint = [=](Easel& easel) {
        easel.body.stroke(
            [=](cairo_t* pen) {
                cairo_move_to(pen, -width / 2, -height);
                cairo_curve_to(pen, -width / 5, -height + 56, width / 5, -height + 56, width / 2,
                               -height);
            },
            2.2, wood.mix(night, 0.5));
        for (int each = 0; each < count; ++each) {
            const double share = (each + 0.5) / count, sag = 4 * share * (1 - share) * 42;
            landscape::lantern(easel.glow, (share - 0.5) * width, -height + sag + 24,
                               24 + 8 * (each % 2), 0.9);
        }
    };
    return made;
}

/** A paper lantern that floats on the water. */
Thing floatingLamp(const Entry&) {
    Thing made{150, 70, 60, {}, {{{0, -10}, 120, ember}}, {}};
    made.paint = [](Easel& easel) {
        easel.glow.fill(
            disc(0, -10, 58),
            Paint::around(0, -10, 58, {ember.fade(0.42), ember.fade(0.12), ember.fade(0)}));
        for (const double turn : {-70.0, 70.0, -40.0, 40.0})
            easel.body.fill(moved(outline("M0 0 Q-7 -12 0 -24 Q7 -12 0 0 Z"), 0, 6, 1, turn),
                            Colour(0xf4b0b0));
        easel.glow.fill(outline("M-12 -30 L12 -30 L15 4 L-15 4 Z"),
                        Paint::down(-30, 4, {vermilion, ember, paleGold, white}));
        easel.glow.stroke(line(0, -29, 0, 3), 1, vermilion.fade(0.4));
    };
    return made;
}

Thing jar(const Entry&) {
    const Colour light = 0xc8f07a;
    Thing made{150, 110, 40, {20, 10}, {{{0, -6}, 130, light}}, {}};
    made.paint = [=](Easel& easel) {
        shine(easel, 0, -34, 70, light);
        easel.body.fill(oval(0, 0, 30, 7), night.fade(0.4));
        easel.glow.fill(
            outline(
                "M-26 0 C-34 -20 -34 -50 -18 -62 L-18 -72 L18 -72 L18 -62 C34 -50 34 -20 26 0 Z"),
            Paint::around(0, -30, 44, {light.fade(0.65), light.fade(0.25), paleJade.fade(0.3)}));
        easel.glow.stroke(
            outline(
                "M-26 0 C-34 -20 -34 -50 -18 -62 L-18 -72 M18 -72 L18 -62 C34 -50 34 -20 26 0 Z"),
            2, white.fade(0.5));
        easel.glow.stroke(outline("M-20 -14 C-24 -30 -22 -44 -14 -52"), 3, white.fade(0.6));
        easel.body.fill(box(-21, -80, 42, 11, 3), wood);
        for (int fly = 0; fly < 12; ++fly)
            easel.glow.fill(disc(easel.chance.between(-20, 20), easel.chance.between(-52, -8),
                                 easel.chance.between(1.5, 3.4)),
                            white);
    };
    return made;
}

Thing brazier(const Entry& wish) {
    const double size = number(wish, "size", 130);
    const Colour flame = colour(wish, "flame", ember);
    Thing made{size * 2.2, size * 1.7, size * 0.2, {size * 0.3, 14}, {{{0, 0}, size * 2, flame}},
               {}};
    made.paint = [=](Easel& easel) {
        const auto placed = [&](const char* shape) {
            return stretched(outline(shape), 0, 0, size / 100, size / 100);
        };
        const Colour metal = 0x7a6a4a;
        easel.body.fill(placed("M-26 4 L-18 -34 L-8 -34 L-12 4 Z M26 4 L18 -34 L8 -34 L12 4 Z"),
                        metal.mix(night, 0.4));
        easel.body.fill(placed("M-46 -64 L46 -64 C42 -38 22 -26 0 -26 C-22 -26 -42 -38 -46 -64 Z"),
                        Paint::across(-size * 0.46, size * 0.46,
                                      {metal.mix(white, 0.4), metal, metal.mix(night, 0.6)}));
        easel.body.fill(placed("M-50 -70 L50 -70 L48 -60 L-48 -60 Z"), metal.mix(gold, 0.5));
        shine(easel, 0, -size * 0.86, size * 0.85, flame);
        easel.glow.fill(placed("M-34 -68 C-46 -96 -20 -104 -24 -128 C-8 -118 -8 -134 2 -158 C10 "
                               "-132 26 -126 24 -106 C36 -110 40 -84 32 -68 Z"),
                        Paint::down(-size * 1.5, -size * 0.68,
                                    {flame.fade(0.5), flame, flame.mix(paleGold, 0.7)}));
        easel.glow.fill(placed("M-18 -68 C-24 -86 -8 -92 -8 -108 C4 -100 16 -92 16 -68 Z"),
                        flame.mix(white, 0.75));
    };
    return made;
}

/** A flame as high as a house, in a golden cage. */
Thing beacon(const Entry& wish) {
    const double size = number(wish, "size", 380);
    Thing made{size * 1.6, size * 1.3, size * 0.1, {size * 0.34, 26}, {{{0, 0}, size * 1.5, ember}},
               {}};
    const bool lit = number(wish, "lit", 1) > 0;
    if (!lit) made.lamps.clear();
    made.paint = [=](Easel& easel) {
        const auto placed = [&](const char* shape) {
            return stretched(outline(shape), 0, 0, size / 100, size / 100);
        };
        const Colour metal = 0xb08a48;
        const Paint shade = Paint::across(-size * 0.4, size * 0.4,
                                          {metal.mix(white, 0.35), metal, metal.mix(night, 0.6)});
        easel.body.fill(placed("M-40 4 L-34 -8 L34 -8 L40 4 Z M-30 -8 L-24 -16 L24 -16 L30 -8 Z"),
                        shade);
        if (lit) {
            shine(easel, 0, -size * 0.55, size * 0.75, ember);
            easel.glow.fill(
                placed("M-20 -20 C-34 -44 -14 -56 -16 -76 C-4 -68 -2 -84 2 -100 C8 -80 20 -72 16 "
                       "-56 C28 -50 28 -32 20 -20 Z"),
                Paint::down(-size, -size * 0.2, {ember.fade(0.7), ember, paleGold, white}));
            easel.glow.fill(placed("M-10 -20 C-16 -36 -4 -42 -4 -58 C6 -48 12 -36 10 -20 Z"),
                            white.fade(0.9));
        }
        Canvas& cage = lit ? easel.glow : easel.body;
        for (const double bend : {-30.0, -12.0, 12.0, 30.0})
            cage.stroke(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, bend * size * 0.007, -size * 0.16);
                    cairo_curve_to(pen, bend * size * 0.014, -size * 0.4, bend * size * 0.013,
                                   -size * 0.8, bend * size * 0.004, -size * 1.04);
                },
                size * 0.016, metal.mix(night, 0.25));
        cage.fill(placed("M-26 -102 C-14 -108 -6 -114 0 -124 C6 -114 14 -108 26 -102 Z"), shade);
        for (const char* ring : {"M-29 -50 Q0 -44 29 -50", "M-27 -78 Q0 -72 27 -78"})
            cage.stroke(placed(ring), size * 0.012, metal);
    };
    return made;
}

} // namespace

Things fires() {
    return {{"lamppost", lamppost}, {"stonelamp", stoneLamp},
            {"lanterns", lanterns}, {"floatlamp", floatingLamp},
            {"jar", jar},           {"brazier", brazier},
            {"beacon", beacon}};
}
