#include "Classes/rules/forging_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_rules.h"

namespace Hollowmere {

ForgeStep TestForgeStep(const ItemAttribute& item, uint32_t forged, int unitLevel) {
    if (!theAtt.GetItemForgeData(item.Slot, forged)) return ForgeStep::IsLast;
    if (int64_t(forged) >= unitLevel) return ForgeStep::IsAboveUnit;
    const bool becomesAnother = forged != 0 && forged % kForgeLevelsOfItem == 0;
    return becomesAnother && !theAtt.Find<ItemAttribute>(item.GuidForge) ? ForgeStep::HasNoNextItem
                                                                         : ForgeStep::Possible;
}

/** The plan without regard to the stones that the hero has. */
static unsigned planSteps(const ItemAttribute& item, uint32_t forged, int unitLevel, unsigned most,
                          int64_t& money, int64_t& stones) {
    unsigned steps = 0;
    money = stones = 0;
    for (; steps < most; ++steps) {
        if (TestForgeStep(item, forged + steps, unitLevel) != ForgeStep::Possible) break;
        const auto* step = theAtt.GetItemForgeData(item.Slot, forged + steps);
        money += step->Money;
        stones += step->Stones;
    }
    return steps;
}

unsigned PlanForging(const ItemAttribute& item, uint32_t forged, int unitLevel, unsigned most,
                     int64_t owned, int64_t& money, int64_t& stones) {
    const unsigned steps = planSteps(item, forged, unitLevel, most, money, stones);
    if (stones == 0 || owned >= stones || forged >= kForgeLevelsOfItem ||
        forged + steps <= kForgeLevelsOfItem)
        return steps;
    const unsigned left =
        planSteps(item, forged, unitLevel, kForgeLevelsOfItem - forged, money, stones);
    stones = 0;
    return left;
}

} // namespace Hollowmere
