/*
 * Paints the backdrops, emblems and small line pieces of a set of event screens, and lists them
 * with their file names and sizes at the end. A painter gets a Canvas and works from back to
 * front, so later calls cover earlier ones. Parts that need worn edges or relief are painted on a
 * blank canvas first, because fray and emboss take a whole canvas, and are then drawn onto the
 * picture. Scatter and texture use fixed seed numbers, so a changed seed changes the picture. The
 * lines of the bracket and its lanterns are computed separately from the same constants and have
 * to meet.
 */
#include "tools/painting/decoration.h"
#include "tools/painting/effects.h"
#include "tools/painting/landscape.h"
#include "tools/painting/noise.h"
#include "tools/painting/paths.h"
#include "tools/painting/shine.h"
#include "tools/pictures/brushwork.h"
#include "tools/pictures/carpet.h"
#include "tools/pictures/gallery.h"
#include "tools/pictures/interiors.h"
#include "tools/pictures/ornaments.h"
#include "tools/pictures/spirits.h"
#include "tools/pictures/unlit_lantern.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <tuple>

using namespace palette;
using namespace landscape;

// The backgrounds and parts for the scheduled events.

namespace {

/** The middle of the whirl, behind the opponents of the layout. */
constexpr double kWhirlX = kAside + 780, kWhirlY = 470, kWhirlFlat = 0.6;
// This has to stay a whole number. Where atan2 jumps by a full turn, `turns` in whirlLight jumps
// by exactly kArms, which the remainder there removes, so no seam shows.
constexpr int kArms = 5;
constexpr double kWinding = 1.5; // of an arm, in radians each time that its distance grows by e

/** The light of the whirl: broad strokes of a dry brush that run into its middle. The distance from
 *  the middle is counted as seen from above. */
double whirlLight(double across, double down) {
    // Adding 1 keeps the logarithm finite in the middle, where hypot gives 0. The growth is 0 at a
    // distance of about 60, 1 at about 163, and negative further in.
    const double far = std::hypot(across, down) + 1, growth = std::log(far / 60);
    // Going outwards by a factor of e while turning back by kWinding radians leaves this value
    // unchanged, and that curve is the edge of an arm. The whole part numbers the stroke, and the
    // fraction tells how far across it the point lies.
    const double turns =
        (std::atan2(down, across) + kWinding * growth) * kArms / 2 / std::numbers::pi;
    const double part =
        turns - std::floor(turns); // 0 at the wet edge of a stroke, 1 at its dry one
    // The whole part can be negative, and fmod keeps the sign of its first argument. Adding 100, a
    // multiple of kArms, avoids that: -1 becomes 99 and then arm 4, the same as for 4 itself.
    const double arm = std::fmod(std::floor(turns) + 100, kArms);
    // The noise runs through 16 units across a stroke but only 1.6 for each unit of growth, so its
    // spots are drawn out along the arm like hairs. The offset of 7 gives each arm another stretch
    // of the noise.
    const double hairs = cloudNoise(float(part * 16), float(growth * 1.6 + arm * 7), 401, 3);
    const double body = ramp(0, 0.08, part) * ramp(0.86, 0.12, part);
    // Both bounds of the inner ramp rise with `part`, from 0.3 and 0.62 to 0.64 and 0.92, so fewer
    // hairs show towards the dry edge. The constant 0.35 keeps the gaps between the hairs dimly
    // lit wherever the stroke has a body.
    return body * (0.35 + 0.65 * ramp(0.3 + 0.34 * part, 0.62 + 0.3 * part, hairs));
}

/** A black pool, where the mist turns and draws the souls in. */
void soulWell(Canvas& canvas) {
    // Each pixel is replaced and not blended, so this has to run before anything else is painted
    // on the canvas.
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        // The division undoes the tilt of the pool: a point 60 below the middle counts as 100
        // away. The distances further down are therefore those of a round pool, although it
        // appears as an ellipse.
        const double across = x - kWhirlX, down = (y - kWhirlY) / kWhirlFlat;
        const double far = std::hypot(across, down);
        const double light = whirlLight(across, down) * std::exp(-far / 560);
        const Colour water = night.mix(deepJade, 0.75 * std::exp(-far / 420));
        const Colour vapour =
            paleJade.mix(jade, ramp(60, 260, far)).mix(violet, ramp(260, 760, far));
        const double heart = std::exp(-far * far / 26000);
        // The light can reach 1.15 after the factor. The cap of 0.9 leaves a tenth of the water's
        // colour in even the brightest vapour, before the pale heart is mixed in.
        pixel = toPixel(water.mix(vapour, std::min(light * 1.15, 0.9)).mix(paleJade, heart * 0.6));
    });
    // Souls that drift inwards, smaller towards the middle
    for (int soul = 0; soul < 17; ++soul) {
        // Equal steps of growth make the distances grow by equal factors: the first soul is about
        // 127 from the middle and the last, at a growth of 2.59, about 800.
        const double growth = 0.75 + soul * 0.115, far = 60 * std::exp(growth);
        // Subtracting the winding is the inverse of what whirlLight does, so each soul lies at 0.3
        // of the width of a stroke. The term `soul * 3 % kArms` visits the arms in the order 0, 3,
        // 1, 4, 2, which keeps consecutive souls apart.
        const double angle =
            2 * std::numbers::pi * (soul * 3 % kArms + 0.3) / kArms - kWinding * growth;
        // The vertical part is multiplied by kWhirlFlat, the reverse of the division for the
        // pixels. The size follows the distance, from about 0.12 for the innermost soul to about
        // 0.47 for the outermost.
        spirits::fire(canvas, kWhirlX + far * std::cos(angle),
                      kWhirlY + far * std::sin(angle) * kWhirlFlat,
                      soul % 3 ? paleJade.mix(azure, 0.3) : violet.mix(palette::mist, 0.4),
                      far / 1900 + 0.05);
    }
    vignette(canvas, 0.8);
    grain(canvas, 0.025);
}

