#pragma once

#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/map_records.h"
#include "Classes/netpkt/send_packet.h"
#include "Classes/netpkt/session_records.h"
#include "server/peers.h"

#include <chrono>
#include <deque>
#include <gmock/gmock.h>
#include <thread>

/** A minimal client that talks to the game server without the game. */
struct Player : Iocp::Android::TcpClient {
    struct Packet {
        Hollowmere::PacketId id{}; // none: the connection has ended
        std::string bytes;
    };
    std::deque<Packet> received;
    bool closed = false;

    explicit Player(const peers::Peers& servers) {
        OnConnected = [this](TcpClient*, void*, int) { received.push_back({}); };
        OnClosed = [this](TcpClient*, void*, int) { closed = true; };
        OnPacket = [this](TcpClient*, void* bytes, int length) {
            Hollowmere::NetReadStream stream(bytes, uint32_t(length));
            const Hollowmere::PacketId id = stream.header().id;
            Hollowmere::NetPacket_4Int value;
            // The server sends changes of the power at any time, so they are ignored.
            if (id == Hollowmere::PacketId::SynchSingleData && value.ReadStream(stream) &&
                value.values[0] == peers::Value_Power)
                return;
            received.push_back({id, {static_cast<char*>(bytes), size_t(length)}});
        };
        Connect("127.0.0.1", servers.gamePort());
        Next();
    }

    Packet Next() {
        // Far longer than an answer takes, because the machine may be busy.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (received.empty() && !closed && std::chrono::steady_clock::now() < end) {
            Update();
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
        if (received.empty()) return {};
        Packet packet = received.front();
        received.pop_front();
        return packet;
    }
    /** All packets received until now, including the answers to all requests. */
    std::vector<Packet> Settle() {
        std::vector<Packet> packets;
        Ask(Hollowmere::PacketId::Ping, Hollowmere::NetPacket_Ping());
        for (Packet packet = Next(); bool(packet.id) && packet.id != Hollowmere::PacketId::Ping;
             packet = Next())
            packets.push_back(std::move(packet));
        return packets;
    }
    template <class Record>
    static Record Read(const Packet& packet) {
        Record record;
        Hollowmere::NetReadStream stream(packet.bytes.data(), uint32_t(packet.bytes.size()));
        EXPECT_TRUE(record.ReadStream(stream));
        return record;
    }
    /** The next packet of that kind. Other packets before it are skipped. */
    template <class Record>
    Record Expect(Hollowmere::PacketId id) {
        Packet packet = Next();
        while (bool(packet.id) && packet.id != id) packet = Next();
        EXPECT_EQ(packet.id, id);
        return packet.id == id ? Read<Record>(packet) : Record();
    }
    void Ask(Hollowmere::PacketId id, const Hollowmere::NetPacket& record) {
        SendPacket(*this, id, record);
    }
    void Account(Hollowmere::PacketId id, const char* first, const char* second) {
        Ask(id, Hollowmere::NetPacket_4String({first, second, "vy", "desk"}));
    }
    /** The result of an account request: its kind, negative for a refusal. */
    int Result() {
        const int32_t value =
            Expect<Hollowmere::NetPacket_IntString>(Hollowmere::PacketId::Error).value;
        return value < 0 ? -(value & INT32_MAX) : value;
    }
    /** Enters the first town with a new account and a new hero. */
    Hollowmere::NetPacket_LoadHero Enter(const char* name) {
        Account(Hollowmere::PacketId::CreateAccount, name, "secret");
        EXPECT_EQ(Result(), 3);
        Expect<Hollowmere::NetPacket_Null>(Hollowmere::PacketId::CreateHero);
        Hollowmere::NetPacket_NewHero wish;
        wish.name = name;
        wish.profession = 1;
        wish.sex = 2;
        Ask(Hollowmere::PacketId::CreateHero, wish);
        const auto hero = Expect<Hollowmere::NetPacket_LoadHero>(Hollowmere::PacketId::LoadHero);
        Ask(Hollowmere::PacketId::MoreTips, Hollowmere::NetPacket_Null());
        Expect<Hollowmere::NetPacket_EnterScene>(Hollowmere::PacketId::EnterScene);
        return hero;
    }
};
