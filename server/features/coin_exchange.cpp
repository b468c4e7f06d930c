/*
 * Lets a hero buy paper money with ingots, at a price that depends on how many exchanges he has
 * made today and for an amount that depends on his level and home. The counter in State drives
 * everything: exchange checks and raises it, nextDay resets it, and write puts it into the
 * document for the client.
 */
#include "Classes/netpkt/common_records.h"
#include "Classes/rules/coin_exchange_rules.h"
#include "server/chance.h"
#include "server/features/activities.h"
#include "server/features/awards.h"
#include "server/features/home.h"

using namespace Hollowmere;

namespace peers {

namespace {

/** Exchanges ingots for paper money, a limited number of times a day. Sometimes the amount is
 *  doubled. */
class CoinExchange : public Feature {
public:
    explicit CoinExchange(World& theWorld) : Feature(theWorld) {
        answer(Request::ExchangeCoins, &CoinExchange::exchange, Hollowmere::Feature::Hometown);
        subject("YearnHometown", &CoinExchange::write);
    }

private:
    struct State {
        uint32_t exchanges = 0; // made today
        void SerializeXml(XmlNode& node, int load) { keep(node, load, "exchanges", exchanges); }
    };

    void write(const Hero& hero, XmlNode& root) { keep(root, 0, "EC", of_[hero].exchanges); }

    void nextDay(Hero& hero) override {
        of_[hero].exchanges = 0;
        hero.send(PacketId::ExchangeCoins, NetPacket_IntInt(0, 0));
    }

    void exchange(Hero& hero, NetPacket_Null&) {
        // The counter is also the index of the price, so the first exchange of a day looks up row
        // 0. With a limit of 3, the request that finds 3 here is refused.
        uint32_t& made = of_[hero].exchanges;
        const VipCapability* vip = hero.vip();
        const int32_t* price = RowOrLast(theAtt.HometownCostGold, int(made));
        const int32_t* money = RowOrLast(theAtt.HometownExchangeCopper, hero.level());
        if (!vip || !price || !money || int64_t(made) >= vip->HometownExchanges)
            return hero.refuse("今日已不可再领取");
        const auto gain = int32_t(WithHomeBonus(*money, world.get<Home>().of(hero)));
        // The double amount is only given if the hero has room for it.
        const bool lucky = std::bernoulli_distribution(0.1)(chance()) &&
                           int64_t(hero.money(Money_Paper)) + 2 * int64_t(gain) <= Hero::kMostMoney;
        Award coins;
        // Gain and price travel in one award. If it can't be given, the method returns before the
        // exchange is counted.
        coins.add(Money_Paper, lucky ? 2 * gain : gain).add(Money_Ingots, -*price);
        if (!world.get<Awards>().give(hero, coins)) return;
        hero.send(PacketId::ExchangeCoins, NetPacket_IntInt(int32_t(++made), lucky));
        world.get<Activities>().count(hero, Activity::TradeWithHometown);
    }

    OfEachHero<State> of_{*this};
};

} // namespace

std::unique_ptr<Feature> make_coin_exchange(World& world) {
    return std::make_unique<CoinExchange>(world);
}

} // namespace peers
