#pragma once

#include "Classes/battle/battle_player.h"

namespace Hollowmere {

/** Gives an image the look and the place that a figure has now. */
void TakePose(pane::Sprite& image, const pane::Sprite& figure);
/** A figure leaves an image of itself where it stands, which fades in that time. */
pane::Sprite* LeaveAfterimage(const pane::Sprite& figure, pane::Rgba color, float seconds);
/** Fighters who dash or leap leave faint images of themselves behind, so that the eye can
 *  follow. */
void LeaveAfterimages(const std::vector<QVBattlePlayer::State>& fighters, float seconds);

} // namespace Hollowmere
