#pragma once

#include "tools/scenery/stage.h"

using Painted = std::map<std::string, std::shared_ptr<Canvas>>; // by file

/** The view of a player with its lower left corner at `offset`. With `figures`, simple shapes
 *  represent them. */
Canvas preview(const Stage& stage, const Painted& painted, Spot offset, bool figures);
