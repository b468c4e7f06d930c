/*
 * Raises worn equipment and the levels of soul slots in exchange for money, stones, crystals or
 * spare items. The upgrades of goods follow one path: check the item, take the payment, change a
 * copy of the goods and put it back through Bag, so a refusal leaves the worn piece as it was. The
 * item and its Forge level depend on each other, which is why improve sets both together. Soul
 * slot levels are kept here for the hero, but in the Companion for the other units.
 */
#include "server/features/forging.h"

#include "Classes/att/goods_statistics.h"
#include "Classes/att/item_rules.h"
#include "Classes/rules/forging_rules.h"
#include "Classes/rules/plain_equipment.h"
#include "server/features/activities.h"
#include "server/features/bag.h"
#include "server/features/companions.h"
#include "server/features/home.h"
#include "server/opening.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Changes the goods to another item of their chain and another level. */
void improve(Goods& goods, const ItemAttribute& item, uint32_t forged) {
    // The details are read, changed and written back as a whole, so the gems and other details
    // survive the change of item.
    GoodsDetails details = goods.details();
    details.Forge = forged;
    goods.itemId = item.ID;
    goods.setDetails(details);
}

} // namespace

void Forging::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "soulSlots", soulSlots);
}

Forging::Forging(World& theWorld) : Feature(theWorld) {
    answer(Request::ForgeMagicEquipment, &Forging::raiseMagic, Hollowmere::Feature::MagicEquipment);
    answer(Request::BuyEquipment, &Forging::equip, Hollowmere::Feature::Forging);
    answer(Request::RaiseSoulSlots, &Forging::raiseSoulSlots, Hollowmere::Feature::GhostSouls);
    order("stones", &Forging::orderStones);
}

// The index into the levels is the same group number that a request to raise soul slots carries.
void Forging::describe(const Hero& hero, XmlNode& document) {
    auto& levels = of_[hero].soulSlots;
    keep(document, 0, "QiYuanLv", levels[0]);
    keep(document, 0, "ShenYuanLv", levels[1]);
    keep(document, 0, "LingYuanLv", levels[2]);
}

void Forging::forge(Hero& hero, const Place& place, unsigned steps) {
    // The constructor registers no request for forge, so it tests by itself whether the feature is
    // open.
    if (!testOpen(world, hero, Hollowmere::Feature::Forging)) return;
    Goods goods = place.goods;
    const ItemAttribute* item = place.wallet == Wallet_Worn ? goods.item() : nullptr;
    if (!item || item->Slot > EquipSlot_LastOrdinary) return hero.refuse("这件装备现在不能强化");
    const uint32_t forged = goods.details().Forge;
    int64_t money = 0, stones = 0;
    // PlanForging gets the wanted steps and the stones in stock, and returns how many steps are
    // possible; money and stones receive the price of these. From here on, use `taken` and not
    // `steps`, which may be larger.
    const unsigned taken =
        PlanForging(*item, forged, world.get<Bag>().level(hero, place.unit), steps,
                    world.get<Home>().amount(hero, HomeValue_ForgeStones), money, stones);
    if (taken == 0) return hero.refuse("这件装备现在不能强化");
    // Test the money before payStones, which takes the stones at once: a refusal for lack of money
    // after it would cost the hero his stones.
    if (hero.money(Money_Paper) < money) return hero.refuse(Hero::shortageOf(Money_Paper));
    if (!payStones(hero, int32_t(stones)))
        return hero.refuse("你的强化石不足，强化石可通过炸矿获取");
    hero.changeMoney(Money_Paper, -int32_t(money));
    improve(goods, *ItemForgedTo(*item, forged + taken), forged + taken);
    world.get<Bag>().put(hero, place, goods);
    world.get<Activities>().count(hero, Activity::Forge, int(taken));
}

