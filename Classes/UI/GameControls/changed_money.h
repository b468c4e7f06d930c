#pragma once

#include "Classes/att/classify.h"

namespace Hollowmere {

class IconValueCtl;

/** Shows what the hero has now of one kind of money, and calls attention to it when it became less.
 *  Either place may be null; other kinds have none. */
void showChangedMoney(IconValueCtl* paperMoney, IconValueCtl* ingots, MoneyClassify kind,
                      int amount, int change);

} // namespace Hollowmere
