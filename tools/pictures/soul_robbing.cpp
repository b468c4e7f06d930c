#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <cmath>
#include <numbers>

using namespace palette;
using namespace interiors;

namespace {

constexpr Colour soulGreen = 0x6fe0bd;

/** The urn for the souls that the hero has robbed. */
void urn(Canvas& canvas) {
    const double x = canvas.width() / 2.0;
    pool(canvas, x, 96, 104, soulGreen, 0.55);
    const Path glass = outline("M66 46 C30 62 22 96 30 128 C38 158 70 168 104 168 C138 168 170 158 "
                               "178 128 C186 96 178 62 142 46 Z");
    Canvas body = canvas.blank();
    body.fill(glass, Paint::around(x, 118, 100,
                                   {white, soulGreen, jade, deepJade.mix(night, 0.2), night}));
    emboss(body, 9, 0.6);
    canvas.draw(body);
    Canvas souls = canvas.blank();
    Chance chance(631);
    for (int number = 0; number < 7; ++number) {
        const double at = x - 48 + number * 16, y = chance.between(92, 142),
                     size = chance.between(0.5, 0.95);
        pool(souls, at, y, 26 * size, white, 0.5);
        souls.fill(moved(outline("M0 -26 C13 -10 17 0 13 10 C9 18 -9 18 -13 10 C-17 0 -9 -8 -6 -14 "
                                 "C-4 -9 -2 -9 0 -26 Z"),
                         at, y, size),
                   Paint::down(y - 26 * size, y + 14 * size, {soulGreen.fade(0.2), white}));
        for (const double eye : {-4.5, 4.5})
            souls.fill(oval(at + eye * size, y + 3 * size, 1.9 * size, 3 * size), deepJade);
    }
    canvas.draw(souls);
    canvas.stroke(outline("M52 66 C38 84 36 108 42 128"), 5, white.fade(0.5));
    // Bronze at its neck and its foot
    const auto band = [&](double left, double top, double width, double height) {
        const Path ring = box(left, top, width, height, 6);
        glow(canvas, moved(ring, 0, 3), 3, black.fade(0.7));
        Canvas metal = canvas.blank();
        metal.fill(ring, Paint::across(left, left + width, {bronze, gold, paleGold, gold, bronze}));
        emboss(metal, 4, 0.9);
        canvas.draw(metal);
    };
    band(58, 34, 92, 18);
    band(66, 20, 76, 15);
    band(50, 160, 108, 18);
    ornaments::lotus(canvas, x, 20, 0.8);
    brushwork(canvas, 0.5);
}

/** A part of an opponent in the dark: only its edge catches the light of the souls. */
void shade(Canvas& canvas, const Path& shape, const Colour& colour) {
    glow(canvas, shape, 7, soulGreen.fade(0.4), 5);
    Canvas body = canvas.blank(), edge = canvas.blank();
    body.fill(shape, Paint::down(60, 400, {colour, colour.mix(night, 0.7), night}));
    edge.fill(shape, soulGreen.mix(mist, 0.5));
    edge.keepOutside(body, 0, 2.2);
    canvas.draw(body);
    canvas.draw(edge, 0.9);
    canvas.stroke(shape, 1.4, soulGreen.mix(dusk, 0.4).fade(0.8));
}

const Path kShoulders = outline(
    "M4 404 C10 336 40 296 98 280 C114 274 124 266 124 250 L176 250 C176 266 186 274 202 280 "
    "C260 296 290 336 296 404 Z");

/** A fencer, whose ribbon flies in the wind. */
void fencer(Canvas& canvas) {
    shade(canvas, moved(box(-7, -176, 14, 190, 5), 214, 310, 1, 24), ink); // the sword on his back
    shade(
        canvas,
        moved(outline("M-26 -6 C-10 -12 10 -12 26 -6 L26 6 C10 0 -10 0 -26 6 Z"), 246, 236, 1, 24),
        ink);
    shade(canvas,
          outline("M140 74 C96 44 62 66 20 34 C30 78 82 92 136 88 Z M138 84 C106 92 74 88 44 "
                  "122 C78 128 116 116 142 94 Z"),
          ink);
    shade(canvas, kShoulders, ink);
    shade(
        canvas,
        outline(
            "M92 196 C78 120 108 92 140 90 C126 62 140 44 154 44 C172 44 182 64 164 90 C196 94 222 "
            "124 208 196 C216 216 212 236 202 250 C200 234 196 226 192 222 C182 250 166 262 150 "
            "262 "
            "C134 262 118 250 108 222 C104 226 100 234 98 250 C88 236 84 216 92 196 Z"),
        ink);
    shade(canvas, outline("M84 286 C100 254 200 254 216 286 C222 312 78 312 84 286 Z"), ink);
}

/** A lady below her umbrella. */
void lady(Canvas& canvas) {
    constexpr double kX = 158, kY = 142, kReach = 136;
    const Path paper = [](cairo_t* pen) {
        constexpr int kRibs = 12;
        for (int rib = 0; rib <= kRibs; ++rib) {
            const double angle = 2 * std::numbers::pi * rib / kRibs;
            const double between = angle - std::numbers::pi / kRibs;
            const double x = kX + kReach * std::cos(angle), y = kY + kReach * std::sin(angle);
            if (rib == 0) {
                cairo_move_to(pen, x, y);
                continue;
            }
            const double inX = kX + kReach * 0.94 * std::cos(between);
            const double inY = kY + kReach * 0.94 * std::sin(between);
            cairo_curve_to(pen, inX, inY, inX, inY, x, y);
        }
        cairo_close_path(pen);
    };
    shade(canvas, paper, ink.mix(deepJade, 0.6));
    for (int rib = 0; rib < 12; ++rib) {
        const double angle = std::numbers::pi * rib / 6;
        canvas.stroke(line(kX, kY, kX + kReach * std::cos(angle), kY + kReach * std::sin(angle)),
                      1.6, soulGreen.fade(0.22));
    }
    shade(canvas, moved(box(-4, -150, 8, 240, 3), 236, 330, 1, -20), ink);
    shade(canvas, kShoulders, ink);
    shade(
        canvas,
        outline(
            "M150 96 C128 62 84 74 90 108 C94 124 104 126 112 122 C92 146 88 178 92 206 C94 246 84 "
            "280 66 312 C96 320 116 296 118 262 C130 272 170 272 182 262 C184 296 204 320 234 312 "
            "C216 280 206 246 208 206 C212 178 208 146 188 122 C196 126 206 124 210 108 C216 74 "
            "172 "
            "62 150 96 Z"),
        ink);
    for (const double side : {-1.0, 1.0}) { // her hairpins
        canvas.stroke(line(150 + side * 52, 104, 150 + side * 84, 84), 3, soulGreen.mix(gold, 0.5));
        canvas.stroke(line(150 + side * 84, 84, 150 + side * 84, 118), 1.4, soulGreen.fade(0.6));
        canvas.fill(disc(150 + side * 84, 120, 4), soulGreen.mix(gold, 0.4));
    }
}

/** A night watchman in his coat of straw, with a lamp on a pole. */
void watchman(Canvas& canvas) {
    shade(canvas, moved(box(-4, -266, 8, 346, 3), 248, 340), ink);
    pool(canvas, 248, 120, 50, ember, 0.6);
    canvas.fill(oval(248, 116, 17, 24), Paint::around(248, 116, 24, {paleGold, ember, bronze}));
    canvas.fill(outline("M239 90 L257 90 L257 95 L239 95 Z M239 138 L257 138 L257 143 L239 143 Z"),
                ink);
    shade(canvas, kShoulders, ink);
    shade(canvas, outline("M106 184 L194 184 C204 222 190 262 150 292 C110 262 96 222 106 184 Z"),
          ink);
    const Path straw = outline("M66 300 C92 268 124 282 150 296 C176 282 208 268 234 300 L262 372 "
                               "L242 356 L238 382 L216 360 L208 "
                               "388 L186 364 L174 392 L150 366 L126 392 L114 364 L92 388 L84 360 "
                               "L62 382 L58 356 L38 372 Z");
    shade(canvas, straw, ink);
    shade(canvas,
          outline("M150 84 C156 84 162 88 168 94 L288 190 C240 214 60 214 12 190 L132 94 C138 88 "
                  "144 84 150 84 Z"),
          ink);
    for (const double stalk : {-0.72, -0.36, 0.0, 0.36, 0.72})
        canvas.stroke(line(150 + stalk * 14, 92, 150 + stalk * 128, 201 - std::abs(stalk) * 8), 1.4,
                      soulGreen.fade(0.2));
}

/** All that one sees of an opponent's face in the dark. */
void eyes(Canvas& canvas) {
    const double x = canvas.width() / 2.0, y = canvas.height() / 2.0;
    for (const double side : {-1.0, 1.0}) {
        pool(canvas, x + side * 28, y, 20, soulGreen, 0.75);
        const Path eye = moved(outline("M-11 -5 C-4 -4 6 -1 10 5 C2 8 -9 5 -11 -5 Z"), 0, 0);
        canvas.fill(moved(side < 0 ? eye : mirrorImage(eye, 0), x + side * 28, y),
                    Paint::down(y - 5, y + 7, {white, soulGreen.mix(white, 0.6)}));
    }
}

/** The lower end of an opponent is lost in the dark. */
auto fading(void (*opponent)(Canvas&)) {
    return [opponent](Canvas& canvas) {
        opponent(canvas);
        Canvas seen = canvas.blank();
        seen.cover(Paint::down(canvas.height() - 100, canvas.height(), {white, white.fade(0)}));
        canvas.keepInside(seen);
    };
}

} // namespace

static const Room soulRobbing([]() -> Pictures {
    return {{"soul_robbing/urn", 208, 186, "holds the souls that the hero has robbed", urn},
            {"soul_robbing/eyes", 104, 48, "eyes of an opponent in the dark", eyes},
            {"soul_robbing/shade1", 300, 400, "an opponent in the dark", fading(fencer)},
            {"soul_robbing/shade2", 300, 400, "another one", fading(lady)},
            {"soul_robbing/shade3", 300, 400, "the third one", fading(watchman)}};
});
