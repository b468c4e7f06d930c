#include "tools/painting/noise.h"

#include <algorithm>
#include <cmath>

static uint32_t scramble(uint32_t value) {
    value ^= value >> 16;
    value *= 0x7feb352du;
    value ^= value >> 15;
    value *= 0x846ca68bu;
    return value ^ value >> 16;
}

double Chance::between(double low, double high) {
    state += 0x9e3779b9u;
    return low + (high - low) * (scramble(state) / 4294967296.0);
}

float speckle(int x, int y, uint32_t seed) {
    const uint32_t place = static_cast<uint32_t>(x) * 374761393u +
                           static_cast<uint32_t>(y) * 668265263u + seed * 2246822519u;
    return static_cast<float>(scramble(place) >> 8) / 16777216.0f;
}

float noise(float x, float y, uint32_t seed) {
    const float left = std::floor(x), top = std::floor(y);
    const int column = static_cast<int>(left), row = static_cast<int>(top);
    const auto ease = [](float share) { return share * share * (3 - 2 * share); };
    const float right = ease(x - left), down = ease(y - top);
    const float above =
        speckle(column, row, seed) * (1 - right) + speckle(column + 1, row, seed) * right;
    const float below =
        speckle(column, row + 1, seed) * (1 - right) + speckle(column + 1, row + 1, seed) * right;
    return above * (1 - down) + below * down;
}

float cloudNoise(float x, float y, uint32_t seed, int octaves) {
    float sum = 0, weight = 0.5f, total = 0;
    for (int octave = 0; octave < octaves; ++octave) {
        sum += weight * noise(x, y, seed + static_cast<uint32_t>(octave));
        total += weight;
        weight *= 0.5f;
        x *= 2.03f;
        y *= 2.03f;
    }
    return sum / total;
}

double ramp(double low, double high, double value) {
    const double share = std::clamp((value - low) / (high - low), 0.0, 1.0);
    return share * share * (3 - 2 * share);
}