// Swaps the gems and the forged levels of both pieces, while each stays in its own chain of items.
// With levels 12 on the worn piece and 3 on the next one, the worn piece ends at 3 and the next at
// 12. When it returns false, neither has changed.
bool Forging::handOver(Goods& worn, Goods& next) {
    const ItemAttribute *wornItem = worn.item(), *nextItem = next.item();
    GoodsDetails wornDetails = worn.details(), nextDetails = next.details();
    if (!wornItem || !nextItem ||
        !TakesOverForging(*nextItem, nextDetails.Forge, *wornItem, wornDetails.Forge))
        return false;
    std::swap(wornDetails.Gems, nextDetails.Gems);
    // Store the swapped gems before calling improve, which reads the details from the goods again.
    // Only Gems was swapped in the two copies, so their Forge values are still the former ones and
    // can be crossed below.
    worn.setDetails(wornDetails);
    next.setDetails(nextDetails);
    improve(worn, *ItemForgedTo(*wornItem, nextDetails.Forge), nextDetails.Forge);
    improve(next, *ItemForgedTo(*nextItem, wornDetails.Forge), wornDetails.Forge);
    return true;
}

/** The stones are stored in the hero's home; a negative number adds stones. */
bool Forging::payStones(Hero& hero, int32_t stones) {
    Home& home = world.get<Home>();
    if (home.amount(hero, HomeValue_ForgeStones) < stones) return false;
    home.changeAmount(hero, HomeValue_ForgeStones, -stones);
    return true;
}

/** "stones 50": adds 50 stones. */
bool Forging::orderStones(Hero& hero, std::istream& words) {
    int32_t more = 0;
    // The sign is turned because payStones subtracts: "stones 50" pays -50, which passes the test
    // of the stock and adds 50. "stones -20" takes 20 away and fails if there are fewer.
    return words >> more && payStones(hero, -more);
}

/** Sells an ordinary item for an empty slot of a unit, which wears it. The request has unit and
 *  slot. */
void Forging::equip(Hero& hero, NetPacket_IntInt& request) {
    Bag& bag = world.get<Bag>();
    const auto unit = size_t(request.first), slot = size_t(request.second);
    const Wallet* worn = world.get<Wallets>().find(hero, unit, Wallet_Worn);
    // A negative slot number becomes a huge size_t and fails the comparison with the size, so the
    // slot is read only after that test.
    if (!worn || slot >= worn->slots.size() || worn->slots[slot])
        return hero.refuse("这里不能再装备了");
    const auto* item = FindPlainEquipment(slot, bag.level(hero, unit), bag.profession(hero, unit));
    if (!item) return hero.refuse("没有合适的装备");
    // Payment comes after the slot and the item are settled, so a request that fits neither costs
    // nothing.
    if (!hero.pay(Money_Paper, int32_t(item->BuyPrice))) return;
    bag.put(hero, {unit, Wallet_Worn, slot, {}}, Goods(*item));
}

void Forging::raiseMagic(Hero& hero, NetPacket_ForgeMagicEquip& request) {
    const auto place = world.get<Bag>().find(hero, request.unit, Wallet_Worn, request.wornSlot);
    const ItemAttribute* item = place ? place->goods.item() : nullptr;
    if (!item || item->Slot < EquipSlot_FirstMagic || item->Slot > EquipSlot_LastMagic)
        return hero.refuse("没有这件鬼器");
    const uint32_t forged = place->goods.details().Forge;
    // A rank can't be bought with ingots, so a request with both flags is refused before payRank
    // runs. Both pay functions check the step and take the price, hence nothing may fail after
    // them.
    const bool paid = request.rank ? !request.ingots && payRank(hero, *place, forged)
                                   : payStar(hero, *place, forged, request.ingots);
    if (!paid) return hero.refuse("这件鬼器现在不能提升");
    Goods goods = place->goods;
    // A rank step changes to the next item, which payRank has already found; a star keeps the item
    // and adds one level.
    if (request.rank) item = theAtt.Find<ItemAttribute>(item->GuidForge);
    improve(goods, *item, request.rank ? LevelAfterRankStep(forged) : forged + 1);
    world.get<Bag>().put(hero, *place, goods);
}

