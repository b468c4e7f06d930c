/*
 * Plays a whole evening of the world boss with three players: entering, striking, ranking, falling
 * and reviving, three waves and the way back to town. It is a single scenario whose steps need the
 * state left by earlier ones, above all the clock, the boss's life and who has fallen. Small
 * helpers strike on behalf of a player and read the award that comes back.
 */
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/map_records.h"
#include "tests/server/at_event.h"

using namespace Hollowmere;
using namespace peers;

namespace {

using WorldBossOnServer = AtEvent;

TEST_F(WorldBossOnServer, AllPlayersFightAgainstTheSameBoss) {
    const NetPacket_IntString fight(int32_t(0x80000001), "baiguiyexing.scene");
    Player second(servers), third(servers);
    second.Enter("乙");
    third.Enter("丙");
    const std::pair<Player&, const char*> all[] = {{player, "甲"}, {second, "乙"}, {third, "丙"}};
    for (const char* order : {"level 85", "companion 石敢当", "companion 狐娘子", "money 1 10000"})
        follow(order);
    const std::string town = hero().scene;
    follow("clock 20:00");
    for (const auto& [who, name] : all) {
        EXPECT_EQ(last<NetPacket_Int>(who, PacketId::BossState).value, 0);
        who.Ask(PacketId::EnterBossMap, NetPacket_Null());
        EXPECT_EQ(last<NetPacket_GlobalBoss_Info>(who, PacketId::BossInfo).wave, 0);
    }
    follow("clock 121");
    EXPECT_EQ(last<NetPacket_IntInt>(player, PacketId::GlobalBossCircle).first, 1);
    // So much life keeps the boss standing until a later order lowers it to 1.
    follow("bosslife 100000000"); // residents do not fight
    const auto strike = [&](Player& who, const char* name) {
        {
            // The test writes the position while the server may use the hero, hence the lock. The
            // inner block gives it back before the request, so that the server can take it while
            // answering.
            const std::lock_guard lock(servers.world().mutex);
            hero(name).x = 760, hero(name).y = 200;
        }
        who.Ask(PacketId::Fight, fight);
    };
    /** Strikes repeatedly, because some blows miss. */
    const auto strikeUntil = [&](Player& who, const char* name, const auto& isEnough) {
        for (int time = 0; time < 50; ++time) {
            // A hero who fell in the last try must stand again before striking. This may cost
            // ingots, so balances are read after such loops.
            who.Ask(PacketId::BossRevive, NetPacket_Null());
            strike(who, name);
            if (isEnough(last<NetPacket_GlobalBoss_Award>(who, PacketId::GlobalBossAward)))
                return true;
        }
        return false;
    };

    player.Ask(PacketId::BossInspire, NetPacket_Null());
    EXPECT_EQ(last<NetPacket_IntString>(player, PacketId::BossInspire).value, 10);
    for (const auto& [who, name] : all)
        EXPECT_TRUE(strikeUntil(who, name, [](const auto& award) { return award.damage > 0; }));
    std::vector<GlobalBossRankEntry> ranking;
    for (const auto& [who, name] : all) {
        // Asked once for the ranking and again for the own rank below. The first player's list is
        // the measure for the others.
        who.Ask(PacketId::EnterBossMap, NetPacket_Null());
        const auto seen = last<NetPacket_GlobalBoss_Hero>(who, PacketId::GlobalBossHero).ranking;
        if (ranking.empty()) ranking = seen;
        ASSERT_TRUE(seen.size() >= 3 && seen.size() == ranking.size());
        for (size_t i = 0; i < seen.size(); ++i) EXPECT_EQ(seen[i].name, ranking[i].name);
        who.Ask(PacketId::EnterBossMap, NetPacket_Null());
        const int32_t own =
            last<NetPacket_GlobalBoss_SelfHero>(who, PacketId::GlobalBossSelfHero).rank;
        ASSERT_TRUE(own >= 1 && size_t(own) <= ranking.size());
        // Ranks start at 1, so rank 1 is entry 0.
        EXPECT_STREQ(ranking[size_t(own) - 1].name, name);
    }

    // A fallen hero has to wait or to pay.
    EXPECT_NE(hero("乙").x, 760) << "at the start";
    strike(second, "乙");
    last<NetPacket_Null>(second, PacketId::StopLoadingLayer);
    follow("clock 31");
    strike(second, "乙");
    EXPECT_GT(last<NetPacket_GlobalBoss_Award>(second, PacketId::GlobalBossAward).reviveSeconds, 0);
    const int32_t ingots = hero("乙").money(Money_Ingots);
    // The second request finds the hero already revived and must not cost another 30.
    for (int time = 0; time < 2; ++time) second.Ask(PacketId::BossRevive, NetPacket_Null());
    last<NetPacket_Null>(second, PacketId::BossRevive);
    EXPECT_EQ(hero("乙").money(Money_Ingots), ingots - 30) << "once";

    int32_t least = 0;
    // Keeps the money of the last award seen, which is the first with damage; better dress must
    // beat it.
    strikeUntil(player, "甲", [&](const auto& award) {
        least = award.money;
        return award.damage > 0;
    });
    follow("dressed 85");
    EXPECT_TRUE(strikeUntil(player, "甲", [&](const auto& award) {
        EXPECT_LT(award.kill, 0) << "nobody kills him alone";
        return award.money > least;
    })) << "more damage earns more";

    // With one life left the next hit kills. A kill of 0 or more in the award tells so; it is
    // negative otherwise.
    const auto kills = [&](Player& who, const char* name) {
        follow("bosslife 1");
        return strikeUntil(who, name, [](const auto& award) { return award.kill >= 0; });
    };
    EXPECT_TRUE(kills(third, "丙"));
    for (Player* other : {&player, &second})
        EXPECT_EQ(last<NetPacket_IntInt>(*other, PacketId::GlobalBossCircle).first, 2);
    for (int wave = 2; wave <= 3; ++wave) EXPECT_TRUE(kills(player, "甲"));
    follow("clock 1");
    EXPECT_NE(hero().scene, town) << "the last fight is still shown";
    EXPECT_EQ(last<NetPacket_SyncPopulaceBlood>(second, PacketId::SyncPopulaceBlood).lifeRatio, 0);
    strike(second, "乙");
    last<NetPacket_Null>(second, PacketId::StopLoadingLayer);
    const int32_t kept = hero("乙").money(Money_Ingots);
    second.Ask(PacketId::BossRevive, NetPacket_Null());
    EXPECT_LT(last<NetPacket_IntString>(second, PacketId::Error).value, 0);
    EXPECT_EQ(hero("乙").money(Money_Ingots), kept) << "nobody is left to fight";
    follow("clock 121");
    EXPECT_EQ(hero().scene, town);
    EXPECT_EQ(last<NetPacket_Int>(second, PacketId::BossState).value, 3);
    // Taken after the return to town, so that another hour shows whether rewards are paid again.
    const int32_t paid = hero().money(Money_Paper);
    follow("clock 3600");
    EXPECT_EQ(hero().money(Money_Paper), paid) << "once";
}

} // namespace
