#pragma once

#include "Classes/unit/Forward.h"

#include <string>

namespace peers {
class World;
}

/** The data about a hero on the server and in its client, as texts with one line for each value.
 *  The lines are equal if both sides agree.
 *
 *  Each feature with a document is compared separately: a new subject reads the server's document,
 *  and must then write the same as the hero's own subject. Data that subjects read but don't write
 *  are compared by a table in both_sides.cpp; a line names each entry that is missing there. */
struct BothSides {
    std::string server, client;

    BothSides(peers::World& world, const Hollowmere::QVHeroUnit& hero);
    /** The first lines that differ; empty when none does. */
    std::string difference() const;
};
