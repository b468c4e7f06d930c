#include "tools/painting/paths.h"
#include "tools/scenery/thing.h"

using namespace palette;

namespace {

/** A mountain as on a paper map. */
Thing peak(const Entry& wish) {
    const double width = number(wish, "width", 190), height = number(wish, "height", width * 0.9);
    Thing made{width * 1.3, height * 1.1, 10, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        const Colour rock = colour(wish, "stone", 0x6f8c98), foot = colour(wish, "foot", 0x33503a);
        for (const auto& [x, wide, tall] : {std::tuple{-0.26, 0.5, 0.62},
                                            {0.27, 0.52, 0.7},
                                            {0.0, 0.56, 1.0},
                                            {-0.14, 0.34, 0.4},
                                            {0.18, 0.34, 0.34}}) {
            const double middle = x * width, half = wide * width / 2, top = -tall * height,
                         lean = easel.chance.between(-0.1, 0.1) * width;
            const Path shape = [=](cairo_t* pen) {
                cairo_move_to(pen, middle - half, 6);
                cairo_curve_to(pen, middle - half * 0.55, top * 0.3, middle - half * 0.5 + lean,
                               top * 0.9, middle - half * 0.1 + lean, top);
                cairo_curve_to(pen, middle + half * 0.3 + lean, top * 1.02,
                               middle + half * 0.45 + lean, top * 0.4, middle + half, 6);
                cairo_close_path(pen);
            };
            easel.body.fill(shape, Paint::down(top, 6,
                                               {rock.mix(white, 0.3), rock, rock.mix(foot, 0.4),
                                                foot.mix(rock, 0.3), foot, foot.fade(0)}));
            cairo_save(easel.body.pen());
            cairo_new_path(easel.body.pen());
            shape(easel.body.pen());
            cairo_clip(easel.body.pen());
            for (int furrow = 0; furrow < 22; ++furrow) {
                const double at = easel.chance.between(-1, 1),
                             start = easel.chance.between(0.1, 0.5);
                const double from = middle + at * half * 0.4 + lean, to = middle + at * half;
                easel.body.stroke(
                    [=](cairo_t* pen) {
                        cairo_move_to(pen, from, top * (1 - start));
                        cairo_curve_to(pen, from, top * 0.4, to, top * 0.3, to, top * 0.08);
                    },
                    easel.chance.between(1.5, 5), (at < 0 ? white : night).fade(0.16));
            }
            cairo_restore(easel.body.pen());
        }
    };
    return made;
}

/** A name written on a slip of paper. */
Thing label(const Entry& wish) {
    const std::string words = text(wish, "sign");
    const double size = number(wish, "size", 24),
                 width = double(words.size()) / 3 * size * 1.08 + 26;
    Thing made{width + 12, size + 20, 8, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        const double height = size + 12;
        easel.glow.fill(box(-width / 2 + 2, -height + 3, width, height, 6), night.fade(0.4));
        easel.glow.fill(box(-width / 2, -height, width, height, 6),
                        Paint::down(-height, 0, {paper, agedPaper}));
        easel.glow.stroke(box(-width / 2 + 3, -height + 3, width - 6, height - 6, 4), 1.4,
                          colour(wish, "ink", bronze).fade(0.8));
        easel.glow.fill(lettering(words, 0, -height / 2, size), colour(wish, "ink", 0x3a2418));
    };
    return made;
}

} // namespace

Things chart() {
    return {{"peak", peak}, {"label", label}};
}
