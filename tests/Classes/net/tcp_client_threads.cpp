#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/dispatch.h"
#include "Classes/netpkt/send_packet.h"
#include "Classes/netpkt/session_records.h"
#include "server/loopback.h"

#include <gmock/gmock.h>

#include <chrono>
#include <linux/filter.h>
#include <unistd.h>

using namespace Hollowmere;
using namespace std::chrono_literals;
using Iocp::Android::TcpClient;
using Iocp::Android::Transport;
using loopback::Connection;
using testing::ElementsAre;

namespace {

std::string Text(const std::vector<uint8_t>& bytes) {
    return {bytes.begin(), bytes.end()};
}

/** A client that records the calls of its delegates. */
struct Client : TcpClient {
    std::vector<std::string> told;
    std::function<void()> onPacket = [] {};

    Client() {
        const auto note = [this](const char* what) {
            return [this, what](TcpClient*, void*, int value) {
                told.push_back(what + std::to_string(value));
            };
        };
        OnConnected = note("connected ");
        OnClosed = note("closed ");
        OnPacket = [this](TcpClient*, void* packet, int length) {
            const PacketId id = NetReadStream(packet, uint32_t(length)).header().id;
            told.push_back(NameOf(id) + ":" + std::to_string(length));
            onPacket();
        };
    }

