#pragma once

#include "tools/figures/rig.h"
#include "tools/painting/canvas.h"

/** Parses an outline only once. */
Path remembered(const std::string& commands);

Path placed(const Path& path, const cairo_matrix_t& place);

/** Looks up a colour in the owner's fields, then in the palette, or reads it as a number. A "-"
 *  after it makes it darker, a "+" lighter. */
Colour colourOf(const Entry& line, const Settings& owner, const std::string& name);
