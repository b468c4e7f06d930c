#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/ornaments.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace palette;

// The lanterns of the ranks of a leader of ghosts: the higher the rank, the more light.

namespace {

constexpr int kRanks = 10;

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

void lanternOfRank(Canvas& canvas, int rank) {
    const double x = canvas.width() / 2.0, size = 30 + rank * 4.6, y = 80;
    shine(canvas, x, y, 42 + rank * 5.5, rank < 8 ? ember : paleGold, 0.35 + rank * 0.05);
    if (rank > 5) rays(canvas, x, y, 58 + rank * 1.5, 12 + rank);
    const int pairs = std::min(rank / 2, 3);
    if (pairs > 0) {
        const double reach = 30 + pairs * 20;
        ornaments::wire(canvas, line(x - reach - 8, 30, x + reach + 8, 30), 3.4);
        for (int pair = pairs; pair > 0; --pair)
            for (const double side : {-1.0, 1.0})
                landscape::lantern(canvas, x + side * (32 + pair * 20), 60 + pair % 2 * 10, 18,
                                   0.8);
    }
    landscape::lantern(canvas, x, y, size, 1);
    if (rank > 2) roof(canvas, x, 20, 62 + rank * 4);
    if (rank > 6)
        for (const double side : {-1.0, 0.0, 1.0})
            ornaments::lotus(canvas, x + side * 26, 138 - std::abs(side) * 3, 0.6);
}

/** Softens the edges of the picture, where the light would end abruptly. */
void lanternPicture(Canvas& canvas, int rank) {
    lanternOfRank(canvas, rank);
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
