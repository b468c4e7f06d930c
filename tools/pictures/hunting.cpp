#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/paths.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/symbols.h"

using namespace palette;
using namespace landscape;

// The hills at night with the four ways to hunt, from a small trap to a fox that comes by itself.

namespace {

using enum Stuff;

const Symbol kTraps[] = {
    {"jaws",
     {{wood, "M8 66 C8 50 88 50 88 66 C88 84 8 84 8 66 Z"},
      {ink, "M18 66 C18 56 78 56 78 66 C78 77 18 77 18 66 Z"},
      {bone, "M24 44 L30 56 L34 38 Z M36 34 L42 50 L46 32 Z", 0, true},
      {leaf, "M11 64 C14 18 82 18 85 64", 7},
      {red, "M40 52 C36 42 50 36 58 44 C64 52 56 62 48 60 C44 59 42 56 40 52 Z"},
      {bone, "M42 58 L32 66", 5},
      {leaf, "M11 66 C20 92 76 92 85 66", 7},
      {bone, "M26 76 L31 64 L36 80 Z M39 81 L44 68 L48 82 Z", 0, true},
      {gold, "M5 58 L17 58 L17 73 L5 73 Z", 0, true}},
     0,
     paleJade},
    {"net",
     {{wood, "M48 0 L48 22", 5},
      {bone, "M33 40 C20 18 28 6 34 12 C40 18 42 30 42 40 Z", 0, true},
      {bone, "M48 34 C70 34 76 50 72 62 C68 80 28 80 24 62 C20 50 26 34 48 34 Z"},
      {ink, "M36 52 L36 56", 5, true},
      {red, "M45 61 L51 61 L48 65 Z"},
      {gold, "M48 18 C18 28 6 60 24 84 C34 94 62 94 72 84 C90 60 78 28 48 18 Z", 3.2},
      {gold,
       "M40 22 C48 50 66 74 76 78 M30 32 C36 60 52 84 62 90 M18 48 C20 66 30 82 42 91 M56 22 C48 "
       "50 "
       "30 74 20 78 M66 32 C60 60 44 84 34 90 M78 48 C76 66 66 82 54 91",
       1.6},
      {red, "M39 18 L57 18 L54 26 L42 26 Z"}}},
    {"cage",
     {{ink, "M12 28 L84 28 L84 84 L12 84 Z"},
      {wood, "M26 84 C22 62 32 54 48 54 C64 54 74 62 70 84 Z"},
      {wood, "M30 62 L26 50 L40 56 Z", 0, true},
      {light, "M38 65 L38 68", 5, true},
      {red, "M42 74 L54 74 L48 80 Z"},
      {steel, "M13 28 L13 84 M27 28 L27 84", 4.2, true},
      {steel, "M48 28 L48 84", 4.2},
      {steel, "M6 82 L90 82 L90 92 L6 92 Z M16 16 L80 16 L90 30 L6 30 Z"},
      {steel, "M38 14 C38 2 58 2 58 14", 4}}},
    {"fox",
     {{main, "M58 88 C92 94 98 52 78 36 C82 54 74 64 56 70 Z"},
      {bone, "M84 58 C88 48 84 40 78 36 C82 50 77 58 70 63 C76 66 82 64 84 58 Z"},
      {main, "M30 91 C22 70 32 50 48 50 C64 50 74 70 66 91 Z"},
      {bone, "M48 56 C38 60 38 78 48 88 C58 78 58 60 48 56 Z"},
      {ink, "M34 91 L34 84 L42 84 L44 91 Z", 0, true},
      {main,
       "M18 6 L36 19 Q48 15 60 19 L78 6 C82 24 80 36 70 45 Q58 56 48 59 Q38 56 26 45 C16 36 14 "
       "24 18 6 Z"},
      {ink, "M22 12 L32 20 L23 26 Z", 0, true},
      {bone, "M19 34 C30 34 40 44 48 59 C36 56 24 46 19 34 Z", 0, true},
      {ink, "M29 34 Q35 28 41 35", 2.6, true},
      {ink, "M44 53 Q48 50 52 53 L48 58 Z"},
      {red, "M33 57 Q48 68 63 57 L64 63 Q48 75 32 63 Z"},
      {gold, "M48 67 C54 67 55 76 48 77 C41 76 42 67 48 67 Z"}},
     0,
     ember},
};

/** A bush with the eyes of somebody who is curious. */
void bush(Canvas& canvas, double x, double y, double size, const Colour& leaves) {
    for (const double part : {-0.6, 0.6, 0.0})
        canvas.fill(disc(x + part * size, y + std::abs(part) * 12, size * 0.55),
                    Paint::down(y - size * 0.6, y + size * 0.5, {leaves.mix(night, 0.25), night}));
    for (const double eye : {-8.0, 8.0}) {
        interiors::pool(canvas, x + eye, y - 4, 10, ember, 0.6);
        canvas.fill(oval(x + eye, y - 4, 4, 3), paleGold);
        canvas.fill(oval(x + eye, y - 4, 1.2, 2.8), night);
    }
}

/** The clearing where the trap lies; better traps have a brighter light. */
void clearing(Canvas& canvas, int choice) {
    constexpr Colour kLights[] = {paleGold, paleJade, 0x8fb8ff, 0xd08aff};
    constexpr Colour leaves = 0x3f6a44;
    const Colour light = kLights[choice];
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    const int ground = 150;
    const auto seed = uint32_t(430 + choice * 10);
    const double moonX = choice % 2 ? 52 : width - 54;
    sky(canvas, night, slate.mix(light, 0.28), ground, seed);
    interiors::stars(canvas, 30, 100, seed + 1);
    landscape::moon(canvas, moonX, 84, 20);
    mountains(canvas,
              {ground + 8.0, 74, 80, palette::ink, slate.mix(light, 0.3), moonX, seed + 2, 0.5});
    landscape::mist(canvas, ground, 22, palette::mist.mix(light, 0.5).fade(0.5), seed + 3);
    grass(canvas, ground, leaves.mix(light, 0.12), seed + 4);
    pine(canvas, choice % 2 ? width + 8 : -8, 74, choice % 2 ? -120 : 120, night, seed + 5);
    bush(canvas, choice % 2 ? width - 34 : 34, ground + 14, 40, leaves);
    interiors::pool(canvas, middle, 216, 150, light, 0.5);
    canvas.fill(oval(middle, 242, 88, 15), night.fade(0.5));
    Canvas trap(172, 172);
    paintSymbol(trap, kTraps[choice], *kTraps[choice].colour);
    canvas.draw(trap, 1, middle - 86, 80);
    fireflies(canvas, 12, 90, 270, seed + 6);
    canvas.fill(box(0, 236, width, height - 236),
                Paint::down(236, height,
                            {night.fade(0), night.fade(0.75), night.fade(0.88), night.fade(0.9)}));
    canvas.fill(box(0, 0, width, 64), Paint::down(0, 64, {night.fade(0.7), night.fade(0)}));
    ornaments::frame(canvas);
}

} // namespace

static const Room hunting([]() -> Pictures {
    Pictures pictures;
    for (int choice = 0; choice < int(std::size(kTraps)); ++choice)
        pictures.push_back({"home/trap" + std::to_string(1 + choice), 245, 400,
                            "card of a trap: jaws, net, cage, or a fox that comes by itself",
                            [choice](Canvas& canvas) { clearing(canvas, choice); }});
    return pictures;
});
