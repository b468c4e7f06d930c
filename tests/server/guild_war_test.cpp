/*
 * Plays a guild war from registration to payment, with several players in one resident guild, and
 * then the case of a guild that is dismissed while the war is running. The "clock" orders carry
 * the war from step to step, so each request depends on the orders before it. Refusals are
 * recognised by the result -1.
 */
#include "Classes/netpkt/event_records.h"
#include "server/features/guild.h"
#include "tests/server/at_event.h"

using namespace Hollowmere;
using namespace peers;

namespace {

using GuildWarOnServer = AtEvent;

TEST_F(GuildWarOnServer, GuildsFightWithTheirMembersAtTheStart) {
    const auto ask = [&](PacketId id, uint32_t first, uint32_t second = 0) {
        player.Ask(id, NetPacket_GuildWar_QueryTeam(first, second));
    };
    // Two different reasons lead to the same -1: at first the war is not open, and after 14:00 the
    // hero still has no guild.
    player.Ask(PacketId::EnterGuildWar, NetPacket_Null());
    EXPECT_EQ(player.Result(), -1) << "not yet";
    follow("clock 14:00 7");
    last<NetPacket_Null>(player, PacketId::EnterGuildWar);
    player.Ask(PacketId::EnterGuildWar, NetPacket_Null());
    EXPECT_EQ(player.Result(), -1) << "no guild";
    follow("guild join 叶落谁家");
    Player friendly(servers); // in the same guild, which one member registers
    friendly.Enter("乙");
    follow("level 60");
    follow("guild join 叶落谁家");
    player.Ask(PacketId::EnterGuildWar, NetPacket_Null());
    // Only player has sent the request. The other member must find the subject enabled as well,
    // though only after the clock has moved on.
    for (Player* each : {&player, &friendly}) {
        if (each == &friendly) follow("clock 1");
        const auto document =
            last<NetPacket_EnableSubject>(*each, PacketId::EnableSubject).document;
        EXPECT_TRUE(strstr(document, "E=\"True\"")) << document;
    }
    // The third player joins the guild after this step, and therefore doesn't belong to those who
    // are paid at the end.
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
    // Places run from 0 to 15, so 16 stands for "not found" until the loop meets the guild.
    uint32_t own = 16;
    for (uint32_t i = 0; i < 16; ++i) {
        EXPECT_FALSE(teams.units[i].guild.IsEmpty());
        servers16.insert(teams.units[i].server.c_str());
        if (teams.units[i].guild == "夜航会") own = i;
    }
    EXPECT_GT(servers16.size(), 1u) << "guilds of other servers take part";
    ASSERT_LT(own, 16u);

    // 16 is the first number past the last place. UINT32_MAX turns into -1 when it is sent as a
    // signed number, so both ends of the range are tried.
    for (const uint32_t nobody : {16u, UINT32_MAX}) {
        ask(PacketId::GuildWarMembers, nobody);
        EXPECT_TRUE(
            last<NetPacket_GuildWar_TeamDetail>(player, PacketId::GuildWarMembers).members.empty());
        ask(PacketId::GuildWarRecord, 0, nobody);
        ask(PacketId::GuildWarRecord, nobody, 0);
        EXPECT_EQ(last<NetPacket_GuildWar_KnockoutRecord>(player, PacketId::GuildWarRecord).match,
                  -1);
        player.Ask(PacketId::BackInGuildWar, NetPacket_Int(int32_t(nobody)));
        EXPECT_EQ(player.Result(), -1);
    }
    player.Ask(PacketId::BackInGuildWar, NetPacket_Int(int32_t(own)));
    // Flipping the lowest bit gives the other guild of the same pair: 6 becomes 7, and 7 becomes
    // 6. The answer counts places from 1, so it must still name own + 1.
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
    // Both members who were there at the start gain the same sum, although only one of them has
    // backed the team.
    EXPECT_EQ(paid - before[0], hero("乙").money(Money_Ingots) - before[1]);
    EXPECT_EQ(hero("丙").money(Money_Ingots), before[2]) << "came too late";
    // The war is over by now, and more time must not lead to a second payment.
    follow("clock 3600");
    EXPECT_EQ(hero("甲").money(Money_Ingots), paid) << "once";
    EXPECT_EQ(last<NetPacket_IntInt>(player, PacketId::GuildWar_StepChanged).first, 0);
}

TEST_F(GuildWarOnServer, TheOpponentOfADismissedGuildCannotBeBacked) {
    follow("guild join 叶落谁家");
    follow("clock 14:00 7");
    player.Ask(PacketId::EnterGuildWar, NetPacket_Null());
    player.Settle();
    for (const char* time : {"clock 3600", "clock 1800"}) follow(time);
    player.Ask(PacketId::GuildWarTeams, NetPacket_GuildWar_QueryTeam());
    const auto teams = last<NetPacket_GuildWar_TeamList>(player, PacketId::GuildWarTeams);
    const auto own =
        std::ranges::find(teams.units, XString("夜航会"), &GuildWarUnitNetDefine::guild);
    ASSERT_NE(own, teams.units.end());
    {
        const std::lock_guard lock(servers.world().mutex);
        // The hero has joined as an ordinary member, and only a master can dismiss the guild. The
        // position is therefore set directly, under the world's mutex.
        servers.world().get<Guilds>().of(hero())->find(hero())->position = GuildPosition_Master;
    }
    player.Ask(PacketId::DismissGuild, NetPacket_Null());
    player.Settle();
    // teams is the test's own copy of the list, so the place can still be worked out after the
    // dismissal.
    const auto place = int32_t(own - teams.units.begin());
    for (const int32_t unit : {place, place ^ 1}) {
        player.Ask(PacketId::BackInGuildWar, NetPacket_Int(unit));
        EXPECT_EQ(player.Result(), -1) << "the winner is already certain";
    }
}

} // namespace
