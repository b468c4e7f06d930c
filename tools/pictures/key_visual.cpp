#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"

#include <algorithm>
#include <cmath>

using namespace palette;

// The mountain with the great lamp: behind the game's name, where somebody looks at it from a rock,
// and at the beginning of the story.

namespace {

constexpr double kMoonX = 640, kShore = 690;

/** The mountain with the great lamp. */
struct Peak {
    double x, summit, foot;
    Colour haze; // around its foot
    bool lit = true;
};
constexpr Peak kDistant{1112, 370, kShore, dusk.mix(mist, 0.35)};

double wave(double x, double y, uint32_t seed, int octaves = 4) {
    return cloudNoise(static_cast<float>(x), static_cast<float>(y), seed, octaves);
}

/** A steep mountain of its own, lit by the lamp on its top and from the left by the moon. */
void lampMountain(Canvas& canvas, const Peak& peak) {
    const Colour rock = ink.mix(slate, 0.5), haze = slate.mix(dusk, 0.75);
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double side = std::abs(x - peak.x);
        const double slope = side < 34 ? 0 : 330 * std::pow((side - 34) / 300, 0.68);
        const double top =
            peak.summit + slope + (10 + slope * 0.2) * (wave(x * 0.045, 3, 41, 5) - 0.5);
        const double depth = y - top;
        if (depth < -1 || y > peak.foot + 4) return;
        constexpr double kWidth = 210, kStep = 0.016;
        const double across = (x - peak.x) / kWidth, down = (y - peak.summit + 40) / kWidth;
        const double fold = (landscape::crests(across, down, 43) -
                             landscape::crests(across - kStep, down + kStep * 0.4, 43)) /
                            kStep;
        const double flank =
            std::clamp((kMoonX - peak.x) / 40 * (across + 0.05 * wave(y * 0.02, 1, 42)), -1.0, 1.0);
        const double light = std::clamp(0.22 * flank + 0.13 * fold, -0.7, 0.9);
        const double warm = std::exp(-std::hypot(x - peak.x, y - peak.summit) / 95) *
                            (0.5 + 0.6 * light) * peak.lit;
        const double fog =
            std::pow(std::clamp((y - peak.summit) / (peak.foot - peak.summit), 0.0, 1.0), 2.2);
        const Colour lit = rock.mix(light > 0 ? haze : night, std::abs(light) * 0.8)
                               .mix(haze, 0.35 * std::exp(-std::max(depth, 0.0) / 5))
                               .mix(ember, std::clamp(warm, 0.0, 0.75))
                               .mix(peak.haze, fog * 0.75);
        pixel = toPixel(Colour(pixel & 0xffffff).mix(lit, std::clamp(depth + 1, 0.0, 1.0)));
    });
}

/** The steps to the lamp, marked by small lights. */
void pilgrimsPath(Canvas& canvas, const Peak& peak) {
    if (!peak.lit) return;
    for (int step = 0; step < 34; ++step) {
        const double share = step / 33.0, y = peak.summit + 22 + 300 * share;
        const double x = peak.x + (14 + 92 * share) * std::sin(share * 15 + 0.6);
        const double size = 1.6 + 1.6 * share;
        shine(canvas, x, y, size * 7, ember, 0.6);
        canvas.fill(disc(x, y, size), paleGold);
    }
}

void greatLamp(Canvas& canvas, const Peak& peak) {
    const double y = peak.summit - 152;
    if (peak.lit) {
        shine(canvas, peak.x, y, 330, ember, 0.55);
        shine(canvas, peak.x, y, 150, paleGold, 0.6);
    }
    landscape::pagoda(canvas, peak.x, peak.summit + 8, 138, 4, ink, peak.lit);
    Canvas lamp = canvas.blank();
    landscape::lantern(lamp, peak.x, y, 66, peak.lit);
    if (!peak.lit) {
        Canvas cold = lamp.blank();
        cold.cover(ink.mix(slate, 0.3).fade(0.88));
        cold.keepInside(lamp);
        lamp.draw(cold);
    }
    canvas.draw(lamp);
    canvas.fill(
        stretched(outline("M-1 0.1 C-0.6 0 -0.3 -0.3 0 -0.62 C0.3 -0.3 0.6 0 1 0.1 C0.6 0.26 "
                          "-0.6 0.26 -1 0.1 Z"),
                  peak.x, y - 38, 40, 40),
        Paint::down(y - 62, y - 28, {dusk.mix(ink, 0.3), ink, bronze.mix(night, 0.3)}));
}

