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

} // namespace

static const Room cards([]() -> Pictures {
    constexpr Colour plum = 0x2a1c3c;
    const Light treasure = {ember.mix(gold, 0.5), interiors::lacquer, 0.44, 16};
    const Light evening = {dusk.mix(mist, 0.2), slate, 0.36};
    const Light feast = {ember, vermilion.mix(interiors::lacquer, 0.6), 0.4, 20};
    const Light tunnel = {gold.mix(bronze, 0.45), interiors::timber.mix(night, 0.3), 0.3};
    const Light lantern = {ember.mix(violet, 0.3), plum, 0.46, 18};
    const auto with = [](const Light& light) {
        return [light](Canvas& canvas) { card(canvas, light); };
    };
    return {
        {"card/treasure", 244, 206, "card of ingots", with(treasure)},
        {"card/day", 205, 252, "card of a day's gifts", with(evening)},
        {"card/last_day", 418, 252, "card of the greatest gifts", with(feast)},
        {"card/miner", 233, 250, "card of a miner", with(tunnel)},
        {"card/lantern", 360, 330, "wall behind the lantern that gathers experience",
         with(lantern)},
    };
});
