#pragma once

#include "tools/sounds/instruments.h"

struct Note {
    double start; // in beats
    double beats;
    double octaves; // above the tone that the score calls 1
    double strength;
    bool slides; // comes up from the tone below
};

struct Part {
    const Instrument* instrument;
    std::vector<Note> notes;
};

/** Music that begins again when it ends; how it is written is told in notation.md. */
struct Score {
    double beatsPerMinute = 60;
    double hertz = 262; // of the tone that it calls 1
    double beats = 0;
    std::vector<Part> parts;
};

/** Throws std::runtime_error with the line that can't be read. */
Score readScore(const std::filesystem::path& file);
Sound perform(const Score& score);
