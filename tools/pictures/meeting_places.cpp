#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"

using namespace palette;
using namespace landscape;

namespace {

constexpr Colour lacquer = 0x4a1b14;

void post(Canvas& canvas, double x, double top, double foot, double width) {
    canvas.fill(box(x - width / 2, top, width, foot - top),
                Paint::across(x - width / 2, x + width / 2,
                              {night, lacquer, lacquer.mix(ember, 0.3), lacquer, night}));
    canvas.fill(box(x - width / 2 - 3, top - 6, width + 6, 9, 3),
                Paint::across(x - width / 2, x + width / 2, {bronze, paleGold, bronze}));
}

/** A tea terrace above the lake, for the dialog of friends. */
void terrace(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), shore = 470;
    sky(canvas, night, slate.mix(violet, 0.2), shore, 271);
    landscape::moon(canvas, 1010, 230, 54);
    mountains(canvas, {shore, 210, 200, ink, slate.mix(violet, 0.25), 1010, 273, 0.5});
    landscape::mist(canvas, shore - 40, 60, dusk.mix(violet, 0.2).fade(0.6), 274);
    pagoda(canvas, 330, shore - 4, 150, 4, ink, 0.9);
    for (const double x : {120.0, 190.0, 470.0, 720.0, 1150.0, 1210.0})
        pagoda(canvas, x, shore - 2, 40, 1, ink, 0.9);
    water(canvas, shore, ink, 275);
    shimmer(canvas, 1010, shore, 120, 276);
    floatingLanterns(canvas, 26, shore, 277);
    boat(canvas, 190, 600, 190);
    // The eaves, and the lanterns that hang there
    canvas.fill(box(0, 0, width, 152), Paint::down(0, 152, {night, lacquer.mix(night, 0.6)}));
    canvas.fill(box(0, 146, width, 8), Paint::across(0, width, {bronze, gold, bronze}));
    for (int rafter = 0; rafter < 27; ++rafter)
        canvas.fill(
            disc(rafter * 50 - 10, 158, 11),
            Paint::around(rafter * 50 - 13, 155, 12, {bronze.mix(gold, 0.3), lacquer, night}));
    // The railing stands before the water.
    const double rail = 742;
    canvas.fill(box(0, rail + 106, width, height - rail - 106),
                Paint::down(rail + 106, height, {lacquer.mix(night, 0.45), night}));
    for (int bar = 0; bar < 33; ++bar)
        canvas.fill(box(bar * 40 + 18, rail + 14, 5, 94), lacquer.mix(night, 0.35));
    for (const double y : {rail, rail + 44, rail + 96})
        canvas.fill(box(0, y, width, 13),
                    Paint::down(y, y + 13, {lacquer.mix(ember, 0.35), lacquer, night}));
    for (int number = 0; number < 6; ++number)
        post(canvas, 20 + number * 248, rail - 26, height, 26);
    for (const double x : {70.0, width - 70}) {
        canvas.stroke(line(x, 150, x, 196), 2, bronze);
        lantern(canvas, x, 236, 68, 0.9);
    }
    fireflies(canvas, 26, 480, 900, 278);
    petals(canvas, 16, 10, 20, 279);
    vignette(canvas, 0.75);
    grain(canvas, 0.02);
}

} // namespace

static const Room meetingPlaces([]() -> Pictures {
    return {{"place/terrace", 1280, 960, "background of friends and chat", terrace}};
});
