#pragma once

#include <algorithm>
#include <cstdint>

// The functions that are called for each pixel are inline.

/** Random bits for a number. */
inline uint32_t scramble(uint32_t value) {
    value ^= value >> 16;
    value *= 0x7feb352du;
    value ^= value >> 15;
    value *= 0x846ca68bu;
    return value ^ value >> 16;
}

/** Random numbers that are the same on every machine for the same seed. */
class Chance {
public:
    explicit Chance(uint32_t seed) : state(seed * 2654435761u + 1) {}
    double between(double low, double high) {
        state += 0x9e3779b9u;
        return low + (high - low) * (scramble(state) / 4294967296.0);
    }

private:
    uint32_t state;
};

/** Noise without any smoothness, from 0 to 1. */
inline float speckle(int x, int y, uint32_t seed) {
    const uint32_t place = static_cast<uint32_t>(x) * 374761393u +
                           static_cast<uint32_t>(y) * 668265263u + seed * 2246822519u;
    return static_cast<float>(scramble(place) >> 8) / 16777216.0f;
}

/** Smooth noise from 0 to 1; its features are about one unit wide. */
inline float noise(float x, float y, uint32_t seed) {
    // std::floor would be a call of a library function.
    const auto floor = [](float value) {
        const int whole = static_cast<int>(value);
        return whole - (static_cast<float>(whole) > value);
    };
    const int column = floor(x), row = floor(y);
    const auto ease = [](float share) { return share * share * (3 - 2 * share); };
    const float right = ease(x - static_cast<float>(column)),
                down = ease(y - static_cast<float>(row));
    const float above =
        speckle(column, row, seed) * (1 - right) + speckle(column + 1, row, seed) * right;
    const float below =
        speckle(column, row + 1, seed) * (1 - right) + speckle(column + 1, row + 1, seed) * right;
    return above * (1 - down) + below * down;
}

/** Several octaves of noise, from 0 to 1. */
float cloudNoise(float x, float y, uint32_t seed, int octaves = 4);

/** 0 up to `low`, 1 from `high`, smooth in between. */
inline double ramp(double low, double high, double value) {
    const double share = std::clamp((value - low) / (high - low), 0.0, 1.0);
    return share * share * (3 - 2 * share);
}
