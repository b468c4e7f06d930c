#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/rules/arena_rules.h"
#include "server/features/entering.h"
#include "server/features/fights.h"
#include "tests/server/on_server.h"

using namespace Hollowmere;
using namespace peers;

namespace {

struct ArenaTest : OnServer {
    /** Gives the hero a level and a rank in the arena. */
    void enter(int32_t level, int rank) {
        player.Enter("甲");
        const std::lock_guard lock(servers.world().mutex);
        hero().setLevel(level);
        hero().setValue(Value_TotalGold, 100000);
        hero().changeMoney(Money_Ingots, 100);
        ASSERT_TRUE(servers.world().follow("arena " + std::to_string(rank)));
    }
    NetPacket_AthleticsForward opponents() {
        player.Ask(PacketId::ArenaOpponents, NetPacket_Null());
        return player.Expect<NetPacket_AthleticsForward>(PacketId::ArenaOpponents);
    }

    Player player{servers};
};

TEST_F(ArenaTest, AVictoryExchangesTheRanks) {
    enter(90, 40);
    {
        const std::lock_guard lock(servers.world().mutex);
        servers.world().get<Entering>().create("乙", 1, 2)->setLevel(11);
        ASSERT_TRUE(servers.world().follow("arena 34 乙"));
    }
    const auto before = opponents().opponents;
    ASSERT_EQ(before.size(), kArenaOpponents);
    EXPECT_EQ(before.front().rank, 34);
    player.Ask(PacketId::ArenaChallenge, NetPacket_Int(6)); // the first opponent
    EXPECT_TRUE(player.Expect<NetPacket_AthleticsAward>(PacketId::AthleticsAward).won);
    const auto record = player.Expect<NetPacket_AthleticsRecord>(PacketId::AthleticsRecord);
    EXPECT_EQ(record.rank, 34u);
    EXPECT_EQ(record.challengesUsed, 1u);
    EXPECT_EQ(record.coolDownEnd, 0u);
    {
        const std::lock_guard lock(servers.world().mutex);
        EXPECT_EQ(servers.world().findHero("乙")->value(Value_Rank), 40);
    }
    player.Ask(PacketId::ArenaHistory, NetPacket_Null());
    const auto fights = player.Expect<NetPacket_AthleticsHistory>(PacketId::ArenaHistory).fights;
    ASSERT_EQ(fights.size(), 1u);
    {
        // Stored battles that no hero refers to are deleted to make room.
        const std::lock_guard lock(servers.world().mutex);
        auto& all = servers.world().get<Fights>();
        const Battle other = all.fightFor(hero(), "arena.scene", all.teamOf(hero()));
        const _GUID forgotten = all.remember(other, "");
        for (int i = 0; i < 500; ++i) all.remember(other, "");
        player.Ask(PacketId::OldBattle, NetPacket_Guid(forgotten));
    }
    player.Expect<NetPacket_Null>(PacketId::StopLoadingLayer);
    player.Ask(PacketId::OldBattle, NetPacket_Guid(fights[0].guid));
    player.Expect<NetPacket_String>(PacketId::PlayBattleDescript);
    EXPECT_EQ(player.Next().id, PacketId::OldBattle);

    // The client still has the old list of opponents.
    {
        const std::lock_guard lock(servers.world().mutex);
        ASSERT_TRUE(servers.world().follow("arena 1 " + std::string(before[1].name)));
    }
    player.Ask(PacketId::ArenaChallenge, NetPacket_Int(5));
    EXPECT_LT(player.Expect<NetPacket_IntString>(PacketId::Error).value, 0);
}

TEST_F(ArenaTest, ADefeatCostsTimeOrIngots) {
    enter(15, 3);
    const auto best = opponents().opponents;
    ASSERT_EQ(best.size(), kArenaOpponents);
    EXPECT_STREQ(best[2].name, "甲");
    const struct {
        PacketId request;
        int32_t number;
        const char* why;
    } refused[] = {
        {PacketId::ArenaChallenge, 0, "nobody"},
        {PacketId::ArenaChallenge, 7, "nobody"},
        {PacketId::ArenaChallenge, -1, "nobody"},
        {PacketId::ArenaChallenge, 4, "himself"},
        {PacketId::BuyInArena, -1, "no such goods"},
        {PacketId::BuyArenaChallenge, 0, "none is used yet"},
    };
    for (const auto& [request, number, why] : refused) {
        if (request == PacketId::BuyArenaChallenge)
            player.Ask(request, NetPacket_Null());
        else
            player.Ask(request, NetPacket_Int(number));
        EXPECT_LT(player.Expect<NetPacket_IntString>(PacketId::Error).value, 0) << why;
    }
    player.Ask(PacketId::ArenaChallenge, NetPacket_Int(6));
    EXPECT_FALSE(player.Expect<NetPacket_AthleticsAward>(PacketId::AthleticsAward).won);
    EXPECT_GT(player.Expect<NetPacket_AthleticsRecord>(PacketId::AthleticsRecord).coolDownEnd, 0u);
    player.Ask(PacketId::ArenaChallenge, NetPacket_Int(6));
    EXPECT_LT(player.Expect<NetPacket_IntString>(PacketId::Error).value, 0) << "too early";
    player.Ask(PacketId::EndArenaCooldown, NetPacket_Null());
    EXPECT_EQ(player.Expect<NetPacket_AthleticsRecord>(PacketId::AthleticsRecord).coolDownEnd, 0u);
    player.Ask(PacketId::BuyArenaChallenge, NetPacket_Null());
    const auto record = player.Expect<NetPacket_AthleticsRecord>(PacketId::AthleticsRecord);
    EXPECT_EQ(record.challengesUsed, 0u);
    EXPECT_EQ(record.challengesBought, 1u);
    const std::lock_guard lock(servers.world().mutex);
    EXPECT_EQ(hero().money(Money_Ingots), 100 - int(kArenaMinutesAfterLoss) - kArenaChallengePrice);
}

TEST_F(ArenaTest, RanksAreRewardedOnceADay) {
    enter(20, 1);
    const auto money = [&] {
        const std::lock_guard lock(servers.world().mutex);
        return hero().money(Money_Paper);
    };
    const int32_t before = money();
    const auto evening = [&] {
        const std::lock_guard lock(servers.world().mutex);
        ASSERT_TRUE(servers.world().follow("clock 21:00"));
        servers.world().tick();
        servers.world().tick();
    };
    const auto setLevel = [&](int32_t level) {
        const std::lock_guard lock(servers.world().mutex);
        hero().setLevel(level);
    };
    const auto awards = [&] {
        std::vector<NetPacket_Tipinfo> tips;
        for (const auto& packet : player.Settle())
            if (packet.id == PacketId::MoreTips)
                tips.push_back(Player::Read<NetPacket_Tipinfo>(packet));
        std::erase_if(tips, [](const auto& tip) { return !(tip.kind == "AthleticsAward"); });
        return tips;
    };
    setLevel(14); // has a rank, but the arena is closed
    evening();
    EXPECT_EQ(awards().size(), 0u);
    setLevel(20);
    evening();
    const auto tips = awards();
    ASSERT_EQ(tips.size(), 1u);
    const NetPacket_Tipinfo& tip = tips[0];
    EXPECT_EQ(money(), before);
    for (int time = 0; time < 2; ++time)
        player.Ask(PacketId::FollowTip, NetPacket_Int64(int64_t(tip.tipId)));
    player.Ask(PacketId::ArenaOpponents, NetPacket_Null());
    player.Expect<NetPacket_AthleticsForward>(PacketId::ArenaOpponents);
    EXPECT_EQ(money(), before + FindArenaAward(1)->Money);
}

} // namespace
