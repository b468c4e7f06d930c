/*
 * Builds the gilded parts that other painters put on their canvases. Paths come back unpainted, so
 * the caller decides on stroke or fill; the painting functions draw at once on the canvas they
 * get. Relief is made on a blank canvas first, because it works on all that its canvas holds.
 */
#include "tools/pictures/ornaments.h"

#include "tools/painting/effects.h"
#include "tools/painting/paths.h"

namespace ornaments {

Paint gilding(double top, double bottom) {
    return Paint::down(top, bottom,
                       {palette::paleGold, palette::gold, palette::bronze.mix(palette::gold, 0.5),
                        palette::gold.mix(palette::paleGold, 0.4)});
}

Path corners(const Path& topLeft, double width, double height) {
    const Path top = mirrored(topLeft, width / 2);
    // Flipping turns y into height - y: with a height of 340, y = 11 becomes 329. Restoring the
    // pen resets the matrix but keeps the points already added to the path.
    return both(top, [=](cairo_t* pen) {
        cairo_save(pen);
        cairo_translate(pen, 0, height);
        cairo_scale(pen, 1, -1);
        top(pen);
        cairo_restore(pen);
    });
}

void wire(Canvas& canvas, const Path& path, double thickness) {
    glow(canvas, path, 2, palette::black.fade(0.7), thickness + 2);
    Canvas gold = canvas.blank();
    // The gradient spans the canvas, not the path, so all wires of one picture agree in their
    // light.
    gold.stroke(path, thickness, gilding(0, canvas.height()));
    emboss(gold, thickness * 0.5, 1.2);
    canvas.draw(gold);
}

Path scroll(double x, double y, double scale) {
    return moved(outline("M0 44 L0 16 Q0 0 16 0 L44 0 "
                         "M9 38 C7 24 10 10 24 9 C36 9 38 23 28 25 C20 26 19 17 25 17 "
                         "M38 9 C34 10 33 13 36 16"),
                 x, y, scale);
}

void lotus(Canvas& canvas, double x, double y, double scale) {
    struct Petal {
        const char* shape;
        Colour tip, root;
    };
    // From the outside inwards, because later petals overlap earlier ones. The middle one is the
    // highest with 32 units, on which the gradient below relies.
    const Petal petals[] = {
        {"M0 0 C-14 0 -24 -8 -26 -16 C-16 -16 -6 -10 0 0 Z", palette::gold, palette::bronze},
        {"M0 0 C-14 -4 -19 -16 -17 -25 C-8 -20 -1 -10 0 0 Z", palette::paleGold, palette::gold},
        {"M0 0 C-10 -10 -9 -24 0 -32 C9 -24 10 -10 0 0 Z", palette::moon, palette::gold},
    };
    for (const Petal& petal : petals) {
        Canvas layer = canvas.blank();
        layer.fill(moved(mirrored(outline(petal.shape), 0), x, y, scale),
                   Paint::down(y - 32 * scale, y, {petal.tip, petal.root}));
        emboss(layer, 1.5 * scale, 1);
        canvas.draw(layer);
    }
}

void ingot(Canvas& canvas, double x, double y, double scale, double degrees) {
    using namespace palette;
    const auto placed = [&](const Path& path) { return moved(path, x, y, scale, degrees); };
    const Path dome = placed(oval(0, -7, 13, 11));
    const Path hull = placed(outline("M-30 -12 C-16 0 16 0 30 -12 C28 6 18 14 0 14 "
                                     "C-18 14 -28 6 -30 -12 Z"));
    canvas.fill(placed(oval(0, -9, 29, 6)), coinShade);
    // Paint lies in canvas coordinates and is not turned with the path, so the light stays at the
    // upper left whatever the angle is.
    canvas.fill(dome, Paint::around(x - 4 * scale, y - 12 * scale, 18 * scale,
                                    {coinLight.mix(white, 0.4), coinLight, coinGold}));
    canvas.fill(hull,
                Paint::down(y - 12 * scale, y + 16 * scale, {coinLight, coinGold, coinShade}));
    canvas.stroke(hull, scale, coinShade.fade(0.8));
}

void frame(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    Canvas inside = canvas.blank();
    inside.fill(box(1, 1, width - 2, height - 2, 12), palette::white);
    // Cutting comes first: the wire reaches out to 0.5 px and the cut starts at 1, so a wire
    // painted earlier would lose its rim.
    canvas.keepInside(inside);
    wire(canvas, box(2, 2, width - 4, height - 4, 11), 3);
}

} // namespace ornaments
