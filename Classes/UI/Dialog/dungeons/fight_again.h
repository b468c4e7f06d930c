#pragma once

#include "Classes/unit/Forward.h"

#include <memory>

namespace Hollowmere {

class CommonLayer;

/** The check before a fight is repeated: whether the hero has
 *  room for goods, enough stamina, and fights left today. Tells
 *  the player what is missing, and offers to buy more fights. */
bool MayFightAgain(CommonLayer& dialog, const std::shared_ptr<QVPopulaceUnit>& monster);

bool HasRoomForGoods(CommonLayer& dialog, const QVHeroUnit& hero);
bool HasChallenges(const QVPopulaceUnit& monster);
/** Buys more fights for ingots, after a question. */
void BuyChallenges(CommonLayer& dialog, const std::shared_ptr<QVPopulaceUnit>& monster);

} // namespace Hollowmere
