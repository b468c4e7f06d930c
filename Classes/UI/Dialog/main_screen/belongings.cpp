/*
 * Takes a snapshot of what a hero owns and compares two such snapshots to list the gains. The
 * constructor fills an array of amounts indexed by icon, and counts goods twice: in the bags
 * alone, and in the bags plus what the hero and his buddies wear. gainsSince is called on the
 * later snapshot and gets the earlier one; it needs both counts to tell new goods from those that
 * have just been taken off.
 */
#include "Classes/UI/Dialog/main_screen/belongings.h"

#include "Classes/att/attribute_content.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/unit/hero_unit.h"

#include <algorithm>

namespace Hollowmere {

Belongings::Belongings(const QVHeroUnit& hero) {
    // The number of a currency serves as its index here, so MoneyClassify and ValueIconShow must
    // agree from 0 up to Money_Count.
    for (int kind = 0; kind < Money_Count; ++kind)
        amounts_[size_t(kind)] = hero.get_Currency(MoneyClassify(kind));
    amounts_[ValueIcon_Prestige] = hero.get_SingleValue(SingleValue_BuddyRankExp);
    amounts_[ValueIcon_SkyLamps] = hero.get_SingleValue(SingleValue_SkyLamps);
    // Without a guild, or below without a home, the entries keep the 0 that the array starts with.
    if (const auto& guild = hero.get_Guild())
        amounts_[ValueIcon_Contribution] = guild->get_ConsumeContribution();
    if (const auto& home = hero.get_Home()) {
        for (int food = Food_Rice; food < Food_Count; ++food)
            amounts_[size_t(ValueIcon_Water + food)] = home->GetFoodMaterial(food);
        amounts_[ValueIcon_ForgeStones] = home->GetForgeStoneAmount();
        amounts_[ValueIcon_SkySoul] = home->GetSkySoulAmount();
        amounts_[ValueIcon_EarthSoul] = int(home->Souls.EarthSoul);
        amounts_[ValueIcon_LifeSoul] = int(home->LifeSouls.Amount);
        amounts_[ValueIcon_Phosphor] = int(home->Cemetery.Phosphor);
    }

    for (const auto bag : {Wallet_Backpack, Wallet_Gems, Wallet_GhostSouls, Wallet_MagicEquipment})
        for (const auto& goods : hero.get_AllGoods(bag))
            inBags_[goods->Attribute->ID] += goods->get_Stack();
    // Copying before the worn goods are added makes sure that all_ has an entry for each item in
    // inBags_; gainsSince relies on that.
    all_ = inBags_;
    const auto addWorn = [this](const QVEquipableUnit& unit) {
        for (const auto& goods : unit.get_AllGoods(Wallet_Worn)) {
            ++all_[goods->Attribute->ID];
            for (const auto& gem : goods->Gems)
                if (gem) ++all_[gem->ID];
        }
    };
    addWorn(hero);
    for (const auto& buddy : hero.get_Buddies()) addWorn(*buddy);
}

Belongings::Gains Belongings::gainsSince(const Belongings& before) const {
    Gains gains;
    for (size_t kind = 0; kind < amounts_.size(); ++kind)
        if (const int gain = amounts_[kind] - before.amounts_[kind]; gain > 0)
            gains.push_back({nullptr, ValueIconShow(kind), gain});
    // An item that is missing from the old snapshot counts as 0, but it must be in the new one, or
    // at() throws. The smaller of both rises is the gain: a ring taken off raises the bags by 1
    // and the total by 0, so it gives none.
    const auto rise = [](const Goods& now, const Goods& old, uint32_t item) {
        const auto known = old.find(item);
        return now.at(item) - (known == old.end() ? 0 : known->second);
    };
    // A companion who has come back wears goods that nobody could count before.
    for (const auto& [item, count] : inBags_)
        if (const int gain =
                std::min(rise(inBags_, before.inBags_, item), rise(all_, before.all_, item));
            gain > 0)
            gains.push_back({theAtt.Find<ItemAttribute>(item), ValueIcon_TextOnly, gain});
    return gains;
}

} // namespace Hollowmere
