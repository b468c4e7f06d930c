/*
 * Lets a spot carry weight if no strip's face hides it and it is walkable.
 */
#include "tools/scenery/terrain.h"

bool Terrain::carries(Spot point) const {
    for (auto strip = strips_.rbegin(); strip != strips_.rend() && strip->edge(point) < 0; ++strip)
        if (Ground seen{palette::night, nullptr}; paintFace(seen, *strip, point)) return false;
    return walkable(point);
}
