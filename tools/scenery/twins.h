#pragma once

#include "tools/scenery/description.h"

/** All maps of one description: the map itself, an elite twin in another light, whose file name
 *  ends in "2", and a battle ground for each if it has fights and none is described by itself. */
std::vector<Entry> mapsOf(const Entry& description, bool ownBattleGround);

/** The file name of the ground on which the fights of that map take place. */
std::string battleGroundOf(const std::string& file);