// The tournament's bracket. Its buttons and names stand on these points of the layout, which are
// counted from the middle of the picture.
constexpr double kNameEnd = 370, kRounds[] = {330, 240, 150}, kThrone = 92;
constexpr double kFirstRow = 192.5, kRowStep = 55;
// These follow the order of kRounds, from the outermost round to the one beside the throne, and
// both arrays are read with the same index.
constexpr double kWinners[] = {66, 76, 88}; // sizes of their pictures

/** The place of a winner, where the lines of a match meet: a lantern that nobody has lit yet. */
void vacancy(Canvas& canvas, double x, double y, double size) {
    // The dark halo goes below the lantern and dims the corner of the lines that meet here.
    glow(canvas, disc(x, y, size * 0.36), size / 9, night.fade(0.9));
    unlitLantern(canvas, x, y, size * 0.66);
}

/** The lines and places of the best sixteen, which appear over the stage after the draw. */
void bracket(Canvas& canvas) {
    const double middleX = canvas.width() / 2.0, middleY = canvas.height() / 2.0;
    const Paint wood = bronze.mix(gold, 0.35).fade(0.7);
    for (const double side : {-1.0, 1.0}) {
        double from = kNameEnd, first = kFirstRow, step = kRowStep;
        int units = 8;
        for (const double to : kRounds) {
            // Units are taken in pairs: one stroke runs inwards from the upper one, down, and back
            // out to the lower one. `units` therefore has to be even in each round, as 8, 4 and 2
            // are.
            for (int unit = 0; unit < units; unit += 2) {
                const double high = middleY - first + unit * step, low = high + step;
                const Path way = [=](cairo_t* pen) {
                    cairo_move_to(pen, middleX + side * from, high);
                    cairo_line_to(pen, middleX + side * to, high);
                    cairo_line_to(pen, middleX + side * to, low);
                    cairo_line_to(pen, middleX + side * from, low);
                };
                // The shadow is 2 lower and 2 wider than the line, and has to be painted before
                // it.
                canvas.stroke(moved(way, 0, 2), 5, black.fade(0.5));
                canvas.stroke(way, 3, wood);
            }
            // The rows of the next round are the midpoints of the pairs just joined. From 192.5,
            // 55 and 8 units this gives 165, 110 and 4, then 110, 220 and 2. `first` has to change
            // before `step` doubles, as it needs the old step.
            first -= step / 2;
            step *= 2;
            units /= 2;
            from = to;
        }
        // `from` now holds the last entry of kRounds, so this line continues from the innermost
        // corner towards the throne.
        canvas.stroke(line(middleX + side * from, middleY, middleX + side * kThrone, middleY), 3,
                      wood);
    }
    // The lanterns get a pass of their own after all the lines, so that they cover the corners.
    for (const double side : {-1.0, 1.0})
        for (size_t round = 0; round < std::size(kRounds); ++round) {
            const int matches = 4 >> round;
            // The full height of eight rows, 440, is shared out among the matches. Four matches
            // are 110 apart, at -165, -55, 55 and 165, which are the midpoints that the loop above
            // reaches by halving. Both computations have to agree.
            const double step = kRowStep * 8 / matches;
            for (int match = 0; match < matches; ++match)
                vacancy(canvas, middleX + side * kRounds[round],
                        middleY + (match - (matches - 1) / 2.0) * step, kWinners[round]);
        }
}

