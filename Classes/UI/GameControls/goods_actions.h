#pragma once

#include "Classes/unit/Forward.h"

#include <cstdint>
#include <memory>

namespace Hollowmere {

/** Whose equipment the dialogs show: the hero or one of its buddies. Empty without a hero. */
std::shared_ptr<QVEquipableUnit> ShownUnit();

/** Whether the shown unit still has these very goods where they say that they lie. */
bool LiesInItsPlace(const std::shared_ptr<QVGoods>& goods);

/** Asks the server to do something with goods of the shown unit: an operation of
 *  NetPacket_WalletUseGoods. False when they no longer lie where they did. */
bool SendForGoods(const std::shared_ptr<QVGoods>& goods, uint8_t operation);

} // namespace Hollowmere
