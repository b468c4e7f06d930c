// What a player does every day beside the dungeons and the home: the events, the arena, the tower,
// fights with the guild, the ghost market and the store.

#include "Classes/att/item_effectors.h"
#include "Classes/att/role_attributes.h"
#include "Classes/att/store_goods_attribute.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/store_records.h"
#include "Classes/rules/arena_rules.h"
#include "Classes/rules/samsara_grid.h"
#include "server/features/arena.h"
#include "server/features/formations.h"
#include "server/features/powers.h"
#include "server/features/wallets.h"
#include "tools/balance/player.h"

#include <algorithm>

using namespace Hollowmere;

namespace {

constexpr int32_t kSpareIngots = 200; // reserve; the rest is spent on extras

/** Whether the item gives stamina, or is a recipe. */
bool IsFood(const ItemAttribute* item) {
    return item && item->Effector &&
           (item->Effector->RestoresStamina() ||
            dynamic_cast<Item_Recipe_Effector*>(&*item->Effector));
}

} // namespace

/** The server refuses the requests of the event that is not running. */
void Player::joinEvent() {
    constexpr char kStreet[] = "baiguiyexing.scene";
    ask(Request::RobbingTargets);
    ask(Request::RobSouls, 0);
    ask(Request::EnterBossMap);
    if (hero_.scene == kStreet)
        for (const Spot& spot : SpotsOf(kStreet)) {
            standBeside(spot);
            ask(Request::Fight, int(spot.unit), kStreet);
        }
    fightInArena();
}

/** Challenges the highest opponent who is weaker than the hero, or else the lowest one. */
void Player::fightInArena() {
    const auto fights = [this] { return today(peers::Activity::FightInArena); };
    if (!hero_.value(peers::Value_Rank)) return;
    repeat(fights, [this] {
        const std::vector<peers::Hero*> ranking = world_.get<peers::Arena>().ranking();
        const size_t end = std::max(size_t(hero_.value(peers::Value_Rank)) - 1, kArenaOpponents);
        size_t number = kArenaOpponents;
        while (number > 1 && world_.get<peers::Powers>().of(*ranking[end - number]) >= power())
            --number;
        ask(Request::ArenaOpponents);
        ask(Request::ArenaChallenge, int(number));
    });
}

/** Flips all cards of the sky-lamp game. */
void Player::gatherLamps() {
    constexpr int kCards = 3;
    if (hero_.money(Money_Ingots) > kSpareIngots) ask(Request::DoubleSkylamp);
    if (!std::exchange(hasBlown_, true)) ask(Request::BlowSkylamp); // only the first one is free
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

/** Beats the obstacles, the nearest first, and then enters the next floor. If that floor is still
 *  closed, the monsters of the floor below return. */
void Player::climb() {
    constexpr int kFloors[] = {45, 46, 64, 74, 85}; // levels
    constexpr SamsaraGrid::Place kStart{0, 4}, kGate{SamsaraGrid::kColumns - 1, 4};
    const auto placeOf = [](const Spot& spot) { return SamsaraGrid::PlaceOf(spot.x, spot.y); };
    const auto enter = [&](int floor) {
        tower_ = {floor, kStart, SpotsOf("samsara" + std::to_string(floor + 1) + ".scene")};
        std::erase_if(tower_.left, [&](const Spot& spot) { return placeOf(spot) == kGate; });
    };
    if (hero_.level() < kFloors[0]) return;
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

/** Buys tea and recipes for paper money, and at least one thing for the daily mission. */
void Player::visitMarket() {
    constexpr int kFirst = 20;
    if (hero_.level() < kFirst) return;
    ask(Request::TreasureTime, 0);
    const auto& offers = world_.get<peers::Wallets>().of(hero_, Wallet_TreasureOffer).slots;
    for (uint32_t slot = 0; slot < offers.size(); ++slot) {
        if ((IsFood(offers[slot].item()) || !today(peers::Activity::BuyTreasure)) &&
            offers[slot].details().MoneyT == Money_Paper)
            ask(Request::UseGoods, 0, Wallet_TreasureOffer, NetPacket_WalletUseGoods::kBuyOffer,
                slot);
    }
}

/** Buys tea and recipes for ingots. */
void Player::visitStore() {
    for (const auto& goods : theAtt.List<StoreGoodsAttribute>().Records())
        if (IsFood(theAtt.Find<ItemAttribute>(goods->gameItemGUID)) &&
            hero_.money(Money_Ingots) > kSpareIngots)
            ask(Request::BuyFromStore, goods->goodsID);
}