/** A screen of three leaves with clouds in gold, the highest in the middle. It ends before the
 *  places of the finalists. */
void foldingScreen(Canvas& canvas, double x, double foot) {
    using interiors::lacquer, interiors::solid;
    for (const auto& [away, half, high] : {std::tuple{75.0, 28.0, 226.0}, {0.0, 46.0, 272.0}})
        for (const double side : {-1.0, 1.0}) {
            // The middle leaf lies at distance 0, where both sides coincide, so it is painted for
            // one side only.
            if (away == 0 && side > 0) continue;
            const double at = x + side * away, top = foot - high;
            solid(canvas, box(at - half, top, half * 2, high, 4),
                  Paint::down(top, foot, {gold.mix(bronze, 0.35), bronze, bronze.mix(night, 0.5)}),
                  3);
            canvas.fill(
                box(at - half + 7, top + 9, half * 2 - 14, high - 20),
                Paint::down(top, foot, {vermilion.mix(lacquer, 0.6), lacquer.mix(night, 0.3)}));
            // The clouds stop 20 above the foot, which gives five on the middle leaf and four on
            // the others. Their scale follows the half width of the leaf, so the 48 units of the
            // drawing fit between its borders.
            for (double cloud = top + 38; cloud < foot - 20; cloud += 44)
                canvas.stroke(
                    moved(outline("M-22 6 C-26 -4 -14 -8 -10 0 C-10 -12 8 -14 8 -2 C14 -8 "
                                  "24 -2 20 6 M-16 12 L14 12"),
                          at, cloud, half / 36),
                    2, gold.fade(0.55));
            // The crest is drawn 60 units wide and scaled by half / 30, which makes it exactly as
            // wide as its leaf.
            canvas.fill(
                moved(outline("M-30 4 C-24 -8 -12 -4 -8 -10 C-4 -18 4 -18 8 -10 C12 -4 24 -8 30 "
                              "4 Z"),
                      at, top, half / 30),
                ornaments::gilding(top - 16, top + 4));
        }
}

