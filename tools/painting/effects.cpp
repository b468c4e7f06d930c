/*
 * Changes the pixels of a canvas in place, in most cases by copying what an effect needs into a
 * Field or a vector first, and then computing each new pixel from that copy. The copy matters
 * wherever neighbours are read, since they may have been overwritten already. Pixels are split
 * into floats by part() and put together by join(), which keeps them valid as premultiplied
 * colours. Effects that spread ask for a painted area with a margin, because nothing outside that
 * area is written.
 */
#include "tools/painting/effects.h"

#include "tools/painting/field.h"
#include "tools/painting/noise.h"

#include <algorithm>
#include <cmath>

/** The number of pixels on each side that a blur of this radius averages. */
static int reachOf(double radius) {
    // A radius of 10 gives 6. The result is at least 1, so even a radius of 0 softens a little.
    return std::max(1, static_cast<int>(std::lround(radius / 1.7)));
}

// Shifts of 24, 16, 8 and 0 give alpha, red, green and blue.
static float part(uint32_t pixel, int shift) {
    return static_cast<float>(pixel >> shift & 255);
}

// Colours are limited to alpha, because a premultiplied colour can't exceed it: with an alpha of
// 100 and a red of 130, red becomes 100. Alpha must not be negative, as std::clamp needs ordered
// limits.
static uint32_t join(float alpha, float red, float green, float blue) {
    const auto byte = [](float value, float limit) {
        return static_cast<uint32_t>(std::clamp(value, 0.0f, limit) + 0.5f);
    };
    return byte(alpha, 255) << 24 | byte(red, alpha) << 16 | byte(green, alpha) << 8 |
           byte(blue, alpha);
}

// All four channels are averaged in their premultiplied form, so transparent pixels don't darken
// the edges.
void blur(Canvas& canvas, double radius) {
    const int reach = reachOf(radius);
    const Canvas::Area area = canvas.painted(3 * reach);
    Field<4> field(area);
    canvas.eachPixel(area, [&](int x, int y, uint32_t pixel) {
        float* values = field.at(x, y);
        for (int channel = 0; channel < 4; ++channel)
            values[channel] = part(pixel, 24 - 8 * channel);
    });
    field.soften(reach);
    canvas.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
        const float* values = field.at(x, y);
        pixel = join(values[0], values[1], values[2], values[3]);
    });
}

// Scales faint pixels down by their distance from the nearest edge, and solid ones less or not at
// all. A `reach` of 0 changes nothing.
void keepLightInside(Canvas& canvas, double reach) {
    constexpr double kSolid = 0.95;
    canvas.eachPixel(canvas.painted(0), [&](int x, int y, uint32_t& pixel) {
        const int edge = std::min({x, y, canvas.width() - 1 - x, canvas.height() - 1 - y});
        if (pixel == 0 || edge >= reach) return;
        const double solid = ramp(0.6, kSolid, part(pixel, 24) / 255);
        // At the very edge only the solid share remains. All channels get the same factor, which
        // keeps the colour and changes just the opacity.
        const float share = float(std::lerp(ramp(0, reach, edge), 1.0, solid));
        pixel = join(part(pixel, 24) * share, part(pixel, 16) * share, part(pixel, 8) * share,
                     part(pixel, 0) * share);
    });
}

// Treats the softened opacity as a height and lights its slopes.
void emboss(Canvas& canvas, double depth, double strength) {
    const int reach = reachOf(depth);
    const Canvas::Area area = canvas.painted(3 * reach);
    Field<1> heights(area);
    const auto at = [&](int x, int y) -> float& { return *heights.at(x, y); };
    canvas.eachPixel(area, [&](int x, int y, uint32_t pixel) { at(x, y) = part(pixel, 24) / 255; });
    heights.soften(reach);
    // A wider blur makes the slopes flatter in proportion, so multiplying by the depth keeps the
    // effect about equally strong.
    const float slope = static_cast<float>(depth * strength);
    canvas.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
        const float alpha = part(pixel, 24);
        if (alpha == 0) return;
        // Positive where the height grows to the right or downwards, which is at left and top
        // edges. A negative strength swaps light and shade.
        const float light =
            slope * (0.5f * (at(x + 1, y) - at(x - 1, y)) + 0.8f * (at(x, y + 1) - at(x, y - 1)));
        // Light moves a value towards alpha, which is white here, by at most 90%: at 0.5, 100 of
        // 200 becomes 150. Shade multiplies it, but never by less than 0.1.
        const auto lit = [&](float value) {
            return light > 0 ? value + (alpha - value) * std::min(light, 0.9f)
                             : value * std::max(1 + light * 1.2f, 0.1f);
        };
        pixel = join(alpha, lit(part(pixel, 16)), lit(part(pixel, 8)), lit(part(pixel, 0)));
    });
}

