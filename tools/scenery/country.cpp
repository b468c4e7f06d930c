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
    Thing made{290, 190, 12, {84, 20}, {{{0, -4}, 130, gold}}, {}};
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
        shine(easel, 70, -24, 70, gold);
        const auto hen = [](const char* shape) { return moved(outline(shape), 14, 0, 1.5); };
        for (const char* feather : {"M24 -16 C10 -20 4 -34 8 -46 C16 -40 24 -32 32 -22 Z",
                                    "M26 -18 C14 -28 12 -42 18 -52 C24 -44 30 -34 34 -24 Z",
                                    "M22 -12 C8 -12 0 -22 0 -34 C10 -32 22 -24 30 -16 Z"})
            easel.glow.fill(hen(feather), Paint::down(-70, -20, {gold, bronze.mix(gold, 0.3)}));
        easel.glow.fill(
            hen("M16 -8 C16 -24 32 -28 46 -24 C50 -28 50 -42 60 -44 C70 -45 74 -36 72 -28 "
                "C76 -12 66 2 44 3 C28 4 16 2 16 -8 Z"),
            Paint::down(-64, 4, {paleGold.mix(white, 0.3), paleGold, gold, bronze}));
        for (const char* wing : {"M24 -12 C32 -22 46 -20 52 -10 C44 0 30 0 24 -12 Z",
                                 "M30 -11 C36 -17 45 -15 49 -9", "M33 -6 C38 -11 44 -10 47 -6"})
            easel.glow.stroke(hen(wing), 2.2, bronze.fade(0.75));
        easel.glow.fill(hen("M55 -42 C52 -50 57 -54 59 -48 C60 -57 66 -57 65 -48 C70 -54 73 -48 68 "
                            "-42 Z M69 -27 C74 -26 74 -18 70 -18 C67 -20 67 -24 69 -27 Z"),
                        vermilion);
        easel.glow.fill(hen("M72 -36 L81 -32 L72 -29 Z"), ember);
        easel.glow.fill(disc(111, -54, 3.2), night);
        easel.glow.fill(disc(112, -55, 1.1), white);
        for (int stalk = 0; stalk < 15; ++stalk)
            body.stroke(line(34 + stalk * 5.5, 6, 28 + stalk * 6.4, -5 - 3 * (stalk % 3)), 3,
                        straw.mix(night, 0.1 * (stalk % 4)));
        landscape::lantern(easel.glow, -62, -72, 22);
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

/** A cage with bait below a bent sapling; somebody watches it from the bushes. */
Thing snare(const Entry&) {
    Thing made{300, 190, 12, {110, 18}, {{{-84, -6}, 120, ember}}, {}};
    made.paint = [](Easel& easel) {
        Canvas& body = easel.body;
        for (const auto& [x, y, size] :
             {std::tuple{84.0, -34.0, 44.0}, {38.0, -22.0, 36.0}, {118.0, -20.0, 32.0}})
            for (int leaf = 0; leaf < 90; ++leaf) {
                const double angle = easel.chance.between(0, 6.283);
                const double away = size * std::sqrt(easel.chance.between(0, 1));
                body.fill(moved(oval(0, 0, 9, 4.5), x + away * std::cos(angle),
                                y + away * 0.8 * std::sin(angle), 1, angle * 57),
                          Colour(0x4f7a52).mix(night, easel.chance.between(0.2, 0.75)));
            }
        for (const auto& [x, y] : {std::pair{74.0, -46.0}, {108.0, -30.0}})
            for (const double side : {-8.0, 8.0}) {
                shine(easel, x + side, y, 12, gold);
                easel.glow.fill(oval(x + side, y, 4.6, 3.4), paleGold);
                easel.glow.fill(oval(x + side, y, 1.3, 3), night);
            }
        body.stroke(outline("M-132 4 C-134 -90 -110 -160 -44 -150"), 7, wood.mix(night, 0.2));
        body.stroke(line(-44, -150, -40, -78), 2, straw);
        body.fill(outline("M-86 2 L-80 -62 Q-40 -88 0 -62 L6 2 Z"),
                  Paint::down(-80, 2, {Colour(0x2c2018), Colour(0x4a3524)}));
        for (int bar = 0; bar < 7; ++bar)
            body.stroke(line(-82 + bar * 14, 2, -76 + bar * 12, -70 + std::abs(bar - 3) * 3), 4.5,
                        wood.mix(white, 0.15));
        for (const double y : {-58.0, -6.0}) body.stroke(line(-84, y, 4, y), 5, wood);
        easel.glow.fill(outline("M-58 -12 C-60 -32 -36 -36 -28 -24 L-14 -28 L-12 -20 L-26 -14 Z"),
                        Paint::down(-34, -10, {paleGold, ember, vermilion}));
        landscape::lantern(easel.glow, -104, -112, 20);
    };
    return made;
}

/** The stand of a wheel that lifts water. The wheel turns, so the screen of the farm adds it. */
Thing waterwheel(const Entry&) {
    Thing made{230, 230, 14, {84, 18}, {}, {}};
    made.paint = [](Easel& easel) {
        for (const double x : {-34.0, 34.0})
            easel.body.stroke(line(x, 4, 0, -104), 11, wood.mix(night, 0.35));
        easel.body.stroke(line(-24, -30, 24, -30), 7, wood.mix(night, 0.45));
        easel.glow.stroke(outline("M96 -96 C112 -60 104 -20 110 4"), 6, paleJade.fade(0.35));
        easel.glow.stroke(outline("M92 -86 C104 -50 98 -20 100 4"), 2, white.fade(0.5));
    };
    return made;
}

} // namespace

Things country() {
    return {{"cart", cart}, {"crops", crops}, {"coop", coop},
            {"mine", mine}, {"snare", snare}, {"waterwheel", waterwheel}};
}
