#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>

using namespace palette;

namespace {

/** The back of a theatre: curtains, a painted screen and a roof with lanterns. */
Thing stage(const Entry& wish) {
    const double half = number(wish, "width", 700) / 2 - 40;
    Thing made{
        half * 2 + 80,
        440,
        20,
        {half, 24},
        {{{-half * 0.6, -20}, 240, ember}, {{0, -20}, 260, ember}, {{half * 0.6, -20}, 240, ember}},
        {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        const Colour velvet = 0xa82c34, post = 0x9a6a30;
        body.fill(
            box(-half, -320, half * 2, 300),
            Paint::around(0, -120, half, {Colour(0xe8c890), Colour(0xb06a40), Colour(0x4a2028)}));
        for (int petal = 0; petal < 12; ++petal) // a painted sun
            body.stroke(line(30 * std::cos(petal * 0.524), -190 + 30 * std::sin(petal * 0.524),
                             74 * std::cos(petal * 0.524), -190 + 74 * std::sin(petal * 0.524)),
                        7, Colour(0xd8603c).fade(0.5));
        body.fill(disc(0, -190, 44), Colour(0xd8503c));
        easel.glow.fill(disc(0, -170, half * 0.7),
                        Paint::around(0, -170, half * 0.7, {ember.fade(0.3), ember.fade(0)}));
        for (const double side : {-1.0, 1.0})
            for (int fold = 0; fold < 9; ++fold) {
                const double x = side * (half - fold * half * 0.052), wide = half * 0.056;
                body.fill(
                    [=](cairo_t* pen) {
                        cairo_move_to(pen, x - wide, -320);
                        cairo_line_to(pen, x + wide, -320);
                        cairo_curve_to(pen, x + wide, -200, x + side * fold * 5 + wide, -140,
                                       x + side * fold * 7, -18);
                        cairo_line_to(pen, x - wide + side * fold * 7, -18);
                        cairo_curve_to(pen, x - wide, -140, x - wide, -200, x - wide, -320);
                    },
                    Paint::across(x - wide, x + wide,
                                  {velvet.mix(white, 0.2), velvet, velvet.mix(night, 0.6)}));
            }
        for (int swag = 0; swag < 7; ++swag) {
            const double left = -half + swag * half * 2 / 7, wide = half * 2 / 7;
            body.fill(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, left, -322);
                    cairo_line_to(pen, left + wide, -322);
                    cairo_curve_to(pen, left + wide * 0.8, -258, left + wide * 0.2, -258, left,
                                   -322);
                },
                Paint::down(-322, -264, {velvet.mix(night, 0.35), velvet.mix(white, 0.12)}));
            body.stroke(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, left, -318);
                    cairo_curve_to(pen, left + wide * 0.2, -256, left + wide * 0.8, -256,
                                   left + wide, -318);
                },
                3.4, gold);
        }
        for (const double x : {-half, -half * 0.5, half * 0.5, half}) {
            body.fill(
                box(x - 9, -330, 18, 316),
                Paint::across(x - 9, x + 9, {post.mix(white, 0.35), post, post.mix(night, 0.6)}));
            landscape::lantern(easel.glow, x, -250, 32);
        }
        body.fill(box(-half - 16, -22, half * 2 + 32, 28),
                  Paint::down(-22, 6, {Colour(0xc08850), Colour(0x5a3420)}));
        const Colour tile = 0x3c5a58;
        body.fill(
            [=](cairo_t* pen) {
                cairo_move_to(pen, -half - 38, -336);
                cairo_curve_to(pen, -half * 0.95, -350, -half * 0.9, -380, -half * 0.84, -414);
                cairo_line_to(pen, half * 0.84, -414);
                cairo_curve_to(pen, half * 0.9, -380, half * 0.95, -350, half + 38, -336);
                cairo_curve_to(pen, half * 0.5, -322, -half * 0.5, -322, -half - 38, -336);
            },
            Paint::down(-414, -322, {tile.mix(white, 0.25), tile.mix(night, 0.4)}));
        for (int rib = -28; rib <= 28; ++rib)
            body.stroke(line(rib * half * 0.03, -412, rib * half * 0.036, -328), 2.2,
                        night.fade(0.4));
        body.fill(box(-half * 0.87, -422, half * 1.74, 11, 4), gold.mix(night, 0.2));
        if (const std::string sign = text(wish, "sign"); !sign.empty()) {
            easel.glow.fill(box(-78, -342, 156, 46, 4), Colour(0x201418));
            easel.glow.stroke(box(-74, -338, 148, 38, 3), 2, gold);
            easel.glow.fill(lettering(sign, 0, -319, 32), paleGold);
        }
    };
    return made;
}

