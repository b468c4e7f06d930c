/*
 * Paints the pictures of the treasury: a vault, its round door, a bank, a bowl and a poster. The
 * piles of gold come from one chain: floorHeap adds a shadow and stray coins to heap, which sets
 * down single coins and ingots. Pictures are built from back to front, so the order of the calls
 * decides what hides what. The list at the end ties each painter to a name and to the size its
 * numbers are made for.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"

#include <cmath>

using namespace palette;
using namespace interiors;

// The bank where ingots are bought, and the vault with its treasure bowl.

namespace {

// A darker copy of the face, a fifth of `size` lower, is painted first and shows below it as the
// thickness of the metal: 2.6 units for a coin of 13. `shade` starts at 0 for full light and
// darkens both.
void coin(Canvas& canvas, double x, double y, double size, double degrees, double shade) {
    const Path face = moved(oval(0, 0, 1, 0.62), x, y, size, degrees);
    canvas.fill(moved(face, 0, size * 0.2), bronze.mix(night, 0.3 + shade * 0.6));
    canvas.fill(face, Paint::across(x - size, x + size,
                                    {ornaments::coinLight.mix(ember, shade).mix(lacquer, shade),
                                     ornaments::coinGold.mix(lacquer, shade)}));
    canvas.stroke(face, 1, bronze.fade(0.8));
    canvas.stroke(moved(oval(0, 0, 0.66, 0.4), x, y, size, degrees), 1, bronze.fade(0.45));
}

/** Coins and ingots, piled up on the line `foot`. The lower ones lie in front, and in the shade. */
void heap(Canvas& canvas, double x, double foot, double reach, double height, uint32_t seed) {
    Chance chance(seed);
    // Rows are 6 units apart whatever the height: 90 gives steps of 1/15, so about 15 rows.
    // `height` must be above 0, or the level would not sink to the end.
    for (double level = 1; level > 0; level -= 6 / height) {
        // At the top, half a row is 0.04 to the power of 0.7, about a tenth of `reach`, so the
        // peak is blunt; near the foot it is slightly more than `reach`.
        const double half = reach * std::pow(1.04 - level, 0.7);
        for (double along = -half; along < half; along += chance.between(10, 24)) {
            const double y = foot - level * height + chance.between(-4, 4);
            const double degrees = chance.between(-28, 28);
            // About one piece in six is an ingot. It draws no number for its shade, so the kind of
            // one piece shifts the numbers of those after it. One draw more or less rearranges the
            // rest of the heap.
            if (chance.between(0, 1) < 0.16)
                ornaments::ingot(canvas, x + along, y - 6, 0.8, degrees);
            else
                coin(canvas, x + along, y, 13, degrees, (1 - level) * chance.between(0.1, 0.7));
        }
    }
}

/** A heap on the floor, with its shadow and the coins that rolled away from it. */
void floorHeap(Canvas& canvas, double x, double foot, double reach, double height, uint32_t seed) {
    glow(canvas, oval(x, foot + 6, reach * 1.08, 20), 12, black.fade(0.9));
    // The lost coins have a sequence of their own, so changing their number leaves the pile as it
    // is.
    Chance chance(seed + 50);
    for (int lost = 0; lost < 9; ++lost) {
        const double away = chance.between(-1.2, 1.2) * reach, down = chance.between(14, 40);
        glow(canvas, oval(x + away, foot + down + 5, 13, 5), 3, black.fade(0.8));
        coin(canvas, x + away, foot + down, 12, chance.between(-20, 20), 0.15);
    }
    // The pile comes last and covers whatever lost coins and shadow reach under its lowest row.
    heap(canvas, x, foot, reach, height, seed);
}

// Twenty wedges, 18 degrees apart, fill the circle. Each is 0.14 across at a length of 1, about 8
// degrees, which leaves gaps of about 10. The light has faded out at `reach`, so the blunt ends do
// not show.
void rays(Canvas& canvas, double x, double y, double reach) {
    const Paint light = Paint::around(x, y, reach, {paleGold.fade(0.34), ember.fade(0)});
    for (int ray = 0; ray < 20; ++ray)
        canvas.fill(moved(outline("M0 0 L-0.07 -1 L0.07 -1 Z"), x, y, reach, ray * 18), light);
}

/** The round door at the back of the vault, from which its light comes. */
void vaultDoor(Canvas& canvas) {
    // One number serves across and down, so the canvas must be square. At 440 it is 220, and the
    // gilded disc of 214 leaves 6 units free at the edge.
    const double middle = canvas.width() / 2.0;
    solid(canvas, disc(middle, middle, 214), ornaments::gilding(middle - 214, middle + 214), 6);
    canvas.fill(disc(middle, middle, 198),
                Paint::around(middle, middle, 200, {ember, vermilion.mix(lacquer, 0.4), lacquer}));
    // 32 steps of 11.25 degrees close the circle. Each nail is made 184 away from the origin and
    // turned around it, and only then moved to the middle.
    for (int nail = 0; nail < 32; ++nail)
        canvas.fill(moved(disc(0, 184, 4), middle, middle, 1, nail * 11.25), gold);
    brushwork(canvas);
    rays(canvas, middle, middle, 200);
}