/** The warm track of the great lamp over the lake. */
void lampOnWater(Canvas& canvas, const Peak& peak) {
    Canvas track = canvas.blank();
    track.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double near = (y - peak.foot) / (canvas.height() - peak.foot);
        if (near <= 0) return;
        const double offset = (x - peak.x) / (60 + 90 * near);
        const double ripple =
            wave(x * 0.02 / (0.3 + near), near * 150 / (0.35 + near * 2.4), 33, 3);
        const double glitter = std::clamp((ripple - 0.46 - 0.12 * std::abs(offset)) * 7, 0.0, 1.0);
        pixel = toPixel(ember.mix(paleGold, glitter * 0.5)
                            .fade((0.16 + 0.6 * glitter) * std::exp(-offset * offset * 1.6)));
    });
    canvas.draw(track);
}

/** Houses at the foot of the mountain, with light in their windows. */
void village(Canvas& canvas, const Peak& peak) {
    Chance chance(52);
    for (int house = 0; house < 34; ++house) {
        // From the slope down to the shore, where the houses are larger.
        const double near = house / 33.0, x = peak.x + chance.between(-1, 1) * (90 + 120 * near);
        const double width = 15 + 26 * near * chance.between(0.7, 1);
        const double y = peak.foot - 2 - 74 * (1 - near),
                     height = width * chance.between(0.5, 0.85);
        const Colour wall = ink.mix(night, 0.4);
        canvas.fill(box(x - width * 0.4, y - height, width * 0.8, height), wall);
        canvas.fill(stretched(outline("M-0.66 0.06 C-0.4 0 -0.3 -0.2 -0.24 -0.36 L0.24 -0.36 "
                                      "C0.3 -0.2 0.4 0 0.66 0.06 Z"),
                              x, y - height, width, width),
                    Paint::down(y - height - width * 0.36, y - height, {dusk.mix(ink, 0.4), ink}));
        for (int window = -1; window <= 1; ++window)
            if (chance.between(0, 1) < 0.75 && peak.lit)
                canvas.fill(box(x + window * width * 0.22 - width * 0.07, y - height * 0.72,
                                width * 0.14, height * 0.45),
                            Paint::down(y - height, y, {paleGold, ember}));
        if (peak.lit) shine(canvas, x, y - height * 0.4, width * 1.1, ember, 0.22);
    }
}

void stars(Canvas& canvas) {
    Chance chance(12);
    for (int star = 0; star < 170; ++star)
        canvas.fill(disc(chance.between(0, 1280), chance.between(0, 420), chance.between(0.5, 1.5)),
                    white.fade(chance.between(0.2, 0.8)));
}

