/*
 * Drives guilds through three connected players and checks both the packets that come back and the
 * guild's record in the world. The fixture founds "灯会" with a master and one member, and leaves
 * the third player outside. Requests go through ask, which returns what the player received, while
 * follow moves the clock or brings residents into play. The tests cover rights, limits, daily
 * gifts and the ceremony.
 */
#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/society_records.h"
#include "Classes/rules/chat_kinds.h"
#include "server/features/guild.h"
#include "server/features/walking.h"
#include "tests/server/on_server.h"

using namespace Hollowmere;
using namespace peers;

namespace {

/** Three players: one founds a guild, one joins it, and one stays outside. */
struct GuildOnServer : OnServer {
    // The sequence is needed: the guild must exist before "乙" can apply, and the application must
    // be there before the master can accept it.
    GuildOnServer() {
        master.Enter("甲");
        member.Enter("乙");
        stranger.Enter("丙");
        for (const char* order : {"level 17", "money 1 1000"}) follow(order);
        ask(master, PacketId::FoundGuild, NetPacket_String("灯会"));
        ask(member, PacketId::ApplyToGuild, NetPacket_String("灯会"));
        ask(master, PacketId::AcceptGuildApplicant, NetPacket_String("乙"));
    }

    /** Returns the received packets. */
    std::vector<PacketId> ask(Player& player, PacketId id, const NetPacket& record) {
        // Reads away what earlier steps have sent, so that the returned list holds only packets
        // that arrive after this request. It can still contain notices besides the direct answer.
        player.Settle();
        player.Ask(id, record);
        std::vector<PacketId> answers;
        for (const Player::Packet& packet : player.Settle()) answers.push_back(packet.id);
        return answers;
    }
    Guilds& guilds() { return servers.world().get<Guilds>(); }
    Guild& guild() { return *guilds().find("灯会"); }
    // The guild must exist and the named hero must belong to it, as both results are dereferenced.
    // After a dismissal, ask guilds().find instead.
    int position(const char* name) { return guild().find(hero(name))->position; }

