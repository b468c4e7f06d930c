#pragma once

#include "tools/scenery/stage.h"

/** What a player sees with the view's lower left corner at `offset`, with stand-ins for figures. */
Canvas preview(const Stage& stage, const std::map<std::string, std::shared_ptr<Canvas>>& painted,
               Spot offset);
