#pragma once

#include "Classes/battle/battle_player.h"

namespace Hollowmere {

/** The friends of a fallen fighter rear up, and their rage flares. */
void AnswerFall(const std::vector<QVBattlePlayer::State>& fighters, const QVFormationState& fallen);

} // namespace Hollowmere
