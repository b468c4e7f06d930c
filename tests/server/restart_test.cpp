// A server that is stopped during an event continues it after its start.

#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/session_records.h"
#include "framework/whole_file.h"
#include "server/features/awards.h"
#include "server/features/tips.h"
#include "tests/server/player.h"
#include "tests/support/data_files.h"
#include "tests/support/quiet_clock.h"
#include "tests/support/temporary_folder.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace Hollowmere;

namespace {

// Keeps a server and a client that can be destroyed and built again within one test, while the
// folder with the world file stays. Each test brings an event or a record into some state, calls
// restart() and checks through the new client or the new world that the state is still there.
class Restart : public testing::Test {
protected:
    // The members below are built before this body runs, so the player is already connected when
    // he creates the account to which restart() later logs in.
    Restart() {
        player->Enter("甲");
        follow({"level 60", "money 1 1000"});
    }

    // The servers may use the world at the same time, so its mutex is held for the whole list. It
    // is free again on return, before a test waits for packets. A refused order fails the test,
    // but the ones after it still run.
    void follow(std::initializer_list<const char*> orders) {
        const std::lock_guard lock(servers->world().mutex);
        for (const char* order : orders) EXPECT_TRUE(servers->world().follow(order)) << order;
    }
    // The client goes first, because it is connected to the old servers, and these must be gone
    // before new ones open the same world file. The request for tips is sent without waiting for
    // its answer: depending on the test, the next packet of interest is the scene or a tip that
    // was kept. References to heroes from before the call are invalid after it.
    void restart() {
        player.reset();
        servers.reset();
        servers.emplace(options);
        EXPECT_TRUE(servers->worldOpen());
        player.emplace(*servers);
        player->Account(PacketId::Login, "甲", "secret");
        EXPECT_EQ(player->Result(), 2);
        player->Expect<NetPacket_LoadHero>(PacketId::LoadHero);
        player->Ask(PacketId::MoreTips, NetPacket_Null());
    }
    // Packets of other kinds that arrive before the answer are dropped, so a later Expect can't
    // find them.
    template <class Record>
    Record ask(PacketId id, const NetPacket& request, PacketId answer) {
        player->Ask(id, request);
        return player->Expect<Record>(answer);
    }

