/*
 * Each maker reads sizes and colours from an entry, returns a Thing that states how much room it
 * takes, and leaves in it a closure that does the painting later. The closures copy the numbers
 * they need, so they don't go back to the entry. Their pens have the origin at the thing's point
 * with y downward, while eachPoint() hands out y upward, so signs flip between the two ways of
 * painting. Within a thing, the order of the fills decides what hides what. Irregular shapes come
 * from seeded noise or from the easel's chance.
 */
#include "tools/painting/paths.h"
#include "tools/painting/trigrams.h"
#include "tools/scenery/patterns.h"
#include "tools/scenery/thing.h"

#include <algorithm>
#include <cmath>

// What gives a map levels of height: platforms, stairs, ladders, and the light that falls between
// them. A platform's point is the middle of its surface, where somebody may stand.

using namespace palette;

namespace {

// One material of a ledge. The result of `pattern` is used as a brightness, where 1 leaves
// `colour` as it is. `drop` is only the default, which an entry may override.
struct Surface {
    const char* name;
    Colour colour;
    double (*pattern)(double x, double y);
    bool built;       // straight edges and a low front; else rock hangs below it
    double drop;      // height of the visible front
    Colour underside; // of the front
};

// The table is static, so the reference stays valid for the painting closure that ledge() builds.
// A name that isn't in the table throws; there is no fallback material.
const Surface& surface(const Entry& wish) {
    static const Surface all[] = {
        {"planks", 0xa07a54, pattern::planks, true, 20, 0x6a4c34},
        {"slabs", 0x9aa6ad, pattern::slabs, true, 44, 0x727c86},
        {"tiles", 0xa59a8c, pattern::tiles, true, 40, 0x7a7068},
        {"rock", 0x8a8a94, pattern::cracked, false, 150, 0x5e5c66},
        {"turf", 0x86a06a, pattern::grass, false, 150, 0x6a5a4c},
        {"snow", 0xdce6ee, pattern::snow, false, 150, 0x6a7484},
    };
    const std::string name = title(wish);
    for (const Surface& each : all)
        if (name == each.name) return each;
    throw SourceError(wish.place, "no ledge is made of " + name);
}

/** Paints pixels by their distance from the thing's point, x to the right and y upward. */
void eachPoint(Canvas& canvas, auto&& colourAt) {
    // Only the offset and the two scales of the pen's matrix are used, so a slanted or turned pen
    // would be ignored. The half pixel samples at the centre: with x0 = 100 and xx = 2, column 120
    // gives x = 10.25.
    cairo_matrix_t place;
    cairo_get_matrix(canvas.pen(), &place);
    canvas.eachPixel([&](int column, int row, uint32_t& pixel) {
        const Colour seen =
            colourAt((column + 0.5 - place.x0) / place.xx, (place.y0 - row - 0.5) / place.yy);
        // This replaces the pixel instead of blending, even where the colour is partly
        // transparent. Only a fully transparent colour leaves what was there.
        if (seen.alpha > 0) pixel = toPixel(seen);
    });
}

/** A rod with light from the left; it fades away at its far end. */
void post(Canvas& body, double x, double from, double to, const Colour& shade) {
    // The ends may come in either order: ledge() gives the upper one first, ladder() the lower
    // one.
    const double top = std::min(from, to), bottom = std::max(from, to);
    body.fill(box(x - 6, top, 12, bottom - top),
              Paint::across(x - 6, x + 6, {shade.mix(white, 0.2), shade, shade.mix(night, 0.6)}));
}

/** The side of a pillar of rock, `fall` below the edge of its top. It is fluted by the rain, and
 *  grass hangs over its edge. */
Colour cliff(const Surface& kind, double x, double fall, double half, uint32_t seed) {
    // Treats the pillar as a round column: `turn` is the angle at which x lies on it and `around`
    // the length along its skin. At x = half / 2 that is 0.52 * half, at the edge 1.57 * half, so
    // the noise is squeezed towards the sides as on a real curve. The clamp keeps asin() within
    // its domain.
    const double turn = std::asin(std::clamp(x / half, -1.0, 1.0)), around = turn * half;
    const double fringe = 5 + 26 * std::pow(wave(around * 0.05, 3, seed + 1, 3), 2);
    const double blades = wave(around * 0.3, fall * 0.05, seed + 2, 2);
    if (fall < fringe * (0.5 + blades))
        return night.mix(kind.colour, std::clamp(0.35 + 0.7 * (blades - 0.2), 0.0, 1.0));
    // Shifts the flutes sideways as they descend, so that they wander instead of running straight
    // down.
    const double bent = around + 14 * wave(around * 0.01, fall * 0.012, seed + 3, 2);
    const double flutes = wave(bent * 0.045, fall * 0.007, seed + 4, 4);
    // One layer of rock is about 70 units high, and the noise makes its border uneven. `step` runs
    // from 0 at the top of a layer to 1 at its foot.
    const double layer = fall / 70 + 3.4 * wave(around * 0.007, fall * 0.003, seed + 5, 3),
                 step = layer - std::floor(layer);
    // The noise takes the number of the layer, not the height, so a ledge breaks off at different
    // places in each layer.
    const double broken = ramp(0.35, 0.6, wave(around * 0.02, std::floor(layer) * 7, seed + 6, 2));
    // Brightest at turn = -0.7, which is x = -0.64 * half. Right of about 0.76 * half the cosine
    // is negative and only the base of 0.2 is left.
    double bright = 0.2 + 0.52 * std::max(0.0, std::cos(turn + 0.7)); // light from the left
    bright *= 0.3 + 1.3 * flutes;
    // The top of a broken layer catches light and its foot lies in shade. This is added after the
    // flutes have been multiplied in, so it shows in dark flutes too.
    bright += broken * (0.2 * ramp(0.1, 0, step) - 0.16 * ramp(0.8, 1, step));
    bright *= 1 - 0.45 * ramp(0.02, 0.004, std::abs(flutes - 0.4)); // clefts
    bright *= 0.6 + 0.4 * ramp(0, 16, fall - fringe);
    const double moss = ramp(0.55, 0.72, wave(around * 0.03, fall * 0.02, seed + 7, 3)) *
                        ramp(0.2, 0, step) * broken;
    return night.mix(kind.underside.mix(white, 0.22).mix(kind.colour, 0.6 * moss),
                     std::clamp(bright, 0.0, 1.0));
}

/** A rope from a platform to a beam that sticks out of the wall above it. */
void paintRope(Canvas& body, double x, double height) {
    const Colour hemp = agedPaper.mix(night, 0.25);
    body.stroke(line(x, 0, x, -height), 4.5, hemp.mix(night, 0.5));
    // Short slanted strokes, 7 units apart, make the strands of the twisted rope.
    for (double y = -6; y > -height; y -= 7)
        body.stroke(line(x - 1.6, y, x + 1.6, y - 4), 2, hemp.mix(white, 0.2));
    body.fill(box(x - 12, -height - 16, 24, 22, 3),
              Paint::down(-height - 16, -height + 6, {wood.mix(white, 0.3), wood.mix(night, 0.5)}));
    body.stroke(disc(x, -height - 5, 6), 1.4, wood.mix(night, 0.6));
    body.fill(box(x - 5, -height + 2, 10, 7, 2), stone.mix(night, 0.3));
    body.fill(disc(x, -3, 5), hemp);
}

Thing ledge(const Entry& wish) {
    const Surface& kind = surface(wish);
    // `half` and `deep` are half of what the entry gives, because the surface extends to both
    // sides of its point.
    const double half = number(wish, "width", 240) / 2, deep = number(wish, "depth", 64) / 2,
                 drop = number(wish, "drop", kind.drop), posts = number(wish, "posts"),
                 ropes = number(wish, "ropes"), mist = number(wish, "mist", 0.6);
    // The surface reaches `deep` above and below its point; ropes may need more room above, and
    // the front or the posts hang below. Rock of the default size without ropes or posts takes 270
    // across, 56 above and 32 + 150 + 16 = 198 below.
    Thing made{half * 2 + 30, std::max(deep, ropes) + 24, deep + std::max(drop, posts) + 16};
    made.flat = true;
    // Derived from the size, so a ledge keeps its outline whenever it is painted. Natural ledges
    // of equal width and drop share the same noise.
    const uint32_t seed = uint32_t(half + drop * 7);
    // `kind` may be captured by reference because it refers to the static table in surface().
    made.paint = [=, &kind](Easel& easel) {
        // The posts begin behind the front part of the surface, which is drawn over them
        // afterwards and hides their upper ends.
        for (const double share : {-0.86, -0.3, 0.3, 0.86})
            if (posts > 0) post(easel.body, half * share, deep * 0.6, posts + deep, wood);
        // The surface gets a canvas of its own because eachPoint() overwrites pixels. Painted
        // straight onto the body, the fading foot of a pillar would wipe out what is behind it
        // instead of veiling it.
        Canvas top = easel.body.blank();
        // How far outside the surface a point lies: 1 is the edge.
        const auto outside = [&](double x, double y, double narrower) {
            // The larger of the two ratios gives straight edges. As y grows towards the back, the
            // surface narrows: with half = 120 it reaches 126 at the front and 114 at the back.
            if (kind.built)
                return std::max(std::abs(x) / (half * narrower * (1 - 0.05 * y / deep)),
                                std::abs(y) / deep);
            // An ellipse whose radius is scaled by noise at each point, which frays its edge.
            const double uneven = 0.84 + 0.3 * wave(x * 0.02, y * 0.03 + 9, seed);
            return std::hypot(x / (half * narrower * uneven), y / (deep * uneven));
        };
        /** How far below the edge of an uneven surface a point lies; `drop` if there is none above
         *  it. */
        const auto below = [&](double x, double y) {
            constexpr double kMost = 1.14; // of an uneven edge
            const double across = x / half / kMost;
            // Half the height, at this x, of an ellipse that encloses the uneven surface. Beyond
            // its sides the root is clamped to 0.
            const double reach = deep * kMost * std::sqrt(std::max(0.0, 1 - across * across));
            // Skips the stretch in which no surface can lie: for y = -200 and reach = 36 the
            // search starts at 164. The start may already exceed `drop`, so callers must treat
            // anything from `drop` upward as a miss.
            double fall = std::max(0.0, std::floor(-reach - y));
            // Climbs one unit at a time until it meets the surface; once above the enclosing
            // ellipse there is nothing left to meet.
            while (fall < drop && outside(x, y + fall, 1) >= 1)
                fall = y + fall > reach ? drop : fall + 1;
            return fall;
        };
        eachPoint(top, [&](double x, double y) -> Colour {
            const double away = outside(x, y, 1);
            // Light from the left: 1.22 at the left edge, 1 in the middle, 0.78 at the right.
            const double side = 1 - 0.22 * x / half;
            if (away < 1) {
                // Stretching y by 1.6 foreshortens the pattern, and the offset of x keeps that
                // coordinate positive. The back is lighter than the front, and a built surface
                // gets a darker rim.
                const double bright = kind.pattern(x + half * 3, y * 1.6 + 700) * side *
                                      (1.08 + 0.16 * y / deep) *
                                      (kind.built && away > 0.95 ? 0.7 : 1);
                // Up to 1 the colour rises out of the night; beyond it white is mixed in, at most
                // by half. A brightness of 1.4 gives 0.22 of white.
                return bright < 1 ? night.mix(kind.colour, std::max(0.0, bright))
                                  : kind.colour.mix(white, std::min(0.5, (bright - 1) * 0.55));
            }
            if (!kind.built) { // a pillar, whose foot is lost in the mist
                // The pillar shows only on the near side; behind the middle its top would hide it.
                if (y > 0) return night.fade(0);
                const double fall = below(x, y), share = fall / drop;
                const double bumps = wave(fall * 0.02, x < 0 ? 3 : 60, seed + 8, 3);
                // The pillar tapers quickly under the edge and slowly further down. The left and
                // right sides read different noise, so its outline isn't symmetrical.
                const double width =
                    half * (1 - 0.3 * std::sqrt(share) + 0.3 * share * (bumps - 0.3));
                // Must come before cliff(), which expects a point within the width.
                if (share >= 1 || std::abs(x) > width) return night.fade(0);
                // With the default mist of 0.6 the pillar begins to fade at 0.4 of its drop and is
                // gone at the end.
                return cliff(kind, x, fall, width, seed).fade(ramp(1, 1 - mist, share));
            }
            // Looks upward in steps of 3 for the surface above this point; the first hit tells how
            // far down the front it lies. Points beside the platform never hit and stay
            // transparent.
            for (double fall = 2; fall < drop; fall += 3) {
                const double share = fall / drop;
                if (y + fall > deep || outside(x, y + fall, 1) >= 1) continue;
                // A front lower than 30 shows the ends of boards, 40 wide with gaps of 6; a higher
                // one shows blocks. The entry's own drop decides this, not the material. 4600 is
                // 100 boards, so it keeps fmod() positive without shifting the boards.
                const double stones = drop < 30
                                          ? 0.7 + 0.4 * (std::fmod(x + 4600, 46) < 40)
                                          : pattern::blocks(x + 4000, fall + 400, 15, 44, 1.8);
                return night.mix(kind.underside,
                                 std::clamp(stones * side * (0.95 - 0.6 * share), 0.0, 1.0));
            }
            return night.fade(0);
        });
        easel.body.draw(top);
        // Drawn after the surface, so that the knots lie on top of it.
        for (const double share : {-0.9, 0.9})
            if (ropes > 0) paintRope(easel.body, half * share, ropes);
    };
    return made;
}

/** A step of cut stones: its front, and its tread with an edge that feet have polished. */
void paintStep(Easel& easel, double top, double high, double half, const Colour& shade) {
    Canvas& body = easel.body;
    // The front starts at 0.56 of the height while the tread reaches 0.6, so the two overlap and
    // no gap can show between them.
    const double front = top + high * 0.56;
    body.fill(box(-half, top, half * 2, high * 0.6),
              Paint::down(top, front, {shade.mix(night, 0.12), shade.mix(white, 0.5)}));
    body.fill(box(-half, front, half * 2, high * 0.46),
              Paint::down(front, top + high, {shade.mix(night, 0.36), shade.mix(night, 0.66)}));
    // The step is already painted as a whole; this only veils each stone with a slightly different
    // darkness and draws its joint. The last stone is cut off at the edge.
    for (double x = -half; x < half;) {
        const double wide = easel.chance.between(34, 64), end = std::min(x + wide, half);
        body.fill(box(x, top, end - x, high), night.fade(easel.chance.between(0, 0.2)));
        body.fill(box(end - 0.6, top + 1, 1.2, high), night.fade(0.3));
        x = end;
    }
}

/** A step of natural stones, each as nature made it: worn treads, dark fronts, and moss where
 *  nobody treads. */
void paintRoughStep(Easel& easel, double top, double high, double half, const Colour& shade) {
    Canvas& body = easel.body;
    const double foot = top + high;
    // A dark bed behind the stones, which shows through the joints between them.
    body.fill(box(-half + 4, top + high * 0.3, half * 2 - 8, high * 0.8), night.mix(shade, 0.16));
    for (double x = -half; x < half - 12;) {
        const double wide = easel.chance.between(40, 74);
        // A rest of less than 26 goes to the last stone, so no sliver remains. With half = 75, a
        // stone from 10 to 55 would leave 20, so it runs on to 75.
        const double end = x + wide > half - 26 ? half : x + wide;
        const double sunk = easel.chance.between(-2, 2), lip = top + high * 0.6 + sunk;
        const double left = x + 1.5, right = end - 1.5;
        const Colour own = shade.mix(night, easel.chance.between(0, 0.2));
        // The inner closure copies `from`, `to` and `bulge`, as they are gone once block()
        // returns.
        const auto block = [=](double from, double to, double bulge) {
            return [=](cairo_t* pen) {
                cairo_move_to(pen, left + 3, from);
                cairo_curve_to(pen, left + 12, from - bulge, right - 12, from - bulge, right - 3,
                               from);
                cairo_curve_to(pen, right + 2, from + 2, right + 2, to - 2, right - 3, to);
                cairo_curve_to(pen, right - 14, to + bulge, left + 14, to + bulge, left + 3, to);
                cairo_curve_to(pen, left - 2, to - 2, left - 2, from + 2, left + 3, from);
                cairo_close_path(pen);
            };
        };
        // The front begins 3 above the lip, and the tread is painted after it to cover that seam.
        body.fill(block(lip - 3, foot + sunk, 1.5),
                  Paint::down(lip, foot, {own.mix(night, 0.4), own.mix(night, 0.82)}));
        body.fill(block(top + sunk, lip, 2),
                  Paint::down(top, lip,
                              {own.mix(night, 0.22), own.mix(white, 0.14), own.mix(white, 0.5)}));
        body.stroke(line(left + 6, lip + 1, right - 6, lip + 1), 1.6, own.mix(white, 0.72));
        for (int tuft = 0; tuft < 3; ++tuft) {
            // Moss grows at one of the two ends of the stone, next to a joint.
            const double at = easel.chance.between(0, 1) < 0.5 ? left : right;
            body.fill(oval(at + easel.chance.between(-5, 5), lip + easel.chance.between(-1, 5),
                           easel.chance.between(3, 7), easel.chance.between(1.6, 3)),
                      Colour(0x5c7a44).mix(night, easel.chance.between(0, 0.4)));
        }
        x = end;
    }
}

/** A boulder beside steps, sunk into the ground. */
void paintBoulder(Easel& easel, double x, double y, double size, const Colour& shade) {
    easel.body.fill(oval(x + 2, y + 2, size * 1.15, size * 0.34), night.fade(0.4));
    easel.body.fill(
        stretched(outline("M-1 0.1 C-1.1 -0.5 -0.6 -0.95 -0.1 -1 C0.5 -1 1 -0.6 1 0.1 Q0 0.4 -1 "
                          "0.1 Z"),
                  x, y, size, size),
        Paint::down(y - size, y + size * 0.2,
                    {shade.mix(white, 0.34), shade.mix(night, 0.16), shade.mix(night, 0.66)}));
}

/** Steps up a slope or a wall, from their foot. `rough` ones are laid between boulders, others
 *  between walls of stone. `lean` is how far to the right their head lies. */
Thing stairs(const Entry& wish) {
    const double half = number(wish, "width", 150) / 2, height = number(wish, "height", 90);
    const double lean = number(wish, "lean");
    const Colour shade = colour(wish, "stone", stone);
    const bool rough = find(wish, "rough");
    // The thing is centred on the foot of the stairs, so the lean is counted on both sides.
    Thing made{half * 2 + 70 + 2 * std::abs(lean), height + 30, 18};
    made.flat = true;
    made.paint = [=](Easel& easel) {
        // Slants everything painted afterwards: the foot stays in place and the head moves by
        // `lean`. With lean = 60 and height = 90, a point 45 up moves 30 to the right.
        const cairo_matrix_t slant{1, 0, -lean / height, 1, 0, 0};
        cairo_transform(easel.body.pen(), &slant);
        constexpr double kFarther = 0.88; // each step looks lower than the last
        const double narrower = rough ? 0.3 : 0.22;
        const int count = std::max(3, int(height / (rough ? 20 : 17)));
        // A geometric series scaled so that rise(0) is 0 and rise(count) is the full height. The
        // default stairs have 5 plain steps, the lowest about 22.9 high and the highest about
        // 13.7.
        const auto rise = [=](int step) {
            return height * (1 - std::pow(kFarther, step)) / (1 - std::pow(kFarther, count));
        };
        const auto halfAt = [=](double up) { return half * (1 - narrower * up / height); };
        // From the head down, because each step reaches a little below its foot and the nearer one
        // must cover that.
        for (int step = count - 1; step >= 0; --step) {
            const double foot = rise(step), high = rise(step + 1) - foot;
            (rough ? paintRoughStep : paintStep)(easel, -foot - high, high, halfAt(foot), shade);
        }
        for (const double side : {-1.0, 1.0}) {
            if (rough) {
                // A boulder at every second step, the farthest first so that nearer ones overlap
                // it; they shrink by up to a fifth towards the head.
                for (int step = count; step >= 0; step -= 2)
                    paintBoulder(easel, side * (halfAt(rise(step)) + 6), -rise(step) + 6,
                                 easel.chance.between(13, 22) * (1 - 0.2 * step / count), shade);
                continue;
            }
            // A low wall: the top is lit, and its inner side throws a shadow on the steps.
            const double head = halfAt(height);
            // A strip along one side, between two distances from the edge of the steps. `side`
            // mirrors it and `lift` raises it without changing its shape.
            const auto slope = [=](double inner, double outer, double lift) {
                return [=](cairo_t* pen) {
                    cairo_move_to(pen, side * (half + inner), 8 - lift);
                    cairo_line_to(pen, side * (half + outer), 8 - lift);
                    cairo_line_to(pen, side * (head + outer * 0.8), -height - lift);
                    cairo_line_to(pen, side * (head + inner * 0.8), -height - lift);
                    cairo_close_path(pen);
                };
            };
            // With light from the left, the left wall throws the darker shadow.
            easel.body.fill(slope(-12, 2, 0), night.fade(side < 0 ? 0.42 : 0.22));
            easel.body.fill(slope(-2, 17, 0), shade.mix(night, 0.6));
            // The same strip as the wall below it, 11 higher; what stays uncovered is the visible
            // side of the wall.
            easel.body.fill(
                slope(-2, 17, 11),
                Paint::down(-height, 0, {shade.mix(white, 0.12), shade.mix(white, 0.36)}));
            // The end of the wall at its foot: it spans the same -2 to 17 beyond the steps, and
            // its 11 units of height match the lift.
            easel.body.fill(box(side * (half + 7.5) - 9.5, -3, 19, 11),
                            Paint::down(-3, 8, {shade.mix(night, 0.2), shade.mix(night, 0.6)}));
        }
    };
    return made;
}

Thing ladder(const Entry& wish) {
    const double height = number(wish, "height", 200);
    Thing made{60, height + 8, 8};
    made.flat = true;
    made.paint = [=](Easel& easel) {
        for (double y = -12; y > -height; y -= 20)
            easel.body.fill(box(-20, y, 40, 6, 2),
                            Paint::down(y, y + 6, {wood.mix(white, 0.3), wood}));
        // The rails come last and cover the ends of the rungs.
        for (const double x : {-20.0, 20.0}) post(easel.body, x, 0, -height, wood.mix(night, 0.2));
    };
    return made;
}

/** A hanging bridge from its point to the one that lies `to` away. */
Thing bridge(const Entry& wish) {
    const Spot to = spot(wish, "to", {200, 0});
    const Colour shade = colour(wish, "wood", wood);
    constexpr double half = 24, rail = 46;
    const double sag = number(wish, "sag", 26);
    // The point is one end of the bridge and not its middle, so the width counts the span twice.
    // Whether the far end lies higher or lower decides which side needs the extra room.
    Thing made{2 * std::abs(to.x) + 80, std::max(0.0, to.y) + rail + 20,
               std::max(0.0, -to.y) + sag + half + 20};
    made.flat = true;
    made.paint = [=](Easel& easel) {
        // A parabola below the straight line between the ends: 4 * share * (1 - share) is 1 in the
        // middle, so it hangs by exactly `sag` there. `to` counts y upward, hence the minus.
        const auto at = [=](double share) {
            return Spot{to.x * share, -to.y * share + 4 * sag * share * (1 - share)};
        };
        const int count = std::max(6, int(std::hypot(to.x, to.y) / 15));
        const auto rope = [&](double lift, double thick) {
            for (int part = 0; part < count; ++part) {
                const Spot from = at(double(part) / count), end = at((part + 1.0) / count);
                easel.body.stroke(line(from.x, from.y - lift, end.x, end.y - lift), thick,
                                  agedPaper.mix(night, 0.4));
            }
        };
        // The far rail goes first, so that the planks and posts are in front of it.
        rope(half + rail, 3);
        for (int part = 0; part <= count; ++part) {
            const Spot place = at(double(part) / count);
            const double uneven = easel.chance.between(-2, 2);
            // Every third plank carries a post on each side, painted before the plank so that the
            // plank covers its foot.
            if (part % 3 == 0)
                for (const double side : {-half, half})
                    easel.body.stroke(line(place.x, place.y + side, place.x, place.y + side - rail),
                                      3, shade.mix(night, 0.3));
            // A dark plank with a narrower, lighter one shifted up on it, which leaves a dark rim
            // as its thickness.
            easel.body.stroke(
                line(place.x - 4, place.y - half + uneven, place.x + 4, place.y + half), 12,
                shade.mix(night, 0.5));
            easel.body.stroke(
                line(place.x - 5, place.y - half + uneven - 2, place.x + 3, place.y + half - 3), 9,
                shade.mix(part % 2 ? white : night, 0.12));
        }
        // The near posts stand `half` below the middle line and are `rail` high, so their tops are
        // at 46 - 24 = 22 above it.
        rope(rail - half, 3.4);
    };
    return made;
}

/** A spider's web, around its point. */
Thing web(const Entry& wish) {
    const double radius = number(wish, "width", 260) / 2;
    Thing made{radius * 2 + 10, radius + 5, radius + 5};
    made.flat = find(wish, "under");
    made.paint = [=](Easel& easel) {
        constexpr int spokes = 13, rings = 8;
        const auto at = [&](int spoke, double share) {
            // The sines make the spokes uneven in angle and length, yet the same in every web;
            // only the drops are left to chance.
            const double turn = 6.2832 * spoke / spokes + 0.14 * std::sin(spoke * 2.3),
                         reach = radius * share * (0.82 + 0.18 * std::sin(spoke * 1.7));
            return Spot{std::cos(turn) * reach, std::sin(turn) * reach};
        };
        const Colour silk = white.fade(0.5);
        for (int spoke = 0; spoke < spokes; ++spoke) {
            const Spot end = at(spoke, 1);
            easel.glow.stroke(line(0, 0, end.x, end.y), 1.5, silk);
            for (int ring = 1; ring <= rings; ++ring) {
                // Dividing by 8.6 keeps the outermost of the 8 rings at 0.93, so the spokes stick
                // out beyond it. The remainder brings the last thread back to spoke 0; at(13)
                // would miss it because of the sines.
                const Spot from = at(spoke, ring / 8.6), to = at((spoke + 1) % spokes, ring / 8.6);
                easel.glow.stroke(
                    [=](cairo_t* pen) {
                        cairo_move_to(pen, from.x, from.y);
                        // Pulls both control points towards the centre, so the threads curve
                        // inward between the spokes.
                        const double bend = 0.86;
                        cairo_curve_to(pen, from.x * bend, from.y * bend, to.x * bend, to.y * bend,
                                       to.x, to.y);
                    },
                    1.1, silk);
                if (easel.chance.between(0, 1) < 0.3)
                    easel.glow.fill(disc(from.x, from.y, 2.2), white.fade(0.8));
            }
        }
    };
    return made;
}

/** Light that falls from above on its point: of the moon, of a hatch, of a spotlight. */
Thing beam(const Entry& wish) {
    const double half = number(wish, "width", 260) / 2, height = number(wish, "height", 420),
                 tilt = number(wish, "tilt"), strong = number(wish, "strength", 0.34);
    const Colour light = colour(wish, "light", paleGold);
    Thing made{half * 2 + 2 * std::abs(tilt) + 20, height, half * 0.4 + 8};
    made.flat = !find(wish, "over");
    made.lamps = {{{0, 0}, half * 1.5, light}};
    made.paint = [=](Easel& easel) {
        eachPoint(easel.glow, [&](double x, double y) {
            const double up = std::clamp(y / height, 0.0, 1.0);
            // The beam narrows upward to 0.38 of its width: by default from 130 on each side to
            // about 49.
            const double wide = half * (1 - 0.62 * up);
            const double across = (x - tilt * up) / wide;
            // Below the point the light ends in half an ellipse, the near part of the pool on the
            // ground.
            const double low = y < 0 ? std::hypot(x / half, y / (half * 0.4)) : 0;
            const double soft = std::max(0.0, 1 - across * across) * std::max(0.0, 1 - low);
            const double dust = 0.8 + 0.4 * wave(x * 0.02 - y * 0.003, y * 0.004, 31);
            // The upper quarter fades out, so the beam has no hard end.
            return light.fade(std::min(0.9, strong * soft * dust * ramp(1, 0.75, up)));
        });
    };
    return made;
}

/** A circle of signs on the ground, where somebody powerful stands. */
Thing seal(const Entry& wish) {
    const double radius = number(wish, "width", 260) / 2;
    const Colour light = colour(wish, "light", ember);
    Thing made{radius * 2.3, radius * 0.8, radius * 0.8};
    made.flat = true;
    made.lamps = {{{0, 0}, radius * 1.3, light}};
    made.paint = [=](Easel& easel) {
        Canvas& glow = easel.glow;
        // Lays the circle flat: everything after this is drawn as if seen from above.
        cairo_scale(glow.pen(), 1, 1 / kSlant);
        glow.fill(
            disc(0, 0, radius * 1.12),
            Paint::around(0, 0, radius * 1.12, {light.fade(0.3), light.fade(0.16), light.fade(0)}));
        for (const auto& [share, thick] :
             {std::pair{1.0, 4.0}, {0.93, 1.6}, {0.66, 2.4}, {0.3, 1.6}})
            glow.stroke(disc(0, 0, radius * share), thick, light.mix(white, 0.3).fade(0.75));
        // The signs sit at 0.795, midway between the rings at 0.66 and 0.93, and are turned about
        // the centre in steps of 45 degrees. The petals are turned by a further 22.5 to point
        // between them.
        for (int sign = 0; sign < 8; ++sign)
            glow.stroke(
                moved(stretched(trigram(sign), 0, -0.795 * radius, 0.26 * radius, 0.15 * radius), 0,
                      0, 1, sign * 45),
                radius * 0.034, light.mix(white, 0.4).fade(0.8));
        // In their middle, a lotus.
        for (int petal = 0; petal < 8; ++petal)
            glow.stroke(
                moved(stretched(outline("M0 -0.3 C-0.2 -0.42 -0.16 -0.54 0 -0.64 C0.16 -0.54 "
                                        "0.2 -0.42 0 -0.3 Z"),
                                0, 0, radius, radius),
                      0, 0, 1, petal * 45 + 22.5),
                1.8, light.mix(white, 0.2).fade(0.6));
    };
    return made;
}

} // namespace

// The makers are local to this unit, so this table is the way to reach them.
Things ledges() {
    return {{"ledge", ledge}, {"stairs", stairs}, {"ladder", ladder}, {"bridge", bridge},
            {"web", web},     {"beam", beam},     {"seal", seal}};
}
