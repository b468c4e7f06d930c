#include "tools/pictures/brushwork.h"

#include "tools/painting/effects.h"
#include "tools/painting/field.h"
#include "tools/painting/noise.h"

#include <algorithm>

using namespace palette;

namespace {

/** How solid the picture is around each point, from 0 to 1: one half on an outline. */
Field<1> solidness(Canvas& canvas, const Canvas::Area& area, int reach) {
    Field<1> solid(area);
    canvas.eachPixel(area, [&](int x, int y, uint32_t pixel) {
        *solid.at(x, y) = float(ramp(0.8, 0.98, (pixel >> 24) / 255.0));
    });
    solid.soften(reach);
    return solid;
}

/** Colour lies thicker in some places than in others, and gathers where it dried last: along the
 *  outlines. */
void wash(Canvas& canvas, const Canvas::Area& area, Field<1>& solid) {
    canvas.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
        const double deep = *solid.at(x, y);
        if (deep < 0.4) return;
        const double pool = cloudNoise(float(x * 0.05), float(y * 0.07), 71, 5) - 0.5;
        const double light = 1 + 0.2 * pool - 0.3 * ramp(1, 0.5, deep);
        uint32_t washed = pixel & 0xff000000;
        for (int shift = 0; shift < 24; shift += 8)
            washed |= uint32_t(std::min((pixel >> shift & 255) * light, double(pixel >> 24)))
                      << shift;
        pixel = washed;
    });
}

/** The outline, as a brush draws it: now thin, now thick. */
void outlineInk(Canvas& canvas, const Canvas::Area& area, Field<1>& solid) {
    Canvas line = canvas.blank();
    line.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
        const double press = noise(float(x * 0.035), float(y * 0.035), 73);
        const double begins = 0.34 - 0.3 * press;
        pixel = toPixel(Colour(0x140e14).fade(ramp(begins, begins + 0.14, *solid.at(x, y))));
    });
    line.draw(canvas);
    canvas = std::move(line);
}

} // namespace

void brushwork(Canvas& things, double lines) {
    constexpr int kReach = 2;
    const Canvas::Area area = things.painted(4 * kReach);
    Field<1> solid = solidness(things, area, kReach);
    wash(things, area, solid);
    contour(things, lines);
    outlineInk(things, area, solid);
}