/** A vault between heaps of gold. */
void vault(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height(), floor = 620;
    // `door` is just the height from which the light spreads; the door itself is a picture of its
    // own.
    const double middle = width / 2.0, door = 450;
    bricks(canvas, {0, 0, width, floor}, lacquer.mix(timber, 0.4), 801);
    boards(canvas, {0, floor, width, height}, 58, false, lacquer.mix(night, 0.3), 802);
    canvas.fill(box(0, floor, width, 60), Paint::down(floor, floor + 60, {night, night.fade(0)}));
    pool(canvas, middle, door, 420, ember, 0.3);
    rays(canvas, middle, door, 560);
    // Pillars, lanterns and heaps are mirrored, but the seeds differ by side, 803 and 805 behind,
    // 806 and 808 in front, so that no two heaps look alike. The front heap is painted second
    // because it overlaps the one behind.
    for (const double side : {-1.0, 1.0}) {
        for (const double away : {612.0, 764.0})
            pillar(canvas, middle + side * away, 64, vermilion.mix(lacquer, 0.55));
        canvas.stroke(line(middle + side * 290, 0, middle + side * 290, 190), 2, bronze);
        landscape::lantern(canvas, middle + side * 290, 214, 52, 0.9);
        pool(canvas, middle + side * 480, 700, 300, gold, 0.35);
        floorHeap(canvas, middle + side * 350, 720, 150, 90, uint32_t(804 + side));
        floorHeap(canvas, middle + side * 560, 850, 290, 230, uint32_t(807 + side));
    }
    landscape::fireflies(canvas, 36, 200, 760, 809);
    landscape::vignette(canvas, 0.8);
    grain(canvas, 0.02);
}

/** Coins on a red cord, as a bank keeps them. */
void coinString(Canvas& canvas, double x, double top, int coins) {
    constexpr double kApart = 15;
    // Coins are 20 high but 15 apart, so each hides the lowest 5 units of the one above. 34 coins
    // from 210 put the foot at 720 and the tassel's end at 780. With no coins, cord and tassel
    // remain.
    const double foot = top + coins * kApart;
    canvas.stroke(line(x, 0, x, foot + 46), 4, vermilion.mix(lacquer, 0.3));
    for (int number = 0; number < coins; ++number) {
        const double y = top + number * kApart;
        canvas.fill(oval(x, y + 4, 23, 10), night.fade(0.6));
        canvas.fill(oval(x, y, 23, 10),
                    Paint::across(x - 23, x + 23, {bronze, gold, paleGold, gold, bronze}));
        canvas.stroke(oval(x, y, 23, 10), 1, bronze.mix(night, 0.3));
    }
    for (const double side : {-5.0, 0.0, 5.0})
        canvas.stroke(line(x, foot + 14, x + side, foot + 60), 3, vermilion);
}