/** A gilded dragon at the end of an arm rest; it looks outward. */
void dragonArm(Canvas& canvas, double x, double y, double side) {
    using interiors::solid;
    // The shapes are drawn looking right, and the left arm gets them mirrored about x. The
    // gradients run only downwards, so they need no mirroring.
    const auto placed = [&](const char* shape) {
        const Path path = moved(outline(shape), x, y, 0.8);
        return side > 0 ? path : mirrorImage(path, x);
    };
    canvas.fill(
        placed("M-14 -20 L-44 -22 L-30 -10 L-50 -2 L-32 4 L-46 18 L-28 16 L-34 32 L-14 20 Z"),
        Paint::down(y - 18, y + 26, {vermilion, vermilion.mix(interiors::lacquer, 0.5)}));
    solid(
        canvas,
        placed("M-30 56 L-30 8 C-30 -12 -20 -20 -8 -22 L2 -30 C8 -32 12 -26 14 -20 C20 -18 26 -26 "
               "33 -24 C40 -20 38 -11 32 -10 L12 -6 L8 0 L26 2 C30 6 26 11 20 11 L4 11 C-6 12 -10 "
               "18 -10 28 L-10 56 Z"),
        Paint::down(y - 26, y + 45, {paleGold, gold, bronze}), 3);
    canvas.fill(
        placed("M-4 -24 C-8 -40 -20 -50 -36 -50 C-26 -44 -24 -40 -24 -36 C-28 -38 -32 -38 -36 "
               "-36 C-26 -32 -20 -26 -14 -18 Z"),
        Paint::down(y - 40, y - 14, {white.mix(paleGold, 0.5), gold}));
    canvas.fill(placed("M12 -6 L32 -10 L30 -5 L27 -9 L23 -3 L20 -8 L16 -2 Z"), white);
    canvas.stroke(
        placed("M34 -16 C46 -20 52 -8 46 4 M6 11 C8 20 4 26 -2 30 M14 11 C18 18 16 24 12 28"), 2.4,
        paleGold);
    canvas.fill(placed("M-2 -18 C2 -24 8 -24 10 -18 C6 -14 0 -14 -2 -18 Z"), white);
    canvas.fill(placed("M3 -19 L7 -19 L7 -15 L3 -15 Z"), night);
}

/** A step of worn stone with a carpet: its tread from above, and its front. */
void stair(Canvas& canvas, double x, double top, double half) {
    constexpr double kTread = 12, kHigh = 32, kCarpet = 60;
    const Colour stone = slate.mix(bronze, 0.45).mix(palette::mist, 0.12),
                 wool = vermilion.mix(night, 0.12);
    const double edge = top + kTread, foot = top + kHigh;
    // Tread and front share a canvas of their own, so that fray and emboss treat them as one block
    // and leave the picture below untouched.
    Canvas block = canvas.blank();
    block.fill(box(x - half, edge, half * 2, kHigh - kTread),
               Paint::down(edge, foot, {stone.mix(night, 0.25), stone.mix(night, 0.6)}));
    // The outline is 0.94 wide at its far edge and 1 at its near one, so the tread narrows with
    // distance. The carpet does the same below, by 2.
    block.fill(stretched(outline("M-1 1 L1 1 L0.94 0 L-0.94 0 Z"), x, top, half, kTread), stone);
    // The position serves as the seed, so the three steps wear differently but come out the same
    // each time.
    fray(block, 1.2, 9, uint32_t(top));
    emboss(block, 3, 0.7);
    canvas.draw(block);
    carpet::runner(canvas, x, {top, kCarpet - 2}, {edge, kCarpet}, wool.mix(ember, 0.2));
    carpet::runner(canvas, x, {edge, kCarpet}, {foot, kCarpet}, wool.mix(night, 0.35));
}

