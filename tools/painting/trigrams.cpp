/*
 * Turns a place into three bits of a table and returns a path that draws them as lines, bit 2
 * first.
 */
#include "tools/painting/trigrams.h"

#include <array>

Path trigram(int place) {
    constexpr std::array<int, 8> kSigns = {7, 6, 2, 4, 0, 1, 5, 3}; // the highest bit is the top
    constexpr double kGap = 0.2;
    // The unsigned cast wraps negative places too: -1 gives place 7, sign 3.
    const int sign = kSigns[static_cast<size_t>(place) % kSigns.size()];
    return [sign](cairo_t* pen) {
        for (int row = 0; row < 3; ++row) {
            const double y = 0.5 * (row - 1);
            cairo_move_to(pen, -0.5, y);
            if (!(sign >> (2 - row) & 1)) {
                cairo_line_to(pen, -kGap, y);
                cairo_move_to(pen, kGap, y);
            }
            cairo_line_to(pen, 0.5, y);
        }
    };
}
