/*
 * Turns a symbol, which is a list of outlines on a field of 96 by 96, into a picture with relief,
 * light and shadow. paintSymbol fits the symbol to the canvas and gives paintParts a function that
 * colours one part by its material. paintParts stacks the parts on a common layer, lights them
 * together and puts the shadow beneath. Tiles, glints and silhouettes are separate helpers for
 * other painters.
 */
#include "tools/pictures/symbols.h"

#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

using namespace palette;

const Symbol& symbolNamed(const std::vector<Symbol>& symbols, std::string_view name) {
    const auto found = std::find_if(symbols.begin(), symbols.end(),
                                    [&](const Symbol& symbol) { return symbol.name == name; });
    if (found == symbols.end()) throw std::invalid_argument("no symbol " + std::string(name));
    return *found;
}

Paint litFrom(const Path& shape, cairo_t* pen, const Colour& light, const Colour& dark) {
    double left, top, right, bottom;
    cairo_new_path(pen);
    shape(pen);
    cairo_path_extents(pen, &left, &top, &right, &bottom);
    // A shape of 30 by 40 has a diagonal of 50 and gets a reach of 50.5. The 3 keeps the radius
    // above zero for a shape without any size. The pen only measures here, but its current path is
    // replaced.
    const double reach = 3 + 0.95 * std::hypot(right - left, bottom - top);
    return Paint::around(left + (right - left) * 0.25, top + (bottom - top) * 0.1, reach,
                         {light, light.mix(dark, 0.4), dark, dark.mix(night, 0.35)});
}

static Paint dye(Stuff stuff, const Colour& colour, const Path& shape, cairo_t* pen) {
    const auto shaded = [&](const Colour& light, const Colour& dark) {
        return litFrom(shape, pen, light, dark);
    };
    // Has no default, so that a compiler can warn when a new material lacks a case. The return
    // after it serves only values outside the enum.
    switch (stuff) {
    case Stuff::main:
        return shaded(colour.mix(white, 0.36), colour.mix(night, 0.26));
    case Stuff::shade:
        return shaded(colour.mix(night, 0.22), colour.mix(night, 0.55));
    case Stuff::steel:
        return shaded(0xf4f7f6, 0x7d939e);
    case Stuff::gold:
        return shaded(0xffe27a, 0xd08018);
    case Stuff::wood:
        return shaded(0xa8713f, 0x4a2b18);
    case Stuff::paper:
        return shaded(0xfbf2da, 0xcdb688);
    case Stuff::ink:
        return shaded(0x3a4d5c, night);
    case Stuff::bone:
        return shaded(0xf7f0e0, 0xb9ab94);
    case Stuff::red:
        return shaded(0xf07a55, 0x9c2a1e);
    case Stuff::leaf:
        return shaded(0x9fdc7e, 0x2c7048);
    case Stuff::light:
        return shaded(white, colour.mix(white, 0.7));
    }
    return colour;
}

/** The light of a lamp from the top left over the whole thing, and that of the night on its other
 *  edge. */
static void illuminate(Canvas& thing, double scale) {
    const auto lay = [&](const Paint& paint, double away, double softness) {
        Canvas light = thing.blank();
        light.cover(paint);
        light.keepInside(thing);
        // Cutting away the thing itself, shifted by this distance, leaves a rim on the opposite
        // side: 2.2 lights the top left, -2.2 the lower right. At 0 nothing would remain, so the
        // cut is skipped. The blur then spreads past the edge, which is why keepInside follows
        // again.
        if (away != 0) light.keepOutside(thing, away * scale, away * scale);
        blur(light, softness * scale);
        light.keepInside(thing);
        thing.draw(light);
    };
    lay(Paint::around(26, 18, 92,
                      {white.fade(0.16), white.fade(0), night.fade(0.06), night.fade(0.3)}),
        0, 0.5);
    lay(paleGold.fade(0.75), 2.2, 0.8);
    lay(azure.mix(white, 0.4).fade(0.5), -2.2, 0.8);
}

const Path kTile = box(4, 4, 88, 88, 8);