void valley(Canvas& canvas) {
    const Colour haze = dusk.mix(mist, 0.3), fog = mist.mix(moon, 0.3);
    landscape::sky(canvas, ink.mix(night, 0.35), dusk.mix(jade, 0.3), kShore, 11);
    stars(canvas);
    landscape::moon(canvas, kMoonX, 350, 150);
    landscape::mountains(canvas,
                         {690, 330, 150, dusk.mix(haze, 0.3), haze.mix(fog, 0.4), kMoonX, 3, 0.75});
    landscape::mist(canvas, 640, 110, fog.fade(0.6), 21);
    landscape::mountains(canvas, {720, 400, 210, slate.mix(dusk, 0.35), haze, kMoonX, 17, 0.92});
    landscape::mist(canvas, 620, 80, fog.fade(0.5), 22);
    lampMountain(canvas, kDistant);
    pilgrimsPath(canvas, kDistant);
    greatLamp(canvas, kDistant);
    landscape::mist(canvas, 560, 34, fog.fade(0.45), 25);
    village(canvas, kDistant);
    landscape::mist(canvas, 672, 40, fog.fade(0.6), 23);
    landscape::water(canvas, kShore, ink.mix(deepJade, 0.4), 31);
    landscape::shimmer(canvas, kMoonX, kShore, 190, 32);
    lampOnWater(canvas, kDistant);
    landscape::mist(canvas, 700, 24, fog.fade(0.5), 24);
    landscape::floatingLanterns(canvas, 30, kShore, 12);
    landscape::pine(canvas, -20, 150, 420, night, 7);
    landscape::vignette(canvas, 0.75);
    grain(canvas, 0.03);
}

/** A quarter of the size is enough for blurred pictures. */
void blurredValley(Canvas& canvas) {
    Canvas sharp(canvas.width() * 4, canvas.height() * 4);
    valley(sharp);
    blur(sharp, 16);
    cairo_scale(canvas.pen(), 0.25, 0.25);
    cairo_set_source_surface(canvas.pen(), cairo_get_target(sharp.pen()), 0, 0);
    cairo_paint(canvas.pen());
}

/** Draws somebody with a rounded surface and with the light of the lamp on the right edge. */
void drawLit(Canvas& canvas, Canvas& somebody) {
    emboss(somebody, 5, 0.4);
    Canvas shade = somebody.blank();
    shade.cover(night.mix(slate, 0.4).fade(0.42));
    shade.keepInside(somebody);
    somebody.draw(shade);
    Canvas rim = somebody.blank();
    rim.cover(paleGold.mix(ember, 0.35).fade(0.95));
    rim.keepInside(somebody);
    rim.keepOutside(somebody, -2.4, 1.4);
    blur(rim, 0.7);
    canvas.draw(somebody);
    canvas.draw(rim);
}

/** The lamp keeper from behind: straw hat, cloak, red scarf in the wind, a lantern on his staff.
 *  About 250 high; (x, y) is between the feet. */
