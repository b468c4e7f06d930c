#pragma once

#include "tools/figures/rig.h"
#include "tools/painting/canvas.h"

/** Reads an outline once, not at every use. */
Path remembered(const std::string& commands);

Path placed(const Path& path, const cairo_matrix_t& place);

/** Paints a piece with an ink line around it, light from the upper left and a shade at the lower
 *  right. */
void lay(Canvas& canvas, const Path& path, const Paint& paint, const Colour& colour, double shade);

/** A colour that the owner names, one of the palette or a number; "-" and "+" behind it make it
 *  darker and lighter. */
Colour colourOf(const Entry& line, const Settings& owner, const std::string& name);
