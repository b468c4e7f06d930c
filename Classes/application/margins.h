#pragma once

namespace Hollowmere {

/** Fills the bars that screens of other shapes have around the game: eaves and water above and
 *  below it, or a porch at its sides. Does nothing without bars. */
void paintMargins();

} // namespace Hollowmere