    /** Updates the client until its delegates were called that often. */
    void AwaitTold(size_t count) {
        const auto end = std::chrono::steady_clock::now() + 60s;
        while (told.size() < count && std::chrono::steady_clock::now() < end) {
            Update();
            std::this_thread::sleep_for(100us);
        }
    }
    void ConnectTo(const loopback::Server& server) {
        ASSERT_TRUE(Connect("127.0.0.1", server.port()));
        AwaitTold(1);
        ASSERT_EQ(told.front(), "connected 1");
        told.erase(told.begin());
    }
};

void WaitForEnd(Connection& connection) {
    while (!connection.Receive(4096).empty()) {
    }
}

TEST(TcpClient, JoinsPacketsThatArriveInPieces) {
    struct OneByteAtATime : Transport {
        ssize_t Receive(void* buffer, size_t) override { return Transport::Receive(buffer, 1); }
    };
    loopback::Server server([](Connection& connection) {
        const NetPacket_String large(XString(std::string(65528, 'x')));
        connection.Send(Text(PackRecord(PacketId::UnitsOfMap, NetPacket_Int(1))) +
                        Text(PackRecord(PacketId::CreateHero, NetPacket_Null())));
        connection.Receive(1);
        connection.Send(Text(PackRecord(PacketId::Notice, large)) +
                        Text(PackRecord(PacketId::DeleteUnit, NetPacket_Int(1))));
        WaitForEnd(connection);
    });
    Client client;
    client.set_TransportMaker([] { return std::make_unique<OneByteAtATime>(); });
    client.ConnectTo(server);
    client.AwaitTold(2);
    EXPECT_THAT(client.told, ElementsAre("UnitsOfMap:8", "CreateHero:4"));

    client.set_TransportMaker({});
    client.told.clear();
    client.Reconnect();
    client.AwaitTold(4);
    client.SendBuffer("", 1);
    client.AwaitTold(6);
    EXPECT_THAT(client.told, ElementsAre("closed 1", "connected 1", "UnitsOfMap:8", "CreateHero:4",
                                         "Notice:65535", "DeleteUnit:8"));
}

TEST(TcpClient, DropsDataWithAnInvalidHeader) {
    static constexpr std::string_view kRubbish{"\x2E\0\x03\0rubbish", 11};
    struct Counting : Transport {
        size_t& count;
        explicit Counting(size_t& sum) : count(sum) {}
        ssize_t Receive(void* buffer, size_t room) override {
            const ssize_t received = Transport::Receive(buffer, room);
            count += size_t(std::max<ssize_t>(received, 0));
            return received;
        }
    };
    loopback::Server server([](Connection& connection) {
        connection.Send(kRubbish);
        connection.Receive(1);
        connection.Send(Text(PackRecord(PacketId::UnitsOfMap, NetPacket_Int(1))));
        WaitForEnd(connection);
    });
    Client client;
    size_t received = 0;
    client.set_TransportMaker([&] { return std::make_unique<Counting>(received); });
    client.ConnectTo(server);
    while (received < kRubbish.size()) {
        client.Update();
        std::this_thread::sleep_for(100us);
    }
    client.SendBuffer("", 1);
    client.AwaitTold(1);
    EXPECT_THAT(client.told, ElementsAre("UnitsOfMap:8"));
}

TEST(TcpClient, ReportsFailedAttempts) {
    const loopback::ReservedPort silent;
    Client client;
    EXPECT_FALSE(client.Update());
    client.Close();
    EXPECT_TRUE(client.told.empty());
    for (const char* host : {"127.0.0.1", "no host"}) {
        client.told.clear();
        EXPECT_TRUE(client.Connect(host, silent.number()));
        client.AwaitTold(1);
        EXPECT_THAT(client.told, ElementsAre("connected 0"));
        EXPECT_TRUE(client.Update());
        EXPECT_THAT(client.told, ElementsAre("connected 0", "closed 0"));
        EXPECT_FALSE(client.Update());
    }
}

TEST(TcpClient, ReportsTheEndOfAConnectionOnce) {
    loopback::Server server([](Connection& connection) {
        connection.Send(Text(PackRecord(PacketId::CreateHero, NetPacket_Null())) + "cut");
        connection.Shutdown(SHUT_WR);
        WaitForEnd(connection);
    });
    Client client;
    client.ConnectTo(server);
    client.AwaitTold(2);
    EXPECT_THAT(client.told, ElementsAre("CreateHero:4", "closed 1"));
    EXPECT_FALSE(client.SendBuffer("x", 1));
    EXPECT_FALSE(client.Update());
}

TEST(TcpClient, ReportsTheEndAfterAllHeldPackets) {
    loopback::Server server([](Connection& connection) {
        connection.Send(Text(PackRecord(PacketId::CreateHero, NetPacket_Null())) +
                        Text(PackRecord(PacketId::UnitsOfMap, NetPacket_Int(1))));
    });
    Client client;
    bool holds = false;
    client.HoldsPackets = [&] { return holds; };
    client.onPacket = [&] { holds = true; };
    client.ConnectTo(server);
    client.AwaitTold(1);
    std::this_thread::sleep_for(20ms);
    for (int frame = 0; frame < 5; ++frame) client.Update();
    EXPECT_THAT(client.told, ElementsAre("CreateHero:4"));
    client.onPacket = [] {};
    holds = false;
    client.AwaitTold(3);
    EXPECT_THAT(client.told, ElementsAre("CreateHero:4", "UnitsOfMap:8", "closed 1"));
}

TEST(TcpClient, ReceivesTheLastPacketsAfterSendingHasFailed) {
    struct Broken : Transport {
        ssize_t Send(const void*, size_t) override {
            errno = EPIPE;
            return -1;
        }
    };
    std::atomic<bool> listens = false, said = false;
    loopback::Server server([&](Connection& connection) {
        while (!listens) std::this_thread::yield();
        connection.Send(Text(PackRecord(PacketId::CreateHero, NetPacket_Null())));
        said = true;
        WaitForEnd(connection);
    });
    Client client;
    client.set_TransportMaker([] { return std::make_unique<Broken>(); });
    client.ConnectTo(server);
    listens = true;
    client.SendBuffer("x", 1);
    while (!said) std::this_thread::yield();
    std::this_thread::sleep_for(20ms);
    client.AwaitTold(2);
    EXPECT_THAT(client.told, ElementsAre("CreateHero:4", "closed 1"));
}

TEST(TcpClient, NoticesADeadNetwork) {
    if (geteuid() != 0) GTEST_SKIP() << "Without root the filter below lets everything through.";
    // After the first packet, all data is dropped, including acknowledgements.
    struct Deaf : Transport {
        ssize_t Send(const void* bytes, size_t count) override {
            sock_filter drop{BPF_RET | BPF_K, 0, 0, 0};
            const sock_fprog filter{1, &drop};
            EXPECT_EQ(setsockopt(socket_, SOL_SOCKET, SO_ATTACH_FILTER, &filter, sizeof filter), 0);
            return Transport::Send(bytes, count);
        }
    };
    loopback::Server server(WaitForEnd);
    Client client;
    client.set_TransportMaker([] { return std::make_unique<Deaf>(); });
    client.ConnectTo(server);
    client.SendBuffer("x", 1);
    const auto start = std::chrono::steady_clock::now();
    while (client.told.empty() && std::chrono::steady_clock::now() < start + 60s) {
        client.Update();
        std::this_thread::sleep_for(10ms);
    }
    EXPECT_THAT(client.told, ElementsAre("closed 1"));
}

TEST(TcpClient, DelegatesCanCloseAndReconnect) {
    loopback::Server server([](Connection& connection) {
        const std::string packet = Text(PackRecord(PacketId::CreateHero, NetPacket_Null()));
        connection.Send(packet + packet);
        WaitForEnd(connection);
    });
    Client client;
    client.onPacket = [&] { client.Close(); };
    client.ConnectTo(server);
    client.AwaitTold(2);
    EXPECT_THAT(client.told, ElementsAre("CreateHero:4", "closed 1"));
    EXPECT_FALSE(client.Update());

    client.told.clear();
    client.onPacket = [&, first = true]() mutable {
        if (std::exchange(first, false)) client.Reconnect();
    };
    client.Reconnect();
    client.AwaitTold(6);
    EXPECT_THAT(client.told, ElementsAre("connected 1", "CreateHero:4", "closed 1", "connected 1",
                                         "CreateHero:4", "CreateHero:4"));
}

TEST(TcpClient, SendsEveryByteOnce) {
    // Sends only a few bytes in each call, and fails in every second call.
    struct Reluctant : Transport {
        int calls = 0;
        ssize_t Send(const void* bytes, size_t count) override {
            if (++calls % 2) {
                errno = EAGAIN;
                return -1;
            }
            return Transport::Send(bytes, std::min<size_t>(count, size_t(calls) % 7 + 1));
        }
    };
    std::string sent;
    for (int i = 0; i < 5000; ++i) sent += std::to_string(i);
    std::string received;
    {
        loopback::Server server(
            [&](Connection& connection) { received = connection.Receive(sent.size()); });
        Client client;
        client.set_TransportMaker([] { return std::make_unique<Reluctant>(); });
        client.ConnectTo(server);
        for (size_t i = 0; i < sent.size(); i += 100)
            client.SendBuffer(&sent[i], int(std::min<size_t>(100, sent.size() - i)));
        client.AwaitTold(1);
    }
    EXPECT_EQ(received, sent);
}

TEST(TcpClient, NeverBlocksTheFrame) {
    std::mutex reading;
    std::unique_lock hold(reading);
    loopback::Server server([&](Connection& connection) {
        connection.Receive(1);
        const std::lock_guard wait(reading);
    });
    Client client;
    client.ConnectTo(server);
    const std::vector<char> large(65535);
    EXPECT_FALSE(client.SendBuffer(large.data(), 65536));
    EXPECT_FALSE(client.SendBuffer(large.data(), -1));

    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 100; ++i) {
        EXPECT_TRUE(client.SendBuffer(large.data(), 65535));
        client.Update();
    }
    client.Close();
    // This address is reserved for documentation, so it never answers.
    client.Connect("192.0.2.1", 9);
    client.Update();
    client.Close();
    // The limit can be generous: a blocking call would take minutes, or never return.
    EXPECT_LT(std::chrono::steady_clock::now() - start, 30s);
    hold.unlock();
}

