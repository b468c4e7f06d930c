#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Hollowmere {

/** The kind of a packet. One from outside may have any number, also one without a name. */
enum class PacketId : uint16_t {
#define PACKET(number, name) name = number,
#include "Classes/netpkt/packet_ids.inl"
#undef PACKET
};

/** As people write it, in journeys and logs; its number when it has no name. */
std::string NameOf(PacketId id);
std::optional<PacketId> PacketOfName(std::string_view name);

} // namespace Hollowmere
