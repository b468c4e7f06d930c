#include "tools/painting/decoration.h"
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>

using namespace palette;

namespace {

constexpr Colour straw = 0xb89a5c;

/** A cart with a paper horse. */
Thing cart(const Entry&) {
    Thing made{330, 190, 10, {130, 20}, {{{-70, -10}, 140, ember}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        body.fill(outline("M-140 -132 Q-90 -176 -30 -132 L-36 -54 L-134 -54 Z"),
                  Paint::across(-140, -30, {Colour(0x6a7a9a), Colour(0x3a4660), Colour(0x283044)}));
        easel.glow.fill(box(-112, -122, 54, 40, 4),
                        Paint::around(-85, -100, 40, {paleGold, ember}));
        for (const double bar : {-98.0, -85.0, -72.0})
            easel.glow.stroke(line(bar, -122, bar, -82), 2, Colour(0x2a1a12));
        body.fill(box(-146, -58, 130, 10), wood);
        body.stroke(line(-30, -54, 70, -66), 6, wood);
        body.stroke(disc(-86, -32, 33), 6, wood.mix(night, 0.25));
        for (int spoke = 0; spoke < 8; ++spoke)
            body.stroke(line(-86, -32, -86 + 32 * std::cos(spoke * 0.785),
                             -32 + 32 * std::sin(spoke * 0.785)),
                        3, wood);
        const Paint skin = Paint::down(-130, 0, {white, Colour(0xd8d0c0)});
        body.fill(outline("M30 -84 C34 -98 70 -96 94 -92 L116 -134 L124 -146 L130 -134 L150 -112 "
                          "L142 -102 L124 -110 L110 -66 C108 -56 100 -52 94 -52 L98 2 L88 2 L82 "
                          "-48 L48 -48 L44 2 L34 2 L36 -50 C28 -60 28 -74 30 -84 Z"),
                  skin);
        body.stroke(outline("M56 -92 L52 -50 M82 -92 L84 -50 M100 -96 L112 -70"), 1.4,
                    Colour(0xa89c88));
        body.fill(outline("M98 -104 L118 -146 L108 -112 L104 -96 Z M30 -84 C16 -80 14 -60 20 -44 "
                          "C22 -60 26 -70 32 -74 Z"),
                  vermilion.mix(night, 0.1));
        body.fill(disc(130, -122, 2.6), night);
        body.fill(disc(126, -114, 4), vermilion.fade(0.5));
        landscape::lantern(easel.glow, -22, -104, 20);
    };
    return made;
}

/** Rows of plants in dark soil. */
Thing crops(const Entry& wish) {
    const double width = number(wish, "width", 260), depth = number(wish, "height", 90);
    const Colour leaf = colour(wish, "leaf", 0x86b45a);
    Thing made{width + 40, depth + 30, 14, {width / 2, depth / 2}, {}, {}};
    made.paint = [=](Easel& easel) {
        Canvas& body = easel.body;
        body.fill(
            [=](cairo_t* pen) {
                cairo_move_to(pen, -width / 2 - 12, 8);
                cairo_line_to(pen, -width / 2 + 8, -depth);
                cairo_line_to(pen, width / 2 - 8, -depth);
                cairo_line_to(pen, width / 2 + 12, 8);
                cairo_close_path(pen);
            },
            Paint::down(-depth, 8, {Colour(0x5c4430), Colour(0x3c2a1e)}));
        for (int row = 0; row < 5; ++row) {
            const double y = -depth + (row + 0.75) * depth / 5;
            body.stroke(line(-width / 2 + 4, y, width / 2 - 4, y), 5, Colour(0x765a3e));
            for (double x = -width / 2 + 16; x < width / 2 - 8; x += 19)
                for (int blade = 0; blade < 6; ++blade)
                    body.fill(moved(outline("M0 0 Q-4 -11 0 -20 Q4 -11 0 0 Z"), x, y, 0.9,
                                    -60 + blade * 24),
                              leaf.mix(night, easel.chance.between(0, 0.4)));
        }
    };
    return made;
}

Thing coop(const Entry&) {
    Thing made{230, 190, 12, {84, 20}, {{{0, -4}, 130, gold}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        body.fill(box(-72, -96, 144, 92),
                  Paint::down(-96, -4, {wood.mix(white, 0.2), wood.mix(night, 0.3)}));
        for (double x = -64; x < 70; x += 13)
            body.stroke(line(x, -96, x, -4), 1.4, night.fade(0.4));
        body.fill(outline("M-96 -88 L-54 -152 L54 -152 L96 -88 Z"),
                  Paint::down(-152, -88, {straw.mix(white, 0.2), straw.mix(night, 0.35)}));
        for (int stalk = -11; stalk <= 11; ++stalk)
            body.stroke(line(stalk * 4.8, -150, stalk * 8.4, -88), 1.6, straw.mix(night, 0.45));
        easel.glow.fill(outline("M-24 -4 L-24 -48 Q0 -72 24 -48 L24 -4 Z"),
                        Paint::around(0, -24, 36, {paleGold, gold, Colour(0x5a3418)}));
        easel.glow.fill(outline("M34 -2 C30 -22 50 -28 60 -22 C66 -36 78 -36 80 -26 L86 -22 L79 "
                                "-18 C78 -4 62 4 46 0 Z"),
                        Paint::down(-36, 2, {paleGold, gold}));
        easel.glow.fill(outline("M68 -34 L72 -42 L75 -35 L80 -41 L80 -31 Z"), vermilion);
    };
    return made;
}

/** The mouth of a mine in a rock, with a cart of ore. */
Thing mine(const Entry&) {
    Thing made{380, 250, 14, {150, 24}, {{{0, 0}, 160, ember}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        body.fill(
            outline("M-176 6 L-150 -110 L-96 -176 L-30 -226 L44 -208 L104 -150 L160 -84 L178 6 Z"),
            Paint::across(-170, 170, {stone.mix(white, 0.3), stone, stone.mix(night, 0.6)}));
        body.fill(outline("M-96 -176 L-60 -120 L-80 4 L-176 6 L-150 -110 Z"), white.fade(0.1));
        body.fill(outline("M44 -208 L64 -130 L110 4 L178 6 L160 -84 L104 -150 Z"), night.fade(0.3));
        easel.glow.fill(
            outline("M-54 4 L-50 -84 Q0 -118 50 -84 L54 4 Z"),
            Paint::around(0, -30, 84, {ember.mix(night, 0.35), Colour(0x3a1c14), night}));
        for (const double x : {-56.0, 44.0})
            easel.glow.fill(box(x, -92, 12, 98), wood.mix(night, 0.35));
        easel.glow.fill(box(-68, -104, 136, 14), wood.mix(night, 0.25));
        landscape::lantern(easel.glow, 0, -72, 20);
        for (int gem = 0; gem < 9; ++gem) {
            const double x = easel.chance.between(-140, 130), y = -easel.chance.between(20, 130);
            if (std::abs(x) < 74) continue;
            easel.glow.fill(moved(outline("M0 -9 L5 0 L0 7 L-5 0 Z"), x, y), paleJade.fade(0.8));
        }
        body.fill(outline("M76 -44 L150 -44 L140 -4 L86 -4 Z"),
                  Paint::down(-44, -4, {Colour(0x8a8078), Colour(0x443c38)}));
        for (int lump = 0; lump < 6; ++lump)
            body.fill(disc(86 + lump * 11, -48 - 6 * (lump % 2), 9),
                      stone.mix(lump % 3 ? night : jade, 0.35));
        for (const double x : {94.0, 132.0}) body.fill(disc(x, 0, 9), Colour(0x2c2824));
    };
    return made;
}

/** A wheel that lifts water. */
Thing waterwheel(const Entry&) {
    Thing made{230, 230, 14, {84, 18}, {}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        for (const double x : {-30.0, 30.0})
            body.stroke(line(x, 4, 0, -104), 9, wood.mix(night, 0.35));
        for (const double radius : {98.0, 78.0}) body.stroke(disc(0, -106, radius), 7, wood);
        for (int spoke = 0; spoke < 12; ++spoke) {
            const double x = std::cos(spoke * 0.5236), y = std::sin(spoke * 0.5236);
            body.stroke(line(0, -106, x * 96, -106 + y * 96), 4, wood.mix(white, 0.15));
            body.fill(moved(box(-11, -9, 22, 16, 2), x * 98, -106 + y * 98, 1, spoke * 30),
                      wood.mix(night, 0.25));
        }
        body.fill(disc(0, -106, 12), wood.mix(night, 0.4));
        easel.glow.stroke(outline("M96 -96 C112 -60 104 -20 110 4"), 6, paleJade.fade(0.35));
        easel.glow.stroke(outline("M92 -86 C104 -50 98 -20 100 4"), 2, white.fade(0.5));
    };
    return made;
}

} // namespace

Things country() {
    return {{"cart", cart},
            {"crops", crops},
            {"coop", coop},
            {"mine", mine},
            {"waterwheel", waterwheel}};
}
