#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Hollowmere {

/** The id of a packet. A received id may have any value, also one without a name. */
enum class PacketId : uint16_t {
#define PACKET(number, name) name = number,
#include "Classes/netpkt/packet_ids.inl"
#undef PACKET
};

/** The name used in journeys and logs; the number when it has no name. */
std::string NameOf(PacketId id);
std::optional<PacketId> PacketOfName(std::string_view name);

} // namespace Hollowmere
