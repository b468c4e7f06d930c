/*
 * Checks the roads of hell: who may buy their goods, in which order the hells are fought and when
 * the next road opens. Two tests use packets and the "hellroad" order, while the last one calls
 * FindNext directly with limits taken from the road table.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/rules/hell_road_rules.h"
#include "tests/server/giants.h"
#include "tests/server/strong_player.h"

using namespace Hollowmere;
using namespace peers;

namespace {

using HellRoadOnServer = StrongPlayer;

TEST_F(HellRoadOnServer, TheGoodsOfARoadAreForHeroesWhoHaveCrossedIt) {
    follow("goods 断弦 10");
    constexpr int32_t kSwapped = 0;
    ask(PacketId::BuyInHell, NetPacket_IntInt(0, kSwapped));
    EXPECT_TRUE(told(PacketId::Error)) << "refused";
    // Eight hells of road 0 are done, which means that the road has been crossed.
    follow("hellroad 0 8");
    ask(PacketId::BuyInHell, NetPacket_IntInt(0, kSwapped));
    EXPECT_FALSE(told(PacketId::Error));
    for (const auto& [road, line] : {std::pair{1, 0}, {0, 99}, {-1, 0}, {0, -1}}) {
        ask(PacketId::BuyInHell, NetPacket_IntInt(road, line));
        EXPECT_TRUE(told(PacketId::Error)) << road << ' ' << line;
    }
}

/** With this feature the hero wins every fight. */
TEST_F(HellRoadOnServer, HellsAreWonInOrder) {
    {
        const std::lock_guard lock(servers.world().mutex);
        servers.world().addFeature("giants", std::make_unique<Giants>(servers.world()));
    }
    follow("hellroad 0 7");
    // Seven hells are done, so the first request wins hell 8 of road 0 and the second wins hell 1
    // of road 1. In this packet hells count from 1 and roads from 0.
    for (const auto& [hell, road] : {std::pair{8u, 0u}, {1u, 1u}}) {
        ask(PacketId::NextHurdles, NetPacket_Null());
        EXPECT_TRUE(told(PacketId::BattleSimulate));
        EXPECT_EQ(last<NetPacket_FlushHellroad>(PacketId::NextHurdles).hell, hell);
        EXPECT_EQ(last<NetPacket_FlushHellroad>(PacketId::NextHurdles).level, road);
    }
}

TEST_F(HellRoadOnServer, TheNextRoadNeedsItsLevel) {
    HellroadState state;
    const auto& roads = theAtt.List<HellroadAttribute>().Records();
    const struct {
        uint32_t road, hell;
        int32_t level;
        uint32_t shownRoad, shownHell;
        bool open;
    } cases[] = {
        {0, 0, 1, 0, 0, true},
        {0, 8, roads[1]->MinLevel - 1, 0, 7, false},
        {0, 8, roads[1]->MinLevel, 1, 0, true},
        {uint32_t(roads.size() - 1), 8, 99, uint32_t(roads.size() - 1), 7, false},
        {9999, 0, 99, uint32_t(roads.size() - 1), 0, false},
    };
    for (const auto& [road, hell, level, shownRoad, shownHell, open] : cases) {
        state.Road = road;
        state.Hell = hell;
        const auto next = state.FindNext(level);
        EXPECT_EQ(std::tuple(next.number, next.hell, next.isOpen()),
                  std::tuple(shownRoad, shownHell, open))
            << road << ' ' << hell << ' ' << level;
    }
}

} // namespace