void keeper(Canvas& canvas, double x, double y) {
    const auto placed = [&](const char* shape) { return moved(outline(shape), x, y, 1); };
    Canvas body = canvas.blank();
    body.stroke(placed("M62 4 L70 -262 Q74 -282 100 -270"), 6, bronze.mix(night, 0.25));
    for (const char* boot : {"M-26 -52 L-2 -52 L-3 -6 Q-2 2 -16 2 L-28 2 Q-32 -4 -27 -10 Z",
                             "M4 -52 L28 -52 L27 -10 Q34 -2 28 2 L12 2 Q4 2 5 -8 Z"})
        body.fill(placed(boot), Paint::down(y - 52, y, {bronze.mix(night, 0.3), night}));
    // The cloak, which the wind lifts on the left.
    body.fill(
        placed("M-30 -168 C-50 -128 -64 -78 -92 -48 Q-74 -50 -62 -38 Q-48 -46 -34 -32 "
               "Q-18 -42 -4 -30 Q12 -40 26 -30 Q38 -40 46 -38 C46 -84 46 -134 32 -168 "
               "Q0 -186 -30 -168 Z"),
        Paint::across(x - 90, x + 48, {ink, slate.mix(azure, 0.2), slate.mix(azure, 0.45), dusk}));
    for (const char* fold :
         {"M-20 -160 C-28 -110 -44 -70 -60 -42", "M-4 -164 C-8 -110 -14 -70 -32 -36",
          "M10 -164 C12 -110 8 -70 -2 -34", "M22 -160 C30 -110 30 -70 26 -34"})
        body.stroke(placed(fold), 3.2, night.fade(0.55));
    body.stroke(placed("M-90 -50 Q-74 -52 -62 -40 Q-48 -48 -34 -34 Q-18 -44 -4 -32 Q12 -42 26 -32 "
                       "Q38 -42 45 -40"),
                4, gold.fade(0.9));
    // The sleeve and the hand at the staff.
    body.fill(placed("M20 -160 C44 -158 62 -138 76 -116 L60 -98 C48 -108 34 -116 22 -118 Z"),
              Paint::across(x + 20, x + 76, {slate, dusk.mix(azure, 0.2)}));
    body.fill(moved(oval(0, 0, 9, 8), x + 69, y - 112), Colour(0xe8b48c));
    // The knife across the back.
    body.stroke(placed("M-42 -84 L20 -150"), 13, vermilion.mix(night, 0.55));
    body.stroke(placed("M-34 -92 L-28 -99 M4 -133 L10 -139"), 15, gold);
    body.stroke(placed("M22 -152 L40 -171"), 8, bronze);
    body.stroke(placed("M14 -158 L30 -143"), 5, gold);
    // Hair, scarf and hat.
    body.fill(placed("M-28 -204 L28 -204 C32 -184 24 -166 14 -160 L-16 -160 C-28 -168 -32 -186 "
                     "-28 -204 Z"),
              Paint::across(x - 30, x + 30, {night, ink, slate}));
    body.fill(
        placed("M6 -178 C-40 -196 -74 -160 -112 -182 C-134 -196 -152 -180 -168 -190 "
               "L-158 -166 C-144 -160 -132 -172 -112 -158 C-76 -134 -44 -164 4 -152 Z"),
        Paint::down(y - 196, y - 146, {vermilion.mix(ember, 0.35), vermilion.mix(night, 0.3)}));
    body.fill(
        placed("M-32 -176 Q0 -162 32 -176 L30 -154 Q0 -140 -30 -154 Z"),
        Paint::down(y - 176, y - 142, {vermilion.mix(ember, 0.3), vermilion.mix(night, 0.4)}));
    body.fill(placed("M-70 -198 C-36 -216 -12 -238 0 -252 C12 -238 36 -216 70 -198 C44 -180 -44 "
                     "-180 -70 -198 Z"),
              Paint::across(x - 70, x + 70,
                            {bronze.mix(night, 0.4), bronze.mix(gold, 0.45), gold, paleGold}));
    for (int straw = -6; straw <= 6; ++straw)
        body.stroke(line(x, y - 250, x + straw * 11, y - 187 - std::abs(straw) * 1.3), 1.2,
                    bronze.mix(night, 0.4).fade(0.6));
    drawLit(canvas, body);
    landscape::lantern(canvas, x + 101, y - 238, 34);
}

