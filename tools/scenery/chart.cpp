/*
 * Draws the name ribbons of the map, sized to their text and painted wholly on the glow canvas of
 * the easel.
 */
#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

using namespace palette;

namespace {

/** A name on a silk ribbon, whose ends are cut like swallow tails. */
Thing label(const Entry& wish) {
    const std::string words = text(wish, "sign");
    // Dividing the bytes by 3 counts Chinese characters in UTF-8. Two of them at size 24 give 2 *
    // 24 * 1.08 + 45.6, about 97; Latin letters would get a third of that room each.
    const double size = number(wish, "size", 24),
                 width = double(words.size()) / 3 * size * 1.08 + size * 1.9;
    Thing made{width + 12, size + 24, 10, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        const double height = size + 14, half = width / 2, cut = height * 0.32;
        const Colour silk = colour(wish, "silk", 0x243a48);
        // The long edges bend alike, up on the left and down on the right, so the ribbon waves but
        // keeps its height. The points at half height cut the notches.
        const Path ribbon = [=](cairo_t* pen) {
            cairo_move_to(pen, -half, -height);
            cairo_curve_to(pen, -half / 2, -height - 3, half / 2, -height + 3, half, -height);
            cairo_line_to(pen, half - cut, -height / 2);
            cairo_line_to(pen, half, 0);
            cairo_curve_to(pen, half / 2, 3, -half / 2, -3, -half, 0);
            cairo_line_to(pen, -half + cut, -height / 2);
            cairo_close_path(pen);
        };
        easel.glow.fill(moved(ribbon, 1, 5), night.fade(0.5));
        easel.glow.fill(ribbon, Paint::across(-half, half,
                                              {silk.mix(night, 0.5), silk, silk.mix(white, 0.14),
                                               silk, silk.mix(night, 0.5)}));
        easel.glow.stroke(ribbon, 1.6, gold.mix(paleGold, 0.3));
        easel.glow.fill(lettering(words, 1, -height / 2 + 1.5, size), night.fade(0.7));
        easel.glow.fill(lettering(words, 0, -height / 2, size), paleGold.mix(white, 0.2));
    };
    return made;
}

} // namespace

Things chart() {
    return {{"label", label}};
}
