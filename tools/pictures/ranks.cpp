#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace palette;

// The lanterns of the ranks of a leader of ghosts: the higher the rank, the more light.

namespace {

constexpr int kRanks = 10;
constexpr double kPole = 30; // its height in the picture

void rays(Canvas& canvas, double x, double y, double reach, int count) {
    for (int ray = 0; ray < count; ++ray) {
        const double turn = 2 * std::numbers::pi * ray / count;
        canvas.stroke(line(x + std::cos(turn) * reach * 0.5, y + std::sin(turn) * reach * 0.5,
                           x + std::cos(turn) * reach, y + std::sin(turn) * reach),
                      ray % 2 ? 1.4 : 3, paleGold.fade(0.5));
    }
}

/** A small curved roof whose ridge is at (x, y). */
void roof(Canvas& canvas, double x, double y, double width) {
    const Path tiles =
        moved(outline("M0 0 C20 8 34 14 50 12 L46 22 L-46 22 L-50 12 C-34 14 -20 8 0 0 Z"), x, y,
              width / 100);
    canvas.fill(tiles, Paint::down(y, y + width * 0.22, {jade, deepJade, night}));
    ornaments::wire(canvas, tiles, 1.8);
}

/** A lantern that hangs from the pole. */
void hung(Canvas& canvas, double x, double y, double size, double light) {
    canvas.stroke(line(x, kPole, x, y - size * 0.8), 1.6, gold.mix(bronze, 0.3));
    landscape::lantern(canvas, x, y, size, light);
}

/** The first rank: a lamp on a lotus, which wanders on the water. */
void wanderingLamp(Canvas& canvas) {
    const double x = canvas.width() / 2.0, y = 106;
    shine(canvas, x, y - 30, 62, ember, 0.45);
    for (const double ring : {1.0, 0.7, 0.42})
        canvas.stroke(oval(x, y + 8, 84 * ring, 17 * ring), 1.6, ember.mix(moon, 0.4).fade(0.5));
    canvas.fill(moved(outline("M0 -52 C18 -24 17 0 0 4 C-17 0 -18 -24 0 -52 Z"), x, y - 20),
                Paint::down(y - 72, y - 16, {ember, paleGold, white}));
    Canvas lotus = canvas.blank();
    ornaments::lotus(lotus, x, y + 10, 1.8);
    brushwork(lotus);
    canvas.draw(lotus);
}

/** The second rank: a lantern on a stick, as one carries it through the night. */
void carriedLantern(Canvas& canvas) {
    const double x = canvas.width() / 2.0, tip = x - 16;
    shine(canvas, tip, 84, 56, ember, 0.4);
    landscape::lantern(canvas, tip, 86, 42, 1);
    Canvas stick = canvas.blank();
    stick.stroke(moved(outline("M0 0 C6 -14 22 -8 30 8 L68 92"), tip, 48), 5,
                 bronze.mix(gold, 0.35));
    brushwork(stick);
    canvas.draw(stick);
}

/** From the third rank on, lanterns hang from a pole. */
void hungLanterns(Canvas& canvas, int rank) {
    const double x = canvas.width() / 2.0, size = 30 + rank * 4.6, y = 82;
    shine(canvas, x, y, 42 + rank * 5.5, rank < 8 ? ember : paleGold, 0.35 + rank * 0.05);
    if (rank > 5) rays(canvas, x, y, 58 + rank * 1.5, 12 + rank);
    const int pairs = std::min(rank / 2, 3);
    const double reach = 38 + pairs * 20;
    ornaments::wire(canvas, line(x - reach, kPole, x + reach, kPole), 3.4);
    for (int pair = pairs; pair > 0; --pair)
        for (const double side : {-1.0, 1.0})
            hung(canvas, x + side * (32 + pair * 20), 60 + pair % 2 * 10, 18, 0.8);
    hung(canvas, x, y, size, 1);
    if (rank > 2) roof(canvas, x, 20, 62 + rank * 4);
    if (rank > 6)
        for (const double side : {-1.0, 0.0, 1.0})
            ornaments::lotus(canvas, x + side * 26, 138 - std::abs(side) * 3, 0.6);
}

/** Softens the edges of the picture, where the light would end abruptly. */
void lanternPicture(Canvas& canvas, int rank) {
    if (rank == 0)
        wanderingLamp(canvas);
    else if (rank == 1)
        carriedLantern(canvas);
    else
        hungLanterns(canvas, rank);
    Canvas soft = canvas.blank();
    soft.fill(box(12, 12, canvas.width() - 24, canvas.height() - 24, 20), white);
    blur(soft, 7);
    canvas.keepInside(soft);
}

} // namespace

static const Room ranks([]() -> Pictures {
    Pictures pictures;
    for (int rank = 0; rank < kRanks; ++rank)
        pictures.push_back({"home/rank" + std::to_string(rank), 250, 156,
                            "lantern of a rank of the leader of buddies",
                            [rank](Canvas& canvas) { lanternPicture(canvas, rank); }});
    return pictures;
});
