#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/society_records.h"
#include "server/features/friends.h"
#include "tests/server/on_server.h"

using namespace Hollowmere;
using namespace peers;

namespace {

/** Two players in the same world. */
struct SocietyOnServer : OnServer {
    SocietyOnServer() {
        player.Enter("甲");
        other.Enter("乙");
        told();
    }

    /** The interesting packets that have come since the last call. */
    std::string told(Player& to) {
        std::string ids;
        for (const Player::Packet& packet : to.Settle())
            if (packet.id == 128)
                ids += "128:" +
                       std::to_string(Player::Read<NetPacket_UpdateSociety>(packet).flags & 3) +
                       " ";
            else if (packet.id == 9 || packet.id == 56 || packet.id == 125)
                ids += std::to_string(packet.id) + " ";
        return ids;
    }
    std::string told() { return told(player); }
    std::string ask(uint16_t id, const std::string& name) {
        player.Ask(id, NetPacket_String(name.c_str()));
        return told();
    }
    void say(Player& who, uint32_t channel, const char* to) {
        NetPacket_Msg line;
        line.chatType = channel;
        line.text = "%s%n你好";
        line.receiver = to;
        who.Ask(56, line);
        told(who);
    }

    Player player{servers}, other{servers};
};

TEST_F(SocietyOnServer, ListsFollowTheRules) {
    const struct {
        uint16_t request;
        const char *name, *answer;
    } steps[] = {
        {124, "", "9 "},   {124, "没有这个人", "9 "}, {124, "甲", "9 "},     {124, "乙", "128:3 "},
        {124, "乙", "9 "}, {126, "乙", "128:2 "},     {126, "乙", "9 "},     {125, "乙", "125 "},
        {125, "乙", ""},   {126, "乙", "128:2 "},     {124, "乙", "128:3 "},
    };
    for (const auto& [request, name, answer] : steps)
        EXPECT_EQ(ask(request, name), answer) << request << " " << name;

    std::vector<std::string> names;
    {
        const std::lock_guard lock(servers.world().mutex);
        for (const auto& hero : servers.world().heroes())
            if (hero->name != "甲" && hero->name != "乙") names.push_back(hero->name);
    }
    ASSERT_GE(int(names.size()), SocietyAttribute::kMostFriends);
    int friends = 1;
    for (const std::string& name : names) friends += ask(124, name) == "128:1 ";
    EXPECT_EQ(friends, SocietyAttribute::kMostFriends);
}

TEST_F(SocietyOnServer, NobodyHearsWhomHeHasBlocked) {
    say(other, 0, "");
    say(other, 1, "甲");
    EXPECT_EQ(told(), "56 56 ");
    ask(126, "乙");
    say(other, 0, "");
    say(other, 1, "甲");
    EXPECT_EQ(told(), "");
    say(player, 0, "");
    EXPECT_EQ(told(other), "56 ") << "it goes one way";
}

TEST_F(SocietyOnServer, TellsWhenAFriendLeaves) {
    ask(124, "乙");
    other.Close();
    std::string news;
    for (int i = 0; i < 100 && news.empty(); ++i) {
        {
            const std::lock_guard lock(servers.world().mutex);
            servers.world().tick();
        }
        news = told();
    }
    EXPECT_EQ(news, "128:1 ");
}

TEST_F(SocietyOnServer, LinesStayLines) {
    NetPacket_Msg line;
    line.text = "a\n\x01"
                "b";
    player.Ask(56, line);
    told();
    EXPECT_STREQ(other.Expect<NetPacket_Msg>(56).text, "a  b");
}

} // namespace
