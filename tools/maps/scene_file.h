#pragma once

#include "tools/scenery/stage.h"

class World;

/** Writes the map as the game reads it. The world knows the records that its people come from. */
void writeScene(const Stage& stage, const World& world, const std::string& file);