bool Forging::payRank(Hero& hero, const Place& place, uint32_t forged) {
    const ItemAttribute& item = *place.goods.item();
    // The crystals are read from the row just below the level that the rank step leads to, not
    // from the row of the current level.
    const auto* step = theAtt.GetMagicEquipForgeData(item.Slot, LevelAfterRankStep(forged) - 1);
    const auto* next = theAtt.Find<ItemAttribute>(item.GuidForge);
    if (!step || !next || forged % kStarsOfRank < kStarsForRankStep ||
        uint32_t(world.get<Bag>().level(hero, place.unit)) < next->RequireLevel)
        return false;
    // The price is taken last, after the stars, the next item and the unit's own level have
    // passed.
    return hero.changeMoney(Money_GhostCrystals, -step->RankCrystals);
}

/** Pays with ingots, or with another item of the same kind that is not better. */
bool Forging::payStar(Hero& hero, const Place& place, uint32_t forged, bool ingots) {
    const ItemAttribute& item = *place.goods.item();
    const auto* step = theAtt.GetMagicEquipForgeData(item.Slot, forged);
    // One more star would make the remainder 0, which begins the next rank; that takes a rank step
    // instead.
    if (!step || forged % kStarsOfRank == kStarsOfRank - 1) return false;
    if (ingots) {
        const VipCapability* vip = hero.vip();
        return vip && vip->MagicStarByGold && hero.changeMoney(Money_Ingots, -step->StarGold);
    }
    Wallets& wallets = world.get<Wallets>();
    const auto& slots = wallets.of(hero, Wallet_MagicEquipment).slots;
    // Looks for the spare with the lowest level, to waste as little as possible. For a worn piece
    // at level 5 and spares at 7, 3 and 3, the first is too good and the second is consumed; on a
    // tie the earlier slot wins.
    std::optional<size_t> worst;
    for (size_t slot = 0; slot < slots.size(); ++slot) {
        const uint32_t level = slots[slot].details().Forge;
        if (slots[slot].itemId == item.ID && level <= forged &&
            (!worst || level < slots[*worst].details().Forge))
            worst = slot;
    }
    if (worst) wallets.put(hero, 0, Wallet_MagicEquipment, *worst, {});
    return worst.has_value();
}

Forging::SoulSlotLevels* Forging::soulSlotLevels(const Hero& hero, size_t unit) {
    if (unit == 0) return &of_[hero].soulSlots;
    Companion* companion = world.get<Companions>().find(hero, unit);
    return companion ? &companion->soulSlotLevels : nullptr;
}

const ItemAttribute* Forging::soulSlotMaterial() {
    return record<ItemAttribute>("开槽灵砂");
}

/** The request has unit and group. */
void Forging::raiseSoulSlots(Hero& hero, NetPacket_IntInt& request) {
    const std::string reason = tryRaising(hero, request);
    if (!reason.empty()) hero.refuse(reason);
    // The client gets this answer in both cases: 1 after success, 0 after a refusal.
    hero.send(PacketId::GhostSoul_SlotOpenRt, NetPacket_Int(reason.empty()));
}

/** Returns the reason for a refusal; empty after success. */
std::string Forging::tryRaising(Hero& hero, const NetPacket_IntInt& request) {
    SoulSlotLevels* levels = soulSlotLevels(hero, size_t(request.first));
    const auto group = size_t(request.second);
    if (!levels || group >= levels->size() || (*levels)[group] >= kHighestSoulSlotLevel)
        return "不能再升阶了";
    // A reference into the stored levels, so the increment below is already the lasting change.
    // The row for the level before the increment sets the price.
    uint32_t& level = (*levels)[group];
    const ProfessionClassify profession = world.get<Bag>().profession(hero, size_t(request.first));
    const auto* row = FindSoulCombination(unsigned(group), profession, level);
    if (!row || !world.get<Wallets>().take(hero, soulSlotMaterial(), row->RaiseMaterial()))
        return "材料数量不足";
    ++level;
    hero.send(PacketId::SynchBuddySoulSlotLv,
              NetPacket_4Int({request.first, request.second, int32_t(level)}));
    return {};
}

std::unique_ptr<Feature> make_forging(World& world) {
    return std::make_unique<Forging>(world);
}

} // namespace peers
