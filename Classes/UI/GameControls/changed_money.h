#pragma once

#include "Classes/att/classify.h"

namespace Hollowmere {

class IconValueCtl;

/** Updates one kind of money, and highlights it when it has decreased. Either control may be null;
 *  other kinds are ignored. */
void showChangedMoney(IconValueCtl* paperMoney, IconValueCtl* ingots, MoneyClassify kind,
                      int amount, int change);

} // namespace Hollowmere
