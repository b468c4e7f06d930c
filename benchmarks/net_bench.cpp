/*
 * Times how a million small packets pass through TcpClient to DispatchPacket, against a loop that
 * calls handlers from a map. EndlessPackets supplies the bytes on both sides: the client gets it
 * as its transport, the reference reads from it directly. Connecting and filling the map happen
 * before the timed loops.
 */
#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/dispatch.h"
#include "Classes/netpkt/map_records.h"
#include "benchmarks/row.h"
#include "server/loopback.h"

#include <unordered_map>

using namespace Hollowmere;
using Iocp::Android::TcpClient;
using Iocp::Android::Transport;

namespace {

constexpr size_t kPackets = 1'000'000;

/** As many bytes as the client asks for, of small packets in a row. */
class EndlessPackets : public Transport {
public:
    EndlessPackets() {
        const std::vector<uint8_t> packet = PackRecord(PacketId::LoadBuddy, NetPacket_LoadBuddy());
        packetSize = packet.size();
        // A read may begin anywhere in the first packet. The extra packet length keeps a read of
        // up to twice kMaxPacketLength inside the buffer, so no caller may ask for more.
        while (bytes_.size() < 2 * Iocp::kMaxPacketLength + packetSize)
            bytes_.insert(bytes_.end(), packet.begin(), packet.end());
    }
    ssize_t Receive(void* buffer, size_t room) override {
        memcpy(buffer, &bytes_[position_], room);
        // Continues the stream where this read stopped: with packets of 20 bytes, a read of 50
        // from the start leaves position 10, the middle of a packet.
        position_ = (position_ + room) % packetSize;
        return ssize_t(room);
    }
    size_t packetSize;

private:
    std::vector<uint8_t> bytes_;
    size_t position_ = 0;
};

void Receive(benchmark::State& state) {
    loopback::Server server([](loopback::Connection& connection) { connection.Receive(1); });
    TcpClient client;
    size_t count = 0;
    client.set_TransportMaker([] { return std::make_unique<EndlessPackets>(); });
    client.OnPacket = [&](TcpClient* from, void* packet, int length) {
        DispatchPacket(from, packet, length);
        ++count;
    };
    client.Connect("127.0.0.1", server.port());
    while (client.get_State() != TcpClient::Connected) client.Update();
    // The count is checked between calls of Update, so the packets of the last call may take it
    // past a million.
    for (auto _ : state)
        for (count = 0; count < kPackets;) client.Update();
}

/** What one would write at first: a map of functions that copy the body. */
void ReceiveWithMap(benchmark::State& state) {
    EndlessPackets source;
    std::array<int32_t, 4> values;
    std::unordered_map<uint16_t, std::function<void(const uint8_t*)>> handlers;
    // The id of the packet used here must lie within 1 to 199; for another one the map would
    // create an empty function, and calling that throws.
    for (uint16_t id = 1; id < 200; ++id)
        handlers[id] = [&](const uint8_t* body) {
            memcpy(&values, body, sizeof values);
            benchmark::DoNotOptimize(values);
        };
    std::vector<uint8_t> received(2 * Iocp::kMaxPacketLength);
    // Cut to whole packets, so that each read starts with a header and leaves the source at
    // position 0.
    received.resize(received.size() / source.packetSize * source.packetSize);
    Iocp::NetHeader header;
    for (auto _ : state)
        for (size_t count = 0; count < kPackets;) {
            source.Receive(received.data(), received.size());
            for (size_t start = 0; start < received.size(); start += header.length, ++count) {
                memcpy(&header, &received[start], sizeof header);
                handlers[uint16_t(header.id)](&received[start + sizeof header]);
            }
        }
}

const Row kReceiving("Receive and dispatch a million packets", Receive, "map of functions",
                     ReceiveWithMap);

} // namespace