    Player master{servers}, member{servers}, stranger{servers};
};

TEST_F(GuildOnServer, OnlyLeadersCanManageMembers) {
    ASSERT_EQ(guild().members.size(), 2u);
    // This application stays open during the whole test. It gives the refused requests something
    // to decide on, and it must still be there at the end.
    ask(stranger, PacketId::ApplyToGuild, NetPacket_String("灯会"));
    const std::pair<PacketId, const char*> requests[] = {
        {PacketId::GuildApplicants, ""},      {PacketId::ExpelGuildMember, "甲"},
        {PacketId::DismissGuild, ""},         {PacketId::AcceptGuildApplicant, "丙"},
        {PacketId::DenyGuildApplicant, "丙"}, {PacketId::HandOverGuild, "乙"},
        {PacketId::GuildAnnouncement, "我的"}};
    for (Player* player : {&member, &stranger})
        for (const auto& [id, about] : requests)
            EXPECT_THAT(ask(*player, id, NetPacket_String(about)),
                        testing::Contains(PacketId::Error))
                << NameOf(id);
    // Only the effect is checked here: whatever position number the member asks for, even -1, it
    // must not promote itself.
    for (const int wish : {1, 2, 3, 0, -1})
        ask(member, PacketId::ChangeGuildPosition, NetPacket_IntString(wish, "乙"));
    ask(member, PacketId::RefuseGuildApplicants, NetPacket_Int(1));
    EXPECT_EQ(position("甲"), GuildPosition_Master);
    EXPECT_EQ(position("乙"), GuildPosition_Member);
    EXPECT_EQ(guild().applicants.size(), 1u);
    EXPECT_TRUE(guild().announcement.empty());
    EXPECT_FALSE(guild().refuses);
    // The two characters "代练" are replaced by three signs, so a filtered text can be longer than
    // the one that was sent.
    ask(master, PacketId::GuildAnnouncement, NetPacket_String("本会代练"));
    EXPECT_EQ(guild().announcement, "本会※※※");
}

TEST_F(GuildOnServer, NewMembersLearnWhetherOthersMayApply) {
    ask(stranger, PacketId::ApplyToGuild, NetPacket_String("灯会"));
    ask(master, PacketId::RefuseGuildApplicants, NetPacket_Int(1));
    // Drops everything up to now, so that heard begins with the acceptance. The stranger applied
    // before the guild was closed, which is why the master can still accept.
    stranger.Settle();
    master.Ask(PacketId::AcceptGuildApplicant, NetPacket_String("丙"));
    master.Settle();
    const auto heard = stranger.Settle();
    // The closed state has to come within the text of another packet, as Flag="1", because a
    // separate notice is ruled out below.
    EXPECT_THAT(heard, testing::Contains(testing::Field(&Player::Packet::bytes,
                                                        testing::HasSubstr("Flag=\"1\""))));
    EXPECT_THAT(heard, testing::Not(testing::Contains(
                           testing::Field(&Player::Packet::id, PacketId::RefuseGuildApplicants))))
        << "its notice would replace the welcome";
}

TEST_F(GuildOnServer, AMasterCanAbdicateAndLeave) {
    ask(master, PacketId::LeaveGuild, NetPacket_Null());
    EXPECT_EQ(guild().members.size(), 2u) << "masters can't leave";
    // The master first promotes the member to officer and then hands over the guild. Only after
    // that can the former master leave.
    ask(master, PacketId::ChangeGuildPosition, NetPacket_IntString(GuildPosition_Officer, "乙"));
    EXPECT_EQ(position("乙"), GuildPosition_Officer);
    ask(master, PacketId::HandOverGuild, NetPacket_String("乙"));
    EXPECT_EQ(position("乙"), GuildPosition_Master);
    ask(master, PacketId::LeaveGuild, NetPacket_Null());
    EXPECT_EQ(hero("甲").guildName, "");
    NetPacket_Msg line;
    line.chatType = Chat_Guild;
    line.text = "有人吗";
    // Sender and stranger now both have an empty guild name. If the names were merely compared,
    // the two would count as members of one guild.
    ask(master, PacketId::Talk, line);
    for (Player* other : {&member, &stranger})
        for (const Player::Packet& packet : other->Settle())
            EXPECT_NE(packet.id, PacketId::Talk) << "players without a guild share no chat";
    // "乙" is the master by now, so the request that is refused to ordinary members succeeds.
    ask(member, PacketId::DismissGuild, NetPacket_Null());
    EXPECT_EQ(hero("乙").guildName, "");
    EXPECT_FALSE(guilds().find("灯会"));
}

TEST_F(GuildOnServer, NamesAndApplicationsAreLimited) {
    // The first name is taken, the second contains a semicolon and the third contains the word
    // that announcements mask. The error must be the only packet that comes back.
    for (const char* name : {"灯会", "a;b", "代练社"})
        EXPECT_THAT(ask(stranger, PacketId::FoundGuild, NetPacket_String(name)),
                    testing::ElementsAre(PacketId::Error))
            << name;
    int sent = 0;
    for (const Guild& each : guilds().all()) {
        const auto answers =
            ask(stranger, PacketId::ApplyToGuild, NetPacket_String(each.name.c_str()));
        // A successful application is answered with a packet of the same id, so this counts the
        // applications that were let through.
        sent += std::ranges::count(answers, PacketId::ApplyToGuild);
    }
    EXPECT_EQ(sent, int(kMostGuildApplications));
    follow("clock 60");
    EXPECT_NE(hero("丙").guildName, "") << "guilds without a player as leader accept everybody";
}

TEST_F(GuildOnServer, GiftsCountOnceADay) {
    const int32_t ingots = hero("甲").money(Money_Ingots);
    // Only the first gift counts. The second repeats it, row 2 is another gift on the same day,
    // and -1 and 99 are not rows of the table.
    for (const int row : {1, 1, 2, -1, 99}) ask(master, PacketId::GiveToGuild, NetPacket_Int(row));
    EXPECT_EQ(hero("甲").money(Money_Ingots), ingots - theAtt.GuildContributions[1].Price);
    EXPECT_EQ(guilds().contribution(hero("甲")), theAtt.GuildContributions[1].Contribution);
    EXPECT_THAT(ask(master, PacketId::GuildLottery, NetPacket_Null()),
                testing::ElementsAre(PacketId::Error))
        << "too little";
    follow("clock 00:01");
    ask(master, PacketId::GiveToGuild, NetPacket_Int(1));
    EXPECT_EQ(hero("甲").money(Money_Ingots), ingots - 2 * theAtt.GuildContributions[1].Price);

    const int32_t full = theAtt.GuildLevels.back().Exp;
    guild().level = int32_t(theAtt.GuildLevels.size()) - 1;
    guild().experience = full;
    // The member gives this time, because the master has already given on this day.
    ask(member, PacketId::GiveToGuild, NetPacket_Int(1));
    EXPECT_EQ(guild().experience, full) << "there is no next level";
}

TEST_F(GuildOnServer, MembersHearWhichResidentIsThere) {
    follow("strollers 0");
    follow("guild join 叶落谁家"); // the stranger, who has no guild
    stranger.Settle();
    {
        // Walking and the tick are called directly, so the test takes the world's mutex itself.
        // The block ends before Expect, which waits for a packet and must not hold the mutex
        // meanwhile.
        const std::lock_guard lock(servers.world().mutex);
        servers.world().get<Walking>().appear(hero("叶落谁家"), hero("丙").scene, 300, 270);
        servers.world().tick();
    }
    const auto news = stranger.Expect<NetPacket_IntString>(PacketId::GuildMemberOnlineChanged);
    EXPECT_EQ(std::pair(news.value, std::string(news.text.c_str())),
              std::pair(1, std::string("叶落谁家")));
}

TEST_F(GuildOnServer, ResidentsApplyToAPlayersGuild) {
    follow("clock 1");
    follow("clock 3600");
    ASSERT_EQ(guild().applicants.size(), 1u);
    // Closing the guild keeps out new applicants but doesn't remove the one who is already
    // waiting, so the count stays at 1.
    ask(master, PacketId::RefuseGuildApplicants, NetPacket_Int(1));
    follow("clock 3600");
    EXPECT_EQ(guild().applicants.size(), 1u);
}

TEST_F(GuildOnServer, ResidentsWaitForACeremonyFromTheFirstDayOn) {
    // A reference, so each count sees the present circle; 0 marks a free place. At first two of
    // six are free. Once these are filled the ceremony is held, and all six are free again.
    const auto& circle = guilds().find("夜航会")->ceremony;
    EXPECT_EQ(std::ranges::count(circle, 0u), 2);
    follow("guild join 叶落谁家");
    follow("ghosts 2");
    EXPECT_EQ(std::ranges::count(circle, 0u), 6);
    follow("clock 5");
    EXPECT_LT(std::ranges::count(circle, 0u), 6) << "others are free for the next ceremony";
}

TEST_F(GuildOnServer, SixMembersHoldACeremonyOnceADay) {
    ask(member, PacketId::JoinCeremony, NetPacket_String("甲"));
    EXPECT_EQ(guild().ceremony[0], hero("乙").unitId) << "the sender joins, whatever name it gives";
    const int32_t before = hero("甲").money(Money_Ingots);
    // "乙" already stands in the circle, so four of these five calls fill it up to five places. The
    // fifth call is refused without a charge, as the master has not joined.
    for (int i = 0; i < 5; ++i) ask(master, PacketId::CallCeremonyMonster, NetPacket_String("甲"));
    EXPECT_EQ(hero("甲").money(Money_Ingots), before - 4 * kGuildMonsterPrice)
        << "the last place is reserved for the caller";
    // "乙" has a place, so this call may fill the sixth one. That completes the ceremony and
    // empties the circle.
    ask(member, PacketId::CallCeremonyMonster, NetPacket_String("乙"));
    EXPECT_EQ(guild().ceremony[0], 0u);
    const int32_t reward = guilds().contribution(hero("乙"));
    EXPECT_GT(reward, 0);
    EXPECT_THAT(ask(member, PacketId::JoinCeremony, NetPacket_String("乙")),
                testing::ElementsAre(PacketId::Error));
    // The master has paid for four monsters but didn't take part, and so gets no contribution.
    EXPECT_EQ(guilds().contribution(hero("甲")), 0);

    // A late request for the last place must not cost anything in the next ceremony.
    const int32_t ingots = hero("甲").money(Money_Ingots);
    ask(master, PacketId::CallCeremonyMonster, NetPacket_String("甲"));
    EXPECT_EQ(hero("甲").money(Money_Ingots), ingots);
    follow("clock 5");
    ask(master, PacketId::CallCeremonyMonster, NetPacket_String("甲"));
    EXPECT_EQ(hero("甲").money(Money_Ingots), ingots - kGuildMonsterPrice);
    const int32_t others = hero("乙").money(Money_Ingots);
    EXPECT_THAT(ask(member, PacketId::CallCeremonyMonster, NetPacket_String("乙")),
                testing::ElementsAre(PacketId::Error))
        << "has celebrated today";
    EXPECT_EQ(hero("乙").money(Money_Ingots), others);
}

} // namespace
