/*
 * Paints the street before a guild at night, as one picture put together by court. Everything is
 * placed from two values: kGround, the height at which sky and ground meet, and `hall`, the middle
 * of the hall, which also fixes the path and the opening in the wall. Painting goes from the sky
 * to the things nearest the viewer, so the order of the calls decides what hides what.
 */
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

// The court of a guild, seen from the street. The gate stands in front of its right part; whoever
// knocks waits on the bench by the long wall.

namespace {

constexpr double kGround = 470;

/** The wall beside the gate, with tiles on its top. */
void wall(Canvas& canvas, double left, double right) {
    // The foot lies 60 below the line where the ground begins, so the wall stands nearer to the
    // viewer than the hall.
    constexpr double kTop = kGround - 90, kFoot = kGround + 60;
    Canvas plaster = canvas.blank();
    plaster.fill(box(left, kTop, right - left, kFoot - kTop),
                 Paint::down(kTop, kFoot, {dusk.mix(agedPaper, 0.2), slate.mix(dusk, 0.4), slate}));
    plaster.fill(box(left, kFoot - 30, right - left, 30),
                 Paint::down(kFoot - 30, kFoot, {slate, ink}));
    // Wear comes before the relief, so that the relief follows the worn plaster.
    fray(plaster, 1.5, 8, 631);
    emboss(plaster, 3, 0.7);
    canvas.draw(plaster);
    Canvas tiles = canvas.blank();
    tiles.fill(box(left - 6, kTop - 18, right - left + 12, 22, 4),
               Paint::down(kTop - 18, kTop + 4, {dusk, slate, ink}));
    // Round ends of tiles, 15 apart and 14 wide, leave a gap of one unit.
    for (double x = left; x < right; x += 15)
        tiles.fill(disc(x + 4, kTop + 2, 7), Paint::around(x + 2, kTop - 1, 8, {dusk, slate}));
    emboss(tiles, 3, 0.9);
    canvas.draw(tiles);
}

void bench(Canvas& canvas, double x) {
    // The bench stands 32 below the foot of the wall, so it is in front of it.
    constexpr double kFloor = kGround + 92;
    canvas.fill(oval(x, kFloor, 104, 10), ink.fade(0.5));
    for (const double side : {-70.0, 60.0})
        interiors::solid(canvas, box(x + side, kFloor - 34, 12, 34, 2),
                         Paint::down(kFloor - 34, kFloor, {interiors::timber, ink}), 2);
    // The seat follows the legs and covers their upper 2 units.
    interiors::solid(canvas, box(x - 92, kFloor - 46, 184, 14, 4),
                     Paint::down(kFloor - 46, kFloor - 32,
                                 {interiors::timber.mix(gold, 0.25), interiors::timber}),
                     3);
}

void court(Canvas& canvas) {
    // At a width of 914 the hall is centred at 756.
    const double width = canvas.width(), height = canvas.height(), hall = width - 158;
    landscape::sky(canvas, night, slate.mix(ember, 0.22), kGround, 621);
    interiors::stars(canvas, 200, kGround - 90, 622);
    landscape::moon(canvas, hall - 210, kGround - 192, 36);
    landscape::mountains(canvas, {kGround, 130, 110, ink, slate.mix(ember, 0.2), 76, 623});
    landscape::pagoda(canvas, hall - 74, kGround, 90, 2, ink, 1);
    landscape::pagoda(canvas, hall + 74, kGround, 90, 2, ink, 1);
    landscape::pagoda(canvas, hall, kGround + 4, 176, 3, interiors::lacquer, 1);
    canvas.fill(box(0, kGround, width, height - kGround),
                Paint::down(kGround, height, {slate.mix(ember, 0.25), slate, ink}));
    // Slabs lead through the gate to the hall.
    for (int slab = 0; slab < 7; ++slab) {
        // The square crowds the far slabs together: slab 0 lies at 476, slab 3 at 507 and slab 6
        // at 600, while the half width grows from 18 to 92.
        const double near = slab / 6.0, y = kGround + 6 + 124 * near * near;
        const double half = 18 + 74 * near;
        canvas.fill(oval(hall, y, half, 3 + 8 * near), ash.mix(ember, 0.25).fade(0.75));
    }
    shine(canvas, hall, kGround, 190, ember, 0.5);
    // Outer lanterns hang higher and are larger than the inner ones.
    for (const double side : {-1.0, 1.0})
        for (const double far : {46.0, 84.0})
            landscape::lantern(canvas, hall + side * far, kGround - 66 - far * 0.6, 12 + far * 0.1,
                               1);
    // An opening of 228 is left around the hall for the gate. The outer ends run 10 past the
    // picture, so they are not seen.
    wall(canvas, -10, hall - 114);
    wall(canvas, hall + 114, width + 10);
    // Has to follow the wall, on which these lanterns hang.
    for (const double x : {76.0, 226.0, 376.0}) landscape::lantern(canvas, x, kGround - 46, 22, 1);
    bench(canvas, 150);
    landscape::pine(canvas, -6, kGround - 112, 200, night, 624);
    landscape::fireflies(canvas, 26, kGround - 140, height, 625);
    grain(canvas, 0.025);
}

} // namespace

static const Room guildGate([]() -> Pictures {
    return {{"guild/court", 914, 620, "street before the gate of a guild", court}};
});
