#pragma once

#include "tools/sounds/sound.h"

#include <string_view>

struct Tone {
    double hertz;
    double seconds;  // until the player lets go; it may ring on
    double strength; // 0 to 1: a strong tone is also a brighter one
};

struct Instrument {
    std::string_view name;
    int octave;      // how far it sounds above what is written
    double loudness; // beside the others
    double distance; // share of the room in what is heard
    Sound (*play)(const Tone&, Noise&);
};

/** Null when there is none of that name. */
const Instrument* findInstrument(std::string_view name);

Sound playZither(const Tone&, Noise&);
Sound playBell(const Tone&, Noise&);
