/*
 * Draws trees, willows, pines and bamboo from a few settings and the easel's chance. The maple,
 * the plum, the plain tree and the dead one differ only in what they pass to a common maker. That
 * one and the willow let a recursive branch collect the ends of its twigs first and hang the
 * leaves on them afterwards, so that foliage covers the wood. Each draw moves the chance on, so
 * adding, dropping or reordering one changes how a tree with a given seed looks.
 */
#include "tools/painting/paths.h"
#include "tools/scenery/leafage.h"

#include <cmath>
#include <numbers>

using namespace palette;

namespace {

/** Grows a branch and collects the ends of its twigs. */
void grow(Easel& easel, Spot from, double angle, double length, double thickness, int depth,
          const Colour& bark, std::vector<Spot>& tips) {
    Chance& chance = easel.chance;
    const double bend = chance.between(-0.35, 0.35);
    // Angles go against the clock from the right, so the sine is subtracted, as up is negative.
    const Spot middle{from.x + std::cos(angle) * length * 0.5,
                      from.y - std::sin(angle) * length * 0.5};
    const Spot end{middle.x + std::cos(angle + bend) * length * 0.5,
                   middle.y - std::sin(angle + bend) * length * 0.5};
    const Path limb = [=](cairo_t* pen) {
        cairo_move_to(pen, from.x, from.y);
        cairo_curve_to(pen, middle.x, middle.y, middle.x, middle.y, end.x, end.y);
    };
    easel.body.stroke(limb, thickness, bark.mix(night, 0.3));
    easel.body.stroke(moved(limb, -thickness * 0.18, -thickness * 0.1), thickness * 0.4,
                      bark.mix(white, 0.06));
    if (depth == 0) {
        tips.push_back(end);
        return;
    }
    // Forks near the outside bear leaves too, not only the last twigs, or the crown would be
    // hollow. Starting from depth 3, the branches number 1, 2, 6 and 18, which gives 26 tips.
    if (depth < 3) tips.push_back(end);
    const int shoots = depth > 2 ? 2 : 3;
    for (int shoot = 0; shoot < shoots; ++shoot) {
        // Centres the shoots around the branch: the first factor is -0.5 and 0.5 for two, or -1, 0
        // and 1 for three. The second draw keeps the middle one from going straight on.
        const double spread =
            (shoot - (shoots - 1) / 2.0) * chance.between(0.55, 0.95) + chance.between(-0.15, 0.15);
        grow(easel, end, angle + bend * 0.5 + spread, length * chance.between(0.62, 0.82),
             thickness * 0.62, depth - 1, bark, tips);
    }
}

// `clumpSize` is a share of the height, while `leafSize` is passed on as it is. A density of 0
// leaves the tree bare.
Thing tree(const Entry& wish, Leafage leaves, double clumpSize, double leafSize, int density) {
    const double height = number(wish, "height", 330);
    Thing made{height * 1.6, height * 1.2, 14, {height * 0.07, 12}, {}, {}};
    // Must come before the closure, which copies the leaves as they are at that point.
    leaves = leafage(wish, leaves);
    made.paint = [=](Easel& easel) {
        const Colour bark = colour(wish, "bark", 0x6a5444);
        std::vector<Spot> tips;
        // The roots are painted first, so that the trunk covers their upper ends.
        for (const double side : {-1.0, 0.2, 1.0}) // roots
            easel.body.stroke(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, 0, -14);
                    cairo_curve_to(pen, side * 6, -4, side * 14, 2, side * 24, 5);
                },
                7, bark.mix(night, 0.4));
        grow(easel, {0, 0}, std::numbers::pi / 2 + easel.chance.between(-0.12, 0.12), height * 0.36,
             height * 0.075, 3, bark, tips);
        if (density > 0)
            for (const Spot& tip : tips)
                clump(easel, tip, height * clumpSize, leaves, leafSize, density);
    };
    return made;
}

Thing maple(const Entry& wish) {
    return tree(wish, {0x7a2c20, 0xe07a3c}, 0.12, 4.6, 60);
}

Thing plum(const Entry& wish) {
    return tree(wish, {0xa85a6a, 0xf6c8cc}, 0.09, 3.2, 46);
}

Thing broadleaf(const Entry& wish) {
    return tree(wish, {0x1e3c34, 0x6f9a6a}, 0.13, 5, 64);
}

// Without density no clump is drawn, so the other zeros never show.
Thing dead(const Entry& wish) {
    return tree(wish, {0, 0}, 0, 0, 0);
}

