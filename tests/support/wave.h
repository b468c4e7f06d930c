/*
 * Builds a wave file in memory: a header of 44 bytes, then one byte for each sample.
 */
#pragma once

#include <cstdint>
#include <string>

/** A silent sound file, with 8000 samples for each second. */
inline std::string SilentWave(uint32_t samples = 8000) {
    /* Writes the lowest byte first: 8000 in 4 bytes becomes 40 1F 00 00. */
    const auto number = [](uint32_t value, int bytes) {
        std::string text;
        for (; bytes > 0; --bytes, value >>= 8) text += char(value & 0xFF);
        return text;
    };
    constexpr uint32_t rate = 8000;
    return "RIFF" + number(36 + samples, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
           number(1, 2) + number(rate, 4) + number(rate, 4) + number(1, 2) + number(8, 2) + "data" +
           number(samples, 4) + std::string(samples, char(128));
}
