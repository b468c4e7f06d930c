/*
 * Paints the panels, plates, slots and list rows that carry texts and things, and lists them as
 * pictures. Most painters take their size from the canvas and work from back to front: soft shadow
 * outside, body, inner shadow, edge lines, gilded wire. All pictures but the pointer of the tip
 * name a centre, the part that stretches, so whatever must keep its form has to lie outside it.
 * Rows and sheets of paper come in two variants from one painter, whose flag is bound by a small
 * lambda in the list.
 */
#include "tools/painting/effects.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>

using namespace palette;

/** Darkens the rim of the shape from within. */
static void innerShadow(Canvas& canvas, const Path& shape, double radius, const Colour& colour) {
    // Two layers are needed, because keepInside cuts everything on the canvas it is called on. The
    // glow follows the outline on both sides in a line of 2 * radius; the mask then drops what
    // lies outside the shape.
    Canvas edge = canvas.blank(), mask = canvas.blank();
    glow(edge, shape, radius, colour, 2 * radius);
    mask.fill(shape, white);
    edge.keepInside(mask);
    canvas.draw(edge);
}

/** Far ridges behind mist. */
static void ridges(Canvas& canvas) {
    const double height = canvas.height();
    struct Range {
        double foot, rise, width;
        Colour rock;
        uint32_t seed;
    };
    // From far to near: each later range is lower, and its peaks are closer together.
    const Range ranges[] = {{0.9, 0.9, 90, dusk.mix(mist, 0.25).fade(0.3), 621},
                            {1, 0.7, 60, dusk.fade(0.34), 622},
                            {1, 0.42, 44, slate.mix(jade, 0.35).fade(0.5), 623}};
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        // Alpha 0 marks a pixel that no range has touched yet.
        Colour colour = ink.fade(0);
        for (const Range& range : ranges) {
            // With a fixed second coordinate the noise gives one value for a whole column, so all
            // its rows agree on the outline.
            const double peaks = cloudNoise(float(x / range.width), 0.5f, range.seed, 5);
            // Noise up to 0.18 leaves flat ground. With a height of 150, the first range and a
            // noise of 0.58, the top is 150 * (0.9 - 0.9 * 0.4 * 1.25) = 67.5.
            const double top =
                height * (range.foot - range.rise * std::max(peaks - 0.18, 0.0) * 1.25);
            if (y < top) continue;
            const double depth = std::min((y - top) / (height * 0.55), 1.0); // into the mist
            // The fraction by which a row passes the outline softens it: a top of 67.5 gives row
            // 68 half its strength.
            const double edge = std::min(y - top, 1.0);
            // The first range that shows brings its own transparency; nearer ones are mixed into
            // it by at most 60 %, so the far outline still shines through. At full depth a range
            // adds nothing.
            colour = colour.alpha > 0 ? colour.mix(range.rock, 0.6 * edge * (1 - depth))
                                      : range.rock.fade(edge * (1 - depth));
        }
        pixel = toPixel(colour);
    });
}

/** Dark lacquer in a gilded frame with cloud scrolls in its corners, and mountains at its foot. */
static void window(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), margin = 8;
    const Path body = box(margin, margin, width - 2 * margin, height - 2 * margin, 12);
    glow(canvas, moved(body, 0, 1), 4, black.fade(0.8));
    canvas.fill(body, Paint::down(margin, height - margin,
                                  {slate.mix(dusk, 0.15), slate, ink, ink.mix(night, 0.5)}));
    // The mountains take 150 px and end 14 px above the lower border, so they need the lowest 164
    // px. The centre of this picture ends at 174 of 340 and leaves 166 px unstretched, which keeps
    // them whole.
    Canvas far(int(width) - 28, 150);
    ridges(far);
    canvas.draw(far, 1, 14, height - 14 - far.height());
    innerShadow(canvas, body, 8, black.fade(0.35));
    canvas.fill(plaque(margin + 10, margin + 10, width - 36, height - 36, 13),
                Paint::down(0, height, {mist.fade(0.08), mist.fade(0.02)}));
    canvas.stroke(plaque(margin + 10, margin + 10, width - 36, height - 36, 13), 1,
                  gold.fade(0.45));
    ornaments::wire(canvas, box(margin + 2, margin + 2, width - 20, height - 20, 11), 4);
    ornaments::wire(canvas, ornaments::corners(ornaments::scroll(11, 11, 0.95), width, height),
                    2.6);
}

static void innerPanel(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    canvas.fill(box(1, 1, width - 2, height - 2, 8),
                Paint::down(0, height, {night.fade(0.72), ink.fade(0.55), ink.fade(0.62)}));
    innerShadow(canvas, box(1, 1, width - 2, height - 2, 8), 4, black.fade(0.5));
    canvas.stroke(box(1.5, 1.5, width - 3, height - 3, 7), 1.5,
                  Paint::down(0, height, {bronze.mix(gold, 0.2).fade(0.9), gold.fade(0.55)}));
    canvas.stroke(box(3.5, 3.5, width - 7, height - 7, 5), 1, mist.fade(0.1));
}

