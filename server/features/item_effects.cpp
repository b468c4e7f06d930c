/*
 * Turns the use of goods into an Award and, for some goods, into a direct change of the hero.
 * use() picks the path by the type of the item's effector: a recipe goes to compose(), food to
 * Foods, and the rest is split between gainOf(), which calculates what is added, and act(), which
 * unlocks skills and hires companions. The item itself is part of the same Award with a count of
 * -1, so checking and giving cover the cost and the gain together. gainOnArrival() and
 * moneyOrStamina() offer the calculation in valueOf() to other features without using anything up.
 */
#include "server/features/item_effects.h"

#include "Classes/att/item_effectors.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/purchase_rules.h"
#include "server/drops.h"
#include "server/features/companions.h"
#include "server/features/fights.h"
#include "server/features/foods.h"
#include "server/features/hero_states.h"
#include "server/features/home.h"
#include "server/features/skills.h"

using namespace Hollowmere;

namespace peers {

void Consuming::use(Hero& hero, const Place& place, size_t unit) {
    const ItemAttribute* item = place.goods.item();
    const ItemEffector* effect = item->Effector.get();
    if (place.wallet == Wallet_Worn || !effect) return hero.refuse("这件物品不能使用");
    if (const auto* piece = dynamic_cast<const Item_Compound_Effector*>(effect))
        return compose(hero, *piece);
    // Food is taken from the bag first and eaten only if that succeeded, so a failing give()
    // leaves the unit unchanged.
    if (const auto* food = dynamic_cast<const Item_Foods_Effector*>(effect)) {
        const std::string reason = world.get<Foods>().objection(hero, unit, *food);
        if (!reason.empty()) return hero.refuse(reason);
        if (world.get<Awards>().give(hero, Award().add(item, -1)))
            world.get<Foods>().eat(hero, unit, *food);
        return;
    }
    // A box is drawn in here, at random. The result is kept and used for the checks as well as for
    // the giving; a second call to gainOf() could draw other goods than those that were checked.
    const Award gain = gainOf(hero, *effect);
    const Award use = Award(gain).add(item, -1);
    std::string reason = world.get<Awards>().objection(hero, use);
    if (reason.empty() && !gain.empty())
        reason = world.get<Awards>().objectionToScroll(hero, *item);
    if (!reason.empty()) return hero.refuse(reason);
    // act() stands on the left so that it runs even when there is a gain. It changes the hero at
    // once, which is why the objections come before it. Without any gain or action the item stays
    // in the bag.
    if (!act(hero, *effect) && gain.empty()) return hero.refuse("这件物品不能使用");
    if (!world.get<Awards>().give(hero, use)) return;
    world.get<Fights>().teachCompanions(hero, use);
    world.get<HeroStates>().consumed(hero, *item);
}

/** Materials stored at home can't be used before the home has the function for them. */
Award Consuming::gainOf(const Hero& hero, const ItemEffector& effect) {
    Award gain;
    if (const auto* combo = dynamic_cast<const Item_Combo_Effector*>(&effect)) {
        for (const auto& part : combo->Parts)
            if (part) gain.add(gainOf(hero, *part));
    } else if (const auto* adds = dynamic_cast<const Item_AddValue_Effector*>(&effect)) {
        gain = valueOf(hero, *adds, 1);
    } else if (const auto* box = dynamic_cast<const Item_Drop_Effector*>(&effect)) {
        for (const auto& [item, count] : drawDrops(*box)) gain.add(item, count);
    }
    return gain;
}

Award Consuming::valueOf(const Hero& hero, const Item_AddValue_Effector& effect, int32_t count) {
    Award gain = valueOf(hero, effect);
    // The product is calculated in 64 bits and capped: 3000000 times 1000 would be 3000000000,
    // which becomes 2147483647 instead of overflowing.
    for (auto& [kind, change] : gain.amounts)
        change = int32_t(std::min<int64_t>(int64_t(change) * count, INT32_MAX));
    return gain;
}

// Tries the meanings of the effect's kind in a fixed order: experience, money, a value of the
// home, a value of the hero. Kind k stands for money k - 1, or for the home's or hero's value k +
// 4. GetWholeValue() is given the present amount, so the gain can depend on it. A kind that fits
// nowhere gives an empty award, which use() refuses if nothing else happens.
Award Consuming::valueOf(const Hero& hero, const Item_AddValue_Effector& effect) {
    constexpr int kValueOfItem = 4; // offset from the item's kind to the value's number
    const int32_t kind = effect.Classify;
    if (kind == Item_AddValue_Effector::kExperience)
        return Award().add(Value_Experience, effect.Value);
    if (kind >= Item_AddValue_Effector::kFirstMoney && kind <= Money_Count) {
        const auto money = MoneyClassify(kind - 1);
        return Award().add(money, effect.GetWholeValue(hero.money(money)));
    }
    Home& home = world.get<Home>();
    if (const auto kept = HomeValue(kind + kValueOfItem); Home::keeps(kept)) {
        if (!home.canUse(hero, kept)) return {};
        return Award().add(kept, effect.GetWholeValue(home.amount(hero, kept)));
    }
    const auto value = HeroValue(kind + kValueOfItem);
    if (kind < Item_AddValue_Effector::kStamina || value >= Value_End) return {};
    return Award().add(value, effect.GetWholeValue(hero.value(value)));
}

Award Consuming::gainOnArrival(const Hero& hero, const ItemAttribute& item, int32_t count) {
    if (!IsUsedOnArrival(item, world.get<Home>().of(hero))) return {};
    // The cast to a reference throws std::bad_cast for another type of effector, so
    // IsUsedOnArrival() may accept only goods that add a value.
    return valueOf(hero, dynamic_cast<const Item_AddValue_Effector&>(*item.Effector), count);
}

Award Consuming::moneyOrStamina(const Hero& hero, const ItemAttribute& item, int32_t count) {
    using AddValue = Item_AddValue_Effector;
    const auto* effect = dynamic_cast<const AddValue*>(item.Effector.get());
    const bool isMoney = effect && effect->Classify >= AddValue::kFirstMoney &&
                         effect->Classify - AddValue::kFirstMoney < Money_Count;
    return isMoney || (effect && effect->RestoresStamina()) ? valueOf(hero, *effect, count)
                                                            : Award();
}

/** Effects other than goods and money. */
bool Consuming::act(Hero& hero, const ItemEffector& effect) {
    if (const auto* combo = dynamic_cast<const Item_Combo_Effector*>(&effect)) {
        bool any = false;
        // The |= doesn't stop at the first success as || would, so each part of the combination
        // gets its turn. Empty parts are skipped.
        for (const auto& part : combo->Parts) any |= part && act(hero, *part);
        return any;
    }
    if (const auto* scroll = dynamic_cast<const Item_ActiveSkill_Effector*>(&effect))
        return world.get<Skills>().unlock(hero, scroll->SkillIndex);
    if (const auto* scroll = dynamic_cast<const Item_HireBuddy_Effector*>(&effect)) {
        const auto* buddy = theAtt.Find<BuddyAttribute>(scroll->Guid);
        // The rank and VIP level are compared first; hire() isn't called if either is too low.
        return buddy && buddy->Quality <= uint32_t(hero.value(Value_BuddyRank)) &&
               buddy->Vip <= uint32_t(hero.vipLevel()) &&
               world.get<Companions>().hire(hero, *buddy);
    }
    return false;
}

void Consuming::compose(Hero& hero, const Item_Compound_Effector& piece) {
    const auto* recipe = theAtt.Find<ItemCompoundAttribute>(piece.Guid);
    Award composition;
    // Before and BeforeNum run in parallel. A number below 1 still takes one piece: 3 adds -3 to
    // the award, 0 adds -1. An unknown recipe skips the loop and leaves the award empty, so recipe
    // is not null once the check after the loop has passed.
    for (size_t i = 0; recipe && i < recipe->Before.size(); ++i)
        if (const auto* item = theAtt.Find<ItemAttribute>(recipe->Before[i]))
            composition.add(item, -std::max(recipe->BeforeNum[i], 1));
    if (composition.empty()) return hero.refuse("这件物品不能使用");
    world.get<Awards>().give(hero, composition.add(theAtt.Find<ItemAttribute>(recipe->After)));
}

std::unique_ptr<Feature> make_item_effects(World& world) {
    return std::make_unique<Consuming>(world);
}

} // namespace peers
