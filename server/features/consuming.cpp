/*
 * Carries out the effect of an item that a hero uses, chosen by the dynamic type of its effector.
 * Pieces of a recipe go to compose(), which takes the ingredients itself; other effects go through
 * apply(), which calls itself for combinations and hands values, boxes, scrolls and hired
 * companions on. Every helper returns whether something happened. On false, use() refuses and
 * leaves the item where it is.
 */
#include "server/features/consuming.h"

#include "Classes/att/role_attributes.h"
#include "Classes/subject/item_effectors.h"
#include "server/drops.h"
#include "server/features/companions.h"
#include "server/features/skills.h"

using namespace Hollowmere;

namespace peers {

void Consuming::use(Hero& hero, const Place& place) {
    const ItemAttribute* item = place.goods.item();
    const ItemEffector* effect = item->Effector.get();
    const auto* piece = dynamic_cast<const Item_Compound_Effector*>(effect);
    if (place.wallet == Wallet_Worn || !effect ||
        !(piece ? compose(hero, *piece) : apply(hero, *effect)))
        return hero.refuse("这件物品不能使用");
    // Taken after the effect, so that a refused use costs nothing. A box therefore still occupies
    // its own place while open() looks for room.
    if (!piece) world.get<Wallets>().take(hero, item);
}

bool Consuming::apply(Hero& hero, const ItemEffector& effect) {
    if (const auto* combo = dynamic_cast<const Item_Combo_Effector*>(&effect)) {
        bool any = false;
        // The |= has no short circuit: later parts are applied even when an earlier one has
        // worked. Null parts are skipped, and a single success is enough for the item to be used
        // up.
        for (const auto& part : combo->Parts) any |= part && apply(hero, *part);
        return any;
    }
    if (const auto* adds = dynamic_cast<const Item_AddValue_Effector*>(&effect))
        return add(hero, *adds);
    if (const auto* box = dynamic_cast<const Item_Drop_Effector*>(&effect)) return open(hero, *box);
    if (const auto* scroll = dynamic_cast<const Item_ActiveSkill_Effector*>(&effect))
        return world.get<Skills>().unlock(hero, scroll->SkillIndex);
    if (const auto* scroll = dynamic_cast<const Item_HireBuddy_Effector*>(&effect)) {
        const auto* buddy = theAtt.Find<BuddyAttribute>(scroll->Guid);
        return buddy && world.get<Companions>().hire(hero, *buddy);
    }
    return false;
}

/** What is kept at home can't be used before there is one. */
bool Consuming::add(Hero& hero, const Item_AddValue_Effector& effect) {
    constexpr int kValueOfItem = 4; // a hero's value has the item's number and this
    const int32_t kind = effect.Classify;
    if (kind == Item_AddValue_Effector::kExperience) {
        hero.addExperience(effect.Value);
        return true;
    }
    if (kind >= Item_AddValue_Effector::kFirstMoney && kind <= Money_Count) {
        // The effect numbers its kinds of money one higher than MoneyClassify does, because other
        // kinds come before them; hence kind 1 would be money 0.
        const auto money = MoneyClassify(kind - 1);
        return hero.changeMoney(money, effect.GetWholeValue(hero.money(money)));
    }
    // Kind 10, for example, means the hero's value 14. The sum is checked against Value_End before
    // it is used, and kinds below kStamina that were not handled above are rejected.
    const auto value = HeroValue(kind + kValueOfItem);
    if (kind < Item_AddValue_Effector::kStamina || value >= Value_End) return false;
    hero.setValue(value, hero.value(value) + effect.GetWholeValue(hero.value(value)));
    return true;
}

// The drops are drawn once, and both loops use that draw. The first loop gives nothing yet, so a
// missing place for one entry returns false with the bag unchanged.
bool Consuming::open(Hero& hero, const Item_Drop_Effector& box) {
    Wallets& wallets = world.get<Wallets>();
    const auto drawn = drawDrops(box);
    for (const auto& [item, count] : drawn)
        if (wallets.of(hero, item->Wallet).room(*item) < count) return false;
    for (const auto& [item, count] : drawn) wallets.give(hero, item, count);
    return true;
}

bool Consuming::compose(Hero& hero, const Item_Compound_Effector& piece) {
    Wallets& wallets = world.get<Wallets>();
    const auto* recipe = theAtt.Find<ItemCompoundAttribute>(piece.Guid);
    const auto* result = recipe ? theAtt.Find<ItemAttribute>(recipe->After) : nullptr;
    if (!result || wallets.of(hero, result->Wallet).room(*result) < 1) return false;
    // Sums up an ingredient that the recipe lists more than once, so that the count below is
    // compared with the whole need. Numbers below 1 count as 1: the same item listed with 2 and 0
    // needs 3.
    std::map<const ItemAttribute*, int32_t> needed;
    for (size_t i = 0; i < recipe->Before.size(); ++i)
        if (const auto* item = theAtt.Find<ItemAttribute>(recipe->Before[i]))
            needed[item] += std::max(recipe->BeforeNum[i], 1);
    for (const auto& [item, count] : needed)
        if (wallets.count(hero, *item) < count) return false;
    // Nothing is taken until the result, the room for it and every summed ingredient have been
    // checked. If no ingredient was found in the tables, needed is empty and no result is given.
    for (const auto& [item, count] : needed) wallets.take(hero, item, count);
    return !needed.empty() && wallets.give(hero, result);
}

std::unique_ptr<Feature> make_consuming(World& world) {
    return std::make_unique<Consuming>(world);
}

} // namespace peers
