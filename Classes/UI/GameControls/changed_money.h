#pragma once

#include "Classes/att/classify.h"

#include <cstdint>

namespace Hollowmere {

class IconValueCtl;

/** Updates one kind of money, and highlights it when it has decreased. Either control may be null;
 *  other kinds are ignored. */
void showChangedMoney(IconValueCtl* paperMoney, IconValueCtl* ingots, MoneyClassify kind,
                      int amount, int change);

/** Shows what the hero owns of that currency, also after changes. Layouts ask for it with
 *  `owned="KIND"`. */
void showOwnedMoney(IconValueCtl& counter, MoneyClassify kind);

/** Shows a price, in red if the player has less. Null is ignored. */
void showPrice(IconValueCtl* control, int64_t price, int64_t owned);

} // namespace Hollowmere
