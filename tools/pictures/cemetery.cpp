#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/roofs.h"
#include "tools/painting/shine.h"
#include "tools/painting/timberwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/spirits.h"

#include <algorithm>
#include <cmath>

using namespace palette;
using namespace landscape;

// The cemetery of a home, with its graves and ghost fires.

namespace {

constexpr Colour ghostGreen = 0x7df0c0;
using interiors::lacquer;

void tomb(Canvas& canvas, double x, double y, double scale, const Colour& stone) {
    const auto at = [&](const Path& path) { return moved(path, x, y, scale); };
    glow(canvas, at(oval(0, 2, 62, 12)), 5, black.fade(0.7));
    Canvas block = canvas.blank();
    const auto shade = [&](double half) {
        return Paint::across(x - half * scale, x + half * scale,
                             {stone.mix(white, 0.2), stone, stone.mix(night, 0.6)});
    };
    block.fill(at(box(-36, -112, 72, 112)), shade(36));
    for (const double step : {0.0, 12.0})
        block.fill(at(box(-58 + step, -10 - step, 116 - 2 * step, 16, 3)), shade(58));
    // A small tiled roof keeps the rain off the name.
    block.fill(
        at(outline("M-56 -114 C-40 -116 -28 -126 -22 -138 L22 -138 C28 -126 40 -116 56 -114 L52 "
                   "-104 L-52 -104 Z")),
        shade(54));
    block.fill(at(box(-28, -144, 56, 9, 3)), shade(28));
    emboss(block, 5 * scale, 0.9);
    canvas.draw(block);
}

constexpr double kPathTop = 600; // at the archway

/** Half the width of the path at the height y; it grows towards the viewer. */
double halfOfPath(double y) {
    return 74 + 1.32 * (y - kPathTop);
}

/** A paved path from the archway to the viewer. */
void path(Canvas& canvas) {
    const double middle = canvas.width() / 2.0, end = canvas.height();
    Canvas slabs = canvas.blank(), shape = canvas.blank();
    interiors::paving(slabs, int(kPathTop), int(end), slate.mix(dusk, 0.8).mix(ghostGreen, 0.1),
                      331);
    shape.fill(
        [=](cairo_t* pen) {
            cairo_move_to(pen, middle - halfOfPath(kPathTop), kPathTop);
            cairo_line_to(pen, middle + halfOfPath(kPathTop), kPathTop);
            cairo_line_to(pen, middle + halfOfPath(end), end);
            cairo_line_to(pen, middle - halfOfPath(end), end);
            cairo_close_path(pen);
        },
        white);
    blur(shape, 3);
    slabs.keepInside(shape);
    canvas.draw(slabs);
}

/** A burning candle in a stone dish, which lights the ground. */
void candle(Canvas& canvas, double x, double y, double size) {
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), x, y + 6 * size);
    cairo_scale(canvas.pen(), size, 0.34 * size);
    interiors::pool(canvas, 0, 0, 100, ember, 0.7);
    cairo_restore(canvas.pen());
    const auto at = [=](const Path& shape) { return moved(shape, x, y, size); };
    canvas.fill(at(oval(0, 6, 15, 5)), ash.mix(night, 0.45));
    canvas.fill(at(oval(0, 4, 15, 4.4)), ash.mix(ember, 0.35));
    canvas.fill(at(box(-4.5, -16, 9, 21, 2)),
                Paint::down(y - 16 * size, y + 5 * size, {paleGold, paper, agedPaper}));
    shine(canvas, x, y - 22 * size, 60 * size, ember, 0.5);
    canvas.fill(at(outline("M0 -33 C7 -24 5 -17 0 -16 C-5 -17 -7 -24 0 -33 Z")), paleGold);
}

/** Candles on both sides of the path, where no panel hides them. */
void candles(Canvas& canvas) {
    for (const double y : {606.0, 624.0, 652.0, 802.0, 900.0})
        for (const double side : {-1.0, 1.0}) {
            const double size = 0.5 + (y - kPathTop) / 300;
            candle(canvas, canvas.width() / 2.0 + side * (halfOfPath(y) + 12 * size), y, size);
        }
}

