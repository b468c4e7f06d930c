#include "Classes/netpkt/home_records.h"
#include "server/features/home.h"
#include "tests/server/player.h"
#include "tests/support/data_files.h"

#include <gtest/gtest.h>

using namespace Hollowmere;
using namespace peers;

namespace {

/** A player with a large farm, and the server's view of it. */
struct HomeOnServer : testing::Test {
    HomeOnServer() {
        player.Enter("甲");
        for (const char* order :
             {"level 45", "money 0 1000000", "money 1 1000", "home 0 40", "home 1 40"})
            follow(order);
    }

    void follow(const std::string& order) {
        const std::lock_guard lock(servers.world().mutex);
        EXPECT_TRUE(servers.world().follow(order)) << order;
    }
    /** All requests so far have been answered: this one always is. */
    void settle() {
        player.received.clear();
        player.Ask(70, NetPacket_Int(0));
        while (true) {
            const auto packet = player.Next();
            if (packet.id == 70 || packet.bytes.empty()) break;
        }
    }
    void ask(uint16_t id, const NetPacket& record) {
        player.Ask(id, record);
        settle();
    }
    void farm(HomeFuncEvent what, unsigned field, uint32_t value) {
        ask(93, NetPacket_HomeFarmland(what, field, value));
    }
    HomeState& home() { return servers.world().get<Home>().of(hero()); }
    Hero& hero() { return *servers.world().findHero("甲"); }

    const DataFiles tables{"package/assets"};
    Peers servers;
    Player player{servers};
};

TEST_F(HomeOnServer, FieldsAreSownOnceAndHarvestedOnce) {
    farm(Home_Plant, 0, 1);
    const int32_t money = hero().money(Money_Paper);
    farm(Home_Plant, 0, 1);
    farm(Home_Harvest, 0, 0);
    EXPECT_EQ(hero().money(Money_Paper), money);
    EXPECT_EQ(home().Farm.Fields[0].State, FarmFieldUnit::kGrowing);
    follow("clock 7300");
    EXPECT_EQ(home().Farm.Fields[0].State, FarmFieldUnit::kRipe);
    farm(Home_Harvest, 0, 0);
    farm(Home_Harvest, 0, 0);
    EXPECT_EQ(int(home().Kitchen.Materials[Food_Rice]), theAtt.FarmPlantData[1].Value1);
    farm(Home_Plant, 200, 0);
    farm(Home_Plant, 0, 200);
    EXPECT_EQ(home().Farm.Fields[0].State, FarmFieldUnit::kEmpty);
}

TEST_F(HomeOnServer, EachNetBeyondTheFreeOnesCostsTheSameUntilTheNextDay) {
    follow("recharge 100");
    settle();
    const int32_t ingots = hero().money(Money_Ingots);
    const auto free = uint32_t(home().GetHomeFuncData(HomeFunc_Fishing));
    const VipCapability* vip = RowOrLast(theAtt.VipCapabilities, hero().vipLevel());
    ASSERT_GT(vip->FishCatches, 0);
    const uint32_t all = free + uint32_t(vip->FishCatches);
    for (uint32_t i = 0; i < all + 3; ++i) ask(91, NetPacket_IntInt(Home_Fish, 0));
    EXPECT_EQ(home().Farm.NetsUsed, all);
    EXPECT_EQ(hero().money(Money_Ingots), ingots - vip->FishCatches * HomeFarm::kNetPrice);
    follow("clock 00:01");
    EXPECT_EQ(home().Farm.NetsUsed, 0u);
}

TEST_F(HomeOnServer, ARaidTakesWhatTheNeighbourLoses) {
    ask(91, NetPacket_IntInt(Home_RaidTargets, 0));
    ask(95, NetPacket_Int(0));
    uint32_t loot = 0;
    for (const uint32_t food : home().Kitchen.Materials) loot += food;
    loot -= home().Kitchen.Materials[Food_Water];
    EXPECT_GT(loot, 0u);
    ask(95, NetPacket_Int(0)); // left in peace now
    ask(95, NetPacket_Int(-1));
    ask(95, NetPacket_Int(99));
    EXPECT_EQ(home().Kitchen.RaidsLeft, HomeKitchen::kRaids - 1);
}

TEST_F(HomeOnServer, BuildingsRiseUntilTheQueueIsFull) {
    const uint32_t level = home().Buildings[Home_Farm].Level;
    for (int i = 0; i < 50; ++i) ask(90, NetPacket_Int(Home_Hall));
    EXPECT_EQ(home().Buildings[Home_Hall].Level, 42u);
    EXPECT_TRUE(home().Queues.Busy);
    ask(90, NetPacket_Int(Home_Farm));
    EXPECT_EQ(home().Buildings[Home_Farm].Level, level);
    follow("clock 86400");
    EXPECT_FALSE(home().Queues.Busy);
    ask(90, NetPacket_Int(Home_Farm));
    EXPECT_EQ(home().Buildings[Home_Farm].Level, level + 1);
}

} // namespace