/** The bank of the night market: a wall of drawers behind a long counter. */
void bank(Canvas& canvas) {
    constexpr const char* kSlips[] = {"两", "钱", "贯", "文", "宝", "票"};
    constexpr int kWide = 160, kTall = 112, kFirst = 92, kCounter = 776, kColumns = 12;
    const int width = canvas.width(), height = canvas.height();
    boards(canvas, canvas.whole(), 110, true, timber.mix(lacquer, 0.4), 831);
    for (int row = 0; row < 6; ++row)
        for (int column = 0; column < kColumns; ++column) {
            // The columns are laid out from the middle: 12 of 160 span 960 to either side. The 6
            // is half the gap of 12 between drawers, which keeps the wall centred.
            const double x = width / 2 + (column - kColumns / 2) * kWide + 6;
            const double y = kFirst + row * kTall;
            solid(canvas, box(x, y, kWide - 12, kTall - 12, 4),
                  Paint::down(y, y + kTall,
                              {timber.mix(bronze, 0.55), timber, timber.mix(night, 0.45)}),
                  4);
            canvas.fill(box(x + 56, y + 14, 36, 38, 2),
                        Paint::down(y, y + 52, {vermilion, vermilion.mix(lacquer, 0.5)}));
            // A step of 5 in a cycle of 6 moves the signs by one place from row to row, so no
            // drawer has the sign of its neighbour beside, above or below it. The 6 must stay the
            // number of slips.
            canvas.fill(lettering(kSlips[(column + row * 5) % 6], x + 74, y + 33, 26), paleGold);
            ornaments::wire(canvas, disc(x + 74, y + 74, 9), 3);
        }
    // This veil dims the drawers only. Lanterns and coin strings come after it and keep their full
    // colours.
    canvas.fill(box(0, 0, width, kCounter),
                Paint::down(0, kCounter, {night.fade(0.6), night.fade(0.25), night.fade(0.55)}));
    // These places, like those of the coin strings below, are symmetrical about kAside + 640: -130
    // and 1410 make a pair, as do 210 and 1070.
    for (const double x : {kAside - 130.0, kAside + 210.0, kAside + 1070.0, kAside + 1410.0}) {
        canvas.stroke(line(x, 0, x, 176), 2, bronze);
        pool(canvas, x, 214, 330, ember, 0.4);
        landscape::lantern(canvas, x, 208, 60, 1);
    }
    for (const auto& [x, coins] :
         {std::pair{-20, 34}, {36, 30}, {92, 24}, {1188, 24}, {1244, 30}, {1300, 34}})
        coinString(canvas, kAside + x, 210, coins);
    // The counter runs 10 units over both sides, which keeps its rounded ends out of the picture.
    // Painted after the coin strings, it hides the last 4 units of the longest tassels.
    solid(canvas, box(-10, kCounter, width + 20, 30, 3),
          Paint::down(kCounter, kCounter + 30, {ember.mix(timber, 0.55), timber, lacquer}), 6);
    boards(canvas, {0, kCounter + 30, width, height}, 150, true, lacquer.mix(vermilion, 0.2), 832);
    canvas.fill(box(0, kCounter + 30, width, 50),
                Paint::down(kCounter + 30, kCounter + 80, {black.fade(0.7), black.fade(0)}));
    landscape::vignette(canvas, 0.7);
    grain(canvas, 0.025);
}

void treasureBowl(Canvas& canvas) {
    const double width = canvas.width(), middle = width / 2;
    // Foot, body and rim share this paint, so their highlights line up in the middle.
    const Paint metal = Paint::across(24, width - 24, {bronze, gold, paleGold, gold, bronze});
    pool(canvas, middle, 110, 110, paleGold, 0.5);
    // The heap stands on 112, and the rim painted later, from 104 to 122, hides its foot. The
    // coins so seem to lie inside the bowl.
    heap(canvas, middle, 112, 116, 62, 811);
    ornaments::ingot(canvas, middle, 52, 1.4);
    solid(canvas, moved(outline("M-54 0 L54 0 L78 30 L-78 30 Z"), middle, 226), metal, 4);
    solid(canvas,
          moved(outline("M-120 0 C-140 70 -90 118 -50 120 L50 120 C90 118 140 70 120 0 Z"), middle,
                114),
          metal, 7);
    const Path scrolls = both(ornaments::scroll(44, 136, 0.9), ornaments::scroll(74, 176, 0.7));
    canvas.stroke(mirrored(scrolls, middle), 2.6, bronze.fade(0.8));
    solid(canvas, box(16, 104, width - 32, 18, 9), metal, 4);
    // A square of 66 on its corner is about 93 high, which is why the paint runs from 130 to 222
    // around 176.
    solid(canvas, moved(box(-33, -33, 66, 66, 4), middle, 176, 1, 45),
          Paint::down(130, 222, {vermilion, vermilion.mix(lacquer, 0.5)}), 2);
    canvas.fill(lettering("宝", middle, 176, 46), paleGold);
    brushwork(canvas);
}

/** Heaps of gold around the place of the bowl. */
void poster(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height(), middle = width / 2;
    canvas.cover(
        Paint::around(middle, height / 2, middle, {ember, vermilion.mix(lacquer, 0.5), lacquer}));
    rays(canvas, middle, height / 2, middle);
    // With the middle at 400 the heaps stand at 90 and 710 and leave about 150 units free between
    // them at the foot. Their lowest coins lie below the edge of the poster.
    for (const double side : {-1.0, 1.0})
        heap(canvas, middle + side * 310, height + 10, 230, 130, uint32_t(821 + side));
    ornaments::frame(canvas);
}

} // namespace

// Views look up pictures by these names, "poster/treasure" and "place/treasure_bowl" among them,
// and throw if one is not found.
static const Room treasury([]() -> Pictures {
    return {
        {"place/vault", kWidest, 960, "place of the treasure bowl", vault},
        {"place/bank", kWidest, 960, "where ingots are bought", bank},
        {"place/vault_door", 440, 440, "door at the back of the vault", vaultDoor},
        {"place/treasure_bowl", 300, 270, "bowl that gives back more than was thrown in",
         treasureBowl},
        {"poster/treasure", 800, 290, "announces the treasure bowl", poster},
    };
});
