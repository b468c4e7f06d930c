/*
 * Paints cards as niches lit by a lamp, and two special pictures: a kitchen front and a ribbon for
 * a corner. Most entries of the list share one painter and differ in size and in a `Light`, which
 * sets colours, the lamp's height and the number of rays. Parts that must not leave a shape are
 * painted on their own canvas, cut with `keepInside` and then drawn onto the picture. Shadows come
 * first and the gilded wires near the end.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/painting/roofs.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>

using namespace palette;

// Cards on which something valuable lies in its own light.

namespace {

// `lamp` is the colour at the source and `wall` the one it fades into; with no rays the card has a
// plain glow.
struct Light {
    Colour lamp, wall;
    double height; // of the lamp, as a share of the card
    int rays = 0;
};

void card(Canvas& canvas, const Light& light) {
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    // Taken from the longer side so that the light suits tall and wide cards: a card of 244 by 206
    // has its lamp at 0.44 * 206 = 91 and a reach of 176.
    const double y = height * light.height, reach = std::max(width, height) * 0.72;
    const Path body = plaque(5, 4, width - 10, height - 11, 10);
    glow(canvas, moved(body, 0, 3), 4, black.fade(0.8));
    Canvas niche = canvas.blank();
    niche.fill(body,
               Paint::around(middle, y, reach,
                             {light.lamp.mix(light.wall, 0.35), light.wall.mix(light.lamp, 0.2),
                              light.wall, light.wall.mix(night, 0.55)}));
    Canvas beams = canvas.blank();
    // With 0 rays the loop doesn't run, so there is no division by zero. For 16 rays the wedges
    // are 22.5 degrees apart and begin at 11.25, so none points straight up.
    for (int ray = 0; ray < light.rays; ++ray)
        beams.fill(moved(outline("M0 0 L-0.08 -1 L0.08 -1 Z"), middle, y, reach,
                         (ray + 0.5) * 360 / light.rays),
                   Paint::around(middle, y, reach, {paleGold.fade(0.3), light.lamp.fade(0)}));
    // Rays can reach past the border of the card, so they are cut before they join it.
    beams.keepInside(niche);
    niche.draw(beams);
    // Applied to the niche before the frame is drawn, which leaves the wire and the inner line
    // free of grain.
    grain(niche, 0.03, 641);
    canvas.draw(niche);
    canvas.fill(box(16, height - 46, width - 32, 34),
                Paint::down(height - 46, height - 12, {night.fade(0), night.fade(0.45)}));
    ornaments::wire(canvas, body, 2.6);
    canvas.stroke(plaque(11, 10, width - 22, height - 23, 9), 1, paleGold.fade(0.22));
}

/** Jars and bowls on a shelf, against the light. */
void crockery(Canvas& canvas, double left, double right, double foot) {
    // The shapes stand on y = 0 around x = 0 and rise into negative y, so moving them to (x,
    // `foot`) sets them on the shelf.
    constexpr const char* kShapes[] = {
        "M-9 0 C-16 -10 -12 -22 -6 -24 L-6 -28 L6 -28 L6 -24 C12 -22 16 -10 9 0 Z",
        "M-14 -11 L14 -11 C13 -3 8 0 4 0 L-4 0 C-8 0 -13 -3 -14 -11 Z",
        "M-7 0 L-8 -30 L-4 -36 L4 -36 L8 -30 L7 0 Z",
    };
    int number = 0;
    // The three shapes take turns every 33 px. In the kitchen x runs from 260 to below 316, which
    // gives one jar and one bowl.
    for (double x = left; x < right; x += 33)
        canvas.fill(moved(outline(kShapes[number++ % 3]), x, foot),
                    interiors::timber.mix(night, 0.3).fade(0.55));
}

/** A neighbour's kitchen at night: a lit window below tiled eaves. */
void kitchen(Canvas& canvas) {
    using namespace interiors;
    const double width = canvas.width(), height = canvas.height();
    const Path wall = box(14, 24, width - 28, height - 32, 5);
    glow(canvas, moved(wall, 0, 4), 4, black.fade(0.8));
    Canvas planks = canvas.blank(), inside = canvas.blank();
    // The boards cover the whole canvas and are then cut to the wall; embossing comes after the
    // cut so that it works on the final shape.
    boards(planks, planks.whole(), 30, true, timber.mix(bronze, 0.35), 651);
    // A mask, used for the planks here and again for the light of the window.
    inside.fill(wall, white);
    planks.keepInside(inside);
    emboss(planks, 4, 0.8);
    canvas.draw(planks);
    const double left = 128, top = 56, wide = width - left - 28, tall = 84;
    Canvas shine = canvas.blank();
    // Light that falls from the window on the planks around it. Its radius of 190 goes beyond the
    // wall, hence the mask.
    pool(shine, left + wide / 2, top + tall / 2, 190, ember, 0.65);
    shine.keepInside(inside);
    canvas.draw(shine);
    canvas.fill(box(left, top, wide, tall, 4),
                Paint::around(left + wide * 0.4, top + tall * 0.7, wide * 0.8,
                              {paleGold.mix(ember, 0.25), ember.mix(gold, 0.4),
                               ember.mix(timber, 0.4), lacquer.mix(ember, 0.25)}));
    crockery(canvas, left + 132, left + wide - 8, top + tall - 2);
    // The beams come after the window and the crockery and overlap the upper and lower edges of
    // the opening, so they hide where both end.
    for (const double y : {top - 6, top + tall - 3}) {
        Canvas beam = canvas.blank();
        beam.fill(box(left - 8, y, wide + 16, 10, 3),
                  Paint::down(y, y + 10, {gold.mix(timber, 0.4), bronze, timber}));
        emboss(beam, 2, 0.9);
        canvas.draw(beam);
    }
    // The shadow of the eaves has to be on the wall before the roof covers its upper part.
    canvas.fill(box(16, 40, width - 32, 22), Paint::down(40, 62, {black.fade(0.7), black.fade(0)}));
    Canvas roof = canvas.blank();
    // The roof is built around x = 0, so its canvas is shifted to the middle; the half width is
    // then 176 - 17 = 159 on a card of 352.
    cairo_translate(roof.pen(), width / 2, 0);
    architecture::roof(
        roof, 45, width / 2 - 17, 26,
        {slate.mix(dusk, 0.35), bronze.mix(gold, 0.4), Lattice::steps, false, false});
    // The shift is meant for the roof alone and is taken back before the canvas is used further.
    cairo_identity_matrix(roof.pen());
    emboss(roof, 2, 0.6);
    canvas.draw(roof);
    // The board for the neighbour's name
    const Path board = box(34, 9, width - 68, 34, 5);
    interiors::solid(
        canvas, board,
        Paint::down(9, 43, {lacquer.mix(bronze, 0.4), lacquer, lacquer.mix(night, 0.4)}), 3);
    canvas.stroke(board, 1.6, gold.fade(0.8));
    landscape::lantern(canvas, width - 42, 76, 20, 0.6);
}