/** The archway through which the fires come. The hero's fire stands below its sign. */
void gateway(Canvas& canvas, double x, double foot) {
    constexpr double kHalf = 100, kWing = 52;
    const Colour post = lacquer.mix(vermilion, 0.45).mix(night, 0.25);
    const architecture::Style style = {slate.mix(dusk, 0.5), dusk, Lattice::coins, true, false};
    shine(canvas, x, foot - 120, 250, ghostGreen, 0.34);
    Canvas gate = canvas.blank();
    cairo_translate(gate.pen(), x, foot);
    for (const double at : {-kHalf - kWing, -kHalf, kHalf, kHalf + kWing}) {
        const double top = std::abs(at) > kHalf ? -178 : -244;
        gate.fill(
            box(at - 8, top, 16, -top),
            Paint::across(at - 8, at + 8, {post.mix(ember, 0.3), post, post.mix(night, 0.6)}));
        gate.fill(box(at - 12, -24, 24, 26, 2),
                  Paint::across(at - 12, at + 12, {ash, slate.mix(ash, 0.3), ink}));
    }
    for (const double side : {-1.0, 1.0}) {
        cairo_save(gate.pen());
        cairo_translate(gate.pen(), side * (kHalf + kWing / 2), 0);
        drawLattice(gate, Lattice::coins, -kWing / 2, -152, kWing, 12,
                    {8, 1.8, gold.mix(night, 0.4)});
        architecture::beam(gate, -kWing / 2 - 6, -172, kWing + 12, 20, post, true);
        architecture::brackets(gate, -172, kWing / 2, post, true);
        architecture::roof(gate, -186, kWing / 2 + 24, 32, style);
        architecture::drums(gate, 0, kWing / 2, 9);
        cairo_restore(gate.pen());
    }
    drawLattice(gate, Lattice::coins, -kHalf, -216, kHalf * 2, 14, {9, 2, gold.mix(night, 0.4)});
    architecture::beam(gate, -kHalf - 12, -240, kHalf * 2 + 24, 24, post, true);
    architecture::brackets(gate, -240, kHalf, post, true);
    architecture::roof(gate, -255, kHalf + 36, 46, style);
    cairo_identity_matrix(gate.pen());
    emboss(gate, 2, 0.7);
    canvas.draw(gate);
    architecture::nameBoard(canvas, "归处", x, foot - 216, 30);
    for (const double side : {-1.0, 1.0}) lantern(canvas, x + side * 74, foot - 166, 28, 0.95);
}

void graves(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    const double middle = width / 2.0;
    sky(canvas, night, slate.mix(deepJade, 0.55), 560, 321);
    const double moonX = middle + 226; // between the title and the right grave
    landscape::moon(canvas, moonX, 244, 54);
    mountains(canvas,
              {520, 230, 210, slate.mix(night, 0.3), slate.mix(deepJade, 0.4), moonX, 323, 0.75});
    landscape::mist(canvas, 500, 70, ghostGreen.mix(dusk, 0.75).fade(0.5), 324);
    // Hills with older graves
    canvas.eachPixel({0, 480, width, height}, [&](int x, int y, uint32_t& pixel) {
        const double hill = 560 + 26 * std::sin(x * 0.006 + 1) + 10 * std::sin(x * 0.019);
        if (y < hill) return;
        const double grass = cloudNoise(float(x * 0.11), float(y * 0.045), 325, 4);
        const double depth = std::min((y - hill) / 300, 1.0);
        pixel = toPixel(deepJade.mix(jade, 0.2)
                            .mix(ink, 0.15 + 0.45 * depth)
                            .mix(ghostGreen, 0.45 * std::max(grass - 0.45, 0.0)));
    });
    constexpr double kRow[][3] = {{-690, 592, 0.34}, {-580, 578, 0.4},  {-390, 584, 0.36},
                                  {-280, 596, 0.42}, {-160, 580, 0.34}, {160, 580, 0.34},
                                  {270, 596, 0.42},  {390, 588, 0.38},  {600, 584, 0.42},
                                  {710, 594, 0.36}};
    for (const auto& [away, y, scale] : kRow)
        tomb(canvas, middle + away, y, scale, slate.mix(dusk, 0.25));
    path(canvas);
    gateway(canvas, middle, 604);
    candles(canvas);
    pine(canvas, -20, 250, 330, ink, 326);
    pine(canvas, width + 20, 210, -360, ink, 327);
    landscape::mist(canvas, 640, 60, ghostGreen.mix(slate, 0.75).fade(0.55), 328);
    fireflies(canvas, 46, 380, 900, 329);
    vignette(canvas, 0.45);
    grain(canvas, 0.025);
}

/** A bowl of ash with three sticks of incense. */
void incense(Canvas& canvas, double x, double foot) {
    for (const double stick : {-9.0, 0.0, 9.0}) {
        const double tip = foot - 62 + std::abs(stick) * 0.5;
        canvas.stroke(line(x + stick * 0.6, foot - 22, x + stick, tip), 2.4,
                      vermilion.mix(bronze, 0.4));
        shine(canvas, x + stick, tip, 9, ember, 0.9);
        canvas.fill(disc(x + stick, tip, 2), paleGold);
    }
    interiors::solid(
        canvas,
        moved(outline("M-24 -26 L24 -26 C24 -12 18 -6 13 -5 L16 0 L-16 0 L-13 -5 C-18 -6 "
                      "-24 -12 -24 -26 Z"),
              x, foot),
        Paint::across(x - 24, x + 24, {bronze, gold, paleGold.mix(gold, 0.4), bronze}), 4);
}

