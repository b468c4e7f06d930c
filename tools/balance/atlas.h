#pragma once

#include "framework/guid.h"

#include <cstdint>
#include <string>
#include <vector>

/** A character, monster or thing on a map. */
struct Spot {
    std::string scene; // "dengshi.scene"
    uint32_t unit = 0; // its id in requests
    _GUID record;
    int x = 0, y = 0;
    int stamina = 0;   // price of the fight
    uint32_t most = 0; // fights a day
    int32_t experience = 0;
    bool isChest = false;
};

/** All characters and things on a map of the package, sorted by their numbers. */
std::vector<Spot> SpotsOf(const std::string& scene);
