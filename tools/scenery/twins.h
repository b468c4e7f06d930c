#pragma once

#include "tools/scenery/description.h"

/** All maps of one description: the map itself, a battle ground if it has fights, and an elite twin
 *  in another light, whose file name ends in "2". */
std::vector<Entry> mapsOf(const Entry& description);