    // The order of these members matters: options takes its path from folder, servers needs
    // options and player connects to servers. Destruction runs the other way round, so the client
    // ends first and the folder outlives the servers.
    const DataFiles tables{"package/assets"};
    const TemporaryFolder folder;
    const peers::Options options{.worldFile = folder / "world.xml", .clock = quietClock()};
    std::optional<peers::Peers> servers{options};
    std::optional<Player> player{*servers};
};

TEST_F(Restart, ContinuesTheWorldBoss) {
    // This is a copy, because restart() destroys the world that holds the hero.
    const std::string town = servers->world().findHero("甲")->scene;
    follow({"clock 20:00", "clock 121", "bosslife 100"});
    ask<NetPacket_GlobalBoss_Info>(PacketId::EnterBossMap, NetPacket_Null(), PacketId::BossInfo);
    ask<NetPacket_IntString>(PacketId::BossInspire, NetPacket_Null(), PacketId::BossInspire);
    restart();
    // The hero was on the boss map when the server stopped. He comes back in the town from which
    // he had entered, and has to enter the event again below, where his one inspiration still
    // counts.
    EXPECT_EQ(player->Expect<NetPacket_EnterScene>(PacketId::EnterScene).sceneFile.c_str(), town);
    EXPECT_EQ(ask<NetPacket_Int>(PacketId::BossState, NetPacket_Null(), PacketId::BossState).value,
              1);
    const auto info = ask<NetPacket_GlobalBoss_Info>(PacketId::EnterBossMap, NetPacket_Null(),
                                                     PacketId::BossInfo);
    EXPECT_EQ(info.wave, 1);
    EXPECT_EQ(info.inspires, 1);
    EXPECT_GT(info.secondsLeft, 1600);
    EXPECT_LT(player->Expect<NetPacket_SyncPopulaceBlood>(PacketId::SyncPopulaceBlood).lifeRatio,
              0.5f);
    // The restarted event must also come to its end: the state turns from 1 to 2 and the hero is
    // in the town again.
    follow({"clock 1800"});
    EXPECT_EQ(player->Expect<NetPacket_Int>(PacketId::BossState).value, 2);
    EXPECT_EQ(servers->world().findHero("甲")->scene, town);
}

// An award with a null item stands for one whose record has left the tables. It waits until the
// restart, but can't be found again when the world is loaded.
TEST_F(Restart, DropsAwardsWhoseRecordIsGone) {
    const auto waits = [this] {
        peers::World& world = servers->world();
        const std::lock_guard lock(world.mutex);
        const peers::Hero& hero = *world.findHero("甲");
        // Both sides must agree before and after the restart: the tip exists exactly while an
        // award waits. Otherwise a tip would lead to nothing, or an award would stay unseen.
        EXPECT_EQ(world.get<peers::Awards>().waiting(hero).empty(),
                  !world.get<peers::Tips>().has(hero, "ShowBackpack"));
        return !world.get<peers::Awards>().waiting(hero).empty();
    };
    {
        // The block releases the mutex before waits() locks it again.
        const std::lock_guard lock(servers->world().mutex);
        constexpr const ItemAttribute* kGone = nullptr;
        servers->world().get<peers::Awards>().grant(*servers->world().findHero("甲"),
                                                    peers::Award().add(kGone));
    }
    EXPECT_TRUE(waits());
    restart();
    EXPECT_FALSE(waits());
}

// After loading, a hero at the last level has exactly the experience of the last row of
// HeroLevels, and doesn't keep the number that the order has stored.
TEST_F(Restart, FillsTheBarOfTheLastLevel) {
    follow({"level 100", "value 23 99999999"}); // as in older worlds
    restart();
    EXPECT_EQ(servers->world().findHero("甲")->value(peers::Value_Experience),
              theAtt.HeroLevels.back().Exp);
}

TEST_F(Restart, ContinuesSoulRobbing) {
    follow({"robbers 0", "clock 12:30", "clock 121"});
    const auto before = ask<NetPacket_RobSoulFlushList>(PacketId::RobbingTargets, NetPacket_Null(),
                                                        PacketId::RobbingTargets);
    ask<NetPacket_RobSoulAward>(PacketId::RobSouls, NetPacket_Int(0), PacketId::RobSouls);
    restart();
    const auto after = ask<NetPacket_RobSoulFlushList>(PacketId::RobbingTargets, NetPacket_Null(),
                                                       PacketId::RobbingTargets);
    // The loop below uses the same index for both lists, so it must not run if their sizes differ.
    ASSERT_EQ(after.targets.size(), before.targets.size());
    for (size_t i = 0; i < after.targets.size(); ++i)
        EXPECT_EQ(after.targets[i].name, before.targets[i].name);
    EXPECT_EQ(ask<NetPacket_Int>(PacketId::RobberiesLeft, NetPacket_Null(), PacketId::RobberiesLeft)
                  .value,
              0)
        << "the fight was counted";
}

// The hero backs 3 before the restart. Afterwards the step and the names are the same, and even
// another choice, 5, is refused, because the first one was kept for this round.
TEST_F(Restart, ContinuesATournament) {
    follow({"clock 14:00 6", "clock 3600", "clock 1800"});
    const auto before =
        ask<NetPacket_Match1V1Team>(PacketId::MatchTeams, NetPacket_Null(), PacketId::MatchTeams);
    EXPECT_EQ(
        ask<NetPacket_IntString>(PacketId::BackInMatch, NetPacket_Int(3), PacketId::BackInMatch)
            .value,
        4);
    restart();
    const auto after =
        ask<NetPacket_Match1V1Team>(PacketId::MatchTeams, NetPacket_Null(), PacketId::MatchTeams);
    EXPECT_EQ(after.step, 3u);
    EXPECT_LT(after.stepFlag, 0);
    for (size_t i = 0; i < after.units.size(); ++i)
        EXPECT_EQ(after.units[i].name, before.units[i].name);
    player->Ask(PacketId::BackInMatch, NetPacket_Int(5));
    EXPECT_EQ(player->Result(), -1) << "one in each round";
}

TEST_F(Restart, ContinuesAGuildWar) {
    // Captures this and not the player, so that after restart() it asks through the new
    // connection. The names are joined in the order of the units, so comparing two results covers
    // the guilds and their places.
    const auto guilds = [this] {
        const auto teams = ask<NetPacket_GuildWar_TeamList>(
            PacketId::GuildWarTeams, NetPacket_GuildWar_QueryTeam(), PacketId::GuildWarTeams);
        std::string names;
        for (const auto& unit : teams.units) names += unit.guild.c_str();
        return names;
    };
    follow({"guild join 叶落谁家", "clock 14:00 7"});
    player->Ask(PacketId::EnterGuildWar, NetPacket_Null());
    // The orders run in this thread and could overtake the request to enter. Settle returns when a
    // later ping is answered, so the request has been handled before the clock moves on.
    player->Settle();
    follow({"clock 3600", "clock 1800"});
    player->Ask(PacketId::BackInGuildWar, NetPacket_Int(3));
    EXPECT_EQ(player->Expect<NetPacket_IntString>(PacketId::BackInGuildWar).value, 4);
    const std::string names = guilds();
    restart();
    EXPECT_EQ(guilds(), names);
    player->Ask(PacketId::BackInGuildWar, NetPacket_Int(3));
    EXPECT_EQ(player->Result(), -1) << "has backed one before";
    const peers::Hero& hero = *servers->world().findHero("甲");
    const int32_t before = hero.money(Money_Ingots);
    follow({"clock 4800"});
    EXPECT_GT(hero.money(Money_Ingots), before) << "the guild's prize";
}

// A challenge names its opponent only by the place in the list, here 1. The list is not requested
// again after the restart, so the server itself must remember whom it has shown.
TEST_F(Restart, KeepsTheOpponentsThatTheArenaShows) {
    follow({"arena 20"});
    ask<NetPacket_AthleticsForward>(PacketId::ArenaOpponents, NetPacket_Null(),
                                    PacketId::ArenaOpponents);
    restart();
    ask<NetPacket_AthleticsAward>(PacketId::ArenaChallenge, NetPacket_Int(1),
                                  PacketId::AthleticsAward);
}

// A confirmed password must already be in the file. The file is therefore read right after the
// answer, while the servers still run, and written back after their end, which undoes whatever
// they have saved while stopping.
TEST_F(Restart, KeepsANewPassword) {
    player->Account(PacketId::ChangePassword, "secret", "lantern");
    EXPECT_EQ(player->Result(), 5);
    const std::string kept = PYX::WholeFile(options.worldFile); // as if it were killed now
    player.reset();
    servers.reset();
    folder.write("world.xml", kept);
    servers.emplace(options);
    player.emplace(*servers);
    player->Account(PacketId::Login, "甲", "lantern");
    EXPECT_EQ(player->Result(), 2);
}

// The client names this order later, when it reports the payment, so the order must be in the file
// as soon as the client knows it.
TEST_F(Restart, KeepsANewOrder) {
    const auto begun = ask<NetPacket_PaymentOrderId>(
        PacketId::Payment, NetPacket_IntString(600, ""), PacketId::UpdatePaymentOrderId);
    const std::string kept = PYX::WholeFile(options.worldFile);
    EXPECT_NE(kept.find(begun.texts[0].c_str()), std::string::npos) << "as if it were killed now";
}

// A report that can't be saved must stay unconfirmed, because the client repeats it until it gets
// SynchChargeRecord. The same report is then sent again after the restart and is confirmed, with
// 60 for the 600 paid.
TEST_F(Restart, ConfirmsAPaymentOnlyWhenItIsSaved) {
    const auto begun = ask<NetPacket_PaymentOrderId>(
        PacketId::Payment, NetPacket_IntString(600, ""), PacketId::UpdatePaymentOrderId);
    const NetPacket_IntString report(600, begun.texts[0]);
    // Without the separator at its end, the path can get a suffix; otherwise the new name would
    // lie inside the folder.
    const std::string home = folder.path().substr(0, folder.path().size() - 1);
    std::filesystem::rename(home, home + "-away");
    servers->Save();
    EXPECT_THAT(player->Expect<NetPacket_String>(PacketId::Notice).text.c_str(),
                testing::HasSubstr("存盘失败"));
    player->Ask(PacketId::Payment, report);
    // Settle reads up to the answer of a ping sent after the report, so a missing confirmation was
    // really withheld and is not just late.
    for (const Player::Packet& packet : player->Settle())
        EXPECT_NE(packet.id, PacketId::SynchChargeRecord) << "the client would forget its report";
    EXPECT_FALSE(player->closed) << "each return would end with this report";
    std::filesystem::rename(home + "-away", home);
    restart();
    EXPECT_EQ(
        ask<NetPacket_IntString>(PacketId::Payment, report, PacketId::SynchChargeRecord).value, 60);
}

TEST_F(Restart, KeepsUnreadTips) {
    {
        const std::lock_guard lock(servers->world().mutex);
        auto& tips = servers->world().get<peers::Tips>();
        peers::Hero& hero = *servers->world().findHero("甲");
        for (const char* line : {"一", "二"}) tips.report(hero, "鬼道会", line);
        tips.report(hero, "争夺魂能", "三");
    }
    restart();
    // Three reports become two tips: the two of the same kind are joined by a line break, the
    // other kind stays separate. The single request in restart() brings both.
    const char* const expected[] = {"一\n二", "三"};
    for (const char* text : expected) {
        const auto tip = player->Expect<NetPacket_Tipinfo>(PacketId::MoreTips);
        EXPECT_STREQ(tip.texts[1], text);
        EXPECT_EQ(tip.flags & 1, 0) << "the client would drop the other one";
    }
}

} // namespace
