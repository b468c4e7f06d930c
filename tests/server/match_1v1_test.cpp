/*
 * Plays a whole tournament on the server by moving its clock from step to step. The first test
 * follows it to the champion and reads the teams, the fight records and the stage results on the
 * way. The second collects the packets of the qualifying rounds and takes the opponents' names
 * from the documents. The waits between the clock orders matter, as they separate the answers to
 * one step from those of the next.
 */
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/session_records.h"
#include "tests/server/at_event.h"
#include "tests/server/giants.h"

#include <regex>
#include <set>

using namespace Hollowmere;
using namespace peers;

namespace {

using Match1v1OnServer = AtEvent;

TEST_F(Match1v1OnServer, ATournamentEndsWithAChampion) {
    {
        const std::lock_guard lock(servers.world().mutex);
        servers.world().addFeature("favourite", std::make_unique<Favourite>(servers.world()));
    }
    follow("clock 14:00 6");
    const auto told = player.Settle();
    // The search below starts at this packet, so an EnableSubject that came only before EnterMatch
    // does not count.
    const auto start = std::ranges::find(told, PacketId::EnterMatch, &Player::Packet::id);
    EXPECT_NE(std::find_if(start, told.end(),
                           [](const auto& each) { return each.id == PacketId::EnableSubject; }),
              told.end())
        << "the client has cleared its data at the start";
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

    // The edge of the valid range: 16 is refused, while 15 is answered with the value 16.
    player.Ask(PacketId::BackInMatch, NetPacket_Int(16));
    EXPECT_EQ(player.Result(), -1);
    player.Ask(PacketId::BackInMatch, NetPacket_Int(15));
    EXPECT_EQ(last<NetPacket_IntString>(player, PacketId::BackInMatch).value, 16);
    player.Ask(PacketId::MatchRecord, NetPacket_Int(0));
    // The match exists but has no fights yet. About ten minutes later the same request must return
    // at least two.
    EXPECT_TRUE(last<NetPacket_Match1V1Record>(player, PacketId::MatchRecord).fights.empty());
    follow("clock 601");
    player.Ask(PacketId::MatchRecord, NetPacket_Int(0));
    EXPECT_GE(last<NetPacket_Match1V1Record>(player, PacketId::MatchRecord).fights.size(), 2u);
    player.Ask(PacketId::MatchRecord, NetPacket_Int(0x100));
    EXPECT_EQ(last<NetPacket_Match1V1Record>(player, PacketId::MatchRecord).match, -1)
        << "not known yet";

    follow("clock 4200");
    player.Ask(PacketId::MatchTeams, NetPacket_Null());
    const auto end = last<NetPacket_Match1V1Team>(player, PacketId::MatchTeams);
    EXPECT_EQ(end.step, 7u);
    // Each stage result is a set of bits with one bit for each winner, so 16 participants leave 8,
    // 4, 2 and finally 1.
    constexpr int kWinners[] = {8, 4, 2, 1};
    for (size_t i = 0; i < 4; ++i) EXPECT_EQ(std::popcount(end.stageResults[i]), kWinners[i]);
    // A second player is needed to see the chat flag as others receive it.
    Player listener(servers);
    listener.Enter("乙");
    NetPacket_Msg line;
    line.text = "承让";
    player.Ask(PacketId::Talk, line);
    player.Settle();
    EXPECT_EQ(last<NetPacket_Msg>(listener, PacketId::Talk).chatType, 0x100u)
        << "the champion's chat flag";
    follow("clock 3600");
    EXPECT_EQ(last<NetPacket_IntInt>(player, PacketId::Match1V1_StepChanged).first, 0);
}

TEST_F(Match1v1OnServer, TheWeakestMeetsFiveOthersAndGetsPaperMoney) {
    follow("clock 14:00 6");
    player.Ask(PacketId::EnterMatch, NetPacket_Null());
    // Reads the answers to the entering first, so that the packets collected below belong to the
    // later phases.
    player.Settle(); // before the entering ends
    for (const char* phase : {"clock 3600", "clock 1800"}) follow(phase);
    const std::vector<Player::Packet> told = player.Settle();
    EXPECT_TRUE(std::ranges::any_of(told, [](const Player::Packet& packet) {
        return packet.id == PacketId::MoreTips &&
               strstr(Player::Read<NetPacket_Tipinfo>(packet).texts[1], "没有进十六强，得到纸钱");
    })) << "other tips may follow";

    std::set<std::string> opponents;
    // The expression works on the bytes of UTF-8 text. The point matches a single byte, which
    // suits a round number of one digit, and the lazy groups end each name at the first separator.
    const std::regex fight("积分赛第.场 (.*?) 对 (.*?)，");
    for (const Player::Packet& packet : told) {
        if (packet.id != PacketId::EnableSubject) continue;
        // A named copy, because the regex iterators point into this string during the loop.
        const std::string document = Player::Read<NetPacket_EnableSubject>(packet).document.c_str();
        for (std::sregex_iterator found(document.begin(), document.end(), fight), end; found != end;
             ++found)
            opponents.insert((*found)[1] == "甲" ? (*found)[2] : (*found)[1]);
    }
    EXPECT_EQ(opponents.size(), 5u) << "another one each time";
}

} // namespace