/** A thin twig of a willow that hangs from `tip` and bends outwards. `near` is 0 at the back of the
 *  crown and 1 at its front, which is in the light. */
void hang(Easel& easel, Spot tip, double drop, double away, double near, const Leafage& leaves) {
    Chance& chance = easel.chance;
    const double sway = chance.between(-14, 14);
    // The place on the twig for a share from 0 at the tip to 1 at its end. The root makes it swing
    // outwards early and then fall almost straight, and the sine lifts it a little at first. The
    // sway grows with the square, so the tip stays fixed.
    const auto at = [=](double share) {
        return Spot{tip.x + away * std::sqrt(share) + sway * share * share,
                    tip.y - 10 * std::sin(share * 3) * (1 - share) + drop * share};
    };
    const Colour own = leaves.dark.mix(leaves.bright, 0.12 + 0.62 * near + chance.between(0, 0.2)),
                 moonlit = leaves.bright.mix(paleGold, 0.45);
    // A drop of 240 gives 46 leaves. One below 5.2, or a negative one, gives none, and the
    // division in the loop is never reached.
    const int count = int(drop / 5.2);
    Spot before = at(0);
    for (int leaf = 0; leaf < count; ++leaf) {
        const double share = (leaf + 0.5) / count;
        const Spot place = at(share);
        easel.body.stroke(line(before.x, before.y, place.x, place.y), 1.3 - 0.8 * share,
                          leaves.dark.mix(night, 0.35));
        before = place;
        const double side = leaf % 2 ? 1 : -1,
                     size = (1.12 - 0.6 * share) * chance.between(0.8, 1.2);
        // Moonlight reaches only the upper three quarters, and one side more than the other: at
        // the front, a quarter of the way down, it is 0.5 or 0.2.
        const double lit = near * std::max(0.0, 0.75 - share) * (side < 0 ? 1 : 0.4);
        easel.body.fill(moved(outline("M0 0 C2.6 2 3 6.5 0.6 11.5 C-1.8 7.5 -2 3 0 0 Z"), place.x,
                              place.y, size, side * chance.between(-40, -14)),
                        own.mix(moonlit, lit).mix(ember, 0.16 * near * share * share));
    }
}

Thing willow(const Entry& wish) {
    const double height = number(wish, "height", 340);
    Thing made{height * 1.6, height * 1.2, 14, {height * 0.06, 12}, {}, {}};
    const Leafage leaves = leafage(wish, {0x1f4438, 0x9cc07a});
    made.paint = [=](Easel& easel) {
        std::vector<Spot> tips;
        grow(easel, {0, 0}, std::numbers::pi / 2 + 0.12, height * 0.4, height * 0.07, 3, 0x6a5a48,
             tips);
        constexpr int kLayers = 4; // from the back to the front
        // Goes through all tips once per layer, so that a nearer layer covers the farther ones
        // across the whole crown.
        for (int layer = 0; layer < kLayers; ++layer)
            for (const Spot& tip : tips) {
                const double near = layer / (kLayers - 1.0);
                const double outwards = tip.x * 0.26 + easel.chance.between(-26, 26);
                // Lets twigs end at least 22 above the foot: a tip at -200 allows 178, whatever
                // was drawn. Tips lower than that get no twig.
                const double longest = -tip.y - 22, drop = easel.chance.between(0.3, 0.72) * height;
                hang(easel, {tip.x + easel.chance.between(-9, 9), tip.y}, std::min(drop, longest),
                     outwards, near, leaves);
            }
    };
    return made;
}

