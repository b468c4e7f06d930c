/*
 * Gives each hero its own offers, drawn by chance from a table for its level. This class keeps
 * just the time of the next renewal; the goods lie in the wallet `Wallet_TreasureOffer`, with
 * price and purchase mark in their details. Nothing is renewed by the clock alone: `query` draws
 * new goods once the time is over, and `renewForGold` does so earlier for ingots. `buy` trades an
 * offer for money and marks it.
 */
#include "server/features/treasure_shop.h"

#include "Classes/att/item_sets.h"
#include "Classes/att/populace_functions.h"
#include "Classes/rules/treasure_shop_rules.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/bag.h"
#include "server/reach.h"

using namespace Hollowmere;

namespace peers {

namespace {

constexpr uint64_t kOfferSeconds = 4 * 60 * 60;

/** The offers for that level; null when there are none. */
const TreasureItemSetAttribute* findOffers(int32_t level) {
    const TreasureItemSetAttribute* best = nullptr;
    // Takes the highest set that is not above the hero: with sets for 1, 20 and 40, level 35 gets
    // 20. Among equal levels the last one wins.
    for (const auto& set : theAtt.List<TreasureItemSetAttribute>().Records())
        if (int64_t(set->Lev) <= level && (!best || set->Lev >= best->Lev)) best = set.get();
    return best;
}

} // namespace

void TreasureShop::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "renewal", renewal);
}

TreasureShop::TreasureShop(World& theWorld) : Feature(theWorld) {
    answer(Request::TreasureTime, &TreasureShop::query);
    answer(Request::RenewTreasures, &TreasureShop::renewForGold);
}

uint32_t TreasureShop::secondsLeft(const Hero& hero) {
    const auto now = uint64_t(world.now());
    // Compared before subtracting, since the unsigned difference would wrap around. A new hero has
    // renewal 0 and thus no time left.
    return of_[hero].renewal > now ? uint32_t(of_[hero].renewal - now) : 0;
}

void TreasureShop::describe(const Hero& hero, XmlNode& document) {
    // This reports the time without renewing, so it can be 0 until the client sends its query.
    uint32_t seconds = secondsLeft(hero);
    keep(document, 0, "TWalletUpdateSecs", seconds);
}

void TreasureShop::query(Hero& hero, NetPacket_Int&) {
    if (secondsLeft(hero) == 0) renew(hero);
    hero.send(PacketId::TreasureTime, NetPacket_Int(int32_t(secondsLeft(hero))));
}

void TreasureShop::renewForGold(Hero& hero, NetPacket_Null&) {
    if (!isOffered(world, hero, PopulaceFunction_TreasureShop_Effector::kClassID))
        return hero.refuse("这里还没有开放");
    const VipCapability* vip = hero.vip();
    if (!vip || !vip->GetValueForDesc(VipDesc_TreasureRenewal))
        return hero.refuse("你的VIP等级不足");
    // The last condition, so a refusal costs nothing. The four hours then start anew; remaining
    // time is not added.
    if (!hero.pay(Money_Ingots, kTreasureRenewalPrice)) return;
    renew(hero);
    hero.send(PacketId::TreasureTime, NetPacket_Int(int32_t(secondsLeft(hero))));
}

/** Draws new goods from the offers for the hero's level, each at most once. */
void TreasureShop::renew(Hero& hero) {
    // Set even if there are no offers for the level. The old goods then stay, and the next attempt
    // waits four hours as well.
    of_[hero].renewal = uint64_t(world.now()) + kOfferSeconds;
    const TreasureItemSetAttribute* offers = findOffers(hero.level());
    if (!offers) return;
    std::vector<const TreasureItemAttribute*> left;
    std::vector<double> weights;
    for (const TreasureItemAttribute& offer : offers->Items) {
        // Entries without an item are left out of both lists, which must stay parallel: one index
        // serves for both.
        if (!offer.Item) continue;
        left.push_back(&offer);
        weights.push_back(offer.DropRate);
    }
    Wallets& wallets = world.get<Wallets>();
    const size_t slots = wallets.of(hero, Wallet_TreasureOffer).slots.size();
    // Each slot is written, also when the offers run out: with 8 slots and 5 offers, the last
    // three get empty goods, which replace the old ones.
    for (size_t slot = 0; slot < slots; ++slot) {
        Goods goods;
        if (slot < left.size()) {
            // The weights are relative: 1 and 3 mean a quarter and three quarters. The
            // distribution is built for each slot because the weights change.
            const size_t drawn =
                std::discrete_distribution<size_t>(weights.begin(), weights.end())(chance());
            const TreasureItemAttribute& offer = *left[drawn];
            // Excludes this offer from further draws without shifting the indexes.
            weights[drawn] = 0;
            goods = Goods(*offer.Item, int32_t(offer.ItemCount));
            GoodsDetails price = goods.details();
            // The price travels with the goods, and `buy` reads it from there, not from the table.
            price.Money = uint32_t(offer.Money);
            price.MoneyO = uint32_t(offer.MoneyOriginal);
            price.MoneyT = offer.MoneyT;
            goods.setDetails(price);
        }
        wallets.put(hero, 0, Wallet_TreasureOffer, slot, goods);
    }
}

void TreasureShop::buy(Hero& hero, const Place& place) {
    GoodsDetails offer = place.goods.details();
    // An offer without a price counts as no offer.
    if (place.wallet != Wallet_TreasureOffer || offer.Money == 0)
        return hero.refuse("没有这件物品");
    if (offer.InBuy) return hero.refuse("不可重复购买");
    const std::string objection = world.get<Awards>().objectionToScroll(hero, *place.goods.item());
    if (!objection.empty()) return hero.refuse(objection);
    Award purchase;
    // Goods and payment form one award: a price of 50 is added as -50. If it cannot be given, the
    // offer stays unmarked and the purchase is not counted.
    purchase.add(place.goods.item(), place.goods.pieces()).add(offer.MoneyT, -int32_t(offer.Money));
    if (!world.get<Awards>().give(hero, purchase)) return;
    world.get<Activities>().count(hero, Activity::BuyTreasure);
    offer.InBuy = true;
    // The goods stay in their slot with the mark, which blocks a second purchase until a renewal
    // overwrites them.
    Goods bought = place.goods;
    bought.setDetails(offer);
    world.get<Wallets>().put(hero, 0, place.wallet, place.slot, bought);
}

std::unique_ptr<Feature> make_treasure_shop(World& world) {
    return std::make_unique<TreasureShop>(world);
}

} // namespace peers