std::string Hex(std::string_view bytes) {
    std::string text;
    char digits[4];
    for (const char byte : bytes) {
        snprintf(digits, sizeof digits, "%02X ", uint8_t(byte));
        text += digits;
    }
    return text;
}

std::string Bytes(const std::string& hex) {
    std::string bytes;
    for (size_t i = 0; i + 1 < hex.size(); i += 3)
        bytes += char(std::stoi(hex.substr(i, 2), nullptr, 16));
    return bytes;
}

// These bytes are fixed, because peers that are built separately depend on them.
TEST(TcpClient, SendsTheBytesOfTheRecordedSession) {
    struct Turn {
        std::string client, server;
    };
    const Turn session[] = {
        // handshake
        {"06 00 10 00 33 13 5C 5C 10 13 5C 5C 5A 3F 34 2F ",
         "06 00 0C 00 6F 4F 00 00 4C 4F 00 00 "},
        // login
        {"22 00 18 00 4D 2D 20 37 2A 49 36 20 26 37 20 31 41 33 3C 4D 21 20 36 2E ",
         "09 00 09 00 02 00 00 00 00 "},
        // keep-alive
        {"0A 00 0C 00 64 64 64 64 64 64 64 64 ", "0A 00 0C 00 01 02 03 04 05 06 07 08 "},
    };
    std::vector<std::string> heard;
    {
        loopback::Server server([&](Connection& connection) {
            for (const Turn& turn : session) {
                const std::string header = connection.Receive(4);
                if (header.size() < 4) return;
                heard.push_back(Hex(header + connection.Receive(uint8_t(header[2]) - 4u)));
                connection.Send(Bytes(turn.server));
            }
        });
        Client client;
        client.ConnectTo(server);
        SendPacket(client, PacketId::VerifyVersion, NetPacket_IntIntString(20335, 20300, "chs"));
        SendPacket(client, PacketId::Login, NetPacket_4String({"hero", "secret", "vy", "desk"}));
        SendPacket(client, PacketId::Ping, NetPacket_Ping());
        client.AwaitTold(4);
        EXPECT_THAT(client.told, ElementsAre("VerifyVersion:12", "Error:9", "Ping:12", "closed 1"));
    }
    ASSERT_EQ(heard.size(), std::size(session));
    for (size_t i = 0; i < heard.size(); ++i) EXPECT_EQ(heard[i], session[i].client);
}

