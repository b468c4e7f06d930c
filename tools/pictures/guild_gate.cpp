#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

// The court of a guild, seen from the street. The gate stands in front of its right part.

namespace {

constexpr double kGround = 262, kHall = 286;

/** The wall beside the gate, with tiles on its top. */
void wall(Canvas& canvas, double left, double right) {
    Canvas plaster = canvas.blank();
    plaster.fill(box(left, 172, right - left, 150),
                 Paint::down(172, 322, {dusk.mix(agedPaper, 0.2), slate.mix(dusk, 0.4), slate}));
    plaster.fill(box(left, 292, right - left, 30), Paint::down(292, 322, {slate, ink}));
    fray(plaster, 1.5, 8, 631);
    emboss(plaster, 3, 0.7);
    canvas.draw(plaster);
    Canvas tiles = canvas.blank();
    tiles.fill(box(left - 6, 154, right - left + 12, 22, 4),
               Paint::down(154, 176, {dusk, slate, ink}));
    for (double x = left; x < right; x += 15)
        tiles.fill(disc(x + 4, 174, 7), Paint::around(x + 2, 171, 8, {dusk, slate}));
    emboss(tiles, 3, 0.9);
    canvas.draw(tiles);
}

void court(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    landscape::sky(canvas, night, slate.mix(ember, 0.22), kGround, 621);
    interiors::stars(canvas, 70, 170, 622);
    landscape::moon(canvas, 76, 70, 36);
    landscape::mountains(canvas, {kGround, 130, 110, ink, slate.mix(ember, 0.2), 76, 623});
    landscape::pagoda(canvas, kHall - 74, kGround, 90, 2, ink, 1);
    landscape::pagoda(canvas, kHall + 74, kGround, 90, 2, ink, 1);
    landscape::pagoda(canvas, kHall, kGround + 4, 176, 3, interiors::lacquer, 1);
    canvas.fill(box(0, kGround, width, height - kGround),
                Paint::down(kGround, height, {slate.mix(ember, 0.25), slate, ink}));
    // Slabs lead through the gate to the hall.
    for (int slab = 0; slab < 7; ++slab) {
        const double near = slab / 6.0, y = kGround + 6 + 124 * near * near;
        const double half = 18 + 74 * near;
        canvas.fill(oval(kHall, y, half, 3 + 8 * near), ash.mix(ember, 0.25).fade(0.75));
    }
    shine(canvas, kHall, kGround, 190, ember, 0.5);
    for (const double side : {-1.0, 1.0})
        for (const double far : {46.0, 84.0})
            landscape::lantern(canvas, kHall + side * far, 196 - far * 0.6, 12 + far * 0.1, 1);
    wall(canvas, -10, 172);
    wall(canvas, 400, width + 10);
    landscape::pine(canvas, -6, 150, 130, night, 624);
    landscape::fireflies(canvas, 14, 120, height, 625);
    grain(canvas, 0.025);
    ornaments::frame(canvas);
}

} // namespace

static const Room guildGate([]() -> Pictures {
    return {{"guild/court", 444, 412, "behind the gate of a guild", court}};
});
