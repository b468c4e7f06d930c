/*
 * Gathers the makers from every room into one table, and turns a Thing into its finished picture.
 * For that, paintThing sets up two canvases, lets the thing draw on them, lights the body pixel by
 * pixel, and lays the glow on top unlit.
 */
#include "tools/scenery/thing.h"

#include "tools/painting/effects.h"
#include "tools/painting/paths.h"

#include <cmath>

const Things& things() {
    static const Things all = [] {
        Things made;
        // Merging skips names that are already there, so the earlier room wins if two use the same
        // one.
        for (const auto& room : {buildings, trees, undergrowth, streets, fires, boats, water,
                                 country, graves, theatre, chart, ledges, apparitions})
            made.merge(room());
        return made;
    }();
    return all;
}

void shine(Easel& easel, double x, double y, double radius, const Colour& light) {
    easel.glow.fill(
        disc(x, y, radius),
        Paint::around(x, y, radius, {light.fade(0.6), light.fade(0.18), light.fade(0)}));
}

Thing Thing::scaled(double scale) const {
    Thing other = *this;
    for (double* length :
         {&other.width, &other.height, &other.below, &other.reach.x, &other.reach.y})
        *length *= scale;
    for (Lamp& lamp : other.lamps) {
        lamp.foot = {lamp.foot.x * scale, lamp.foot.y * scale};
        lamp.reach *= scale;
    }
    // Holds its own copy of the painter, not `this`, so the scaled thing may outlive the first
    // one.
    other.paint = [scale, paint = paint](Easel& easel) {
        for (Canvas* canvas : {&easel.body, &easel.glow}) cairo_scale(canvas->pen(), scale, scale);
        paint(easel);
    };
    return other;
}

Canvas paintThing(const Thing& thing, const Light& light, uint32_t seed) {
    const int width = int(std::ceil(thing.width)),
              height = int(std::ceil(thing.height + thing.below));
    Easel easel{{width, height}, {width, height}, Chance(seed)};
    for (Canvas* canvas : {&easel.body, &easel.glow})
        cairo_translate(canvas->pen(), width / 2.0, thing.height);
    thing.paint(easel);
    contour(easel.body, 0.75);

    easel.body.eachPixel([&](int, int y, uint32_t& pixel) {
        if (pixel == 0) return;
        // Upper parts are brighter than the foot.
        const double shade = 0.78 + 0.34 * (1 - y / double(height));
        // Cairo's pixels hold colours already multiplied by alpha, so no part may exceed alpha,
        // even where the light brightens it. The shade falls from 1.12 at the top to 0.78 at the
        // foot.
        const auto part = [&](int shift, double air) {
            const double alpha = pixel >> 24;
            const double lit = std::min((pixel >> shift & 255) * air * shade, alpha);
            return uint32_t(lit + 0.5) << shift;
        };
        pixel = (pixel & 0xff000000) | part(16, light.surface.red) | part(8, light.surface.green) |
                part(0, light.surface.blue);
    });
    keepLightInside(easel.glow, 0.16 * std::min(width, height));
    easel.body.draw(easel.glow);
    return std::move(easel.body);
}
