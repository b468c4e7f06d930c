/*
 * Looks up what a recharge gives back in a table of amounts, and decides whether a login gift
 * counts double. Amounts below the table's rows get an award calculated from the first row
 * instead.
 */
#include "Classes/rules/recharge_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"

#include <algorithm>

namespace Hollowmere {

ChargeReturnAtt _ChargeReturnGold(unsigned amount) {
    const auto& rows = theAtt.ChargeReturns;
    // Searching from the end finds the highest row reached only if the rows ascend by Amount.
    const auto reached = std::find_if(rows.rbegin(), rows.rend(),
                                      [amount](const auto& row) { return row.Amount <= amount; });
    if (reached != rows.rend()) return *reached;
    ChargeReturnAtt award;
    if (rows.empty()) return award;
    const auto limited = [](int64_t value) { return int32_t(std::min<int64_t>(value, INT32_MAX)); };
    // Here the first row's Returned serves as a percentage and its Value2 as a factor: with 10 and
    // 2, an amount of 55 yields 5, rounded down, and 110.
    award.Returned = limited(int64_t(amount) * rows[0].Returned / 100);
    award.Value2 = limited(int64_t(amount) * rows[0].Value2);
    return award;
}

bool DoublesLoginGift(const ItemAttribute& item, int vipLevel) {
    const auto* adds = dynamic_cast<const Item_AddValue_Effector*>(item.Effector.get());
    return adds && adds->Classify == Item_AddValue_Effector::kFirstMoney + int32_t(Money_Ingots) &&
           vipLevel >= 5;
}

} // namespace Hollowmere