/** The edge of a picture, with the lines of a sunken panel. */
static void rim(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    // The first two lines touch without a gap, from 0 to 1.5 px and from 1.5 to 3. Nothing is
    // filled, so the picture below stays visible.
    canvas.stroke(box(0.75, 0.75, width - 1.5, height - 1.5, 1.5), 1.5, black.fade(0.7));
    canvas.stroke(
        box(2.25, 2.25, width - 4.5, height - 4.5, 1.5), 1.5,
        Paint::down(0, height, {bronze.mix(gold, 0.2).fade(0.95), gold.mix(bronze, 0.3)}));
    canvas.stroke(box(4, 4, width - 8, height - 8, 1), 1, mist.fade(0.12));
}

/** A hollow for one thing. It takes on the colour of what is around it; light falls on its foot. */
static void slot(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path hollow = box(2, 2, width - 4, height - 4, 7);
    // Both fills are transparent and add up: the first darkens, more so at the top, and the second
    // lightens towards the foot.
    canvas.fill(hollow, Paint::down(2, height - 2, {black.fade(0.45), black.fade(0.2)}));
    canvas.fill(hollow, Paint::down(2, height - 2, {mist.fade(0), mist.fade(0.16)}));
    innerShadow(canvas, hollow, 4, black.fade(0.55));
    canvas.stroke(box(1.5, 1.5, width - 3, height - 3, 7), 1.5,
                  Paint::down(0, height, {black.fade(0.6), gold.mix(bronze, 0.3).fade(0.75)}));
    canvas.stroke(box(3.5, 3.5, width - 7, height - 7, 5), 1,
                  Paint::down(0, height, {white.fade(0), white.fade(0.16)}));
}

/** With words on it, the sheet points to the speaker at its left. */
static void paperPanel(Canvas& canvas, bool spoken) {
    // The pointer takes 16 px at the left. A speech picture of 112 px thus has the same sheet of
    // 96 px as the plain paper.
    const double left = spoken ? 16 : 0, width = canvas.width() - left, height = canvas.height();
    const Path plain = box(left + 6, 5, width - 12, height - 12, 5);
    // Its right side at x = 26 reaches 4 px into the sheet, which starts at 22, so no gap can
    // open. It lies between y = 50 and 72, below the centre that ends at 44, and is not stretched.
    const Path point = outline("M 26 72 C 20 70 14 69 4 66 C 14 62 20 58 26 50 Z");
    const Path sheet = spoken ? both(plain, point) : plain;
    glow(canvas, moved(sheet, 0, 2), 4, black.fade(0.6));
    canvas.fill(
        sheet, Paint::down(0, height, {paper.mix(white, 0.25), paper, paper.mix(agedPaper, 0.35)}));
    innerShadow(canvas, plain, 7, bronze.fade(0.45));
    canvas.stroke(plaque(left + 13, 12, width - 26, height - 26, 8), 1.2, bronze.fade(0.55));
}

/** The background of tips and short notices: an ink wash with soft ends. */
static void tip(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = plaque(7, 7, width - 14, height - 14, 10);
    glow(canvas, moved(body, 0, 1), 3.4, black.fade(0.7));
    canvas.fill(body, Paint::down(0, height, {slate.fade(0.96), night.fade(0.96)}));
    ornaments::wire(canvas, body, 2.2);
    canvas.stroke(plaque(12, 12, width - 24, height - 24, 9), 1, paleJade.fade(0.25));
}

/** Hangs below a tip, and points at what it explains. */
static void tipPointer(Canvas& canvas) {
    const Path point = outline("M3 0 L31 0 L17 17 Z");
    canvas.fill(point, night);
    // An open line: the upper side gets no wire, because the tip joins there.
    ornaments::wire(canvas, outline("M3 0 L17 17 L31 0"), 2.2);
}

static void titlePlate(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path wings =
        mirrored(outline("M70 14 C44 14 34 24 8 33 C34 42 44 52 70 52 Z"), width / 2);
    // The relief is prepared first but drawn after the shadow, which would otherwise darken the
    // wings.
    Canvas wing = canvas.blank();
    wing.fill(wings, Paint::down(14, 52, {jade, deepJade}));
    emboss(wing, 3, 1);
    glow(canvas, moved(wings, 0, 2), 3, black.fade(0.7));
    canvas.draw(wing);
    canvas.stroke(wings, 1.5, gold);
    // The plate starts at 44 px and covers the inner part of the wings, which reach to 70.
    const Path plate = plaque(44, 6, width - 88, height - 14, 9);
    glow(canvas, moved(plate, 0, 3), 4, black.fade(0.8));
    canvas.fill(plate, Paint::down(6, height - 8,
                                   {jade.mix(deepJade, 0.45), deepJade, deepJade.mix(night, 0.5)}));
    ornaments::wire(canvas, plate, 3);
    canvas.stroke(plaque(50, 12, width - 100, height - 26, 8), 1, paleGold.fade(0.35));
}

