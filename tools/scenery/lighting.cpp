/*
 * Samples the warmth of lamps and the darkness of shadows once, on a coarse grid, so that
 * between() only has to blend four neighbours for a pixel. Streaks under lamps are kept for each
 * column of pixels.
 */
#include "tools/scenery/lighting.h"

#include "tools/scenery/patterns.h"

#include <algorithm>
#include <cmath>

static constexpr int kStep = 8;

static double warmth(const std::vector<Lamp>& lamps, Spot point) {
    double sum = 0;
    for (const Lamp& lamp : lamps) {
        const double away =
            std::hypot(point.x - lamp.foot.x, (point.y - lamp.foot.y) * kSlant) / lamp.reach;
        // Falls smoothly to 0 at the lamp's reach; overlapping lamps add up.
        if (away < 1) sum += std::pow(1 - away * away, 2) * (1 - 0.35 * away);
    }
    return sum;
}

static double darkness(const std::vector<Oval>& shadows, Spot point) {
    double darkest = 0;
    for (const Oval& shadow : shadows) {
        const double away = std::hypot((point.x - shadow.foot.x) / (shadow.reach.x * 1.25),
                                       (point.y - shadow.foot.y) / (shadow.reach.y * 1.8));
        // The darkest shadow wins, so overlapping ones don't deepen each other.
        darkest = std::max(darkest, 1 - ramp(0.55, 1, away));
    }
    return darkest;
}

Lighting::Lighting(const std::vector<Lamp>& lamps, const std::vector<Oval>& shadows, int width,
                   int height)
    : columns_(width / kStep + 2), rows_(height / kStep + 2), streaks_(size_t(width)) {
    for (int row = 0; row < rows_; ++row)
        for (int column = 0; column < columns_; ++column) {
            // Rows run downward, but feet are measured from the bottom.
            const Spot point{double(column * kStep), double(height - row * kStep)};
            warm_.push_back(float(warmth(lamps, point)));
            dark_.push_back(float(darkness(shadows, point)));
        }
    constexpr int reach = 60;
    for (const Lamp& lamp : lamps) {
        const int middle = int(lamp.foot.x);
        // At 60 from the lamp the bell curve is practically 0, so the cut doesn't show.
        for (int x = std::max(0, middle - reach); x < std::min(width, middle + reach); ++x)
            streaks_[size_t(x)] += float(std::exp(-std::pow((x - lamp.foot.x) / 17, 2)));
    }
}

double Lighting::streak(int x) const {
    return streaks_[size_t(std::clamp(x, 0, int(streaks_.size()) - 1))];
}

// Needs x and y inside the picture, as nothing is clamped here.
double Lighting::between(const std::vector<float>& grid, int x, int y) const {
    const double right = x % kStep / double(kStep), down = y % kStep / double(kStep);
    const float* at = &grid[size_t(y / kStep * columns_ + x / kStep)];
    return (at[0] * (1 - right) + at[1] * right) * (1 - down) +
           (at[columns_] * (1 - right) + at[columns_ + 1] * right) * down;
}
