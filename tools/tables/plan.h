#pragma once

#include "tools/tables/openings.h"
#include "tools/tables/places.h"

/** Draws what opens at which level, and what each level takes. */
void DrawPlan(const Places& places, const Openings& openings, const std::string& file);
