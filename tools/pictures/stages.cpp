/*
 * Paints the moonlit terrace and the round window that stand behind figures, the light that rises
 * around a figure, and a faint emblem. The two backgrounds work from far to near and end with a
 * vignette and then frame(), which cuts the corners off what is there. The light repeats the
 * measures of the terrace's dais, so the two pictures fit when their dais centres meet. Light and
 * emblem have no background and no frame.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <cmath>
#include <numbers>

using namespace palette;

// Backgrounds for figures in a window, and the background of a list that may be empty.

namespace {

/** Rounds the corners of a view and frames it with gold. */
void frame(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    // The white box is a mask: what lies outside its round corners is removed. So this must come
    // after the rest of the picture, and the gold wire after the cut.
    Canvas inside = canvas.blank();
    inside.fill(box(1, 1, width - 2, height - 2, 9), white);
    canvas.keepInside(inside);
    ornaments::wire(canvas, box(2, 2, width - 4, height - 4, 8), 2.4);
}

/** A terrace under the moon. The feet of figures are 64 px above the lower edge. */
void stage(Canvas& canvas) {
    // The floor begins at a fixed 214, while the dais is measured from the lower edge: 330 - 64 =
    // 266. A lower canvas would push the dais up into the parapet.
    const int width = canvas.width(), height = canvas.height(), floor = 214;
    const double middle = width / 2.0;
    landscape::sky(canvas, ink, dusk.mix(violet, 0.25), floor, 611);
    interiors::stars(canvas, 26, 110, 612);
    landscape::moon(canvas, middle, 126, 92);
    landscape::mountains(canvas,
                         {double(floor), 88, 84, ink, slate.mix(violet, 0.15), middle, 613, 0.5});
    landscape::mist(canvas, floor - 14, 24, palette::mist.fade(0.4), 614);
    // The parapet, and the boards that lead to it
    const Colour red = vermilion.mix(interiors::lacquer, 0.55);
    interiors::boards(canvas, {0, floor, width, height}, 26, false,
                      interiors::timber.mix(bronze, 0.3), 615);
    // The shadow of the parapet lies on the boards and must be painted before the rails.
    canvas.fill(box(0, floor, width, 30),
                Paint::down(floor, floor + 30, {black.fade(0.55), black.fade(0)}));
    for (const double y : {floor - 34.0, floor - 8.0})
        canvas.fill(box(0, y, width, 6),
                    Paint::down(y, y + 6, {red.mix(ember, 0.35), red.mix(night, 0.45)}));
    // The posts come after the rails and so stand in front of them. With a width of 508 there are
    // eight, from 20 to 454.
    for (double x = 20; x < width; x += 62) {
        canvas.fill(box(x - 4, floor - 40, 8, 42),
                    Paint::across(x - 4, x + 4,
                                  {red.mix(night, 0.4), red.mix(ember, 0.2), red.mix(night, 0.6)}));
        canvas.fill(box(x - 5, floor - 44, 10, 5, 2), gold.mix(bronze, 0.4));
    }
    for (const double x : {138.0, width - 138.0}) {
        canvas.stroke(line(x, 0, x, 30), 1.5, bronze);
        landscape::lantern(canvas, x, 52, 44, 1);
        interiors::pool(canvas, x, 66, 150, ember, 0.4);
    }
    // The light falls on a round dais.
    const double dais = height - 64;
    // The dais is three ovals: a slightly larger shadow, its side 6 lower than the top, and the
    // top itself. As side and top have the same size, an edge of 6 shows in front.
    canvas.fill(oval(middle, dais + 9, 132, 32), black.fade(0.55));
    canvas.fill(oval(middle, dais + 6, 126, 29), interiors::lacquer.mix(vermilion, 0.3));
    canvas.fill(oval(middle, dais, 126, 29), Paint::around(middle, dais, 126,
                                                           {paleGold.mix(ember, 0.3), bronze,
                                                            interiors::lacquer.mix(bronze, 0.4)}));
    ornaments::wire(canvas, oval(middle, dais, 126, 29), 2.4);
    canvas.stroke(oval(middle, dais, 98, 21), 1.4, paleGold.fade(0.6));
    // The beam widens from 46 on each side of the middle at the top to 126 at the dais, which is
    // the dais's own half width.
    const Path beam = [middle, dais](cairo_t* pen) {
        cairo_move_to(pen, middle - 46, 0);
        cairo_line_to(pen, middle + 46, 0);
        cairo_line_to(pen, middle + 126, dais);
        cairo_line_to(pen, middle - 126, dais);
        cairo_close_path(pen);
    };
    glow(canvas, beam, 16, paleGold.fade(0.13));
    landscape::petals(canvas, 9, 3, 6, 616);
    landscape::vignette(canvas, 0.6);
    frame(canvas);
}

