#pragma once

namespace Hollowmere {

/** Fills the bars that screens of other shapes have around the game: eaves and water above and
 *  below it, or a porch at its sides. Call it again when the frame has changed. */
void paintMargins();

} // namespace Hollowmere
