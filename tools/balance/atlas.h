#pragma once

#include "framework/guid.h"

#include <cstdint>
#include <string>
#include <vector>

/** Somebody or something on a map, as a player finds it there. */
struct Spot {
    std::string scene; // "dengshi.scene"
    uint32_t unit = 0; // as requests name it
    _GUID record;
    int x = 0, y = 0;
    int stamina = 0;         // that it costs
    int32_t recommended = 0; // power
    int32_t experience = 0;
    bool isChest = false;
};

/** All who stand on a map of the package, in the order of their numbers. */
std::vector<Spot> SpotsOf(const std::string& scene);
