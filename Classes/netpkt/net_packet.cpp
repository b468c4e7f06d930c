/*
 * Turns a record into a complete packet, and masks bodies with a byte chosen by the packet's
 * counter.
 */
#include "Classes/netpkt/net_packet.h"

#include "Classes/netpkt/scramble_tables.h"

namespace Hollowmere {

void NetPacket::MixEncrypt(uint8_t* body, size_t length, uint8_t counter) {
    // XOR undoes itself, so a second call with the same counter restores the body.
    const uint8_t mask = kPacketScramble[counter];
    for (size_t i = 0; i < length; ++i) body[i] ^= mask;
}

std::vector<uint8_t> PackRecord(PacketId id, const NetPacket& record) {
    NetWriteStream stream;
    Iocp::NetHeader header{id, 0};
    stream.WriteRaw(header);
    if (!record.OnWrite(stream)) return {};
    std::vector<uint8_t>& packet = stream.bytes();
    if (packet.size() > Iocp::kMaxPacketLength) return {};
    // The size is known only now, so the header written with length 0 is overwritten. The check
    // above keeps the cast from wrapping 65536 to 0.
    header.length = uint16_t(packet.size());
    memcpy(packet.data(), &header, sizeof header);
    return std::move(packet);
}

} // namespace Hollowmere
