#pragma once

#include "tools/painting/canvas.h"
#include "tools/scenery/description.h"

/** Paints the ground of the world map like a chart in ink: the rivers, roads and trails of the map,
 *  lights around its towns, and mountains and woods wherever there is room. */
void paintChart(Canvas& canvas, const Entry& map, const Light& light);
