#include "tools/painting/paths.h"
#include "tools/scenery/leafage.h"

#include <cmath>
#include <numbers>

using namespace palette;

namespace {

/** Bushes, reeds and flowers at the edge of a path. */
Thing bush(const Entry& wish) {
    const double width = number(wish, "width", 130), height = width * 0.5;
    Thing made{width + 16, height + 14, 10, {width * 0.36, 10}, {}, {}};
    const Leafage leaves = leafage(wish, {0x1d3f34, 0x6a9a64});
    made.paint = [=](Easel& easel) {
        for (const auto& [x, y, size] : {std::tuple{-0.26, -0.3, 0.22},
                                         {0.26, -0.28, 0.22},
                                         {0.0, -0.42, 0.26},
                                         {-0.1, -0.2, 0.24},
                                         {0.14, -0.16, 0.22}})
            clump(easel, {x * width, y * height}, size * width, leaves, 4.4, 90);
        if (find(wish, "flower"))
            for (int flower = 0; flower < 16; ++flower)
                easel.body.fill(disc(easel.chance.between(-0.4, 0.4) * width,
                                     easel.chance.between(-0.75, -0.1) * height,
                                     easel.chance.between(2, 3.6)),
                                colour(wish, "flower", white));
    };
    return made;
}

Thing reeds(const Entry& wish) {
    const double width = number(wish, "width", 170), height = number(wish, "height", 130);
    Thing made{width + 50, height + 10, 8, {width * 0.4, 8}, {}, {}};
    const Leafage leaves = leafage(wish, {0x3a4a38, 0xb0a87a});
    made.paint = [=](Easel& easel) {
        Chance& chance = easel.chance;
        for (int blade = 0; blade < width * 0.85; ++blade) {
            const double near = blade / (width * 0.85),
                         x = (chance.between(-width, width) + chance.between(-width, width)) / 4;
            const double outer = std::abs(x) / (width / 2); // fewer and lower to both sides
            const double tall = height * chance.between(0.45, 1) * (1 - 0.6 * outer),
                         lean = chance.between(-8, 24);
            const Path stalk = [=](cairo_t* pen) {
                cairo_move_to(pen, x, 4 * near);
                cairo_curve_to(pen, x, -tall * 0.5, x + lean * 0.4, -tall * 0.8, x + lean, -tall);
            };
            easel.body.stroke(stalk, 1.8,
                              leaves.dark.mix(leaves.bright, near * chance.between(0.3, 0.9)));
            if (blade % 4 == 0)
                easel.body.fill(moved(oval(0, -9, 3.4, 13), x + lean, -tall + 4, 1, 14),
                                Colour(0xd8cfae).mix(leaves.dark, 0.35 * (1 - near)));
        }
    };
    return made;
}

Thing rocks(const Entry& wish) {
    const double width = number(wish, "width", 140), height = number(wish, "height", width * 0.55);
    Thing made{width + 10, height + 8, 10, {width * 0.42, 14}, {}, {}};
    made.paint = [=](Easel& easel) {
        const Colour stone = colour(wish, "stone", 0x7c8490);
        for (const auto& [x, wide, tall] : {std::tuple{-0.22, 0.5, 0.75},
                                            {0.2, 0.56, 1.0},
                                            {-0.05, 0.44, 0.5},
                                            {0.34, 0.28, 0.38}}) {
            const double left = (x - wide / 2) * width, right = (x + wide / 2) * width,
                         top = -tall * height;
            const Path shape = [=](cairo_t* pen) {
                cairo_move_to(pen, left, 4);
                cairo_line_to(pen, left + (right - left) * 0.12, top * 0.6);
                cairo_line_to(pen, left + (right - left) * 0.4, top);
                cairo_line_to(pen, left + (right - left) * 0.7, top * 0.86);
                cairo_line_to(pen, right, top * 0.3);
                cairo_line_to(pen, right, 4);
                cairo_close_path(pen);
            };
            easel.body.fill(
                shape,
                Paint::across(left, right, {stone.mix(white, 0.35), stone, stone.mix(night, 0.6)}));
            easel.body.stroke(
                line(left + (right - left) * 0.4, top, left + (right - left) * 0.52, 2), 2,
                night.fade(0.3));
            easel.body.stroke(
                line(left + (right - left) * 0.12, top * 0.6, left + (right - left) * 0.4, top),
                2.4, stone.mix(white, 0.6));
            easel.body.fill(moved(oval(0, 0, (right - left) * 0.24, 4), left + (right - left) * 0.5,
                                  top * 0.9 + 3),
                            Colour(0x587a52).fade(0.8));
        }
    };
    return made;
}

/** Fallen leaves or petals. */
Thing litter(const Entry& wish) {
    const double width = number(wish, "width", 300), depth = width * 0.3;
    const Colour leaf = colour(wish, "leaf", 0xf0b8c4);
    Thing made{width + 20, depth + 10, 10, {}, {}, {}};
    made.flat = true;
    made.paint = [=](Easel& easel) {
        for (int each = 0; each < width / 6; ++each) {
            const double around = easel.chance.between(0, 2 * std::numbers::pi),
                         away = std::sqrt(easel.chance.between(0, 1));
            const Path shape = moved(oval(0, 0, 5, 2.2), std::cos(around) * away * width / 2,
                                     -depth / 2 + std::sin(around) * away * depth / 2,
                                     easel.chance.between(0.6, 1.1), easel.chance.between(-50, 50));
            easel.body.fill(moved(shape, 1, 2), night.fade(0.35));
            easel.body.fill(shape, leaf.mix(night, easel.chance.between(0, 0.3)));
            easel.glow.fill(shape, leaf.fade(0.3));
        }
    };
    return made;
}

/** Twigs at the upper edge of the picture. */
Thing twigs(const Entry& wish) {
    const double width = number(wish, "width", 300), drop = number(wish, "height", 150);
    Thing made{width + 60, 30, drop + 40, {}, {}, {}};
    const Leafage leaves = leafage(wish, {0x1e3c34, 0x6f9a6a});
    made.paint = [=](Easel& easel) {
        for (int twig = 0; twig < width / 16; ++twig) {
            const double x = easel.chance.between(-width / 2, width / 2);
            const double length =
                             drop * easel.chance.between(0.4, 1) * (1 - 0.5 * std::abs(x) / width),
                         sway = easel.chance.between(-30, 30);
            easel.body.stroke(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, x, -30);
                    cairo_curve_to(pen, x, length * 0.3, x + sway, length * 0.6, x + sway, length);
                },
                2.4, Colour(0x4a3a30));
            for (double share = 0; share < 1; share += 0.07)
                for (const double side : {-1.0, 1.0})
                    easel.body.fill(moved(oval(0, 7, 3.6, 9), x + sway * share,
                                          -20 + (length + 20) * share, 1,
                                          side * easel.chance.between(20, 60)),
                                    leaves.dark.mix(leaves.bright, easel.chance.between(0, 1)));
        }
    };
    return made;
}

} // namespace

Things undergrowth() {
    return {
        {"bush", bush}, {"reeds", reeds}, {"rocks", rocks}, {"litter", litter}, {"twigs", twigs}};
}
