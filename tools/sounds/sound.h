#pragma once

#include <filesystem>
#include <random>
#include <vector>

constexpr double kRate = 22050; // samples a second
constexpr double kPi = 3.14159265358979323846;

/** A mono sound. The full scale is 1; only saved sounds must not exceed it. */
using Sound = std::vector<float>;

/** The same random numbers on every machine. */
class Noise {
public:
    /** From -1 to 1. */
    double operator()() { return double(engine_()) / double(1u << 30) - 1; }

private:
    std::minstd_rand engine_{7};
};

/** A band-pass filter; its frequency may change with each sample. */
class Band {
public:
    explicit Band(double width) : width_(width) {} // relative to the frequency
    double pass(double sample, double hertz);

private:
    double width_;
    double first_ = 0;
    double second_ = 0;
};

Sound silence(double seconds);

/** Adds a sound to a loop; the part after the end continues at the beginning. */
void mixIntoLoop(Sound& loop, const Sound& sound, double startSeconds, double loudness);

/** Fades in during the first seconds and out during the last ones. */
void fade(Sound& sound, double in, double out);
void scale(Sound& sound, double factor);
double peak(const Sound& sound);
/** The volume of the loudest tenth of a second. Low tones count less, as they do for an ear. */
double loudness(const Sound& sound);

void saveWave(const Sound& sound, const std::filesystem::path& file);
