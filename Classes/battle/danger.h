#pragma once

#include "Classes/battle/battle_player.h"

namespace Hollowmere {

/** The life of the player's own team is green, and red in danger. */
void PaintOwnLife(const QVBattleUnit& unit, bool endangered);
/** Whoever of the player's team may fall soon: his heart is heard, his life bar turns red and jumps
 *  with each beat. Call it in each frame. */
void ShowDanger(const std::vector<QVBattlePlayer::State>& fighters, int ownSide, float seconds);
/** How strongly a fighter in danger glows now, from 0 to 1. */
float HeartbeatOf(const QVFormationState& fighter);
/** The same for a side: the fewer of its fighters are out of danger, the stronger. */
float HeartbeatOf(const std::vector<QVBattlePlayer::State>& fighters, int side);

} // namespace Hollowmere
