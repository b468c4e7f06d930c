/*
 * Checks friends, black lists and chat between two players in one world. Answers are turned into a
 * short text by told(), which also empties the queue, so each comparison covers just what came
 * since the last call. Both players are online from the start, and the tests change the relation
 * between them step by step.
 */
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
        // Throws away what arrived while the two entered, so the first answer starts from an empty
        // queue.
        told();
    }

    /** The relevant packets that have arrived since the last call. */
    std::string told(Player& to) {
        // Of the flags, two bits are kept: 1 for a friend and 2 for somebody online. A friend who
        // is online gives 3, a blocked player who is online 2, a friend who is offline 1.
        std::string ids;
        for (const Player::Packet& packet : to.Settle())
            if (packet.id == PacketId::UpdateSociety)
                ids += "UpdateSociety:" +
                       std::to_string(Player::Read<NetPacket_UpdateSociety>(packet).flags & 3) +
                       " ";
            else if (packet.id == PacketId::Error || packet.id == PacketId::Talk ||
                     packet.id == PacketId::RemoveSociety)
                ids += NameOf(packet.id) + " ";
        return ids;
    }
    std::string told() { return told(player); }
    std::string ask(PacketId id, const std::string& name) {
        player.Ask(id, NetPacket_String(name.c_str()));
        return told();
    }
    void say(Player& who, uint32_t channel, const char* to) {
        NetPacket_Msg line;
        line.chatType = channel;
        line.text = "%s%n你好";
        line.receiver = to;
        who.Ask(PacketId::Talk, line);
        // Empties the speaker's queue and lets the line pass through the server before the
        // receiver is asked.
        told(who);
    }

    Player player{servers}, other{servers};
};

TEST_F(SocietyOnServer, ListsFollowTheRules) {
    // The order matters. Blocking a friend turns 3 into 2, a second removal gets no answer, and
    // befriending a blocked player takes him off the black list.
    const struct {
        PacketId request;
        const char *name, *answer;
    } steps[] = {
        {PacketId::AddFriend, "", "Error "},
        {PacketId::AddFriend, "没有这个人", "Error "},
        {PacketId::AddFriend, "甲", "Error "},
        {PacketId::AddFriend, "乙", "UpdateSociety:3 "},
        {PacketId::AddFriend, "乙", "Error "},
        {PacketId::AddToBlackList, "乙", "UpdateSociety:2 "},
        {PacketId::AddToBlackList, "乙", "Error "},
        {PacketId::RemoveSociety, "乙", "RemoveSociety "},
        {PacketId::RemoveSociety, "乙", ""},
        {PacketId::AddToBlackList, "乙", "UpdateSociety:2 "},
        {PacketId::AddFriend, "乙", "UpdateSociety:3 "},
    };
    for (const auto& [request, name, answer] : steps)
        EXPECT_EQ(ask(request, name), answer) << NameOf(request) << " " << name;

    std::vector<std::string> names;
    {
        const std::lock_guard lock(servers.world().mutex);
        for (const auto& hero : servers.world().heroes())
            if (hero->name != "甲" && hero->name != "乙") names.push_back(hero->name);
    }
    // One place is already taken, so this many candidates are at least one more than fit, and the
    // limit is surely reached.
    ASSERT_GE(int(names.size()), SocietyAttribute::kMostFriends);
    // Starts at 1 because the last step above left the second player as a friend.
    int friends = 1;
    // The comparison adds 1 for each accepted friend; these residents are offline, hence the 1 in
    // the answer.
    for (const std::string& name : names)
        friends += ask(PacketId::AddFriend, name) == "UpdateSociety:1 ";
    EXPECT_EQ(friends, SocietyAttribute::kMostFriends);
}

TEST_F(SocietyOnServer, BlockedPlayersAreNotHeard) {
    // Channel 0 reaches the world and channel 1 the named receiver.
    say(other, 0, "");
    say(other, 1, "甲");
    EXPECT_EQ(told(), "Talk Talk ");
    ask(PacketId::AddToBlackList, "乙");
    say(other, 0, "");
    say(other, 1, "甲");
    EXPECT_EQ(told(), "");
    say(player, 0, "");
    // Blocking works both ways for private lines: the one who blocks cannot write to the blocked
    // player either.
    say(player, 1, "乙");
    EXPECT_EQ(told(other), "Talk ") << "he hears the world, but nobody who would not hear him";
}

TEST_F(SocietyOnServer, ReportsWhenAFriendGoesOffline) {
    ask(PacketId::AddFriend, "乙");
    other.Close();
    std::string news;
    // The server notices the closed connection some time later, so the world is ticked until news
    // arrives, at most 100 times.
    for (int i = 0; i < 100 && news.empty(); ++i) {
        {
            const std::lock_guard lock(servers.world().mutex);
            servers.world().tick();
        }
        news = told();
    }
    EXPECT_EQ(news, "UpdateSociety:1 ");
}

TEST_F(SocietyOnServer, ChatMessagesHaveNoLineBreaks) {
    NetPacket_Msg line;
    // The literal is split because \x01b would be read as a single character. Both control
    // characters become a space, which makes two.
    line.text = "a\n\x01"
                "b";
    player.Ask(PacketId::Talk, line);
    told();
    EXPECT_STREQ(other.Expect<NetPacket_Msg>(PacketId::Talk).text, "a  b");
}

} // namespace
