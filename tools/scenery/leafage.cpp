/*
 * Scatters half-transparent oval leaves over a flattened disc, in colours that run from dark to
 * bright as the leaves climb.
 */
#include "tools/scenery/leafage.h"

#include "tools/painting/paths.h"

#include <cmath>
#include <numbers>

Leafage leafage(const Entry& wish, Leafage otherwise) {
    return {colour(wish, "dark", otherwise.dark), colour(wish, "leaf", otherwise.bright)};
}

void clump(Easel& easel, Spot middle, double radius, const Leafage& leaves, double size, int count,
           double flat) {
    Chance& chance = easel.chance;
    for (int leaf = 0; leaf < count; ++leaf) {
        const double rise = leaf / double(count); // the bright ones come last
        // The square root spreads the leaves evenly over the disc; without it they would crowd at
        // the middle.
        const double around = chance.between(0, 2 * std::numbers::pi),
                     away = std::sqrt(chance.between(0, 1)) * radius;
        // The centre moves from 0.4 radii below the middle to about 0.32 above it, flattened
        // likewise.
        const double x = middle.x + std::cos(around) * away,
                     y = middle.y + std::sin(around) * away * flat +
                         radius * flat * (0.4 - 0.72 * rise);
        easel.body.fill(
            moved(oval(0, 0, size, size * 0.5), x, y, chance.between(0.7, 1.3),
                  chance.between(-50, 50)),
            leaves.dark.mix(leaves.bright, rise * chance.between(0.6, 1.05)).fade(0.94));
    }
}
