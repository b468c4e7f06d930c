#pragma once

#include "Classes/battle/battle_player.h"

namespace Hollowmere {

// Keeps texts apart when many units fight in a small area.

/** Gradually lifts the labels of units in the back above the labels of units in front of them. */
void KeepLabelsApart(const std::vector<QVBattlePlayer::State>& fighters, float seconds);

/** Moves a placed number above the other numbers that are still visible. */
void PutAboveOtherNumbers(pane::Node& number);

} // namespace Hollowmere
