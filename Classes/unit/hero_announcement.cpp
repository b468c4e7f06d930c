/*
 * Reports the hero's present state through the same events that real changes use: first
 * currencies, single values, level and login gifts, then the goods in the wallets, then the hired
 * buddies by rank. Dismissed buddies are left out.
 */
#include "Classes/unit/hero_announcement.h"

#include "Classes/unit/hero_unit.h"

namespace Hollowmere {

void AnnounceHero(QVHeroUnit& hero) {
    for (int kind = 0; kind < Money_Count; ++kind)
        hero.CurrencyChanged(MoneyClassify(kind), hero.get_Currency(MoneyClassify(kind)), 0,
                             ValueChanged_Silent);
    for (int kind = SingleValue_Stamina; kind < SingleValue_End; ++kind)
        hero.SingleValueChanged(SingleValueClassify(kind),
                                hero.get_SingleValue(SingleValueClassify(kind)), 0,
                                ValueChanged_Silent);
    // For SingleValue_HeroLevel the third argument is a rank and not a difference: 0 is the hero,
    // and the loop below passes the buddy's number.
    hero.SingleValueChanged(SingleValue_HeroLevel, hero.get_Level(), 0, ValueChanged_Silent);
    hero.Uint64ValueChanged(Uint64Value_TotalLoginGifts,
                            int64_t(hero.get_SingleValueUint64(Uint64Value_TotalLoginGifts)), 0);
    for (int kind = Wallet_Worn; kind < Wallet_None; ++kind)
        hero.get_Wallet(WalletClassify(kind))->UpdateAllItems();
    // Ranks start at 1, because get_EquipableUnit(0) would return the hero himself.
    for (unsigned unit = 1; unit <= hero.get_Buddies().size(); ++unit) {
        const auto buddy = hero.get_EquipableUnit(unit);
        hero.SingleValueChanged(SingleValue_HeroLevel, buddy->get_Level(), int(unit),
                                ValueChanged_Silent);
        buddy->get_Wallet(Wallet_Worn)->UpdateAllItems();
        hero.Buddy_Modify(unit);
    }
}

} // namespace Hollowmere
