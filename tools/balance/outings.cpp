// What a player does every day beside the dungeons and the home: the tower, fights with the guild,
// the ghost market.

#include "Classes/att/item_effectors.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/samsara_grid.h"
#include "server/features/formations.h"
#include "server/features/wallets.h"
#include "tools/balance/player.h"

#include <algorithm>

using namespace Hollowmere;

/** Flips all cards of the sky-lamp game. */
void Player::gatherLamps() {
    constexpr int kCards = 3;
    ask(Request::BlowSkylamp);
    repeat([this] { return hero_.value(peers::Value_SkyLamps); },
           [this] {
               for (int card = 0; card < kCards; ++card) ask(Request::FlipSkylampCard, card);
           });
}

/** Returns whether the hero stands on the next cell now. */
bool Player::climbTo(SamsaraGrid::Direction direction) {
    const SamsaraGrid::Place next = SamsaraGrid::Next(tower_.place, direction);
    const auto found = std::ranges::find(
        tower_.left, next, [](const Spot& spot) { return SamsaraGrid::PlaceOf(spot.x, spot.y); });
    const int64_t before = experience();
    ask(Request::SamsaraStep, direction);
    if (found != tower_.left.end()) {
        if (experience() == before) return false;
        tower_.left.erase(found);
    }
    tower_.place = next;
    return true;
}

/** Beats one obstacle after the other, the nearest first, and then enters the next floor. When that
 *  one is still closed, the floor below has its monsters again. */
void Player::climb() {
    constexpr int kFirst = 45, kFloors[] = {45, 54, 64, 74, 85}; // levels
    constexpr SamsaraGrid::Place kStart{0, 4}, kGate{SamsaraGrid::kColumns - 1, 4};
    const auto placeOf = [](const Spot& spot) { return SamsaraGrid::PlaceOf(spot.x, spot.y); };
    const auto enter = [&](int floor) {
        tower_ = {floor, kStart, SpotsOf("samsara" + std::to_string(floor + 1) + ".scene")};
        std::erase_if(tower_.left, [&](const Spot& spot) { return placeOf(spot) == kGate; });
    };
    if (hero_.level() < kFirst) return;
    if (tower_.floor < 0) enter(0);
    while (hero_.value(peers::Value_SkyLamps) > 0) {
        const auto way = [this](SamsaraGrid::Place to) {
            return std::abs(to.x - tower_.place.x) + std::abs(to.y - tower_.place.y);
        };
        const size_t next = size_t(tower_.floor) + 1;
        SamsaraGrid::Place target = kGate;
        if (!tower_.left.empty()) {
            target = placeOf(*std::ranges::min_element(
                tower_.left, {}, [&](const Spot& spot) { return way(placeOf(spot)); }));
        } else if (next == std::size(kFloors) || hero_.level() < kFloors[next]) {
            if (tower_.floor == 0) return;
            ask(Request::SamsaraStep, SamsaraGrid::kFloorBack);
            enter(tower_.floor - 1);
            continue;
        }
        const auto direction = target.x < tower_.place.x   ? SamsaraGrid::kLeft
                               : target.x > tower_.place.x ? SamsaraGrid::kRight
                               : target.y > tower_.place.y ? SamsaraGrid::kUp
                                                           : SamsaraGrid::kDown;
        if (!climbTo(direction)) return;
        if (tower_.place == kGate) enter(int(next));
    }
}

/** Fights together with members of the guild. */
void Player::fightWithGuild() {
    constexpr int kFirst = 18;
    const auto* formation = world_.get<peers::Formations>().current(hero_);
    const auto& learned = world_.get<peers::Formations>().learned(hero_);
    if (hero_.level() < kFirst || !formation) return;
    for (const Spot& spot : SpotsOf("friend.scene")) {
        ask(Request::FriendBattleFriends);
        NetPacket_FriendBattle_StartBattle wish;
        wish.scene = "friend.scene";
        wish.unit = spot.unit;
        wish.formation = uint32_t(formation - learned.data());
        const auto& open = theAtt.Find<FormationIntensifyAttribute>(formation->id)->Layout;
        size_t place = 0;
        for (uint8_t slot = 0; slot < peers::Formations::kSlots && place < wish.slots.size();
             ++slot)
            if (uint32_t(open) >> slot & 1) wish.slots[place++] = slot;
        ask(Request::FriendBattle, wish);
    }
}

/** Buys tea and recipes for paper money. */
void Player::visitMarket() {
    constexpr int kFirst = 20;
    if (hero_.level() < kFirst) return;
    ask(Request::TreasureTime, 0);
    const auto& offers = world_.get<peers::Wallets>().of(hero_, Wallet_TreasureOffer).slots;
    for (uint32_t slot = 0; slot < offers.size(); ++slot) {
        const ItemAttribute* item = offers[slot].item();
        const bool isWanted = item && item->Effector &&
                              (item->Effector->RestoresStamina() ||
                               dynamic_cast<Item_Recipe_Effector*>(&*item->Effector));
        if (isWanted && offers[slot].details().MoneyT == Money_Paper)
            ask(Request::UseGoods, 0, Wallet_TreasureOffer, NetPacket_WalletUseGoods::kBuyOffer,
                slot);
    }
}
