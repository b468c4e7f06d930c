#pragma once

#include "Classes/unit/Forward.h"

#include <string>

namespace peers {
class World;
}

/** What the server keeps of a hero, and what the hero's client has: a line for each thing, the same
 *  on both sides when they agree.
 *
 * Each feature with a document is compared by itself: a fresh subject is loaded from the server's
 * document, and then it must write the same as the hero's own. What subjects load but don't write
 * is compared by a table in both_sides.cpp; the lines say so when something is missing there. */
struct BothSides {
    std::string server, client;

    BothSides(peers::World& world, const Hollowmere::QVHeroUnit& hero);
    /** The first lines that differ; empty when none does. */
    std::string difference() const;
};