Thing mask(const Entry& wish) {
    Thing made{110, 210, 8, {12, 8}, {}, {}};
    const Colour face = colour(wish, "cloth", 0xf0e8dc);
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        body.fill(box(-3, -140, 6, 144), wood);
        body.fill(outline("M-36 -170 C-38 -210 38 -210 36 -170 C34 -132 16 -112 0 -110 C-16 -112 "
                          "-34 -132 -36 -170 Z"),
                  Paint::across(-36, 36, {face.mix(white, 0.5), face, face.mix(night, 0.3)}));
        const int kind = int(number(wish, "face", int(easel.chance.between(0, 3))));
        if (kind == 0) return; // no face at all
        for (const double side : {-1.0, 1.0}) {
            body.fill(outline(side < 0 ? "M-26 -164 Q-16 -176 -7 -162 Q-16 -158 -26 -164 Z"
                                       : "M26 -164 Q16 -176 7 -162 Q16 -158 26 -164 Z"),
                      night);
            body.stroke(line(side * 8, -174, side * 27, -184), 4, vermilion);
            body.fill(disc(side * 20, -148, 7), vermilion.fade(0.6));
        }
        body.fill(outline(kind == 1 ? "M-12 -132 Q0 -122 12 -132 Q0 -128 -12 -132 Z"
                                    : "M-12 -126 Q0 -136 12 -126 Q0 -130 -12 -126 Z"),
                  vermilion);
    };
    return made;
}