/** Ingots of gold paper, which will be burnt for the dead. */
void paperIngots(Canvas& canvas, double x, double foot) {
    for (const auto& [right, up] : {std::pair{-18.0, 0.0},
                                    {2.0, 0.0},
                                    {22.0, 0.0},
                                    {-8.0, 12.0},
                                    {12.0, 12.0},
                                    {2.0, 24.0}}) {
        const Path ingot =
            moved(outline("M-12 -9 C-8 -5 -5 -5 -4 -7 C-2 -13 2 -13 4 -7 C5 -5 8 -5 12 -9 "
                          "C11 -2 8 0 5 0 L-5 0 C-8 0 -11 -2 -12 -9 Z"),
                  x + right, foot - up);
        canvas.fill(ingot, Paint::down(foot - up - 12, foot - up, {paleGold, gold, bronze}));
        canvas.stroke(ingot, 1, bronze.mix(night, 0.3));
    }
}

/** Rain has roughened the stone, and moss has grown on it from its foot upwards. */
void weather(Canvas& stone, double foot, uint32_t seed) {
    Canvas traces = stone.blank();
    traces.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double rough = cloudNoise(float(x * 0.07), float(y * 0.16), seed, 5);
        const double moss = cloudNoise(float(x * 0.06), float(y * 0.05), seed + 1, 4) +
                            0.3 * std::exp((y - foot) / 26);
        pixel = toPixel(
            moss > 0.66
                ? deepJade.mix(ghostGreen, 0.3 * rough).fade(std::min(0.75, 7 * (moss - 0.66)))
                : night.fade(std::clamp(1.6 * (rough - 0.42), 0.0, 0.5)));
    });
    traces.keepInside(stone);
    stone.draw(traces);
}

/** A stele under its own small roof, with a niche for a fire and a plate for the fire's name. */
void grave(Canvas& canvas) {
    const double middle = canvas.width() / 2.0, foot = 262, eave = 64;
    const Colour stone = ash.mix(slate, 0.45);
    shine(canvas, middle, 150, 168, ghostGreen, 0.3);
    const auto shade = [&](double half) {
        return Paint::across(middle - half, middle + half,
                             {stone.mix(white, 0.22), stone, stone.mix(night, 0.55)});
    };
    glow(canvas, oval(middle, foot, 130, 8), 5, black.fade(0.7));
    Canvas block = canvas.blank();
    block.fill(box(middle - 68, eave - 4, 136, 140), shade(68));
    weather(block, 196, 373);
    emboss(block, 3, 0.8);
    contour(block, 0.5);
    Canvas steps = canvas.blank();
    steps.fill(box(middle - 116, 196, 232, 30, 3), shade(116));
    steps.fill(box(middle - 126, 224, 252, foot - 224, 3), shade(126));
    weather(steps, foot, 375);
    emboss(steps, 3, 0.8);
    contour(steps, 0.5);
    canvas.draw(block);
    canvas.draw(steps);
    const Path niche = plaque(middle - 50, eave + 16, 100, 112, 12);
    canvas.fill(niche,
                Paint::around(middle, 150, 100,
                              {deepJade.mix(ghostGreen, 0.25), deepJade.mix(night, 0.5), night}));
    Canvas depth = canvas.blank(), inside = canvas.blank();
    inside.fill(niche, white);
    depth.stroke(niche, 16, black.fade(0.8));
    blur(depth, 5);
    depth.keepInside(inside);
    canvas.draw(depth);
    Canvas rim = canvas.blank();
    rim.stroke(niche, 4, ash.mix(ghostGreen, 0.35));
    emboss(rim, 2.5, 1);
    canvas.draw(rim);
    canvas.fill(lettering("灯", middle, 138, 56), ghostGreen.fade(0.3));
    const Path plate = plaque(middle - 106, 199, 212, 25, 5);
    canvas.fill(plate, night.fade(0.75));
    canvas.stroke(plate, 1.4, gold.mix(stone, 0.3));
    const architecture::Style style = {slate.mix(dusk, 0.5), dusk, Lattice::coins, false, false};
    Canvas top = canvas.blank();
    cairo_translate(top.pen(), middle, 0);
    architecture::brackets(top, eave + 8, 66, stone.mix(night, 0.2), false);
    architecture::roof(top, eave - 4, 92, 40, style);
    cairo_identity_matrix(top.pen());
    emboss(top, 2, 0.7);
    canvas.draw(top);
    incense(canvas, middle - 140, foot);
    paperIngots(canvas, middle + 130, foot);
}

