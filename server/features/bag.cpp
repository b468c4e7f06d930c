/*
 * Carries out what players do with the goods in their wallets. Requests to use goods go through
 * treat, which looks up the slot once with find and passes a Place to the action. That Place holds
 * a copy of the goods, so an action can write to slots and still know what was there. Actions
 * finish their tests before they empty a slot, so that a refusal loses nothing. sort and enlarge
 * answer requests of their own and work on a whole wallet.
 */
#include "server/features/bag.h"

#include "Classes/att/item_rules.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/combat_value.h"
#include "server/features/companions.h"
#include "server/features/forging.h"
#include "server/features/item_effects.h"
#include "server/features/treasure_shop.h"

#include <algorithm>
#include <optional>
#include <tuple>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr size_t kSoulGroupSlots = 3;

/** Whether the wallet contains the player's own goods, not those for sale or already sold. */
bool isBag(int wallet) {
    // The range relies on the order of the wallet numbers: whatever lies between Wallet_Gems and
    // Wallet_GhostSouls counts as a bag.
    return wallet == Wallet_Backpack || (wallet >= Wallet_Gems && wallet <= Wallet_GhostSouls);
}

int64_t priceOf(const Goods& goods) {
    const ItemAttribute& item = *goods.item();
    // Goods that can't be stacked count once, whatever their stack says. A stack of 20 at 50 each
    // gives 1000. The product has 64 bits because it can exceed INT32_MAX, which sell tests.
    return int64_t(item.SellPrice) * (item.StackEnable ? goods.stack : 1);
}

} // namespace

Bag::Bag(World& theWorld) : Feature(theWorld) {
    answer(Request::SortWallet, &Bag::sort);
    answer(Request::UseGoods, &Bag::treat);
    answer(Request::BuyBackpackSlots, &Bag::enlarge);
}

std::optional<Place> Bag::find(const Hero& hero, size_t unit, int wallet, size_t slot) {
    // Only worn goods belong to a unit. For other wallets the requested unit is ignored and the
    // owner is 0.
    const size_t owner = wallet == Wallet_Worn ? unit : 0;
    const Wallet* found = world.get<Wallets>().find(hero, owner, wallet);
    if (!found || slot >= found->slots.size() || !found->slots[slot].item()) return {};
    return Place{owner, wallet, slot, found->slots[slot]};
}

void Bag::put(Hero& hero, const Place& place, const Goods& goods) {
    world.get<Wallets>().put(hero, place.unit, place.wallet, place.slot, goods);
}

int32_t Bag::level(const Hero& hero, size_t unit) {
    if (unit == 0) return hero.level();
    const Companion* companion = world.get<Companions>().find(hero, unit);
    return companion ? companion->level : 0;
}

ProfessionClassify Bag::profession(const Hero& hero, size_t unit) {
    if (unit == 0) return ProfessionClassify(hero.profession);
    const Companion* companion = world.get<Companions>().find(hero, unit);
    const BuddyAttribute* record = companion ? companion->record() : nullptr;
    return record ? record->Profession : Profession_None;
}

bool Bag::mayUse(const Hero& hero, size_t unit, const ItemAttribute& item) {
    // Some kinds of items are judged by the hero's level and profession, even if the request names
    // a companion.
    const size_t user = IsForTheHero(item.Classify) ? 0 : unit;
    return uint32_t(level(hero, user)) >= item.RequireLevel &&
           AllowsProfession(item.RequireProf, profession(hero, user));
}

void Bag::treat(Hero& hero, GoodsRequest& request) {
    const auto place = find(hero, request.unit, request.wallet, request.slot);
    if (!place) return hero.refuse("没有这件物品");
    switch (request.operation) {
    case GoodsRequest::kThrowAway:
        return throwAway(hero, *place);
    case GoodsRequest::kWear:
        // The same operation takes off goods that are already worn. For goods from a bag,
        // place->unit is 0, so the wearer has to come from the request.
        if (place->wallet == Wallet_Worn) return takeOff(hero, *place);
        return wear(hero, *place, request.unit, request.soulGroup);
    case GoodsRequest::kSell:
        return sell(hero, *place);
    case GoodsRequest::kBuyBack:
        return buyBack(hero, *place);
    case GoodsRequest::kBuyOffer:
        return world.get<TreasureShop>().buy(hero, *place);
    case GoodsRequest::kForge:
        return world.get<Forging>().forge(hero, *place, 1);
    case GoodsRequest::kForgeFiveTimes:
        return world.get<Forging>().forge(hero, *place, 5);
    case GoodsRequest::kUse:
        if (!mayUse(hero, request.unit, *place->goods.item()) || !isBag(place->wallet)) break;
        return world.get<Consuming>().use(hero, *place, request.unit);
    }
    hero.refuse("这件物品不能使用");
}

