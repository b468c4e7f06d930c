#pragma once

#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

class CommonLayer;

/** What the dialogs ask that fight against somebody who was beaten before: whether the hero has
 *  room for the goods, the stamina, and challenges left today. The player is told what is missing,
 *  and is offered more challenges. */
bool MayFightAgain(CommonLayer& dialog, const std::shared_ptr<QVPopulaceUnit>& monster);

bool HasRoomForGoods(CommonLayer& dialog, const QVHeroUnit& hero);
bool HasChallenges(const QVPopulaceUnit& monster);
/** Asks before it spends ingots. */
void BuyChallenges(CommonLayer& dialog, const std::shared_ptr<QVPopulaceUnit>& monster);

} // namespace Hollowmere
