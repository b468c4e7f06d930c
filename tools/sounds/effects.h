#pragma once

#include "tools/sounds/sound.h"

#include <string>

/** A sound that is part of an effect. Times are in seconds. */
struct Layer {
    Sound (*source)(const Layer&, Noise&);
    double start, seconds;
    double from, to; // Hz
    double strength = 1;
    int grains = 1; // if more than one, they are distributed over `spread`
    double spread = 0;
};

struct Effect {
    std::string name;
    double loudness; // 1 is the maximum
    double distance; // share of the reverb
    std::vector<Layer> layers;
};

const std::vector<Effect>& effects();
Sound make(const Effect& effect);
