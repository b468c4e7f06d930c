#pragma once

#include "Classes/unit/Forward.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

namespace Hollowmere {

struct ItemAttribute;

/** The unit whose equipment the dialogs show: the hero or a buddy. Empty without a hero. */
std::shared_ptr<QVEquipableUnit> ShownUnit();

/** Whether the goods are still in their slot of the shown unit. */
bool LiesInItsPlace(const std::shared_ptr<QVGoods>& goods);

/** The rest of that stack. The server replaces a stack when its number changes, so a pop-up that
 *  stays open needs the new one. Returns other goods unchanged. */
std::shared_ptr<QVGoods> StackNow(const std::shared_ptr<QVGoods>& goods);

/** The forge level of ordinary equipment once the unit has put it on: it may take over that of the
 *  worn piece. */
uint32_t ForgedWhenWorn(const QVEquipableUnit& unit, const ItemAttribute& item, uint32_t forged);

/** How much the main statistic changes when the unit puts on this ordinary equipment instead of
 *  what it wears. No value for other goods, for those that its profession can't wear, and when the
 *  worn piece raises another statistic. */
std::optional<int> GainOfWearing(const QVEquipableUnit& unit, const ItemAttribute& item,
                                 uint32_t forged);

/** Whom one more piece of that equipment would make stronger, after the pieces in the backpack are
 *  worn, and one that a quest will bring. */
struct TeamNeed {
    std::shared_ptr<QVEquipableUnit> wearer; // the first in the team's order, or empty
    bool isMet = false;                      // those who can wear it have it, or a better piece
    bool isPromised = false;                 // the last of them waits for the quest
};
TeamNeed TeamNeedOf(const ItemAttribute& item);

/** Whether the unit can become stronger by these goods now: equipment or an elixir. */
bool Strengthens(const QVEquipableUnit& unit, const QVGoods& goods);

/** Whether the condition is true for some goods in the hero's backpack. */
bool BackpackHolds(const std::function<bool(const QVGoods&)>& condition);

/** Sends an operation of NetPacket_WalletUseGoods for goods of the shown unit. Returns false when
 *  they are no longer in their slot, or when another request waits for its answer. */
bool SendForGoods(const std::shared_ptr<QVGoods>& goods, uint8_t operation);

} // namespace Hollowmere
