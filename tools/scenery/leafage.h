#pragma once

#include "tools/scenery/thing.h"

/** The colours of leaves in the shade and in the light. */
struct Leafage {
    Colour dark, bright;
};

/** The colours that the entry names; missing ones are taken from `otherwise`. */
Leafage leafage(const Entry& wish, Leafage otherwise);

/** Leaves in a clump, dark below and bright above; a flat one is wider than high. */
void clump(Easel& easel, Spot middle, double radius, const Leafage& leaves, double size, int count,
           double flat = 0.62);
