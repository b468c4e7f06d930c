#pragma once

#include <cstdint>

/** Random numbers that are the same on every machine for the same seed. */
class Chance {
public:
    explicit Chance(uint32_t seed) : state(seed * 2654435761u + 1) {}
    double between(double low, double high);

private:
    uint32_t state;
};

/** Smooth noise from 0 to 1; its features are about one unit wide. */
float noise(float x, float y, uint32_t seed);
/** Several octaves of noise, from 0 to 1. */
float cloudNoise(float x, float y, uint32_t seed, int octaves = 4);
/** Noise without any smoothness, from 0 to 1. */
float speckle(int x, int y, uint32_t seed);

/** 0 up to `low`, 1 from `high`, smooth in between. */
double ramp(double low, double high, double value);