TEST(TcpClient, AsksForTheServerList) {
    const std::string reply =
        "08 00 27 00 00 00 01 00 00 00 0A 57 65 73 74 66 12 31 32 37 2E 30 2E "
        "30 2E 31 04 00 00 00 00 00 00 00 50 00 00 00 02 ";
    std::string heard;
    NetPacket_ListGameServer list;
    loopback::Server server([&](Connection& connection) {
        heard = Hex(connection.Receive(12));
        connection.Send(Bytes(reply));
    });
    Client client;
    client.ConnectTo(server);
    // This server expects no scrambling.
    const std::vector<uint8_t> request =
        PackRecord(PacketId::ServerList, NetPacket_IntInt(0x00020002, 20335));
    client.SendBuffer(request.data(), int(request.size()));
    client.OnPacket = [&](TcpClient*, void* packet, int length) {
        NetReadStream stream(packet, uint32_t(length));
        EXPECT_TRUE(list.ReadStream(stream));
    };
    client.AwaitTold(1);
    EXPECT_EQ(heard, "11 00 0C 00 02 00 02 00 6F 4F 00 00 ");
    ASSERT_EQ(list.servers.size(), 1u);
    EXPECT_STREQ(list.servers[0].address, "127.0.0.1");
    EXPECT_EQ(list.servers[0].port, 80);
    EXPECT_EQ(list.servers[0].state, 2);
}

} // namespace
