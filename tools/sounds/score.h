#pragma once

#include "tools/sounds/instruments.h"

struct Note {
    double start; // in beats
    double beats;
    double octaves; // relative to the tone that is written as 1
    double strength;
    bool slides; // slides up from the tone below
};

struct Part {
    const Instrument* instrument;
    std::vector<Note> notes;
};

/** Music that is repeated without a break. notation.md describes its format. */
struct Score {
    double beatsPerMinute = 60;
    double hertz = 262; // of the tone that is written as 1
    double beats = 0;
    std::vector<Part> parts;
};

/** Throws std::runtime_error with the line that can't be read. */
Score readScore(const std::filesystem::path& file);
Sound perform(const Score& score);
