#pragma once

#include "Classes/battle/Forward.h"

namespace Hollowmere {

class FightFail;
class FightResultLayer;

// What the results of a fight tell about its course.

/** Tells how many stars the victory has lost, and why. */
void RateVictory(FightResultLayer& result, const QVBattleScene& battle);
/** Tells which preparation has paid off against a leader, if there was one. */
void PraisePreparation(FightResultLayer& result, const QVBattleScene& battle);
/** Tells who stood behind whom, if the leader's skill hits a whole row. */
void TellSweptRow(FightFail& advice, const QVBattleScene& battle);

} // namespace Hollowmere
