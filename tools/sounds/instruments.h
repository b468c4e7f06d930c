#pragma once

#include "tools/sounds/sound.h"

#include <string_view>

struct Tone {
    double hertz;
    double seconds;  // until the player releases it; it may sound longer
    double strength; // 0 to 1; strong tones are also brighter
};

struct Instrument {
    std::string_view name;
    int octave;      // added to the written octave
    double loudness; // relative to other instruments
    double distance; // share of the reverb
    Sound (*play)(const Tone&, Noise&);
};

/** Null when there is none of that name. */
const Instrument* findInstrument(std::string_view name);

Sound playZither(const Tone&, Noise&);
Sound playBell(const Tone&, Noise&);