/** The girl of the tea stall from behind. She points at the lamp. About 165 high. */
void girl(Canvas& canvas, double x, double y) {
    const auto placed = [&](const char* shape) { return moved(outline(shape), x, y, 1); };
    Canvas body = canvas.blank();
    body.stroke(placed("M-9 -34 L-10 -4 M10 -34 L11 -4"), 11, Colour(0xe8b48c).mix(night, 0.25));
    body.stroke(placed("M-14 -2 L-5 -2 M7 -2 L17 -2"), 8, vermilion.mix(night, 0.4));
    body.fill(placed("M-18 -92 C-24 -66 -36 -44 -38 -26 Q-20 -18 0 -20 Q22 -18 36 -26 C34 -46 24 "
                     "-68 18 -92 Z"),
              Paint::across(x - 38, x + 38, {deepJade.mix(night, 0.3), deepJade, jade}));
    body.stroke(placed("M-37 -29 Q-20 -21 0 -23 Q22 -21 35 -29"), 4, paleGold.mix(gold, 0.5));
    body.fill(placed("M-22 -70 L22 -70 L24 -60 L-24 -60 Z"), vermilion);
    body.fill(placed("M-10 -66 C-30 -52 -26 -40 -32 -30 L-20 -34 C-16 -46 -8 -54 0 -62 Z"),
              vermilion.mix(night, 0.2));
    // One sleeve hangs, the other one rises towards the mountain.
    body.fill(placed("M-16 -92 C-32 -84 -38 -68 -38 -54 L-22 -52 C-22 -64 -16 -72 -10 -78 Z"),
              Paint::down(y - 92, y - 52, {paper, paper.mix(dusk, 0.5)}));
    body.fill(placed("M12 -92 C30 -98 44 -110 56 -122 L68 -104 C54 -88 34 -76 14 -74 Z"),
              Paint::across(x + 12, x + 68, {paper.mix(dusk, 0.4), paper}));
    body.stroke(placed("M62 -113 L74 -122"), 7, Colour(0xe8b48c));
    for (const double side : {-1.0, 1.0}) {
        body.fill(disc(x + side * 27, y - 150, 14),
                  Paint::around(x + side * 27 + 5, y - 156, 18, {slate.mix(dusk, 0.4), ink}));
        body.stroke(moved(oval(0, 0, 11, 4), x + side * 23, y - 139), 4, vermilion);
    }
    body.fill(placed("M-34 -118 C-36 -154 36 -154 34 -118 C35 -100 28 -88 20 -86 L-20 -86 C-28 -88 "
                     "-35 -100 -34 -118 Z"),
              Paint::across(x - 34, x + 34, {night, ink, slate.mix(dusk, 0.3)}));
    body.stroke(placed("M0 -144 L0 -96"), 1.5, dusk.fade(0.6));
    drawLit(canvas, body);
}

void cat(Canvas& canvas, double x, double y) {
    const auto placed = [&](const char* shape) { return moved(outline(shape), x, y, 1); };
    Canvas body = canvas.blank();
    body.stroke(placed("M-14 -6 C-44 -4 -46 -30 -34 -38"), 7, bronze.mix(gold, 0.4));
    body.fill(
        placed("M-18 0 C-24 -26 -12 -44 0 -46 C14 -44 24 -24 18 0 Z M-14 -42 L-17 -68 L-6 -60 "
               "L8 -60 L18 -68 L17 -44 C10 -34 -8 -34 -14 -42 Z"),
        Paint::across(x - 20, x + 20, {bronze, bronze.mix(gold, 0.5), gold}));
    body.stroke(placed("M-8 -36 L8 -36 M-11 -26 L11 -26 M-12 -16 L12 -16"), 3,
                bronze.mix(night, 0.5));
    drawLit(canvas, body);
}

/** The mountain at the beginning of the story, before or after the lamp went out. The lower third
 * is dark, for the words. */
void lampNight(Canvas& canvas, bool lit) {
    const Peak peak{640, 392, 660, slate.mix(ink, 0.35), lit};
    const Colour horizon = lit ? slate.mix(bronze, 0.5) : slate.mix(ink, 0.45);
    landscape::sky(canvas, black.mix(night, 0.8), horizon, peak.foot, 311);
    stars(canvas);
    landscape::mountains(canvas,
                         {peak.foot, 260, 190, ink, horizon.mix(slate, 0.5), 640, 312, 0.6});
    landscape::mist(canvas, 610, 70, dusk.fade(lit ? 0.5 : 0.25), 313);
    lampMountain(canvas, peak);
    pilgrimsPath(canvas, peak);
    greatLamp(canvas, peak);
    village(canvas, peak);
    landscape::mist(canvas, peak.foot - 14, 34, dusk.fade(lit ? 0.5 : 0.3), 315);
    landscape::water(canvas, peak.foot, night, 316);
    if (lit) {
        lampOnWater(canvas, peak);
        landscape::floatingLanterns(canvas, 16, peak.foot, 317);
    } else {
        canvas.cover(night.fade(0.45));
    }
    canvas.cover(Paint::down(peak.foot - 40, peak.foot + 110, {black.fade(0), black.fade(0.8)}));
    landscape::vignette(canvas, 0.9);
    grain(canvas, 0.02);
}

