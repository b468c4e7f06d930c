/*
 * Checks how the three kinds of souls in a hero's home are earned and spent, and what they add to
 * the hero's life. The fixture hands out fixed stocks, on which the numbers in the tests rest.
 * Requests go out through act and pull, and the results are read from home(), the money and the
 * statistics. Where a test needs a state close to the highest level, it writes that state into
 * home() directly.
 */
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/home_souls_rules.h"
#include "server/features/companions.h"
#include "server/features/fights.h"
#include "server/features/wallets.h"
#include "tests/server/at_home.h"

using namespace Hollowmere;
using namespace peers;

namespace {

struct SoulHouseOnServer : AtHome {
    SoulHouseOnServer() {
        for (const char* order : {"souls 天 1000", "souls 地 100", "souls 命 60"}) follow(order);
    }
    void pull(int flags) { act(Home_PullLifeSouls, flags); }
    // Worked out anew on each call, so the difference between two calls is the gain from what
    // happened in between.
    int32_t life() { return servers.world().get<Wallets>().statistics(hero(), 0).Get(1).value; }
};

TEST_F(SoulHouseOnServer, PointsAreOpenedInOrderForSouls) {
    const int32_t before = life();
    int32_t price = 0, gain = 0;
    // The request names no point, as the server opens the next one itself. The expected price and
    // gain are therefore summed over the first three rows.
    for (int point = 0; point < 3; ++point) {
        price += SkySoulPoint(point)->Price;
        gain += SkySoulPoint(point)->Value;
        act(Home_SkySoulPoint);
    }
    EXPECT_EQ(int32_t(home().Souls.SkySoul), 1000 - price);
    EXPECT_EQ(life() - before, gain);
    // These requests use up the souls until the next point is too expensive. Those that can't be
    // paid must change nothing.
    for (int i = 0; i < 20; ++i) act(Home_SkySoulPoint);
    const SkySoulBDAttribute* next = SkySoulPoint(NextSkySoulPoint(home()));
    ASSERT_TRUE(next);
    EXPECT_LT(int32_t(home().Souls.SkySoul), next->Price);
}

TEST_F(SoulHouseOnServer, EachOfferCanBeBoughtOnceADay) {
    const EarthSoulBuyAtt& offer = theAtt.EarthSoulBuys[0];
    const int32_t money = hero().money(Money_Paper);
    // Only the first 0 buys something: the second asks for the same offer on the same day, and the
    // other numbers must cost nothing.
    for (const int32_t number : {0, 0, -1, 8, 99}) act(Home_BuyEarthSoul, number);
    EXPECT_EQ(hero().money(Money_Paper), money - offer.Price);
    // The building adds a percentage, rounded down. An amount of 50 with 15 percent would give 50
    // * 115 / 100 = 57.
    EXPECT_EQ(int32_t(home().Souls.EarthSoul),
              100 + offer.Amount * (100 + home().GetHomeFuncData(HomeFunc_YellowPoint)) / 100);
    follow("clock 00:01");
    act(Home_BuyEarthSoul, 0);
    EXPECT_EQ(hero().money(Money_Paper), money - 2 * offer.Price);
    home().Souls.EarthSoulLevel = uint32_t(theAtt.EarthSoulBDs.size());
    // A new day lifts the daily limit, so the refusal that follows can only come from the level.
    follow("clock 00:01");
    act(Home_BuyEarthSoul, 0);
    EXPECT_EQ(hero().money(Money_Paper), money - 2 * offer.Price) << "nothing is left to raise";
}

TEST_F(SoulHouseOnServer, ABottleStaysClosedWhenNothingIsLeftToRaise) {
    follow("goods 地魂瓶");
    const auto openAll = [this] {
        // The test doesn't know in which slot the bottle lies, so it tries the first twenty.
        for (uint32_t slot = 0; slot < 20; ++slot)
            ask(PacketId::UseGoods,
                NetPacket_WalletUseGoods(0, Wallet_Backpack, NetPacket_WalletUseGoods::kUse, slot));
    };
    uint32_t& level = home().Souls.EarthSoulLevel;
    level = uint32_t(theAtt.EarthSoulBDs.size());
    openAll();
    EXPECT_EQ(home().Souls.EarthSoul, 100u);
    // One level can be raised again, so the same bottle now opens. This shows that the first
    // attempt didn't use it up.
    --level;
    openAll();
    EXPECT_GT(home().Souls.EarthSoul, 100u) << "it has been kept";
}

TEST_F(SoulHouseOnServer, ReelsGiveThePrizeThatTheyShow) {
    // The low bits are switches and the unit's number begins at bit 4, so kNobody is 80 and asks
    // for unit 5, which the hero doesn't have.
    constexpr int kTen = 2, kIngots = 4, kNobody = 5 << 4;
    follow("reels 2 6");
    // Takes away seven free chances, which leaves three.
    follow("souls 次 -7");
    ASSERT_EQ(home().LifeSouls.FreeChances, 3);
    pull(kNobody);
    pull(kIngots); // needs a VIP level
    EXPECT_EQ(home().LifeSouls.Amount, 60u);
    pull(kTen); // limited to the pulls that are left
    pull(0);
    EXPECT_EQ(home().LifeSouls.FreeChances, 0);
    const QVLifeSoulUnit* souls = FindLifeSouls(home().LifeSouls, {});
    ASSERT_TRUE(souls);
    // The 6 from the "reels" order is the index of the soul that is raised.
    EXPECT_GT(souls->Levels[6], 1u) << "the last turn raises a soul";
    EXPECT_GE(home().LifeSouls.Amount, 60u + 30 * 70);

    const int32_t before = life();
    act(Home_LifeSoulLevel, 0);
    EXPECT_EQ(life() - before, theAtt.LifeSoulUpLevs[1].MaxLife);
    follow("clock 00:01");
    EXPECT_EQ(home().LifeSouls.FreeChances, home().GetHomeFuncData(HomeFunc_BluePoint));
}

TEST_F(SoulHouseOnServer, LifeSoulsMakeTheHeroStronger) {
    // Taken before any soul is raised, so that the hero later fights against his former self. Ten
    // fights in a row keep a lucky win from passing the test.
    const Team yesterday = servers.world().get<Fights>().teamOf(hero());
    for (const char* order : {"souls 天 9000", "souls 地 20000", "souls 命 9000"}) follow(order);
    for (int i = 0; i < 20; ++i)
        for (const HomeFuncEvent what :
             {Home_SkySoulPoint, Home_EarthSoulLevel, Home_LifeSoulLevel})
            act(what);
    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(
            servers.world().get<Fights>().fightFor(hero(), "battle-weidu.scene", yesterday).won);
}

TEST_F(SoulHouseOnServer, SoulsStopAtTheHighestLevelOfTheOrder) {
    follow("reels 2 3");
    QVLifeSoulUnit& souls = home().LifeSouls.Units.emplace_back();
    // Both numbers are one below their limit, so the next gain reaches the top. The second pull
    // must then neither raise the level further nor push the progress above 100.
    souls.Levels[3] = uint32_t(HighestLifeSoul(0)) - 1;
    souls.Experiences[3] = uint32_t(theAtt.LifeSoul_Exp.back()) - 1;
    pull(0);
    pull(0);
    const QVLifeSoulUnit* taught = FindLifeSouls(home().LifeSouls, {});
    EXPECT_EQ(int(taught->Levels[3]), HighestLifeSoul(0));
    EXPECT_LE(LifeSoulProgress(taught, 3), 100);
}

TEST_F(SoulHouseOnServer, AnHeirKeepsTheHigherOrder) {
    for (const char* order : {"companion 石敢当", "companion 阿灯", "souls 命 9000"}) follow(order);
    // Unit 0 is the hero, so unit n is hired[n - 1]. The first companion reaches order 3 and the
    // second order 1.
    for (const int unit : {1, 1, 1, 2}) act(Home_LifeSoulLevel, unit);
    auto& hired = servers.world().get<Companions>().hired(hero());
    const auto wear = [&](size_t companion, const char* name) {
        const auto* item = record<ItemAttribute>(name);
        hired[companion].worn.slots[size_t(item->Slot)] = Goods(*item);
    };
    // Each companion has the better piece in one slot. The heir should take over the other's bell,
    // put its own into the bag and keep its mirror.
    for (const char* item : {"哀之铃", "怨之镜"}) wear(0, item);
    for (const char* item : {"怨之铃", "哀之镜"}) wear(1, item);
    NetPacket_BuddyInherit wish;
    wish.source = hired[1].record()->Guid; // inherits
    wish.target = hired[0].record()->Guid;
    ask(PacketId::InheritBuddy, wish);
    EXPECT_EQ(FindLifeSouls(home().LifeSouls, wish.source)->Level, 3u);
    EXPECT_EQ(FindLifeSouls(home().LifeSouls, wish.target)->Level, 0u);
    const auto& bag = servers.world().get<Wallets>().of(hero(), Wallet_MagicEquipment).slots;
    EXPECT_EQ(bag[0].item(), record<ItemAttribute>("怨之铃")) << "what the heir wore before";
    EXPECT_EQ(bag[1].item(), nullptr) << "the heir's mirror is the better one";
}

} // namespace
