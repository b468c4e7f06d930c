#pragma once

#include "Classes/battle/battle_player.h"
#include "engine/node.h"

namespace Hollowmere {

// Keeps texts apart when many units fight in a small area.

/** The drawn body of a fighter, in the layer of its figure. */
pane::Rect BodyBox(const QVBattleUnit& unit);
/** Gives the labels of all fighters a size, and moves names upwards so that none covers another.
 *  After the first `seconds` of a fight of many, only those in the light show their names, and the
 *  labels of the others are smaller. A leap takes no label above `top`, a height on the screen. */
void PlaceLabels(const std::vector<QVBattlePlayer::State>& fighters, float usualScale,
                 float seconds, float top);
/** Places a new number beside the numbers that are still there, within the window. */
void PutBesideOtherNumbers(pane::Node& number, const pane::Rect& window);
/** How far a number must move away from those that it covers; the others do the same. */
pane::Vec2 WayFromOtherNumbers(const pane::Node& number);
void RemoveNumbers(pane::Node* effects);
/** The numbers of earlier blows make room. */
void FadeNumbers(pane::Node* effects);
/** A thin bar below the life of a fighter: when it is full, the fighter can use its skill. */
void ShowAnger(const QVBattleUnit& unit, int anger);
/** Moves a number so that no digit is cut off. */
void KeepWithin(pane::Node& number, const pane::Rect& window);
/** The same for all numbers whose middle is within the window. */
void KeepNumbersWithin(const pane::Node& effects, const pane::Rect& window);

} // namespace Hollowmere
