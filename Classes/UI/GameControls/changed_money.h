#pragma once

#include "Classes/att/classify.h"

#include <cstdint>
#include <functional>

namespace pane {
class Node;
}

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

/** The same for a price that is already written. */
void markPrice(IconValueCtl* control, bool payable);

/** Whether the hero has that much. Without a hero, nothing looks too dear. */
bool canPay(MoneyClassify kind, int64_t price);

/** Tells `show` at once and after each change whether the hero can pay. The node keeps both
 *  functions; a later call replaces them. */
void watchPrice(pane::Node& node, std::function<bool()> canPay, std::function<void(bool)> show);

} // namespace Hollowmere
