#pragma once

#include "tools/scenery/stage.h"

using Painted = std::map<std::string, std::shared_ptr<Canvas>>; // by file

/** What a player sees with the view's lower left corner at `offset`, if wished with stand-ins for
 *  figures. */
Canvas preview(const Stage& stage, const Painted& painted, Spot offset, bool figures);
