/*
 * Sells goods for ingots and keeps count of what each hero has bought. The pages are read from a
 * file when the feature begins, while the goods come from the rows of theAtt. Each list of goods
 * is put together anew for the hero who asks, from those rows and the hero's own counts. A
 * purchase works on a copy of the hero's count, which buy() stores only if tryToBuy() has
 * succeeded.
 */
#include "Classes/rules/store_catalogue.h"
#include "framework/data_file.h"
#include "server/features/awards.h"

using namespace Hollowmere;

namespace peers {

namespace {

using Result = StoreBuyResult;

/** The shop for ingots. All heroes see the same catalogue; purchases are counted for each hero. */
class Store : public Feature {
public:
    explicit Store(World& theWorld) : Feature(theWorld) {
        answer(Request::StoreVersion, &Store::tellVersion);
        answer(Request::StorePages, &Store::tellPages);
        answer(Request::StoreGoods, &Store::tellGoods);
        answer(Request::WholeStore, &Store::tellAll);
        answer(Request::BuyFromStore, &Store::buy, Hollowmere::Feature::Store);
    }

private:
    // The counts for one kind of goods. nextDay() clears only today, because inTotal is held
    // against a limit that outlasts the day.
    struct Bought {
        uint32_t goodsID = 0, today = 0, inTotal = 0;
        void SerializeXml(XmlNode& node, int load) {
            keep(node, load, "goods", goodsID);
            keep(node, load, "today", today);
            keep(node, load, "inTotal", inTotal);
        }
    };
    struct State {
        std::vector<Bought> bought;
        void SerializeXml(XmlNode& node, int load) { keepEach(node, load, "bought", bought); }
    };

    void begin() override {
        pyx_singlebyte::XmlParse pages;
        // If the file can't be loaded, pageVersion_ stays 0 and the catalogue stays as it was
        // constructed.
        if (LoadXmlFromFile(pages, QVStoreGoodsData::kPagesFile, true, true))
            pageVersion_ = catalogue_.ReadPages(pages);
    }
    void nextDay(Hero& hero) override {
        for (Bought& goods : of_[hero].bought) goods.today = 0;
    }

    // Returns a copy, with zero counts for goods the hero has never bought. Looking at the
    // catalogue therefore adds nothing to the saved state, and a change to the result is lost
    // unless the caller stores it.
    Bought boughtOf(Hero& hero, uint32_t goodsID) {
        for (const Bought& goods : of_[hero].bought)
            if (goods.goodsID == goodsID) return goods;
        return {goodsID};
    }

    void tellVersion(Hero& hero, NetPacket_Store_Version&) {
        NetPacket_Store_Version version;
        version.pageVersion = pageVersion_;
        version.goodsVersion = 1;
        // The catalogue includes the hero's purchases, so its version changes with each day and
        // login.
        version.firstStamp = version.secondStamp = uint32_t(world.now());
        hero.send(PacketId::StoreVersion, version);
    }

    /** Adds the hero's purchases to the catalogue. */
    std::vector<StoreGoodsAttribute> goodsFor(Hero& hero) {
        std::vector<StoreGoodsAttribute> all;
        for (const auto& record : theAtt.List<StoreGoodsAttribute>().Records()) {
            // A copy, because the row is shared by all heroes and must not take on the counts of
            // one.
            StoreGoodsAttribute goods = *record;
            const Bought bought = boughtOf(hero, goods.goodsID);
            goods.boughtToday = bought.today;
            goods.boughtInTotal = bought.inTotal;
            goods.serverTime = world.now();
            all.push_back(goods);
        }
        return all;
    }