/** The champion's place: a dragon throne on three steps, before a screen and a light that turns. */
void throne(Canvas& canvas, const char* sign) {
    using interiors::lacquer, interiors::solid;
    // The other heights are counted from these two. In a picture 404 high the foot is at 398 and
    // the seat at 264.
    const double x = canvas.width() / 2.0, foot = canvas.height() - 6, seat = foot - 134;
    glow(canvas, box(x - 98, seat - 170, 196, 200), 14, black.fade(0.6));
    foldingScreen(canvas, x, seat + 40);
    canvas.fill(disc(x, seat - 150, 36), ornaments::gilding(seat - 188, seat - 114));
    canvas.fill(disc(x, seat - 150, 31), Paint::down(seat - 182, seat - 118, {lacquer, night}));
    canvas.fill(lettering(sign, x, seat - 149, 38), ornaments::gilding(seat - 172, seat - 126));
    // The back, like hills under clouds
    const Path back = moved(outline("M-88 30 L-88 -34 C-90 -54 -64 -52 -58 -68 C-50 -86 -22 -78 0 "
                                    "-96 C22 -78 50 -86 58 -68 C64 -52 90 -54 88 -34 L88 30 Z"),
                            x, seat, 0.92);
    solid(canvas, back, Paint::down(seat - 96, seat + 30, {paleGold.mix(gold, 0.5), gold, bronze}),
          5);
    // Scaling by 0.82 pulls the shape towards the origin, and adding 0.18 of a point puts that
    // point back. The padding thus shrinks towards (x, seat - 20), and the extra 2 lowers it
    // slightly. The factors 0.18 and 0.82 have to add up to 1.
    canvas.fill(moved(back, x * 0.18, (seat - 20) * 0.18 + 2, 0.82),
                Paint::around(x, seat - 40, 90, {vermilion, vermilion.mix(lacquer, 0.6), lacquer}));
    for (const double side : {-1.0, 0.0, 1.0})
        canvas.stroke(
            moved(outline("M-16 8 C-22 -2 -10 -8 -6 0 C-6 -12 8 -12 6 0 C10 -8 22 -2 16 8 "
                          "C8 14 -8 14 -16 8 Z"),
                  x + side * 46, seat - 36 - 12 * (side == 0), 0.95),
            2.4, paleGold.fade(0.85));
    for (const double side : {-1.0, 1.0}) dragonArm(canvas, x + side * 72, seat - 20, side);
    solid(canvas, box(x - 94, seat + 2, 188, 24, 10),
          Paint::down(seat + 2, seat + 26, {paleGold, gold, gold.mix(bronze, 0.6)}), 4);
    solid(canvas, moved(outline("M-104 24 L104 24 L98 32 L110 42 L-110 42 L-98 32 Z"), x, seat),
          Paint::down(seat + 24, seat + 42, {bronze.mix(gold, 0.4), lacquer}), 3);
    // Three steps of 32 fill the 96 above the foot, so the count and the height in `stair` belong
    // together. The first begins 4 above the lower end of the throne's base and is painted over
    // it, which leaves no gap. The half widths are 118, 152 and 186, within the lantern posts at
    // 216.
    for (int step = 0; step < 3; ++step) stair(canvas, x, foot - 96 + step * 32, 118 + step * 34);
    for (const double side : {-1.0, 1.0}) {
        canvas.stroke(line(x + side * 216, foot, x + side * 216, foot - 34), 4, bronze);
        lantern(canvas, x + side * 216, foot - 40, 30);
    }
    brushwork(canvas);
}

/** Boards that run from the horizon to the viewer. */
void stageFloor(Canvas& canvas, double top) {
    constexpr int kBoards = 22; // to each side
    const double middle = canvas.width() / 2.0, height = canvas.height();
    Canvas boards = canvas.blank();
    for (int board = -kBoards; board < kBoards; ++board) {
        const Colour wood = Colour(0x4a2a30).mix(bronze, 0.3 * speckle(board, 0, 416));
        // A seam is counted in boards from the middle, so the right edge of one board is the left
        // edge of the next. Boards are 46 wide at the horizon and 150 at the lower edge, which
        // makes the seams converge.
        const auto seam = [=](int side, double y, double wide) {
            return std::pair{middle + (board + side) * wide, y};
        };
        const Path plank = [=](cairo_t* pen) {
            // On an empty path the first cairo_line_to acts as a move, so no separate start is
            // needed. The corners go round the board; in another order its sides would cross.
            for (const auto& [x, y] :
                 {seam(0, top, 46), seam(1, top, 46), seam(1, height, 150), seam(0, height, 150)})
                cairo_line_to(pen, x, y);
            cairo_close_path(pen);
        };
        boards.fill(plank, Paint::down(top, height, {wood, wood.mix(night, 0.5), night}));
        boards.stroke(plank, 2, night);
    }
    brushwork(boards, 0.4);
    canvas.draw(boards);
}

