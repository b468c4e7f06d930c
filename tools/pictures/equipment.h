#pragma once

#include "tools/pictures/symbols.h"

/** A part that equipment has in some stages of its materials, from 1 (bamboo) to 10 (everlasting
 *  flame). */
struct StagePart {
    int first, last;
    Part part;
};

/** `main` and `shade` are the material of the stage, `steel` its bright edges, `gold` the fittings,
 *  `red` cords and cloth, `light` the jewel. */
struct Equipment {
    std::string_view name;
    double degrees;
    std::vector<StagePart> parts;
};

/** Its parts leave their field of 96 by 96. */
constexpr double kEquipmentScale = 0.8;

/** Ordinary equipment, and the pieces that only the leaders of dungeons have. */
const std::vector<Equipment>& ordinaryEquipment();
/** Magic equipment. */
const std::vector<Equipment>& magicEquipment();

/** The parts of one stage. */
std::vector<Part> partsOf(const Equipment& equipment, int stage);
