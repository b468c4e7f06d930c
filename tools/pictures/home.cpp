#include "tools/painting/noise.h"
#include "tools/painting/palette.h"
#include "tools/pictures/gallery.h"

#include <algorithm>
#include <cmath>

using namespace palette;

// The view of a home with its buildings.

namespace {

/** Mist with soft edges, which hides buildings that are not open yet. */
void nightMist(Canvas& canvas) {
    const double width = canvas.width(), height = canvas.height();
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const double wisps = cloudNoise(float(x * 0.022), float(y * 0.035), 331, 4);
        const double across = std::abs(2 * x / width - 1), down = std::abs(2 * y / height - 1);
        const double far = std::pow(std::pow(across, 3) + std::pow(down, 3), 1 / 3.0);
        const double thick = std::clamp((1.02 - far + 0.4 * (wisps - 0.5)) * 2.6, 0.0, 1.0);
        const double rim = std::clamp((1 - far) * 8, 0.0, 1.0);
        // Moonlight on the drifts
        const double drift = cloudNoise(float(x * 0.011), float(y * 0.03), 337, 2);
        const double lit = std::clamp((drift - 0.45) * 1.3, 0.0, 0.34);
        pixel = toPixel(ink.mix(dusk, 0.15 + 0.9 * std::max(wisps - 0.38, 0.0))
                            .mix(mist, lit)
                            .fade(0.88 * rim * thick * thick * (3 - 2 * thick)));
    });
}

} // namespace

static const Room home([]() -> Pictures {
    return {
        {"home/mist", 380, 260, "covers buildings that are not open yet", nightMist},
    };
});
