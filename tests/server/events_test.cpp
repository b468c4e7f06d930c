/*
 * Drives the scheduled events of a running server through its players' packets: a shared boss,
 * robbing in rounds, a tournament and a war of guilds. The fixture enters one player, and orders
 * given with follow() move the clock, so that hours pass at once. The tests then send requests
 * with Ask() and read the newest answer with last(), which uses up the waiting packets. Steps
 * build on each other, so a clock order in another place changes the phase that later lines meet.
 * The last test does without the fixture and starts the server twice on one saved world.
 */
#include "Classes/netpkt/battle_records.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/session_records.h"
#include "server/features/guild.h"
#include "tests/server/giants.h"
#include "tests/server/on_server.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

using namespace Hollowmere;
using namespace peers;

namespace {

/** Players who take part in scheduled events. */
struct Events : OnServer {
    Events() {
        player.Enter("甲");
        for (const char* order : {"level 60", "money 1 10000"}) follow(order);
    }

    /** The last packet with that ID that the player has received so far. */
    template <class Record>
    Record last(Player& who, PacketId id) {
        // Settle() hands over the waiting packets and empties the queue. Whatever has another ID
        // is lost here, so two kinds of answer to one request cannot be read with two calls.
        std::vector<Player::Packet> packets = who.Settle();
        std::erase_if(packets, [id](const auto& packet) { return packet.id != id; });
        EXPECT_FALSE(packets.empty()) << "never received " << NameOf(id);
        // An empty record lets the test go on after the failure above. Callers that ignore the
        // result use the call just to check that the packet came.
        return packets.empty() ? Record() : Player::Read<Record>(packets.back());
    }