/** Draws a hewn stone with cracks. `rock` is its colour in the light. */
void hewn(Canvas& canvas, const Path& body, const Colour& rock) {
    Canvas stone = canvas.blank(), mask = canvas.blank();
    stone.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double grain = cloudNoise(float(x * 0.03), float(y * 0.09), 371, 5);
        const double crack = std::abs(cloudNoise(float(x * 0.012), float(y * 0.03), 372, 3) - 0.5);
        Colour colour = rock.mix(night, 0.42 + 0.5 * (grain - 0.4) + 0.2 * y / canvas.height());
        if (crack < 0.006) colour = colour.mix(night, 0.6);
        pixel = toPixel(colour);
    });
    mask.fill(body, white);
    stone.keepInside(mask);
    emboss(stone, 5, 1);
    canvas.draw(stone);
}

/** The stone before a grave, on which its dialog writes. */
void epitaph(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path body =
        outline("M12 7 L200 4 L214 8 L390 6 L396 16 L394 90 L397 104 L395 196 L388 206 "
                "L250 208 L236 204 L14 207 L5 198 L7 120 L4 108 L6 16 Z");
    glow(canvas, moved(body, 0, 3), 4, black.fade(0.85));
    hewn(canvas, body, slate.mix(deepJade, 0.3).mix(ash, 0.08));
    const Path border = plaque(14, 14, width - 28, height - 29, 10);
    canvas.stroke(moved(border, 1, 1.5), 2, ash.mix(ghostGreen, 0.3).fade(0.45));
    canvas.stroke(border, 2.4, night.fade(0.8));
}

/** A slab with a secret carved into it. `light` is the green fire in its grooves: 0 for dark stone,
 *  1 for a secret that was learned. */
void slab(Canvas& canvas, double light) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = outline("M10 5 L300 3 L316 7 L330 4 L598 5 L607 13 L605 40 L608 58 L600 "
                              "67 L420 69 L404 65 L388 69 L14 68 L5 60 L7 34 L4 14 Z");
    glow(canvas, moved(body, 0, 2), 3, light > 0.9 ? ghostGreen.fade(0.9) : black.fade(0.85));
    hewn(canvas, body, slate.mix(deepJade, 0.35).mix(ash, 0.16 + 0.1 * light));
    // A carved border, and the niche of the flame
    const Path border = both(plaque(14, 11, width - 28, height - 24, 8), disc(50, height / 2, 27));
    canvas.stroke(moved(border, 1, 1.5), 2, ash.mix(ghostGreen, 0.3).fade(0.35));
    canvas.stroke(border, 2.4, night.fade(0.8));
    canvas.fill(disc(50, height / 2, 26), night.fade(0.5));
    if (light == 0) return;
    glow(canvas, border, 5, ghostGreen.fade(0.75 * light), 3);
    canvas.stroke(border, 1.8, ghostGreen.mix(white, 0.45 * light).fade(light));
    Canvas shimmer = canvas.blank(), mask = canvas.blank();
    mask.fill(body, white);
    interiors::pool(shimmer, 50, height / 2, 130, ghostGreen, 0.45 * light);
    shimmer.keepInside(mask);
    canvas.draw(shimmer);
}

} // namespace

static const Room cemetery([]() -> Pictures {
    Pictures pictures = {
        {"place/graves", kWidest, 960, "the cemetery", graves},
        {"home/grave", 340, 270, "grave for a ghost fire", grave},
        {"home/epitaph", 400, 212, "stone before a grave, for its numbers", epitaph},
        {"home/slab", 612, 73, "secret that can't be learned yet",
         [](Canvas& canvas) { slab(canvas, 0); }},
        {"home/slab_open", 612, 73, "secret that can be learned",
         [](Canvas& canvas) { slab(canvas, 0.5); }},
        {"home/slab_learned", 612, 73, "secret that was learned",
         [](Canvas& canvas) { slab(canvas, 1); }},
        {"home/fire", 156, 195, "the hero's ghost fire",
         [](Canvas& canvas) { spirits::fire(canvas, 78, 109, ghostGreen, 0.8); }},
        {"home/fire_guest", 156, 195, "ghost fire of another player",
         [](Canvas& canvas) { spirits::fire(canvas, 78, 109, 0xc79bff, 0.8); }},
    };
    constexpr Colour kSteps[] = {0xc8dcd8, ghostGreen, 0x7cc8ff, 0x8f9bff,
                                 0xc79bff, 0xff8fc0,   0xffb45c, 0xff7048};
    for (int step = 0; step < int(std::size(kSteps)); ++step)
        pictures.push_back({"home/secret" + std::to_string(step + 1), 72, 72,
                            "flame of a secret, larger from step to step",
                            [colour = kSteps[step], scale = 0.2 + 0.032 * step](Canvas& canvas) {
                                spirits::fire(canvas, 36, 36 + 17 * scale, colour, scale);
                            }});
    return pictures;
});