void Bag::wear(Hero& hero, const Place& place, uint8_t unit, uint8_t soulGroup) {
    const ItemAttribute& item = *place.goods.item();
    if (!isBag(place.wallet) || !ItemAttribute::isEquipment(&item) || !mayUse(hero, unit, item))
        return hero.refuse("当前角色不能装备这件物品");
    std::optional<size_t> slot = item.Slot;
    if (item.Slot >= EquipSlot_GhostSoul) slot = findSoulSlot(hero, unit, soulGroup);
    const Wallet* worn = world.get<Wallets>().find(hero, unit, Wallet_Worn);
    if (!slot || !worn) return hero.refuse("当前角色不能装备这件物品");
    // Both are copies made before the first put, which overwrites the worn slot. If nothing was
    // worn there, the second put just clears the slot in the bag.
    Goods before = worn->slots.at(*slot), next = place.goods;
    if (Forging::handOver(before, next)) hero.tell("原来的强化，换到新装备上了");
    put(hero, {unit, Wallet_Worn, *slot, {}}, next);
    put(hero, place, before);
}

/** The first free slot of the group, or else that of the soul which helps its wearer least. No
 *  value for an invalid group. */
std::optional<size_t> Bag::findSoulSlot(const Hero& hero, size_t unit, uint8_t group) {
    const auto* levels = world.get<Forging>().soulSlotLevels(hero, unit);
    if (!levels || group >= levels->size()) return {};
    // Group 1 starts 3 slots after group 0. Level 0 opens one slot of the group and level 2 opens
    // three; higher levels open no more.
    const size_t first = EquipSlot_GhostSoul + group * kSoulGroupSlots;
    const size_t open = std::min<size_t>((*levels)[group] + 1, kSoulGroupSlots);
    for (size_t slot = first; slot < first + open; ++slot)
        if (!find(hero, unit, Wallet_Worn, slot)) return slot;
    Wallets& wallets = world.get<Wallets>();
    const SlotStates worn = wallets.find(hero, unit, Wallet_Worn)->states();
    const BattleData all = wallets.statistics(hero, unit);
    const BattleAttribute* record = findTemplate(hero.profession, hero.sex);
    if (const Companion* companion = world.get<Companions>().find(hero, unit))
        record = companion->record();
    // Rates a soul by the combat value that its statistics add for this wearer. The loop above
    // found no free slot, so each slot rated here holds a soul.
    const auto help = [&](const GoodsState& soul) {
        return CombatValue_Gain(record->Profession == Profession_GhostFlame, all,
                                StatisticsOf(soul, *record));
    };
    const auto begin = worn.begin() + ptrdiff_t(first);
    return size_t(std::ranges::min_element(begin, begin + ptrdiff_t(open), {}, help) -
                  worn.begin());
}

void Bag::takeOff(Hero& hero, const Place& place) {
    // The slot is cleared only after the goods have found a place; the other order could lose
    // them.
    if (world.get<Wallets>().stow(hero, place.goods)) put(hero, place, {});
}

/** Removes the gems from equipment that goes, so that they can return to their bag. */
static Wallets::ItemChanges takeGems(Goods& goods) {
    Wallets::ItemChanges gems;
    GoodsDetails details = goods.details();
    if (!details.Gems) return gems;
    // Each hole is emptied while its gem is looked up. The callers pass a copy, so the goods in
    // the wallet keep their gems until the action writes to the slot.
    for (_GUID& hole : *details.Gems)
        if (const auto* gem = theAtt.Find<ItemAttribute>(std::exchange(hole, {})))
            gems.emplace_back(gem->ID, 1);
    if (!gems.empty()) goods.setDetails(details);
    return gems;
}

