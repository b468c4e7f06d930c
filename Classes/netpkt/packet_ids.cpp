/*
 * Translates between packet ids and names by expanding packet_ids.inl with different PACKET
 * macros, so an entry added there reaches the range check and both lookups together.
 */
#include "Classes/netpkt/packet_ids.h"

#include "Classes/netpkt/net_header.h"

#include <utility>

namespace Hollowmere {

// The end is exclusive: with kPacketIdEnd at 294, the highest number that compiles is 293.
#define PACKET(number, name)                                                                       \
    static_assert(number < Iocp::kPacketIdEnd, "Raise kPacketIdEnd for the new packet " #name);
#include "Classes/netpkt/packet_ids.inl"
#undef PACKET

std::string NameOf(PacketId id) {
    switch (id) {
#define PACKET(number, name)                                                                       \
    case PacketId::name:                                                                           \
        return #name;
#include "Classes/netpkt/packet_ids.inl"
#undef PACKET
    }
    // Reached by a received id without a case: 500 gives "500".
    return std::to_string(uint16_t(id));
}

std::optional<PacketId> PacketOfName(std::string_view name) {
    static constexpr std::pair<std::string_view, PacketId> kNames[] = {
#define PACKET(number, name) {#name, PacketId::name},
#include "Classes/netpkt/packet_ids.inl"
#undef PACKET
    };
    for (const auto& [known, id] : kNames)
        if (known == name) return id;
    // The match is exact, and the number that NameOf returns for a nameless id is not accepted
    // back.
    return {};
}

} // namespace Hollowmere
