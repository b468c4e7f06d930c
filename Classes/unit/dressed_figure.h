#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

class QVEquipableUnit;

constexpr int kHatSlot = 3; // of worn goods

/** The file of a fighter's figure in what it wears; empty without a record. Clothes name their
 *  figures with "*" in the place of the wearer's own one. Who has no such figure keeps his, with a
 *  hat if he wears one. */
pyx_singlebyte::XString DressedFigure(const QVEquipableUnit& unit);

} // namespace Hollowmere