    Player player{servers};
};

TEST_F(Events, AllPlayersFightAgainstTheSameBoss) {
    const NetPacket_IntString fight(int32_t(0x80000001), "baiguiyexing.scene");
    Player second(servers), third(servers);
    second.Enter("乙");
    third.Enter("丙");
    // The pair holds a reference, so the players can still be used through the const array.
    const std::pair<Player&, const char*> all[] = {{player, "甲"}, {second, "乙"}, {third, "丙"}};
    for (const char* order : {"level 85", "companion 石敢当", "companion 狐娘子", "money 1 10000"})
        follow(order);
    // Remembered before the boss map is entered, to check at the end that the hero is brought
    // back.
    const std::string town = hero().scene;
    follow("clock 20:00");
    for (const auto& [who, name] : all) {
        // The state is 0 at the opening and 3 once the event is over, see the end of this test.
        EXPECT_EQ(last<NetPacket_Int>(who, PacketId::BossState).value, 0);
        who.Ask(PacketId::EnterBossMap, NetPacket_Null());
        EXPECT_EQ(last<NetPacket_GlobalBoss_Info>(who, PacketId::BossInfo).wave, 0);
    }
    // A bare number moves the clock on from where it stands, while 20:00 above sets it.
    follow("clock 121");
    EXPECT_EQ(last<NetPacket_IntInt>(player, PacketId::GlobalBossCircle).first, 1);
    // With this much life the boss outlasts the blows below, so the wave changes no sooner than
    // kills() cuts the life to 1.
    follow("bosslife 100000000"); // residents do not fight
    // Puts the hero at a fixed spot and asks for the fight. The inner block gives the lock back
    // before the request is sent, so the test does not hold the world while the server answers.
    const auto strike = [&](Player& who, const char* name) {
        {
            const std::lock_guard lock(servers.world().mutex);
            // The x of 760 also serves as a mark: a later check for another x shows that the
            // server has moved the hero away.
            hero(name).x = 760, hero(name).y = 200;
        }
        who.Ask(PacketId::Fight, fight);
    };
    /** Strikes repeatedly, because some blows miss. */
    const auto strikeUntil = [&](Player& who, const char* name, const auto& isEnough) {
        // The limit turns endless misses into a failed expectation instead of a test that hangs.
        for (int time = 0; time < 50; ++time) {
            // A hero who fell in the last round would be refused the next fight, so he is revived
            // first.
            who.Ask(PacketId::BossRevive, NetPacket_Null());
            strike(who, name);
            if (isEnough(last<NetPacket_GlobalBoss_Award>(who, PacketId::GlobalBossAward)))
                return true;
        }
        return false;
    };

    player.Ask(PacketId::BossInspire, NetPacket_Null());
    EXPECT_EQ(last<NetPacket_IntString>(player, PacketId::BossInspire).value, 10);
    // Everybody needs some damage to appear in the ranking that is compared below.
    for (const auto& [who, name] : all)
        EXPECT_TRUE(strikeUntil(who, name, [](const auto& award) { return award.damage > 0; }));
    std::vector<GlobalBossRankEntry> ranking;
    for (const auto& [who, name] : all) {
        who.Ask(PacketId::EnterBossMap, NetPacket_Null());
        const auto seen = last<NetPacket_GlobalBoss_Hero>(who, PacketId::GlobalBossHero).ranking;
        // The first player's list becomes the reference for the other two.
        if (ranking.empty()) ranking = seen;
        ASSERT_TRUE(seen.size() >= 3 && seen.size() == ranking.size());
        for (size_t i = 0; i < seen.size(); ++i) EXPECT_EQ(seen[i].name, ranking[i].name);
        // Asked again because last() has just used up the packets that came with the first answer,
        // the player's own rank among them.
        who.Ask(PacketId::EnterBossMap, NetPacket_Null());
        const int32_t own =
            last<NetPacket_GlobalBoss_SelfHero>(who, PacketId::GlobalBossSelfHero).rank;
        // Ranks start at 1, so rank 1 is ranking[0]. A rank of 0 would wrap around in the
        // subtraction below, hence the assertion before the access.
        ASSERT_TRUE(own >= 1 && size_t(own) <= ranking.size());
        EXPECT_STREQ(ranking[size_t(own) - 1].name, name);
    }

    // A fallen hero has to wait or to pay.
    EXPECT_NE(hero("乙").x, 760) << "at the start";
    // Without a revival this strike is refused, and StopLoadingLayer arrives instead of an award.
    strike(second, "乙");
    last<NetPacket_Null>(second, PacketId::StopLoadingLayer);
    // Waiting is the free way back: after these 31 seconds the same strike leads to a fight, in
    // which the hero falls again.
    follow("clock 31");
    strike(second, "乙");
    EXPECT_GT(last<NetPacket_GlobalBoss_Award>(second, PacketId::GlobalBossAward).reviveSeconds, 0);
    const int32_t ingots = hero("乙").money(Money_Ingots);
    // The second request finds a hero who is already alive and must cost nothing, so 30 ingots are
    // gone and not 60.
    for (int time = 0; time < 2; ++time) second.Ask(PacketId::BossRevive, NetPacket_Null());
    last<NetPacket_Null>(second, PacketId::BossRevive);
    EXPECT_EQ(hero("乙").money(Money_Ingots), ingots - 30) << "once";

    // Leaves the boss a single point of life, so the next blow that lands ends the wave. The
    // award's kill is negative as long as the boss stands.
    const auto kills = [&](Player& who, const char* name) {
        follow("bosslife 1");
        return strikeUntil(who, name, [](const auto& award) { return award.kill >= 0; });
    };
    EXPECT_TRUE(kills(third, "丙"));
    // Those who did not strike the last blow are told of the second wave as well.
    for (Player* other : {&player, &second})
        EXPECT_EQ(last<NetPacket_IntInt>(*other, PacketId::GlobalBossCircle).first, 2);
    // The order for the boss's life is given anew for each wave, since kills() contains it.
    for (int wave = 2; wave <= 3; ++wave) EXPECT_TRUE(kills(player, "甲"));
    EXPECT_NE(hero().scene, town) << "the last fight is still shown";
    // After the third wave there is nothing left to fight, so the strike is refused like that of a
    // fallen hero.
    strike(second, "乙");
    last<NetPacket_Null>(second, PacketId::StopLoadingLayer);
    follow("clock 121");
    EXPECT_EQ(hero().scene, town);
    EXPECT_EQ(last<NetPacket_Int>(second, PacketId::BossState).value, 3);
    // Taken after the event has closed; an hour later the sum must be the same.
    const int32_t paid = hero().money(Money_Paper);
    follow("clock 3600");
    EXPECT_EQ(hero().money(Money_Paper), paid) << "once";
}

TEST_F(Events, SoulsAreRobbedInRounds) {
    follow("robbers 0");
    follow("clock 12:30");
    EXPECT_EQ(last<NetPacket_Int>(player, PacketId::RobbingState).value, 0);
    player.Ask(PacketId::RobbingTargets, NetPacket_Null());
    // Kept for its progress, from which the result of the first fight is worked out below.
    const auto before = last<NetPacket_RobSoulFlushInfo>(player, PacketId::RobSoulFlushInfo);
    EXPECT_LT(before.time, 1000);
    // The first round begins, and its list of targets arrives without another request.
    follow("clock 121");
    const auto list = last<NetPacket_RobSoulFlushList>(player, PacketId::RobbingTargets);
    ASSERT_EQ(list.targets.size(), 3u);
    Player onlooker(servers);
    onlooker.Enter("乙");
    {
        const std::lock_guard lock(servers.world().mutex);
        hero("乙").setLevel(60);
    }
    // The second player looks at the targets but does not fight. He serves as the counterpart who
    // must earn nothing.
    onlooker.Ask(PacketId::RobbingTargets, NetPacket_Null());
    onlooker.Settle();
    const int32_t money[] = {hero("甲").money(Money_Paper), hero("乙").money(Money_Paper)};
    EXPECT_EQ(list.round, 1);

    // With three targets the valid places are 0 to 2, so 7 and -1 must be passed over and the
    // award must come from target 0.
    player.Ask(PacketId::RobSouls, NetPacket_Int(7));
    player.Ask(PacketId::RobSouls, NetPacket_Int(-1));
    player.Ask(PacketId::RobSouls, NetPacket_Int(0));
    const auto fight = last<NetPacket_RobSoulAward>(player, PacketId::RobSouls);
    EXPECT_EQ(fight.opponent, list.targets[0].name);
    // A win adds 5 to the progress and a defeat takes 5 away; a streak other than 0 tells that the
    // fight was won. From 20, for instance, it goes to 25 or 15.
    EXPECT_EQ(fight.value, before.progress + (fight.streak ? 5 : -5));
    player.Ask(PacketId::BuyRobbery, NetPacket_Null());
    EXPECT_EQ(last<NetPacket_IntInt>(player, PacketId::BuyRobbery).first, 1);
    player.Ask(PacketId::BuyRobbery, NetPacket_Null()); // refused: one fight is left
    // Replaces the target in the second place, so its name must differ from the one in the list of
    // this round.
    player.Ask(PacketId::RefreshTarget, NetPacket_Int(1));
    EXPECT_NE(last<NetPacket_RobSoulFlushChallenge>(player, PacketId::FlushChallenge).target.name,
              list.targets[1].name);
    // The bought fight and the new target cost 40 together and the refused purchase nothing, which
    // leaves 9960.
    EXPECT_EQ(hero().money(Money_Ingots), 10000 - 30 - 10);
    // Twelve requests, of which ten are paid at 5 ingots: 9960 - 50 = 9910. The last answer
    // carries 0 because it was refused.
    for (int i = 0; i < 12; ++i) player.Ask(PacketId::InspireRobber, NetPacket_Int(1));
    EXPECT_EQ(last<NetPacket_Int>(player, PacketId::InspireRobber).value, 0) << "the limit is ten";
    EXPECT_EQ(hero().money(Money_Ingots), 10000 - 30 - 10 - 50);

    follow("clock 120");
    EXPECT_EQ(last<NetPacket_RobSoulFlushList>(player, PacketId::RobbingTargets).round, 2);
    follow("clock 1800");
    EXPECT_EQ(last<NetPacket_Int>(player, PacketId::RobbingState).value, 2);
    // Paper money is paid at the end to those who fought.
    EXPECT_GT(hero("甲").money(Money_Paper), money[0]);
    EXPECT_EQ(hero("乙").money(Money_Paper), money[1]) << "has not fought";
    // The event is over, so even a valid place is refused.
    player.Ask(PacketId::RobSouls, NetPacket_Int(0));
    EXPECT_EQ(player.Result(), -1);
}

TEST_F(Events, ATournamentEndsWithAChampion) {
    {
        // The server's own threads use the world too, so the feature is added under its mutex,
        // before the tournament opens.
        const std::lock_guard lock(servers.world().mutex);
        servers.world().addFeature("favourite", std::make_unique<Favourite>(servers.world()));
    }
    follow("clock 14:00 6");
    // The server announces the opening by itself; the request of the same name follows below.
    last<NetPacket_Null>(player, PacketId::EnterMatch);
    player.Ask(PacketId::EnterMatch, NetPacket_Null());
    const auto document = last<NetPacket_EnableSubject>(player, PacketId::EnableSubject).document;
    EXPECT_TRUE(strstr(document, "E=\"True\"")) << document;
    follow("clock 3600");
    follow("clock 1800");
    player.Ask(PacketId::MatchTeams, NetPacket_Null());
    const auto teams = last<NetPacket_Match1V1Team>(player, PacketId::MatchTeams);
    EXPECT_EQ(teams.step, 3u);
    EXPECT_LT(teams.stepFlag, 0);
    for (const auto& unit : teams.units) EXPECT_FALSE(unit.name.IsEmpty());

    // The sixteen players have the places 0 to 15. The first number past the end is refused, and
    // place 15 is confirmed as 16, counted from 1.
    player.Ask(PacketId::BackInMatch, NetPacket_Int(16));
    EXPECT_EQ(player.Result(), -1);
    player.Ask(PacketId::BackInMatch, NetPacket_Int(15));
    EXPECT_EQ(last<NetPacket_IntString>(player, PacketId::BackInMatch).value, 16);
    // Before the round is fought, match 0 exists but has no fights. After the next clock order the
    // same request returns at least two.
    player.Ask(PacketId::MatchRecord, NetPacket_Int(0));
    EXPECT_TRUE(last<NetPacket_Match1V1Record>(player, PacketId::MatchRecord).fights.empty());
    follow("clock 601");
    player.Ask(PacketId::MatchRecord, NetPacket_Int(0));
    EXPECT_GE(last<NetPacket_Match1V1Record>(player, PacketId::MatchRecord).fights.size(), 2u);
    // This match belongs to a later stage whose players are still open; -1 as its number says so.
    player.Ask(PacketId::MatchRecord, NetPacket_Int(0x100));
    EXPECT_EQ(last<NetPacket_Match1V1Record>(player, PacketId::MatchRecord).match, -1)
        << "not known yet";

    follow("clock 4200");
    player.Ask(PacketId::MatchTeams, NetPacket_Null());
    const auto end = last<NetPacket_Match1V1Team>(player, PacketId::MatchTeams);
    EXPECT_EQ(end.step, 7u);
    constexpr int kWinners[] = {8, 4, 2, 1};
    // Each stage keeps its winners as bits, one per place, and halves the field: 8 of 16, then 4,
    // 2 and 1.
    for (size_t i = 0; i < 4; ++i) EXPECT_EQ(std::popcount(end.stageResults[i]), kWinners[i]);
    Player listener(servers);
    listener.Enter("乙");
    NetPacket_Msg line;
    line.text = "承让";
    player.Ask(PacketId::Talk, line);
    // Settling the speaker first lets his line pass through the server before the listener's
    // packets are collected.
    player.Settle();
    EXPECT_EQ(last<NetPacket_Msg>(listener, PacketId::Talk).chatType, 0x100u)
        << "the champion's chat flag";
    // Step 0 shows that the tournament has returned to its resting state.
    follow("clock 3600");
    EXPECT_EQ(last<NetPacket_IntInt>(player, PacketId::Match1V1_StepChanged).first, 0);
}

TEST_F(Events, GuildsFightWithTheirMembersAtTheStart) {
    // The meaning of the two numbers depends on the packet: a team's place for its members, a pair
    // for a record.
    const auto ask = [&](PacketId id, uint32_t first, uint32_t second = 0) {
        player.Ask(id, NetPacket_GuildWar_QueryTeam(first, second));
    };
    player.Ask(PacketId::EnterGuildWar, NetPacket_Null());
    EXPECT_EQ(player.Result(), -1) << "not yet";
    follow("clock 14:00 7");
    last<NetPacket_Null>(player, PacketId::EnterGuildWar);
    // The war is open now, but a player without a guild still cannot register.
    player.Ask(PacketId::EnterGuildWar, NetPacket_Null());
    EXPECT_EQ(player.Result(), -1) << "no guild";
    follow("guild join 叶落谁家");
    Player friendly(servers); // in the same guild, which one member registers
    friendly.Enter("乙");
    follow("level 60");
    follow("guild join 叶落谁家");
    player.Ask(PacketId::EnterGuildWar, NetPacket_Null());
    for (Player* each : {&player, &friendly}) {
        // Only the first player has asked. His guild mate learns of the registration from the
        // server, which needs a moment of its time for that.
        if (each == &friendly) follow("clock 1");
        const auto document =
            last<NetPacket_EnableSubject>(*each, PacketId::EnableSubject).document;
        EXPECT_TRUE(strstr(document, "E=\"True\"")) << document;
    }
    // The registration ends here. Whoever joins the guild from now on has no share in the prize,
    // as the third player shows.
    follow("clock 3600");
    Player late(servers);
    late.Enter("丙");
    follow("level 60");
    follow("guild join 叶落谁家");
    follow("clock 1800");

    ask(PacketId::GuildWarTeams, 0);
    const auto teams = last<NetPacket_GuildWar_TeamList>(player, PacketId::GuildWarTeams);
    EXPECT_EQ(teams.step, 3u);
    EXPECT_EQ(teams.stepFlag, -3);
    std::set<std::string> servers16;
    // 16 stands for not found, since the places end at 15. The assertion after the loop relies on
    // it.
    uint32_t own = 16;
    for (uint32_t i = 0; i < 16; ++i) {
        EXPECT_FALSE(teams.units[i].guild.IsEmpty());
        servers16.insert(teams.units[i].server.c_str());
        // The order to join gives another name than the team list, which shows the guild under
        // this one.
        if (teams.units[i].guild == "夜航会") own = i;
    }
    EXPECT_GT(servers16.size(), 1u) << "guilds of other servers take part";
    ASSERT_LT(own, 16u);

    // The first number past the end and the largest one, which becomes -1 where the packet takes a
    // signed number.
    for (const uint32_t nobody : {16u, UINT32_MAX}) {
        ask(PacketId::GuildWarMembers, nobody);
        EXPECT_TRUE(
            last<NetPacket_GuildWar_TeamDetail>(player, PacketId::GuildWarMembers).members.empty());
        // The impossible place is tried in both positions of the pair.
        ask(PacketId::GuildWarRecord, 0, nobody);
        ask(PacketId::GuildWarRecord, nobody, 0);
        EXPECT_EQ(last<NetPacket_GuildWar_KnockoutRecord>(player, PacketId::GuildWarRecord).match,
                  -1);
        player.Ask(PacketId::BackInGuildWar, NetPacket_Int(int32_t(nobody)));
        EXPECT_EQ(player.Result(), -1);
    }
    player.Ask(PacketId::BackInGuildWar, NetPacket_Int(int32_t(own)));
    // Neighbours fight each other, 0 with 1 and 2 with 3, so flipping the lowest bit gives the
    // opponent: 6 becomes 7 and 7 becomes 6. Had this second choice counted, the answer below
    // would be that place plus 1.
    player.Ask(PacketId::BackInGuildWar, NetPacket_Int(int32_t(own ^ 1))); // refused: once a round
    EXPECT_EQ(last<NetPacket_IntString>(player, PacketId::BackInGuildWar).value, int32_t(own + 1));
    ask(PacketId::GuildWarMembers, own);
    const auto detail = last<NetPacket_GuildWar_TeamDetail>(player, PacketId::GuildWarMembers);
    EXPECT_EQ(detail.supported, 1);
    EXPECT_EQ(detail.members.size(), detail.memberCount);

    const int32_t before[] = {hero("甲").money(Money_Ingots), hero("乙").money(Money_Ingots),
                              hero("丙").money(Money_Ingots)};
    follow("clock 4800");
    EXPECT_GT(hero("甲").money(Money_Ingots), before[0]);
    const int32_t paid = hero("甲").money(Money_Ingots);
    // Both members get the same sum, although just one of them registered the guild.
    EXPECT_EQ(paid - before[0], hero("乙").money(Money_Ingots) - before[1]);
    EXPECT_EQ(hero("丙").money(Money_Ingots), before[2]) << "came too late";
    follow("clock 3600");
    EXPECT_EQ(hero("甲").money(Money_Ingots), paid) << "once";
    EXPECT_EQ(last<NetPacket_IntInt>(player, PacketId::GuildWar_StepChanged).first, 0);
}

TEST_F(Events, TheOpponentOfADismissedGuildCannotBeBacked) {
    follow("guild join 叶落谁家");
    follow("clock 14:00 7");
    player.Ask(PacketId::EnterGuildWar, NetPacket_Null());
    player.Settle();
    for (const char* time : {"clock 3600", "clock 1800"}) follow(time);
    player.Ask(PacketId::GuildWarTeams, NetPacket_GuildWar_QueryTeam());
    const auto teams = last<NetPacket_GuildWar_TeamList>(player, PacketId::GuildWarTeams);
    // The list is a copy from before the dismissal, so the place found in it remains usable
    // afterwards.
    const auto own =
        std::ranges::find(teams.units, XString("夜航会"), &GuildWarUnitNetDefine::guild);
    ASSERT_NE(own, teams.units.end());
    {
        const std::lock_guard lock(servers.world().mutex);
        // The rank is set directly in the world, so that the player asks for the dismissal as the
        // guild's master.
        servers.world().get<Guilds>().of(hero())->find(hero())->position = GuildPosition_Master;
    }
    player.Ask(PacketId::DismissGuild, NetPacket_Null());
    player.Settle();
    const auto place = int32_t(own - teams.units.begin());
    // Neither the vanished guild nor its opponent may be chosen: with one side gone, the other
    // goes on without a fight.
    for (const int32_t unit : {place, place ^ 1}) {
        player.Ask(PacketId::BackInGuildWar, NetPacket_Int(unit));
        EXPECT_EQ(player.Result(), -1) << "the winner is already certain";
    }
}

/** The server stops in the middle of a round. */
TEST(EventsOfAWorld, ContinueAfterARestart) {
    // Tables and folder are declared outside the inner block, so they outlive the first server and
    // are still there for the second.
    const DataFiles tables{"package/assets"};
    const TemporaryFolder folder;
    const std::string file = folder / "world.xml";
    const NetPacket_GuildWar_QueryTeam all;
    // Joins the guilds' names in the order of their places, so one comparison covers both who
    // takes part and who meets whom.
    const auto namesOf = [](const NetPacket_GuildWar_TeamList& teams) {
        std::string names;
        for (const auto& unit : teams.units) names += unit.guild.c_str();
        return names;
    };
    std::string names;
    {
        // This server ends with the block. What the second one knows must come from the world
        // file.
        Peers servers{{.worldFile = file}};
        Player player(servers);
        player.Enter("甲");
        {
            const std::lock_guard lock(servers.world().mutex);
            // These orders go straight to the world, so the test takes the lock itself.
            for (const char* order : {"level 60", "guild join 叶落谁家", "clock 14:00 7"})
                EXPECT_TRUE(servers.world().follow(order)) << order;
        }
        player.Ask(PacketId::EnterGuildWar, NetPacket_Null());
        player.Expect<NetPacket_EnableSubject>(PacketId::EnableSubject);
        {
            const std::lock_guard lock(servers.world().mutex);
            for (const char* order : {"clock 3600", "clock 1800"})
                EXPECT_TRUE(servers.world().follow(order)) << order;
        }
        // Place 3 is confirmed as 4. The choice has to be saved with the world, since the second
        // server must refuse another one.
        player.Ask(PacketId::BackInGuildWar, NetPacket_Int(3));
        EXPECT_EQ(player.Expect<NetPacket_IntString>(PacketId::BackInGuildWar).value, 4);
        player.Ask(PacketId::GuildWarTeams, all);
        names = namesOf(player.Expect<NetPacket_GuildWar_TeamList>(PacketId::GuildWarTeams));
    }
    Peers servers{{.worldFile = file}};
    Player player(servers);
    // Logs in to the existing account. LoadHero as the answer shows that account and hero have
    // survived the restart.
    player.Account(PacketId::Login, "甲", "secret");
    player.Expect<NetPacket_LoadHero>(PacketId::LoadHero);
    player.Ask(PacketId::MoreTips, NetPacket_Null());
    player.Ask(PacketId::GuildWarTeams, all);
    EXPECT_EQ(namesOf(player.Expect<NetPacket_GuildWar_TeamList>(PacketId::GuildWarTeams)), names);
    player.Ask(PacketId::BackInGuildWar, NetPacket_Int(3));
    EXPECT_EQ(player.Result(), -1) << "has backed one before";
    const auto& hero = *servers.world().findHero("甲");
    const int32_t before = hero.money(Money_Ingots);
    const std::lock_guard lock(servers.world().mutex);
    // Finishes the war that the first server began; the registration from before the restart must
    // still earn the prize.
    EXPECT_TRUE(servers.world().follow("clock 4800"));
    EXPECT_GT(hero.money(Money_Ingots), before) << "the guild's prize";
}

} // namespace