Thing sedan(const Entry&) {
    Thing made{330, 230, 12, {70, 22}, {{{0, -10}, 190, ember}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        const Colour silk = 0xc0302c;
        body.fill(box(-156, -66, 312, 8, 4), Paint::down(-66, -58, {wood.mix(white, 0.4), wood}));
        body.fill(box(-56, -150, 112, 142),
                  Paint::across(-56, 56, {silk.mix(white, 0.25), silk, silk.mix(night, 0.45)}));
        body.fill(outline("M-30 -132 L30 -132 L24 -14 L-24 -14 Z"), silk.mix(night, 0.5));
        easel.glow.fill(outline("M-30 -132 L30 -132 L24 -14 L-24 -14 Z"),
                        Paint::around(0, -70, 60, {ember.fade(0.6), ember.fade(0.1)}));
        easel.glow.fill(lettering("囍", 0, -76, 44), paleGold);
        for (const double x : {-56.0, 56.0})
            body.fill(box(x - 5, -154, 10, 158), gold.mix(night, 0.25));
        body.fill(outline("M-78 -148 C-44 -160 -20 -184 0 -212 C20 -184 44 -160 78 -148 Z"),
                  Paint::down(-212, -148, {silk.mix(gold, 0.4), silk}));
        for (int tassel = -6; tassel <= 6; ++tassel)
            body.stroke(line(tassel * 11.5, -148, tassel * 11.5, -132), 3, gold);
        body.fill(disc(0, -214, 7), gold);
        for (const double x : {-74.0, 74.0}) landscape::lantern(easel.glow, x, -120, 20);
    };
    return made;
}

Thing umbrella(const Entry& wish) {
    const double size = number(wish, "size", 120), tilt = number(wish, "tilt", 0);
    const Colour cloth = colour(wish, "cloth", 0xc8503c);
    const bool hangs = find(wish, "hangs");
    Thing made{size * 1.7, size * 1.3, size * 0.5, {hangs ? 0 : size * 0.3, 8}, {}, {}};
    if (find(wish, "lit")) made.lamps = {{{0, 0}, 130, ember}};
    made.paint = [=](Easel& easel) {
        const auto placed = [&](Path path) {
            return moved(stretched(std::move(path), 0, 0, size / 100, size / 100), 0,
                         hangs ? 0 : -size * 0.35, 1, tilt);
        };
        Canvas& body = easel.body;
        body.stroke(placed(line(0, -40, 0, 34)), 3, wood);
        if (find(wish, "lit")) shine(easel, 0, hangs ? -10 : -size * 0.4, size * 0.5, ember);
        const char* panels[] = {
            "M0 -58 C-34 -52 -58 -30 -64 -6 Q-52 -12 -42 0 C-38 -24 -24 -46 0 -58 Z",
            "M0 -58 C-24 -46 -38 -24 -42 0 Q-28 -10 -15 3 C-14 -22 -10 -44 0 -58 Z",
            "M0 -58 C-10 -44 -14 -22 -15 3 Q0 -8 15 3 C14 -22 10 -44 0 -58 Z",
            "M0 -58 C10 -44 14 -22 15 3 Q28 -10 42 0 C38 -24 24 -46 0 -58 Z",
            "M0 -58 C24 -46 38 -24 42 0 Q52 -12 64 -6 C58 -30 34 -52 0 -58 Z"};
        for (int panel = 0; panel < 5; ++panel)
            body.fill(placed(outline(panels[panel])),
                      cloth.mix(panel < 2 ? white : night, panel == 2  ? 0
                                                           : panel < 2 ? 0.28 - panel * 0.12
                                                                       : (panel - 2) * 0.16));
        for (const char* rib : {"M0 -58 C-24 -46 -38 -24 -42 0", "M0 -58 C-10 -44 -14 -22 -15 3",
                                "M0 -58 C10 -44 14 -22 15 3", "M0 -58 C24 -46 38 -24 42 0"})
            body.stroke(placed(outline(rib)), 1.3, cloth.mix(night, 0.55));
        body.fill(placed(disc(-22, -28, 7)), cloth.mix(paper, 0.7).fade(0.8));
        body.fill(placed(disc(8, -20, 5)), cloth.mix(paper, 0.7).fade(0.8));
        body.fill(placed(box(-2.5, -66, 5, 9)), wood);
    };
    return made;
}

/** The frame in which a bell hangs. */
Thing belfry(const Entry&) {
    Thing made{330, 380, 14, {130, 26}, {{{0, -20}, 160, ember}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        const Colour post = 0x8a4030;
        body.fill(box(-140, -16, 280, 20),
                  Paint::down(-16, 4, {stone.mix(white, 0.3), stone.mix(night, 0.3)}));
        for (const double x : {-118.0, 118.0})
            body.fill(
                box(x - 10, -266, 20, 252),
                Paint::across(x - 10, x + 10, {post.mix(white, 0.25), post, post.mix(night, 0.6)}));
        body.fill(box(-138, -262, 276, 16), post.mix(night, 0.3));
        body.fill(outline("M-162 -258 C-110 -266 -84 -300 -62 -344 L62 -344 C84 -300 110 -266 162 "
                          "-258 C90 -250 -90 -250 -162 -258 Z"),
                  Paint::down(-344, -250, {Colour(0x8f9aa6), Colour(0x46525e)}));
        for (int rib = -6; rib <= 6; ++rib)
            body.stroke(line(rib * 10, -342, rib * 23, -258), 2.2, night.fade(0.4));
        body.fill(box(-74, -352, 148, 10, 4), Colour(0xa89a78));
        body.stroke(line(80, -120, 150, -126), 13, wood);
    };
    return made;
}

Thing bell(const Entry&) {
    Thing made{150, 250, 0, {}, {}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        const Colour bronze_ = 0x6f8a78;
        body.stroke(line(0, -246, 0, -222), 8, wood);
        body.fill(
            outline("M-34 -214 Q0 -234 34 -214 C42 -160 48 -110 66 -66 L-66 -66 C-48 -110 -42 -160 "
                    "-34 -214 Z"),
            Paint::across(-66, 66, {bronze_.mix(white, 0.4), bronze_, bronze_.mix(night, 0.65)}));
        for (const double y : {-184.0, -132.0, -84.0})
            body.stroke(line(-40 - (y + 184) * 0.2, y, 40 + (y + 184) * 0.2, y), 3,
                        bronze_.mix(night, 0.45));
        for (int knob = 0; knob < 15; ++knob)
            body.fill(disc(-28 + knob % 5 * 14, -172 + knob / 5 * 14, 3.4),
                      bronze_.mix(white, 0.45));
    };
    return made;
}

} // namespace

Things theatre() {
    return {{"stage", stage},       {"mask", mask}, {"sedan", sedan},
            {"umbrella", umbrella}, {"bell", bell}, {"belfry", belfry}};
}
