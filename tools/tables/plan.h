#pragma once

#include "tools/tables/openings.h"
#include "tools/tables/places.h"

/** Draws what opens at which level, and the experience that each level requires. */
void DrawPlan(const Places& places, const Openings& openings, const std::string& file);
