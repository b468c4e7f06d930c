#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

class QVBattleUnit;

/** The file of a fighter's figure. The clothes of the player's own hero are known; other players
 *  are in their guise. */
pyx_singlebyte::XString FigureOf(const QVBattleUnit& fighter);

/** The variant of a fighter's portrait or head that shows what FigureOf shows. */
pyx_singlebyte::XString PictureOf(const QVBattleUnit& fighter,
                                  const pyx_singlebyte::XString& picture);

} // namespace Hollowmere