/** A stage of boards under the full moon, with spectators behind and before it. */
void matchStage(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    const double middle = width / 2.0;
    sky(canvas, night, slate.mix(violet, 0.3), 700, 411);
    interiors::stars(canvas, 260, 520, 415);
    landscape::moon(canvas, middle, 360, 124); // behind the champion
    shine(canvas, middle, 360, 420, palette::moon, 0.14);
    // The mountains get the same horizontal position as the moon, so the two should be moved
    // together.
    mountains(canvas, {690, 300, 170, ink, slate.mix(violet, 0.2), middle, 412, 0.55});
    landscape::mist(canvas, 660, 80, dusk.mix(violet, 0.3).fade(0.5), 413);
    // This one generator feeds the far lanterns and then the spectators. Another number of
    // lanterns would also shift the heads in front.
    Chance chance(414);
    for (int light = 0; light < 46; ++light) {
        // Later lanterns are lower, larger and stronger, so the nearer ones cover the farther
        // ones. The floor painted afterwards begins at 700 and covers what hangs below that.
        const double depth = light / 46.0, x = chance.between(-20, width + 20);
        lantern(canvas, x, 610 + depth * 76, 9 + depth * 15, 0.4 + depth * 0.35);
    }
    stageFloor(canvas, 700);
    shine(canvas, middle, 730, 620, palette::moon, 0.2);
    // The gilded edge spans 692 to 702 and hides the line at 700 where the boards begin.
    canvas.fill(box(0, 692, width, 10), ornaments::gilding(692, 702));
    // Only tablets show the spectators before it: a phone's screen ends above their lanterns.
    const Colour cloth = night.mix(violet, 0.4);
    for (int head = 0; head < 46; ++head) {
        // The random part is at most 0.7 of a place, so the heads stay in order and leave no large
        // gaps. Sizes repeat as 17, 21 and 25.
        const double x = (head + chance.between(0, 0.7)) * width / 45.0, size = 17 + head % 3 * 4,
                     y = 912 + chance.between(0, 14);
        // The lantern comes before the body and the head of its bearer, so these cover it where
        // they overlap.
        if (head % 2) lantern(canvas, x + size * 1.6, y - size * 1.7, size * 0.75, 0.7);
        canvas.fill(disc(x, y + size * 2.6, size * 1.9), cloth);
        canvas.fill(disc(x, y, size), cloth);
    }
    Canvas shade = canvas.blank(); // names are read there
    shade.fill(box(0, 0, width, height), night.fade(0.25));
    canvas.draw(shade);
    vignette(canvas, 0.8);
    grain(canvas, 0.025);
}

/** The summit above the clouds at sunrise, behind the throne. */
void summit(Canvas& canvas) {
    const int width = canvas.width(), height = canvas.height();
    const double middle = width / 2.0;
    sky(canvas, night.mix(violet, 0.12), vermilion.mix(violet, 0.45), 640, 421);
    shine(canvas, middle, 560, 620, ember, 0.75);
    // The gradient from 240 to 504 spans the disc exactly, as 372 less and plus 132. It has to
    // follow when the sun is moved or resized.
    canvas.fill(disc(middle, 372, 132), Paint::down(240, 504, {palette::moon, paleGold, ember}));
    shine(canvas, middle, 372, 330, paleGold, 0.5);
    mountains(canvas,
              {660, 330, 150, slate.mix(violet, 0.35), ember.mix(violet, 0.5), middle, 422, 0.75});
    landscape::mist(canvas, 610, 90, paleGold.mix(ember, 0.4).fade(0.55), 423);
    mountains(canvas,
              {730, 210, 230, ink.mix(violet, 0.2), slate.mix(vermilion, 0.3), middle, 424, 0.9});
    landscape::mist(canvas, 690, 70, ember.mix(violet, 0.35).fade(0.5), 425);
    interiors::paving(canvas, 716, height, slate.mix(bronze, 0.35), 427); // the terrace
    canvas.fill(box(0, 716, width, height - 716),
                Paint::down(716, height, {night.fade(0.1), night.fade(0.7)}));
    shine(canvas, middle, 730, 620, ember, 0.4);
    // This strip covers the seam at 716 between the landscape and the terrace.
    canvas.fill(box(0, 708, width, 9), ornaments::gilding(708, 717));
    // Each half is shaded from the middle outwards, and for the left one the gradient runs
    // backwards. Both are transparent at the middle, so they meet there without a line and leave
    // the throne's background bright.
    for (const double side : {-1.0, 1.0}) // keeps the names readable
        canvas.fill(box(side > 0 ? middle : 0, 0, middle, height),
                    Paint::across(middle, middle + side * middle,
                                  {night.fade(0), night.fade(0.45), night.fade(0.68)}));
    vignette(canvas, 0.8);
    grain(canvas, 0.025);
}

