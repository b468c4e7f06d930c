/*
 * Decides how far a piece of equipment can be forged, which item it is at a given level, and what
 * the steps cost. Items form a chain through GuidForge, and each covers a range of
 * kForgeLevelsOfItem levels. Planning repeats the test for a single step until one fails, adding
 * up the prices from the forging table.
 */
#include "Classes/rules/forging_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_rules.h"

#include <algorithm>

namespace Hollowmere {

// The unit's level is the cap: at unit level 30, the step from 29 is possible and the one from 30
// is not. The first obstacle found is returned, so the end of the table comes before the other
// reasons.
ForgeStep TestForgeStep(const ItemAttribute& item, uint32_t forged, int unitLevel) {
    if (!theAtt.GetItemForgeData(item.Slot, forged)) return ForgeStep::IsLast;
    if (int64_t(forged) >= unitLevel) return ForgeStep::IsAboveUnit;
    // The step that leaves a full multiple enters the range of the next item, so that item must
    // exist.
    const bool becomesAnother = forged != 0 && forged % kForgeLevelsOfItem == 0;
    return becomesAnother && !theAtt.Find<ItemAttribute>(item.GuidForge) ? ForgeStep::HasNoNextItem
                                                                         : ForgeStep::Possible;
}

// An item with ForgeLev 0 or 1 covers the levels up to kForgeLevelsOfItem. If that were 10, an
// item with ForgeLev 11 would reach up to 20.
static uint32_t lastLevelOf(const ItemAttribute& item) {
    return std::max<uint32_t>(item.ForgeLev, 1) + kForgeLevelsOfItem - 1;
}

/** The item that becomes this one by forging. */
static const ItemAttribute* formerItem(const ItemAttribute& item) {
    const auto& items = theAtt.List<ItemAttribute>().Records();
    const auto former = std::ranges::find_if(items, [&item](const auto& each) {
        return each->GuidForge == item.Guid && each->ForgeLev < item.ForgeLev;
    });
    return former == items.end() ? nullptr : former->get();
}

// The level must rise along the chain, as it must fall in formerItem(). This ends the loops of
// ItemForgedTo() even if the table links items in a circle.
static const ItemAttribute* nextItem(const ItemAttribute& item) {
    const auto* next = theAtt.Find<ItemAttribute>(item.GuidForge);
    return next && next->ForgeLev > item.ForgeLev ? next : nullptr;
}

const ItemAttribute* ItemForgedTo(const ItemAttribute& item, uint32_t forged) {
    const ItemAttribute* found = &item;
    while (found && forged < found->ForgeLev) found = formerItem(*found);
    while (found && forged > lastLevelOf(*found)) found = nextItem(*found);
    return found;
}

bool TakesOverForging(const ItemAttribute& piece, uint32_t forged, const ItemAttribute& worn,
                      uint32_t wornForged) {
    // The two levels change places, so both chains need an item for the other's level. Equal
    // levels exchange nothing.
    return piece.Slot == worn.Slot && piece.Slot >= EquipSlot_FirstOrdinary &&
           piece.Slot <= EquipSlot_LastOrdinary && wornForged > forged &&
           ItemForgedTo(piece, wornForged) && ItemForgedTo(worn, forged);
}

/** The plan without regard to the stones that the hero has. */
static unsigned planSteps(const ItemAttribute& item, uint32_t forged, int unitLevel, unsigned most,
                          int64_t& money, int64_t& stones) {
    unsigned steps = 0;
    money = stones = 0;
    for (; steps < most; ++steps) {
        if (TestForgeStep(item, forged + steps, unitLevel) != ForgeStep::Possible) break;
        // Not null, because a possible step has a row in the table.
        const auto* step = theAtt.GetItemForgeData(item.Slot, forged + steps);
        money += step->Money;
        stones += step->Stones;
    }
    return steps;
}

unsigned PlanForging(const ItemAttribute& item, uint32_t forged, int unitLevel, unsigned most,
                     int64_t owned, int64_t& money, int64_t& stones) {
    const unsigned steps = planSteps(item, forged, unitLevel, most, money, stones);
    // With too few stones, the full plan and its price are still returned if it stays within the
    // first item or starts beyond it, so the caller must compare the price with what the hero
    // owns.
    if (stones == 0 || owned >= stones || forged >= kForgeLevelsOfItem ||
        forged + steps <= kForgeLevelsOfItem)
        return steps;
    // Plans again up to the end of the first item, which also replaces both sums. If an item had
    // 10 levels, five steps from 8 would shrink to two.
    const unsigned left =
        planSteps(item, forged, unitLevel, kForgeLevelsOfItem - forged, money, stones);
    stones = 0;
    return left;
}

} // namespace Hollowmere
