#pragma once

#include "Classes/battle/Forward.h"
#include "framework/xstring.h"

namespace Hollowmere {

class FightFail;
class FightResultLayer;

// What the results of a fight tell about its course.

/** How many of the three stars a victory has cost. */
int StarsLostIn(const QVBattleScene& battle);
/** Why a star is missing, or that none is. */
pyx_singlebyte::XString StarsReason(const QVBattleScene& battle);
/** Tells which preparation has paid off against a leader, or which mistake has cost a star. */
void TellWhatDecided(FightResultLayer& result, const QVBattleScene& battle);
/** Tells what the team has done wrong, if a foe's skill punishes it. */
void TellMistake(FightFail& advice, const QVBattleScene& battle);

} // namespace Hollowmere