/** The prize of the best guild. */
void stageMedal(Canvas& canvas, const char* sign, const Colour& enamel) {
    // Only the horizontal middle follows the canvas. The heights are fixed numbers for a picture
    // of 128, with the medal's centre at 56.
    const double middle = canvas.width() / 2.0;
    canvas.fill(disc(middle, 56, 50), ornaments::gilding(6, 106));
    canvas.fill(disc(middle, 56, 41),
                Paint::around(middle, 44, 48, {enamel, enamel.mix(night, 0.5)}));
    canvas.stroke(disc(middle, 56, 37), 1.5, paleGold.fade(0.7));
    canvas.fill(lettering(sign, middle, 57, 50), ornaments::gilding(30, 84));
}

void trophy(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    shine(canvas, middle, 62, 64, ember, 0.5);
    // The ribbons go down before the medal, which hides their upper ends.
    for (const double side : {-1.0, 1.0})
        canvas.fill(moved(outline(side > 0 ? "M 4 40 L 34 34 L 42 66 L 26 58 L 14 70 Z"
                                           : "M -4 40 L -34 34 L -42 66 L -26 58 L -14 70 Z"),
                          middle, 54),
                    Paint::down(88, 124, {vermilion, vermilion.mix(night, 0.4)}));
    stageMedal(canvas, "魁", vermilion);
}

/** The line from a winner to the next round: a corner. `right` and `up` select which. */
void elbow(Canvas& canvas, bool right, bool up) {
    // One coordinate serves both axes, so the canvas has to be square. At 32, with `right` and
    // `up` both set, the line enters at (0, 5), turns at (27, 5) and leaves at (27, 32).
    const double end = canvas.width() - 5, x = right ? end : 5, y = up ? 5 : end;
    const Path way = [=](cairo_t* pen) {
        cairo_move_to(pen, right ? 0 : end + 5, y);
        cairo_line_to(pen, x, y);
        cairo_line_to(pen, x, up ? end + 5 : 0);
    };
    // The widest stroke, 10, is centred 5 from the border and so just touches it. It stays within
    // the outer 12 units that kMiddle leaves on each side.
    canvas.stroke(way, 10, ember.fade(0.5));
    canvas.stroke(way, 5.5, gold);
    canvas.stroke(way, 3, paleGold);
}

/** The place of an entrant beside the bracket; that of the player's side shines. */
void entrant(Canvas& canvas, bool own) {
    const double width = canvas.width(), height = canvas.height();
    // The plate keeps a few units from the border, which is where the glow below finds room.
    const Path plate = plaque(4, 3, width - 8, height - 6, 7);
    glow(canvas, plate, own ? 4 : 3, own ? ember.fade(0.9) : black.fade(0.7));
    canvas.fill(plate, own ? Paint::across(0, width, {vermilion.mix(night, 0.2), bronze, bronze})
                           : Paint::across(0, width, {slate, ink, ink.fade(0.9)}));
    if (own)
        ornaments::wire(canvas, plate, 3);
    else
        canvas.stroke(plate, 1.5, gold.mix(bronze, 0.3).fade(0.8));
}

/** Hangs from the picture of a winner: a plate for the word on it. It is as dark as the entrants,
 *  because there are fourteen, and the champion should shine. One that backs somebody is lit. */
void lookPlate(Canvas& canvas, bool lit) {
    // The plate takes the rows from 37 to 68 of 76, and those above it stay empty. The Centre
    // given in the list, rows 10 to 30, lies wholly in that empty part.
    const double width = canvas.width(), height = canvas.height(), top = height - 39;
    const Path plate = box(5, top, width - 10, 31, 7);
    glow(canvas, moved(plate, 0, 2), 2.5, black.fade(0.7)); // a larger one would be cut off
    Canvas body = canvas.blank();
    body.fill(plate, lit ? Paint::down(top, height - 8, {jade, deepJade})
                         : Paint::down(top, height - 8, {slate, ink}));
    emboss(body, 3, 0.9);
    canvas.draw(body);
    canvas.stroke(plate, lit ? 2 : 1.5, lit ? Colour(paleGold) : gold.mix(bronze, 0.3).fade(0.8));
}