void Bag::throwAway(Hero& hero, const Place& place) {
    if (!isBag(place.wallet) || place.goods.item()->DisableAbandon)
        return hero.refuse("你不能丢弃这件物品");
    Goods goods = place.goods;
    // The gems move first, so a full gem bag stops the action while the slot is still untouched.
    if (!world.get<Wallets>().exchange(hero, takeGems(goods)))
        return hero.refuse("宝石背包空间不足");
    put(hero, place, {});
}

/** The last eight sold items can be bought back. */
void Bag::sell(Hero& hero, const Place& place) {
    Wallets& wallets = world.get<Wallets>();
    const int64_t price = priceOf(place.goods);
    Goods goods = place.goods;
    const auto gems = takeGems(goods);
    if (!wallets.objection(hero, gems).empty()) return hero.refuse("宝石背包空间不足");
    // changeMoney stands last because it has an effect: the money is paid only if the tests before
    // it pass. The price is compared with INT32_MAX before the cast, which would otherwise cut it.
    if (!isBag(place.wallet) || place.goods.item()->DisableSale || price > INT32_MAX ||
        !hero.changeMoney(Money_Paper, int32_t(price)))
        return hero.refuse("这件物品不能出售");
    wallets.exchange(hero, gems);
    put(hero, place, {});
    const auto& sold = wallets.of(hero, Wallet_BuyBack).slots;
    size_t slot = 0;
    while (slot < sold.size() && sold[slot]) ++slot;
    // With 8 slots, all taken, slot is 8 here: the item in slot 0 goes and the new one is put into
    // slot 7. This counts on remove moving the later items down.
    if (slot == sold.size()) {
        wallets.remove(hero, Wallet_BuyBack, 0);
        --slot;
    }
    wallets.put(hero, 0, Wallet_BuyBack, slot, goods);
}

void Bag::buyBack(Hero& hero, const Place& place) {
    if (place.wallet != Wallet_BuyBack) return hero.refuse("没有这件物品");
    const int64_t price = priceOf(place.goods);
    if (hero.money(Money_Paper) < price) return hero.refuse(Hero::shortageOf(Money_Paper));
    Wallets& wallets = world.get<Wallets>();
    // The goods are stowed before the payment, so a full bag costs nothing. The money was compared
    // with the price above, so it suffices.
    if (!wallets.stow(hero, place.goods)) return;
    hero.changeMoney(Money_Paper, -int32_t(price));
    wallets.remove(hero, Wallet_BuyBack, place.slot);
}

/** Sends the client the new order and the stacks. */
void Bag::sort(Hero& hero, NetPacket_Int& wallet) {
    if (!isBag(wallet.value)) return;
    Wallet& bag = world.get<Wallets>().of(hero, WalletClassify(wallet.value));
    std::vector<Goods> sorted;
    NetPacket_WalletReOrder packet;
    packet.wallet = uint8_t(wallet.value);
    for (const auto& [from, stack] : SortedBag(bag.states())) {
        packet.slots.insert(packet.slots.end(), {from, stack});
        sorted.push_back(bag.slots[from]);
        sorted.back().stack = int32_t(stack);
    }
    // Joined stacks need fewer slots. The list is filled up with empty ones, or else sorting would
    // shrink the bag.
    sorted.resize(bag.slots.size());
    bag.slots = std::move(sorted);
    hero.send(PacketId::WalletReOrder, packet);
}

void Bag::enlarge(Hero& hero, NetPacket_Int& request) {
    const HeroAttribute* record = findTemplate(hero.profession, hero.sex);
    auto& slots = world.get<Wallets>().of(hero, Wallet_Backpack).slots;
    const int64_t after = int64_t(slots.size()) + request.value;
    // The limit counts from the size in the hero's record, so earlier purchases use it up. With 40
    // slots in the record and 50 now, a request for 5 compares 55 with 40 + kMostBoughtSlots.
    if (!record || request.value <= 0 || after > int64_t(record->Backpack) + kMostBoughtSlots)
        return hero.refuse("非法开启背包数");
    if (!hero.pay(Money_Ingots, int32_t(BackpackPrice(uint32_t(request.value))))) return;
    slots.resize(size_t(after));
    hero.send(PacketId::BuyBackpackSlots, request);
}

std::unique_ptr<Feature> make_bag(World& world) {
    return std::make_unique<Bag>(world);
}

} // namespace peers