/** A soft dark band that makes text readable on any picture. */
static void band(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    // The ends fade within a short way, because texts reach into them.
    const Colour dark = night.fade(0.8), clear = night.fade(0);
    // Nine colours divide the width into eighths, so a fade takes 32 of 256 px. That is outside
    // the centre, which begins at 110, and stretching leaves it as short as it is.
    canvas.fill(box(0, 0, width, height),
                Paint::across(0, width, {clear, dark, dark, dark, dark, dark, dark, dark, clear}));
    canvas.fill(
        box(0, 0, width, 1.5),
        Paint::across(0, width, {gold.fade(0), gold.fade(0.8), gold.fade(0.8), gold.fade(0)}));
    canvas.fill(
        box(0, height - 1.5, width, 1.5),
        Paint::across(0, width, {gold.fade(0), gold.fade(0.8), gold.fade(0.8), gold.fade(0)}));
}

/** The one form of all short messages. It hides what is below, because it passes over titles. */
static void message(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = plaque(6, 4, width - 12, height - 10, 9);
    glow(canvas, moved(body, 0, 2), 3, black.fade(0.8));
    canvas.fill(body, Paint::down(4, height - 6, {slate.mix(night, 0.45), night, ink}));
    ornaments::wire(canvas, body, 1.8);
}

static void labelPlate(Canvas& canvas) {
    canvas.fill(box(0, 0, canvas.width(), canvas.height(), 4), night.fade(0.82));
}

// One painter for both states keeps their outlines equal, so a row does not shift when it is
// chosen; the flag changes only glow, fill and lines.
static void row(Canvas& canvas, bool chosen) {
    const double width = canvas.width(), height = canvas.height();
    const Path body = box(4, 4, width - 8, height - 8, 7);
    glow(canvas, body, 3, chosen ? ember.fade(0.55) : black.fade(0.5));
    if (chosen)
        canvas.fill(body, Paint::down(4, height - 4, {jade, deepJade.mix(jade, 0.3), deepJade}));
    else
        canvas.fill(
            body, Paint::down(4, height - 4, {slate.mix(dusk, 0.35), slate, slate.mix(ink, 0.5)}));
    canvas.stroke(box(4.75, 4.75, width - 9.5, height - 9.5, 6.5), 1.5,
                  chosen ? ornaments::gilding(0, height) : Paint(dusk.fade(0.9)));
    canvas.fill(box(10, 6.5, width - 20, 1), white.fade(chosen ? 0.3 : 0.13));
}

// A centre is x, y, width and height. For the inner panel, {14, 14, 20, 20} leaves 14 px on each
// side of 48, enough for its rounded corners of 8 px.
static const Room panels([]() -> Pictures {
    return {
        {"common/panel/window",
         640,
         340,
         "large window, at least 240 px high; 8 px of shadow around it",
         window,
         {64, 64, 512, 110}},
        {"common/panel/inner",
         48,
         48,
         "sunken panel inside a window, for lists and details",
         innerPanel,
         {14, 14, 20, 20}},
        {"common/panel/rim", 48, 48, "edge of a picture that has none", rim, {14, 14, 20, 20}},
        {"common/panel/slot", 48, 48, "hollow for a thing or a companion", slot, {14, 14, 20, 20}},
        {"common/panel/paper",
         96,
         96,
         "sheet of paper for long dark texts; 6 px of shadow",
         [](Canvas& canvas) { paperPanel(canvas, false); },
         {32, 32, 32, 32}},
        {"common/panel/speech",
         112,
         96,
         "what somebody says who stands to the left of it",
         [](Canvas& canvas) { paperPanel(canvas, true); },
         {48, 32, 32, 12}},
        {"common/panel/tip_pointer", 34, 20, "points from a tip at what it explains", tipPointer},
        {"common/panel/tip",
         96,
         72,
         "tips, pop-ups, message boxes without title; 7 px of shadow",
         tip,
         {30, 28, 36, 16}},
        {"common/panel/title",
         280,
         68,
         "title plate on the upper edge of a window",
         titlePlate,
         {120, 24, 40, 16}},
        {"common/panel/band",
         256,
         48,
         "soft dark band under a text on a picture",
         band,
         {110, 10, 36, 28}},
        {"common/panel/message",
         96,
         48,
         "short messages; 6 px of shadow",
         message,
         {30, 20, 36, 8}},
        {"common/panel/count",
         48,
         22,
         "dark plate below a short text in a fight",
         labelPlate,
         {28, 6, 12, 10}},
        {"common/panel/row",
         64,
         64,
         "row of a list",
         [](Canvas& canvas) { row(canvas, false); },
         {18, 18, 28, 28}},
        {"common/panel/row_chosen",
         64,
         64,
         "the chosen row",
         [](Canvas& canvas) { row(canvas, true); },
         {18, 18, 28, 28}},
    };
});
