/*
 * Draws the controls shown during a fight: the track along which heads move, the frames of those
 * heads, and the plates of the two sides. Each drawing function takes its measures from the size
 * of the canvas it is given, and paints from back to front, so glows come before the bodies that
 * cover them. The table at the end ties each function to a picture name and a size. The two head
 * frames share one function and differ in colour, and the two plates share another and differ in
 * the place at their left end.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

namespace {

/** The way of the heads: quiet water, and embers from the point at which they strike. */
void turns(Canvas& canvas) {
    // The strike point lies two thirds along the track between its edges. At a width of 808 that
    // is 14 + 780 * 2 / 3 = 534.
    constexpr double kEdge = 14, kTop = 7, kStrike = 2.0 / 3;
    const double width = canvas.width(), height = canvas.height() - 2 * kTop;
    const double strike = kEdge + (width - 2 * kEdge) * kStrike;
    const Path track = box(4, kTop, width - 8, height, height / 2);
    glow(canvas, moved(track, 0, 2), 3, black.fade(0.8));
    // The fills below are plain rectangles that overrun the rounded ends of the track, so they are
    // collected on a canvas of their own and cut to the track before they reach the picture.
    Canvas inside = canvas.blank();
    inside.fill(track, Paint::down(kTop, kTop + height, {night, ink, slate.mix(ink, 0.3)}));
    inside.fill(box(kEdge, kTop, strike - kEdge, height),
                Paint::across(kEdge, strike, {azure.fade(0), azure.fade(0.16), azure.fade(0.42)}));
    inside.fill(box(strike, kTop, width - strike, height),
                Paint::across(strike, width, {vermilion.mix(night, 0.35), vermilion, ember}));
    inside.fill(box(0, kTop, width, height / 2.4), white.fade(0.07));
    // Marks every 44 units, which stop 20 short of the strike point so that none runs into the
    // diamond. At a width of 808 they stand from 58 to 498.
    for (double x = kEdge + 44; x < strike - 20; x += 44)
        inside.fill(box(x, kTop + height - 8, 2, 8), mist.fade(0.4));
    Canvas shape = canvas.blank();
    shape.fill(track, black);
    inside.keepInside(shape);
    canvas.draw(inside);
    ornaments::wire(canvas, track, 2.5);

    const double middle = canvas.height() / 2.0, tall = middle - 1;
    // The inner function captures by value, because it is called after this one has returned.
    const auto diamond = [=](double x, double half) {
        return [=](cairo_t* pen) {
            cairo_move_to(pen, x, middle - tall);
            cairo_line_to(pen, x + half, middle);
            cairo_line_to(pen, x, middle + tall);
            cairo_line_to(pen, x - half, middle);
            cairo_close_path(pen);
        };
    };
    glow(canvas, diamond(strike, 9), 4, ember.fade(0.9));
    canvas.fill(diamond(strike, 9), ornaments::gilding(0, canvas.height()));
    canvas.fill(diamond(strike, 4), vermilion);
}

/** The frame of a head, with a point that shows its place on the way. */
Path headFrame(double width, double height) {
    // The base of the point lies at kPoint + 2, two units below the top edge of the box, so the
    // two parts overlap and no gap shows between them.
    constexpr double kPoint = 14;
    return both(box(2, kPoint, width - 4, height - kPoint - 2, 14), [=](cairo_t* pen) {
        cairo_move_to(pen, width / 2, 1);
        cairo_line_to(pen, width / 2 + 15, kPoint + 2);
        cairo_line_to(pen, width / 2 - 15, kPoint + 2);
        cairo_close_path(pen);
    });
}

void head(Canvas& canvas, const Colour& light, const Colour& dark) {
    const double width = canvas.width(), height = canvas.height();
    canvas.fill(headFrame(width, height), Paint::down(0, height, {light, dark}));
    // This line runs one unit inside the body's edge and is two wide, so its outer side meets that
    // edge. The point gets no such line.
    canvas.stroke(box(3, 15, width - 6, height - 18, 13), 2, white.fade(0.35));
}

/** A plaque with room for two lines, and a place for a picture at its left end. */
void sidePlate(Canvas& canvas, const Path& place) {
    const double width = canvas.width(), height = canvas.height();
    const Path plate = plaque(22, 6, width - 28, height - 12, 9);
    glow(canvas, moved(plate, 0, 2), 3, black.fade(0.8));
    canvas.fill(plate, Paint::across(22, width, {slate, ink, night.fade(0.9)}));
    ornaments::wire(canvas, plate, 2);
    // The place comes after the plate because it covers the plate's left end. Its light is centred
    // at half the height both ways, so a place passed in should be centred there too.
    glow(canvas, place, 4, ember.fade(0.55));
    canvas.fill(place, Paint::around(height / 2, height / 2, height / 2,
                                     {ember.mix(night, 0.35), vermilion.mix(night, 0.7), night}));
    ornaments::wire(canvas, place, 3);
}

void team(Canvas& canvas) {
    const double middle = canvas.height() / 2.0;
    sidePlate(canvas, disc(middle, middle, middle - 5));
    landscape::lantern(canvas, middle, middle - 9, 24, 0.5); // above a word
}

void leader(Canvas& canvas) {
    constexpr double kEdge = 6; // the head covers the rest of the place
    // At a height of 80 the square is 68 wide and its centre is at 40, 40, where the light of the
    // place is centred.
    const double size = canvas.height() - 2 * kEdge;
    sidePlate(canvas, box(kEdge, kEdge, size, size, 8));
}

} // namespace

static const Room fightControls([]() -> Pictures {
    return {
        {"fight/turns", 808, 44, "the way of the heads of fighters, in a fight", turns},
        {"fight/turn_own", 112, 126, "frame of an own head on that way, which lies above it",
         [](Canvas& canvas) { head(canvas, paleJade, jade); }},
        {"fight/turn_foe", 112, 126, "frame of an opponent's head, upside down",
         [](Canvas& canvas) { head(canvas, ember, vermilion); }},
        {"fight/team", 226, 80, "ground of the number of fighters of a side, in a fight", team},
        {"fight/leader", 226, 80, "ground of the leader's head, name and life, in a fight", leader},
    };
});
