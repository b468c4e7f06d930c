/*
 * Paints the parts of a health bar and two round buttons, and lists them with their sizes in a
 * static Room. Frame and bar are separate pictures that have to fit together, so their measures
 * depend on each other. Both buttons go through action, which lays out medal and name plate and
 * calls a painter for the symbol, so a further button needs just a colour and a symbol. Whatever
 * must not spill over its outline is painted on a blank canvas and cut there before it reaches the
 * picture.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

using namespace palette;

// The controls above the map of the world bosses.

namespace {

/** The life of a boss fills the middle of this frame, which ends in his horns. */
void lifeFrame(Canvas& canvas) {
    const double width = canvas.width(), middle = canvas.height() / 2.0;
    constexpr double kHorn = 58, kHalf = 19;
    const Path horn = outline("M62 -17 C40 -14 18 -18 9 -37 C-2 -12 20 18 62 17 Z");
    for (const double side : {1.0, -1.0}) {
        // Puts the horn at the left edge, or with a scale of -1 from the right edge as its mirror
        // image. Save and restore keep this transformation from reaching whatever is drawn with
        // the pen afterwards.
        const Path placed = [=](cairo_t* pen) {
            cairo_save(pen);
            cairo_translate(pen, side > 0 ? 0 : width, middle);
            cairo_scale(pen, side, 1);
            horn(pen);
            cairo_restore(pen);
        };
        glow(canvas, moved(placed, 0, 2), 4, black.fade(0.8));
        Canvas bone = canvas.blank();
        bone.fill(placed, Paint::across(side > 0 ? 0 : width, side > 0 ? 64 : width - 64,
                                        {paleGold, agedPaper, bronze.mix(agedPaper, 0.3)}));
        emboss(bone, 5, 1);
        canvas.draw(bone);
        for (const double ring : {22.0, 32.0, 42.0})
            canvas.stroke(line(side > 0 ? ring + 4 : width - ring - 4, middle - 15,
                               side > 0 ? ring - 4 : width - ring + 4, middle + ring / 5),
                          2, bronze.fade(0.5));
    }
    // With a picture of 600 by 76 the track starts at 50 and is 500 by 38, which leaves 10 at each
    // end and 5 above and below the bar of 480 by 28. It covers the inner 12 pixels of the horns,
    // so it has to come after them.
    const Path track = plaque(kHorn - 8, middle - kHalf, width - 2 * kHorn + 16, 2 * kHalf, 7);
    glow(canvas, moved(track, 0, 2), 4, black.fade(0.8));
    canvas.fill(track, Paint::down(middle - kHalf, middle + kHalf, {night, night, ink}));
    ornaments::wire(canvas, track, 3);
}

/** Embers under glass. */
void life(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    Canvas inside = canvas.blank();
    inside.cover(Paint::across(0, width, {vermilion.mix(night, 0.35), vermilion, ember}));
    inside.fill(box(0, height * 0.55, width, height * 0.45),
                Paint::down(height * 0.55, height, {night.fade(0), night.fade(0.5)}));
    inside.fill(box(2, 2, width - 4, height * 0.34, 4), white.fade(0.28));
    // Nine marks divide the bar into ten parts, at 48, 96 and so on up to 432. The 4 in the
    // condition keeps a tenth mark from the right edge at 480.
    for (double x = width / 10; x < width - 4; x += width / 10)
        inside.fill(box(x - 1, 0, 2, height), night.fade(0.45));
    // Just a stencil with round corners, so its colour never shows.
    Canvas shape = canvas.blank();
    shape.fill(box(0, 0, width, height, 5), black);
    inside.keepInside(shape);
    canvas.draw(inside);
}

/** A round button whose name hangs below it. */
void action(Canvas& canvas, const Colour& colour, const std::function<void(Canvas&)>& sign) {
    const double width = canvas.width(), middle = width / 2, radius = 46;
    const Path medal = disc(middle, 52, radius);
    glow(canvas, moved(medal, 0, 3), 5, black.fade(0.85));
    canvas.fill(medal, Paint::around(middle - 10, 36, radius * 1.5,
                                     {colour.mix(white, 0.25), colour, colour.mix(night, 0.75)}));
    // The symbol may be larger than the medal, as the light of the lantern is. It is cut to the
    // disc here, and the wire drawn afterwards covers the cut edge.
    Canvas inside = canvas.blank(), shape = canvas.blank();
    sign(inside);
    shape.fill(medal, black);
    inside.keepInside(shape);
    canvas.draw(inside);
    ornaments::wire(canvas, medal, 5);
    ornaments::wire(canvas, disc(middle, 52, radius - 7), 1.5);
    // The plate begins at 86 while the medal reaches down to 98, so the plate overlaps it and has
    // to be painted later.
    const Path plate = plaque(8, 86, width - 16, 34, 7);
    glow(canvas, moved(plate, 0, 2), 3, black.fade(0.8));
    canvas.fill(plate, Paint::down(86, 120, {colour.mix(night, 0.25), colour.mix(night, 0.6)}));
    ornaments::wire(canvas, plate, 2);
}

/** A war drum with its sticks. */
void drum(Canvas& canvas) {
    const double x = canvas.width() / 2.0;
    Canvas body = canvas.blank();
    body.fill(
        moved(outline("M-27 -10 C-33 4 -33 12 -25 26 L25 26 C33 12 33 4 27 -10 Z"), x, 50),
        Paint::across(x - 30, x + 30,
                      {vermilion.mix(night, 0.5), vermilion, ember, vermilion.mix(night, 0.4)}));
    body.fill(oval(x, 40, 28, 11), Paint::down(29, 51, {paper, agedPaper}));
    emboss(body, 3, 1);
    canvas.draw(body);
    for (int stud = -2; stud <= 2; ++stud)
        canvas.fill(disc(x + stud * 11, 57 - std::abs(stud) * 1.6, 2.4), paleGold);
    for (const double side : {-1.0, 1.0}) {
        const Path stick = line(x + side * 30, 16, x + side * 6, 37);
        canvas.stroke(moved(stick, 0, 2), 6, black.fade(0.4));
        canvas.stroke(stick, 5, Paint::down(16, 40, {paleGold, bronze}));
        canvas.fill(disc(x + side * 6, 37, 5), paleGold);
    }
}

/** A lantern that is lit again. */
void lantern(Canvas& canvas) {
    const double x = canvas.width() / 2.0;
    shine(canvas, x, 50, 40, paleGold, 0.8);
    // Without the qualifier the name would mean this function itself, which takes just a canvas.
    landscape::lantern(canvas, x, 50, 44, 1);
}

} // namespace

static const Room worldBoss([]() -> Pictures {
    return {
        {"boss/life_frame", 600, 76, "around the life of a world boss, whose bar is 480 wide",
         lifeFrame},
        {"boss/life", 480, 28, "the life of a world boss", life},
        {"boss/inspire", 112, 124, "button that inspires against a world boss",
         [](Canvas& canvas) { action(canvas, vermilion.mix(bronze, 0.4), drum); }},
        {"boss/revive", 112, 124, "button that ends the wait after a fight with a world boss",
         [](Canvas& canvas) { action(canvas, deepJade.mix(jade, 0.4), lantern); }},
    };
});
