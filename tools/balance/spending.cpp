// How a player spends the money that is left after forging and building.

#include "Classes/att/feature_attributes.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/item_rules.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/hell_road_rules.h"
#include "server/features/companions.h"
#include "server/features/foods.h"
#include "server/features/wallets.h"
#include "tools/balance/player.h"

#include <algorithm>

using namespace Hollowmere;

// The hero is unit 0 and the companions follow from 1.
size_t Player::units() {
    return world_.get<peers::Companions>().hired(hero_).size() + 1;
}

int32_t Player::count(const ItemAttribute& item) {
    return world_.get<peers::Wallets>().count(hero_, item);
}

bool Player::canSpare(int64_t paper) const {
    // The price may be at most a twentieth: 100 needs 2000 in paper.
    constexpr int64_t kShare = 20;
    return paper * kShare <= hero_.money(Money_Paper);
}

void Player::treat(size_t unit, WalletClassify wallet, const ItemAttribute& item,
                   uint8_t operation) {
    const auto& slots = world_.get<peers::Wallets>().of(hero_, wallet).slots;
    // Requests name a slot and not an item, so the first slot with this item is sent. If the bag
    // has none, nothing is sent.
    const auto found = std::ranges::find(slots, item.ID, &peers::Goods::itemId);
    if (found != slots.end())
        ask(Request::UseGoods, int(unit), wallet, operation, uint32_t(found - slots.begin()));
}

/** Buys the item on a hell road that the hero has completed. Returns false if none sells it. */
bool Player::buyInHell(const ItemAttribute& item) {
    const int32_t before = count(item);
    const auto& roads = theAtt.List<HellroadAttribute>().Records();
    // The division drops a road that is only partly won, and the roads are taken in the order of
    // the table.
    for (size_t road = 0; road < hells_ / HellroadState::kHells; ++road) {
        const auto& goods = roads[road]->Exchange.Items;
        const auto sale = std::ranges::find(goods, item.Guid, &ItemSaleAttribute::Item);
        if (sale == goods.end()) continue;
        // The hell road takes other goods in exchange, so the missing ones are bought first.
        if (const auto* swapped = theAtt.Find<ItemAttribute>(sale->Swap))
            buy(sale->Swap, sale->NSwap - count(*swapped));
        ask(Request::BuyInHell, int(road), int(sale - goods.begin()));
    }
    // The count shows whether a purchase really succeeded, as a refused request leaves it
    // unchanged.
    return count(item) > before;
}

/** Gives each unit the elixirs that it can still eat, the weak and cheap ones first. */
void Player::feedElixirs() {
    for (const auto& item : theAtt.List<ItemAttribute>().Records()) {
        const auto* elixir = dynamic_cast<Item_Foods_Effector*>(item->Effector.get());
        // An item without a food effector gives null and is skipped. Otherwise a unit eats until
        // objection returns a text.
        for (size_t unit = 0; elixir && unit < units(); ++unit)
            while (world_.get<peers::Foods>().objection(hero_, unit, *elixir).empty()) {
                if (!count(*item) && canSpare(item->SellPrice * 4)) buy(item->Guid, 1);
                // Without this break the loop would not end when the elixir can't be had, since
                // the objection would stay empty.
                if (!count(*item) && !buyInHell(*item)) break;
                treat(unit, Wallet_Backpack, *item, NetPacket_WalletUseGoods::kUse);
            }
    }
}

/** Each unit wears the best magic equipment that the hell road sells, and raises its stars. */
void Player::wearMagic() {
    constexpr int32_t kSpare = 5000; // paper money for the first rank, twice as much for the next
    const auto levelOf = [this](size_t unit) {
        return unit ? world_.get<peers::Companions>().find(hero_, unit)->level : hero_.level();
    };
    for (size_t unit = 0; unit < units(); ++unit)
        for (const auto& item : theAtt.List<ItemAttribute>().Records()) {
            if (item->Slot < EquipSlot_FirstMagic || item->Slot > EquipSlot_LastMagic) continue;
            // A copy, because the slot holds the new piece after the change, while the former one
            // is still needed for throwing it away.
            const peers::Goods worn =
                world_.get<peers::Wallets>().find(hero_, unit, Wallet_Worn)->slots[item->Slot];
            const uint32_t forged = worn.details().Forge;
            const bool isBetter = !worn || item->ForgeLev > forged;
            // Stars are added to the same item until the remainder reaches kStarsOfRank - 1. From
            // there only an item with a higher ForgeLev helps.
            const bool addsStar =
                worn.itemId == item->ID && forged % kStarsOfRank < kStarsOfRank - 1;
            // Quality 1 needs 100000 in paper, quality 2 needs 200000. buyInHell stands last
            // because it spends, so it runs only when the other conditions hold.
            if ((!isBetter && !addsStar) || !canSpare(kSpare << (item->Quality - 1)) ||
                levelOf(unit) < int64_t(item->RequireLevel) || (!count(*item) && !buyInHell(*item)))
                continue;
            if (isBetter) {
                treat(unit, Wallet_MagicEquipment, *item, NetPacket_WalletUseGoods::kWear);
                // The former piece is looked up in the bag of magic equipment, so this has to
                // follow the change.
                if (worn)
                    treat(0, Wallet_MagicEquipment, *worn.item(),
                          NetPacket_WalletUseGoods::kThrowAway);
            } else {
                ask(Request::ForgeMagicEquipment, int(unit), false, false, uint32_t(item->Slot));
            }
        }
}