Thing pine(const Entry& wish) {
    const double height = number(wish, "height", 380);
    Thing made{height * 1.5, height * 1.1, 14, {height * 0.06, 12}, {}, {}};
    const Leafage leaves = leafage(wish, {0x14302c, 0x5d8f74});
    made.paint = [=](Easel& easel) {
        const Colour bark = 0x6b4f3e;
        // Drawn once, outside `trunk`, so that each call of it finds the same curve for the wood
        // and the boughs.
        const double lean = easel.chance.between(-0.16, 0.16),
                     sway = easel.chance.between(-0.1, 0.1);
        const auto trunk = [=](double share) {
            return Spot{height * (lean * share + sway * std::sin(share * 5)),
                        4 - height * 0.94 * share};
        };
        for (double share = 0; share < 0.97; share += 0.03) {
            // Each piece is longer than the step, 0.035 against 0.03, so that they overlap and
            // leave no gaps in the bend.
            const Spot low = trunk(share), high = trunk(share + 0.035);
            const double thick = height * 0.062 * (1.08 - share);
            easel.body.stroke(line(low.x, low.y, high.x, high.y), thick, bark.mix(night, 0.35));
            easel.body.stroke(line(low.x - thick * 0.22, low.y, high.x - thick * 0.22, high.y),
                              thick * 0.3, bark.mix(white, 0.08));
        }
        // Each bough carries a cloud of needles: flat below, round above.
        const auto pad = [&](Spot middle, double size) {
            for (const double aside : {-0.95, 0.85})
                clump(easel, {middle.x + size * aside, middle.y}, size * 0.72, leaves, 4.2, 80,
                      0.34);
            clump(easel, {middle.x, middle.y - size * 0.22}, size, leaves, 4.2, 150, 0.48);
        };
        constexpr int kTiers = 5;
        for (int tier = 0; tier < kTiers; ++tier) {
            const double share = 0.36 + tier * 0.14, side = tier % 2 ? 1 : -1;
            const Spot root = trunk(share);
            // Each tier has a short bough and a long one on the other side, and the sides change
            // from tier to tier. The lowest of a tree 380 high reach 76 to the right and 152 to
            // the left.
            for (const double way : {-side * 0.5, side}) {
                const double reach = way * height * (0.4 - 0.055 * tier), rise = height * 0.05;
                const Spot tip{root.x + reach, root.y - rise * 0.8};
                easel.body.stroke(
                    [=](cairo_t* pen) {
                        cairo_move_to(pen, root.x, root.y + rise * 0.4);
                        cairo_curve_to(pen, root.x + reach * 0.3, root.y + rise * 0.7,
                                       root.x + reach * 0.6, root.y + rise * 0.5, tip.x, tip.y);
                    },
                    height * (0.026 - 0.003 * tier), bark.mix(night, 0.4));
                pad({tip.x - reach * 0.12, tip.y},
                    height * (0.098 - 0.009 * tier) * (std::abs(way) < 1 ? 0.8 : 1.15));
            }
        }
        pad(trunk(1), height * 0.075);
    };
    return made;
}

Thing bamboo(const Entry& wish) {
    const double height = number(wish, "height", 420), width = number(wish, "width", 230);
    Thing made{width + 70, height + 20, 12, {width * 0.32, 12}, {}, {}};
    const Leafage leaves = leafage(wish, {0x24523e, 0x92bf72});
    made.paint = [=](Easel& easel) {
        Chance& chance = easel.chance;
        // One culm for every 15 of width, so 15 for the default of 230. Later ones stand nearer:
        // lower in the picture, thicker and brighter.
        const int culms = int(width / 15);
        for (int culm = 0; culm < culms; ++culm) {
            const double near = culm / double(culms),
                         foot = chance.between(-width / 2.4, width / 2.4);
            const double top = height * chance.between(0.7, 1), lean = chance.between(-26, 26),
                         thick = 4 + 3.5 * near;
            const Colour green = leaves.dark.mix(leaves.bright, 0.25 + 0.5 * near);
            const auto at = [=](double share) {
                return Spot{foot + lean * share * share, (near - 1) * 10 + 6 - top * share};
            };
            for (double share = 0; share < 0.97; share += 0.085) {
                // Each piece stops 0.005 short of the next, while those of the pine overlap.
                const Spot low = at(share), high = at(share + 0.08);
                easel.body.stroke(line(low.x, low.y, high.x, high.y), thick * (1.1 - share * 0.6),
                                  green.mix(night, 0.2));
                easel.body.stroke(line(low.x - 1.4, low.y, high.x - 1.4, high.y), 1.3,
                                  green.mix(white, 0.4));
                if (share < 0.3) continue;
                for (int leaf = 0; leaf < 9; ++leaf) {
                    const double angle = chance.between(10, 170), size = chance.between(0.7, 1.25);
                    // Squeezes the angles towards the sides, so that no leaf hangs straight down:
                    // 60 becomes 36, and 120 becomes 144.
                    easel.body.fill(
                        moved(outline("M0 0 Q10 -4 26 1 Q10 4 0 0 Z"), high.x,
                              high.y + chance.between(-12, 12), size,
                              angle < 90 ? angle * 0.6 : 180 - (180 - angle) * 0.6),
                        leaves.dark.mix(leaves.bright, chance.between(0.1, 0.6 + 0.4 * near)));
                }
            }
        }
    };
    return made;
}

} // namespace

Things trees() {
    return {{"maple", maple},   {"plum", plum}, {"tree", broadleaf}, {"deadtree", dead},
            {"willow", willow}, {"pine", pine}, {"bamboo", bamboo}};
}
