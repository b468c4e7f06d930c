#pragma once

#include "Classes/battle/battle_player.h"

namespace Hollowmere {

/** Fighters who dash or leap leave faint images of themselves behind, so that the eye can
 *  follow. */
void LeaveAfterimages(const std::vector<QVBattlePlayer::State>& fighters, float seconds);

} // namespace Hollowmere
