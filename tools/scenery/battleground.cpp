#include "tools/scenery/battleground.h"

#include "tools/painting/noise.h"

#include <cmath>

namespace battleground {

/** The middle of the picture, and the height at which parallel lines would meet. */
static constexpr double kMiddle = 640, kEye = 1150;

double sizeAt(double y) {
    return (kEye - y) / kEye;
}

Spot onPlan(Spot seen) {
    constexpr double kBack = 400; // things stand there, so the plan is as wide as the picture
    return {kMiddle + (seen.x - kMiddle) * sizeAt(kBack) / sizeAt(seen.y), seen.y};
}

Spot onGrain(Spot seen) {
    const double size = sizeAt(seen.y);
    return {kMiddle + (seen.x - kMiddle) * 0.84 / size, 0.84 * kEye * (1 / size - 1)};
}

double litAt(Spot seen) {
    return 1 - ramp(0.2, 1.2, std::hypot((seen.x - kMiddle) / 700, (seen.y - 250) / 290));
}

} // namespace battleground
