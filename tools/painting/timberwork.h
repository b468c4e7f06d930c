#pragma once

#include "tools/painting/canvas.h"

// Parts of Chinese buildings.

namespace architecture {

/** A beam with painted ends, or a plain one. */
void beam(Canvas& canvas, double x, double y, double width, double height, const Colour& post,
          bool painted);

/** Carved blocks, one over the other, that carry an eave: from the height `y` up. */
void brackets(Canvas& canvas, double y, double half, const Colour& post, bool painted);

/** Two drums of stone, one at each side of an entrance. */
void drums(Canvas& canvas, double y, double half, double size);

/** A board with a name, on two cords. */
void nameBoard(Canvas& canvas, const std::string& words, double x, double y, double size);

} // namespace architecture
