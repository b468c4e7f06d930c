/*
 * Plays the client's part by hand and checks the server's answers packet by packet. Player queues
 * what its callbacks receive, and Next pumps the connection until the queue has something. Expect
 * takes exactly one packet, so the tests check the order of the answers along with their content.
 * Each test starts its own servers, which therefore know no accounts at first.
 */
#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/send_packet.h"
#include "Classes/netpkt/session_records.h"
#include "server/peers.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using namespace std::chrono_literals;
using Iocp::Android::TcpClient;

namespace {

/** Talks to the game server without a game around it. */
struct Player : TcpClient {
    struct Packet {
        uint16_t id = 0;
        std::string bytes;
    };
    std::deque<Packet> received;
    bool closed = false;

    explicit Player(const peers::Peers& servers) {
        // Being connected is queued as an empty packet, which Next() at the end of the constructor
        // takes out again. A Player is thus connected when a test gets it, unless the connection
        // failed.
        OnConnected = [this](TcpClient*, void*, int) { received.push_back({}); };
        OnClosed = [this](TcpClient*, void*, int) { closed = true; };
        OnPacket = [this](TcpClient*, void* bytes, int length) {
            const uint16_t id = NetReadStream(bytes, uint32_t(length)).header().id;
            // Keeps the whole packet with its header, since the stream in Expect reads that first.
            received.push_back({id, {static_cast<char*>(bytes), size_t(length)}});
        };
        Connect("127.0.0.1", servers.gamePort());
        Next();
    }

    // Gives an empty packet with ID 0 if the connection closes or 10 seconds pass. Packets that
    // came before the close are still handed out first.
    Packet Next() {
        const auto end = std::chrono::steady_clock::now() + 10s;
        while (received.empty() && !closed && std::chrono::steady_clock::now() < end) {
            Update();
            std::this_thread::sleep_for(100us);
        }
        if (received.empty()) return {};
        Packet packet = received.front();
        received.pop_front();
        return packet;
    }
    template <class Record>
    Record Expect(uint16_t id) {
        const Packet packet = Next();
        EXPECT_EQ(packet.id, id);
        Record record;
        if (packet.id == id) {
            NetReadStream stream(packet.bytes.data(), uint32_t(packet.bytes.size()));
            EXPECT_TRUE(record.ReadStream(stream));
        }
        return record;
    }
    void Ask(uint16_t id, const NetPacket& record) { SendPacket(*this, id, record); }
    void Account(uint16_t id, const char* first, const char* second) {
        Ask(id, NetPacket_4String({first, second, "vy", "desk"}));
    }
    /** The result of an account request: its kind, negative for a refusal. */
    int Result() {
        const int32_t value = Expect<NetPacket_IntString>(9).value;
        // Removing the high bit leaves the kind: 0x80000002 is a refusal of kind 2 and becomes -2.
        return value < 0 ? -(value & INT32_MAX) : value;
    }
};

TEST(Session, FromTheFirstAccountIntoTheWorld) {
    peers::Peers servers;
    Player player(servers);
    player.Ask(6, NetPacket_IntIntString(20335, 20300, "chs"));
    EXPECT_EQ(player.Expect<NetPacket_IntInt>(6).second, 20300);
    player.Account(37, "account", "secret");
    EXPECT_EQ(player.Result(), 3);
    player.Expect<NetPacket_Null>(39);

    NetPacket_NewHero wish;
    wish.name = "无名";
    wish.profession = 2;
    player.Ask(39, wish);
    const auto hero = player.Expect<NetPacket_LoadHero>(40);
    EXPECT_STREQ(hero.name, "无名");
    EXPECT_EQ(hero.profession, 2);

    // The answers to 57, 67, 41 and 46 are checked for their marks: buddy ID 0, unit 255 and a
    // negative number.
    player.Ask(57, NetPacket_Int(0));
    EXPECT_EQ(player.Expect<NetPacket_SynchBuddy>(57).buddyId, 0u);
    player.Ask(67, NetPacket_WalletSynchClient());
    EXPECT_EQ(player.Expect<NetPacket_WalletSynchClient>(67).unit, 255);
    player.Ask(41, NetPacket_Int(0));
    EXPECT_LT(player.Expect<NetPacket_SynchSubject>(41).pageIndex, 0);
    player.Ask(150, NetPacket_Null());
    EXPECT_FALSE(player.Expect<NetPacket_EnterScene>(44).sceneFile.IsEmpty());
    player.Ask(46, NetPacket_Int(0));
    EXPECT_LT(player.Expect<NetPacket_Int>(46).value, 0);
    player.Ask(10, NetPacket_Ping());
    EXPECT_NE(player.Expect<NetPacket_Ping>(10).value, 0u);
}

TEST(Session, Accounts) {
    peers::Peers servers;
    Player player(servers);
    struct Case {
        uint16_t request;
        const char *first, *second;
        int result;
    };
    // All steps share one connection and one set of accounts, so each depends on those before it.
    // The password change works only after 37 has logged in, and "other" is the valid password
    // from then on. Likewise 35 is refused for "account" but accepted once "quick-1" is logged in.
    const Case cases[] = {
        {34, "account", "secret", -2}, // not there yet
        {36, "secret", "other", -5},   // nobody logged in
        {37, "account", "secret", 3},  //
        {37, "account", "secret", -3}, // taken
        {34, "account", "wrong", -2},  //
        {36, "wrong", "other", -5},    //
        {36, "secret", "other", 5},    //
        {34, "account", "secret", -2}, // the old password
        {34, "account", "other", 2},   //
        {35, "mine", "secret", -5},    // not a quick account
        {34, "quick-1", "token", 2},   // made by its first login
        {34, "quick-1", "stolen", -2}, //
        {35, "account", "secret", -5}, // taken
        {35, "mine", "secret", 5},     //
        {34, "mine", "secret", 2},     //
    };
    for (const Case& step : cases) {
        player.Account(step.request, step.first, step.second);
        EXPECT_EQ(player.Result(), step.result) << step.request << step.first << step.second;
        // A login or a new account is followed by an empty packet 39, as no hero exists yet. It
        // has to be taken out here, or the next Result() would get it. Kind 5 sends no such
        // packet.
        if (step.result == 2 || step.result == 3) player.Expect<NetPacket_Null>(39);
    }
}

TEST(Session, Faults) {
    peers::Peers servers;
    // Each line names a packet ID and what happens to it. The two lines for 10 apply in turn, the
    // first to the first ping and the second to the next one. Empty lines are allowed, unknown
    // words are not.
    ASSERT_TRUE(servers.script().Parse("34 refuse 维护中\n"
                                       "10 silence\n"
                                       "10 delay 30\n"
                                       "\n"
                                       "6 cut 7\n"));
    EXPECT_FALSE(servers.script().Parse("6 explode"));
    Player player(servers);
    player.Account(34, "quick-1", "token");
    EXPECT_STREQ(player.Expect<NetPacket_IntString>(9).text, "维护中");
    player.Ask(10, NetPacket_Ping());
    // The first ping gets no answer, so the one awaited below belongs to the second, and the time
    // is taken just before that is sent.
    const auto start = std::chrono::steady_clock::now();
    player.Ask(10, NetPacket_Ping());
    player.Expect<NetPacket_Ping>(10);
    EXPECT_GE(std::chrono::steady_clock::now() - start, 30ms);
    player.Ask(6, NetPacket_IntIntString());
    // ID 0 alone could also mean that time ran out; only the closed flag shows that the server cut
    // the connection.
    EXPECT_EQ(player.Next().id, 0);
    EXPECT_TRUE(player.closed);
}

} // namespace
