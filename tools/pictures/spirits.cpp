/*
 * Paints two kinds of figures straight onto a canvas that the caller gives: flames with a face,
 * and clothed ghosts who are put together from body, face and hat. Body, hat and hands are first
 * painted on blank canvases and then pass through drawLit, which gives them the same relief, ink
 * line and light edge. Faces and the lamp on the hat are added after that step, so they stay flat
 * and without an outline.
 */
#include "tools/pictures/spirits.h"

#include "tools/painting/effects.h"
#include "tools/painting/ink_line.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"

#include <cmath>

using namespace palette;

namespace spirits {

void fire(Canvas& canvas, double x, double y, const Colour& colour, double scale) {
    // Face and flame are drawn around the origin and then moved and enlarged, so the numbers below
    // are units of a flame at scale 1.
    const auto at = [&](const Path& path) { return moved(path, x, y, scale); };
    shine(canvas, x, y + 5 * scale, 86 * scale, colour, 0.85);
    const auto flame = [&](double size) {
        return moved(outline("M0 -74 C10 -44 40 -30 38 6 C36 36 18 48 0 48 C-18 48 -36 36 -38 6 "
                             "C-37 -10 -24 -18 -22 -38 C-10 -30 -6 -48 0 -74 Z"),
                     x, y, size * scale);
    };
    // The three flames lie inside each other around the same point. Top and bottom of the gradient
    // roughly follow the size: 74 * 1.3 gives 96 and 74 * 0.66 gives 49, so a new size needs new
    // limits.
    const auto tongue = [&](double size, double top, double bottom, Paint::Colours colours) {
        canvas.fill(flame(size), Paint::down(y + top * scale, y + bottom * scale, colours));
    };
    tongue(1.3, -96, 65, {colour.fade(0.5), colour, colour.mix(azure, 0.4)});
    canvas.stroke(flame(1.3), 2.6 * scale, colour.mix(night, 0.75));
    tongue(0.96, -65, 47, {colour.mix(white, 0.3).fade(0.6), colour.mix(white, 0.55)});
    tongue(0.66, -49, 35, {white.fade(0.6), colour.mix(white, 0.85)});
    for (const double side : {-1.0, 1.0}) {
        canvas.fill(at(oval(side * 13, 10, 5, 7.4)), night);
        // The shift of 1.6 isn't multiplied by the side, so the glint is on the right in both
        // eyes, as from one lamp.
        canvas.fill(at(disc(side * 13 + 1.6, 7, 1.9)), white);
        canvas.fill(at(oval(side * 22, 21, 5.5, 3)), vermilion.fade(0.35));
    }
    canvas.stroke(at(outline("M-6 24 Q0 30 6 24")), 2.6 * scale, night);
}

// Changes the part itself, because the relief is made in place. The ink line goes on a copy, so
// that the part keeps its own outline as the mask for the rim.
void drawLit(Canvas& canvas, Canvas& part, double depth) {
    emboss(part, depth, 0.35);
    Canvas inked = part.blank();
    inked.draw(part);
    inkLine(inked, 2.4, night);
    canvas.draw(inked);
    Canvas rim = part.blank();
    // Gold covers everything, is cut to the part, and is then removed where the part, shifted 2.4
    // to the left and 1.2 down, would lie. A thin strip at the right and upper edges remains.
    rim.cover(paleGold.fade(0.8));
    rim.keepInside(part);
    rim.keepOutside(part, -2.4, 1.2);
    blur(rim, 0.8);
    canvas.draw(rim);
}

static void paintHat(Canvas& canvas, Hat kind) {
    Canvas hat = canvas.blank();
    const Paint straw = Paint::across(14, 106, {bronze, gold, paleGold, gold, bronze});
    if (kind == Hat::straw) {
        hat.fill(outline("M10 48 Q40 30 60 8 Q80 30 110 48 Q60 62 10 48 Z"), straw);
        // Eleven stalks run from the tip to the brim. The middle one ends at y 52 and the outer
        // ones at 47, as the brim curves up at its ends.
        for (int stalk = -5; stalk <= 5; ++stalk)
            hat.stroke(line(60, 9, 60 + stalk * 9, 52 - std::abs(stalk)), 1.1, bronze.fade(0.6));
    } else if (kind == Hat::cloth) {
        hat.fill(outline("M24 46 Q60 30 96 46 L97 34 Q60 16 23 34 Z"),
                 Paint::down(20, 46, {vermilion.mix(ember, 0.3), vermilion.mix(night, 0.3)}));
        hat.fill(outline("M94 38 L116 24 L112 40 L120 52 L96 46 Z"), vermilion.mix(night, 0.15));
    } else if (kind == Hat::cap) {
        hat.fill(outline("M24 48 C26 6 94 6 96 48 Q60 36 24 48 Z"),
                 Paint::down(12, 48, {dusk, slate, ink}));
        hat.stroke(outline("M23 47 Q60 35 97 47"), 5, gold);
    } else {
        hat.fill(outline("M28 46 L30 22 Q60 10 90 22 L92 46 Q60 36 28 46 Z"),
                 Paint::down(14, 46, {slate, night}));
        hat.fill(both(oval(13, 38, 16, 5), oval(107, 38, 16, 5)), Paint(slate.mix(night, 0.3)));
        hat.stroke(outline("M28 44 Q60 34 92 44"), 3.4, gold);
    }
    drawLit(canvas, hat, 3);
    // The lamp sits at a height that suits the hat.
    const double y = kind == Hat::straw ? 44 : kind == Hat::cap ? 30 : 27;
    shine(canvas, 60, y, 26, paleGold, 0.9);
    canvas.fill(disc(60, y, 6.5), Paint::around(59, y - 1, 8, {white, paleGold, gold, bronze}));
}

static void paintFace(Canvas& canvas, Mood mood) {
    for (const double side : {-1.0, 1.0}) {
        const double x = 60 + side * 15;
        if (mood == Mood::merry || mood == Mood::asleep) {
            // The curve bends up for a merry eye and down for a sleeping one, because y grows
            // downwards.
            const char* lid = mood == Mood::merry ? "M-7 3 Q0 -7 7 3" : "M-7 -2 Q0 6 7 -2";
            canvas.stroke(moved(outline(lid), x, 66), 3.2, night);
        } else {
            canvas.fill(oval(x, 66, 5.6, mood == Mood::grim ? 5 : 7.6), night);
            canvas.fill(disc(x + 2, 63, 2), white);
        }
        // The inner end is at 60 and the outer at 55, so the brows slope down to the nose.
        if (mood == Mood::grim) canvas.stroke(line(x - side * 7, 60, x + side * 7, 55), 3.4, night);
        canvas.fill(oval(60 + side * 25, 77, 6, 3.4), vermilion.fade(0.32));
    }
    canvas.stroke(outline(mood == Mood::grim ? "M53 80 Q60 77 67 80" : "M53 78 Q60 85 67 78"), 2.6,
                  night);
}

void paintWorker(Canvas& canvas, const Worker& worker) {
    const Colour& sheet = worker.sheet;
    const Colour& cloth = worker.clothes;
    shine(canvas, 62, 70, 60, sheet, 0.3);
    canvas.fill(oval(62, 123, 44, 6), night.fade(0.5));
    // Sheet and jacket share one canvas, so drawLit puts one ink line around the whole figure and
    // none between the clothes.
    Canvas body = canvas.blank();
    body.fill(
        outline("M18 118 C8 66 26 22 60 22 C94 22 112 66 102 118 C98 126 92 114 86 118 C80 127 "
                "74 115 67 119 C60 128 54 116 46 119 C40 127 34 114 28 119 C24 124 20 124 18 "
                "118 Z"),
        Paint::down(22, 120, {sheet.mix(white, 0.45), sheet, sheet, sheet.mix(dusk, 0.45)}));
    body.fill(outline("M18 118 C8 66 26 22 60 22 C38 34 28 70 36 119 C28 124 20 124 18 118 Z"),
              sheet.mix(dusk, 0.5).fade(0.7)); // the side in the shade has a clear edge
    // The jacket, its collar and the belt
    body.fill(outline("M17 88 Q60 100 103 88 L104 112 Q60 122 16 112 Z"),
              Paint::down(88, 118, {cloth.mix(white, 0.1), cloth, cloth.mix(night, 0.3)}));
    body.stroke(outline("M40 94 L62 112 L82 94"), 4, paper);
    body.stroke(outline("M16 108 Q60 119 104 108"), 5, gold.mix(bronze, 0.4));
    drawLit(canvas, body, 6);
    paintFace(canvas, worker.mood);
    paintHat(canvas, worker.hat);
}

// The place is on the same canvas as the figure. Hands have an outline of their own and cover what
// was painted before them; of the worker they use just the colour of his sheet.
void paintHand(Canvas& canvas, double x, double y, const Worker& worker) {
    const Colour& sheet = worker.sheet;
    Canvas hand = canvas.blank();
    hand.fill(oval(x, y, 9, 8),
              Paint::down(y - 8, y + 8, {sheet.mix(white, 0.45), sheet, sheet.mix(dusk, 0.35)}));
    drawLit(canvas, hand, 3);
}

} // namespace spirits
