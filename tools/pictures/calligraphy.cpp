/*
 * Turns a few places of a brush into the closed outline of each stroke. `drawn` first lays a
 * smooth, dense curve through the places of a stroke; `addMark` then walks along one side of it,
 * around the end, back along the other side and around the start, with `edge` giving the border of
 * the brush at each step. `placed` does this for all strokes of a character and scales it to its
 * position. The streaks take the same curves but send thin pieces near their ends through
 * `addMark`. The paths hold copies of their arguments, so they can be used later.
 */
#include "tools/pictures/calligraphy.h"

#include "tools/painting/noise.h"
#include "tools/painting/paths.h"

#include <array>
#include <cmath>
#include <numbers>

namespace {

/** A place of the brush, in hundredths of the character, and how wide its mark is there. */
struct Touch {
    // x runs right and y down, so (0, 0) is the upper left; a few places lie slightly outside 0 to
    // 100.
    double x, y, wide;
};
/** The way of the brush. A place that is named twice is a corner. */
using Stroke = std::vector<Touch>;

// The first index is the `number` of the character. A stroke needs at least one place. The two
// entries of a corner must have equal coordinates, but their widths may differ, as in {84, 17,
// 11}, {84, 17, 12}.
const std::array<std::vector<Stroke>, 4> kName = {{
    // 空
    {{{47, 1, 5}, {51, 7, 11}, {54, 14, 7}},
     {{17, 19, 6}, {16, 27, 11}, {10, 37, 3}},
     {{17, 23, 9}, {45, 20, 5}, {84, 17, 11}, {84, 17, 12}, {81, 25, 7}, {74, 32, 1.5}},
     {{40, 26, 9}, {36, 38, 7}, {20, 51, 1.5}},
     {{59, 25, 5}, {66, 35, 8}, {78, 45, 12}, {82, 48, 5}},
     {{27, 60, 9}, {48, 58, 5.5}, {72, 56, 10}},
     {{50, 60, 10}, {49, 74, 7}, {50, 88, 8}},
     {{7, 93, 10}, {45, 90, 5.5}, {80, 89, 10}, {93, 92, 11}}},
    // 谷
    {{{37, 5, 10}, {31, 17, 8}, {16, 30, 1.5}},
     {{60, 5, 5}, {69, 14, 9}, {82, 27, 13}, {86, 31, 5}},
     {{50, 22, 10}, {38, 42, 8}, {22, 56, 5}, {3, 66, 1.5}},
     {{50, 25, 5}, {64, 43, 8}, {82, 57, 15}, {99, 61, 2}},
     {{29, 64, 10}, {31, 78, 7}, {34, 94, 8}},
     {{30, 66, 7}, {50, 64, 5}, {71, 62, 11}, {71, 62, 12}, {69, 76, 8}, {65, 94, 7}},
     {{35, 90, 6}, {50, 89, 5}, {65, 88, 7}}},
    // 幽
    {{{50, 1, 11}, {49, 40, 6.5}, {50, 84, 8}},
     {{33, 15, 8}, {27, 27, 5}, {20, 36, 6}, {20, 36, 6}, {28, 35, 4.5}, {36, 32, 6}},
     {{41, 27, 8}, {33, 43, 5}, {20, 61, 7}, {20, 61, 7}, {30, 59, 4.5}, {40, 56, 6}},
     {{35, 47, 4}, {39, 56, 8}, {43, 65, 9}},
     {{71, 13, 8}, {65, 25, 5}, {58, 35, 6}, {58, 35, 6}, {66, 34, 4.5}, {74, 31, 6}},
     {{79, 25, 8}, {71, 42, 5}, {58, 60, 7}, {58, 60, 7}, {68, 58, 4.5}, {78, 55, 6}},
     {{73, 46, 4}, {77, 55, 8}, {81, 64, 9}},
     {{8, 24, 11}, {9, 55, 7}, {10, 86, 11}, {10, 86, 11}, {50, 84, 5.5}, {88, 83, 8}},
     {{92, 18, 12}, {91, 55, 8}, {90, 95, 7}}},
    // 冥
    {{{15, 8, 6}, {14, 17, 11}, {8, 28, 3}},
     {{15, 12, 9}, {48, 9, 5}, {87, 6, 11}, {87, 6, 12}, {84, 15, 7}, {77, 23, 1.5}},
     {{32, 21, 10}, {32, 38, 6.5}, {33, 58, 8}},
     {{33, 23, 6}, {50, 21, 4.5}, {68, 20, 10}, {68, 20, 11}, {67, 38, 8}, {67, 58, 8}},
     {{37, 38, 5}, {50, 37, 4}, {63, 37, 5}},
     {{35, 54, 6}, {50, 53, 4.5}, {66, 53, 6}},
     {{47, 60, 4}, {50, 65, 9}, {53, 70, 6}},
     {{5, 77, 10}, {45, 74, 5.5}, {80, 73, 9}, {95, 75, 11}},
     {{37, 80, 10}, {31, 89, 8}, {12, 101, 1.5}},
     {{59, 79, 5}, {70, 87, 8}, {85, 97, 13}, {90, 101, 5}}},
}};

constexpr int kSteps = 24; // between two places

/** Places along a smooth curve through those of the stroke. */
Stroke drawn(const Stroke& stroke) {
    Stroke places;
    const int last = static_cast<int>(stroke.size()) - 1;
    const auto at = [&](int place) {
        // Clamping repeats the first and last places, which gives the curve a neighbour beyond
        // both ends.
        return stroke[static_cast<size_t>(std::clamp(place, 0, last))];
    };
    const auto isCorner = [&](int place) {
        // The range matters: past an end, clamped places are equal too and would pass for a
        // corner.
        return at(place).x == at(place + 1).x && at(place).y == at(place + 1).y && place >= 0 &&
               place < last;
    };
    for (int place = 0; place < last; ++place) {
        // The step between two equal places has no length and would add 24 points on one spot.
        if (isCorner(place)) continue;
        const Touch from = at(place), to = at(place + 1);
        // At a corner the outer neighbour coincides with the end of the piece, so the curve takes
        // no direction from the other side and the bend stays sharp.
        const Touch before = isCorner(place - 1) ? from : at(place - 1),
                    after = isCorner(place + 1) ? to : at(place + 2);
        for (int step = 0; step < kSteps; ++step) {
            const double t = step / double(kSteps);
            // A cubic through b at t = 0 and c at t = 1, whose slope at b is (c - a) / 2;
            // neighbouring pieces therefore join smoothly. Evenly spaced values 0, 10, 20, 30 give
            // 15 halfway.
            const auto between = [t](double a, double b, double c, double d) {
                return b +
                       0.5 * t *
                           (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
            };
            // The width eases in and out: at a quarter of the way from 5 to 11 it is 5.94, not
            // 6.5, and it doesn't overshoot as the cubic might.
            places.push_back({between(before.x, from.x, to.x, after.x),
                              between(before.y, from.y, to.y, after.y),
                              std::lerp(from.wide, to.wide, t * t * (3 - 2 * t))});
        }
    }
    // Pieces stop one step before their end, so the last place is added here. Three places without
    // a corner give 2 * 24 + 1 = 49.
    places.push_back(at(last));
    return places;
}

double directionAt(const Stroke& places, size_t place) {
    // Measured between the neighbours on both sides, and one-sided at the ends. A stroke of one
    // place gives direction 0.
    const Touch &from = places[place > 0 ? place - 1 : 0],
                &to = places[std::min(place + 1, places.size() - 1)];
    return std::atan2(to.y - from.y, to.x - from.x);
}

/** The edge of the brush's mark in a direction. The mark is an oval whose tip points to the upper
 *  left, as the brush is held. */
Touch edge(const Touch& place, double direction) {
    // The tilt in radians and the half axes of the oval, as shares of the width.
    constexpr double kTip = 0.9, kLong = 0.6, kShort = 0.42;
    const double along = kLong * std::cos(direction - kTip),
                 across = kShort * std::sin(direction - kTip);
    // Finds the point of the tilted oval that lies farthest in the given direction. With a width
    // of 10 it is 6 away along the tip and 4.2 across it, so a stroke's thickness depends on where
    // it heads. The divisor can't be 0, as sine and cosine don't vanish together.
    const double reach = place.wide / std::hypot(along, across);
    const double right = reach * kLong * along, down = reach * kShort * across;
    return {place.x + right * std::cos(kTip) - down * std::sin(kTip),
            place.y + right * std::sin(kTip) + down * std::cos(kTip), 0};
}

void addMark(cairo_t* pen, const Stroke& places) {
    constexpr double quarter = std::numbers::pi / 2;
    const auto to = [&](const Touch& place, double direction) {
        const Touch spot = edge(place, direction);
        cairo_line_to(pen, spot.x, spot.y);
    };
    // Without it the first line would start from the end of the previous stroke.
    cairo_new_sub_path(pen);
    for (size_t place = 0; place < places.size(); ++place)
        to(places[place], directionAt(places, place) - quarter);
    const double end = directionAt(places, places.size() - 1), begin = directionAt(places, 0);
    // Half a turn in steps of 10 degrees, from the side just drawn to the opposite one.
    for (int turn = -9; turn <= 9; ++turn) to(places.back(), end + turn * quarter / 9);
    // Counts down with an unsigned index: the test comes before the decrement, so place 0 is
    // included and the loop ends there.
    for (size_t place = places.size(); place-- > 0;)
        to(places[place], directionAt(places, place) + quarter);
    // Goes on from 90 to 270 degrees, which leads back to the first point.
    for (int turn = 9; turn <= 27; ++turn) to(places.front(), begin + turn * quarter / 9);
    cairo_close_path(pen);
}

Path placed(int number, double x, double y, double size,
            const std::function<void(cairo_t*, const Stroke&)>& add) {
    // `number` isn't checked, so it must be a valid index of `kName`.
    return [=](cairo_t* pen) {
        cairo_save(pen);
        cairo_translate(pen, x - size / 2, y - size / 2);
        cairo_scale(pen, size / 100, size / 100);
        for (const Stroke& stroke : kName[static_cast<size_t>(number)]) add(pen, drawn(stroke));
        // Undoes the shift and scale only; cairo doesn't keep the path in the saved state, so the
        // strokes added remain.
        cairo_restore(pen);
    };
}

} // namespace

Path brushed(int number, double x, double y, double size) {
    return placed(number, x, y, size, addMark);
}

Path dryStreaks(int number, double x, double y, double size) {
    return placed(number, x, y, size, [](cairo_t* pen, const Stroke& places) {
        // A stroke of two places has 25 points and is left out; two curved pieces give 49 and
        // pass.
        if (places.size() < 2 * kSteps) return;
        // Seeded with the start of the stroke, so the same stroke gets the same streaks at each
        // call: (47, 1) gives 4701.
        Chance chance(static_cast<uint32_t>(places.front().x * 100 + places.front().y));
        for (int bristle = -4; bristle <= 4; ++bristle) {
            const double count = static_cast<double>(places.size());
            const size_t begin = static_cast<size_t>(count * chance.between(0.55, 0.95)),
                         end = static_cast<size_t>(count * std::min(chance.between(0.9, 1.2), 1.0));
            // The end may be drawn before the beginning. Adding to `begin` avoids a difference
            // that would wrap around below zero, and also drops streaks of fewer than 4 places.
            if (begin + 4 > end) continue;
            Stroke streak;
            for (size_t place = begin; place < end; ++place) {
                const double side = directionAt(places, place) + std::numbers::pi / 2;
                // Nine bristles spread sideways to about 0.45 of the local width; the small random
                // part makes each line tremble.
                const double aside = places[place].wide * (bristle + chance.between(0, 0.1)) * 0.11;
                // Lets the streak widen from nothing to about 0.9, as the brush gradually runs
                // dry.
                const double share = double(place - begin) / double(end - begin);
                streak.push_back({places[place].x + aside * std::cos(side),
                                  places[place].y + aside * std::sin(side), 0.9 * share});
            }
            if (end == places.size()) { // through the round end of the mark
                const double way = directionAt(streak, streak.size() - 1);
                // The rounded end reaches at most 0.6 of the width past the last place, so a full
                // width more carries the streak through it.
                Touch beyond = streak.back();
                beyond.x += places.back().wide * std::cos(way);
                beyond.y += places.back().wide * std::sin(way);
                streak.push_back(beyond);
            }
            addMark(pen, streak);
        }
    });
}
