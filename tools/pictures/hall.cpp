/*
 * Paints a hall storey by storey from the ground up, each with a lit wall, lattices, posts, beam
 * and roof. Heights are negative because the foot is at 0 and y grows downwards.
 */
#include "tools/pictures/hall.h"

#include "tools/painting/lattice.h"
#include "tools/painting/paths.h"
#include "tools/painting/roofs.h"
#include "tools/painting/timberwork.h"

using namespace palette;

static constexpr architecture::Style kTiled{0x41566a, 0x5d7384, Lattice::steps, true, false};

void paintHall(Canvas& canvas, double half, double storey, int storeys) {
    const Colour wood = 0x6a2f26;
    for (int level = 0; level < storeys; ++level) {
        // A storey starts where the roof below it ends. With half 116 and storey 62, level 1
        // starts at -101.4 and reaches 92.8. At level 5 the reach would be 0.
        const double y = -level * (storey + half * 0.34), reach = half * (1 - 0.2 * level);
        canvas.fill(box(-reach, y - storey, reach * 2, storey),
                    Paint::down(y - storey, y, {paleGold, ember, ember.mix(wood, 0.4)}));
        const int bays = 5;
        // An odd number of bays keeps the alternating lattices symmetrical.
        for (int bay = 0; bay < bays; ++bay) {
            const double wide = 2 * reach / bays, left = -reach + bay * wide;
            drawLattice(canvas, bay % 2 ? Lattice::ice : Lattice::steps, left, y - storey, wide,
                        storey * 0.66, {wide * 0.24, 2.2, wood.mix(night, 0.35)});
            canvas.fill(box(left, y - storey * 0.34, wide, storey * 0.34), wood.mix(night, 0.3));
            canvas.fill(box(left - 4, y - storey, 8, storey),
                        Paint::across(left - 4, left + 4, {wood, wood.mix(ember, 0.4), wood}));
        }
        // Bays bring only their left post, so the last one is added here.
        canvas.fill(box(reach - 4, y - storey, 8, storey), wood);
        architecture::beam(canvas, -reach - 6, y - storey - 12, reach * 2 + 12, 14, wood, true);
        architecture::roof(canvas, y - storey - 12, reach + 34, half * 0.34, kTiled,
                           level + 1 < storeys ? architecture::Crown::storey
                                               : architecture::Crown::ridge);
    }
}
