// How a player uses gems and ghost souls.

#include "Classes/att/item_rules.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/hero_records.h"
#include "server/features/wallets.h"
#include "tools/balance/player.h"

#include <algorithm>

using namespace Hollowmere;

/** Buys the lowest gems and combines them, until the bag has that number of the gem. */
void Player::makeGems(const ItemAttribute& gem, int32_t number) {
    const auto& items = theAtt.List<ItemAttribute>().Records();
    const auto lower =
        std::ranges::find(items, gem.Guid, [](const auto& item) { return item->GuidForge; });
    const int32_t missing = number - count(gem);
    if (missing <= 0) return;
    if (lower == items.end()) return buy(gem.Guid, missing);
    makeGems(**lower, 2 * missing);
    for (int32_t i = 0; i < missing; ++i) ask(Request::ComposeGems, 0, (*lower)->ID);
}

void Player::inlayGems() {
    constexpr int kFirst = 31;
    if (hero_.level() < kFirst) return;
    for (size_t unit = 0; unit < units(); ++unit)
        for (uint32_t slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot)
            improveGems(unit, slot);
}

/** Digs a cheap hole, fills the holes of the equipment, and raises each of its gems by a level. */
void Player::improveGems(size_t unit, uint32_t slot) {
    constexpr int32_t kShareOfIngots = 10, kSmallestGem = 1000; // prices, of a gem in paper money
    peers::Wallets& wallets = world_.get<peers::Wallets>();
    const auto holes = [&] {
        const peers::Goods& worn = wallets.find(hero_, unit, Wallet_Worn)->slots[slot];
        return worn.details().Gems.value_or(std::vector<_GUID>());
    };
    if (DigHolePrice(holes().size()) * kShareOfIngots <= hero_.money(Money_Ingots))
        ask(Request::DigHole, int(unit), int(slot));
    const auto canAfford = [&](const ItemAttribute& gem) { // two gems make one of the next level
        return canSpare(kSmallestGem << (gem.Level - 1));
    };
    const auto hasRoom = [&] { return std::ranges::count(holes(), _GUID{}) > 0; };
    for (const auto& gem : theAtt.List<ItemAttribute>().Records())
        if (gem->GemClassify && gem->Level == 1 && hasRoom() && canAfford(*gem)) makeGems(*gem, 1);
    const auto& bag = wallets.of(hero_, Wallet_Gems).slots;
    for (uint32_t gem = 0; gem < bag.size(); ++gem)
        if (bag[gem] && hasRoom()) ask(Request::InlayGem, int(unit), true, slot, gem);
    for (size_t hole = 0; hole < holes().size(); ++hole)
        if (const auto* gem = theAtt.Find<ItemAttribute>(holes()[hole])) {
            if (canAfford(*gem)) makeGems(*gem, 1);
            ask(Request::ComposeGems, int(unit), gem->ID, int(slot), int(hole));
        }
}

/** Spends a part of the paper money on souls, ten at a time. */
void Player::drawSouls() {
    constexpr int kFirst = 30, kTenForPaper = 2, kMost = 10;
    constexpr int32_t kPlenty = 50'000;
    if (hero_.level() < kFirst) return;
    for (int draws = 0; draws < kMost && hero_.money(Money_Paper) > kPlenty; ++draws) {
        ask(Request::DrawGhostSouls, kTenForPaper);
        wearSouls();
    }
}

/** Each unit wears good souls, and the hero's first soul devours the others. */
void Player::wearSouls() {
    constexpr int kGroups = 3, kGroupSlots = 3;
    peers::Wallets& wallets = world_.get<peers::Wallets>();
    const auto& bag = wallets.of(hero_, Wallet_GhostSouls).slots;
    const auto quality = [](const peers::Goods& soul) { return soul ? soul.item()->Quality : 0; };
    for (size_t unit = 0; unit < units(); ++unit)
        for (int group = 0; group < kGroups; ++group) {
            const auto place = size_t(EquipSlot_GhostSoul + group * kGroupSlots);
            const auto best = std::ranges::max_element(bag, {}, quality);
            const auto& worn = wallets.find(hero_, unit, Wallet_Worn)->slots;
            if (best == bag.end() || quality(*best) <= quality(worn[place])) continue;
            NetPacket_WalletUseGoods wish(int(unit), Wallet_GhostSouls,
                                          NetPacket_WalletUseGoods::kWear,
                                          uint32_t(best - bag.begin()));
            wish.soulGroup = uint8_t(group);
            ask(Request::UseGoods, wish);
        }
    NetPacket_GhostSoulLevelUp meal;
    meal.slot = EquipSlot_GhostSoul;
    const auto most = quality(wallets.find(hero_, 0, Wallet_Worn)->slots[meal.slot]);
    for (uint32_t slot = 0; slot < bag.size(); ++slot)
        if (bag[slot] && quality(bag[slot]) <= most) meal.eatenSlots.push_back(slot);
    ask(Request::RaiseGhostSoul, meal);
}
