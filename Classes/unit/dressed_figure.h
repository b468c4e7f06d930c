#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

class QVEquipableUnit;

constexpr int kHatSlot = 3; // of worn goods

/** The file of a fighter's figure in what it wears; empty without a record. Clothes name their
 *  figures with "*" in the place of the wearer's own one. Who has no such figure keeps his, with a
 *  hat if he wears one. Companions have neither: they look the same everywhere. */
pyx_singlebyte::XString DressedFigure(const QVEquipableUnit& unit);

/** The same, or the guise of another player's hero, whose clothes are unknown. */
pyx_singlebyte::XString FigureOfAnyone(const QVEquipableUnit& unit);

/** The variant of a fighter's portrait or head that shows what DressedFigure shows; the picture
 *  itself if there is none. */
pyx_singlebyte::XString DressedPicture(const QVEquipableUnit& unit,
                                       const pyx_singlebyte::XString& picture);

/** The variant that shows what FigureOfAnyone shows. */
pyx_singlebyte::XString PictureOfAnyone(const QVEquipableUnit& unit,
                                        const pyx_singlebyte::XString& picture);

} // namespace Hollowmere
