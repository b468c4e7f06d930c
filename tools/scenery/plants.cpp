/*
 * Builds the plants, stones, mountains and name slips that a scene can ask for by name. Each
 * function reads its measures and colours from the wish, fills a Thing with its extents and leaves
 * a paint function in it, which draws once it is given an Easel. Upwards is negative y. The trees
 * share grow, which draws the wood and collects the tips, and clump, which then hangs leaves on
 * them. Chance comes from the easel and is drawn in the order of painting, so an added or moved
 * draw can change what follows it. addPlants enters the functions in the table.
 */
#include "tools/pictures/paths.h"
#include "tools/scenery/thing.h"

#include <cmath>
#include <numbers>

using namespace palette;

namespace {

struct Leafage {
    Colour dark, bright;
};

// The two colours are looked up one by one, so a wish may replace the dark one and keep the bright
// one of its kind, or the other way round.
Leafage leafage(const Entry& wish, Leafage otherwise) {
    return {colour(wish, "dark", otherwise.dark), colour(wish, "leaf", otherwise.bright)};
}

/** Grows a branch and tells where twigs end. */
void grow(Easel& easel, Spot from, double angle, double length, double thickness, int depth,
          const Colour& bark, std::vector<Spot>& tips) {
    // A reference, because the draws must come from the easel's own chance and not from a copy
    // that would repeat them in the next branch.
    Chance& chance = easel.chance;
    const double bend = chance.between(-0.35, 0.35);
    const Spot middle{from.x + std::cos(angle) * length * 0.5,
                      from.y - std::sin(angle) * length * 0.5};
    // The second half of the branch turns by bend. The curve below uses the middle for both
    // control points, so the branch bows towards it without a corner.
    const Spot end{middle.x + std::cos(angle + bend) * length * 0.5,
                   middle.y - std::sin(angle + bend) * length * 0.5};
    const Path limb = [=](cairo_t* pen) {
        cairo_move_to(pen, from.x, from.y);
        cairo_curve_to(pen, middle.x, middle.y, middle.x, middle.y, end.x, end.y);
    };
    easel.body.stroke(limb, thickness, bark.mix(night, 0.3));
    // A narrow light stroke, moved up and to the left in proportion to the thickness, gives the
    // round look. It has to follow the dark stroke or it would be covered.
    easel.body.stroke(moved(limb, -thickness * 0.18, -thickness * 0.1), thickness * 0.4,
                      bark.mix(white, 0.06));
    if (depth == 0) {
        tips.push_back(end);
        return;
    }
    // Inner forks count as tips too, so that the crown is filled and not just its rim. Started
    // with depth 3, the trunk adds none, and the next levels add 2, 6 and 18, which makes 26 tips.
    if (depth < 3) tips.push_back(end);
    const int shoots = depth > 2 ? 2 : 3;
    for (int shoot = 0; shoot < shoots; ++shoot) {
        // Centres the shoots on the branch: -1, 0 and 1 for three, -0.5 and 0.5 for two. The
        // division needs 2.0, since whole numbers would turn the half into 0.
        const double spread =
            (shoot - (shoots - 1) / 2.0) * chance.between(0.55, 0.95) + chance.between(-0.15, 0.15);
        // Each level keeps 0.62 of the thickness, so a trunk of 24.75 ends in twigs of about 5.9.
        // The falling depth ends the recursion.
        grow(easel, end, angle + bend * 0.5 + spread, length * chance.between(0.62, 0.82),
             thickness * 0.62, depth - 1, bark, tips);
    }
}

/** Leaves in a clump, dark below and bright above. */
void clump(Easel& easel, Spot middle, double radius, const Leafage& leaves, double size, int count,
           double flat = 0.62) {
    Chance& chance = easel.chance;
    // With a count of 0 the loop does not run, so the division by count is not reached.
    for (int leaf = 0; leaf < count; ++leaf) {
        const double rise = leaf / double(count); // the bright ones come last
        // The root spreads the leaves evenly over the disc, as area grows with the square of the
        // radius. A draw of 0.25 gives half the radius, which encloses a quarter of the area.
        // Without it they would crowd in the middle.
        const double around = chance.between(0, 2 * std::numbers::pi),
                     away = std::sqrt(chance.between(0, 1)) * radius;
        // Besides its random place, a leaf is moved down by 0.4 of the flattened radius at first
        // and up by almost 0.32 at last. That puts the dark leaves low and lets the bright ones
        // cover them from above.
        const double x = middle.x + std::cos(around) * away,
                     y = middle.y + std::sin(around) * away * flat +
                         radius * flat * (0.4 - 0.72 * rise);
        easel.body.fill(
            moved(oval(0, 0, size, size * 0.5), x, y, chance.between(0.7, 1.3),
                  chance.between(-50, 50)),
            leaves.dark.mix(leaves.bright, rise * chance.between(0.6, 1.05)).fade(0.94));
    }
}

// The common form of the crowned trees. clumpSize is a share of the height, while leafSize is in
// pixels and does not grow with the tree; density is the number of leaves at each tip.
Thing tree(const Entry& wish, Leafage leaves, double clumpSize, double leafSize, int density) {
    const double height = number(wish, "height", 330);
    Thing made{height * 1.6, height * 1.2, 14, {height * 0.07, 12}, {}, {}};
    // Must come before the lambda, which copies leaves as they are when it is made.
    leaves = leafage(wish, leaves);
    // Captures by copy, here and in the other functions, because painting happens after the
    // function has returned and its locals and parameters are gone.
    made.paint = [=](Easel& easel) {
        const Colour bark = colour(wish, "bark", 0x6a5444);
        std::vector<Spot> tips;
        // The roots start above the ground at -14 and are drawn first, so that the trunk covers
        // where they meet.
        for (const double side : {-1.0, 0.2, 1.0}) // roots
            easel.body.stroke(
                [=](cairo_t* pen) {
                    cairo_move_to(pen, 0, -14);
                    cairo_curve_to(pen, side * 6, -4, side * 14, 2, side * 24, 5);
                },
                7, bark.mix(night, 0.4));
        grow(easel, {0, 0}, std::numbers::pi / 2 + easel.chance.between(-0.12, 0.12), height * 0.36,
             height * 0.075, 3, bark, tips);
        // The leaves wait until the whole skeleton is drawn, so no branch crosses in front of
        // them.
        if (density > 0)
            for (const Spot& tip : tips)
                clump(easel, tip, height * clumpSize, leaves, leafSize, density);
    };
    return made;
}

// At the usual height of 330 a clump has a radius of 39.6, and 26 tips with 60 leaves make 1560
// leaves.
Thing maple(const Entry& wish) {
    return tree(wish, {0x7a2c20, 0xe07a3c}, 0.12, 4.6, 60);
}
Thing plum(const Entry& wish) {
    return tree(wish, {0xa85a6a, 0xf6c8cc}, 0.09, 3.2, 46);
}
Thing broadleaf(const Entry& wish) {
    return tree(wish, {0x1e3c34, 0x6f9a6a}, 0.13, 5, 64);
}
// A density of 0 leaves the bare wood, so the zero colours and sizes are not used.
Thing dead(const Entry& wish) {
    return tree(wish, {0, 0}, 0, 0, 0);
}

// Uses the same skeleton with a fixed lean to the left, but hangs seven strands from each tip in
// place of a clump.
Thing willow(const Entry& wish) {
    const double height = number(wish, "height", 340);
    Thing made{height * 1.5, height * 1.15, 14, {height * 0.06, 12}, {}, {}};
    const Leafage leaves = leafage(wish, {0x28503c, 0x9cc07a});
    made.paint = [=](Easel& easel) {
        std::vector<Spot> tips;
        grow(easel, {0, 0}, std::numbers::pi / 2 + 0.12, height * 0.4, height * 0.07, 3, 0x6a5a48,
             tips);
        for (const Spot& tip : tips)
            for (int strand = 0; strand < 7; ++strand) {
                const double away = easel.chance.between(-26, 26),
                             drop = easel.chance.between(0.25, 0.55) * height;
                // Stops a strand 26 above the ground. From a tip at -120 a drop of 136 would end
                // at 16, so it is cut to -26.
                const double end = std::min(tip.y + drop, -26.0),
                             sway = easel.chance.between(-12, 12);
                const Colour shade = leaves.dark.mix(leaves.bright, easel.chance.between(0.1, 1));
                // The root carries a strand outwards quickly and then lets it fall almost
                // straight, while the sway grows towards the lower end. At a quarter of the drop
                // it has half of its distance but a sixteenth of its sway.
                const auto at = [=](double share) {
                    return Spot{tip.x + away * std::sqrt(share) + sway * share * share,
                                tip.y + (end - tip.y) * share};
                };
                for (double share = 0.05; share < 1; share += 0.045) {
                    const Spot leaf = at(share);
                    for (const double side : {-1.0, 1.0})
                        easel.body.fill(
                            moved(oval(0, 4, 1.6, 5), leaf.x + side * 2, leaf.y, 1, side * -24),
                            shade);
                }
            }
    };
    return made;
}

Thing pine(const Entry& wish) {
    const double height = number(wish, "height", 380);
    Thing made{height * 1.1, height * 1.1, 14, {height * 0.06, 12}, {}, {}};
    const Leafage leaves = leafage(wish, {0x14302c, 0x5d8f74});
    made.paint = [=](Easel& easel) {
        const Colour bark = 0x6b4f3e;
        const double lean = easel.chance.between(-0.16, 0.16),
                     sway = easel.chance.between(-0.1, 0.1);
        // The line of the trunk, from 0 at the ground to 1 at the top. Branches and crown take
        // their places from it too, so they stay on the trunk however it leans.
        const auto trunk = [=](double share) {
            return Spot{height * (lean * share + sway * std::sin(share * 5)),
                        4 - height * 0.94 * share};
        };
        for (double share = 0; share < 0.97; share += 0.03) {
            // Each piece is 0.035 long but the step is 0.03, so the pieces overlap and the bent
            // trunk shows no gaps.
            const Spot low = trunk(share), high = trunk(share + 0.035);
            const double thick = height * 0.062 * (1.08 - share);
            easel.body.stroke(line(low.x, low.y, high.x, high.y), thick, bark.mix(night, 0.35));
            easel.body.stroke(line(low.x - thick * 0.22, low.y, high.x - thick * 0.22, high.y),
                              thick * 0.3, bark.mix(white, 0.08));
        }
        // Tiers go from the lowest at 0.36 to the highest at 0.95, so upper ones cover lower ones.
        // The long branch changes sides from tier to tier, and the one opposite has 0.62 of its
        // length.
        for (int tier = 0; tier < 6; ++tier) {
            const double share = 0.36 + tier * 0.118, side = tier % 2 ? 1 : -1;
            const Spot root = trunk(share);
            for (const double way : {side, -side * 0.62}) {
                // The sign of way stays in reach, so one curve serves both sides. The factor falls
                // from 0.42 to 0.16 at the top, which gives the crown its taper.
                const double reach = way * height * (0.42 - 0.052 * tier), rise = height * 0.05;
                easel.body.stroke(
                    [=](cairo_t* pen) {
                        cairo_move_to(pen, root.x, root.y);
                        cairo_curve_to(pen, root.x + reach * 0.3, root.y + rise * 0.6,
                                       root.x + reach * 0.6, root.y + rise * 0.4, root.x + reach,
                                       root.y - rise * 0.4);
                    },
                    height * 0.014, bark.mix(night, 0.4));
                for (const double at : {0.95, 0.6, 0.28})
                    clump(easel, {root.x + reach * at, root.y - rise * (0.25 + 0.3 * at)},
                          height * (0.105 - 0.008 * tier), leaves, 4.2, 110, 0.36);
            }
        }
        clump(easel, trunk(1), height * 0.09, leaves, 4.2, 90, 0.5);
    };
    return made;
}

Thing bamboo(const Entry& wish) {
    const double height = number(wish, "height", 420), width = number(wish, "width", 230);
    Thing made{width + 70, height + 20, 12, {width * 0.32, 12}, {}, {}};
    const Leafage leaves = leafage(wish, {0x24523e, 0x92bf72});
    made.paint = [=](Easel& easel) {
        Chance& chance = easel.chance;
        const int culms = int(width / 15);
        for (int culm = 0; culm < culms; ++culm) {
            // Grows from 0 towards 1 in painting order. Later culms are thicker and brighter and
            // stand lower in the picture, so they seem closer and rightly cover the earlier ones.
            const double near = culm / double(culms),
                         foot = chance.between(-width / 2.4, width / 2.4);
            const double top = height * chance.between(0.7, 1), lean = chance.between(-26, 26),
                         thick = 4 + 3.5 * near;
            const Colour green = leaves.dark.mix(leaves.bright, 0.25 + 0.5 * near);
            const auto at = [=](double share) {
                return Spot{foot + lean * share * share, (near - 1) * 10 + 6 - top * share};
            };
            for (double share = 0; share < 0.97; share += 0.085) {
                // A piece is 0.08 long and the step 0.085. The small gap left between them shows
                // as the joint of the culm, so unlike the pine these pieces must not overlap.
                const Spot low = at(share), high = at(share + 0.08);
                easel.body.stroke(line(low.x, low.y, high.x, high.y), thick * (1.1 - share * 0.6),
                                  green.mix(night, 0.2));
                easel.body.stroke(line(low.x - 1.4, low.y, high.x - 1.4, high.y), 1.3,
                                  green.mix(white, 0.4));
                // The lowest part of the culm stays bare.
                if (share < 0.3) continue;
                for (int leaf = 0; leaf < 9; ++leaf) {
                    const double angle = chance.between(10, 170), size = chance.between(0.7, 1.25);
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

/** Bushes, reeds and flowers along the edge of a way. */
Thing bush(const Entry& wish) {
    const double width = number(wish, "width", 130), height = width * 0.5;
    Thing made{width + 16, height + 14, 10, {width * 0.36, 10}, {}, {}};
    const Leafage leaves = leafage(wish, {0x1d3f34, 0x6a9a64});
    made.paint = [=](Easel& easel) {
        // Places are shares of width and height, sizes are shares of the width. The two lowest
        // clumps come last and so lie in front.
        for (const auto& [x, y, size] : {std::tuple{-0.26, -0.3, 0.22},
                                         {0.26, -0.28, 0.22},
                                         {0.0, -0.42, 0.26},
                                         {-0.1, -0.2, 0.24},
                                         {0.14, -0.16, 0.22}})
            clump(easel, {x * width, y * height}, size * width, leaves, 4.4, 90);
        // Flowers appear when the wish names their colour, and after the leaves so that they are
        // not hidden.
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
        // Compares with a fraction: a width of 170 gives 144.5 and so 145 blades. As with bamboo,
        // later blades stand lower and brighter.
        for (int blade = 0; blade < width * 0.85; ++blade) {
            const double near = blade / (width * 0.85), x = chance.between(-width / 2, width / 2);
            const double tall = height * chance.between(0.45, 1), lean = chance.between(-8, 24);
            const Path stalk = [=](cairo_t* pen) {
                cairo_move_to(pen, x, 4 * near);
                cairo_curve_to(pen, x, -tall * 0.5, x + lean * 0.4, -tall * 0.8, x + lean, -tall);
            };
            easel.body.stroke(stalk, 1.8,
                              leaves.dark.mix(leaves.bright, near * chance.between(0.3, 0.9)));
            // Every fourth blade carries a plume, set at the end of its stalk by the same x, lean
            // and height.
            if (blade % 4 == 0)
                easel.body.fill(moved(oval(0, -9, 3.4, 13), x + lean, -tall + 4, 1, 14),
                                Colour(0xd8cfae).mix(leaves.dark, 0.35 * (1 - near)));
        }
    };
    return made;
}

Thing rocks(const Entry& wish) {
    // The usual height follows from the width, so the width has to be read first.
    const double width = number(wish, "width", 140), height = number(wish, "height", width * 0.55);
    Thing made{width + 10, height + 8, 10, {width * 0.42, 14}, {}, {}};
    made.paint = [=](Easel& easel) {
        const Colour stone = colour(wish, "stone", 0x7c8490);
        for (const auto& [x, wide, tall] : {std::tuple{-0.22, 0.5, 0.75},
                                            {0.2, 0.56, 1.0},
                                            {-0.05, 0.44, 0.5},
                                            {0.34, 0.28, 0.38}}) {
            // The second stone at a width of 140 runs from -11.2 to 67.2. The four together stay
            // within 0.48 of the width on either side.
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

/** Leaves or petals that the wind left. */
Thing litter(const Entry& wish) {
    const double width = number(wish, "width", 300), depth = width * 0.3;
    const Colour leaf = colour(wish, "leaf", 0xf0b8c4);
    Thing made{width + 20, depth + 10, 10, {}, {}, {}};
    made.flat = true;
    made.paint = [=](Easel& easel) {
        for (int each = 0; each < width / 6; ++each) {
            const double around = easel.chance.between(0, 2 * std::numbers::pi),
                         away = std::sqrt(easel.chance.between(0, 1));
            // The ellipse is centred half its depth above the origin, so the middles of the leaves
            // lie between -depth and 0.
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

/** Twigs that hang into the picture from above. */
Thing twigs(const Entry& wish) {
    const double width = number(wish, "width", 300), drop = number(wish, "height", 150);
    Thing made{width + 60, 30, drop + 40, {}, {}, {}};
    const Leafage leaves = leafage(wish, {0x1e3c34, 0x6f9a6a});
    made.paint = [=](Easel& easel) {
        for (int twig = 0; twig < width / 16; ++twig) {
            const double x = easel.chance.between(-width / 2, width / 2);
            // Shorter towards the sides, down to three quarters at x = width / 2, so the fringe
            // hangs deepest in the middle. It starts at -30 and ends above drop, which the 30 and
            // drop + 40 of made take in.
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

/** A mountain as it stands on maps. */
Thing peak(const Entry& wish) {
    const double width = number(wish, "width", 190), height = number(wish, "height", width * 0.9);
    Thing made{width * 1.3, height * 1.1, 10, {}, {}, {}};
    made.paint = [=](Easel& easel) {
        const Colour rock = colour(wish, "stone", 0x6f8c98), foot = colour(wish, "foot", 0x33503a);
        // The two side mountains come first, then the main one in front of them, and the foothills
        // last.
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
            easel.body.fill(
                shape,
                Paint::down(top, 6, {rock.mix(white, 0.3), rock, foot.mix(rock, 0.3), foot}));
            // The furrows are clipped to their mountain. Cairo narrows an existing clip with each
            // new one, so without the save here and the restore below the next mountain would be
            // cut to this one's outline.
            cairo_save(easel.body.pen());
            cairo_new_path(easel.body.pen());
            shape(easel.body.pen());
            cairo_clip(easel.body.pen());
            for (int furrow = 0; furrow < 22; ++furrow) {
                const double at = easel.chance.between(-1, 1),
                             start = easel.chance.between(0.1, 0.5);
                // Furrows start close together near the summit and spread to the full foot. Those
                // left of the middle are light and those right of it dark, as if lit from the
                // left.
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
    // Counts three bytes to a character, as Chinese takes in UTF-8. Four of them at size 24 give
    // 103.68 + 26 = 129.68. A Latin letter counts as a third of a character.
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

// The functions are local to this file, so other files reach them through these names. Some differ
// from the function, such as "tree" for broadleaf and "deadtree" for dead.
void addPlants(Things& things) {
    things["litter"] = litter;
    things["twigs"] = twigs;
    things["peak"] = peak;
    things["label"] = label;
    things["maple"] = maple;
    things["plum"] = plum;
    things["tree"] = broadleaf;
    things["deadtree"] = dead;
    things["willow"] = willow;
    things["pine"] = pine;
    things["bamboo"] = bamboo;
    things["bush"] = bush;
    things["reeds"] = reeds;
    things["rocks"] = rocks;
}
