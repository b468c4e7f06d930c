#pragma once

#include "Classes/battle/battle_player.h"

namespace Hollowmere {

// What an attack looks like on the map, from the way to the target until everybody has been hit.

/** The striker and all whom the attack reaches. */
std::vector<QVBattlePlayer::Unit> PartiesOf(const QVBattlePlayer::AttackInfo& attack);
/** The way of a blow without a skill, which lands after that time: the striker leaps to its target,
 *  or makes a step and may throw something. `count` is the number of earlier blows, because people
 *  vary theirs. */
void ReachOut(const QVBattlePlayer::AttackInfo& attack, int count, float untilBlow);
/** Shows the hits, dodges, blocks and new states after that time. */
void Land(const QVBattlePlayer::AttackInfo& attack, float delay);

} // namespace Hollowmere
