#pragma once

#include "Classes/battle/battle_player.h"

namespace Hollowmere {

// The heads of the fighters on the action bar tell whose turn is next, and who strikes.

/** Puts the fighter's head on the bar. The heads of the two sides are on opposite sides of it. */
void AddHead(QVFormationState& state, pane::Node& bar, bool above);
/** The head glides to the place of an action value. Returns whether the fighter's turn has come
 *  near. */
bool MoveHead(QVFormationState& state, int value);
/** The head stays in the red part of the bar until the blow has landed. */
void ShowStriker(QVFormationState& state);
/** A blow has moved the head to the place of this value. */
void PushHead(QVFormationState& state, int value);
/** Keeps the heads apart, as far as possible above their places. */
void SpreadHeads(const std::vector<QVBattlePlayer::State>& fighters);

} // namespace Hollowmere
