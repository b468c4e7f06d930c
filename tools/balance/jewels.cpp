// How a player uses gems and ghost souls.

#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/hero_records.h"
#include "server/features/companions.h"
#include "server/features/wallets.h"
#include "tools/balance/player.h"

#include <algorithm>

using namespace Hollowmere;

/** Fills the holes of all equipment, and combines inlaid gems with others of the same kind. */
void Player::inlayGems() {
    constexpr int kFirst = 31;
    if (hero_.level() < kFirst) return;
    peers::Wallets& wallets = world_.get<peers::Wallets>();
    const size_t units = world_.get<peers::Companions>().hired(hero_).size();
    const auto& bag = wallets.of(hero_, Wallet_Gems).slots;
    for (size_t unit = 0; unit <= units; ++unit) {
        const auto& worn = wallets.find(hero_, unit, Wallet_Worn)->slots;
        for (uint32_t slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot) {
            for (uint32_t gem = 0; gem < bag.size(); ++gem)
                if (bag[gem])
                    ask(Request::InlayGem, NetPacket_InalyGem(int(unit), true, slot, gem));
            const auto gems = worn[slot] ? worn[slot].details().Gems : std::nullopt;
            for (size_t hole = 0; gems && hole < gems->size(); ++hole)
                if (const auto* gem = theAtt.Find<ItemAttribute>((*gems)[hole]))
                    ask(Request::ComposeGems,
                        NetPacket_ComposeGems(int(unit), gem->ID, int(slot), int(hole)));
        }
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
    const size_t units = world_.get<peers::Companions>().hired(hero_).size();
    const auto quality = [](const peers::Goods& soul) { return soul ? soul.item()->Quality : 0; };
    for (size_t unit = 0; unit <= units; ++unit)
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