void paintTile(Canvas& canvas, const Colour& light, bool isPrecious) {
    canvas.fill(kTile, Paint::around(48, 46, 64,
                                     {light.mix(ink, 0.12), light.mix(ink, 0.35),
                                      light.mix(ink, 0.72), light.mix(night, 0.9)}));
    if (isPrecious) {
        constexpr int kRays = 9;
        Canvas rays = canvas.blank(), inside = canvas.blank();
        // Nine rays, 40 degrees apart from 12 degrees on. They are 80 long, but their colour ends
        // at 62, about the distance from the middle to a corner of the tile, and the stencil cuts
        // the rest.
        for (int ray = 0; ray < kRays; ++ray)
            rays.fill(
                moved(outline("M0 0 L-8 -80 L8 -80 Z"), 48, 48, 1, ray * 360.0 / kRays + 12),
                Paint::around(48, 48, 62,
                              {white.fade(0.5), light.mix(white, 0.5).fade(0.25), light.fade(0)}));
        blur(rays, 1.5);
        inside.fill(kTile, white);
        rays.keepInside(inside);
        canvas.draw(rays);
    }
    grain(canvas, 0.05);
    canvas.stroke(kTile, 1.5, night);
}

void glint(Canvas& canvas, double x, double y, double size) {
    shine(canvas, x, y, size * 1.1, white, 0.8);
    canvas.fill(star(x, y, size, size * 0.14, 4), white);
}

Canvas silhouette(const Canvas& thing, const Colour& colour) {
    Canvas shape = thing.blank();
    shape.cover(colour);
    shape.keepInside(thing);
    return shape;
}

void paintParts(Canvas& canvas, const std::vector<Part>& parts, double degrees,
                const PaintPart& paintPart) {
    constexpr Colour contour = 0x1c1210;
    // Outlines stay in units of the field, since the pen scales them. Relief, blur and the
    // shadow's offset are multiplied by hand: on a canvas 70 wide the scale is 0.73 and the shadow
    // falls about 2.2.
    const double scale = canvas.width() / 96.0;
    cairo_t* pen = canvas.pen();
    cairo_save(pen);
    cairo_scale(pen, scale, scale);
    cairo_translate(pen, 48, 48);
    cairo_rotate(pen, degrees * 0.0174533);
    cairo_translate(pen, -48, -48);

    Canvas shapes = canvas.blank();
    for (const Part& part : parts) {
        const Path shape = part.twice ? mirrored(outline(part.shape), 48) : outline(part.shape);
        Canvas layer = canvas.blank();
        // A thin contour, as a fine brush draws it
        shapes.stroke(shape, part.thickness + 1.8, contour.fade(0.9));
        // Covers the inner part of the contour just drawn, so that 0.9 of it remains visible
        // around the part, whether this is filled or a stroke.
        paintPart(layer, part, shape);
        emboss(layer, 5 * scale, part.stuff == Stuff::light ? 0.2 : 0.62);
        shapes.draw(layer);
    }
    illuminate(shapes, scale);
    grain(shapes, 0.05);
    Canvas shadow = canvas.blank();
    shadow.draw(shapes, 1, 0, 3 * scale);
    cairo_save(shadow.pen());
    // With this operator the black replaces the colours but keeps the shape of what is there. It
    // must be undone before the layer is used further, hence the save and restore around it.
    cairo_set_operator(shadow.pen(), CAIRO_OPERATOR_IN);
    shadow.cover(black.fade(0.7));
    cairo_restore(shadow.pen());
    blur(shadow, 3 * scale);
    canvas.draw(shadow);
    canvas.draw(shapes);
    cairo_restore(pen);
}

void paintSymbol(Canvas& canvas, const Symbol& symbol, const Colour& colour) {
    // Keeps a smaller symbol in the middle: a scale of 0.8 on a canvas 96 wide gives 9.6 on each
    // side. The width serves for both directions, so the canvas should be square.
    const double margin = canvas.width() * (1 - symbol.scale) / 2;
    cairo_save(canvas.pen());
    cairo_translate(canvas.pen(), margin, margin);
    cairo_scale(canvas.pen(), symbol.scale, symbol.scale);
    paintParts(canvas, symbol.parts, symbol.degrees,
               [&colour](Canvas& layer, const Part& part, const Path& shape) {
                   const Paint paint = dye(part.stuff, colour, shape, layer.pen());
                   if (part.thickness > 0)
                       layer.stroke(shape, part.thickness, paint);
                   else
                       layer.fill(shape, paint);
               });
    cairo_restore(canvas.pen());
}
