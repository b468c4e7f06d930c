#pragma once

#include "tools/painting/lattice.h"

namespace architecture {

/** How a building is made. */
struct Style {
    Colour tile, ridge;
    Lattice lattice;
    bool painted;  // its beams are painted, and beasts sit on its roof
    bool thatched; // with straw instead of tiles
};

/** What is above a roof: its own ridge, one between two gables, the next storey, or the tip of a
 *  tower. */
enum class Crown { ridge, gables, storey, tip };

/** A swept roof whose eave lies at the height `y`. Its corners reach 16 pixels beyond `half`. */
void roof(Canvas& canvas, double y, double half, double rise, const Style& style,
          Crown crown = Crown::ridge);

} // namespace architecture
