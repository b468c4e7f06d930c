// What a client may try that is not the game.

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/session_records.h"
#include "server/features/dungeons.h"
#include "tests/server/player.h"
#include "tests/support/data_files.h"

#include <fcntl.h>
#include <sys/resource.h>

using namespace Hollowmere;
using namespace std::chrono_literals;

namespace {

class Attacks : public testing::Test {
protected:
    void order(const char* words) {
        const std::lock_guard lock(servers.world().mutex);
        EXPECT_TRUE(servers.world().follow(words)) << words;
    }
    /** All packets up to the answer to a ping. */
    static std::set<uint16_t> settle(Player& player) {
        std::set<uint16_t> ids;
        player.Ask(10, NetPacket_Ping());
        for (uint16_t id = 0; id != 10 && !player.closed; ids.insert(id)) id = player.Next().id;
        return ids;
    }

    const DataFiles tables{"package/assets"};
    peers::Peers servers;
};

TEST_F(Attacks, NobodyFightsWhereHeIsNot) {
    constexpr int32_t kPlaced = INT32_MIN;
    enum : uint16_t { kFight = 109, kNoFight = 275 };
    Player player(servers);
    player.Enter("甲");
    const struct {
        const char* order; // before it
        const char* scene;
        int32_t unit;
        bool fights;
    } steps[] = {
        {"value 20 100", "weidu.scene", 2, false}, // the first one stands before him
        {"value 20 100", "weidu.scene", 5, false}, // the chest has guards
        {"value 20 100", "weidu.scene", 99, false},
        {"value 20 100", "yinghuopo.scene", 1, false}, // a mission opens it
        {"value 20 100", "weidu2.scene", 1, false},
        {"value 20 100", "samsara1.scene", 1, false},
        {"value 20 100", "../scene/weidu.scene", 1, false},
        {"value 20 100", "weidu.scene", 1, true},
        {"won weidu.scene 1", "WEIDU.scene", 2, false}, // would have a progress of its own
        {"value 20 100", "weidu.scene", 2, true},
        {"won weidu.scene 2", "weidu.scene", 5, false},
        {"won weidu.scene 3", "weidu.scene", 5, false},
        {"won weidu.scene 4", "weidu.scene", 5, true},
        {"value 20 100", "weidu.scene", 5, false}, // empty
        {"value 20 100", "weidu2.scene", 1, true}, // open since
    };
    for (const auto& [words, scene, unit, fights] : steps) {
        order(words);
        player.Ask(kFight, NetPacket_IntString(kPlaced + unit, scene));
        EXPECT_EQ(settle(player).count(kNoFight), !fights) << scene << unit;
    }
}

TEST_F(Attacks, NobodyWalksWhereNothingIs) {
    Player player(servers);
    player.Enter("甲");
    order("place dengshi.scene 1010 350");
    player.Expect<NetPacket_EnterScene>(44);
    const auto walk = [&](int32_t x, int32_t y) {
        NetPacket_Client_MoveTo target;
        target.x = x;
        target.y = y;
        player.Ask(107, target);
        return !settle(player).count(108); // else he is put back
    };
    EXPECT_TRUE(walk(1100, 360));
    for (const auto& [x, y] :
         {std::pair{-10, 350}, {1010, 900}, {INT32_MAX, INT32_MIN}, {4000, 350}})
        EXPECT_FALSE(walk(x, y)) << x << ' ' << y;
    const std::lock_guard lock(servers.world().mutex);
    EXPECT_EQ(servers.world().findHero("甲")->x, 1100);
}

TEST_F(Attacks, WhoDoesNotReadKeepsNobodyWaiting) {
    Player deaf(servers), speaker(servers);
    deaf.Enter("甲");
    speaker.Enter("乙");
    NetPacket_Msg line;
    line.text = XString(std::string(30000, 'a'));
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 400; ++i) speaker.Ask(56, line); // 12 MB, more than a socket holds
    settle(speaker);
    EXPECT_FALSE(speaker.closed);
    EXPECT_LT(std::chrono::steady_clock::now() - start, 8s);
}

TEST_F(Attacks, ManyConnectionsLeaveTheServerOpen) {
    Player before(servers); // the checkers need descriptors, too, for what they see first
    settle(before);
    std::this_thread::sleep_for(1100ms);
    const int client = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(servers.gamePort());
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const int next = fcntl(client, F_DUPFD_CLOEXEC, 0);
    close(next);
    rlimit usual;
    getrlimit(RLIMIT_NOFILE, &usual);
    const rlimit full{rlim_t(next), usual.rlim_max}; // no room for another connection
    setrlimit(RLIMIT_NOFILE, &full);
    const int result = connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address);
    std::this_thread::sleep_for(100ms);
    setrlimit(RLIMIT_NOFILE, &usual);
    EXPECT_EQ(result, 0);
    Player player(servers);
    EXPECT_FALSE(settle(player).empty());
    EXPECT_FALSE(player.closed);
    close(client);
}

TEST_F(Attacks, OnlyOfferedFilesAreHandedOut) {
    Player player(servers);
    for (const char* path : {"CMakeCache.txt", "/etc/hostname", "../test/CMakeCache.txt"}) {
        player.Ask(2, NetPacket_IntIntString(1, 0, path));
        EXPECT_EQ(player.Expect<NetPacket_DownloadFile>(2).totalSize, -1) << path;
    }
}

TEST_F(Attacks, StrangersMayNotAskWithoutEnd) {
    Player player(servers);
    player.Ask(107, NetPacket_Client_MoveTo());
    player.Ask(150, NetPacket_Null());
    EXPECT_EQ(settle(player), std::set<uint16_t>{10});
    for (int i = 0; i < 100; ++i) player.Ask(10, NetPacket_Ping());
    int answered = 0;
    while (player.Next().id == 10) ++answered;
    EXPECT_TRUE(player.closed);
    EXPECT_LT(answered, 100);
}

} // namespace
