#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>

using namespace palette;

// Cards on which something valuable lies in its own light.

namespace {

struct Light {
    Colour lamp, wall;
    double height; // of the lamp, as a share of the card
    int rays = 0;
};

void card(Canvas& canvas, const Light& light) {
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    const double y = height * light.height, reach = std::max(width, height) * 0.72;
    const Path body = plaque(5, 4, width - 10, height - 11, 10);
    glow(canvas, moved(body, 0, 3), 4, black.fade(0.8));
    Canvas niche = canvas.blank();
    niche.fill(body,
               Paint::around(middle, y, reach,
                             {light.lamp.mix(light.wall, 0.35), light.wall.mix(light.lamp, 0.2),
                              light.wall, light.wall.mix(night, 0.55)}));
    Canvas beams = canvas.blank();
    for (int ray = 0; ray < light.rays; ++ray)
        beams.fill(moved(outline("M0 0 L-0.08 -1 L0.08 -1 Z"), middle, y, reach,
                         (ray + 0.5) * 360 / light.rays),
                   Paint::around(middle, y, reach, {paleGold.fade(0.3), light.lamp.fade(0)}));
    beams.keepInside(niche);
    niche.draw(beams);
    grain(niche, 0.03, 641);
    canvas.draw(niche);
    canvas.fill(box(16, height - 46, width - 32, 34),
                Paint::down(height - 46, height - 12, {night.fade(0), night.fade(0.45)}));
    ornaments::wire(canvas, body, 2.6);
    canvas.stroke(plaque(11, 10, width - 22, height - 23, 9), 1, paleGold.fade(0.22));
}

/** A neighbour's kitchen at night: a lit window below the eaves. */
void kitchen(Canvas& canvas) {
    using namespace interiors;
    const double width = canvas.width(), height = canvas.height();
    const Path wall = box(12, 20, width - 24, height - 30, 5);
    glow(canvas, moved(wall, 0, 4), 4, black.fade(0.8));
    Canvas planks = canvas.blank(), inside = canvas.blank();
    boards(planks, planks.whole(), 30, true, timber.mix(slate, 0.3), 651);
    inside.fill(wall, white);
    planks.keepInside(inside);
    emboss(planks, 4, 0.8);
    canvas.draw(planks);
    const double left = 126, top = 58, wide = width - left - 26, tall = 72;
    pool(canvas, left + wide / 2, top + tall / 2, 150, ember, 0.5);
    canvas.fill(box(left, top, wide, tall, 4),
                Paint::around(left + 40, top + tall / 2, wide * 0.8,
                              {ember.mix(gold, 0.5).mix(timber, 0.25), ember.mix(timber, 0.55),
                               lacquer.mix(timber, 0.5)}));
    for (const double y : {top - 5, top + tall - 2}) {
        Canvas beam = canvas.blank();
        beam.fill(box(left - 8, y, wide + 16, 9, 3),
                  Paint::down(y, y + 9, {gold.mix(timber, 0.5), bronze, timber}));
        emboss(beam, 2, 0.9);
        canvas.draw(beam);
    }
    // The eaves: rows of straw
    const Path eaves = [width](cairo_t* pen) {
        cairo_move_to(pen, 26, 4);
        cairo_line_to(pen, width - 26, 4);
        cairo_line_to(pen, width - 3, 46);
        cairo_line_to(pen, 3, 46);
        cairo_close_path(pen);
    };
    constexpr Colour straw = 0x8a7448;
    glow(canvas, moved(eaves, 0, 6), 5, black.fade(0.8));
    Canvas roof = canvas.blank();
    roof.fill(eaves, Paint::down(4, 46, {straw.mix(slate, 0.55), straw.mix(night, 0.55)}));
    Canvas stalks = canvas.blank();
    for (double x = 0; x < width; x += 5)
        stalks.stroke(line(width / 2 + (x - width / 2) * 0.88, 4, x, 46), 1.6,
                      night.fade(int(x) % 2 ? 0.4 : 0.15));
    stalks.keepInside(roof);
    roof.draw(stalks);
    emboss(roof, 4, 0.8);
    canvas.draw(roof);
}

} // namespace

static const Room cards([]() -> Pictures {
    constexpr Colour plum = 0x2a1c3c;
    const Light treasure = {ember.mix(gold, 0.5), interiors::lacquer, 0.44, 16};
    const Light honour = {gold.mix(violet, 0.25), 0x2e1a40, 0.36, 22};
    const Light evening = {dusk.mix(mist, 0.2), slate, 0.36};
    const Light feast = {ember, vermilion.mix(interiors::lacquer, 0.6), 0.4, 20};
    const Light tunnel = {gold.mix(bronze, 0.45), interiors::timber.mix(night, 0.3), 0.3};
    const Light field = {jade.mix(dusk, 0.5), deepJade.mix(ink, 0.5), 0.45};
    const Light souls = {jade.mix(white, 0.25), deepJade.mix(night, 0.45), 0.26, 14};
    const Light offering = {ember.mix(gold, 0.35), interiors::lacquer, 0.4, 18};
    const Light fortune = {gold.mix(ember, 0.3), interiors::timber.mix(night, 0.2), 0.36, 20};
    const Light ceremony = {violet.mix(mist, 0.25), plum.mix(ink, 0.4), 0.36, 16};
    const Light lantern = {ember.mix(violet, 0.3), plum, 0.46, 18};
    const auto with = [](const Light& light) {
        return [light](Canvas& canvas) { card(canvas, light); };
    };
    return {
        {"card/treasure", 244, 206, "card of ingots", with(treasure)},
        {"card/honour", 340, 440, "card of the gift for a VIP level", with(honour)},
        {"card/day", 205, 252, "card of a day's gifts", with(evening)},
        {"card/last_day", 418, 252, "card of the greatest gifts", with(feast)},
        {"card/seed", 245, 206, "card of a seed", with(field)},
        {"card/miner", 233, 250, "card of a miner", with(tunnel)},
        {"card/rival", 184, 438, "card of an opponent whose souls can be robbed", with(souls)},
        {"card/offering", 292, 400, "card of the gifts to the guild", with(offering)},
        {"card/wheel", 292, 400, "card of the guild's lottery", with(fortune)},
        {"card/circle", 292, 400, "card of the guild's ceremony", with(ceremony)},
        {"card/kitchen", 340, 196, "kitchen of a neighbour", kitchen},
        {"card/lantern", 360, 330, "wall behind the lantern that gathers experience",
         with(lantern)},
    };
});
