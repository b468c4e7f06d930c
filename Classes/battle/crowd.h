#pragma once

#include "Classes/battle/battle_player.h"

namespace Hollowmere {

// Keeps texts apart where many fight on little ground.

/** Lifts the labels of those behind above those of who stands before them, bit by bit. */
void KeepLabelsApart(const std::vector<QVBattlePlayer::State>& fighters, float seconds);

/** Lifts a number, which has been placed, above the others that can still be read. */
void PutAboveOtherNumbers(pane::Node& number);

} // namespace Hollowmere