/** Light that rises from the rim of the dais. It is white, because the game gives it a colour. */
void aura(Canvas& canvas) {
    // At 290 by 200 the centre is (145, 160). That of the stage is (254, 266), so the light fits
    // when it is laid at (109, 106) on the stage.
    const double middle = canvas.width() / 2.0, dais = canvas.height() - 40;
    constexpr double kAcross = 126, kDeep = 29;
    Canvas light = canvas.blank(), column = canvas.blank();
    light.cover(Paint::down(0, dais, {white.fade(0), white.fade(0.2), white.fade(0.75)}));
    // This column is just a mask. It is full at both sides and weak in the middle, so the light
    // looks like a hollow tube and leaves the figure visible.
    column.fill(
        both(box(middle - kAcross, 0, kAcross * 2, dais), oval(middle, dais, kAcross, kDeep)),
        Paint::across(middle - kAcross, middle + kAcross,
                      {white, white.fade(0.25), white.fade(0.1), white.fade(0.25), white}));
    light.keepInside(column);
    // The blur comes before the rings, which have to stay sharp.
    blur(light, 9);
    canvas.draw(light);
    glow(canvas, oval(middle, dais, kAcross, kDeep), 7, white.fade(0.5));
    canvas.stroke(oval(middle, dais, kAcross, kDeep), 4, white);
    // 126 * 0.78 and 29 * 0.72 give about 98 and 21, the inner ring of the stage.
    canvas.stroke(oval(middle, dais, kAcross * 0.78, kDeep * 0.72), 2, white.fade(0.8));
}

/** A round window with the moon in it, from which somebody looks. */
void alcove(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    const double middle = width / 2.0;
    canvas.cover(Paint::down(0, height, {dusk.mix(violet, 0.35), slate.mix(violet, 0.2), ink}));
    interiors::stars(canvas, 24, 120, 651);
    landscape::moon(canvas, middle, 96, 84);
    landscape::mist(canvas, height - 50, 40, palette::mist.fade(0.45), 652);
    landscape::petals(canvas, 8, 3, 6, 653);
    // The cords end at 22, where the lanterns hang; each lantern also throws a pool of light.
    for (const double x : {22.0, width - 22.0}) {
        canvas.stroke(line(x, 0, x, 22), 1.5, bronze);
        landscape::lantern(canvas, x, 38, 28, 1);
        interiors::pool(canvas, x, 48, 90, ember, 0.35);
    }
    landscape::vignette(canvas, 0.5);
    frame(canvas);
}

/** A lantern in a wreath, as faint as a watermark. */
void emblem(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2;
    // The emblem is painted at full strength and made faint as a whole at the end. Faint single
    // strokes would show darker where they cross.
    Canvas mark = canvas.blank();
    for (const double radius : {0.47, 0.43})
        mark.stroke(disc(middle, middle, width * radius), 2, gold);
    // Eight leaves, 45 degrees apart, at 0.36 of the width from the centre. The extra 90 degrees
    // lay each leaf along the circle instead of pointing outwards. The same middle serves for x
    // and y, so the picture must be square.
    for (int part = 0; part < 8; ++part)
        mark.stroke(
            moved(
                outline("M-30 0 C-20 -16 20 -16 30 0 C20 10 -20 10 -30 0 M-14 0 C-8 -6 8 -6 14 0"),
                middle + width * 0.36 * std::cos(part * std::numbers::pi / 4),
                middle + width * 0.36 * std::sin(part * std::numbers::pi / 4), width / 330,
                part * 45 + 90),
            2.4, gold);
    const double scale = width / 300;
    const auto at = [&](const char* shape) {
        // The shapes give the left half of the lantern, with x at most 0. They are mirrored at 0
        // before they are moved to the middle; the other order would put the axis in the wrong
        // place.
        return moved(mirrored(outline(shape), 0), middle, middle, scale);
    };
    mark.fill(at("M0 -46 L-26 -46 C-50 -24 -50 18 -26 36 L0 36 Z"), gold.fade(0.55));
    mark.stroke(at("M0 -46 L-26 -46 C-50 -24 -50 18 -26 36 L0 36 M0 -56 L-20 -56 L-20 -46 M0 46 "
                   "L-18 46 L-18 36 "
                   "M0 -68 L0 -56 M0 46 L0 74"),
                3, paleGold);
    mark.stroke(at("M-14 -44 C-26 -20 -26 14 -14 34"), 2, night.fade(0.7));
    canvas.draw(mark, 0.2);
}

} // namespace

static const Room stages([]() -> Pictures {
    return {
        {"common/stage", 508, 330, "background of a figure in a window", stage},
        {"common/aura", 290, 200, "light in the colour of what a figure wears", aura},
        {"place/alcove", 243, 236, "behind the portrait on a card", alcove},
        {"place/emblem", 300, 300, "watermark behind a list that may be empty", emblem},
    };
});
