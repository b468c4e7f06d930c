#pragma once

#include "tools/figures/rig.h"
#include "tools/painting/canvas.h"

/** Parses an outline only once. */
Path remembered(const std::string& commands);

Path placed(const Path& path, const cairo_matrix_t& place);

/** Paints a piece with an ink line around it, light from the upper left and a shadow at the lower
 *  right. */
void lay(Canvas& canvas, const Path& path, const Paint& paint, const Colour& colour, double shade);

/** A colour by its name at the owner, its name in the palette, or its number. "-" and "+" behind it
 *  mean darker and lighter. */
Colour colourOf(const Entry& line, const Settings& owner, const std::string& name);
