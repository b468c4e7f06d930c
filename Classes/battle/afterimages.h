#pragma once

#include "Classes/battle/battle_player.h"

namespace Hollowmere {

/** A figure leaves an image of itself where it stands, which fades in that time. Returns null when
 *  the figure has no picture. */
pane::Sprite* LeaveAfterimage(const pane::Sprite& figure, pane::Rgba color, float seconds);
/** Fighters who dash or leap leave faint images of themselves behind, so that the eye can follow.
 *  Those who gather strength for a skill glow in its light: their images grow. */
void LeaveAfterimages(const std::vector<QVBattlePlayer::State>& fighters, float seconds);

} // namespace Hollowmere
