/*
 * Feeds hand-made packets to DispatchPacket and checks which of the packets inside them come out,
 * in what order and how many. Merged packs several packets into one; the fixture dispatches it and
 * then lets the client tell what waits there. A told packet is recorded, dispatched in turn, which
 * unpacks a nested one, and followed by the test's own callback. The outermost packet goes
 * straight to DispatchPacket, so it does not show up in ids.
 */
#include "Classes/application/game_application.h"
#include "Classes/net/tcp_client.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/dispatch.h"

#include <gmock/gmock.h>
#include <zlib.h>

using namespace Hollowmere;
using Iocp::Android::TcpClient;
using testing::ElementsAre;
using Bytes = std::vector<uint8_t>;

namespace {

// The result is a four-byte header, the two-byte size of the unpacked packets and the zlib data,
// hence the length 6 + size. Both sizes are 16-bit fields, so the packets must not exceed 65535
// bytes.
Bytes Merged(const Bytes& packets) {
    Bytes body(compressBound(packets.size()));
    uLongf size = body.size();
    compress(body.data(), &size, packets.data(), packets.size());
    body.resize(size);
    NetWriteStream packet;
    packet.WriteRaw(Iocp::NetHeader{PacketId::MergedPacket, uint16_t(6 + size)});
    packet.WriteRaw(uint16_t(packets.size()));
    packet.Write(body.data(), body.size());
    return packet.bytes();
}

Bytes operator+(Bytes a, const Bytes& b) {
    a.insert(a.end(), b.begin(), b.end());
    return a;
}

/** Collects the IDs of all packets that reach the dispatcher. */
struct MergedPackets : testing::Test {
    GameApplication application; // the handlers change it
    TcpClient client;
    std::vector<PacketId> ids;
    std::function<void(PacketId)> then = [](PacketId) {};

    MergedPackets() {
        // The ID is noted before the dispatch and the callback runs after it, so a test can close
        // or hold the client between two packets.
        client.OnPacket = [this](TcpClient*, void* packet, int length) {
            const PacketId id = NetReadStream(packet, uint32_t(length)).header().id;
            ids.push_back(id);
            DispatchPacket(&client, packet, length);
            then(id);
        };
    }
    void Dispatch(const Bytes& packet) {
        DispatchPacket(&client, packet.data(), int(packet.size()));
        client.TellPackets();
    }
};

const Bytes kFirst = PackRecord(PacketId::UnitsOfMap, NetPacket_Int(1));
const Bytes kUnknown = PackRecord(PacketId(300), NetPacket_Int(2));
const Bytes kLast = PackRecord(PacketId::DeleteUnit, NetPacket_Int(3));

TEST_F(MergedPackets, AreHandledInOrder) {
    Dispatch(Merged(kFirst + kUnknown + kLast));
    EXPECT_THAT(ids, ElementsAre(PacketId::UnitsOfMap, PacketId(300), PacketId::DeleteUnit));
}

TEST_F(MergedPackets, EndAtAnInvalidPacket) {
    Bytes cut = kFirst + kUnknown + kLast;
    // The last packet still claims eight bytes but has seven. The two before it must be handled
    // all the same.
    cut.pop_back();
    Dispatch(Merged(cut));
    // A length of 0 is less than the header itself, so there is no way to tell where kLast begins.
    Dispatch(Merged(kFirst + Bytes{47, 0, 0, 0} + kLast));
    EXPECT_THAT(ids, ElementsAre(PacketId::UnitsOfMap, PacketId(300), PacketId::UnitsOfMap));
}

TEST_F(MergedPackets, DropInvalidData) {
    Bytes damaged = Merged(kFirst);
    // Byte 8 is the first one after the header, the size and the two-byte zlib header, so the
    // compressed data itself is hit.
    damaged[8] ^= 0xFF;
    Dispatch(damaged);
    // Lengths of 5 and 4 leave one byte and none for the two-byte size.
    Dispatch({1, 0, 5, 0, 9});
    Dispatch({1, 0, 4, 0});
    EXPECT_TRUE(ids.empty());
}

TEST_F(MergedPackets, EndWithTheirConnection) {
    then = [this](PacketId) { client.Close(); };
    Dispatch(Merged(kFirst + kLast));
    EXPECT_THAT(ids, ElementsAre(PacketId::UnitsOfMap));
}

TEST_F(MergedPackets, WaitWhileTheyAreHeld) {
    bool holds = false;
    client.HoldsPackets = [&] { return holds; };
    // Holds the client right after the first inner packet; the next told packet would release it
    // again.
    then = [&](PacketId id) { holds = id == PacketId::UnitsOfMap; };
    Dispatch(Merged(Merged(kFirst + kUnknown) + kLast));
    EXPECT_THAT(ids, ElementsAre(PacketId::MergedPacket, PacketId::UnitsOfMap));
    client.TellPackets();
    EXPECT_THAT(ids, ElementsAre(PacketId::MergedPacket, PacketId::UnitsOfMap));
    holds = false;
    client.TellPackets();
    // The rest of the nested packet comes before kLast, which stood behind that packet.
    EXPECT_THAT(ids, ElementsAre(PacketId::MergedPacket, PacketId::UnitsOfMap, PacketId(300),
                                 PacketId::DeleteUnit));
}

TEST_F(MergedPackets, CanOnlyBeNestedToALimit) {
    Bytes packet = kFirst;
    // Of the five layers the outermost is not recorded and the other four are. The last of those
    // stays packed, or UnitsOfMap would follow.
    for (int i = 0; i < 5; ++i) packet = Merged(packet);
    Dispatch(packet);
    EXPECT_THAT(ids, ElementsAre(PacketId::MergedPacket, PacketId::MergedPacket,
                                 PacketId::MergedPacket, PacketId::MergedPacket));
    // Shows that the depth reached before does not count against a later packet.
    packet = Merged(Merged(kFirst));
    ids.clear();
    Dispatch(packet);
    EXPECT_THAT(ids, ElementsAre(PacketId::MergedPacket, PacketId::UnitsOfMap));
}

// A few hundred bytes that unpack to an enormous number of packets.
TEST_F(MergedPackets, HaveALimitedNumber) {
    Bytes packet = kUnknown;
    // The first round packs 65535 / 8 = 8191 copies of the eight-byte packet, and each further
    // round multiplies that.
    for (int i = 0; i < 4; ++i) {
        Bytes many;
        while (many.size() + packet.size() <= 0xFFFF) many = many + packet;
        packet = Merged(many);
    }
    Dispatch(packet);
    EXPECT_LT(ids.size(), 400000u);
}

// Sends each ID with bodies of several lengths and fillings.
TEST(Dispatch, AcceptsAnyPacket) {
    GameApplication application; // the handlers change it
    TcpClient client;
    Bytes packet(600);
    for (int id = 0; id < 400; ++id)
        for (const int length : {4, 5, 9, 600})
            for (const uint8_t filling : {0x00, 0x02, 0x7F, 0xFF}) {
                // As the start of a varint, 0x02 is a 1, while 0x7F and 0xFF announce seven and
                // eight more bytes. Nothing is expected but that both dispatchers return.
                std::fill(packet.begin(), packet.end(), filling);
                const Iocp::NetHeader header{PacketId(id), uint16_t(length)};
                memcpy(packet.data(), &header, sizeof header);
                DispatchPacket(&client, packet.data(), length);
                DispatchServerListPacket(&client, packet.data(), length);
            }
}

} // namespace
