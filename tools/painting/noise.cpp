/*
 * Sums octaves of noise, each half as strong and 2.03 times finer, then divides by the total
 * weight.
 */
#include "tools/painting/noise.h"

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
