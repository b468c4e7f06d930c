/*
 * Works on canvases that are already painted: it blurs them, raises their edges, adds grain, frays
 * outlines and lays a glow. Pixels are split into floats with part() and packed again with join(),
 * which holds the values in range. Blur and emboss share the same running means, and glow builds
 * on blur. Colours are stored multiplied by their alpha, so none may exceed it.
 */
#include "effects.h"

#include "noise.h"

#include <algorithm>
#include <array>
#include <cmath>

/// Running means over `radius` pixels on each side, along rows or columns.
template <size_t channels>
static void boxBlur(std::vector<float>& values, int width, int height, int radius, bool upright) {
    // One loop serves both directions: step leads to the next pixel of a line, lineStep to the
    // next line.
    const int lines = upright ? width : height, length = upright ? height : width;
    const size_t step = channels * (upright ? static_cast<size_t>(width) : 1);
    const size_t lineStep = channels * (upright ? 1 : static_cast<size_t>(width));
    // A copy of the line, since the results overwrite values that the sum still has to add or take
    // off. Places beyond its ends repeat the last pixel.
    std::vector<float> line(static_cast<size_t>(length) * channels);
    const float share = 1.0f / static_cast<float>(2 * radius + 1);
    for (int number = 0; number < lines; ++number) {
        float* start = values.data() + lineStep * static_cast<size_t>(number);
        const auto at = [&](int place, size_t channel) {
            return line[static_cast<size_t>(std::clamp(place, 0, length - 1)) * channels + channel];
        };
        for (int place = 0; place < length; ++place)
            std::copy_n(start + step * static_cast<size_t>(place), channels,
                        line.data() + static_cast<size_t>(place) * channels);
        for (size_t channel = 0; channel < channels; ++channel) {
            float sum = 0;
            for (int place = -radius; place <= radius; ++place) sum += at(place, channel);
            for (int place = 0; place < length; ++place) {
                start[step * static_cast<size_t>(place) + channel] = sum * share;
                sum += at(place + radius + 1, channel) - at(place - radius, channel);
            }
        }
    }
}

/// Three box blurs come close to the bell curve.
template <size_t channels>
static void soften(std::vector<float>& values, int width, int height, double radius) {
    // A radius of 6 gives a reach of 4, and three passes spread a pixel over 12 px to each side.
    // The reach is at least 1, so even a tiny radius blurs.
    const int reach = std::max(1, static_cast<int>(std::lround(radius / 1.7)));
    for (int pass = 0; pass < 3; ++pass) {
        boxBlur<channels>(values, width, height, reach, false);
        boxBlur<channels>(values, width, height, reach, true);
    }
}

static float part(uint32_t pixel, int shift) {
    return static_cast<float>(pixel >> shift & 255);
}

static uint32_t join(float alpha, float red, float green, float blue) {
    const auto byte = [](float value, float limit) {
        // The clamp catches sums that rounding left slightly below 0 and colours that rose above
        // their alpha; adding 0.5 rounds to the nearest number.
        return static_cast<uint32_t>(std::clamp(value, 0.0f, limit) + 0.5f);
    };
    return byte(alpha, 255) << 24 | byte(red, alpha) << 16 | byte(green, alpha) << 8 |
           byte(blue, alpha);
}

void blur(Canvas& canvas, double radius) {
    const size_t width = static_cast<size_t>(canvas.width());
    std::vector<float> values(width * static_cast<size_t>(canvas.height()) * 4);
    const auto place = [&](int x, int y) {
        return values.data() + (static_cast<size_t>(y) * width + static_cast<size_t>(x)) * 4;
    };
    canvas.eachPixel([&](int x, int y, uint32_t pixel) {
        float* value = place(x, y);
        for (int channel = 0; channel < 4; ++channel)
            value[channel] = part(pixel, 24 - 8 * channel);
    });
    soften<4>(values, canvas.width(), canvas.height(), radius);
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const float* value = place(x, y);
        pixel = join(value[0], value[1], value[2], value[3]);
    });
}

void emboss(Canvas& canvas, double depth, double strength) {
    const int width = canvas.width(), height = canvas.height();
    std::vector<float> heights(static_cast<size_t>(width) * static_cast<size_t>(height));
    const auto at = [&](int x, int y) -> float& {
        return heights[static_cast<size_t>(std::clamp(y, 0, height - 1)) *
                           static_cast<size_t>(width) +
                       static_cast<size_t>(std::clamp(x, 0, width - 1))];
    };
    canvas.eachPixel([&](int x, int y, uint32_t pixel) { at(x, y) = part(pixel, 24) / 255; });
    soften<1>(heights, width, height, depth);
    const float slope = static_cast<float>(depth * strength);
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const float alpha = part(pixel, 24);
        if (alpha == 0) return;
        // Blurred alpha serves as height. Where it rises to the right or downwards, at left and
        // upper edges, the light is positive; at the opposite edges it is negative. Flat areas
        // give 0 and keep their colour.
        const float light =
            slope * (0.5f * (at(x + 1, y) - at(x - 1, y)) + 0.8f * (at(x, y + 1) - at(x, y - 1)));
        const auto lit = [&](float value) {
            // Light moves a colour at most nine tenths of the way to alpha, which is white here,
            // and shade leaves at least a tenth. A light of -0.5 keeps 1 - 0.6 = 0.4 of it.
            return light > 0 ? value + (alpha - value) * std::min(light, 0.9f)
                             : value * std::max(1 + light * 1.2f, 0.1f);
        };
        pixel = join(alpha, lit(part(pixel, 16)), lit(part(pixel, 8)), lit(part(pixel, 0)));
    });
}

void grain(Canvas& canvas, double strength, uint32_t seed) {
    canvas.eachPixel([&](int x, int y, uint32_t& pixel) {
        const float alpha = part(pixel, 24);
        if (alpha == 0) return;
        const float fibre =
            noise(static_cast<float>(x) * 0.09f, static_cast<float>(y) * 0.45f, seed);
        // Taking off 0.5 lets the grain darken as well as brighten. With strength 0.025, full
        // alpha and both noises at 1, the shift is about 3.
        const float shift = static_cast<float>(strength) * alpha *
                            (0.7f * speckle(x, y, seed) + 0.3f * fibre - 0.5f);
        pixel =
            join(alpha, part(pixel, 16) + shift, part(pixel, 8) + shift, part(pixel, 0) + shift);
    });
}

void fray(Canvas& canvas, double reach, double size, uint32_t seed) {
    const int width = canvas.width(), height = canvas.height();
    std::vector<uint32_t> before;
    // Appending relies on eachPixel going row by row from the top left, because the lookup below
    // counts y * width + x.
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
        // Places left of or above the canvas need floor: -0.25 gives column -1 and a share of 0.75
        // for column 0, where a plain cast would give column 0.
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

void glow(Canvas& canvas, const Path& path, double radius, const Colour& colour,
          double strokeWidth) {
    // The light lands on top of what the canvas holds, so a shape that should stand before its
    // glow has to be painted afterwards.
    Canvas light = canvas.blank();
    if (strokeWidth > 0)
        light.stroke(path, strokeWidth, colour);
    else
        light.fill(path, colour);
    blur(light, radius);
    canvas.draw(light);
}
