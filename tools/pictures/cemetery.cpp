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
using namespace landscape;

// The cemetery of a home, with its graves and ghost fires.

namespace {

constexpr Colour ghostGreen = 0x7df0c0;

void tomb(Canvas& canvas, double x, double y, double scale, const Colour& stone) {
    const auto at = [&](const Path& path) { return moved(path, x, y, scale); };
    glow(canvas, at(oval(0, 2, 62, 12)), 5, black.fade(0.7));
    Canvas block = canvas.blank();
    block.fill(at(outline("M-42 0 L-42 -104 C-42 -140 42 -140 42 -104 L42 0 Z")),
               Paint::across(x - 42 * scale, x + 42 * scale,
                             {stone.mix(white, 0.14), stone, stone.mix(night, 0.6)}));
    block.fill(at(box(-56, -14, 112, 20, 4)),
               Paint::down(y - 14 * scale, y + 6 * scale, {stone.mix(white, 0.1), ink}));
    emboss(block, 5 * scale, 0.9);
    canvas.draw(block);
}

void graves(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    sky(canvas, night, slate.mix(deepJade, 0.55), 560, 321);
    landscape::moon(canvas, 640, 250, 84);
    mountains(canvas,
              {520, 230, 210, slate.mix(night, 0.3), slate.mix(deepJade, 0.4), 640, 323, 0.75});
    landscape::mist(canvas, 500, 70, ghostGreen.mix(dusk, 0.75).fade(0.5), 324);
    // Hills with older graves
    canvas.eachPixel({0, 480, width, height}, [&](int x, int y, uint32_t& pixel) {
        const double hill = 560 + 26 * std::sin(x * 0.006 + 1) + 10 * std::sin(x * 0.019);
        if (y < hill) return;
        const double grass = cloudNoise(float(x * 0.05), float(y * 0.016), 325, 4);
        const double depth = std::min((y - hill) / 300, 1.0);
        pixel = toPixel(deepJade.mix(ink, 0.45 + 0.4 * depth)
                            .mix(ghostGreen, 0.16 * std::max(grass - 0.5, 0.0) * (1 - depth))
                            .mix(night, 0.25));
    });
    constexpr double kRow[][3] = {{250, 584, 0.36}, {360, 596, 0.42}, {480, 580, 0.34},
                                  {800, 580, 0.34}, {910, 596, 0.42}, {1030, 588, 0.38}};
    for (const auto& [x, y, scale] : kRow) tomb(canvas, x, y, scale, slate.mix(dusk, 0.25));
    pine(canvas, -20, 250, 330, ink, 326);
    pine(canvas, 1300, 210, -360, ink, 327);
    landscape::mist(canvas, 640, 60, ghostGreen.mix(slate, 0.75).fade(0.55), 328);
    fireflies(canvas, 46, 380, 900, 329);
    vignette(canvas, 0.75);
    grain(canvas, 0.025);
}

void grave(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    shine(canvas, middle, 130, 130, ghostGreen, 0.25);
    tomb(canvas, middle, 196, 1.32, ash.mix(slate, 0.45));
    canvas.stroke(outline("M92 186 L92 70 C92 40 168 40 168 70 L168 186"), 2, night.fade(0.6));
    canvas.fill(lettering("灯", middle, 112, 46), night.fade(0.65));
    for (const double x : {40.0, 220.0}) {
        canvas.fill(box(x - 7, 172, 14, 24, 2),
                    Paint::across(x - 7, x + 7, {paper, agedPaper.mix(bronze, 0.4)}));
        shine(canvas, x, 164, 18, ember, 0.9);
        canvas.fill(moved(outline("M0 -12 C7 -3 5 4 0 5 C-5 4 -7 -3 0 -12 Z"), x, 167), paleGold);
    }
}

void ghostFire(Canvas& canvas, const Colour& colour) {
    const double middle = canvas.width() / 2.0;
    shine(canvas, middle, 88, 66, colour, 0.75);
    const auto tongue = [&](double scale) {
        return moved(outline("M0 -74 C10 -44 40 -30 38 6 C36 36 18 48 0 48 C-18 48 -36 36 -38 6 "
                             "C-37 -10 -24 -18 -22 -38 C-10 -30 -6 -48 0 -74 Z"),
                     middle, 84, scale);
    };
    canvas.fill(tongue(1),
                Paint::down(10, 134, {colour.fade(0.5), colour, colour.mix(azure, 0.4)}));
    canvas.fill(tongue(0.68), Paint::down(36, 120, {white.fade(0.55), colour.mix(white, 0.75)}));
    for (const double x : {middle - 10, middle + 10}) canvas.fill(oval(x, 92, 3.6, 5.4), night);
    canvas.stroke(moved(outline("M-5 0 Q0 4 5 0"), middle, 103), 2, night);
}

} // namespace

static const Room cemetery([]() -> Pictures {
    return {
        {"place/graves", 1280, 960, "the cemetery", graves},
        {"home/grave", 260, 210, "grave for a ghost fire", grave},
        {"home/fire", 120, 150, "the hero's ghost fire",
         [](Canvas& canvas) { ghostFire(canvas, ghostGreen); }},
        {"home/fire_guest", 120, 150, "ghost fire of another player",
         [](Canvas& canvas) { ghostFire(canvas, 0xc79bff); }},
    };
});
