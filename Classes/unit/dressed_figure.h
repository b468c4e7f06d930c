#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

class QVEquipableUnit;

/** The file of a fighter's figure in the clothes that it wears; empty without a record. Clothes
 * name their figures with "*" in the place of the wearer's own one, and who has no such figure
 * keeps his. */
pyx_singlebyte::XString DressedFigure(const QVEquipableUnit& unit);

} // namespace Hollowmere