// Alpha counts as part of the tone, so that a black shape differs from the transparent ground:
// 76.5 against 0.
void contour(Canvas& canvas, double strength) {
    const Canvas::Area area = canvas.painted(4);
    Field<1> tones(area), lines(area);
    canvas.eachPixel(area, [&](int x, int y, uint32_t pixel) {
        *tones.at(x, y) =
            0.3f * (part(pixel, 16) + part(pixel, 8) + part(pixel, 0) + part(pixel, 24));
    });
    const auto step = [&](int x, int y, int reach) {
        return std::abs(*tones.at(x + reach, y) - *tones.at(x - reach, y)) +
               std::abs(*tones.at(x, y + reach) - *tones.at(x, y - reach));
    };
    canvas.eachPixel(area, [&](int x, int y, uint32_t) {
        *lines.at(x, y) = static_cast<float>(ramp(16, 90, step(x, y, 1) + 0.5f * step(x, y, 2)));
    });
    Field<1> crowded = lines; // leaves and grass would become black
    crowded.soften(4);
    canvas.eachPixel(area, [&](int x, int y, uint32_t& pixel) {
        // The more lines there are around a pixel, the weaker its own: an average of 0.2 leaves
        // 74% of it, and from about 0.77 on nothing is left.
        const float line = *lines.at(x, y) * std::max(0.0f, 1 - 1.3f * *crowded.at(x, y));
        const float light = 1 - static_cast<float>(strength) * line;
        pixel = join(part(pixel, 24), part(pixel, 16) * light, part(pixel, 8) * light,
                     part(pixel, 0) * light);
    });
}

void grain(Canvas& canvas, double strength, uint32_t seed) {
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const float alpha = part(pixel, 24);
        if (alpha == 0) return;
        // The steps are five times smaller across than down, which stretches the noise into
        // horizontal fibres.
        const float fibre =
            noise(static_cast<float>(x) * 0.09f, static_cast<float>(y) * 0.45f, seed);
        // The weights add up to 1, so for noise between 0 and 1 the shift is centred on 0. It is
        // scaled by alpha like the colours it is added to.
        const float shift = static_cast<float>(strength) * alpha *
                            (0.7f * speckle(x, y, seed) + 0.3f * fibre - 0.5f);
        pixel =
            join(alpha, part(pixel, 16) + shift, part(pixel, 8) + shift, part(pixel, 0) + shift);
    });
}

// Each pixel fetches its colour from a shifted place, so no holes appear. Different seeds for the
// two directions keep the shifts from running along one diagonal.
void fray(Canvas& canvas, double reach, double size, uint32_t seed) {
    const int width = canvas.width(), height = canvas.height();
    std::vector<uint32_t> before;
    canvas.eachPixel([&](int, int, uint32_t pixel) { before.push_back(pixel); });
    const auto at = [&](int x, int y) {
        return before[static_cast<size_t>(std::clamp(y, 0, height - 1) * width +
                                          std::clamp(x, 0, width - 1))];
    };
    const auto shift = [&](int x, int y, uint32_t direction) {
        const float place = static_cast<float>(1 / size);
        return static_cast<float>(reach) *
               (2 * cloudNoise(static_cast<float>(x) * place, static_cast<float>(y) * place,
                               seed + direction, 2) -
                1);
    };
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const float fromX = static_cast<float>(x) + shift(x, y, 0),
                    fromY = static_cast<float>(y) + shift(x, y, 50);
        // Rounding down also works left of the picture: -2.25 gives column -3 and a `right` of
        // 0.75, where a plain cast would give -2.
        const int column = static_cast<int>(std::floor(fromX)),
                  row = static_cast<int>(std::floor(fromY));
        const float right = fromX - std::floor(fromX), down = fromY - std::floor(fromY);
        const auto blended = [&](int channel) {
            return (part(at(column, row), channel) * (1 - right) +
                    part(at(column + 1, row), channel) * right) *
                       (1 - down) +
                   (part(at(column, row + 1), channel) * (1 - right) +
                    part(at(column + 1, row + 1), channel) * right) *
                       down;
        };
        pixel = join(blended(24), blended(16), blended(8), blended(0));
    });
}

// Lies over what is already painted, so it has to be called before the object it should surround.
// A width above 0 uses only the outline.
void glow(Canvas& canvas, const Path& path, double radius, const Colour& colour,
          double strokeWidth) {
    Canvas light = canvas.blank();
    if (strokeWidth > 0)
        light.stroke(path, strokeWidth, colour);
    else
        light.fill(path, colour);
    blur(light, radius);
    canvas.draw(light);
}
