#pragma once

#include <cstdint>
#include <string>

/** A sound file of one silent second. */
inline std::string SilentWave() {
    const auto number = [](uint32_t value, int bytes) {
        std::string text;
        for (; bytes > 0; --bytes, value >>= 8) text += char(value & 0xFF);
        return text;
    };
    constexpr uint32_t rate = 8000;
    return "RIFF" + number(36 + rate, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
           number(1, 2) + number(rate, 4) + number(rate, 4) + number(1, 2) + number(8, 2) + "data" +
           number(rate, 4) + std::string(rate, char(128));
}
