#pragma once

#include "framework/xstring.h"

namespace Hollowmere {

class QVBattleUnit;

/** The file of a fighter's figure. The clothes of the player's own team are known. Other players
 *  are in their guise, and their companions wear nothing special. */
pyx_singlebyte::XString FigureOf(const QVBattleUnit& fighter, bool isFoe);

/** The variant of a fighter's portrait or head that shows what FigureOf shows. */
pyx_singlebyte::XString PictureOf(const QVBattleUnit& fighter, bool isFoe,
                                  const pyx_singlebyte::XString& picture);

/** The first secrets that the player's own hero adds to its skill; empty for other fighters. */
pyx_singlebyte::XString SecretsOf(const QVBattleUnit& fighter);

/** How large the effects of a fighter's skill are: 1, and more for each secret. */
float SizeOfSkill(const QVBattleUnit& fighter);

/** How many flashes a plain blow has: 1, and more with a well forged weapon. Only the weapon of the
 *  player's own hero is known. */
int FlashesOf(const QVBattleUnit& fighter);

/** How high a fighter usually leaps when it strikes, in points; 0: it runs up. Monsters have their
 *  habits, and people vary their blows. */
float UsualLeap(const QVBattleUnit& fighter, int blow);

} // namespace Hollowmere