/** The rock at the lower left corner of the screen, with those who look at the mountain. */
void keepers(Canvas& canvas) {
    constexpr double ground = 352;
    const double height = canvas.height();
    Canvas rock = canvas.blank();
    rock.fill(moved(outline("M-20 -6 L60 -12 L150 -2 L240 -8 L330 -2 L392 10 L420 30 L398 52 L412 "
                            "80 L380 120 L-20 120 Z"),
                    0, ground),
              ink);
    fray(rock, 6, 18, 61);
    Canvas stone = canvas.blank();
    stone.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double depth = std::clamp((y - ground) / (height - ground), 0.0, 1.0);
        const auto relief = [&](double down) { return wave(x * 0.022, (y + down) * 0.06, 62, 5); };
        const double light = std::clamp(7 * (relief(3) - relief(0)), -0.8, 0.8);
        pixel = toPixel(slate.mix(dusk, 0.3 * (1 - depth))
                            .mix(night, depth * 0.85)
                            .mix(light > 0 ? dusk : night, std::abs(light) * (0.8 - 0.4 * depth)));
    });
    stone.keepInside(rock);
    canvas.draw(stone);
    Chance chance(63);
    for (int blade = 0; blade < 150; ++blade) {
        const double x = chance.between(0, 396), rise = chance.between(6, 22);
        canvas.stroke(line(x, ground + 8, x + chance.between(-9, 3), ground + 4 - rise), 1.6,
                      deepJade.mix(jade, chance.between(0, 0.5)));
    }
    for (const double x : {72.0, 178.0, 318.0})
        canvas.fill(oval(x - 8, ground + 4, 46, 7), night.fade(0.6));
    cat(canvas, 70, ground + 4);
    keeper(canvas, 180, ground + 4);
    girl(canvas, 318, ground + 4);
    shine(canvas, 282, ground - 232, 150, ember, 0.3);
}

/** A paper balloon that a flame carries into the sky. */
void skyLantern(Canvas& canvas) {
    const double x = canvas.width() / 2.0, y = canvas.height() / 2.0;
    shine(canvas, x, y + 6, x, ember, 0.5);
    canvas.fill(moved(outline("M-15 20 C-26 -4 -24 -28 0 -30 C24 -28 26 -4 15 20 Z"), x, y),
                Paint::down(y - 30, y + 20, {vermilion.mix(ember, 0.3), ember, paleGold, white}));
    canvas.stroke(moved(outline("M-7 20 C-12 -4 -10 -26 0 -30 C10 -26 12 -4 7 20"), x, y), 0.8,
                  vermilion.fade(0.5));
    canvas.fill(oval(x, y + 20, 15, 3), bronze);
    canvas.fill(oval(x, y + 19, 7, 3), white);
}

const Room keyVisual([]() -> Pictures {
    return {
        {"login/valley", 1280, 1010, "login screen; the screen shows rows 120 to 840", valley},
        {"login/valley_blurred", 320, 253, "the same out of focus, to be scaled by 4",
         blurredValley},
        {"story/lamp_lit", 1280, 960, "the great lamp at the beginning of the story",
         [](Canvas& canvas) { lampNight(canvas, true); }},
        {"story/lamp_out", 1280, 960, "the same after the lamp went out",
         [](Canvas& canvas) { lampNight(canvas, false); }},
        {"login/keepers", 430, 440, "those who look at the lamp, in the corner of the login screen",
         keepers},
        {"login/sky_lantern", 100, 100, "lantern that rises into the sky", skyLantern},
        {"login/lamp_light", 512, 512, "light of the great lamp, which flickers",
         [](Canvas& canvas) { shine(canvas, 256, 256, 256, ember.mix(paleGold, 0.3), 0.34); }},
    };
});

} // namespace