/** A seal of red lacquer with the sign of a fight. */
void versus(Canvas& canvas) {
    const double middle = canvas.width() / 2.0;
    interiors::solid(
        canvas, disc(middle, middle, middle - 10),
        Paint::around(middle, middle - 14, middle,
                      {vermilion.mix(ember, 0.3), vermilion.mix(night, 0.3), interiors::lacquer}),
        4);
    ornaments::wire(canvas, disc(middle, middle, middle - 11), 4);
    canvas.stroke(disc(middle, middle, middle - 18), 1.2, paleGold.fade(0.6));
    const Path sign = lettering("战", middle, middle, 52);
    // The dark glow, 2 lower than the sign, has to precede it to set the strokes off from the red.
    glow(canvas, moved(sign, 0, 2), 3, black.fade(0.8));
    canvas.fill(sign, Paint::down(24, 80, {white, paleGold}));
}

} // namespace

static const Room eventPlaces([]() -> Pictures {
    constexpr Picture::Centre kMiddle{12, 12, 8, 8};
    // The painter copies `right` and `up`, because it is called after this helper has returned and
    // its parameters are gone.
    const auto corner = [&](int number, bool right, bool up) {
        return Picture{"match/way" + std::to_string(number),
                       32,
                       32,
                       "line from a winner to the next round, with a corner",
                       [=](Canvas& canvas) { elbow(canvas, right, up); },
                       kMiddle};
    };
    return {
        {"place/souls", kWidest, 960, "background of the soul robbery", soulWell},
        {"match/stage", kWidest, 960, "the tournament's stage", matchStage},
        {"match/summit", kWidest, 960, "background of the guilds' tournament", summit},
        {"match/throne_players", 540, 404, "the place of the best player",
         shining([](Canvas& canvas) { throne(canvas, "擂"); })},
        {"match/throne_guilds", 540, 404, "the place of the best guild",
         shining([](Canvas& canvas) { throne(canvas, "盟"); })},
        {"match/entrant", 230, 54, "an entrant beside the bracket",
         [](Canvas& canvas) { entrant(canvas, false); }},
        {"match/entrant_own", 230, 54, "the player, or his guild, beside the bracket",
         [](Canvas& canvas) { entrant(canvas, true); }},
        {"match/bracket", 800, 440, "lines and places of the best sixteen", bracket},
        {"match/versus", 104, 104, "between two sides", versus},
        {"match/trophy", 128, 128, "prize of the best guild", trophy},
        {"match/stage1", 128, 128, "registration, in the rules",
         [](Canvas& canvas) { stageMedal(canvas, "名", jade.mix(deepJade, 0.3)); }},
        {"match/stage2", 128, 128, "fights for points, in the rules",
         [](Canvas& canvas) { stageMedal(canvas, "战", azure.mix(ink, 0.25)); }},
        {"match/stage3", 128, 128, "the knockout rounds, in the rules",
         [](Canvas& canvas) { stageMedal(canvas, "擂", violet.mix(ink, 0.2)); }},
        corner(1, true, true),
        corner(2, true, false),
        corner(3, false, true),
        corner(4, false, false),
        {"match/look", 64, 76, "plate at the foot of a winner's picture",
         [](Canvas& canvas) { lookPlate(canvas, false); }, Picture::Centre{14, 10, 36, 20}},
        {"match/look_lit", 64, 76, "the same while an entrant can be backed",
         [](Canvas& canvas) { lookPlate(canvas, true); }, Picture::Centre{14, 10, 36, 20}},
        {"match/way5", 32, 10, "line to the champion",
         [](Canvas& canvas) {
             // The three bars are centred on a height of 5 and nearly repeat the widths 10, 5.5
             // and 3 of `elbow`, so that straight pieces and corners look alike. Change both
             // together.
             canvas.fill(box(0, 0, 32, 10), ember.fade(0.5));
             canvas.fill(box(0, 2.2, 32, 5.6), gold);
             canvas.fill(box(0, 3.5, 32, 3), paleGold);
         }},
    };
});
