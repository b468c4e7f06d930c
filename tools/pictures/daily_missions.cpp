#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/hall.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/unlit_lantern.h"

#include <tuple>

using namespace palette;
using namespace interiors;
using namespace landscape;

// The daily missions: a street at dusk, and a lantern for each group.

namespace {

constexpr double kMiddle = kWidest / 2.0;

/** A house of the street; (x, foot) is the middle of its foot. */
void house(Canvas& canvas, double x, double foot, double scale, int storeys) {
    Canvas hall = canvas.blank(), air = canvas.blank();
    cairo_translate(hall.pen(), x, foot);
    cairo_scale(hall.pen(), scale, scale);
    paintHall(hall, 150, 96, storeys);
    brushwork(hall, 0.5);
    air.cover(violet.mix(night, 0.5).fade(0.45 - 0.2 * scale)); // thicker before far houses
    air.keepInside(hall);
    hall.draw(air);
    canvas.draw(hall);
}

/** The street of lanterns at dusk, when the day's errands are done. */
void festival(Canvas& canvas) {
    const double street = 700;
    canvas.cover(ink);
    sky(canvas, violet.mix(night, 0.55), ember.mix(vermilion, 0.35).mix(violet, 0.25), street,
        1061);
    interiors::stars(canvas, 120, 340, 1062);
    mountains(canvas, {street, 260, 200, ink, violet.mix(ember, 0.45).mix(night, 0.15), kMiddle,
                       1063, 0.6});
    landscape::mist(canvas, street - 60, 80, ember.mix(violet, 0.4).fade(0.45), 1064);
    house(canvas, kMiddle, street + 60, 0.7, 3);
    for (const auto& [away, scale, storeys] :
         {std::tuple(470.0, 0.62, 1), {600.0, 0.8, 2}, {790.0, 1.1, 2}})
        for (const double side : {-1.0, 1.0})
            house(canvas, kMiddle + side * away, street + 60, scale, storeys);
    paving(canvas, int(street) + 60, 960, ash.mix(ember, 0.25), 1065);
    pool(canvas, kMiddle, 800, 800, ember, 0.4);
    for (int cord = 0; cord < 2; ++cord)
        for (int i = 0; i < 15; ++i) {
            const double along = (i + 0.5 * cord + 0.25) / 15, x = kWidest * along;
            lantern(canvas, x, 150 + cord * 52 + 150 * along * (1 - along), 34 - cord * 9);
        }
    vignette(canvas, 0.6);
    grain(canvas, 0.02);
}

/** A tall lantern for a group of daily missions; the lit one fills the dark one from below. */
void dayLantern(Canvas& canvas, bool lit) {
    cairo_save(canvas.pen());
    cairo_scale(canvas.pen(), 1, 1.32);
    lantern(canvas, canvas.width() / 2.0, 58, 88, 0);
    cairo_restore(canvas.pen());
    if (lit) return;
    extinguish(canvas);
    emboss(canvas, 4, 0.9); // or it would look flat before the bright street
}

} // namespace

static const Room dailyMissions([]() -> Pictures {
    return {
        {"place/festival", kWidest, 960, "behind the daily missions", festival},
        {"daily/lantern", 108, 170, "progress of a group of daily missions",
         [](Canvas& canvas) { dayLantern(canvas, true); }},
        {"daily/lantern_dark", 108, 170, "the same before it is lit",
         [](Canvas& canvas) { dayLantern(canvas, false); }},
    };
});
