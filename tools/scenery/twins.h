#pragma once

#include "tools/scenery/description.h"

/** All the maps that one description stands for: a place with fights has a battle ground, where
 *  they are fought, and an elite twin in another light, whose file ends in "2". */
std::vector<Entry> mapsOf(const Entry& description);