/** A ribbon around the upper right corner of a card. */
void doubled(Canvas& canvas) {
    const double side = canvas.width();
    // A band at 45 degrees: with a side of 100 its edges run from (14, 4) to (96, 86) and from
    // (50, 4) to (96, 50). The 50 and 86 are fixed, so another side would change the slant.
    const Path ribbon = outline("M14 4 L50 4 L" + std::to_string(side - 4) + " 50 L" +
                                std::to_string(side - 4) + " 86 Z");
    glow(canvas, moved(ribbon, -1, 3), 3, black.fade(0.7));
    Canvas silk = canvas.blank();
    silk.fill(ribbon, Paint::across(14, side - 4,
                                    {vermilion.mix(ember, 0.35), vermilion,
                                     vermilion.mix(interiors::lacquer, 0.5)}));
    emboss(silk, 3, 0.7);
    canvas.draw(silk);
    ornaments::wire(canvas, both(line(16, 6, side - 6, side - 14), line(48, 6, side - 6, 48)), 2);
    // Set around the origin first and then moved, so that the turn of 45 degrees goes around the
    // middle of the words.
    const Path words = moved(lettering("首充×2", 0, 0, 19), side / 2 + 11, side / 2 - 9, 1, 45);
    // The dark outline goes under the gold, which covers its inner half and keeps the letters'
    // full weight.
    canvas.stroke(words, 3, night.fade(0.6));
    canvas.fill(words, paleGold);
}

} // namespace

static const Room cards([]() -> Pictures {
    constexpr Colour plum = 0x2a1c3c;
    const Light treasure = {ember.mix(gold, 0.5), interiors::lacquer, 0.44, 16};
    const Light honour = {gold.mix(violet, 0.25), 0x2e1a40, 0.36, 22};
    // No number of rays is given here, so the default of 0 applies; `field` does the same.
    const Light evening = {dusk.mix(mist, 0.2), slate, 0.36};
    const Light feast = {ember, vermilion.mix(interiors::lacquer, 0.6), 0.4, 20};
    const Light tunnel = {gold.mix(ember, 0.3), interiors::timber.mix(bronze, 0.25), 0.3, 14};
    const Light field = {jade.mix(dusk, 0.5), deepJade.mix(ink, 0.5), 0.45};
    const Light souls = {jade.mix(white, 0.25), deepJade.mix(night, 0.45), 0.26, 14};
    const Light offering = {ember.mix(gold, 0.35), interiors::lacquer, 0.4, 18};
    const Light fortune = {gold.mix(ember, 0.3), interiors::timber.mix(night, 0.2), 0.36, 20};
    const Light ceremony = {violet.mix(mist, 0.25), plum.mix(ink, 0.4), 0.36, 16};
    const Light lantern = {ember.mix(violet, 0.3), plum, 0.46, 18};
    // Copies the light into the painter, because the lights above are local and end with this
    // function, while the pictures are returned from it.
    const auto with = [](const Light& light) {
        return [light](Canvas& canvas) { card(canvas, light); };
    };
    return {
        {"card/treasure", 244, 206, "card of ingots", with(treasure)},
        {"card/doubled", 100, 100, "mark of a first recharge, which is doubled", doubled},
        {"card/honour", 436, 440, "card of the gift for a VIP level", with(honour)},
        {"card/day", 205, 252, "card of a day's gifts", with(evening)},
        {"card/last_day", 418, 252, "card of the greatest gifts", with(feast)},
        {"card/seed", 245, 206, "card of a seed", with(field)},
        {"card/miner", 256, 320, "card of a miner", with(tunnel)},
        {"card/rival", 250, 392, "card of an opponent whose souls can be robbed", with(souls)},
        {"card/offering", 292, 400, "card of the gifts to the guild", with(offering)},
        {"card/wheel", 292, 400, "card of the guild's lottery", with(fortune)},
        {"card/circle", 292, 400, "card of the guild's ceremony", with(ceremony)},
        {"card/kitchen", 352, 206, "kitchen of a neighbour", kitchen},
        {"card/lantern", 540, 448, "wall behind the lantern that gathers experience",
         with(lantern)},
    };
});
