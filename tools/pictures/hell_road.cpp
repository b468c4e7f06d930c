#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/unlit_lantern.h"

#include <iterator>

using namespace palette;

namespace {

/** The lamps of the eight hells on their points in the picture, which the layout repeats: from the
 *  viewer along both sides of the way to the master of the hell. */
constexpr struct {
    double x, y, size;
} kLamps[] = {{120, 226, 84}, {960, 226, 84}, {220, 140, 62}, {860, 140, 62},
              {294, 82, 46},  {786, 82, 46},  {348, 42, 34},  {732, 42, 34}};

/** The unlit lamps of the way, on posts. */
void road(Canvas& canvas) {
    for (auto lamp = std::rbegin(kLamps); lamp != std::rend(kLamps); ++lamp) { // the far ones first
        const auto& [x, y, size] = *lamp;
        const double foot = y + size * 1.5, arm = x < canvas.width() / 2.0 ? -1 : 1;
        const double post = x + arm * size * 0.62;
        glow(canvas, oval(post, foot, size * 0.5, size * 0.12), size / 9, black.fade(0.8));
        const Path wood = both(line(post, foot, post, y - size * 0.95),
                               line(post, y - size * 0.9, x, y - size * 0.82));
        canvas.stroke(wood, size / 9, bronze.mix(night, 0.45));
        canvas.stroke(moved(wood, -size / 40, -size / 40), size / 30, gold.fade(0.55));
        unlitLantern(canvas, x, y, size);
    }
}

/** Covers an unlit lamp; a third of its width. */
void lamp(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    shine(canvas, middle, middle, middle, ember, 0.6);
    landscape::lantern(canvas, middle, middle, middle * 2 / 3, 0.6);
}

/** The light of the fires below, which throws the shadow of the master onto the wall. */
void firelight(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    shine(canvas, middle, canvas.height() * 0.5, middle, ember.mix(vermilion, 0.5), 0.85);
}

} // namespace

static const Room hellRoad([]() -> Pictures {
    return {
        {"hell_road/road", 1080, 384, "the lamps along the way through eight hells", road},
        {"hell_road/lamp", 252, 252, "the lamp of a hell that has been won", shining(lamp)},
        {"hell_road/firelight", 256, 256, "light behind the master of a hell, much enlarged",
         firelight},
    };
});
