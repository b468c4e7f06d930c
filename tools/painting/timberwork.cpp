/*
 * Paints wooden parts of buildings and the stone drums, each function from back to front, so that
 * details cover their ground. They share no state but the colours. Brackets and drums are placed
 * evenly around x = 0, while beams and name boards stand where they are told.
 */
#include "tools/painting/timberwork.h"

#include "tools/painting/paths.h"

#include <algorithm>

using namespace palette;

namespace architecture {

constexpr Colour kStone = 0x9098a0;

void beam(Canvas& canvas, double x, double y, double width, double height, const Colour& post,
          bool painted) {
    // A painted beam ignores the colour of the posts.
    const Colour ground = painted ? Colour(0x2f6a68) : post.mix(night, 0.35);
    canvas.fill(box(x, y, width, height),
                Paint::down(y, y + height, {ground.mix(white, 0.18), ground.mix(night, 0.3)}));
    if (!painted) return;
    for (const double end : {x, x + width - 22})
        canvas.fill(box(end, y + 1, 22, height - 2), Colour(0xa83c2c));
    canvas.stroke(box(x + 2, y + 2, width - 4, height - 4), 1.5, gold);
    // The flowers keep clear of the red ends. A beam 200 wide gets five, at 40, 66, 92, 118 and
    // 144 from its left end.
    for (double flower = x + 40; flower < x + width - 34; flower += 26)
        canvas.fill(star(flower, y + height / 2, height * 0.3, height * 0.14, 4), gold);
}

void brackets(Canvas& canvas, double y, double half, const Colour& post, bool painted) {
    const Colour shade = post.mix(night, 0.75);
    canvas.fill(box(-half - 4, y - 17, half * 2 + 8, 17), shade); // no sky below the eaves
    // Counts the gaps, not the brackets: a half of 100 gives 7 gaps and thus 8 brackets. There are
    // at least 3 gaps.
    const int count = std::max(3, int(half * 2 / 26));
    for (int each = 0; each <= count; ++each) {
        const double x = -half + half * 2 * each / count;
        const Colour tone = !painted   ? post.mix(gold, 0.35)
                            : each % 2 ? Colour(0x3a8478)
                                       : Colour(0x3f6c9c);
        // The three blocks widen upwards, from 6 to 14 to 20 pixels.
        canvas.fill(box(x - 3, y - 4, 6, 5), tone.mix(night, 0.2));
        canvas.fill(box(x - 7, y - 7, 14, 4, 1), tone);
        canvas.fill(box(x - 10, y - 11, 20, 4, 1), tone.mix(white, 0.2));
    }
}

void drums(Canvas& canvas, double y, double half, double size) {
    for (const double side : {-1.0, 1.0}) {
        const double x = side * half;
        const auto shade = [=](double wide) {
            return Paint::across(x - wide, x + wide,
                                 {kStone.mix(white, 0.35), kStone, kStone.mix(night, 0.5)});
        };
        canvas.fill(box(x - size, y - size * 0.7, size * 2, size * 0.7 + 4, 2), shade(size));
        // The drum reaches down to 0.55 of `size` above `y`, so it sinks into the base, whose top
        // is at 0.7.
        canvas.fill(disc(x, y - size * 1.5, size * 0.95), shade(size));
        canvas.stroke(disc(x, y - size * 1.5, size * 0.62), 1.5, night.fade(0.45));
        canvas.fill(star(x, y - size * 1.5, size * 0.42, size * 0.2, 5), night.fade(0.35));
    }
}

void nameBoard(Canvas& canvas, const std::string& words, double x, double y, double size) {
    // Counts bytes, three for a Chinese character in UTF-8: two of them at size 20 give 1.15 * 20
    // * 2 + 20 = 66.
    const double width = size * 1.15 * (double(words.size()) / 3) + 20, height = size + 14;
    for (const double side : {-1.0, 1.0}) {
        const double cord = x + side * (width / 2 - 9);
        canvas.stroke(line(cord, y - height / 2 - 12, cord, y - height / 2), 2, Colour(0x3a2418));
        canvas.stroke(line(cord, y + height / 2, cord, y + height / 2 + 10), 3, vermilion);
        canvas.fill(disc(cord, y + height / 2 + 2, 2.6), gold);
    }
    canvas.fill(plaque(x - width / 2, y - height / 2, width, height, 5), gold.mix(night, 0.25));
    // Smaller by 3 on each side, which leaves the gold one visible as a rim.
    canvas.fill(plaque(x - width / 2 + 3, y - height / 2 + 3, width - 6, height - 6, 4),
                Paint::down(y - height / 2, y + height / 2, {Colour(0x3a1a14), Colour(0x1c0e0c)}));
    canvas.fill(lettering(words, x, y, size), paleGold);
}

} // namespace architecture
