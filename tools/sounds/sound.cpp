/*
 * Holds the tools that all sounds are made with: a filter, mixing into a loop, changes of volume,
 * measurements and the output as a wave file. Apart from Band, which remembers two values between
 * samples, they are plain functions on a Sound. Volumes may exceed 1 until saveWave clips them.
 */
#include "tools/sounds/sound.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <stdexcept>
#include <string>

double Band::pass(double sample, double hertz) {
    // A state variable filter with trapezoidal integration: stable for any frequency.
    const double pull = std::tan(kPi * std::min(hertz, kRate * 0.45) / kRate);
    // Both equations of the filter are solved at once, so the result doesn't lag by a sample.
    // Multiplying by the width at the end gives a tone at the centre frequency its original
    // volume.
    const double band = (first_ + pull * (sample - second_)) / (1 + pull * (width_ + pull));
    const double low = second_ + pull * band;
    first_ = 2 * band - first_;
    second_ = 2 * low - second_;
    return band * width_;
}

Sound silence(double seconds) {
    return Sound(size_t(std::lround(seconds * kRate)));
}

// The loop must not be empty, since its length is a divisor. A sound that is longer than the loop
// wraps around repeatedly and overlaps itself.
void mixIntoLoop(Sound& loop, const Sound& sound, double startSeconds, double loudness) {
    const auto length = std::ptrdiff_t(loop.size());
    const std::ptrdiff_t start = std::lround(startSeconds * kRate) % length;
    // The remainder of a negative start is negative: in a loop of 100 samples, -3 becomes 97.
    auto place = size_t((start + length) % length);
    for (const float sample : sound) {
        loop[place] += float(loudness) * sample;
        if (++place == loop.size()) place = 0;
    }
}

void scale(Sound& sound, double factor) {
    for (float& sample : sound) sample *= float(factor);
}

void fade(Sound& sound, double in, double out) {
    const double length = double(sound.size());
    for (size_t i = 0; i < sound.size(); ++i) {
        // Takes the lower of the two ramps, so fades may overlap in a short sound. The polynomial
        // below rounds the corners of the ramp.
        const double part = std::min({1.0, double(i) / (in * kRate), (length - i) / (out * kRate)});
        sound[i] *= float(part * part * (3 - 2 * part));
    }
}

double peak(const Sound& sound) {
    double highest = 0;
    for (const float sample : sound) highest = std::max(highest, std::fabs(double(sample)));
    return highest;
}

double loudness(const Sound& sound) {
    constexpr double window = kRate / 10;
    const double follow = 1 - std::exp(-2 * kPi * 250 / kRate);
    double lows = 0;
    double energy = 0;
    double most = 0;
    std::vector<double> energies;
    for (const float sample : sound) {
        // `lows` follows the tones below about 250 Hz, and subtracting it leaves the higher ones.
        lows += follow * (sample - lows);
        energies.push_back((sample - lows) * (sample - lows));
        energy += energies.back();
        if (energies.size() > size_t(window)) energy -= energies[energies.size() - size_t(window)];
        most = std::max(most, energy);
    }
    return std::sqrt(most / window);
}

void saveWave(const Sound& sound, const std::filesystem::path& file) {
    std::string bytes;
    // Appends the lowest byte first, as the format demands.
    const auto number = [&](size_t value, int size) {
        for (; size > 0; --size, value >>= 8) bytes += char(value & 0xFF);
    };
    constexpr size_t sampleSize = 2;
    const size_t size = sound.size() * sampleSize;
    bytes += "RIFF";
    number(size + 36, 4);
    bytes += "WAVEfmt ";
    number(16, 4);
    number(1, 2); // uncompressed
    number(1, 2); // one channel
    number(size_t(kRate), 4);
    number(size_t(kRate) * sampleSize, 4);
    number(sampleSize, 2);
    number(sampleSize * 8, 2);
    bytes += "data";
    number(size, 4);
    // Negative samples wrap around in size_t, and their two lowest bytes are the signed 16-bit
    // value: -1 is written as FF FF.
    for (const float sample : sound)
        number(size_t(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)), sampleSize);
    if (!std::ofstream(file, std::ios::binary).write(bytes.data(), std::streamsize(bytes.size())))
        throw std::runtime_error("can't write " + file.string());
}