    void tellPages(Hero& hero, NetPacket_StorePage& pages) {
        pages.pages = catalogue_.pages;
        hero.send(PacketId::StorePages, pages);
    }
    void tellGoods(Hero& hero, NetPacket_StoreGoods& goods) {
        goods.goods = goodsFor(hero);
        hero.send(PacketId::StoreGoods, goods);
    }
    void tellAll(Hero& hero, NetPacket_StoreAll& all) {
        all.pages = catalogue_.pages;
        all.goods = goodsFor(hero);
        hero.send(PacketId::WholeStore, all);
    }

    // The first check that fails decides the answer, and nothing is taken or counted before all
    // have passed. `bought` is the caller's copy and is raised only on success.
    Result tryToBuy(Hero& hero, const StoreGoodsAttribute* goods, Bought& bought) {
        if (!goods) return Result::kNotSold;
        // The end itself no longer belongs to the sale: with a start of 1000 and a length of 500,
        // goods are sold from 1000 to 1499.
        const int64_t end = goods->timeLimitStart + goods->limitLastTime;
        if (goods->isTimeLimit && (world.now() < goods->timeLimitStart || world.now() >= end))
            return Result::kSaleOver;
        if (hero.level() < int64_t(goods->buyPlayerLevel)) return Result::kHeroLevel;
        if (hero.vipLevel() < int64_t(goods->buyVipLevel)) return Result::kVipLevel;
        // A limit of 0 means that there is none. With a limit of 3, the third purchase still
        // passes, because today is 2 at that moment, and the fourth is refused.
        if (goods->buyCountPerDay && bought.today >= goods->buyCountPerDay)
            return Result::kNoneToday;
        if (goods->buyCount && bought.inTotal >= goods->buyCount) return Result::kNoneLeft;
        // A discounted price of 0 stands for no discount, so the full price applies.
        const auto price = int32_t(goods->discountedPrice ? goods->discountedPrice : goods->price);
        if (hero.money(Money_Ingots) < price) return Result::kNoIngots;
        Awards& awards = world.get<Awards>();
        const auto* item = theAtt.Find<ItemAttribute>(goods->gameItemGUID);
        if (const std::string reason = item ? awards.objectionToScroll(hero, *item) : "";
            !reason.empty()) {
            // The result code can't say why the item is of no use, so the reason is sent as text
            // as well.
            hero.tell(reason);
            return Result::kUseless;
        }
        // Item and price form one award, so the objection is sought for the whole exchange before
        // any of it is given. Too few ingots have been ruled out above, which is why an objection
        // here is answered as a full backpack.
        const Award purchase = Award().add(item).add(Money_Ingots, -price);
        if (!awards.objection(hero, purchase).empty()) return Result::kBackpackFull;
        awards.give(hero, purchase);
        ++bought.today;
        ++bought.inTotal;
        return Result::kBought;
    }

    void buy(Hero& hero, NetPacket_StoreBuy& request) {
        const StoreGoodsAttribute* sold = nullptr;
        for (const auto& record : theAtt.List<StoreGoodsAttribute>().Records())
            if (record->goodsID == request.goodsID) sold = record.get();
        Bought bought = boughtOf(hero, request.goodsID);
        const Result result = tryToBuy(hero, sold, bought);
        if (result == Result::kBought) {
            // The old record is replaced, which leaves one for each goodsID. boughtOf() relies on
            // this, since it returns the first match.
            std::erase_if(of_[hero].bought,
                          [&](const Bought& goods) { return goods.goodsID == request.goodsID; });
            of_[hero].bought.push_back(bought);
        }
        // The answer is sent after a refusal, too, and then carries the unchanged counts.
        NetPacket_StoreBuy answer(request.goodsID);
        answer.result = uint32_t(result);
        answer.boughtToday = bought.today;
        answer.boughtInTotal = bought.inTotal;
        hero.send(PacketId::BuyFromStore, answer);
    }

    QVStoreGoodsData catalogue_; // the catalogue without the purchases
    uint32_t pageVersion_ = 0;
    OfEachHero<State> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_store(World& world) {
    return std::make_unique<Store>(world);
}

} // namespace peers
