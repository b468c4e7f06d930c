/*
 * Paints the figures of heroes() and companions() as tall half-length pictures and small framed
 * icons, and adds three lettered scrolls. The function at the end lists the pictures with their
 * path, size and a lambda that hands the canvas to one of the three painters. Layers that need a
 * mask or an effect of their own are made on a blank canvas first.
 */
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/figure.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

/** Stands in the light of the figure's own spirit and fades out at the hips. */
static void portrait(Canvas& canvas, const Figure& figure) {
    canvas.fill(disc(200, 210, 200),
                Paint::around(200, 210, 200,
                              {figure.aura.fade(0.5), figure.aura.fade(0.2), figure.aura.fade(0)}));
    paintFigure(canvas, figure);
    // The repeated white keeps the mask opaque up to the last pair of stops. It is applied after
    // light and figure, so both vanish together.
    Canvas fading = canvas.blank();
    fading.cover(Paint::down(0, canvas.height(),
                             {white, white, white, white, white, white, white, white.fade(0)}));
    canvas.keepInside(fading);
}

static void head(Canvas& canvas, const Figure& figure) {
    const Path shape = box(4, 4, 88, 88, 8);
    Canvas picture = canvas.blank();
    picture.cover(
        Paint::around(48, 40, 66, {figure.aura.mix(white, 0.2), figure.aura.mix(ink, 0.5), ink}));
    cairo_t* pen = picture.pen();
    // A figure's point (x, y) lands at 0.42 * (x - 86), 0.42 * (y - 42), so x = 200 comes to 47.9,
    // the middle of the 96 wide icon. The background is painted before this and keeps icon
    // coordinates.
    cairo_scale(pen, 0.42, 0.42);
    cairo_translate(pen, -86, -42);
    paintFigure(picture, figure);
    Canvas frame = canvas.blank();
    frame.fill(shape, white);
    picture.keepInside(frame);
    canvas.draw(picture);
    canvas.stroke(shape, 1.5, night);
}

/** A hanging scroll with the name of a profession. */
static void nameScroll(Canvas& canvas, const char* first, const char* second,
                       const Colour& colour) {
    canvas.fill(box(14, 20, 92, 240, 2),
                Paint::across(14, 106, {paper, paper.mix(white, 0.4), agedPaper}));
    canvas.stroke(box(21, 34, 78, 212), 1.5, bronze.fade(0.6));
    Canvas brush = canvas.blank();
    brush.fill(both(lettering(first, 60, 94, 74), lettering(second, 60, 182, 74)),
               colour.mix(night, 0.72));
    fray(brush, 2, 12, 9);
    canvas.draw(brush);
    // The rods span y 14 to 28 and 254 to 268, which hides the ends of the paper at 20 and 260.
    for (const double y : {14.0, 254.0}) {
        Canvas rod = canvas.blank();
        rod.fill(box(4, y, 112, 14, 6), ornaments::gilding(y, y + 14));
        emboss(rod, 3);
        canvas.draw(rod);
    }
    grain(canvas, 0.08);
}

static const Room portraits([]() -> Pictures {
    Pictures pictures;
    for (const auto* figures : {&heroes(), &companions()})
        for (const Figure& figure : *figures) {
            const std::string folder = figures == &heroes() ? "role/" : "buddy/";
            // The lambda keeps a reference, so the collections must outlive the pictures and not
            // move their elements.
            pictures.push_back({folder + figure.name, 400, 560, "half-length portrait",
                                [&figure](Canvas& canvas) { portrait(canvas, figure); }});
            pictures.push_back({folder + figure.name + "_head", 96, 96, "head icon",
                                [&figure](Canvas& canvas) { head(canvas, figure); }});
        }
    struct Profession {
        const char* name;
        const char* first;
        const char* second;
        Colour colour;
    };
    // The list is a temporary, so the lambda copies the profession; its text pointers refer to
    // literals and stay valid.
    for (const Profession& one : {Profession{"fiend", "地", "煞", vermilion},
                                  {"shade", "灵", "影", violet},
                                  {"gunner", "冥", "铳", azure}})
        pictures.push_back({std::string("role/") + one.name + "_name", 120, 280,
                            "scroll with the name of the profession", [one](Canvas& canvas) {
                                nameScroll(canvas, one.first, one.second, one.colour);
                            }});
    return pictures;
});
